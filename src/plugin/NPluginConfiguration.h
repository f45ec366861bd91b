#pragma once

#include <optional>
#include <utility>

#include "plugin/NEditorMode.h"
#include "xml/NXMLItem.h"

/**
 * What outlives a project: choices that hold for all instances, in two files that they share. Each question
 * reads the file afresh and gets the default where it cannot be read. Changes throw when they fail.
 */
class NPluginConfiguration {
public:
    /** For all plug-ins of the maker. */
    enum class Switch { Surround, ConfirmationEnabled, TabletMode, OnlinePresetExchange };

    static bool Get(Switch choice);
    static void Set(Switch choice, bool isOn);

    // For the plug-ins of this library. These need a module.
    static NEditorMode GetEditorMode(NEditorMode byDefault);
    static void SetEditorMode(NEditorMode mode);

    /** The settings of new instances; nothing where nobody has set any. */
    static std::optional<NXMLItem> GetDefaultSettings();
    static void SetDefaultSettings(const NXMLItem& settings);

    /** Width and height of the editor; 0 where nobody has set them. */
    static std::pair<int, int> GetDefaultSize(const NString& plugin);
    static void SetDefaultSize(const NString& plugin, std::pair<int, int> size);
    static void ResetDefaultSize(const NString& plugin);
};
