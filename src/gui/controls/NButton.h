#pragma once

#include "gui/content/NSTMLImage.h"
#include "gui/controls/NControlContent.h"
#include "gui/core/NModalValue.h"

/**
 * Is pressed by a click, or by Enter, when the mouse or the key is let go. OnClick tells of both.
 *
 *     auto& bypass = panel.Add<NButton>("bypass", "Bypass");
 *     bypass.isSwitchable = true;
 *     bypass.BindState(&isBypassed);
 *
 * Buttons side by side that share a number are a group: the one with that number is on.
 */
class NButton : public NControlContent {
public:
    /** The buttons that all dialogs have. All but Process close the window. */
    enum class Kind { Ok, Cancel, Close, Yes, No, Process };

    explicit NButton(NControl& parent, NString name = {}, NContentDataRef content = "");
    NButton(NControl& parent, NString name, Kind kind);

    NModalValue modalValue = NModalValue::None;  // closes the window with this result
    bool isSwitchable = false;
    bool isUnswitchable = false;  // in a group: another click switches it off

    // Without a background it has a highlight under the mouse and while it is pressed.
    bool showsHighlight = true;
    bool showsIdleHighlight = false;  // a faint one at all times
    NStdColor highlightColor = NStdColor::Shape;
    void SetShowBackground(bool isShown);
    /** Makes it a part of its parent, which has the keys, the help and the background. */
    void MakePart();

    /** Shown instead while it is on. */
    void SetSecondText(NContentDataRef content);

    /** By the mouse or by Enter. */
    bool IsHeld() const { return IsPressed(0) || isEnterHeld_; }
    bool IsSwitched() const;
    void SetSwitched(bool isOn);
    /** Keeps the state in a variable that outlives the button. */
    void BindState(NValueStorage<bool> state);

    /** Makes it one of the group that shares the variable; null takes it out. */
    void SetGroupValue(int* variable);
    /** What the variable is while this one is on, and after it was switched off. */
    void SetOwnValue(int value);
    void SetOffValue(int value) { offValue_ = value; }

    /** What a click does. The event is what the user did. */
    void Press(const NSystemEvent& event);

    NContentDataRef GetContent() const override;
    int GetStateFlags() const override;
    void LoadFromXML(const NXMLItem& item) override;
    bool SaveState(NXMLItem& item) override;
    void LoadState(const NXMLItem& item) override;

protected:
    /** The mouse or Enter holds it from now on. */
    virtual void BeginPress(const NSystemEvent&) {}
    virtual void EndPress(const NSystemEvent& event, bool isInside);
    void PaintBackground(NDrawer& drawer) override;
    bool ProcessEvent(const NSystemEvent& event) override;
    bool OnUnhandledEvent(const NSystemEvent& event) override;

private:
    bool ProcessEnter(const NSystemEvent& event);
    void HoldEnter(bool isHeld);
    void RepaintSelectedOfGroup(const NControl& parent) const;

    std::optional<NContentDataRef> secondContent_;
    NValueStorage<bool> isOn_;
    int* groupValue_ = nullptr;
    int ownValue_ = 0;
    int offValue_ = -1;
    bool isEnterHeld_ = false;
};

/** Has a title, and below it a line that explains what it does. Both are rich text. */
class NButtonWithInfo : public NButton {
public:
    NButtonWithInfo(NControl& parent, NString name, const NString& title, const NString& info,
                    NSTMLImage::Source icon = {});
};
