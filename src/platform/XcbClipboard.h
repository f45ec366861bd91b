#pragma once

#include <list>
#include <map>
#include <mutex>
#include <optional>
#include <string>

#include "core/NThread.h"
#include "platform/WakeUp.h"
#include "platform/XcbConnection.h"

/**
 * Exchanges copied data with other programs. Kinds have the names of X targets, like "UTF8_STRING".
 *
 * Hosts ask what was copied, and wait for the answer on the very thread that our windows run on. So it comes
 * from a thread with a connection of its own. Nor can such a host give us anything while we wait for it:
 * what it has copied is asked for before it is pasted.
 */
class XcbClipboard final : private NThread {
public:
    XcbClipboard();
    ~XcbClipboard() override { Stop(); }

    /** Everything but text stays with the X server, so that settings can be pasted into the next song. */
    void Set(const std::string& kind, std::string data);
    /** Whether to have each text that others copy here, since it may be pasted soon. */
    void FetchTexts(bool wanted);
    /** Waits for the program that has the data, but not for long. */
    std::optional<std::string> Get(const std::string& kind);

private:
    /** Data on its way from another program. */
    struct Fetch {
        bool isOver = false;
        bool comesInParts = false;
        XcbConnection::Property data;  // without a type when there is none
    };
    /** Data on its way to another program, which fetches one part after the other. */
    struct Transfer {
        xcb_window_t window;
        xcb_atom_t property;
        xcb_atom_t type;
        std::string rest;
    };

    int Thread() override;
    void Wake() override { wakeUp_.RingIn(0); }

    void HandleEvents();
    void HandleEvent(const xcb_generic_event_t& event);
    bool WaitForServer() const;
    xcb_window_t GetOwner();
    void TakeNewOwner(xcb_window_t owner);

    std::optional<std::string> GetCopiedData(const std::string& kind);
    xcb_atom_t FindPlace(const std::string& kind);
    void LeaveData();
    std::optional<std::string> GetLeftData(const std::string& kind);

    Fetch& Ask(xcb_atom_t kind);
    bool IsKnownToLack(xcb_atom_t kind);
    void TakeAnswer(const xcb_selection_notify_event_t& answer);
    void TakePart(const xcb_property_notify_event_t& change);

    void Answer(const xcb_selection_request_event_t& request);
    bool WriteAnswer(xcb_window_t window, xcb_atom_t property, xcb_atom_t target);
    void SendNextPart(const xcb_property_notify_event_t& fetched);

    std::mutex mutex_;  // for all that follows: whoever has it may use the connection
    XcbConnection connection_;
    WakeUp wakeUp_;
    const xcb_window_t window_;  // never seen: stands for us in the exchange
    int ownerEvent_ = 0;         // tells that somebody has copied something

    std::string kind_;
    std::string data_;
    bool fetchesTexts_ = false;
    std::list<Transfer> transfers_;
    std::map<xcb_atom_t, Fetch> fetches_;  // from the present owner, by their kind
};
