#pragma once

#include <optional>

#include "core/NStringList.h"
#include "platform/XcbConnection.h"

/** Files that are dragged from other programs, as the XDND protocol tells it. */
class XcbDrops {
public:
    explicit XcbDrops(XcbConnection& connection) : connection_(connection) {}

    void Accept(xcb_window_t window, bool accept);

    struct Drop {
        xcb_window_t window;
        NStringList files;
    };
    /** Answers the program that the files come from, and gives them out once they are here. */
    std::optional<Drop> HandleEvent(const xcb_generic_event_t& event);

private:
    void HandleMessage(const xcb_client_message_event_t& message);
    Drop Receive(const xcb_selection_notify_event_t& answer);

    XcbConnection& connection_;
    xcb_window_t source_ = XCB_NONE;
};

/** The local files of a list as programs exchange it: one URI a line. */
NStringList NParseFileList(const std::string& uris);
