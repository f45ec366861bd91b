#include "audiofile/NLoadAudioFile.h"

#include "core/NFormat.h"
#include "core/NTranslate.h"
#include "streams/NFile.h"
#include "streams/NStdFileStream.h"

namespace {

struct Kind {
    NString extension;
    NAudioSampleData (*load)(NStream& stream);
};

/** In the order in which they are tried. */
constexpr Kind kinds[] = {
    {"wav", NLoadWAV}, {"aif", NLoadAIFF}, {"naf", NLoadNAF}, {"flac", NLoadFLAC}, {"mp3", NLoadMP3}};

const Kind* FindKind(const NString& path) {
    NString extension = NFile::GetExtension(path);
    if (extension.Mid(0, 3).EqualsNoCase("aif")) extension = "aif";  // also aiff and aifc
    const auto* found =
        std::ranges::find_if(kinds, [&](const Kind& kind) { return kind.extension.EqualsNoCase(extension); });
    return found == std::end(kinds) ? nullptr : found;
}

NAudioSampleData TryAllKinds(NStream& stream, const NString& path) {
    for (const Kind& kind : kinds) try {
            stream.Seek(0);
            return kind.load(stream);
        } catch (const NException&) {
        }
    throw NException(NFormatText(NTranslate("Unknown audio format {0}."), path));
}

}  // namespace

NAudioSampleData NLoadAudioFile(const NString& path) {
    NStdFileStream file(path);
    const Kind* kind = FindKind(path);
    NAudioSampleData sound = kind ? kind->load(file) : TryAllKinds(file, path);
    if (sound.Frames() == 0) throw NException("Empty audio file.");
    return sound;
}
