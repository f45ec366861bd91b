#pragma once

#include "gui/core/NControl.h"

class NButton;
class NScrollBar;

/** Chooses the visible part of a range with a scroll bar and buttons. OnNotify tells when the user has. */
class NZoomer : public NControl {
public:
    struct Part {
        double start = 0;
        double size = 1;
    };

    explicit NZoomer(NControl& parent, NString name = {}, NAxis axis = NAxis::Y);

    void SetAxis(NAxis axis);
    struct Buttons {
        bool zoomIn = true;
        bool zoomOut = true;
        bool zoomDefault = true;  // the button that shows the whole range
    };
    void SetButtons(const Buttons& buttons);
    /** The part may be this small at least. */
    void SetMinimalSize(double size);
    void SetTotal(Part total);
    /** Shows a part, or what comes nearest to it within the range and the minimal size. */
    void SetVisible(Part visible);
    const Part& GetTotal() const { return total_; }
    const Part& GetVisible() const { return visible_; }

    // For owners whose own input zooms, too. They notify nobody.
    void ZoomInAt(double point) { ZoomAt(point, zoomFactor); }
    void ZoomOutAt(double point) { ZoomAt(point, 1 / zoomFactor); }
    /** Shows this share of the range, around the same centre. */
    void SetZoom(double share);
    /** By a step of the scroll bar. */
    void ScrollBack();
    void ScrollForward();

    NControlDescription GetDescription() const override;
    void LoadFromXML(const NXMLItem& item) override;
    bool SaveState(NXMLItem& item) override;
    void LoadState(const NXMLItem& item) override;

private:
    static constexpr double zoomFactor = 0.8;

    NButton& AddButton(NString name, NStdIcon icon);
    double GetCenter() const { return visible_.start + visible_.size / 2; }
    void ZoomAt(double point, double factor);
    void Update();
    void LoadParts(const NXMLItem& item, const NString& positionAttribute);

    void OnScrollBar();
    void OnZoomIn();
    void OnZoomOut();
    void OnZoomDefault();

    Part total_;
    Part visible_;
    double minimalSize_ = 0.1;

    NScrollBar& scrollBar_;
    NButton& defaultButton_;
    NButton& outButton_;
    NButton& inButton_;
};
