#pragma once

#include <cstdint>
#include <cstdlib>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <vector>
#include <xcb/xcb.h>

struct XcbDeleter {
    void operator()(void* answer) const { std::free(answer); }
};
/** Null when the request has failed. */
template <class Answer> using XcbAnswer = std::unique_ptr<Answer, XcbDeleter>;
using XcbEvent = XcbAnswer<xcb_generic_event_t>;

/** Which event it is, whoever has made it. */
inline int KindOf(const xcb_generic_event_t& event) { return event.response_type & 0x7F; }
/** Whether another program has made it, and not the user or the server. */
inline bool IsSent(const xcb_generic_event_t& event) { return (event.response_type & 0x80) != 0; }

/** Whether it happened before the server came to a request. */
inline bool IsBefore(const xcb_generic_event_t& event, unsigned request) {
    return static_cast<std::int32_t>(event.full_sequence - request) < 0;
}

template <class Event> const Event& As(const xcb_generic_event_t& event) {
    return reinterpret_cast<const Event&>(event);
}

/**
 * A connection to the X server. Requests that fail, as those about windows that a host has destroyed
 * meanwhile, do nothing.
 */
class XcbConnection {
public:
    XcbConnection();
    ~XcbConnection();

    XcbConnection(const XcbConnection&) = delete;
    XcbConnection& operator=(const XcbConnection&) = delete;

    operator xcb_connection_t*() const { return connection_; }
    bool IsLost() const { return xcb_connection_has_error(connection_) != 0; }
    int Descriptor() const { return xcb_get_file_descriptor(connection_); }
    const xcb_screen_t& Screen() const { return *screen_; }
    xcb_window_t Root() const { return screen_->root; }

    /** Null when the server has no such extension, or is lost. */
    const xcb_query_extension_reply_t* FindExtension(xcb_extension_t& extension) const;

    /** The next event, or null when none has come yet. */
    XcbEvent TakeEvent() { return XcbEvent(xcb_poll_for_event(connection_)); }

    /** The number that the server gives to a name. */
    xcb_atom_t Atom(const std::string& name);

    struct Property {
        xcb_atom_t type = XCB_NONE;
        std::string bytes;

        std::span<const std::uint32_t> Numbers() const {
            return {reinterpret_cast<const std::uint32_t*>(bytes.data()),
                    bytes.size() / sizeof(std::uint32_t)};
        }
    };
    Property GetProperty(xcb_window_t window, xcb_atom_t name, bool deleteIt = false);
    using Numbers = std::initializer_list<std::uint32_t>;
    void SetProperty(xcb_window_t window, xcb_atom_t name, xcb_atom_t type, Numbers numbers);
    void SetProperty(xcb_window_t window, xcb_atom_t name, xcb_atom_t type, const std::string& text);

    /** Tells another program something. */
    void SendMessage(xcb_window_t to, xcb_window_t about, const std::string& type, Numbers numbers);
    /** Asks the window manager for something. */
    void SendToManager(xcb_window_t about, const std::string& type, Numbers numbers);
    /** Tells the window manager that a window needs its care no more. */
    void SendUnmapped(xcb_window_t window);

private:
    void Send(xcb_window_t to, std::uint32_t mask, xcb_window_t about, const std::string& type,
              Numbers numbers);

    xcb_connection_t* connection_;
    xcb_screen_t* screen_ = nullptr;
    std::map<std::string, xcb_atom_t> atoms_;
};
