#pragma once

#include <memory>
#include <optional>

#include "gui/core/NControl.h"
#include "gui/core/NModalValue.h"

class NMSWindowsWindowDescriptor;

/** Windows for the task bar, and those that only belong to others: menus, and what a host shows in its own.
 */
enum class NWindowKind { Application, Tool };

/** How a window behaves. Changes count from the next event or showing on. */
struct NWindowOptions {
    NStretch isResizable = {true, true};
    NSize maximalSize = {0x7FFFFFFF, 0x7FFFFFFF};
    int resizeBorder = 6;             // how wide the edge is that resizes it
    bool movesByCaptionOnly = true;   // otherwise by all places that no control uses
    bool movesToScreenCenter = true;  // when it is shown first
    bool adaptsChildrenSizes = false;
    bool closesOnEscape = true;
    bool closesOnDeactivation = true;
    bool asksBeforeClosing = false;
    bool answersF1 = true;
    bool followsMouseWhileInactive = false;  // as menus do

    bool savesStateFile = true;
    bool savesOnlyWhenConfirmed = false;
    bool savesWindowPosition = true;
    bool savesWindowSize = true;
};

/**
 * A control on the screen, with all that is inside. It can own other windows, which close together with it.
 *
 *     NWindow window(&editor, "about", "About");
 *     window.Add<NStatic>("text", "Made with care");
 *     if (window.ShowModal() == NModalValue::Ok) ...
 *
 * One whose children use its own members begins its destructor with HideWindow().
 */
class NWindow : public NControl, public NWindowOptions {
public:
    /** Looks like the owner's window, and grows with its contents. */
    NWindow(NControl* owner, NString name, NString title, NWindowKind kind = NWindowKind::Application,
            NPoint position = {0, 0}, NSize clientSize = {1, 1});
    ~NWindow() override;

    // On the screen and off it.
    /** Shows it and goes on. Without an argument it keeps its owner; null means none. */
    virtual void Show(std::optional<NControl*> owner = {});
    /** Shows it, and returns how it was closed. No lock may be held meanwhile. */
    virtual NModalValue ShowModal(std::optional<NControl*> owner = {});
    /** Ends ShowModal with the result, or hides it. */
    void CloseWindow(NModalValue result);
    /** Closes it and, before, all windows that it owns. */
    void CancelWindow();
    /** The same, if it agrees. */
    void RequestClose();
    NModalValue GetModalResult() const { return modalResult_; }

    void ShowWindow();
    void HideWindow();
    /** For the host's part in it: nobody hears of it. */
    void HideAndSaveState();
    bool IsWindowVisible() const;
    void ActivateWindow();
    /** Computes all sizes and places, and reads the state file the first time. */
    void PrepareWindowForShow();
    void UpdateLayout() override;

    // Others that belong to it.
    void SetOwnerWindow(NControl* owner);
    NWindow* GetOwner() const { return owner_; }
    const NList<NWindow*>& GetOwnedWindows() const { return ownedWindows_; }
    NWindow* FindTopShownOwnedWindow() const;
    /** The dialog that has to be closed before this one gets input, or null. */
    NWindow* GetModalBlocker() const;

    // Its place on the screen.
    NRect GetWorkArea() const;
    void MoveToScreenCenter();
    /** Moves it there, or as near as there is room. */
    void MoveIntoWorkArea(NPoint position);
    void SetWindowRectangle(const NRect& rectangle);
    void MaximizeWindow();
    void RestoreWindow();
    void ToggleMaximized();
    void MinimizeWindow();
    bool IsWindowMaximized() const;
    /** Puts it into a window of the host, or takes it out again when that is 0. */
    void SetHostParent(std::uintptr_t hostWindow);
    bool IsEmbedded() const { return isEmbedded_; }

    // Its look.
    /** Null means the style of all windows. */
    void SetStyle(NStyle* style);
    /** Takes the place of the style's background, and fixes the size. */
    void SetBackgroundBitmap(const NBitmap* bitmap);

    NControl* GetFocusedControl() const { return focusedControl_; }
    /** Puts all controls in the order in which Tab goes through them. */
    void BuildTabRing();
    /** Opens the help for one of its controls. */
    virtual void ShowHelp(NControl& control);

    void LoadFromXML(const NXMLItem& item) override;
    bool SaveState(NXMLItem& item) override;
    void LoadState(const NXMLItem& item) override;
    NStretch GetLayoutFlags() const override;

    NEvent<NOnNotifyParams> OnClose;

protected:
    void PaintBackground(NDrawer& drawer) override;
    bool ProcessEvent(const NSystemEvent& event) override;
    bool PreviewEvent(const NSystemEvent& event) override;
    bool OnUnhandledEvent(const NSystemEvent& event) override;
    NStdCursor GetCursor(NPoint position) const override;

    /** Whether it may be closed. */
    virtual bool OnCloseRequest();
    virtual void OnHidden();
    virtual void OnWindowResized(NSize /*before*/, NSize /*now*/) {}

private:
    friend class NControl;
    friend class NWindowSystemMSWindows;

    NERWLock lock_;
    NStyle* style_ = nullptr;
    std::unique_ptr<NMSWindowsWindowDescriptor> descriptor_;
    NWindow* owner_ = nullptr;
    NList<NWindow*> ownedWindows_;
    NControl* focusedControl_ = nullptr;
    NList<NControl*> eventHooks_;
    const NBitmap* backgroundBitmap_ = nullptr;
    NModalValue modalResult_ = NModalValue::None;

    bool isPrepared_ = false;
    bool isEmbedded_ = false;
};
