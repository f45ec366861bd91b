#pragma once

#include "core/NEnumNames.h"
#include "core/NRound.h"
#include "core/NStringList.h"
#include "values/NValue.h"
#include "values/NValueStorage.h"

/** One of several named choices. Items store the name, so later versions may add and reorder choices. */
template <class T> class NValueChoice : public NValue {
public:
    T defaultValue;

    T Get() const { return storage_.Get(); }
    bool Set(T value) { return Move(static_cast<int>(value)); }
    /** Uses a variable from now on, with the choice that it has. */
    void Bind(T* variable) { storage_ = variable; }

    void LoadDefinition(const NXMLItem& item) override { id = item.GetAttribute("id", id); }
    const NCharFilter& GetCharFilter() const override { return NCharFilter::AllFilter; }

    NString GetValueText() const override { return NameOf(Index()); }
    NString GetValueTextFrom01(double position) const override { return NameOf(At(position)); }
    bool ParseText(const NString& text) override { return Move(Find(text)); }
    NString ToString() const override { return GetValueText(); }
    void FromString(const NString& text) override { ParseText(text); }

    bool SetDefault() override { return Set(defaultValue); }
    void Clamp() override { Move(Index()); }
    bool Increment(int steps) override { return Move(std::int64_t{Index()} + steps); }
    bool IncrementAccelerated(int steps, int) override { return Increment(steps); }

    double GetNormalized() const override { return Within01(Index() / std::max(count_ - 1.0, 1.0)); }
    bool SetNormalized(double position) override { return Move(At(position)); }
    int GetStepCount() const override { return count_; }

protected:
    double GetDragStep() const override { return 1.0 / dragStepsToNext / std::max(count_ - 1, 1); }

    /** The initial choice is the default. */
    NValueChoice(NValueStorage<T> storage, int count) : storage_(std::move(storage)), count_(count) {
        Move(Index());
        defaultValue = Get();
    }

    /** The name of a choice, or an empty text for an invalid index. */
    virtual NString NameOf(int index) const = 0;
    /** The index of a name. Each type decides what an unknown name gives. */
    virtual int Find(const NString& name) const = 0;

private:
    int Index() const { return static_cast<int>(Get()); }
    int At(double position) const;
    bool Move(std::int64_t index);

    NValueStorage<T> storage_;
    int count_;
};

/** An enumerator of an enumeration with NEnumNames. */
template <class Enum> class NValueEnum final : public NValueChoice<Enum> {
public:
    explicit NValueEnum(NValueStorage<Enum> storage = {})
        : NValueChoice<Enum>(std::move(storage), std::size(NEnumNames<Enum>)) {}

    void LoadDefinition(const NXMLItem& item) override;

private:
    NString NameOf(int index) const override { return ::ToString(static_cast<Enum>(index)); }
    int Find(const NString& name) const override { return static_cast<int>(NEnumFromString<Enum>(name)); }
};

/** The index of a name in a list. An unknown name changes nothing. */
class NValueList final : public NValueChoice<int> {
public:
    NValueList(NValueStorage<int> storage, NStringList names)
        : NValueChoice(storage, names.Count()), names_(std::move(names)) {}

private:
    NString NameOf(int index) const override {
        return index >= 0 && index < names_.Count() ? names_[index] : NString();
    }
    int Find(const NString& name) const override {
        for (int index = 0; index < names_.Count(); ++index)
            if (names_[index].EqualsNoCase(name)) return index;
        return Get();
    }

    NStringList names_;
};

template <class Enum> void NValueEnum<Enum>::LoadDefinition(const NXMLItem& item) {
    const auto read = [&](const NString& attribute, Enum otherwise) {
        const NString* name = item.FindAttribute(attribute);
        return name ? NEnumFromString<Enum>(*name) : otherwise;
    };
    NValueChoice<Enum>::LoadDefinition(item);
    this->defaultValue = read("default", read("value", this->defaultValue));
    this->Set(read("value", read("default", this->Get())));
}

template <class T> int NValueChoice<T>::At(double position) const {
    return static_cast<int>(NRound(Within01(position) * (count_ - 1)));
}

template <class T> bool NValueChoice<T>::Move(std::int64_t index) {
    const T old = Get();
    storage_.Set(static_cast<T>(std::clamp<std::int64_t>(index, 0, std::max(count_ - 1, 0))));
    return Get() != old;
}
