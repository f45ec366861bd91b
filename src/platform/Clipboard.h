#pragma once

#include <optional>

#include "core/NString.h"

// Reading waits a moment for the program that has the data.

/** Text, as all programs exchange it. */
void SetClipboardText(const NString& text);
std::optional<NString> GetClipboardText();

/**
 * Data of a kind that only programs of ours know, by a name of its own. It can be pasted until other data of
 * its kind is copied, also when texts were copied since.
 */
void SetClipboardData(const NString& kind, std::string data);
std::optional<std::string> GetClipboardData(const NString& kind);
