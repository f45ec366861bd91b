#pragma once

#include "compressor/NLoudnessDistributionProcessor.h"

class NControl;

/**
 * Measures the levels of an audio file with the settings of a record, and shows how far it is. Host and
 * editor go on meanwhile. Throws when the file cannot be read, and when the user has cancelled it.
 */
NLoudnessDistributionProcessor::Record NAnalyseAudioFile(
    NControl& owner, const NString& path, const NLoudnessDistributionProcessor::Record& settings,
    double sampleRate);
