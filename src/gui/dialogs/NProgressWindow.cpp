#include "gui/dialogs/NProgressWindow.h"

#include "core/NDateTime.h"
#include "core/NFormat.h"
#include "core/NTranslate.h"
#include "gui/controls/NContainer.h"
#include "gui/controls/NProgressBar.h"
#include "gui/controls/NStatic.h"
#include "gui/core/NLayoutSide.h"
#include "gui/core/NWindows.h"
#include "gui/dialogs/NMessageDialogWindow.h"

NProgressWindow::NProgressWindow(NControl* owner, NString title, bool isCancellable, int rowCount)
    : NWindow(owner, {}, title.IsEmpty() ? NTranslate("Please wait...") : std::move(title)) {
    savesStateFile = closesOnEscape = closesOnDeactivation = false;
    SetShowHelp(0);
    AddCancelButton(isCancellable);
    AddStatistics();
    AddRows();
    SetBarCount(rowCount);
    ResetStartTime();
    StartTimer(1000);
}

void NProgressWindow::AddCancelButton(bool isVisible) {
    auto& button = Add<NButton>("cancel", NButton::Kind::Cancel);
    button.modalValue = NModalValue::None;
    button.SetVisible(isVisible);
    button.OnClick.Connect<&NProgressWindow::AskToCancel>(this);
    AddLayout<NLayoutBottom>().AddControl(button);
}

void NProgressWindow::AddStatistics() {
    auto& area = Add<NContainer>("StatisticsContainer");
    AddLayout<NLayoutBottom>().AddControl(area);
    area.AddLayout<NLayoutLeft>().AddControl(
        area.Add<NStatic>("image", NContentData{.image = NStdBitmap::Notice}));
    auto& texts = area.AddLayout<NLayoutHorizontal>();
    statistics_ = &area.Add<NStaticMultiLine>("Statistics");
    statistics_->minimalClientSize.width = 250;
    texts.AddControl(*statistics_);
    customStatistics_ = &area.Add<NStaticMultiLine>("CustomStatistics");
    texts.AddControl(*customStatistics_);
}

void NProgressWindow::AddRows() {
    auto& layout = AddLayout<NLayoutVertical>();
    for (int i = 0; i < mostRows; ++i) {
        auto& info = Add<NStaticMultiLine>("info");
        info.placement.border = {10, 10};
        info.minimalClientSize.height = 40;
        layout.AddControl(info);
        auto& bar = Add<NProgressBar>("progress");
        bar.placement.border = {3, 3};
        bar.SetRange(0, 1, 0);
        layout.AddControl(bar);
        rows_.push_back({info, bar});
    }
}

void NProgressWindow::SetBarCount(int count) {
    rowCount_ = std::clamp(count, 1, mostRows);
    for (int i = 0; i < mostRows; ++i) {
        rows_[i].info.SetVisible(i < rowCount_);
        rows_[i].bar.SetVisible(i < rowCount_);
    }
    InvalidateStyleLayout();
}

void NProgressWindow::AskToCancel() {
    const NString question = NTranslate("Are you sure you want to cancel the operation?");
    if (!NMessageDialogWindow::ShowQuestion(question, this)) return;
    isCancelled_ = true;
    CloseWindow(NModalValue::Cancel);
}

void NProgressWindow::CheckCancelled() const {
    if (isCancelled_) ThrowCancelled();
}

void NProgressWindow::ThrowCancelled() { throw NException(NTranslate("Processing has been cancelled.")); }

void NProgressWindow::SetStep(NContentDataRef info, double minimum, double maximum, double value, int row) {
    SetInfoText(std::move(info), row);
    Row& changed = rows_[row];
    changed.minimum = minimum;
    changed.maximum = maximum;
    changed.value = std::clamp(value, minimum, std::max(minimum, maximum));
    changed.bar.SetRange(minimum, maximum, changed.value);
    if (row == 0 && value == minimum) ResetStartTime();
    RestartRowsAfter(row);
    Update();
}

void NProgressWindow::SetInfoText(NContentDataRef info, int row) {
    CheckCancelled();
    rows_[row].info.SetContent(std::move(info));
}

void NProgressWindow::SetProgress(double value, int row) {
    CheckCancelled();
    Row& changed = rows_[row];
    value = std::clamp(value, changed.minimum, std::max(changed.minimum, changed.maximum));
    if (row == 0 && value == changed.minimum) ResetStartTime();
    if (value == changed.value) return;
    changed.value = value;
    RestartRowsAfter(row);
    Update();
}

void NProgressWindow::AddProgress(double difference, int row) {
    SetProgress(rows_[row].value + difference, row);
}

void NProgressWindow::RestartRowsAfter(int row) {
    for (int i = row + 1; i < rowCount_; ++i) rows_[i].value = rows_[i].minimum;
}

void NProgressWindow::SetCustomStatistics(const NString& text) {
    customStatistics_->SetContent({text, NTextAlignment::Middle});
}

void NProgressWindow::ResetStartTime() { startMs_ = NWindows::Get().GetWindowSystem().Now(); }

void NProgressWindow::Update() {
    UpdateBars();
    UpdateStatistics();
    KeepWindowsAlive();
}

/** What is done of a row's current step stands in the row after it. */
void NProgressWindow::UpdateBars() {
    double doneOfStep = 0;
    for (int i = rowCount_ - 1; i >= 0; --i) {
        rows_[i].bar.SetValue(rows_[i].value + doneOfStep);
        doneOfStep = rows_[i].bar.GetNormalized();
    }
}

void NProgressWindow::UpdateStatistics() {
    const std::int64_t elapsed = (NWindows::Get().GetWindowSystem().Now() - startMs_) / 1000;
    const double done = std::clamp(rows_[0].bar.GetNormalized(), 0.0, 1.0);
    NString estimatedText, remainingText;
    if (done > 1e-8) {
        const auto estimated = static_cast<std::int64_t>(static_cast<double>(elapsed) / done);
        estimatedText = NFormatTimeSpan(estimated);
        remainingText = NFormatTimeSpan(estimated - elapsed);
    }
    const NString format = NTranslate("Elapsed: {0}\nEstimated: {1}\nRemaining: {2}");
    statistics_->SetContent({NFormatText(format, NFormatTimeSpan(elapsed), estimatedText, remainingText),
                             NTextAlignment::Middle});
}

void NProgressWindow::KeepWindowsAlive() {
    constexpr int refreshMs = 100;
    const std::int64_t now = NWindows::Get().GetWindowSystem().Now();
    if (now - lastRefreshMs_ < refreshMs) return;
    lastRefreshMs_ = now;
    NWindows::Get().GetWindowSystem().ProcessPendingEvents();
}
