#pragma once

#include <list>
#include <optional>
#include <string>

#include "platform/XcbConnection.h"

/** Exchanges copied data with other programs. Kinds have the names of X targets, like "UTF8_STRING". */
class XcbClipboard {
public:
    explicit XcbClipboard(XcbConnection& connection);

    void Set(const std::string& kind, std::string data);
    /** Asks for a text before it is pasted. A host could not answer then, since it waits for us. */
    void FetchText();
    /** Waits for the program that has the data, but not for long. */
    std::optional<std::string> Get(const std::string& kind);

    /** Gives data to the programs that ask for it. */
    void HandleEvent(const xcb_generic_event_t& event);

private:
    /** Data on its way to another program, which fetches one part after the other. */
    struct Transfer {
        xcb_window_t window;
        xcb_atom_t property;
        xcb_atom_t type;
        std::string rest;
    };

    xcb_window_t GetOwner();
    void Request(const std::string& kind, xcb_atom_t property);
    void TakeFetchedText(const xcb_selection_notify_event_t& answer);
    void Answer(const xcb_selection_request_event_t& request);
    bool WriteAnswer(xcb_window_t window, xcb_atom_t property, xcb_atom_t target);
    void SendNextPart(const xcb_property_notify_event_t& fetched);
    std::optional<std::string> ReceiveParts(xcb_atom_t property);

    XcbConnection& connection_;
    const xcb_window_t window_;  // never seen: stands for us in the exchange
    std::string kind_;
    std::string data_;
    std::list<Transfer> transfers_;

    xcb_window_t ownerOfText_ = XCB_NONE;  // it is out of date when another one has copied something
    std::optional<std::string> fetchedText_;
};
