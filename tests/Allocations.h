#pragma once

/** How often this program has asked for memory. */
extern int allocationCount;
