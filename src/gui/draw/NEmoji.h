#pragma once

#include "gui/draw/NFont.h"

/** Draws a character of a font of pictures in a height, its place counted from the base line. Empty if it
 * fails. */
NGlyph NLoadEmoji(const NFontInFile& font, char32_t character, double height);
