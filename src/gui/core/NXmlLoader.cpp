#include "gui/core/NXmlLoader.h"

#include "core/NThread.h"
#include "gui/controls/NCheckBox.h"
#include "gui/controls/NComboEdit.h"
#include "gui/controls/NKnob.h"
#include "gui/controls/NMultiLineEdit.h"
#include "gui/controls/NProgressBar.h"
#include "gui/controls/NRepeaterButton.h"
#include "gui/controls/NScrollBar.h"
#include "gui/controls/NSplitter.h"
#include "gui/controls/NStatic.h"
#include "gui/controls/NSwitcher.h"
#include "gui/controls/NTabSet.h"
#include "gui/controls/NTracker.h"
#include "gui/controls/NVector2DEditor.h"
#include "gui/controls/NZoomer.h"
#include "gui/core/NCheckBoxState.h"
#include "gui/core/NContainer.h"
#include "gui/core/NHorizontalObjectLayout.h"
#include "gui/core/NLayoutCorner.h"
#include "gui/core/NLayoutGrid.h"
#include "gui/core/NLayoutOccupyBorder.h"
#include "gui/core/NLayoutSwitch.h"
#include "gui/core/NModalValue.h"
#include "gui/core/NStdBitmap.h"
#include "gui/core/NStdIcon.h"
#include "gui/core/NVerticalObjectLayout.h"
#include "gui/dialogs/NFileSelector.h"
#include "gui/editors/NColorEditor.h"
#include "gui/editors/NColorSelectButton.h"
#include "gui/lists/NListBox.h"
#include "gui/lists/NMenuBar.h"
#include "values/NLocale.h"
#include "values/NValueChoice.h"
#include "values/NValueUnits.h"

template <class Maker> struct NamedMaker {
    const char* name;
    Maker* make;
};

template <class Maker, std::size_t count>
static Maker* FindMaker(const NamedMaker<Maker> (&makers)[count], const NString& name) {
    for (const auto& maker : makers)
        if (NString::CompareNoCase(NString::Borrow(maker.name), name) == 0) return maker.make;
    return nullptr;
}

static void LoadChildren(NControl& parent, const NXMLItem& item, bool isLayout);

/** Inside a layout, the control joins the newest one of the parent. */
template <class Control> static void MakeControl(NControl& parent, const NXMLItem& item, bool isInLayout) {
    NControl& control = parent.Add<Control>();
    control.LoadFromXML(item);
    if (!isInLayout || parent.GetClientControl() == &control) return;
    NLayout& layout = *parent.GetLayouts()[parent.GetLayouts().Count() - 1];
    layout.AddControl(control);
    layout.LoadControlAttributes(control, item);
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
};

static void LoadChildren(NControl& parent, const NXMLItem& item, bool isLayout) {
    for (const NXMLItem& child : item.subItems)
        if (ControlMaker* const make = FindMaker(controlMakers, child.name)) make(parent, child, isLayout);
}

void NXmlLoader::LoadChildren(NControl& parent, const NXMLItem& item) { ::LoadChildren(parent, item, false); }

template <class Value> static std::unique_ptr<NValue> MakeValue() { return std::make_unique<Value>(); }

using ValueMaker = std::unique_ptr<NValue>();
static constexpr NamedMaker<ValueMaker> valueMakers[] = {
    {"int", &MakeValue<NValueNumber<int>>},
    {"int32", &MakeValue<NValueNumber<int>>},
    {"int64", &MakeValue<NValueNumber<std::int64_t>>},
    {"int16", &MakeValue<NValueNumber<std::int16_t>>},
    {"float", &MakeValue<NValueNumber<float>>},
    {"double", &MakeValue<NValueNumber<double>>},
    {"stepdouble", &MakeValue<NValueStepDouble>},
    {"percents", &MakeValue<NValuePercents>},
    {"frequency", &MakeValue<NValueFrequency>},
    {"frequencylog", &MakeValue<NValueFrequencyLog>},
    {"frequencylinear", &MakeValue<NValueFrequencyLinear>},
    {"volume", &MakeValue<NValueVolume>},
    {"panorama", &MakeValue<NValuePan>},
    {"pitch", &MakeValue<NValuePitch>},
    {"timems", &MakeValue<NValueTimeMS>},
    {"stdicon", &MakeValue<NValueEnum<NStdIcon>>},
    {"stdbitmap", &MakeValue<NValueEnum<NStdBitmap>>},
    {"stdcursor", &MakeValue<NValueEnum<NStdCursor>>},
    {"stdfont", &MakeValue<NValueEnum<NStdFont>>},
    {"stdcolor", &MakeValue<NValueEnum<NStdColor>>},
    {"horizontalobjectlayout", &MakeValue<NValueEnum<NHorizontalObjectLayout>>},
    {"verticalobjectlayout", &MakeValue<NValueEnum<NVerticalObjectLayout>>},
    {"threadpriority", &MakeValue<NValueEnum<NThread::Priority>>},
    {"controltype", &MakeValue<NValueEnum<NControlType>>},
    {"captiontype", &MakeValue<NValueEnum<NCaptionType>>},
    {"modalvalue", &MakeValue<NValueEnum<NModalValue>>},
    {"checkboxstate", &MakeValue<NValueEnum<NCheckBoxState>>},
};

std::unique_ptr<NValue> NXmlLoader::CreateValue(const NXMLItem& item) {
    ValueMaker* const make = FindMaker(valueMakers, item.GetRequiredAttribute("type"));
    if (!make) return nullptr;
    std::unique_ptr<NValue> value = make();
    value->LoadDefinition(item);
    return value;
}
