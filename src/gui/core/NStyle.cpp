#include "gui/core/NStyle.h"

#include "streams/NFile.h"

NString NStyle::GetStylesFolder() const {
    return NFile::CombinePath(NFile::GetSystemPath(NSystemFolder::CommonData), "NStyles");
}
