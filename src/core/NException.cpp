#include "core/NException.h"

void NReportSystemException(const std::source_location&) noexcept {}
