#pragma once

#include "gui/core/NControl.h"

/**
 * Moves a page over a range of whole numbers, as the visible lines over those of a text. OnNotify tells that
 * the user has moved it.
 */
class NScrollBar : public NControl {
public:
    explicit NScrollBar(NControl& parent, NString name = {}, NAxis axis = NAxis::Y);

    int step = 1;  // of an arrow, a key or a notch of the wheel

    /** The first and the last number, and where the page begins. One that holds all disables the bar. */
    void SetRange(int minimum, int maximum, int position, int pageSize);
    /** For contents that need no scrolling. */
    void ResetAndDisable() { SetRange(0, 99, 0, 100); }
    /** Moves the page there, or as near as it can come. */
    void SetPosition(int position);
    int GetPosition() const { return position_; }
    int GetPageSize() const { return pageSize_; }
    /** False when the page holds all. */
    bool CanScroll() const { return pageSize_ < CountUnits(); }

    void SetAxis(NAxis axis);
    NAxis GetAxis() const { return GetControlType() == NControlType::HScrollBar ? NAxis::X : NAxis::Y; }

    /** Where the style draws the part that can be dragged. */
    NRect GetThumbRectangle() const;

    void LoadFromXML(const NXMLItem& item) override;
    bool SaveState(NXMLItem& item) override;
    void LoadState(const NXMLItem& item) override;

protected:
    bool ProcessEvent(const NSystemEvent& event) override;
    NStdCursor GetCursor(NPoint position) const override;

private:
    enum class Part { FirstArrow, TrackBefore, Thumb, TrackBehind, LastArrow };
    Part FindPart(int place) const;

    void BeginPress(int place);
    void Drag(int place);
    void Roll(int wheelDelta);
    bool ProcessKey(const NSystemEvent& event);
    std::optional<std::int64_t> GetTargetOfKey(int key) const;
    void MoveTo(std::int64_t position);
    void LoadRange(const NXMLItem& item, const NString& positionAttribute);

    std::int64_t CountUnits() const { return std::int64_t{maximum_} - minimum_ + 1; }
    /** How far the thumb can be dragged. */
    int GetTravel() const;

    int minimum_ = 0;
    int maximum_ = 100;
    int position_ = 0;
    int pageSize_ = 10;

    struct DragStart {
        int place;
        int position;
    };
    std::optional<DragStart> dragStart_;
};
