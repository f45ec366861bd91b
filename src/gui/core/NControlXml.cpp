#include "gui/content/NLoadAttribute.h"
#include "gui/core/NWindow.h"
#include "gui/core/NWindows.h"

void NControl::LoadFromXML(const NXMLItem& item) {
    struct Flag {
        NString name;
        bool NControlOptions::*flag;
    };
    static constexpr Flag flags[] = {
        {"tabstop", &NControlOptions::isTabStop},
        {"autodetectminimalsize", &NControlOptions::autodetectsMinimalSize},
        {"overlaycontrol", &NControlOptions::isOverlay},
        {"adaptsize", &NControlOptions::adaptsSize},
        {"plastic", &NControlOptions::isPlastic},
        {"plasticadaptsize", &NControlOptions::adaptsPlasticSize},
        {"collapsable", &NControlOptions::isCollapsable},
        {"useparenthelp", &NControlOptions::usesParentHelp},
        {"enablesavestate", &NControlOptions::savesState},
        {"savesubcontrolstate", &NControlOptions::savesChildrenState},
    };
    for (const auto& [name, flag] : flags) NLoadAttribute(item, name, this->*flag);

    struct Number {
        NString name;
        int* number;
    };
    const Number numbers[] = {
        {"posx", &position_.x},
        {"posy", &position_.y},
        {"sizex", &size_.width},
        {"sizey", &size_.height},
        {"minclientsizex", &minimalClientSize.width},
        {"minclientsizey", &minimalClientSize.height},
        {"layoutratiox", &placement.ratio.width},
        {"layoutratioy", &placement.ratio.height},
        {"layoutborderx", &placement.border.width},
        {"layoutbordery", &placement.border.height},
    };
    for (const auto& [name, number] : numbers) NLoadAttribute(item, name, *number);

    NLoadAttribute(item, "id", name_);
    NLoadAttribute(item, "font", stdFont_);
    NLoadAttribute(item, "controltype", controlType_);
    NLoadAttribute(item, "layoutplacement", placement.alignment);
    if (bool isSet = isVisible_; NLoadAttribute(item, "visible", isSet)) SetVisible(isSet);
    if (bool isSet = isEnabled_; NLoadAttribute(item, "enabled", isSet)) SetEnabled(isSet);
    if (bool isSet = isCollapsed_; NLoadAttribute(item, "collapsed", isSet)) SetCollapsed(isSet);
    if (NString text; NLoadAttribute(item, "caption", text)) SetCaption(text);
    if (NCaptionType type; NLoadAttribute(item, "captiontype", type)) SetCaptionType(type);
    if (NString text; NLoadAttribute(item, "help", text)) SetHelp(text);
    if (item.GetAttribute("showhelp", "1").ToInteger() != 0) {
        SetShowHelp(stdCaptionButtons_ | NStdCaptionButton::Help);
    }
    if (parent_ && item.GetAttribute("clientlayout", "0").ToInteger() != 0) parent_->SetClientControl(this);

    const auto& loadChildren = NWindows::Get().loadChildren;
    if (loadChildren) loadChildren(*this, item);
}

void NWindow::LoadFromXML(const NXMLItem& item) {
    struct Flag {
        NString name;
        bool NWindowOptions::*flag;
    };
    static constexpr Flag flags[] = {
        {"closeonescape", &NWindowOptions::closesOnEscape},
        {"movetoscreencenter", &NWindowOptions::movesToScreenCenter},
        {"autosavestate", &NWindowOptions::savesStateFile},
        {"savewindowpos", &NWindowOptions::savesWindowPosition},
        {"savewindowsize", &NWindowOptions::savesWindowSize},
    };
    for (const auto& [name, flag] : flags) NLoadAttribute(item, name, this->*flag);
    NControl::LoadFromXML(item);
}
