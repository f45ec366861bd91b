#include "plugin/NPluginConfiguration.h"

#include "core/NPairText.h"
#include "module/ModuleEntry.h"
#include "streams/NFile.h"
#include "xml/NUpdateXMLFile.h"

static constexpr struct {
    NString name;
    bool byDefault;
} switches[] = {{"Surround", false},
                {"ConfirmationEnabled", true},
                {"TabletMode", false},
                {"OnlinePresetExchange", false}};

static NString GetMakersPath() {
    return NFile::CombinePath(NFile::GetSystemPath(NSystemFolder::UserData), "NPluginConfiguration.xml");
}

static NXMLItem Read(NString (*getPath)()) {
    NXMLItem configuration;
    NGuard([&] { configuration.LoadFromFile(getPath()); });
    return configuration;
}

static void Change(const NString& path, const std::function<void(NXMLItem& configuration)>& change) {
    NUpdateXMLFile(path, [&](NXMLItem& configuration) {
        configuration.name = "Configuration";
        change(configuration);
    });
}

bool NPluginConfiguration::Get(Switch choice) {
    const auto& [name, byDefault] = switches[static_cast<int>(choice)];
    const NXMLItem configuration = Read(GetMakersPath);
    const NString* value = configuration.FindAttribute(name);
    return value ? value->ToInteger() != 0 : byDefault;
}

void NPluginConfiguration::Set(Switch choice, bool isOn) {
    const NString& name = switches[static_cast<int>(choice)].name;
    Change(GetMakersPath(), [&](NXMLItem& configuration) { configuration.SetAttribute(name, int{isOn}); });
}

NEditorMode NPluginConfiguration::GetEditorMode(NEditorMode byDefault) {
    const NXMLItem configuration = Read(GetGlobalConfigurationPath);
    return NEnumFromString<NEditorMode>(configuration.GetAttribute("EditorMode", ToString(byDefault)));
}

void NPluginConfiguration::SetEditorMode(NEditorMode mode) {
    Change(GetGlobalConfigurationPath(),
           [&](NXMLItem& configuration) { configuration.SetAttribute("EditorMode", ToString(mode)); });
}

std::optional<NXMLItem> NPluginConfiguration::GetDefaultSettings() {
    const NXMLItem configuration = Read(GetGlobalConfigurationPath);
    const NXMLItem* settings = configuration.FindSubItem("DefaultSettings");
    if (!settings) return {};
    return NGuard(std::optional<NXMLItem>(), [&] { return std::optional(settings->GetXMLValue()); });
}

void NPluginConfiguration::SetDefaultSettings(const NXMLItem& settings) {
    Change(GetGlobalConfigurationPath(), [&](NXMLItem& configuration) {
        configuration.GetOrAddSubItem("DefaultSettings").SetXMLValue(settings);
    });
}

/** The attribute for the size of a plug-in's editor, made of its name without blanks. */
static NString GetSizeKey(const NString& plugin) {
    NString key = "DefaultSize";
    for (const char16_t unit : plugin)
        if (!NString::IsBlank(unit)) key += unit;
    return key;
}

std::pair<int, int> NPluginConfiguration::GetDefaultSize(const NString& plugin) {
    return NPairFromString<int>(Read(GetGlobalConfigurationPath).GetAttribute(GetSizeKey(plugin)));
}

void NPluginConfiguration::SetDefaultSize(const NString& plugin, std::pair<int, int> size) {
    Change(GetGlobalConfigurationPath(), [&](NXMLItem& configuration) {
        configuration.SetAttribute(GetSizeKey(plugin), NIntPairToString(size.first, size.second));
    });
}

void NPluginConfiguration::ResetDefaultSize(const NString& plugin) {
    Change(GetGlobalConfigurationPath(),
           [&](NXMLItem& configuration) { configuration.RemoveAttribute(GetSizeKey(plugin)); });
}
