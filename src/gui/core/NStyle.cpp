#include "gui/core/NStyle.h"

#include "gui/draw/NAlphaMask.h"
#include "streams/NFile.h"

NString NStyle::GetStylesFolder() const {
    return NFile::CombinePath(NFile::GetSystemPath(NSystemFolder::CommonData), "NStyles");
}

NAlphaMask NStyle::GetWindowShape(const NControl&) const { return {}; }
