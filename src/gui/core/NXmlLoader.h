#pragma once

#include <memory>

#include "gui/core/NControl.h"

/** Makes controls, layouts and values from elements, by the names that definitions give them. */
class NXmlLoader {
public:
    /** Makes what the sub-elements describe. Those with unknown names are skipped with all they hold. */
    static void LoadChildren(NControl& parent, const NXMLItem& item);

    /** The value that an element describes, or null when its "type" is unknown. */
    static std::unique_ptr<NValue> CreateValue(const NXMLItem& item);
};
