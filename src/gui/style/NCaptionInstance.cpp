#include "gui/style/NCaptionInstance.h"

#include "gui/controls/NButton.h"
#include "gui/core/NLayoutOccupyBorder.h"
#include "gui/core/NLayoutSide.h"
#include "gui/core/NPanel.h"
#include "gui/core/NStyle.h"
#include "gui/core/NWindow.h"
#include "gui/core/NWindows.h"
#include "gui/draw/NDrawer.h"
#include "gui/style/NStyleElements.h"

static constexpr int gapAfterButton = 8;

/** Shows a caption button, which it is attached to. */
struct Mirror : NObject {
    explicit Mirror(NButton& shown) : button(shown) {}
    ~Mirror() override { delete &button; }

    NButton& button;
};

NButton* NCaptionInstance::FindMirror(const NCaptionButton& button) {
    const auto* mirror = button.attachments.Find<Mirror>();
    return mirror ? &mirror->button : nullptr;
}

NCaptionInstance::NCaptionInstance(NControl& control)
    : control_(control), panel_(control.Add<NPanel>("CaptionPanel", false)) {
    panel_.belongsToStyle = true;
    panel_.isOverlay = true;
    panel_.savesState = false;
    panel_.capturesMouse = false;
    panel_.letsPressesThrough = true;  // to the window, which moves then
    panel_.usesParentHelp = true;
    panel_.OnDoubleClick.Connect<&NCaptionInstance::OnDoubleClick>(this);
}

NCaptionInstance::~NCaptionInstance() {
    for (const auto& button : control_.GetCaptionButtons()) button->attachments.Remove<Mirror>();
    delete &panel_;
}

void NCaptionInstance::Update(const NStyleCaption* caption) {
    panel_.SetVisible(caption != nullptr);
    if (!caption) return;

    const auto [left, top, right, bottom] = caption->panelBorder;
    panel_.SetPosition({left, top});
    panel_.SetSize({control_.GetSize().width - left - right, caption->imageHeight - top - bottom});
    panel_.DeleteLayouts();

    // Each button stands left of the one before.
    const auto wants = [flags = control_.GetShowHelp()](int button) { return (flags & button) != 0; };
    const bool isWindow = !control_.GetParent();
    ShowStandardButton<&NCaptionInstance::OnClose>(closeButton_, "Close", NStdIcon::Close,
                                                   isWindow && wants(NStdCaptionButton::Close));
    ShowStandardButton<&NCaptionInstance::OnMaximize>(maximizeButton_, "Maximize", NStdIcon::Maximize,
                                                      CanMaximize() && wants(NStdCaptionButton::Maximize));
    ShowStandardButton<&NCaptionInstance::OnMinimize>(minimizeButton_, "Minimize", NStdIcon::Minimize,
                                                      CanMinimize() && wants(NStdCaptionButton::Minimize));
    ShowStandardButton<&NCaptionInstance::OnCollapse>(collapseButton_, "Collapse", NStdIcon::Collapse,
                                                      control_.isCollapsable);
    ShowStandardButton<&NCaptionInstance::OnHelp<false>, &NCaptionInstance::OnHelp<true>>(
        helpButton_, "Help", NStdIcon::Help, wants(NStdCaptionButton::Help) && !control_.usesParentHelp);
    if (maximizeButton_) {
        maximizeButton_->isSwitchable = true;
        maximizeButton_->SetSwitched(control_.GetWindow().IsWindowMaximized());
    }
    const auto& captionButtons = control_.GetCaptionButtons();
    for (int index = captionButtons.Count() - 1; index >= 0; --index)
        ShowMirror(*captionButtons[index], index);
}

template <auto onClick, auto onRightClick>
void NCaptionInstance::ShowStandardButton(NButton*& button, NString name, NStdIcon icon, bool isShown) {
    if (!button && isShown) {
        button = &AddButton(std::move(name), NContentData{.image = icon});
        button->OnClick.Connect<onClick>(this);
        button->OnRightClick.Connect<onRightClick>(this);
    }
    if (!button) return;
    button->SetVisible(isShown);
    if (isShown) Show(*button);
}

void NCaptionInstance::ShowMirror(NCaptionButton& captionButton, int index) {
    NButton* button = FindMirror(captionButton);
    if (!button) {
        button = &AddButton("Button" + NString::FromInteger(index), captionButton.caption);
        const auto tell = [&captionButton](const NOnClickParams& click) {
            captionButton.OnClick.Call(click);
        };
        button->OnClick.Connect(*this, tell);
        button->OnRightClick.Connect(*this, [&captionButton, tell](const NOnClickParams& click) {
            if (!captionButton.isSwitchable) tell(click);  // only the left button switches
        });
        button->minimalClientSize = captionButton.minimalClientSize;
        captionButton.attachments.Attach(std::make_unique<Mirror>(*button));
    }
    button->AssignContent(captionButton.caption);
    button->SetSecondText(captionButton.hasSwitchedCaption ? captionButton.switchedCaption
                                                           : captionButton.caption);
    button->isSwitchable = captionButton.isSwitchable;
    button->isUnswitchable = captionButton.isUnswitchable;
    button->BindState(captionButton.state.GetReference());
    button->SetHelp(captionButton.help);
    button->SetEnabled(captionButton.IsEnabled());
    button->SetVisible(captionButton.isVisible);

    const bool isFirst = panel_.GetLayouts().IsEmpty();
    if (captionButton.hasGapAfter && !isFirst) panel_.AddLayout<NLayoutOccupyBorder>(0, 0, gapAfterButton, 0);
    Show(*button);
}

NButton& NCaptionInstance::AddButton(NString name, NContentDataRef content) {
    auto& button = panel_.Add<NButton>(std::move(name), std::move(content));
    button.SetControlType(NControlType::CaptionButton);
    button.hasExactSize = true;
    button.isTabStop = false;
    button.placement.ratio.width = 0;
    return button;
}

void NCaptionInstance::Show(NButton& button) {
    button.LayoutChildren();
    panel_.AddLayout<NLayoutRight>().AddControl(button);
}

bool NCaptionInstance::CanMaximize() const {
    const NWindow& window = control_.GetWindow();
    const bool isResizable = window.isResizable.width && window.isResizable.height;
    return !control_.GetParent() && isResizable && !window.IsCollapsed() && !window.HasBackgroundBitmap();
}

/** What belongs to an editor in a host's window goes with that. */
bool NCaptionInstance::CanMinimize() const {
    if (control_.GetParent()) return false;
    const NWindow* window = &control_.GetWindow();
    while (window && !window->IsEmbedded()) window = window->GetOwner();
    return !window;
}

void NCaptionInstance::OnClose() { control_.GetWindow().RequestClose(); }
void NCaptionInstance::OnMaximize() { control_.GetWindow().ToggleMaximized(); }
void NCaptionInstance::OnMinimize() { control_.GetWindow().MinimizeWindow(); }
void NCaptionInstance::OnCollapse() { control_.ToggleCollapsed(); }

template <bool isRightClick> void NCaptionInstance::OnHelp(const NOnClickParams& click) {
    if (const auto& handler = NWindows::Get().onHelpButton) handler(control_, click, isRightClick);
}

void NCaptionInstance::OnDoubleClick() {
    if (control_.isCollapsable) return OnCollapse();
    if (CanMaximize() && control_.GetShowHelp() & NStdCaptionButton::Maximize) OnMaximize();
}

/** In the middle of the caption, or else of the room that the buttons leave, if it fits there. */
static NRect PlaceText(const NRect& caption, const NRect& room, int width) {
    for (const NRect& place : {caption, room}) {
        const NRect centered = place.ShrunkBy((place.Width() - width) / 2, 0);
        if ((centered & room) == centered) return centered;
    }
    return room;
}

NContentDataRef NCaptionInstance::GetText(const NStyleCaption& caption, NColor color) const {
    NContentDataRef content = control_.GetCaptionContent();
    content.Edit([&](NContentData& data) {
        data.font = caption.font;
        data.ownTextColor = color;
        data.borders = NSize();
    });
    return content;
}

int NCaptionInstance::GetLeastWidth(const NStyleCaption& caption) const {
    NDrawer drawer = control_.GetMeasuringDrawer();
    const int text = GetText(caption, {})->CalcSizeWithBorders(drawer).width;
    const int buttons = drawer.GetStyleMetric(NStdMetric::DefaultLayoutSpace) + panel_.GetMinimalSize().width;
    return caption.panelBorder.left + text + buttons + caption.panelBorder.right;
}

void NCaptionInstance::PaintText(NDrawer& drawer, const NStyleCaption& caption, NColor color) const {
    const NContentDataRef content = GetText(caption, color);
    const NPoint origin = panel_.GetPosition() + NPoint{0, caption.textOffset};
    const NRect whole = panel_.GetFullClientRectangle().MovedBy(origin);
    NRect room = panel_.GetClientRectangle().MovedBy(origin);
    if (caption.centersText) room = PlaceText(whole, room, content->CalcSizeWithBorders(drawer).width);
    const bool isPlainText = content->HasText() && !content->HasImage() && !content->customItem;
    if (!isPlainText) return content->Draw(drawer, room);
    NDrawer inside = drawer;
    inside.SetClipRect(drawer.GetClipRect() & room);
    inside.AlignedTextOut(drawer.GetStdFont(caption.font), room, content->GetText(), content->textAlignment,
                          color, caption.textMode);
}
