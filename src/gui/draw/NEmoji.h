#pragma once

#include "gui/draw/NFont.h"

/**
 * A character of a font that has pictures, scaled to a height. Its top is counted from the base line. Empty
 * when it cannot be drawn.
 */
NGlyph NLoadEmoji(const NFontInFile& font, char32_t character, double height);
