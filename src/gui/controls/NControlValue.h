#pragma once

#include "core/NObjectHolder.h"
#include "gui/controls/NControlContent.h"
#include "gui/controls/NValueHelp.h"

/**
 * Shows a value, or the range between two, and lets the user change it, which notifies its listeners. After a
 * change by the program, Actualise shows it.
 */
class NControlValue : public NControlContent {
public:
    bool allowsTextEntry = true;
    bool allowsMenu = true;

    NValue* GetValue() const { return value_.Get(); }
    /** The upper end of a range, or null. */
    NValue* GetMaximum() const { return maximum_.Get(); }

    /** What the user has chosen or typed. */
    void SetStep(int index);
    void SetText(NValue& value, const NString& text);

    NContentDataRef GetContent() const override;
    void Actualise() override;
    void LoadFromXML(const NXMLItem& item) override;
    bool SaveState(NXMLItem& item) override;
    void LoadState(const NXMLItem& item) override;

protected:
    /** What the mouse and the keys do to a kind of control. */
    struct Handling {
        NControlType type;
        int stepsPerPixel = 4;  // how fast drags are; 1 while Ctrl or the middle button is held
        int stepsPerNotch = 1;  // how far the wheel moves the value
        bool restoresOnEscape = true;
        NStdCursor cursor = NStdCursor::ArrowUpDown;
    };

    NControlValue(NControl& parent, NString name, const Handling& handling, NObjectHolder<NValue> value,
                  NObjectHolder<NValue> maximum = {});

    bool ProcessEvent(const NSystemEvent& event) override;
    NStdCursor GetCursor(NPoint position) const override;

    // What the user does. A range keeps its order: one end stops at the other.
    void Increment(NValue& value, int steps);
    void SetNormalized(NValue& value, double position);
    void SetDefault();
    /** After the last possible value comes the first again. */
    void StepValue(int steps);

    /** Whether its value is one of so few that a menu can show them. */
    bool HasSteps() const;
    void ShowValueMenu();
    void EditAsText(NValue& value);

    /** Whether a click there is meant for the text. */
    virtual bool IsOnText(NPoint /*position*/) const { return false; }
    bool AsksForText(const NSystemEvent& event) const;

    int GetHelpFlags() const { return allowsTextEntry ? NValueHelp::CanEnterText : 0; }

    /** Lasts until the button is let go. */
    enum class DragKind { Relative, ToPointer };
    void BeginDrag(const NSystemEvent& event, NValue& value, DragKind kind = DragKind::Relative);
    void EndDrag();
    bool IsDragging() const { return drag_.has_value(); }

    /** The upper end of a range while Alt is held. */
    NValue& GetTarget(const NSystemEvent& event) const;

private:
    struct Drag {
        NValue* value;
        DragKind kind;
        int button;
        NPoint last;    // place of the pointer
        double before;  // where the value was
        double rest = 0;
    };

    template <class Action> void Change(NValue& value, Action action);
    void MoveBy(NValue& value, int dragSteps);
    void ContinueDrag(const NSystemEvent& event);
    void EndPress(const NSystemEvent& event);
    bool ProcessKey(const NSystemEvent& event);

    const Handling handling_;
    NObjectHolder<NValue> value_;
    NObjectHolder<NValue> maximum_;
    std::optional<Drag> drag_;
};
