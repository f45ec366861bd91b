#include "gui/definitions/NXmlLoader.h"

#include "gui/controls/NCheckBox.h"
#include "gui/controls/NComboEdit.h"
#include "gui/controls/NContainer.h"
#include "gui/controls/NKnob.h"
#include "gui/controls/NMultiLineEdit.h"
#include "gui/controls/NProgressBar.h"
#include "gui/controls/NRepeaterButton.h"
#include "gui/controls/NSplitter.h"
#include "gui/controls/NStatic.h"
#include "gui/controls/NSwitcher.h"
#include "gui/controls/NTabSet.h"
#include "gui/controls/NTracker.h"
#include "gui/controls/NVector2DEditor.h"
#include "gui/controls/NZoomer.h"
#include "gui/core/NLayoutCorner.h"
#include "gui/core/NLayoutGrid.h"
#include "gui/core/NLayoutOccupyBorder.h"
#include "gui/core/NLayoutSwitch.h"
#include "gui/core/NNamedMaker.h"
#include "gui/core/NWindows.h"
#include "gui/dialogs/NFileSelector.h"
#include "gui/editors/NColorEditor.h"
#include "gui/editors/NColorSelectButton.h"
#include "gui/graphs/NGraphEditor.h"
#include "gui/lists/NListBox.h"
#include "gui/lists/NMenuBar.h"
#include "gui/lists/NScrollBar.h"

static void LoadChildren(NControl& parent, const NXMLItem& item, bool isLayout);

/** Inside a layout, the control joins the newest one of the parent. */
static void LoadControl(NControl& parent, NControl& control, const NXMLItem& item, bool isInLayout) {
    control.LoadFromXML(item);
    if (!isInLayout || parent.GetClientControl() == &control) return;
    NLayout& layout = *parent.GetLayouts()[parent.GetLayouts().Count() - 1];
    layout.AddControl(control);
    layout.LoadControlAttributes(control, item);
}

template <class Control> static void MakeControl(NControl& parent, const NXMLItem& item, bool isInLayout) {
    LoadControl(parent, parent.Add<Control>(), item, isInLayout);
}

template <class Layout> static void MakeLayout(NControl& parent, const NXMLItem& item, bool) {
    parent.AddLayout<Layout>().LoadFromXML(item);
    LoadChildren(parent, item, true);
}

using ControlMaker = void(NControl& parent, const NXMLItem& item, bool isInLayout);
static constexpr NamedMaker<ControlMaker> controlMakers[] = {
    {"top", &MakeLayout<NLayoutTop>},
    {"left", &MakeLayout<NLayoutLeft>},
    {"right", &MakeLayout<NLayoutRight>},
    {"bottom", &MakeLayout<NLayoutBottom>},
    {"vertical", &MakeLayout<NLayoutVertical>},
    {"horizontal", &MakeLayout<NLayoutHorizontal>},
    {"grid", &MakeLayout<NLayoutGrid>},
    {"corner", &MakeLayout<NLayoutCorner>},
    {"overlay", &MakeLayout<NLayoutSwitch>},
    {"occupyborder", &MakeLayout<NLayoutOccupyBorder>},
    {"control", &MakeControl<NControl>},
    {"panel", &MakeControl<NPanel>},
    {"container", &MakeControl<NContainer>},
    {"static", &MakeControl<NStatic>},
    {"multilinestatic", &MakeControl<NStaticMultiLine>},
    {"button", &MakeControl<NButton>},
    {"repeaterbutton", &MakeControl<NRepeaterButton>},
    {"checkbox", &MakeControl<NCheckBox>},
    {"progressbar", &MakeControl<NProgressBar>},
    {"scrollbar", &MakeControl<NScrollBar>},
    {"tracker", &MakeControl<NTracker>},
    {"rotator", &MakeControl<NRotator>},
    {"knob", &MakeControl<NKnob>},
    {"zoomer", &MakeControl<NZoomer>},
    {"switcher", &MakeControl<NSwitcher>},
    {"vector2deditor", &MakeControl<NVector2DEditor>},
    {"edit", &MakeControl<NEdit>},
    {"multilineedit", &MakeControl<NMultiLineEdit>},
    {"comboedit", &MakeControl<NComboEdit>},
    {"tabset", &MakeControl<NTabSet>},
    {"splitter", &MakeControl<NSplitter>},
    {"listbox", &MakeControl<NListBox>},
    {"treecontrol", &MakeControl<NTreeControl>},
    {"menubar", &MakeControl<NMenuBar>},
    {"coloreditor", &MakeControl<NColorEditor>},
    {"colorselectbutton", &MakeControl<NColorSelectButton>},
    {"directorytree", &MakeControl<NDirectoryTreeControl>},
    {"filelistbox", &MakeControl<NFileListBox>},
    {"fileselector", &MakeControl<NFileSelector>},
    {"grapheditor", &MakeControl<NGraphEditor>},
};

static void LoadChildren(NControl& parent, const NXMLItem& item, bool isLayout) {
    const auto& makeOther = NWindows::Get().makeControl;
    for (const NXMLItem& child : item.subItems) {
        if (ControlMaker* const make = FindMaker(controlMakers, child.name)) {
            make(parent, child, isLayout);
        } else if (NControl* const control = makeOther ? makeOther(parent, child.name) : nullptr) {
            LoadControl(parent, *control, child, isLayout);
        }
    }
}

void NXmlLoader::Install(NWindows& windows) {
    windows.loadChildren = [](NControl& parent, const NXMLItem& item) { LoadChildren(parent, item, false); };
}
