#pragma once

#include "tools/host/Recording.h"

// Sound to try compressors on: eight seconds with loud and soft notes.

Recording SynthesizeDrums();
/** Vowels with the dynamics of somebody who sings close to the microphone, and away from it. */
Recording SynthesizeVoice();
Recording SynthesizeBass();
/** All of them together. */
Recording SynthesizeMusic();
