#pragma once

#include "gui/core/NControl.h"
#include "plugin/NAudioPlugin.h"

/** A check box or a button that switches a parameter. */
template <class Control> class NParameterSwitch final : public Control {
public:
    NParameterSwitch(NControl& parent, NString name, NAudioPlugin& plugin, NEffectParameter& parameter,
                     NContentDataRef caption = "")
        : Control(parent, std::move(name), std::move(caption)), plugin_(plugin), parameter_(parameter) {
        Actualise();
    }

    void Actualise() override { this->BindState(parameter_.IsOn()); }
    void PostNotify() override {
        plugin_.EditParameter(parameter_, !parameter_.IsOn());
        Control::PostNotify();
    }

private:
    NAudioPlugin& plugin_;
    NEffectParameter& parameter_;
};
