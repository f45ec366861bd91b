#include "gui/controls/NTabSet.h"

#include "gui/content/NLoadAttribute.h"
#include "gui/controls/NRepeaterButton.h"
#include "gui/core/NLayoutSide.h"
#include "gui/core/NStyle.h"
#include "gui/draw/NDrawer.h"
#include "gui/lists/NMenu.h"

NTabSet::NTabSet(NControl& parent, NString name, bool fitsAll)
    : NControl(parent, std::move(name)),
      fitsAll_(fitsAll),
      backArrow_(AddArrow("Down", NStdIcon::Left)),
      onArrow_(AddArrow("Up", NStdIcon::Right)) {
    followsMouse = true;
    usesArrows = true;
    placement.ratio.height = 0;
    SetControlType(NControlType::TabSet);
    ClearSize();
    AddLayout<NLayoutLeft>().AddControl(backArrow_);
    AddLayout<NLayoutRight>().AddControl(onArrow_);
    backArrow_.OnClick.Connect<&NTabSet::ScrollBack>(this);
    onArrow_.OnClick.Connect<&NTabSet::ScrollOn>(this);
}

NTabSet::~NTabSet() = default;

NRepeaterButton& NTabSet::AddArrow(NString name, NStdIcon icon) {
    auto& arrow = Add<NRepeaterButton>(std::move(name), NContentData{.image = icon});
    arrow.MakePart();
    arrow.SetVisible(false);
    return arrow;
}

void NTabSet::AddItem(Item item) {
    items_.Add(std::move(item));
    Actualise();
}

void NTabSet::SetFitAllButtons(bool fitsAll) {
    fitsAll_ = fitsAll;
    Actualise();
}

/** The variable may hold any number. */
int NTabSet::GetSelected() const { return std::clamp(selected_.Get(), 0, std::max(Count() - 1, 0)); }

void NTabSet::BindSelected(NValueStorage<int> index) {
    selected_ = index;
    SetSelected(selected_.Get());
}

void NTabSet::SetSelected(int index) {
    selected_.Set(index);
    selected_.Set(GetSelected());
    Actualise();
}

/** A page that appears has its window laid out, which leads back here: nothing is left to be done then. */
void NTabSet::Actualise() {
    Invalidate();
    if (items_.IsEmpty()) return;
    NControl* const page = items_[GetSelected()].page;
    for (const Item& item : items_)
        if (item.page) item.page->SetVisible(item.page == page);
    EnsureTabVisible(GetSelected());
}

void NTabSet::UpdateVisibleRectangle() {
    NControl::UpdateVisibleRectangle();
    Actualise();
}

NTabSet::Frame NTabSet::GetFrame() const {
    const NStyle& style = GetStyle();
    return {style.GetMetric(NStdMetric::TabSetLeftSize), style.GetMetric(NStdMetric::TabSetRightSize),
            style.GetMetric(NStdMetric::TabSetOverlapSize)};
}

NRect NTabSet::GetTabRectangle(int index) const {
    const NRect area = GetClientRectangle();
    if (items_.IsEmpty()) return area;
    const Frame frame = GetFrame();
    NRect tab = area;
    if (fitsAll_) {
        const int shared = area.Width() - 1 - (Count() - 1) * frame.GetStep() - frame.left - frame.right;
        tab.left += index * frame.GetStep();
        tab.right = tab.left + frame.left + frame.right + shared * (index + 1) / Count();
        tab.left += shared * index / Count();
        return tab;
    }
    tab.left -= scrolled_;
    for (int i = 0; i < index; ++i) tab.left += GetContentWidth(items_[i]) + frame.GetStep();
    tab.right = tab.left + frame.left + GetContentWidth(items_[index]) + frame.right - 1;
    return tab;
}

int NTabSet::GetContentWidth(const Item& item) const {
    if (item.width > 0) return GetStyle().ScaleX(item.width);
    NDrawer drawer = GetMeasuringDrawer();
    return item.content->CalcSizeWithBorders(drawer).width;
}

int NTabSet::GetTabAt(NPoint position) const {
    for (int i = 0; i < Count(); ++i)
        if (GetTabRectangle(i).Contains(position)) return i;
    return -1;
}

/** Half of the tab at most. */
NRect NTabSet::GetCheckRectangle(int index) const {
    const Frame frame = GetFrame();
    NRect check = GetTabRectangle(index);
    check.left += frame.left;
    check.right -= frame.right;
    const int width = GetStyle().GetIcon(NStdIcon::Enable).GetWidth();
    check.left = std::max(check.Center().x, check.right - width);
    return check;
}

/** Leaves no empty space behind the last tab. Of a tab that is too wide, one sees the beginning. */
void NTabSet::EnsureTabVisible(int index) {
    const int before = std::exchange(scrolled_, 0);
    if (!fitsAll_) {
        const NRect area = GetClientRectangle();
        const NRect tab = GetTabRectangle(index);
        const int rowEnd = GetTabRectangle(Count() - 1).right;
        scrolled_ = std::min(before, rowEnd - area.right);
        scrolled_ = std::max(scrolled_, tab.right - area.right);
        scrolled_ = std::min(scrolled_, tab.left - area.left);
        scrolled_ = std::max(scrolled_, 0);
    }
    if (scrolled_ != before) Invalidate();
    UpdateArrows();
}

void NTabSet::UpdateArrows() {
    backArrow_.SetEnabled(scrolled_ > 0);
    onArrow_.SetEnabled(GetTabRectangle(Count() - 1).right > GetClientRectangle().right);
    backArrow_.SetVisible(!fitsAll_);
    onArrow_.SetVisible(!fitsAll_);
}

void NTabSet::ScrollBack() {
    const int first = GetTabAt(GetClientRectangle().TopLeft());
    EnsureTabVisible(std::max(first - 1, 0));
}

void NTabSet::ScrollOn() {
    const NRect area = GetClientRectangle();
    const int last = GetTabAt({area.right, area.top});
    EnsureTabVisible(std::min(last + 1, Count() - 1));
}

NSize NTabSet::GetContentSize() {
    NDrawer drawer = GetMeasuringDrawer();
    NSize size;
    for (const Item& item : items_) size = size | item.content->CalcSizeWithBorders(drawer);
    if (items_.IsEmpty()) return size;
    const Frame frame = GetFrame();
    const int shownCount = fitsAll_ ? Count() : 1;
    size.width = (frame.left + size.width + frame.right) * shownCount - (shownCount - 1) * frame.overlap;
    return size;
}

bool NTabSet::PreviewEvent(const NSystemEvent& event) {
    NControl* const page = items_.IsEmpty() ? nullptr : items_[GetSelected()].page;
    return (page && page->PostShortcut(event, false)) || NControl::PreviewEvent(event);
}

bool NTabSet::ProcessEvent(const NSystemEvent& event) {
    const NPoint position = event.position - GetWindowOrigin();
    switch (event.type) {
        case NSystemEvent::LeftDown:
            Press(position);
            return true;
        case NSystemEvent::RightDown:
            return true;
        case NSystemEvent::RightUp:
            if (!fitsAll_) ShowMenu();
            return true;
        case NSystemEvent::MouseMove:
            SetHovered(GetTabAt(position));
            return true;
        case NSystemEvent::MouseLeave:
            SetHovered(-1);
            break;
        case NSystemEvent::KeyDown:
            if (event.key != NKey::Left && event.key != NKey::Right) break;
            Select(GetSelected() + (event.key == NKey::Left ? -1 : 1));
            return true;
        default:
            break;
    }
    return NControl::ProcessEvent(event);
}

void NTabSet::Press(NPoint position) {
    const int index = GetClientRectangle().Contains(position) ? GetTabAt(position) : -1;
    if (index < 0) return;
    bool* const isChecked = items_[index].isChecked;
    if (!isChecked || !GetCheckRectangle(index).Contains(position)) return Select(index);
    *isChecked = !*isChecked;
    Invalidate();
    OnItemCheck.Post({.source = this, .item = index});
}

/** The user's choice, which may be none of the tabs. */
void NTabSet::Select(int index) {
    if (index < 0 || index >= Count() || index == GetSelected()) return;
    SetSelected(index);
    PostNotify();
}

void NTabSet::SetHovered(int index) {
    if (index == hovered_) return;
    hovered_ = index;
    Invalidate();
}

void NTabSet::ShowMenu() {
    menu_ = std::make_unique<NMenu>(this, NString("NTabSetContextMenu"));
    for (int i = 0; i < Count(); ++i) {
        NContentDataRef content = items_[i].content;
        content.Edit([](NContentData& data) { data.alignment = NAlignment::Left; });
        menu_->AddItem(std::make_unique<NMenuItem>(std::move(content), i));
    }
    menu_->OnClose.Connect<&NTabSet::TakeMenuChoice>(this);
    menu_->Show();
}

void NTabSet::TakeMenuChoice() {
    if (!menu_->GetChosenItem()) return;
    SetSelected(static_cast<int>(menu_->GetResult()));
    PostNotify();
}

NStdCursor NTabSet::GetCursor(NPoint position) const {
    return GetTabAt(position) < 0 ? NControl::GetCursor(position) : NStdCursor::Link;
}

/** The selected tab lies on top of its neighbours. */
void NTabSet::PaintContent(NDrawer& drawer) {
    if (items_.IsEmpty()) return;
    const bool isPlain = GetControlType() != NControlType::TabSet;
    if (isPlain) drawer.FillRectangle(drawer.GetClipRect(), drawer.GetStdColor(NStdColor::Shape).Faded(30));
    for (int i = 0; i < Count(); ++i)
        if (i != GetSelected()) PaintTab(drawer, i);
    PaintTab(drawer, GetSelected());
}

/** A control that was given the look of another one has tabs without frames. */
void NTabSet::PaintTab(NDrawer& drawer, int index) {
    const NRect clip = drawer.GetClipRect();
    const int state = drawer.GetState();
    const bool isSelected = index == GetSelected();
    const bool isPlain = GetControlType() != NControlType::TabSet;
    NRect tab = GetTabRectangle(index);
    drawer.SetClipRect(clip & GetClientRectangle() & tab);
    drawer.SetState((state & ~NControlState::Hovered) | (index == hovered_ ? NControlState::Hovered : 0));
    if (!isPlain) {
        GetStyle().PaintTabItem(drawer, tab, isSelected);
    } else if (isSelected) {
        drawer.FillRectangle(tab, drawer.GetStdColor(NStdColor::Shape));
        isInverted = true;
    }

    const Frame frame = GetFrame();
    tab.left += frame.left;
    tab.right -= frame.right;
    items_[index].content->Draw(drawer, tab);
    if (const bool* isChecked = items_[index].isChecked) {
        const NBitmap& icon = drawer.GetStdIcon(NStdIcon::Enable);
        drawer.AlignedBitBlt(GetCheckRectangle(index), icon, icon.GetRect(), NBitmapFit::Right,
                             *isChecked ? 255 : 60);
    }
    isInverted = false;
    drawer.SetState(state);
    drawer.SetClipRect(clip);
}

void NTabSet::LoadFromXML(const NXMLItem& item) {
    NControl::LoadFromXML(item);
    if (bool isSet; NLoadAttribute(item, "fitallbuttons", isSet)) SetFitAllButtons(isSet);
    const NXMLItem* const tabs = item.FindSubItem("items");
    if (!tabs) return;
    for (const NXMLItem& tab : tabs->SubItems("item")) {
        NContentData content = {.alignment = NAlignment::Center};
        content.LoadFromXML(tab);
        AddItem(
            {.content = std::move(content), .width = static_cast<int>(tab.GetAttribute("size").ToInteger())});
    }
}

bool NTabSet::SaveState(NXMLItem& item) {
    NControl::SaveState(item);
    item.SetAttribute("selected", GetSelected());
    return true;
}

void NTabSet::LoadState(const NXMLItem& item) {
    NControl::LoadState(item);
    int selected = GetSelected();
    if (NLoadAttribute(item, "selected", selected)) SetSelected(selected);
}

NControlDescription NTabSet::GetDescription() const {
    static constexpr NControlDescription::Item items[] = {
        {"<control>Left mouse button</control> selects a tab."},
        {"<control>Right mouse button</control> shows a menu with all tabs. This is useful when there are "
         "too many of them to fit in the control."},
        {"<control>Left and right arrows</control> select the neighbouring tab."},
        {"Click one of the buttons at the border to scroll to the tabs that are not visible."},
    };
    return {"Tab-set",
            "Tab set is typically used where there is too much to edit to fit in the available space. It can "
            "also switch between alternatives.",
            items};
}
