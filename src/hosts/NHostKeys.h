#pragma once

#include <vector>

#include "gui/core/NSystemEvent.h"

/**
 * What the editor hears of a key that the host had first. Hosts send a character, or for other keys a number
 * that all VST hosts know.
 */
std::vector<NSystemEvent> NTranslateHostKey(char16_t character, int hostKey, bool isDown,
                                            std::uint8_t inputState);
