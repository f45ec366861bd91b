#pragma once

#include "core/NEnumNames.h"

enum class NStdBitmap { Yes, No, Notice, Question, Exclamation };
template <>
inline constexpr const char* NEnumNames<NStdBitmap>[] = {"yes", "no", "notice", "question", "exclamation"};
