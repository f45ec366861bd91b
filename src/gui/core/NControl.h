#pragma once

#include <concepts>
#include <memory>
#include <optional>

#include "core/NAttachments.h"
#include "core/NKeyboardShortcut.h"
#include "core/NStringList.h"
#include "gui/core/NCaptionButton.h"
#include "gui/core/NCaptionType.h"
#include "gui/core/NControlDescription.h"
#include "gui/core/NControlOptions.h"
#include "gui/core/NControlType.h"
#include "gui/core/NLayout.h"
#include "gui/core/NSystemEvent.h"
#include "gui/draw/NBitmap.h"
#include "gui/draw/NControlState.h"
#include "gui/draw/NDrawer.h"
#include "gui/draw/NStdColor.h"
#include "gui/draw/NStdCursor.h"
#include "gui/draw/NStdFont.h"

class NStyle;
class NWindow;
class NXMLItem;

/** The buttons that the style adds to a caption. */
struct NStdCaptionButton {
    enum { Close = 1, Maximize = 2, Minimize = 4, Help = 8, All = 15 };
};

/**
 * A part of a window: it has a place in its parent, paints itself and answers to mouse and keyboard. Parents
 * delete their children.
 *
 *     class Lamp : public NControl {
 *         using NControl::NControl;
 *         NSize GetContentSize() override { return GetStyle().Scale({16, 16}); }
 *         void PaintContent(NDrawer& drawer) override {
 *             const NRect area = GetClientRectangle();
 *             drawer.FillCircle(area.Center(), area.Height() / 2 - 1, drawer.GetStdColor(NStdColor::Green));
 *         }
 *     };
 *     panel.Add<Lamp>("clip").SetHelp("Lights up when the output clips.");
 *
 * Only the GUI thread uses controls. Other threads post events, or have controls repainted by an
 * NControlInvalidator.
 */
class NControl : public NEventTarget, public NControlOptions {
public:
    /** Without a name it gets a number. */
    explicit NControl(NControl& parent, NString name = {});
    ~NControl() override;

    /** Makes a control inside this one. */
    template <std::derived_from<NControl> Control, class... Arguments>
    Control& Add(NString name = {}, Arguments&&... arguments) {
        return *new Control(*this, std::move(name), std::forward<Arguments>(arguments)...);
    }
    /** Makes a layout for some of the children, in the room that earlier ones leave. */
    template <std::derived_from<NLayout> Layout, class... Arguments>
    Layout& AddLayout(Arguments&&... arguments) {
        auto layout = std::make_unique<Layout>(std::forward<Arguments>(arguments)...);
        layout->owner_ = this;
        return static_cast<Layout&>(*layouts_.Add(std::move(layout)));
    }
    /** Takes over what a definition says, and makes all that it has inside. */
    virtual void LoadFromXML(const NXMLItem& item);

    // The tree.
    const NString& GetName() const { return name_; }
    /** The names from the window down to here, joined by "_", each with so many characters at most. */
    NString GetPath(int maximalNameLength = NString::toEnd) const;
    NControl* GetParent() const { return parent_; }
    NWindow& GetWindow() const { return window_; }
    const NList<NControl*>& GetChildren() const { return children_; }
    const NList<std::unique_ptr<NLayout>>& GetLayouts() const { return layouts_; }
    /** The child that gets the room that all layouts leave. */
    NControl* GetClientControl() const { return clientControl_; }
    void SetClientControl(NControl* child);
    /** Gives the newest layout another place among them. */
    void MoveLastLayout(int index);
    void DeleteLayouts();
    /** Deletes the layouts, and the children from an index on. True when one of those had the focus. */
    bool DeleteChildren(int first = 0);

    // What the user sees and can use.
    void SetVisible(bool isVisible);
    bool IsVisible() const { return isVisible_; }
    /** Whether all parents are visible, too, and it has a size. */
    bool IsShownRecursive() const;
    void SetEnabled(bool isEnabled);
    bool IsEnabledRecursive() const;
    /** Leaves only the caption. */
    void SetCollapsed(bool isCollapsed);
    void ToggleCollapsed() { SetCollapsed(!isCollapsed_); }
    bool IsCollapsed() const { return isCollapsed_; }
    /** Is shown and hidden, enabled and disabled together with this one. */
    void SetLinkedControl(NControl* control) { linkedControl_ = control; }

    // Its look.
    NStyle& GetStyle() const;
    void SetControlType(NControlType type);
    NControlType GetControlType() const { return controlType_; }
    void SetStdFont(NStdFont font);
    NStdFont GetStdFont() const { return stdFont_; }
    /** NControlState flags. */
    virtual int GetStateFlags() const;
    virtual NColor GetStyleColor(NStdColor color) const;
    /** What it looked like when it was painted last, with all that lies under it. */
    const NBitmap& GetPicture() const { return picture_; }

    void SetCaption(NString text, NCaptionType type = NCaptionType::Normal);
    NString GetCaption() const;
    void SetCaptionContent(NContentDataRef content);
    NContentDataRef GetCaptionContent() const;
    void SetCaptionType(NCaptionType type);
    NCaptionType GetCaptionType() const { return captionType_; }
    /** NStdCaptionButton flags: those that the caption shows where they make sense. */
    void SetShowHelp(int stdCaptionButtons);
    int GetShowHelp() const;
    NCaptionButton& AddCaptionButton(NString name, NContentDataRef caption, bool isSwitchable = false,
                                     NValueStorage<bool> state = {});
    void ClearCaptionButtons();
    const NList<std::unique_ptr<NCaptionButton>>& GetCaptionButtons() const { return captionButtons_; }

    // Place and size. Rectangles begin in the control's own corner.
    void SetPosition(NPoint position);
    /** In the parent's client area; of a window on the screen. */
    NPoint GetPosition() const { return position_; }
    void SetSize(NSize size);
    void ClearSize();
    NSize GetSize() const;
    void SetMinimalSize(NSize size) { minimalSize_ = size; }
    NSize GetMinimalSize() const { return minimalSize_; }
    /** Moves it away from its position: for parents that scroll, with UpdateVisibleRectangles. */
    void SetScrollOffset(NPoint offset) { scrollOffset_ = offset; }
    const NRect& GetFrameRectangle() const { return frameRectangle_; }
    /** Inside the frame and the layouts: where children lie that no layout holds. */
    const NRect& GetClientRectangle() const { return clientRectangle_; }
    /** Inside the frame, with the room of the layouts. */
    const NRect& GetFullClientRectangle() const { return fullClientRectangle_; }
    /** What the parents do not cut off. */
    const NRect& GetVisibleRectangle() const { return visibleRectangle_; }
    NRect GetRectangleInParent() const;
    /** Where it begins in the window. */
    NPoint GetWindowOrigin() const { return windowOrigin_; }
    NPoint GetScreenOrigin() const;

    // Layout.
    /** Has the window laid out or the control repainted after a change. */
    virtual void UpdateLayout();
    /** Measures the control and all inside. */
    void LayoutChildren();
    void UpdateVisibleRectangles();
    /** Whether they were computed at all. */
    bool HasGeometry() const { return hasGeometry_; }
    virtual NSize GetContentSize() { return {}; }
    /** Along which axes it can use more than it needs. */
    virtual NStretch GetLayoutFlags() const;
    /** For a plastic control: the extent across that it needs with this one along the axis. */
    virtual int ComputePlasticSize(NAxis axis, int extent);
    int ComputePlasticSizeFramed(NAxis axis, int extent);

    // For layouts, which set sizes and places.
    /** Around it, in pixels. */
    NSize GetLayoutBorder() const;
    /** With the border around it. */
    int GetLayoutExtent(NAxis axis, NLayout::Sizes sizes) const;
    NSize GetScaledMinimalClientSize() const;
    void SetExtent(NAxis axis, int extent) { Along(size_, axis) = extent; }
    void SetMinimalExtent(NAxis axis, int extent) { Along(minimalSize_, axis) = extent; }
    void PlaceInCell(const NRect& cell);

    // Painting. However many requests there are, it happens once, when nothing else is to be done.
    void Invalidate();
    void InvalidateRectangle(const NRect& rectangle);
    /** What it shows has changed. */
    virtual void Actualise() { Invalidate(); }
    /** Paints at once all that waits in the window. */
    void UpdateWindowNow();
    /** For measuring: it draws nowhere. */
    NDrawer GetMeasuringDrawer() const;

    // Mouse. Positions are those in the window.
    /** True when a control here has used the event. */
    bool DispatchEvent(const NSystemEvent& event);
    /** Hands an event of this window to a control of another one. */
    bool ForwardMouseEvent(NControl& target, NSystemEvent event);
    bool HitTest(NPoint position) const;
    NControl* HitTestChildren(NPoint position) const;
    /** The innermost control there. */
    NControl& FindControlAt(NPoint position);
    void CaptureMouse();
    void ReleaseMouse();
    bool HasMouseCapture() const;
    NPoint GetMousePosition() const;
    NPoint GetLocalMousePosition() const { return GetMousePosition() - windowOrigin_; }
    /**
     * For a drag without end, which began there, counted from the control's corner: moves count on past the
     * edges of the screen, until the mouse is released.
     */
    void HoldPointer(NPoint position);
    void UpdateCursor();

    // Keyboard.
    bool CanReceiveFocus() const;
    void TakeFocus();
    void MoveFocusAway();
    void MoveFocusBack();
    /** Has the parents that scroll show it. */
    void ScrollIntoView();
    bool IsFocused() const;
    /** Whether the focus is on it or on a control inside. */
    bool HasFocus() const;
    /** Whether one of the control's own shortcuts uses the key. */
    bool PostShortcut(const NSystemEvent& event, bool isPreview);
    /** Enter presses it, wherever the focus is. */
    void MakeDefaultButton();
    /** Offers it all events that no control of the window uses. */
    void AddEventHook();

    /** Calls Refresh until StopTimer. */
    void StartTimer(int intervalMs);
    void StopTimer();

    // Help.
    void SetHelp(NString text);
    const NString& GetHelp() const { return help_; }
    /** The help of its caption buttons and children, each in rich text. */
    NStringList CollectHelpTexts();
    /** What all controls of its kind have in common. Without a title there is nothing to say. */
    virtual NControlDescription GetDescription() const { return {}; }
    /** Describes the control for help and documentation: its own help is the attribute "info". */
    virtual void SaveHelpInfo(NXMLItem& item);

    // What the user has set up.
    /** False when there was nothing to save. */
    virtual bool SaveState(NXMLItem& item);
    virtual void LoadState(const NXMLItem& item);
    /** Stores the state of all inside in a preset, without the place of the window. */
    void PrepareNewPreset(NXMLItem& preset);
    /** Takes over the state that PrepareNewPreset has stored, and calls Actualise. */
    void LoadStateFromItem(const NXMLItem& preset);

    /** What other parts of the program keep with the control. */
    NAttachments attachments;

    // Clicks are posted, so their handlers run when the event is over.
    NEvent<NOnClickParams> OnClick;
    NEvent<NOnClickParams> OnRightClick;
    NEvent<NOnClickParams> OnMiddleClick;
    NEvent<NOnClickParams> OnPress;
    NEvent<NOnClickParams> OnDoubleClick;
    NEvent<NOnClickParams> OnRightDoubleClick;
    NEvent<NOnClickParams> OnMiddleDoubleClick;
    NOnKeyboardShortcut OnKeyboardShortcut;

    /** The user has changed what it shows. */
    NEvent<NOnNotifyParams> OnNotify;
    virtual void PostNotify();
    virtual void Notify();
    /** A state file has changed what it shows. */
    NCallback<NOnNotifyParams> OnNotifyCallback;
    /** The control was painted, with all that is inside. */
    NCallback<NOnNotifyParams> OnPainted;

protected:
    // What derived controls do in their own way.
    virtual void PaintBackground(NDrawer& drawer);
    virtual void PaintContent(NDrawer&) {}

    /** True when it has used the event. */
    virtual bool ProcessEvent(const NSystemEvent& event);
    /** Sees events before the controls inside, and may use them up. */
    virtual bool PreviewEvent(const NSystemEvent& event);
    /** Sees what no control has used, after AddEventHook. */
    virtual bool OnUnhandledEvent(const NSystemEvent&) { return false; }
    virtual bool OnFilesDropped(const NStringList& files);
    virtual void OnMouseEnter();
    virtual void OnMouseLeave();
    virtual void OnCaptureReleased();
    virtual void OnCollapsedChanged() {}
    /** Whether a mouse button, numbered as in events, went down here and has not come up. */
    bool IsPressed(int button) const { return pressedButtons_ & 1 << button; }
    /** Counted from the control's corner. */
    virtual NStdCursor GetCursor(NPoint position) const;
    /** What the timer does. */
    virtual void Refresh();

    /** The window has no room for all along the axis: what can scroll does so from now on. */
    virtual void BeginToScroll(NAxis) {}
    /** Scrolls to a control inside. */
    virtual void ScrollTo(const NControl&) {}
    /** Changes what the style has computed. */
    virtual void AdjustFrame(NRect& /*frame*/, NRect& /*client*/) {}
    virtual void UpdateVisibleRectangle();
    virtual void ComputeLayout();

private:
    friend class NLayout;
    friend class NWindow;  // the top of the tree, where events come in and painting begins
    NControl(NString name, NWindow& self);

    void Clear();
    void LeaveWindow();
    void ReleaseStyleData();
    void ShowInParent();
    void ShowMoved(const NRect& before);
    void NotifyHidden();
    bool HasVisibleParents() const;
    bool HasHelp() const;

    NPoint GetPositionInParent() const;
    void UpdateWindowOrigin();
    void UpdateClientRectangles();
    NSize MeasureSize(NLayout::Sizes sizes);
    NSize MeasureClientControl(NSize content, NLayout::Sizes sizes) const;
    bool MeasureFreeChildren(NSize& content) const;
    NSize AdaptPlasticSize(NSize least);
    void AdaptSizes();
    void ApplyStandardSizes();

    bool MarkDirty(const NRect& rectangle);
    void CollectPaintRectangles(const NRect& paintedByParent);
    NDrawer::Look GetLook() const;
    void PaintTree();
    void Paint(const NRect& rectangle);
    void PaintGround(NDrawer& drawer, const NRect& rectangle) const;

    bool DispatchMouse(const NSystemEvent& event);
    bool DispatchToFocus(const NSystemEvent& event);
    void DispatchCurrent(NSystemEvent::Type type);
    bool Process(const NSystemEvent& event);
    void BeforeProcessEvent(const NSystemEvent& event);
    void AfterProcessEvent(const NSystemEvent& event);
    bool FinishEvent(const NSystemEvent& event);
    void PostClick(NEvent<NOnClickParams>& click, const NSystemEvent& event);
    bool CanReceiveMouse() const;
    bool IsStrayRelease(const NSystemEvent& event) const;
    void ShowMouseState();
    /** False when one of the two is gone, since who hears of it may delete them. */
    bool TrackHover(NControl* child);
    void UpdateHover();
    void SetHoveredChild(NControl* child);
    void ApplyCursor(NPoint position) const;
    void MoveFocus(int step);

    NString name_;
    NWindow& window_;
    NControl* const parent_ = nullptr;
    NList<NControl*> children_;
    NList<std::unique_ptr<NLayout>> layouts_;
    NLayout* placingLayout_ = nullptr;
    NControl* clientControl_ = nullptr;
    NControl* linkedControl_ = nullptr;

    NControlType controlType_ = NControlType::Control;
    NStdFont stdFont_ = NStdFont::Normal;
    NString caption_;
    std::optional<NContentDataRef> captionContent_;
    NCaptionType captionType_ = NCaptionType::None;
    int stdCaptionButtons_ = NStdCaptionButton::All;
    NList<std::unique_ptr<NCaptionButton>> captionButtons_;
    NString help_;

    NPoint position_;
    NSize size_;
    NSize collapsedSize_;
    NSize minimalSize_;
    NPoint scrollOffset_;
    NPoint windowOrigin_;
    NRect frameRectangle_;
    NRect clientRectangle_;
    NRect fullClientRectangle_;
    NRect visibleRectangle_;

    NBitmap picture_;
    NRect dirtyRectangle_;  // since it was painted last
    NRect paintRectangle_;  // what is painted just now

    NControl* focusedChild_ = nullptr;
    NControl* hoveredChild_ = nullptr;
    NControl* capturingChild_ = nullptr;
    int pressedButtons_ = 0;

    bool isVisible_ = true;
    bool isEnabled_ = true;
    bool isCollapsed_ = false;
    bool isHovered_ = false;
    bool isTimerRunning_ = false;
    bool isLayoutManaged_ = false;
    bool hasGeometry_ = false;
    bool hasStyleData_ = false;

    /** For those who watch whether it ends. */
    const std::shared_ptr<const void> life_ = std::make_shared<char>();
};
