#include "platform/XcbConnection.h"

#include <algorithm>

static constexpr std::uint32_t managerEvents =
    XCB_EVENT_MASK_SUBSTRUCTURE_REDIRECT | XCB_EVENT_MASK_SUBSTRUCTURE_NOTIFY;
static constexpr std::uint32_t longestProperty = 1 << 28;  // in units of 4 bytes

XcbConnection::XcbConnection() {
    int number = 0;
    connection_ = xcb_connect(nullptr, &number);
    if (IsLost()) return;
    xcb_screen_iterator_t screens = xcb_setup_roots_iterator(xcb_get_setup(connection_));
    for (; number > 0; --number) xcb_screen_next(&screens);
    screen_ = screens.data;
}

XcbConnection::~XcbConnection() { xcb_disconnect(connection_); }

const xcb_query_extension_reply_t* XcbConnection::FindExtension(xcb_extension_t& extension) const {
    const auto* const answer = xcb_get_extension_data(connection_, &extension);
    return answer && answer->present ? answer : nullptr;
}

xcb_atom_t XcbConnection::Atom(const std::string& name) {
    const auto [entry, isNew] = atoms_.try_emplace(name, XCB_NONE);
    if (isNew) {
        const auto cookie =
            xcb_intern_atom(connection_, false, static_cast<std::uint16_t>(name.size()), name.data());
        const XcbAnswer<xcb_intern_atom_reply_t> answer(xcb_intern_atom_reply(connection_, cookie, nullptr));
        if (answer) entry->second = answer->atom;
    }
    return entry->second;
}

XcbConnection::Property XcbConnection::GetProperty(xcb_window_t window, xcb_atom_t name, bool deleteIt) {
    const auto cookie =
        xcb_get_property(connection_, deleteIt, window, name, XCB_GET_PROPERTY_TYPE_ANY, 0, longestProperty);
    const XcbAnswer<xcb_get_property_reply_t> answer(xcb_get_property_reply(connection_, cookie, nullptr));
    if (!answer) return {};
    const auto size = static_cast<std::size_t>(xcb_get_property_value_length(answer.get()));
    return {answer->type, {static_cast<const char*>(xcb_get_property_value(answer.get())), size}};
}

void XcbConnection::SetProperty(xcb_window_t window, xcb_atom_t name, xcb_atom_t type, Numbers numbers) {
    xcb_change_property(connection_, XCB_PROP_MODE_REPLACE, window, name, type, 32,
                        static_cast<std::uint32_t>(numbers.size()), numbers.begin());
}

void XcbConnection::SetProperty(xcb_window_t window, xcb_atom_t name, xcb_atom_t type,
                                const std::string& text) {
    xcb_change_property(connection_, XCB_PROP_MODE_REPLACE, window, name, type, 8,
                        static_cast<std::uint32_t>(text.size()), text.data());
}

void XcbConnection::SendMessage(xcb_window_t to, xcb_window_t about, const std::string& type,
                                Numbers numbers) {
    Send(to, XCB_EVENT_MASK_NO_EVENT, about, type, numbers);
}

void XcbConnection::SendToManager(xcb_window_t about, const std::string& type, Numbers numbers) {
    Send(Root(), managerEvents, about, type, numbers);
}

void XcbConnection::SendUnmapped(xcb_window_t window) {
    xcb_unmap_notify_event_t event = {};
    event.response_type = XCB_UNMAP_NOTIFY;
    event.event = Root();
    event.window = window;
    xcb_send_event(connection_, false, Root(), managerEvents, reinterpret_cast<const char*>(&event));
}

void XcbConnection::Send(xcb_window_t to, std::uint32_t mask, xcb_window_t about, const std::string& type,
                         Numbers numbers) {
    xcb_client_message_event_t message = {};
    message.response_type = XCB_CLIENT_MESSAGE;
    message.format = 32;
    message.window = about;
    message.type = Atom(type);
    std::ranges::copy(numbers, message.data.data32);
    xcb_send_event(connection_, false, to, mask, reinterpret_cast<const char*>(&message));
}
