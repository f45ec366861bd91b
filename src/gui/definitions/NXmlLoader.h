#pragma once

class NWindows;

/** Makes controls and layouts from elements, by the names that definitions give them. */
class NXmlLoader {
public:
    /** From now on, controls make what the sub-elements of their definitions describe. */
    static void Install(NWindows& windows);
};
