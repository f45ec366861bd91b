#pragma once

#include <vector>

#include "core/NString.h"

class NBackgroundTask;
class NControl;

/**
 * Shows how far a task has come, until it ends. Host and editor go on meanwhile. Throws when it has failed,
 * and when the user has cancelled it. Each step has its text; the last one stays.
 */
void NAwaitTask(NControl& owner, const NBackgroundTask& task, std::vector<NString> steps, int stepCount = 1);
