#include "platform/XcbClipboard.h"

#include <algorithm>
#include <poll.h>
#include <xcb/xfixes.h>

static constexpr int patienceMs = 200;             // with a program that has promised data
static constexpr std::size_t partSize = 1 << 18;   // more goes in parts
static constexpr std::size_t mostBytes = 1 << 28;  // that a program may give us

XcbClipboard::XcbClipboard() : window_(xcb_generate_id(connection_)) {
    const auto* const fixes = connection_.FindExtension(xcb_xfixes_id);
    if (!fixes) return;
    ownerEvent_ = fixes->first_event + XCB_XFIXES_SELECTION_NOTIFY;
    const std::uint32_t events = XCB_EVENT_MASK_PROPERTY_CHANGE;
    xcb_create_window(connection_, 0, window_, connection_.Root(), 0, 0, 1, 1, 0, XCB_WINDOW_CLASS_INPUT_ONLY,
                      XCB_COPY_FROM_PARENT, XCB_CW_EVENT_MASK, &events);
    xcb_discard_reply(
        connection_,
        xcb_xfixes_query_version(connection_, XCB_XFIXES_MAJOR_VERSION, XCB_XFIXES_MINOR_VERSION).sequence);
    xcb_xfixes_select_selection_input(connection_, window_, connection_.Atom("CLIPBOARD"),
                                      XCB_XFIXES_SELECTION_EVENT_MASK_SET_SELECTION_OWNER);
    TakeNewOwner(GetOwner());
    HandleEvents();
    wakeUp_.Watch(connection_.Descriptor());
    Start();
}

int XcbClipboard::Thread() {
    while (!StopRequested() && !connection_.IsLost()) {
        wakeUp_.Wait();
        wakeUp_.RingIn({});  // a process that the host has forked may have rung, too, at its end
        const std::lock_guard guard(mutex_);
        HandleEvents();
    }
    return 0;
}

/** Handles all that have come. The thread would not wake up for one that is left in XCB's queue. */
void XcbClipboard::HandleEvents() {
    xcb_flush(connection_);
    while (const XcbEvent event = connection_.TakeEvent()) {
        HandleEvent(*event);
        xcb_flush(connection_);
    }
}

void XcbClipboard::HandleEvent(const xcb_generic_event_t& event) {
    const int kind = KindOf(event);
    if (kind == ownerEvent_) TakeNewOwner(As<xcb_xfixes_selection_notify_event_t>(event).owner);
    if (kind == XCB_SELECTION_REQUEST) Answer(As<xcb_selection_request_event_t>(event));
    if (kind == XCB_SELECTION_NOTIFY) TakeAnswer(As<xcb_selection_notify_event_t>(event));
    if (kind != XCB_PROPERTY_NOTIFY) return;
    const auto& change = As<xcb_property_notify_event_t>(event);
    if (change.state == XCB_PROPERTY_DELETE) SendNextPart(change);
    if (change.state == XCB_PROPERTY_NEW_VALUE && change.window == window_) TakePart(change);
}

void XcbClipboard::Set(const std::string& kind, std::string data) {
    const std::lock_guard guard(mutex_);
    if (connection_.IsLost()) return;
    kind_ = kind;
    data_ = std::move(data);
    if (kind != "UTF8_STRING") LeaveData();
    xcb_set_selection_owner(connection_, window_, connection_.Atom("CLIPBOARD"), XCB_CURRENT_TIME);
    GetOwner();  // now everybody sees it
}

/** Also handles all events that the server has sent before its answer. */
xcb_window_t XcbClipboard::GetOwner() {
    const auto cookie = xcb_get_selection_owner(connection_, connection_.Atom("CLIPBOARD"));
    const XcbAnswer<xcb_get_selection_owner_reply_t> answer(
        xcb_get_selection_owner_reply(connection_, cookie, nullptr));
    HandleEvents();
    return answer ? answer->owner : XCB_NONE;
}

void XcbClipboard::TakeNewOwner(xcb_window_t owner) {
    fetches_.clear();
    if (owner == window_) return;
    Ask(connection_.Atom("TARGETS"));
    if (fetchesTexts_) Ask(connection_.Atom("UTF8_STRING"));
}

void XcbClipboard::FetchTexts(bool wanted) {
    const std::lock_guard guard(mutex_);
    fetchesTexts_ = wanted;
    if (wanted && GetOwner() != window_) Ask(connection_.Atom("UTF8_STRING"));
    HandleEvents();
}

std::optional<std::string> XcbClipboard::Get(const std::string& kind) {
    const std::lock_guard guard(mutex_);
    const std::optional<std::string> copied = GetCopiedData(kind);
    return copied ? copied : GetLeftData(kind);
}

std::optional<std::string> XcbClipboard::GetCopiedData(const std::string& kind) {
    const xcb_atom_t target = connection_.Atom(kind);
    if (GetOwner() == window_) return kind == kind_ ? std::optional(data_) : std::nullopt;
    if (IsKnownToLack(target)) return {};
    while (!Ask(target).isOver && WaitForServer()) HandleEvents();
    const Fetch& fetch = Ask(target);
    return fetch.isOver && fetch.data.type != XCB_NONE ? std::optional(fetch.data.bytes) : std::nullopt;
}

/** The property of the root window that keeps data of a kind. All programs share that window. */
xcb_atom_t XcbClipboard::FindPlace(const std::string& kind) {
    return connection_.Atom("_TARVIK_CLIPBOARD_" + kind);
}

/** Data that is too large for one request leaves nothing there, not even what was copied before. */
void XcbClipboard::LeaveData() {
    const bool fits = data_.size() <= partSize;
    connection_.SetProperty(connection_.Root(), FindPlace(kind_), connection_.Atom(kind_), fits ? data_ : "");
}

/** It counts whoever owns the clipboard now: many desktops fill an empty one with an earlier text. */
std::optional<std::string> XcbClipboard::GetLeftData(const std::string& kind) {
    if (connection_.IsLost()) return {};
    const XcbConnection::Property left = connection_.GetProperty(connection_.Root(), FindPlace(kind));
    return left.bytes.empty() ? std::nullopt : std::optional(left.bytes);
}

/** False when nothing has come for too long. */
bool XcbClipboard::WaitForServer() const {
    xcb_flush(connection_);
    pollfd request = {.fd = connection_.Descriptor(), .events = POLLIN, .revents = 0};
    return poll(&request, 1, patienceMs) > 0 && !connection_.IsLost();
}

/** Asks the owner of the clipboard only the first time. A late answer is there for the next call. */
XcbClipboard::Fetch& XcbClipboard::Ask(xcb_atom_t kind) {
    const auto [fetch, isNew] = fetches_.try_emplace(kind);
    if (isNew)
        xcb_convert_selection(connection_, window_, connection_.Atom("CLIPBOARD"), kind, kind,
                              XCB_CURRENT_TIME);
    return fetch->second;
}

bool XcbClipboard::IsKnownToLack(xcb_atom_t kind) {
    const Fetch& offered = Ask(connection_.Atom("TARGETS"));
    const auto kinds = offered.data.Numbers();
    return offered.isOver && !kinds.empty() && std::ranges::find(kinds, kind) == kinds.end();
}

void XcbClipboard::TakeAnswer(const xcb_selection_notify_event_t& answer) {
    const auto found = fetches_.find(answer.target);
    if (found == fetches_.end() || found->second.isOver) return;
    Fetch& fetch = found->second;
    if (answer.property != XCB_NONE) fetch.data = connection_.GetProperty(window_, answer.property, true);
    fetch.comesInParts = fetch.data.type == connection_.Atom("INCR");
    fetch.isOver = !fetch.comesInParts;
    if (fetch.comesInParts) fetch.data.bytes.clear();
}

/** Each part is a new value of the property. An empty one is the end. */
void XcbClipboard::TakePart(const xcb_property_notify_event_t& change) {
    const auto found = fetches_.find(change.atom);
    if (found == fetches_.end() || !found->second.comesInParts || found->second.isOver) return;
    Fetch& fetch = found->second;
    const XcbConnection::Property part = connection_.GetProperty(window_, change.atom, true);
    fetch.data.bytes += part.bytes;
    fetch.isOver = part.bytes.empty();
    if (fetch.data.bytes.size() > mostBytes) fetch = {.isOver = true, .data = {}};
}

void XcbClipboard::Answer(const xcb_selection_request_event_t& request) {
    const xcb_atom_t property = request.property ? request.property : request.target;
    xcb_selection_notify_event_t answer = {};
    answer.response_type = XCB_SELECTION_NOTIFY;
    answer.time = request.time;
    answer.requestor = request.requestor;
    answer.selection = request.selection;
    answer.target = request.target;
    answer.property = WriteAnswer(request.requestor, property, request.target) ? property : XCB_NONE;
    xcb_send_event(connection_, false, request.requestor, 0, reinterpret_cast<const char*>(&answer));
}

bool XcbClipboard::WriteAnswer(xcb_window_t window, xcb_atom_t property, xcb_atom_t target) {
    const xcb_atom_t kind = connection_.Atom(kind_);
    if (target == connection_.Atom("TARGETS")) {
        connection_.SetProperty(window, property, XCB_ATOM_ATOM, {target, kind});
        return true;
    }
    if (target != kind) return false;
    if (data_.size() <= partSize) {
        connection_.SetProperty(window, property, kind, data_);
        return true;
    }
    const std::uint32_t watchFetching = XCB_EVENT_MASK_PROPERTY_CHANGE;
    xcb_change_window_attributes(connection_, window, XCB_CW_EVENT_MASK, &watchFetching);
    connection_.SetProperty(window, property, connection_.Atom("INCR"),
                            {static_cast<std::uint32_t>(data_.size())});
    transfers_.push_back({window, property, kind, data_});
    return true;
}

/** The last part is an empty one. */
void XcbClipboard::SendNextPart(const xcb_property_notify_event_t& fetched) {
    const auto transfer = std::ranges::find_if(transfers_, [&](const Transfer& candidate) {
        return candidate.window == fetched.window && candidate.property == fetched.atom;
    });
    if (transfer == transfers_.end()) return;
    const std::string part = transfer->rest.substr(0, partSize);
    transfer->rest.erase(0, part.size());
    connection_.SetProperty(transfer->window, transfer->property, transfer->type, part);
    if (part.empty()) transfers_.erase(transfer);
}
