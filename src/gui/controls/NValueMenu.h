#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "core/NEventTarget.h"

class NControlValue;
class NWindowMenu;

/** Shows all steps of a control's value, and gives the control the one that is chosen. */
class NValueMenu : public NEventTarget {
public:
    explicit NValueMenu(NControlValue& control);
    ~NValueMenu() override;

private:
    void ShowList();
    void ShowColumns(const std::vector<int>& firstSteps);
    void TakeFromList();
    void TakeFromColumns();
    /** Below 0 nothing was chosen. */
    void Take(std::int64_t step);

    NControlValue& control_;
    std::unique_ptr<NWindowMenu> window_;
};
