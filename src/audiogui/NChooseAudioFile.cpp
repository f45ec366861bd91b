#include "audiogui/NChooseAudioFile.h"

#include "core/NTranslate.h"

std::optional<NString> NChooseAudioFile(NControl& owner, const NString& dialogName, const NString& title) {
    NFileDialog dialog(&owner, dialogName, title, NFileDialog::Mode::Load,
                       {{NTranslate("Audio files"), {"flac", "mp3", "wav"}}});
    return dialog.Run();
}
