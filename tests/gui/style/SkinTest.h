#pragma once

#include "gui/style/NTexturedStyle.h"
#include "streams/NStdFileStream.h"

inline NResourcePackage LoadSkin() {
    NStdFileStream file(SKIN "/NTexturedStyles/Silver.nrf");
    NResourcePackage package;
    package.Load(file);
    return package;
}

/** Hands a package to a style. */
inline void Install(NStyle& style, const NResourcePackage& package) {
    NMemoryStream stream;
    package.Save(stream);
    stream.Seek(0);
    style.LoadResources(stream);
}
