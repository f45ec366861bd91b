#pragma once

#include <map>

#include "platform/Screen.h"
#include "platform/XcbClipboard.h"
#include "platform/XcbConnection.h"
#include "platform/XcbDrops.h"
#include "platform/XcbKeyGrabs.h"
#include "platform/XcbKeyboard.h"

/** The user's screen, reached through the X server. */
class XcbScreen final : public Screen {
public:
    /** Null when there is no server, or none that takes pixels with 8 bits for each colour. */
    static std::unique_ptr<XcbScreen> Open();
    NWindowSystem::Description GetDescription() const override {
        return {"X11 native window system", "Shows windows on an X server, and speaks with it through XCB."};
    }

    void Create(const DesktopWindow& window) override;
    void Destroy(NWindowId window) override;
    void Embed(const DesktopWindow& window) override;
    void Place(const DesktopWindow& window) override;
    void LimitSize(const DesktopWindow& window) override;
    void ResizeHost(const DesktopWindow& window, NSize size) override;
    void Show(const DesktopWindow& window) override;
    void SetTitle(NWindowId window, const NString& title) override;
    void SetShape(NWindowId window, std::span<const NRect> parts) override;
    void ShowPicture(NWindowId window, const NRect& area, const Picture& picture) override;
    NPoint GetOrigin(const DesktopWindow& window) override;

    void SetFocus(const DesktopWindow* window) override;
    void HandKeyToHost(const DesktopWindow& window, const NHostKey& key, bool isDown) override;

    PointerState GetPointer() override;
    void MovePointer(NPoint point) override;
    bool CanMovePointer() override;
    CursorId MakeCursor(const Picture& picture, NPoint hotSpot) override;
    void DestroyCursor(CursorId cursor) override;
    void SetCursor(NWindowId window, CursorId cursor) override;
    void AcceptFiles(const DesktopWindow& window) override;

    NRect GetWorkArea(const NPoint* point) override;
    NString GetTitleAt(NPoint point) override;

    void SetClipboard(const std::string& kind, std::string data) override;
    std::optional<std::string> GetClipboard(const std::string& kind) override;

    void ReadEvents() override;
    bool IsLost() const override { return connection_.IsLost(); }
    int Descriptor() const override { return connection_.Descriptor(); }
    std::int64_t Now() const override;
    bool Sleep(const WakeUp& wakeUp, std::optional<std::int64_t> milliseconds) override;

private:
    /** How pixels are kept: 8 bits for each colour. */
    struct Format {
        std::uint8_t depth;
        xcb_visualid_t visual;
        xcb_colormap_t colormap;
    };
    /** What the server has for a window. */
    struct Native {
        xcb_window_t id;
        xcb_window_t hostTop = XCB_NONE;  // what the user sees as the host's window

        // Of an editor that follows the size of the host's window.
        std::optional<NSize> hostSize = {};  // of the host's window, to be taken over soon
        std::int64_t resizedMs = 0;          // when we last gave the editor a size
        std::int64_t followedMs = 0;         // when it first took over a size of this host
    };

    XcbScreen(std::unique_ptr<XcbConnection> connection, const Format& format);
    static std::optional<Format> FindFormat(XcbConnection& connection);

    xcb_window_t GetId(NWindowId window) const;
    NWindowId FindWindow(xcb_window_t id) const;
    void AwaitHost(const DesktopWindow& window);
    static xcb_window_t GetHost(const DesktopWindow& window);
    xcb_window_t FindTop(xcb_window_t window);
    NPoint FindOrigin(xcb_window_t id);
    NSize GetSize(xcb_window_t id);
    void SetSize(xcb_window_t id, NSize size);
    void AllowSize(xcb_window_t top, NSize size);
    NRect FindMonitor(const NPoint* point);
    NRect GetRoomBetweenPanels();
    void InsistOnPlace(const DesktopWindow& window);
    void SelectEvents(const DesktopWindow& window);
    void WatchHostOf(const DesktopWindow& window);

    void HandleEvent(const xcb_generic_event_t& event);
    void HandleMotion(const xcb_generic_event_t& event);
    void HandleLeave(const xcb_leave_notify_event_t& event);
    void HandleButton(const xcb_generic_event_t& event);
    void HandleKey(const xcb_generic_event_t& event);
    void HandleHeldKeys(const xcb_keymap_notify_event_t& held);
    void HandleFocus(const xcb_generic_event_t& event);
    void HandlePressElsewhere(const xcb_generic_event_t& event);
    void HandleExposure(const xcb_expose_event_t& event);
    void HandleShown(xcb_window_t id);
    std::vector<DesktopWindow*> FindEditorsIn(xcb_window_t window) const;
    void HandleUnmapped(xcb_window_t window);
    void HandleHidden(xcb_window_t window);
    void HandleProperty(const xcb_property_notify_event_t& change);
    bool IsWithdrawn(xcb_window_t window);
    bool IsMapped(xcb_window_t window);
    void HandlePlaced(const xcb_configure_notify_event_t& event);
    void FollowHosts();
    void FollowHost(const DesktopWindow& editor, Native& native);
    void HandleDestroyed(xcb_window_t id);
    void HandleMessage(const xcb_client_message_event_t& message);
    MouseReport Report(const xcb_motion_notify_event_t& event) const;
    static std::uint8_t GetHeld(std::uint16_t state);

    void PassKeysToOwner(const DesktopWindow& window);
    xcb_window_t GetFocus();
    bool HasKeys();
    void LeaveMenuWithFocus();
    void GiveKeysTo(xcb_window_t id);
    void KeepKeysAfterPress(NWindowId pressed);
    void WatchPressesElsewhere();
    void TakeSingleKeys();
    void OpenMenu(xcb_window_t menu);
    void GrabInput();

    const std::unique_ptr<XcbConnection> ownedConnection_;
    XcbConnection& connection_;
    const Format format_;
    XcbKeyboard keyboard_;
    XcbKeyGrabs keyGrabs_;
    XcbClipboard clipboard_;
    XcbDrops drops_;
    std::map<NWindowId, Native> natives_;
    xcb_gcontext_t context_ = XCB_NONE;
    std::vector<std::uint32_t> pixels_;  // on their way to the server

    // The newest requests: events from before them are out of date.
    unsigned pointerRequest_ = 0;
    unsigned focusRequest_ = 0;

    std::int64_t lastPressMs_ = 0;
    std::optional<std::int64_t> lastPressElsewhereMs_;  // none where the server does not tell
    bool isFocusNewer_ = false;     // a window of ours has taken the focus since that press
    bool isFocusKept_ = false;      // by a window of ours, though the keys go elsewhere
    xcb_window_t menu_ = XCB_NONE;  // has all input
    bool isGrabbed_ = false;
};
