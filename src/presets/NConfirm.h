#pragma once

#include "core/NString.h"

class NControl;

/** Asks before something is lost for good. True without a question for users who have switched them off. */
bool NConfirm(NControl& owner, const NString& question);
