#include <gtest/gtest.h>

#include "module/ModuleEntry.h"
#include "plugin/NPluginConfiguration.h"
#include "tests/Texts.h"
#include "tests/streams/TemporaryFolder.h"

TEST(NPluginConfiguration, KeepsWhatHoldsForAllInstances) {
    using enum NPluginConfiguration::Switch;
    const TemporaryFolder data;
    setenv("XDG_DATA_HOME", (data / "").c_str(), 1);
    const NModuleHold module = NEnsureModule();

    EXPECT_FALSE(NPluginConfiguration::Get(Surround));
    EXPECT_TRUE(NPluginConfiguration::Get(ConfirmationEnabled));
    EXPECT_EQ(NPluginConfiguration::GetEditorMode(NEditorMode::Knobs), NEditorMode::Knobs);
    EXPECT_EQ(NPluginConfiguration::GetDefaultSize("My Plug"), std::pair(0, 0));
    EXPECT_FALSE(NPluginConfiguration::GetDefaultSettings());

    NPluginConfiguration::Set(Surround, true);
    NPluginConfiguration::Set(ConfirmationEnabled, false);
    NPluginConfiguration::SetEditorMode(NEditorMode::Buttons);
    NPluginConfiguration::SetDefaultSize("My Plug", {800, 600});
    NPluginConfiguration::SetDefaultSettings(NXMLItem("settings"));
    EXPECT_TRUE(NPluginConfiguration::Get(Surround));
    EXPECT_FALSE(NPluginConfiguration::Get(ConfirmationEnabled));
    EXPECT_EQ(NPluginConfiguration::GetEditorMode(NEditorMode::Knobs), NEditorMode::Buttons);
    EXPECT_EQ(NPluginConfiguration::GetDefaultSize("MyPlug"), std::pair(800, 600));
    EXPECT_EQ(NPluginConfiguration::GetDefaultSettings(), NXMLItem("settings"));

    data.Write("Tarvik/NPluginConfiguration.xml", "<Configuration Surround='1'");
    EXPECT_FALSE(NPluginConfiguration::Get(Surround));
    EXPECT_THROW(NPluginConfiguration::Set(Surround, true), NException);
    EXPECT_EQ(data.Read("Tarvik/NPluginConfiguration.xml"), "<Configuration Surround='1'");
}
