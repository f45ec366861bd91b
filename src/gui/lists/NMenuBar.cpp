#include "gui/lists/NMenuBar.h"

#include "gui/core/NStyle.h"
#include "gui/draw/NDrawer.h"
#include "xml/NXMLItem.h"

NMenuBar::NMenuBar(NControl& parent, NString name) : NControl(parent, std::move(name)) {
    followsMouse = true;
    placement.ratio.height = 0;
    SetControlType(NControlType::MenuBar);
    ClearSize();
}

NMenuItem& NMenuBar::AddItem(NContentDataRef title) {
    title.Edit([](NContentData& data) { data.alignment = NAlignment::Center; });
    return *titles_.Add(std::make_unique<NMenuItem>(std::move(title)));
}

NMenu& NMenuBar::AddMenu(NContentDataRef title) {
    NMenu& menu = AddItem(std::move(title)).AddSubmenu();
    menu.OnClose.Connect<&NMenuBar::OnMenuClosed>(this);
    menu.OnStep.Connect<&NMenuBar::OnMenuStep>(this);
    return menu;
}

void NMenuBar::LoadFromXML(const NXMLItem& item) {
    NControl::LoadFromXML(item);
    for (const NXMLItem& child : item.SubItems("item")) {
        NContentData title;
        title.LoadFromXML(child);
        if (child.FindSubItem("item")) {
            AddMenu(std::move(title)).LoadFromXML(child);
        } else {
            AddItem(std::move(title));
        }
    }
}

void NMenuBar::PlaceTitles() {
    const NStyle& style = GetStyle();
    const int around =
        style.GetMetric(NStdMetric::MenuBarLeftSize) + style.GetMetric(NStdMetric::MenuBarRightSize);
    NDrawer drawer = GetMeasuringDrawer();
    NRect place = GetClientRectangle();
    places_.clear();
    for (const auto& title : titles_) {
        place.right = place.left + around + title->content->CalcSizeWithBorders(drawer).width - 1;
        places_.push_back(place);
        place.left = place.right + 1 - style.GetMetric(NStdMetric::MenuBarOverlapSize);
    }
}

NSize NMenuBar::GetContentSize() {
    PlaceTitles();
    NDrawer drawer = GetMeasuringDrawer();
    NSize size = {places_.empty() ? 0 : places_.back().right + 1 - GetClientRectangle().left, 0};
    for (const auto& title : titles_)
        size.height = std::max(size.height, title->content->CalcNaturalHeight(drawer));
    return size;
}

void NMenuBar::UpdateVisibleRectangle() {
    NControl::UpdateVisibleRectangle();
    PlaceTitles();
}

int NMenuBar::GetTitleAt(NPoint position) const {
    const auto found = std::ranges::find_if(places_, [position](const NRect& place) {
        return position.x >= place.left && position.x <= place.right;
    });
    return found == places_.end() ? -1 : static_cast<int>(found - places_.begin());
}

/** The current title lies over its neighbours. */
void NMenuBar::PaintContent(NDrawer& drawer) {
    for (int index = 0; index < titles_.Count(); ++index)
        if (index != current_) PaintTitle(drawer, index);
    if (current_ >= 0) PaintTitle(drawer, current_);
}

void NMenuBar::PaintTitle(NDrawer& drawer, int index) {
    const NMenuItem& title = *titles_[index];
    const int state = drawer.GetState();
    if (!title.isEnabled) drawer.SetState(state & ~NControlState::Enabled);
    NRect place = places_[static_cast<std::size_t>(index)];
    GetStyle().PaintMenuBarItem(drawer, place, index == current_);
    place.left += GetStyle().GetMetric(NStdMetric::MenuBarLeftSize);
    place.right -= GetStyle().GetMetric(NStdMetric::MenuBarRightSize);
    title.content->Draw(drawer, place);
    drawer.SetState(state);
}

NStdCursor NMenuBar::GetCursor(NPoint position) const {
    const int index = GetTitleAt(position);
    return index >= 0 && titles_[index]->isEnabled ? NStdCursor::Link : NControl::GetCursor(position);
}

bool NMenuBar::ProcessEvent(const NSystemEvent& event) {
    switch (event.type) {
        case NSystemEvent::LeftDown:
            Press(GetTitleAt(event.position - GetWindowOrigin()));
            return true;
        case NSystemEvent::MouseMove:
            SetCurrentTitle(GetTitleAt(event.position - GetWindowOrigin()));
            return true;
        case NSystemEvent::MouseLeave:
            if (!IsFocused() && !opensMenus_) SetCurrentTitle(-1);
            break;
        case NSystemEvent::FocusLost:
            SetCurrentTitle(-1);
            break;
        case NSystemEvent::FocusGained:
            SetCurrentTitle(std::max(current_, 0));
            break;
        case NSystemEvent::KeyDown:
            if (ProcessKey(event.key)) return true;
            break;
        default:
            break;
    }
    return NControl::ProcessEvent(event);
}

void NMenuBar::Press(int index) {
    opensMenus_ = !opensMenus_;
    SetCurrentTitle(index);
    if (index < 0 || !titles_[index]->isEnabled || titles_[index]->GetSubmenu()) return ShowMenu();
    NMenuItem& title = *titles_[index];
    title.OnChoose.Post({.source = &title});
    OnMenu.Post({.source = this, .item = &title});
    opensMenus_ = false;
    SetCurrentTitle(-1);
}

bool NMenuBar::ProcessKey(int key) {
    if (titles_.IsEmpty()) return false;
    switch (key) {
        case NKey::Enter:
            opensMenus_ = true;
            ShowMenu();
            return true;
        case NKey::Left:
            SetCurrentTitle(GetNeighbour(-1));
            return true;
        case NKey::Right:
            SetCurrentTitle(GetNeighbour(1));
            return true;
        default:
            return false;
    }
}

void NMenuBar::SetCurrentTitle(int index) {
    if (index == current_) return;
    current_ = index;
    Invalidate();
    PostNotify();
    ShowMenu();
}

/** That of the current title, and no other. */
void NMenuBar::ShowMenu() {
    const bool hasMenu = opensMenus_ && current_ >= 0 && titles_[current_]->isEnabled;
    NMenu* const menu = hasMenu ? titles_[current_]->GetSubmenu() : nullptr;
    if (menu == openMenu_) return;
    NMenu* const before = std::exchange(openMenu_, menu);
    if (before) before->HideWindow();
    activatesWindow = !menu;  // the mouse may go on to other titles
    if (!menu) return;
    const NRect title = places_[static_cast<std::size_t>(current_)];
    menu->ShowAt(GetScreenOrigin() + NPoint{title.left, GetSize().height}, *this);
}

void NMenuBar::OnMenuClosed(const NOnNotifyParams& params) {
    if (params.source != openMenu_) return;  // another title has its menu open now
    NMenu& menu = *std::exchange(openMenu_, nullptr);
    opensMenus_ = false;
    activatesWindow = true;
    if (!menu.GetChosenItem()) return;
    OnMenu.Post({.source = this, .menu = &menu, .item = menu.GetChosenItem()});
    SetCurrentTitle(-1);
}
