#pragma once

#include "gui/core/NWindow.h"

/** A window with each control in all its states, a row for each: what a style has to look good with. */
std::unique_ptr<NWindow> MakeReferencePage();
