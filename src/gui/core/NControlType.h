#pragma once

#include "core/NEnumNames.h"

enum class NControlType {
    Empty,
    NoBackground,
    Window,
    Panel,
    Control,
    Static,
    Button,
    CaptionButton,
    CheckBox,
    Tracker,
    Rotator,
    Knob,
    HScrollBar,
    VScrollBar,
    Edit,
    Switcher,
    ProgressBar,
    ListBox,
    TreeControl,
    TabSet,
    Menu,
    MenuBar
};
template <>
inline constexpr const char* NEnumNames<NControlType>[] = {
    "empty",       "nobackground",  "window",   "panel",    "control",     "static",
    "button",      "captionbutton", "checkbox", "tracker",  "rotator",     "knob",
    "hscrollbar",  "vscrollbar",    "edit",     "switcher", "progressbar", "listbox",
    "treecontrol", "tabset",        "menu",     "menubar"};
