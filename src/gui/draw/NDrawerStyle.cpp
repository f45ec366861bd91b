#include "gui/core/NControl.h"
#include "gui/draw/NDrawer.h"
#include "gui/style/NStyle.h"

NDrawer::NDrawer(NBitmap& target, const NStyle& style, const NControl* control) : NDrawer(target) {
    style_ = &style;
    control_ = control;
    if (!control) return;
    state_ = control->GetStateFlags();
    if (control->hasTextShadow) textShadow_ = style.GetTextShadowAlpha(*control);
}

const NBitmap& NDrawer::GetStdIcon(NStdIcon icon) const { return style_->GetIcon(icon); }

const NBitmap& NDrawer::GetStdBitmap(NStdBitmap bitmap) const { return style_->GetBitmap(bitmap); }

const NFont& NDrawer::GetStdFont(std::optional<NStdFont> font) const {
    return style_->GetFont(font.value_or(control_ ? control_->GetStdFont() : NStdFont::Normal));
}

NColor NDrawer::GetStdColor(NStdColor color) const { return style_->GetColor(color, control_, state_); }

int NDrawer::GetStyleMetric(NStdMetric metric) const { return style_->GetMetric(metric); }

std::uint8_t NDrawer::GetContentAlpha() const {
    const bool isEnabled = state_ & NControlState::Enabled;
    return static_cast<std::uint8_t>(
        GetStyleMetric(isEnabled ? NStdMetric::AlphaEnabled : NStdMetric::AlphaDisabled));
}

int NDrawer::ScaleX(int designSize) const { return style_->ScaleX(designSize); }

int NDrawer::ScaleY(int designSize) const { return style_->ScaleY(designSize); }
