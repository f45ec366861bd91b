#pragma once

#include <memory>
#include <vector>

#include "gui/richtext/NSTMLItem.h"

/** Parts of a rich text, one below the other. */
class NSTMLContainer : public NSTMLItem {
public:
    template <std::derived_from<NSTMLItem> Item> Item& Add(std::unique_ptr<Item> item) {
        Item& added = *item;
        items_.push_back(std::move(item));
        return added;
    }
    bool IsEmpty() const { return items_.empty(); }

    NSize Measure(const NSTMLContext& context, NSize room) const override;
    int GetMinimalWidth(const NSTMLContext& context) const override;
    void Paint(const NSTMLContext& context, const NRect& rectangle, bool isInverted) const override;
    bool CanWrap() const override;

private:
    std::vector<std::unique_ptr<NSTMLItem>> items_;
};
