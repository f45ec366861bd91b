#include "gui/style/NTexturedStyle.h"

#include "core/NTranslate.h"
#include "gui/style/NCaptionInstance.h"
#include "gui/style/NTexturedStyleConfiguration.h"
#include "module/ModuleEntry.h"
#include "streams/NFile.h"
#include "streams/NStdFileStream.h"
#include "xml/NXMLItem.h"

static constexpr NString styleExtension = "nrf";

NStyleDescription NTexturedStyle::GetDescription() const {
    return {.kind = "NTexturedStyle",
            .description = "Universal textured style with an XML definition",
            .maker = "Tarvik"};
}

static NString FindStylesIn(const NString& folder) { return NFile::CombinePath(folder, "NTexturedStyles"); }

/** What came with the plug-in, be it a bundle or a single file. Many people keep links where hosts look. */
static NString FindOwnStyles() {
    const NModuleHold module = NEnsureModule();
    const NString path = module ? module->Path() : NString();
    const NString library = NFile::ExtractDirectory(path);
    const NString target = NFile::ExtractDirectory(NFile::FollowLinks(path));
    for (const NString& folder : {NFile::CombinePath(library, "../Resources"), library,
                                  NFile::CombinePath(target, "../Resources"), target})
        if (NFile::Exists(FindStylesIn(folder))) return FindStylesIn(folder);
    return FindStylesIn(NFile::GetSystemPath(NSystemFolder::CommonData));
}

/** The user's own ones come first. */
NString NTexturedStyle::GetStylesFolder() const {
    if (!stylesFolder.IsEmpty()) return stylesFolder;
    const NString users = FindStylesIn(NFile::GetSystemPath(NSystemFolder::UserData));
    return NFile::DirectoryExists(users) ? users : FindOwnStyles();
}

NStringList NTexturedStyle::GetStyleNames() const {
    const NFileListing listing{.hasDirectories = false,
                               .filters = {{.name = {}, .extensions = {styleExtension}}}};
    NStringList names = NFile::GetFileList(GetStylesFolder(), listing);
    for (NString& name : names) name = NFile::RemoveExtension(name);
    names.Sort();  // as files, "Gold 2.nrf" comes before "Gold.nrf"
    return names;
}

void NTexturedStyle::LoadConfiguration(const NXMLItem& configuration) {
    const NStringList installed = GetStyleNames();
    if (installed.IsEmpty())
        throw NException(NTranslate("No styles are available. Please reinstall the software."));

    styleName_ = installed[0];
    for (const NString& name : {NString("Silver"), NString("Default"), configuration.GetAttribute("Style")}) {
        const int index = installed.FindSorted(name);
        if (index >= 0) styleName_ = installed[index];
    }
    NStdFileStream package(NFile::CombinePath(GetStylesFolder(), styleName_ + "." + styleExtension));
    LoadResources(package);
    NBaseStyle::LoadConfiguration(configuration);
}

void NTexturedStyle::LoadOwnStyle(NXMLItem configuration) {
    configuration.RemoveAttribute("Style");
    stylesFolder = FindOwnStyles();
    LoadConfiguration(configuration);
    stylesFolder = {};  // the user may choose among all
}

void NTexturedStyle::SaveConfiguration(NXMLItem& configuration) const {
    NBaseStyle::SaveConfiguration(configuration);
    configuration.SetAttribute("Style", styleName_);
}

bool NTexturedStyle::ShowConfigurationWindow(NControl* owner) {
    return NTexturedStyleConfiguration(owner, *this).Run();
}

void NTexturedStyle::Initialize() {
    NBaseStyle::Initialize();

    const NXMLItem& definition = GetDefinition();
    const auto load = [&](const NString& name, auto& element) {
        element.Load(definition.GetRequiredSubItem(name), *this);
    };
    load("window", window_);
    load("panel", panel_);
    load("control", control_);
    load("edit", edit_);
    load("menu", menu_);
    load("menu", menuItems_);
    load("button", button_);
    load("captionbutton", captionButton_);
    load("checkbox", checkBox_);
    radioButton_ = checkBox_;
    if (definition.FindSubItem("radiobutton")) load("radiobutton", radioButton_);
    load("tracker", tracker_);
    load("progressbar", progressBar_);
    NGuard([&] { load("rotator", rotator_); });  // styles need not have them
    NGuard([&] {
        load("knob", knob_);
        const NSize size = knob_.valueButton.GetNormal().GetNaturalSize();
        defaultControlSizes_[NControlType::Knob] = minimalControlSizes_[NControlType::Knob] = size;
    });
    load("hscrollbar", hScrollBar_);
    load("vscrollbar", vScrollBar_);
    load("tabset", tabSet_);
    load("menubar", menuBar_);
    load("controlcheckbox", itemCheckBox_);
    load("listcontrol", listControl_);
    load("treecontrol", treeLines_);
    load("splitter", splitter_);
    RaiseControlSizes();
}

/** Controls are at least as large as what lies under them. */
void NTexturedStyle::RaiseControlSizes() {
    const auto raise = [this](NControlType type, const NStyleBitmaps& bitmaps) {
        const NSize size = bitmaps.GetNormal().GetNaturalSize();
        for (auto* sizes : {&defaultControlSizes_, &minimalControlSizes_})
            (*sizes)[type] = (*sizes)[type] | size;
    };
    for (const NControlType type :
         {NControlType::Panel, NControlType::Control, NControlType::Edit, NControlType::Menu,
          NControlType::Button, NControlType::CaptionButton, NControlType::Tracker, NControlType::ProgressBar,
          NControlType::HScrollBar, NControlType::VScrollBar, NControlType::TabSet, NControlType::MenuBar})
        raise(type, *FindImage(type));
    raise(NControlType::TabSet, tabSet_.item);
    raise(NControlType::MenuBar, menuBar_.item);
}

const NStyleFrameElement* NTexturedStyle::FindFrame(NControlType type) const {
    switch (type) {
        case NControlType::Window:
            return &window_;
        case NControlType::Panel:
            return &panel_;
        case NControlType::Control:
        case NControlType::ListBox:
        case NControlType::TreeControl:
            return &control_;
        case NControlType::Edit:
        case NControlType::Switcher:
            return &edit_;
        case NControlType::Menu:
            return &menu_;
        default:
            return nullptr;
    }
}

const NStyleBitmaps* NTexturedStyle::FindImage(NControlType type) const {
    if (const NStyleFrameElement* frame = FindFrame(type)) return &frame->image;
    switch (type) {
        case NControlType::Button:
            return &button_.image;
        case NControlType::CaptionButton:
            return &captionButton_.image;
        case NControlType::CheckBox:
            return &checkBox_.image;
        case NControlType::Tracker:
            return &tracker_.image;
        case NControlType::ProgressBar:
            return &progressBar_.image;
        case NControlType::Rotator:
            return &rotator_.image;
        case NControlType::Knob:
            return &knob_.image;
        case NControlType::HScrollBar:
            return &hScrollBar_.image;
        case NControlType::VScrollBar:
            return &vScrollBar_.image;
        case NControlType::TabSet:
            return &tabSet_.image;
        case NControlType::MenuBar:
            return &menuBar_.image;
        default:
            return nullptr;
    }
}

/** Switchers look like edits but have no caption. */
const NStyleCaption* NTexturedStyle::FindCaption(NControlType type, NCaptionType caption) const {
    const NStyleFrameElement* const frame = FindFrame(type);
    const bool hasNone = !frame || caption == NCaptionType::None || type == NControlType::Switcher;
    return hasNone ? nullptr : &frame->captions[caption];
}

int NTexturedStyle::GetCaptionHeight(NControlType type, NCaptionType caption, bool withSpaceBelow) const {
    const NStyleCaption* const found = FindCaption(type, caption);
    if (!found) return 0;
    return found->height + (withSpaceBelow ? found->spaceBelow : 0);
}

NSize NTexturedStyle::GetFrameBorder(NControlType type) const {
    const NStyleBitmaps* const image = FindImage(type);
    return image ? image->border : NSize();
}

/** Windows may be narrower than their titles, which their users know. */
NSize NTexturedStyle::GetSizeForClient(const NControl& control, NSize clientSize) const {
    NSize size = NBaseStyle::GetSizeForClient(control, clientSize);
    const NStyleCaption* const caption = FindCaption(control.GetControlType(), control.GetCaptionType());
    const auto* const instance = control.attachments.Find<NCaptionInstance>();
    if (caption && instance && control.GetParent())
        size.width = std::max(size.width, instance->GetLeastWidth(*caption));
    return size;
}

NStyle::FrameRectangles NTexturedStyle::GetFrameRectangles(const NControl& control) const {
    const NStyleBitmaps* const image = FindImage(control.GetControlType());
    const NPoint offset = image ? image->contentOffset : NPoint();
    const NRect valueButton = GetTrackerValueButtonRectangle(control);
    const auto [frame, client] = valueButton.IsEmpty() ? NBaseStyle::GetFrameRectangles(control)
                                                       : FrameRectangles{valueButton, valueButton};
    return {frame.MovedBy(offset), client.MovedBy(offset)};
}

void NTexturedStyle::UpdateControlState(NControl& control) {
    const NStyleCaption* const caption = FindCaption(control.GetControlType(), control.GetCaptionType());
    auto* instance = control.attachments.Find<NCaptionInstance>();
    if (!instance && !caption) return;
    if (!instance) instance = &control.attachments.Attach(std::make_unique<NCaptionInstance>(control));
    instance->Update(caption);
}

void NTexturedStyle::ReleaseControlState(NControl& control) {
    control.attachments.Remove<NCaptionInstance>();
}

NButton* NTexturedStyle::GetMirrorCaptionButton(const NControl&, const NCaptionButton& button) const {
    return NCaptionInstance::FindMirror(button);
}
