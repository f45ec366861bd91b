#include "gui/controls/NValueMenu.h"

#include "gui/content/NSTML.h"
#include "gui/controls/NButton.h"
#include "gui/controls/NControlValue.h"
#include "gui/core/NLayoutSide.h"
#include "gui/lists/NListBox.h"
#include "gui/lists/NMenu.h"

/** The first word of a text that begins with a letter. */
static NString GetGroup(const NString& text) {
    const char16_t first = text.IsEmpty() ? u'\0' : text[0];
    const bool isLetter = (first >= u'A' && first <= u'Z') || (first >= u'a' && first <= u'z');
    if (!isLetter) return {};
    const int end = text.Find(u' ');
    return text.Mid(0, end < 0 ? NString::toEnd : end);
}

/**
 * The steps at which columns begin, so that steps with the same first word stand in one of their own. None
 * for values with few steps, or few of the same word.
 */
static std::vector<int> FindColumns(const NValue& value) {
    constexpr int mostInList = 19;
    constexpr int leastInGroup = 5;
    const int count = value.GetStepCount();
    if (count <= mostInList) return {};

    std::vector<NString> groups;
    for (int i = 0; i < count; ++i) groups.push_back(GetGroup(value.GetStepText(i)));
    const auto continues = [&](int i) {  // the group of the step before
        return i < count && !groups[i].IsEmpty() && groups[i].EqualsNoCase(groups[i - 1]);
    };

    std::vector<int> columns = {0};
    bool endsWithGroup = true;
    int length = 1;
    int longest = 1;
    for (int i = 1; i < count; ++i) {
        length = continues(i) ? length + 1 : 1;
        longest = std::max(longest, length);
        if (continues(i)) {
            endsWithGroup = true;
        } else if (endsWithGroup || continues(i + 1)) {
            columns.push_back(i);
            endsWithGroup = false;
        }
    }
    if (longest < leastInGroup) return {};
    return columns;
}

NValueMenu::NValueMenu(NControlValue& control) : control_(control) {
    const std::vector<int> columns = FindColumns(*control.GetValue());
    if (columns.empty()) {
        ShowList();
    } else {
        ShowColumns(columns);
    }
}

NValueMenu::~NValueMenu() = default;

void NValueMenu::ShowList() {
    const NValue& value = *control_.GetValue();
    auto menu = std::make_unique<NMenu>(&control_);
    for (int i = 0; i < value.GetStepCount(); ++i) menu->AddItem(NSTML::Escape(value.GetStepText(i)), {}, i);
    menu->GetList().SetFocusedItem(value.GetStep());
    menu->OnClose.Connect<&NValueMenu::TakeFromList>(this);
    menu->Show();
    window_ = std::move(menu);
}

void NValueMenu::TakeFromList() { Take(static_cast<NMenu&>(*window_).GetResult()); }

/** The buttons close their window with the number of their step, behind the usual results. */
static constexpr int resultOfFirstStep = 100;

void NValueMenu::ShowColumns(const std::vector<int>& firstSteps) {
    const NValue& value = *control_.GetValue();
    window_ = std::make_unique<NWindowMenu>(&control_, control_.GetName() + "Menu");
    NLayout* column = nullptr;
    for (int i = 0; i < value.GetStepCount(); ++i) {
        if (std::ranges::binary_search(firstSteps, i)) column = &window_->AddLayout<NLayoutLeft>();
        auto& button = window_->Add<NButton>(NString::FromInteger(i), value.GetStepText(i));
        button.modalValue = static_cast<NModalValue>(resultOfFirstStep + i);
        column->AddControl(button);
    }
    window_->OnClose.Connect<&NValueMenu::TakeFromColumns>(this);
    window_->Show();
}

void NValueMenu::TakeFromColumns() { Take(static_cast<int>(window_->GetModalResult()) - resultOfFirstStep); }

void NValueMenu::Take(std::int64_t step) {
    if (step >= 0) control_.SetStep(static_cast<int>(step));
}
