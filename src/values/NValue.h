#pragma once

#include <functional>

#include "core/NCharFilter.h"
#include "core/NObject.h"
#include "xml/NXMLItem.h"

/**
 * A setting behind a control: it has a text to read and type, moves in steps or to a position between 0 and
 * 1, and is stored as one attribute of an item. Functions that change it keep it within its range and return
 * whether it has changed.
 */
class NValue : public NObject {
public:
    NString id = "value";  // the name of the attribute

    /** Replaces the value's own texts: applies a typed text, or returns the text to show for an empty one. */
    std::function<NString(const NString& typed)> textCallback;

    void Save(NXMLItem& item) const { item.SetAttribute(id, ToString()); }
    /** Sets the default where the item has no such attribute. */
    void Load(const NXMLItem& item);
    /** Reads the attributes that describe the value: "id", "default", "value" and those of its type. */
    virtual void LoadDefinition(const NXMLItem& item) = 0;

    NString GetText() const { return textCallback ? textCallback({}) : GetValueText(); }
    /** Applies a typed text. One that is empty, unreadable or the same as before changes nothing. */
    bool SetText(const NString& text);
    /** False for a typed text that SetText cannot read. */
    bool Understands(const NString& text) const { return IsUntouched(text) || textCallback || CanRead(text); }
    /** The characters that can be typed, and the keys that the on-screen keyboard shows. */
    virtual const NCharFilter& GetCharFilter() const = 0;

    // The value's own texts, without the callback. A text that cannot be read changes nothing.

    virtual NString GetValueText() const = 0;
    virtual NString GetValueTextFrom01(double position) const = 0;
    virtual bool ParseText(const NString& text) = 0;

    // The text that items store.

    virtual NString ToString() const = 0;
    virtual void FromString(const NString& text) = 0;

    virtual bool SetDefault() = 0;
    /** Brings the value back into its range after its variable was changed from outside. */
    virtual void Clamp() = 0;

    // The user holds the value with the mouse from the first of these to the second.
    virtual void BeginTouch() {}
    virtual void EndTouch() {}

    /** Moves at least to the next possible value. */
    virtual bool Increment(int steps) = 0;
    /** The size of the steps doubles with each level, up to a limit. */
    virtual bool IncrementAccelerated(int steps, int level) = 0;

    /**
     * Moves by the steps of a mouse drag. `rest` starts at 0 with each drag and carries the fraction that is
     * too small for the next possible value, so that many small moves add up to a large one.
     */
    bool Drag(int steps, double& rest);

    virtual double GetNormalized() const = 0;
    virtual bool SetNormalized(double position) = 0;

    /** The number of possible values, or 0 for continuous ones. */
    virtual int GetStepCount() const = 0;
    NString GetStepText(int index) const;
    int GetStep() const;
    bool SetStep(int index);

protected:
    virtual bool CanRead(const NString& /*text*/) const { return true; }

    /** A drag of one pixel is four steps, and moves to the next whole number or choice. */
    static constexpr int dragStepsToNext = 4;
    /** The size of a drag step, as a part of the whole range. */
    virtual double GetDragStep() const = 0;

    /** Clamps to 0 to 1. NaN becomes 0. */
    static double Within01(double position) { return position > 0 ? std::min(position, 1.0) : 0; }

private:
    /** Whether the value stays as it is after a typed text, with what its own text rounds off. */
    bool IsUntouched(const NString& text) const { return text.IsEmpty() || text == GetText(); }
    double PositionOfStep(int index) const;
};
