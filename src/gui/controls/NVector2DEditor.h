#pragma once

#include "gui/core/NControl.h"

/** Sets a direction by pointing to it: a vector of length 1, or 0 before anybody has. */
class NVector2DEditor : public NControl {
public:
    explicit NVector2DEditor(NControl& parent, NString name = {});

    bool isUpwards = false;  // y grows to the top, not to the bottom

    NPointF GetVector() const { return *vector_; }
    /** Takes its direction. */
    void SetVector(NPointF vector);
    /** Keeps it in a variable that outlives the editor; null means in its own. */
    void BindVector(NPointF* variable);

    NSize GetContentSize() override;
    NControlDescription GetDescription() const override;
    void LoadFromXML(const NXMLItem& item) override;
    bool SaveState(NXMLItem& item) override;
    void LoadState(const NXMLItem& item) override;

protected:
    void PaintContent(NDrawer& drawer) override;
    bool ProcessEvent(const NSystemEvent& event) override;

private:
    void PointTo(NPoint position);

    NPointF own_;
    NPointF* vector_ = &own_;
};
