#include "gui/dialogs/NMessageDialogWindow.h"

#include "core/NTranslate.h"
#include "gui/controls/NStatic.h"
#include "gui/core/NForcedCursor.h"
#include "gui/core/NLayoutSide.h"
#include "gui/core/NStyle.h"

static NContentDataRef Centered(NContentDataRef message) {
    message.Edit([](NContentData& data) {
        data.textAlignment = NTextAlignment::Center | NTextAlignment::Middle;
        data.alignment = NAlignment::Center;
    });
    return message;
}

/** Lines are short enough to read well, however long the paths are that it tells of. */
class Message : public NStaticMultiLine {
public:
    using NStaticMultiLine::NStaticMultiLine;

    NSize GetContentSize() override {
        constexpr int longestLine = 560;
        const auto [width, height] = NStaticMultiLine::GetContentSize();
        return {std::min(width, GetStyle().ScaleX(longestLine)), height};
    }
};

NMessageDialogWindow::NMessageDialogWindow(NControl* owner, NString title, NContentDataRef message,
                                           NStdBitmap image)
    : NWindow(owner, {}, std::move(title)), buttons_(AddLayout<NLayoutBottom>()) {
    savesStateFile = false;
    minimalClientSize.width = 388;  // beside the image
    SetShowHelp(0);
    AddLayout<NLayoutLeft>().AddControl(Add<NStatic>("Image", NContentData{.image = image}));
    auto& info = Add<Message>("Info", Centered(std::move(message)));
    info.isPlastic = true;
    info.placement.border = {10, 10};
    SetClientControl(&info);
}

void NMessageDialogWindow::AddButton(NButton::Kind kind, bool isDefault) {
    auto& button = Add<NButton>({}, kind);
    buttons_.AddControl(button);
    if (!isDefault) return;
    button.MakeDefaultButton();
    button.TakeFocus();
}

static NString TitleOr(NString title, const NString& usual) {
    return title.IsEmpty() ? NTranslate(usual) : std::move(title);
}

/** Shows a message that has only one answer. */
static void Tell(NContentDataRef message, NControl* owner, NString title, NStdBitmap image,
                 NButton::Kind button) {
    const NForcedCursor cursor({});
    NMessageDialogWindow window(owner, std::move(title), std::move(message), image);
    window.AddButton(button, true);
    window.ShowModal();
}

void NMessageDialogWindow::ShowInformation(NContentDataRef message, NControl* owner, NString title) {
    Tell(std::move(message), owner, TitleOr(std::move(title), "Information"), NStdBitmap::Notice,
         NButton::Kind::Ok);
}

void NMessageDialogWindow::ShowError(NContentDataRef message, NControl* owner, NString title) {
    Tell(std::move(message), owner, TitleOr(std::move(title), "Error"), NStdBitmap::Exclamation,
         NButton::Kind::Close);
}

bool NMessageDialogWindow::ShowQuestion(NContentDataRef message, NControl* owner, bool isYesDefault,
                                        NString title) {
    const NForcedCursor cursor({});
    NMessageDialogWindow window(owner, TitleOr(std::move(title), "Question"), std::move(message),
                                NStdBitmap::Question);
    window.closesOnEscape = false;
    window.AddButton(NButton::Kind::Yes, isYesDefault);
    window.AddButton(NButton::Kind::No, !isYesDefault);
    return window.ShowModal() == NModalValue::Yes;
}

void NMessageDialogWindow::Install(NWindows& windows) {
    windows.showError = [](NControl& control, const NString& message) { ShowError(message, &control); };
    windows.askQuestion = [](NControl& control, const NString& question) {
        return ShowQuestion(question, &control);
    };
}
