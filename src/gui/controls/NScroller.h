#pragma once

#include "gui/controls/NContainer.h"

class NScrollBar;

/**
 * Shows a part of a container that may be larger.
 *
 *     auto& scroller = window.Add<NScroller>("parameters", NStretch{.height = true});
 *     scroller.GetContainer().Add<NTracker>("gain", &gain);
 *     scroller.Actualise();
 */
class NScroller : public NControl {
public:
    /**
     * It scrolls along the axes that it is given. Along the others it is as large as its contents, and
     * scrolls only when the window would be larger than its monitor.
     */
    explicit NScroller(NControl& parent, NString name = {}, NStretch scrolled = {true, true},
                       NControlType type = NControlType::Panel);

    /** Makes the page of a window where all fits on most monitors: what is beside it never scrolls. */
    static NContainer& AddPage(NControl& window);

    NContainer& GetContainer() const { return container_; }

    /** The container has other contents. */
    void Actualise() override;
    NSize GetContentSize() override;
    NStretch GetLayoutFlags() const override;
    void LoadFromXML(const NXMLItem& item) override;

protected:
    void UpdateVisibleRectangle() override;
    bool PreviewEvent(const NSystemEvent& event) override;
    bool ProcessEvent(const NSystemEvent& event) override;
    void BeginToScroll(NAxis axis) override;
    void ScrollTo(const NControl& control) override;

private:
    NScrollBar& AddBar(NString name, NAxis axis, bool isVisible);
    NScrollBar& GetBar(NAxis axis) const { return axis == NAxis::X ? horizontalBar_ : verticalBar_; }
    int GetNeededExtent(NAxis axis) const;
    NControl* GetWrappingText() const;

    NScrollBar& horizontalBar_;
    NScrollBar& verticalBar_;
    NContainer& container_;
    struct Swipe {
        NPoint place;  // of the pointer
        std::int64_t endMs = 0;
    } swipe_;  // the turns of the wheel that belong to the last one
};
