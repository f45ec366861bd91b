#pragma once

#include "core/NEnumNames.h"
#include "gui/draw/NColor.h"
#include "xml/NXMLItem.h"

/** Reads an attribute into a variable. Without one the variable stays as it is, and the answer is false. */
template <class Variable>
bool NLoadAttribute(const NXMLItem& item, const NString& attribute, Variable& variable) {
    const NString* text = item.FindAttribute(attribute);
    if (!text) return false;
    if constexpr (std::is_enum_v<Variable>) {
        variable = NEnumFromString<Variable>(*text);
    } else if constexpr (std::same_as<Variable, NString>) {
        variable = *text;
    } else if constexpr (std::same_as<Variable, NColor>) {
        const NColor color = NColor::FromString(*text);  // g++ warns without it
        variable = color;
    } else if constexpr (std::same_as<Variable, bool>) {
        variable = text->ToInteger() != 0;
    } else if constexpr (std::floating_point<Variable>) {
        variable = static_cast<Variable>(text->ToDouble());
    } else {
        variable = static_cast<Variable>(text->ToInteger());
    }
    return true;
}
