#pragma once

#include "core/NObjectHolder.h"
#include "gui/core/NControl.h"

/** All choices side by side. They are the steps of a value, or contents of its own. */
class NSelector : public NControl {
public:
    explicit NSelector(NControl& parent, NString name = {}, NObjectHolder<NValue> value = {});

    bool isVertical = false;
    bool isTinted = false;            // is coloured without the focus, too
    bool hasShadedSelection = false;  // a gradient marks what is selected

    /** Replaces all items by the steps of the value. */
    void SetValue(NObjectHolder<NValue> value);
    void AddItem(NContentDataRef content);

    int GetSelected() const { return selected_.Get(); }
    void SetSelected(int index);
    /** Keeps the index in a variable that outlives the selector. */
    void BindSelected(NValueStorage<int> index);

    /** Shows the step that the value has now. */
    void Actualise() override;
    NSize GetContentSize() override;
    bool SaveState(NXMLItem& item) override;
    void LoadState(const NXMLItem& item) override;

protected:
    void UpdateVisibleRectangle() override;
    void PaintContent(NDrawer& drawer) override;
    bool ProcessEvent(const NSystemEvent& event) override;
    NStdCursor GetCursor(NPoint) const override { return NStdCursor::Link; }

private:
    NAxis GetAxis() const { return isVertical ? NAxis::Y : NAxis::X; }
    NRect GetItemRectangle(int index) const;
    int FindItem(NPoint position) const;
    void Select(int index);
    void SetHovered(int index);

    NList<NContentDataRef> items_;
    NObjectHolder<NValue> value_;
    NValueStorage<int> selected_;
    int hovered_ = -1;
};
