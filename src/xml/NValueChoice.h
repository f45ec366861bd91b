/*
 * Keeps a choice as an index from 0 to `count_` - 1 and converts it to and from names and
 * positions between 0 and 1. Subclasses supply the names through NameOf. Find turns texts into an
 * index, At does so for positions, and Move clamps the index, stores it and tells whether the
 * value changed. A bound variable can also change from outside, so the index may be out of range
 * until Clamp or the next Move.
 */
#pragma once

#include "core/NEnumNames.h"
#include "core/NRound.h"
#include "core/NStringList.h"
#include "xml/NValue.h"
#include "xml/NValueStorage.h"

/** One of several names. Items hold the name, so choices may come and go between versions. */
template <class T> class NValueChoice : public NValue {
public:
    T defaultValue;

    T Get() const { return storage_.Get(); }
    bool Set(T value) { return Move(static_cast<int>(value)); }
    /** From now on the choice is that of a variable, which stays as it is. */
    void Bind(T* variable) { storage_ = variable; }

    void LoadDefinition(const NXMLItem& item) override;
    const NCharFilter& GetCharFilter() const override { return NCharFilter::AllFilter; }

    NString GetValueText() const override { return NameOf(Index()); }
    NString GetValueTextFrom01(double position) const override { return NameOf(At(position)); }
    /* An unknown name keeps the current choice. The result tells whether the value changed, so the
       name of the current choice gives false here but true in FromString. */
    bool ParseText(const NString& text) override { return Move(Find(text, Index())); }
    NString ToString() const override { return GetValueText(); }
    bool FromString(const NString& text) override;

    bool SetDefault() override { return Set(defaultValue); }
    void Clamp() override { Move(Index()); }
    /* The sum is made in 64 bits, so a large step cannot overflow before Move clamps it. */
    bool Increment(int steps) override { return Move(std::int64_t{Index()} + steps); }
    bool IncrementAccelerated(int steps, int) override { return Increment(steps); }

    /* The maximum avoids a division by zero for a single choice. Among 5 choices, index 1 gives
       0.25. */
    double GetNormalized() const override { return Within01(Index() / std::max(count_ - 1.0, 1.0)); }
    bool SetNormalized(double position) override { return Move(At(position)); }
    int GetStepCount() const override { return count_; }

protected:
    /** The default is the choice that it starts with. */
    NValueChoice(NValueStorage<T> storage, int count) : storage_(std::move(storage)), count_(count) {
        /* Clamps the starting value, so that the default is in range too. NameOf must not be
           called here, as the subclass is not constructed yet. */
        Move(Index());
        defaultValue = Get();
    }

    /** An empty text where there is none. */
    virtual NString NameOf(int index) const = 0;

private:
    int Index() const { return static_cast<int>(Get()); }
    int At(double position) const;
    int Find(const NString& name, int otherwise) const;
    bool Move(std::int64_t index);

    NValueStorage<T> storage_;
    int count_;
};

/** A value of an enumeration that has names. */
template <class Enum> class NValueEnum final : public NValueChoice<Enum> {
public:
    /* The enumerators must run from 0 without gaps, since an index is cast to the enumeration and
       clamped by the number of names. */
    explicit NValueEnum(NValueStorage<Enum> storage = {})
        : NValueChoice<Enum>(std::move(storage), std::size(NEnumNames<Enum>)) {}

    /** An unknown name means the first value, as everywhere. */
    bool ParseText(const NString& text) override { return this->Set(NEnumFromString<Enum>(text)); }

private:
    NString NameOf(int index) const override { return ::ToString(static_cast<Enum>(index)); }
};

/** The place of a name in a list. */
class NValueList final : public NValueChoice<int> {
public:
    /* The base is constructed before `names_`, so the names are counted before they are moved
       away. */
    NValueList(NValueStorage<int> storage, NStringList names)
        : NValueChoice(storage, names.Count()), names_(std::move(names)) {}

private:
    NString NameOf(int index) const override {
        return index >= 0 && index < names_.Count() ? names_[index] : NString();
    }

    NStringList names_;
};

template <class T> void NValueChoice<T>::LoadDefinition(const NXMLItem& item) {
    const auto read = [&](const NString& attribute, int otherwise) {
        const NString* name = item.FindAttribute(attribute);
        return name ? Find(*name, otherwise) : otherwise;
    };
    id = item.GetAttribute("id", id);
    /* Each attribute stands in for the other one when that is missing or holds an unknown name.
       With value="Sine" alone, both the default and the current choice become "Sine"; with
       neither, both stay. */
    defaultValue = static_cast<T>(read("default", read("value", static_cast<int>(defaultValue))));
    Move(read("value", read("default", Index())));
}

template <class T> bool NValueChoice<T>::FromString(const NString& text) {
    const int index = Find(text, -1);
    if (index >= 0) Move(index);
    return index >= 0;
}

template <class T> int NValueChoice<T>::At(double position) const {
    /* With 5 choices, position 0.6 gives 0.6 * 4 = 2.4 and so index 2. */
    return static_cast<int>(NRound(Within01(position) * (count_ - 1)));
}

template <class T> int NValueChoice<T>::Find(const NString& name, int otherwise) const {
    for (int index = 0; index < count_; ++index)
        if (NString::CompareNoCase(NameOf(index), name) == 0) return index;
    return otherwise;
}

template <class T> bool NValueChoice<T>::Move(std::int64_t index) {
    const T old = Get();
    /* The upper bound must not fall below the lower one in std::clamp, so an empty set of choices
       gives index 0. */
    storage_.Set(static_cast<T>(std::clamp<std::int64_t>(index, 0, std::max(count_ - 1, 0))));
    return Get() != old;
}
