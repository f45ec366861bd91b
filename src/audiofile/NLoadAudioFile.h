#pragma once

#include "audiofile/NAudioSampleData.h"

class NStream;

/**
 * Reads a whole sound file of any kind below. The extension tells which; all are tried where it is none of
 * theirs.
 */
NAudioSampleData NLoadAudioFile(const NString& path);

// These read from a stream, which must know its size, and throw where it does not hold their kind of file.

/** WAV with uncompressed samples. */
NAudioSampleData NLoadWAV(NStream& stream);

/** AIFF with uncompressed samples. */
NAudioSampleData NLoadAIFF(NStream& stream);

/** Our own kind: a header of fixed size, then the samples of one channel after the other. */
NAudioSampleData NLoadNAF(NStream& stream);

/** FLAC. Damaged parts are left out. */
NAudioSampleData NLoadFLAC(NStream& stream);

/** MPEG audio of layers I to III: by itself, behind a tag, in a WAV file or in an MPEG-1 system stream. */
NAudioSampleData NLoadMP3(NStream& stream);
