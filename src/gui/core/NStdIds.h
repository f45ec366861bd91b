#pragma once

#include "core/NEnumNames.h"

enum class NStdIcon {
    Left,
    Right,
    Up,
    Down,
    Add,
    Delete,
    MoveUp,
    MoveDown,
    Duplicate,
    Report,
    List,
    Eye,
    Plus,
    Minus,
    Mul,
    Div,
    Close,
    Maximize,
    Unmaximize,
    Minimize,
    Help,
    Collapse,
    Load,
    Save,
    SaveAs,
    DeleteFile,
    Directory,
    DirectoryUp,
    Cancel,
    Ok,
    Default,
    Enable,
    Pencil,
    Selector,
    Eraser,
    Arrow,
    ClipboardCopy,
    ClipboardPaste,
    Process,
    Play,
    Pause,
    ZoomIn,
    ZoomOut,
    ZoomDefault,
    Bullet1,
    Bullet2,
    Bullet3,
    CheckBoxOff,
    CheckBoxOn,
    CheckBoxGrayed,
    Www,
    Mail,
    Phone
};
template <>
inline constexpr const char* NEnumNames<NStdIcon>[] = {
    "left",          "right",          "up",        "down",        "add",     "delete",
    "moveup",        "movedown",       "duplicate", "report",      "list",    "eye",
    "plus",          "minus",          "mul",       "div",         "close",   "maximize",
    "unmaximize",    "minimize",       "help",      "collapse",    "load",    "save",
    "saveas",        "deletefile",     "directory", "directoryup", "cancel",  "ok",
    "default",       "enable",         "pencil",    "selector",    "eraser",  "arrow",
    "clipboardcopy", "clipboardpaste", "process",   "play",        "pause",   "zoomin",
    "zoomout",       "zoomdefault",    "bullet1",   "bullet2",     "bullet3", "checkboxoff",
    "checkboxon",    "checkboxgrayed", "www",       "mail",        "phone"};

enum class NStdBitmap { Yes, No, Notice, Question, Exclamation };
template <>
inline constexpr const char* NEnumNames<NStdBitmap>[] = {"yes", "no", "notice", "question", "exclamation"};

enum class NStdCursor {
    Arrow,
    Wait,
    Cross,
    IBeam,
    Link,
    No,
    Pen,
    Eraser,
    Selection,
    Move,
    Size,
    ArrowUpDown,
    ArrowLeftRight,
    Hollow
};
template <>
inline constexpr const char* NEnumNames<NStdCursor>[] = {"arrow", "wait",    "cross",   "ibeam",     "link",
                                                         "no",    "pen",     "eraser",  "selection", "move",
                                                         "size",  "arrowud", "arrowlr", "hollow"};

enum class NStdFont { Normal, Bold, Italic, Small, Large1, Large2, Large3, Large4 };
template <>
inline constexpr const char* NEnumNames<NStdFont>[] = {"normal", "bold",   "italic", "small",
                                                       "large1", "large2", "large3", "large4"};

enum class NStdColor { Text, Shape, Highlight, Light, Dark, Red, Green, Blue };
template <>
inline constexpr const char* NEnumNames<NStdColor>[] = {"text", "shape", "highlight", "light",
                                                        "dark", "red",   "green",     "blue"};

enum class NStdMetric {
    DefaultLayoutSpace,
    ScrollerLayoutSpace,
    ContentSpaceX,
    ContentSpaceY,
    ContentBorderX,
    ContentBorderY,
    DefaultListBoxItemHeight,
    ListBoxItemCheckBoxSize,
    DefaultTreeItemHeight,
    TreeItemCheckBoxSize,
    AlphaEnabled,
    AlphaDisabled,
    TabSetLeftSize,
    TabSetRightSize,
    TabSetOverlapSize,
    MenuBarLeftSize,
    MenuBarRightSize,
    MenuBarOverlapSize,
    CheckBoxIconSize,
    MaxStdIconSizeX,
    MaxStdIconSizeY,
    MaxStdBitmapSizeX,
    MaxStdBitmapSizeY,
    HSplitterSize,
    VSplitterSize,
    WindowBorderSizeX,
    WindowBorderSizeY
};
template <>
inline constexpr const char* NEnumNames<NStdMetric>[] = {
    "deflayoutspace",
    "scrollerlayoutspace",
    "xspaceinncontent",
    "yspaceinncontent",
    "xborderinncontent",
    "yborderinncontent",
    "defaultlistboxitemheight",
    "listboxitemcheckboxsize",
    "defaulttreeitemheight",
    "treeitemcheckboxsize",
    "alphaenabled",
    "alphadisabled",
    "tabsetleftsize",
    "tabsetrightsize",
    "tabsetoverlapsize",
    "menubarleftsize",
    "menubarrightsize",
    "menubaroverlapsize",
    "checkboxiconsize",
    "maxstdiconsizex",
    "maxstdiconsizey",
    "maxstdbitmapsizex",
    "maxstdbitmapsizey",
    "hsplittersize",
    "vsplittersize",
    "windowbordersizex",
    "windowbordersizey",
};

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

enum class NCaptionType { None, Small, Normal, Large };
template <> inline constexpr const char* NEnumNames<NCaptionType>[] = {"none", "small", "normal", "large"};

enum class NModalValue { None, Ok, Cancel, Yes, No };
template <> inline constexpr const char* NEnumNames<NModalValue>[] = {"none", "ok", "cancel", "yes", "no"};

enum class NCheckBoxState { Off, On, Grayed };
template <> inline constexpr const char* NEnumNames<NCheckBoxState>[] = {"off", "on", "grayed"};

enum class NHorizontalObjectLayout { Left, Center, Right };
template <> inline constexpr const char* NEnumNames<NHorizontalObjectLayout>[] = {"Left", "Center", "Right"};

enum class NVerticalObjectLayout { Top, Center, Bottom };
template <> inline constexpr const char* NEnumNames<NVerticalObjectLayout>[] = {"Top", "Center", "Bottom"};

/** Where a content stands in a larger rectangle: a column, and a row of four values each. */
enum class NAlignment : std::uint8_t {
    Center = 0,
    Left = 1,
    Right = 2,
    Top = 4,
    TopLeft = 5,
    TopRight = 6,
    Bottom = 8,
    BottomLeft = 9,
    BottomRight = 10,
};
template <> inline constexpr const char* NStrictEnumName<NAlignment> = "NAlignment";
template <>
inline constexpr const char* NEnumNames<NAlignment>[] = {
    "center,center", "left,center", "right,center",  "yyy",         "center,top",  "left,top",
    "right,top",     "xxx",         "center,bottom", "left,bottom", "right,bottom"};
