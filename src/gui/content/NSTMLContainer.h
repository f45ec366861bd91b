#pragma once

#include <memory>
#include <vector>

#include "gui/content/NSTMLItem.h"

/** Parts of a rich text, one below the other. */
class NSTMLContainer : public NSTMLItem {
public:
    /** Puts it below the others. */
    template <std::derived_from<NSTMLItem> Item> Item& Add(std::unique_ptr<Item> item, int gapAbove = 0) {
        Item& added = *item;
        parts_.push_back({std::move(item), parts_.empty() ? 0 : gapAbove});
        return added;
    }

    NSize Measure(const NSTMLContext& context, NSize room) const override;
    int GetMinimalWidth(const NSTMLContext& context) const override;
    void Paint(const NSTMLContext& context, const NRect& rectangle, bool isInverted) const override;
    bool CanWrap() const override;

private:
    struct Part {
        std::unique_ptr<NSTMLItem> item;
        int gapAbove;  // in design units
    };
    std::vector<Part> parts_;
};
