#include "platform/XcbClipboard.h"

#include <algorithm>

static constexpr int patienceMs = 1000;            // with a program that has promised data
static constexpr std::size_t partSize = 1 << 18;   // more goes in parts
static constexpr std::size_t mostBytes = 1 << 28;  // that a program may give us

static constexpr char textKind[] = "UTF8_STRING";
static constexpr char fetchedProperty[] = "CLIPBOARD_TEXT";

XcbClipboard::XcbClipboard(XcbConnection& connection)
    : connection_(connection), window_(xcb_generate_id(connection)) {
    const std::uint32_t events = XCB_EVENT_MASK_PROPERTY_CHANGE;
    xcb_create_window(connection, 0, window_, connection.Root(), 0, 0, 1, 1, 0, XCB_WINDOW_CLASS_INPUT_ONLY,
                      XCB_COPY_FROM_PARENT, XCB_CW_EVENT_MASK, &events);
}

void XcbClipboard::Set(const std::string& kind, std::string data) {
    kind_ = kind;
    data_ = std::move(data);
    xcb_set_selection_owner(connection_, window_, connection_.Atom("CLIPBOARD"), XCB_CURRENT_TIME);
}

xcb_window_t XcbClipboard::GetOwner() {
    const auto cookie = xcb_get_selection_owner(connection_, connection_.Atom("CLIPBOARD"));
    const XcbAnswer<xcb_get_selection_owner_reply_t> answer(
        xcb_get_selection_owner_reply(connection_, cookie, nullptr));
    return answer ? answer->owner : XCB_NONE;
}

void XcbClipboard::Request(const std::string& kind, xcb_atom_t property) {
    xcb_convert_selection(connection_, window_, connection_.Atom("CLIPBOARD"), connection_.Atom(kind),
                          property, XCB_CURRENT_TIME);
}

void XcbClipboard::FetchText() {
    fetchedText_.reset();
    ownerOfText_ = GetOwner();
    const bool isOfOthers = ownerOfText_ != XCB_NONE && ownerOfText_ != window_;
    if (isOfOthers) Request(textKind, connection_.Atom(fetchedProperty));
}

/** A long one comes in parts, and only when it is wanted. */
void XcbClipboard::TakeFetchedText(const xcb_selection_notify_event_t& answer) {
    if (answer.requestor != window_ || answer.property != connection_.Atom(fetchedProperty)) return;
    XcbConnection::Property text = connection_.GetProperty(window_, answer.property);
    if (text.type == connection_.Atom(textKind)) fetchedText_ = std::move(text.bytes);
}

std::optional<std::string> XcbClipboard::Get(const std::string& kind) {
    const xcb_window_t owner = GetOwner();
    if (owner == window_) return kind == kind_ ? std::optional(data_) : std::nullopt;
    if (kind == textKind && fetchedText_ && owner == ownerOfText_) return fetchedText_;

    const xcb_atom_t property = connection_.Atom("CLIPBOARD_DATA");
    Request(kind, property);
    const auto isAnswer = [&](const xcb_generic_event_t& event) {
        const auto& answer = As<xcb_selection_notify_event_t>(event);
        return KindOf(event) == XCB_SELECTION_NOTIFY && answer.requestor == window_ &&
               answer.target == connection_.Atom(kind) &&
               answer.property != connection_.Atom(fetchedProperty);
    };
    const XcbEvent answer = connection_.WaitForEvent(isAnswer, patienceMs);
    if (!answer) return {};
    if (As<xcb_selection_notify_event_t>(*answer).property == XCB_NONE) return {};
    XcbConnection::Property data = connection_.GetProperty(window_, property, true);
    if (data.type == connection_.Atom("INCR")) return ReceiveParts(property);
    return std::move(data.bytes);
}

/** Each part is a new value of the property. An empty one is the end. */
std::optional<std::string> XcbClipboard::ReceiveParts(xcb_atom_t property) {
    const auto isPart = [&](const xcb_generic_event_t& event) {
        if (KindOf(event) != XCB_PROPERTY_NOTIFY) return false;
        const auto& change = As<xcb_property_notify_event_t>(event);
        return change.window == window_ && change.atom == property && change.state == XCB_PROPERTY_NEW_VALUE;
    };
    std::string data;
    while (data.size() < mostBytes && connection_.WaitForEvent(isPart, patienceMs)) {
        const std::string part = connection_.GetProperty(window_, property, true).bytes;
        if (part.empty()) return data;
        data += part;
    }
    return {};
}

void XcbClipboard::HandleEvent(const xcb_generic_event_t& event) {
    if (KindOf(event) == XCB_SELECTION_REQUEST) Answer(As<xcb_selection_request_event_t>(event));
    if (KindOf(event) == XCB_SELECTION_NOTIFY) TakeFetchedText(As<xcb_selection_notify_event_t>(event));
    if (KindOf(event) == XCB_PROPERTY_NOTIFY) SendNextPart(As<xcb_property_notify_event_t>(event));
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
    if (fetched.state != XCB_PROPERTY_DELETE) return;
    const auto transfer = std::ranges::find_if(transfers_, [&](const Transfer& candidate) {
        return candidate.window == fetched.window && candidate.property == fetched.atom;
    });
    if (transfer == transfers_.end()) return;
    const std::string part = transfer->rest.substr(0, partSize);
    transfer->rest.erase(0, part.size());
    connection_.SetProperty(transfer->window, transfer->property, transfer->type, part);
    if (part.empty()) transfers_.erase(transfer);
}
