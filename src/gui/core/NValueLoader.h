#pragma once

#include <memory>

#include "values/NValue.h"

/** The value that an element describes, or null when its "type" is unknown. */
std::unique_ptr<NValue> NLoadValue(const NXMLItem& item);
