#pragma once

#include <memory>
#include <vector>

#include "gui/graphs/NGraph.h"

/** A sound: each column reaches from the lowest to the highest sample. */
class NSoundGraph : public NGraph {
public:
    using Sound = std::shared_ptr<const std::vector<float>>;
    /** Null for none. */
    void SetSound(Sound sound);

    NGraphRange GetRange() const override { return {{0, -1}, {1, 1}}; }
    void Paint(NDrawer& drawer) override;

private:
    Sound sound_;
};
