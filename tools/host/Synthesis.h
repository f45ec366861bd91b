#pragma once

#include "tools/host/Sound.h"

// Sound to try compressors on: eight seconds with loud and soft notes.

Sound SynthesizeDrums();
/** Vowels with the dynamics of somebody who sings close to the microphone, and away from it. */
Sound SynthesizeVoice();
Sound SynthesizeBass();
/** All of them together. */
Sound SynthesizeMusic();
