#include <functional>
#include <gmock/gmock.h>

#include "editor/NCompressorEditor.h"
#include "editor/NEditorModule.h"
#include "editor/NTarvikEditorWindow.h"
#include "gui/style/NTexturedStyle.h"
#include "module/ModuleEntry.h"
#include "platform/HostView.h"
#include "platform/MemoryScreen.h"
#include "streams/NFile.h"
#include "streams/NStdFileStream.h"
#include "tests/Texts.h"
#include "tests/streams/TemporaryFolder.h"

/** A user who has made a style. */
class NEditorModuleTest : public testing::Test {
protected:
    struct Module : NEditorModule {
        using NEditorModule::MakeStyle;
    };

    void InstallStyle(const std::function<void(NXMLItem&)>& change) {
        NStdFileStream original(SKIN "/NTexturedStyles/Silver.nrf");
        NResourcePackage package;
        package.Load(original);
        change(package.definition);
        std::filesystem::create_directories(home_ / "Tarvik/NTexturedStyles");
        NStdFileStream file(home_.Path("Tarvik/NTexturedStyles/Mine.nrf"), NStdFileStream::Mode::Create);
        package.Save(file);
        file.Close();
    }

    /** Opens an editor in it, and tells how large that is and how many messages stand over it. */
    std::pair<NSize, int> OpenEditor() {
        std::unique_ptr<NStyle> style = Module().MakeStyle();  // which closes the screen at its end
        MemoryScreen& screen = MemoryScreen::Use();
        const NWindows windows(std::move(style), home_.Path());
        NCompressorEditor::Install();
        NTarvikAudioEffectPlugin plugin("NBrevane", "Tarvik", NBrevaneAudioEffectPluginInterface);
        NTarvikEditorWindow editor(plugin, NEditorProduct());
        editor.TakeDefaultSize();
        editor.Open(0);
        for (int i = 0; i < 10; ++i) {
            screen.Advance(10);
            Pump();
        }
        const std::pair opened(editor.GetSize(), editor.GetOwnedWindows().Count());
        EndDialogs(editor.GetSystemWindow().Id());
        Pump();
        editor.Close();
        return opened;
    }

    TemporaryFolder home_;
    int isAtHome_ = setenv("XDG_DATA_HOME", (home_ / "").c_str(), 1);
    NModuleHold module_ = NEnsureModule();
};

TEST_F(NEditorModuleTest, EditorsOpenInTheirOwnLookWhenTheUsersCannotBeUsed) {
    std::ofstream(NToUTF8(NEditorModule::GetStyleFile())) << "<damaged";
    InstallStyle([](NXMLItem& definition) { definition.DeleteSubItemsNamed("button"); });
    Module().MakeStyle();
    EXPECT_EQ(NEditorWindow::notice,
              "The style \"Mine\" cannot be used: Could not find the required subitem (button).");
    EXPECT_EQ(OpenEditor(), std::pair(NSize(979, 444), 1));
    EXPECT_EQ(NEditorWindow::notice, "");
}

TEST_F(NEditorModuleTest, OddValuesLeaveAnEditorThatCanBeUsed) {
    const struct {
        const char* path;
        const char* attribute;
        const char* value;
    } cases[] = {
        {"", "ResizeX", "10"},
        {"", "deflayoutspace", "2147483647"},
        {"", "deflayoutspace", "-1000000"},
        {"fonts/normal", "height", "0"},
        {"fonts/normal", "height", "high"},
        {"fonts/normal", "width", "1000000"},
        {"fonts/normal", "spacebetweenchars", "1000000"},
        {"minimalcontrolsizes", "buttonx", "1000000"},
        {"captionbutton/image", "borderx", "1000000"},
        {"window/normalcaption", "captiontextop", ""},
    };
    for (const auto& [path, attribute, value] : cases) {
        SCOPED_TRACE(testing::Message() << path << " " << attribute << "=" << value);
        InstallStyle([&](NXMLItem& definition) {
            NXMLItem* item = &definition;
            for (const NString& name : NString::Copy(path).Split(u'/'))
                if (!name.IsEmpty()) item = &item->GetOrAddSubItem(name);
            item->SetAttribute(NString::Copy(attribute), NString::Copy(value));
        });
        const auto [size, messageCount] = OpenEditor();
        EXPECT_EQ(messageCount, 0);
        EXPECT_GE(size.width, 400);
        EXPECT_LT(size.width, 32768);
    }
}

TEST_F(NEditorModuleTest, SaysOnceThatTheStylesAreMissing) {
    struct ModuleWithoutStyles : NEditorModule {
        std::unique_ptr<NStyle> MakeStyle() override { throw NException("No styles are available."); }
    } module;
    unsetenv("DISPLAY");
    testing::internal::CaptureStderr();
    EXPECT_THROW(module.CreateWindows(), NException);
    EXPECT_THAT(testing::internal::GetCapturedStderr(),
                testing::AllOf(testing::StartsWith("Could not load required resources."),
                               testing::HasSubstr("NTexturedStyles")));
    testing::internal::CaptureStderr();
    EXPECT_THROW(module.CreateWindows(), NException);
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "");
}
