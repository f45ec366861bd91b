#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "gui/core/NControl.h"
#include "gui/core/NModalValue.h"
#include "gui/draw/NBitmap.h"
#include "platform/NSystemWindow.h"

enum class NWindowKind {
    Application,  // stands in the task bar
    Tool          // a menu, or what a host shows in its own window
};

/** How a window behaves. Changes count from the next event or showing on. */
struct NWindowOptions {
    NStretch isResizable = {true, true};  // by the mouse; the first showing takes it from the layouts
    NSize maximalSize = {0x7FFFFFFF, 0x7FFFFFFF};
    int resizeBorder = 6;              // how wide the edge is that resizes it
    bool movesByCaptionOnly = true;    // otherwise by all places that no control uses
    bool movesToScreenCenter = true;   // when it is shown first
    bool fitsOnScreen = true;          // opens no larger than its monitor has room for
    bool adaptsChildrenSizes = false;  // children grow with their contents when it is shown first
    bool closesOnEscape = true;
    bool closesOnDeactivation = true;  // when another window is used, if it was opened by Show or ShowModal
    bool asksBeforeClosing = false;
    bool answersF1 = true;
    bool isMenu = false;  // follows the mouse without the focus, and stays hidden when its owner comes back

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
    /** Has the style of its owner, and grows with its contents. */
    NWindow(NControl* owner, NString name, NString title, NWindowKind kind = NWindowKind::Application,
            NPoint position = {0, 0}, NSize clientSize = {1, 1});
    ~NWindow() override;

    // On the screen and off it.
    /** Shows it beside its owner, which can be used meanwhile. */
    void ShowBeside();
    /**
     * Shows it and goes on. Its owner gets no input until it is closed. Without an argument it keeps its
     * owner; null means none.
     */
    virtual void Show(std::optional<NControl*> owner = {});
    /** Shows it, and returns how it was closed. No lock may be held meanwhile. */
    virtual NModalValue ShowModal(std::optional<NControl*> owner = {});
    /** Ends ShowModal with the result, or hides it. */
    void CloseWindow(NModalValue result);
    /** Closes it and, before, all windows that it owns. */
    void CancelWindow();
    /** Closes it and all windows that it owns, if it agrees. */
    void RequestClose();
    NModalValue GetModalResult() const { return modalResult_; }

    void ShowWindow();
    void HideWindow();
    /** When the host has closed its window. OnClose hears nothing of it. */
    void HideAndSaveState();
    bool IsWindowVisible() const;
    /** Whether it gets what the user types. */
    bool HasKeyboardFocus() const { return hasKeyboardFocus_; }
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
    bool IsWindowMaximized() const { return restoredPlace_.has_value(); }
    /** Puts it into a window of the host, or takes it out again when that is 0. */
    void SetHostParent(std::uintptr_t hostWindow);
    bool IsEmbedded() const { return isEmbedded_; }

    // Its look.
    /** Null means the style of all windows. */
    void SetStyle(NStyle* style);
    /** The style has changed: all sizes are computed again. */
    void InvalidateStyleLayout();
    /** Takes the place of the style's background, and fixes the size. */
    void SetBackgroundBitmap(const NBitmap* bitmap);
    bool HasBackgroundBitmap() const { return backgroundBitmap_ != nullptr; }

    /** The whole window as it was painted last. */
    const NBitmap& GetPicture() const { return picture_; }
    /** What it shows now, opaque. */
    NBitmap CaptureImage();

    NControl* GetFocusedControl() const { return focusedControl_; }
    NSystemWindow& GetSystemWindow() const { return *systemWindow_; }
    /** Opens the help for one of its controls. */
    virtual void ShowHelp(NControl& control);

    void LoadFromXML(const NXMLItem& item) override;

    NEvent<NOnNotifyParams> OnClose;

protected:
    void PaintBackground(NDrawer& drawer) override;
    bool ProcessEvent(const NSystemEvent& event) override;
    bool PreviewEvent(const NSystemEvent& event) override;
    bool OnUnhandledEvent(const NSystemEvent& event) override;
    NStdCursor GetCursor(NPoint position) const override;

    /** Whether the user may close it now. */
    virtual bool OnCloseRequest();
    virtual void OnHidden();
    virtual void OnWindowResized(NSize /*before*/, NSize /*now*/) {}

private:
    friend class NControl;

    /** The edges that the mouse can take hold of, and a window that moves or grows with it. */
    struct Border {
        enum { Left = 1, Right = 2, Top = 4, Bottom = 8 };
    };
    struct Drag {
        int edges = 0;  // none while it moves as a whole
        NPoint grip;    // where the mouse holds it
    };

    // What the system tells: true when the window has used it.
    bool HandleEvent(const NWindowEvent& event);
    bool Handle(const NMouseEvent& event);
    bool Handle(const NKeyEvent& event);
    bool Handle(const NFocusEvent& event);
    bool Handle(const NTimerEvent& event);
    bool Handle(const NResizeEvent& event);
    bool Handle(const NDropEvent& event);
    bool Handle(const NPaintEvent& event);
    bool Handle(const NCloseEvent& event);
    bool Handle(const NMouseLeaveEvent& event);
    bool Handle(const NCaptureLostEvent& event);
    bool DispatchMouse(const NSystemEvent& event);
    bool ActivateFor(const NSystemEvent& event);
    bool IsBesideMixer() const;

    void Open(std::optional<NControl*> owner, bool isModal);
    void EndModal(NModalValue result);
    void Hide();
    NWindow* FindShownOwnedWindow() const;
    void Resize(NSize size);
    void Want(NSize size);
    bool HadLately(NSize size) const;
    void SurroundContents(NSize needed);
    void ApplySize(NSize size);
    void TakeSystemSize(NSize size);
    void TakeCollapsedSize();
    void ResizeSystemWindow();
    void LimitSystemSize(NSize size);
    void MoveSystemWindow(NPoint position);
    void MoveSystemWindow(const NRect& place);
    void FitInto(const NRect& workArea);
    void ShowTitle();
    void TakeShape();
    void UpdateFileDrops();
    void Paint();

    bool OwnsWindowOf(const NControl* control) const;
    void SetFocusedControl(NControl* control);
    bool FinishWindowEvent(const NSystemEvent& event, bool isUsed);
    int HitTestBorder(NPoint position) const;
    void BeginDrag(int edges, NPoint position);
    void ContinueDrag();
    void EndDrag();
    bool IsDragged() const { return drag_.has_value(); }
    NRect GetDraggedRectangle(NPoint position) const;

    bool SavePlacement(NXMLItem& item) const;
    void LoadPlacement(const NXMLItem& item);
    void RestorePlace(NPoint corner, NSize size);
    void SaveStateFile();
    void LoadStateFile();

    template <class Visitor> void ForEach(Visitor visit) { VisitTree(*this, visit); }
    template <class Visitor> static void VisitTree(NControl& control, Visitor& visit) {
        visit(control);
        for (NControl* child : control.children_) VisitTree(*child, visit);
    }

    NStyle* style_ = nullptr;
    std::unique_ptr<NSystemWindow> systemWindow_;
    NBitmap picture_;
    NSize wantedSize_;                    // by the user or the program; its contents may need more
    std::vector<NSize> latestSizes_;      // since that was wanted
    std::optional<NRect> restoredPlace_;  // where it was before it was maximized
    NWindow* owner_ = nullptr;
    NList<NWindow*> ownedWindows_;
    NControl* focusedControl_ = nullptr;
    const NControl* pressedControl_ = nullptr;  // by the last press, and perhaps gone since
    NList<NControl*> eventHooks_;
    const NBitmap* backgroundBitmap_ = nullptr;
    std::optional<Drag> drag_;

    NModalValue modalResult_ = NModalValue::None;
    bool isDialog_ = false;  // from Show or ShowModal to its end
    bool isModal_ = false;
    bool isShown_ = false;
    bool isPrepared_ = false;  // has sizes and places
    bool isEmbedded_ = false;
    bool hasKeyboardFocus_ = false;
    bool isShaped_ = false;  // the style has given it a shape
    bool takesDrops_ = false;
    bool hasLayout_ = false;
    bool hasLoadedState_ = false;
    bool hasLoadedPlacement_ = false;
};
