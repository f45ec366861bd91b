#include "hosts/NPluginState.h"

#include "plugin/NAudioPlugin.h"
#include "streams/NMemoryStream.h"
#include "streams/NZLibStream.h"

NMemoryBlock NSavePluginState(NAudioPlugin& plugin) {
    NMemoryStream stream;
    plugin.SaveState().SaveCompressed(stream);
    return stream.GetSharedBlock();
}

void NLoadPluginState(NAudioPlugin& plugin, NBytes state) {
    NMemoryStream stream(NMemoryBlock::Lend(state));
    NZLibStream inflated(stream, NZLibStream::Mode::Decompress);
    NXMLItem settings;
    settings.LoadFromStream(inflated);
    if (settings.name.IsEmpty()) throw NException("The state of the plug-in is empty.");
    plugin.LoadState(std::move(settings));
}
