#pragma once

#include <functional>

#include "core/NCharFilter.h"
#include "core/NObject.h"
#include "xml/NXMLItem.h"

/**
 * A setting that people read and type, that moves by steps or to a position between 0 and 1, and that is kept
 * as one attribute of an item. Functions that change it keep it within its range and return whether it is
 * another one now.
 */
class NValue : public NObject {
public:
    NString id = "value";  // the name of the attribute

    /** Replaces the value's own texts: takes what was typed, or returns what to show when that is empty. */
    std::function<NString(const NString& typed)> textCallback;

    void Save(NXMLItem& item) const { item.SetAttribute(id, ToString()); }
    /** Sets the default where the item has no such attribute. */
    void Load(const NXMLItem& item);
    /** Takes over "id", "default", "value" and what else the item says of the value. */
    virtual void LoadDefinition(const NXMLItem& item) = 0;

    NString GetText() const { return textCallback ? textCallback({}) : GetValueText(); }
    bool SetText(const NString& text);
    virtual const NCharFilter& GetCharFilter() const = 0;

    /** The value's own texts. One that cannot be read changes nothing. */
    virtual NString GetValueText() const = 0;
    virtual NString GetValueTextFrom01(double position) const = 0;
    virtual bool ParseText(const NString& text) = 0;

    /** As items hold it. */
    virtual NString ToString() const = 0;
    virtual void FromString(const NString& text) = 0;

    virtual bool SetDefault() = 0;
    /** Brings a variable that others have changed back into the range. */
    virtual void Clamp() = 0;

    virtual bool Increment(int steps) = 0;
    /** The steps get larger with the level. */
    virtual bool IncrementAccelerated(int steps, int level) = 0;

    virtual double GetNormalized() const = 0;
    virtual bool SetNormalized(double position) = 0;

    /** How many values there are to choose from; 0 where any number is one. */
    virtual int GetStepCount() const = 0;
    NString GetStepText(int index) const;
    int GetStep() const;
    bool SetStep(int index);

protected:
    /** 0 for NaN, too. */
    static double Within01(double position) { return position > 0 ? std::min(position, 1.0) : 0; }

private:
    double PositionOfStep(int index) const;
};
