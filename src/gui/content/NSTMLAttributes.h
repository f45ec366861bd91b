#pragma once

#include "core/NEnumNames.h"
#include "gui/content/NSTMLSize.h"
#include "gui/draw/NColor.h"
#include "xml/NXMLItem.h"

/**
 * The attributes of a tag. Each is read into a variable, which keeps its value when there is none.
 *
 *     attributes.Read("padding", padding);
 *     attributes.ReadHex("fillalpha", fillAlpha);
 */
class NSTMLAttributes {
public:
    explicit NSTMLAttributes(const NAttributes& attributes) : attributes_(attributes) {}

    const NString* Find(const NString& name) const { return attributes_.Find(name); }

    /** The number that a text begins with. Throws for one that no screen has room for. */
    static int ToInteger(const NString& text);

    void Read(const NString& name, int& value) const { Convert(name, value, ToInteger); }
    void Read(const NString& name, bool& value) const { Convert(name, value, ToInteger); }
    void Read(const NString& name, std::uint8_t& value) const { Convert(name, value, ToInteger); }
    void Read(const NString& name, double& value) const;
    void Read(const NString& name, NColor& value) const;
    void Read(const NString& name, NSTMLSize& value) const { Convert(name, value, NSTMLSize::FromString); }
    template <class Enum>
    requires std::is_enum_v<Enum>
    void Read(const NString& name, Enum& value) const { Convert(name, value, NEnumFromString<Enum>); }

    /** A number of pixels, 0 at least. */
    void ReadLength(const NString& name, int& value) const;
    void ReadHex(const NString& name, std::uint8_t& value) const;

private:
    template <class Value, class Conversion>
    void Convert(const NString& name, Value& value, Conversion convert) const {
        if (const NString* text = Find(name)) value = static_cast<Value>(convert(*text));
    }

    const NAttributes& attributes_;
};
