#pragma once

#include "gui/core/NControl.h"

/** Shows how far a task has come, also in percent. */
class NProgressBar : public NControl {
public:
    explicit NProgressBar(NControl& parent, NString name = {});

    void SetRange(double minimum, double maximum, double value);
    void SetValue(double value);
    /** 0 at the minimum and 1 at the maximum; values outside the range go beyond. */
    double GetNormalized() const { return ToNormalized(value_); }

    void LoadFromXML(const NXMLItem& item) override;
    NStretch GetLayoutFlags() const override { return {.width = true}; }
    NControlDescription GetDescription() const override;

protected:
    void PaintContent(NDrawer& drawer) override;

private:
    double ToNormalized(double value) const;

    double minimum_ = 0;
    double maximum_ = 100;
    double value_ = 0;
};
