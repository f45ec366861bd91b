#include "editor/NMainMenu.h"

#include "core/NBackgroundTask.h"
#include "core/NFormat.h"
#include "core/NTranslate.h"
#include "editor/NContactMaker.h"
#include "editor/NEditorModule.h"
#include "editor/NMIDIWindow.h"
#include "editor/NSettingsWindow.h"
#include "gui/core/NStyle.h"
#include "gui/dialogs/NAwaitTask.h"
#include "gui/dialogs/NOpenInBrowser.h"
#include "gui/dialogs/NTellFailure.h"
#include "gui/lists/NMenu.h"
#include "net/NHTTPStream.h"
#include "plugin/NPluginConfiguration.h"
#include "streams/NFile.h"
#include "streams/NPartStream.h"

NMainMenu::NMainMenu(NWindow& editor, NTarvikAudioEffectPlugin& plugin, NEditorProduct product)
    : mode(NPluginConfiguration::GetEditorMode(NEditorMode::Knobs)),
      editor_(editor),
      plugin_(plugin),
      product_(std::move(product)) {}

NMainMenu::~NMainMenu() = default;

void NMainMenu::ShowMIDI(const NMIDIEvent& event) {
    if (midiSettings_ && midiSettings_->IsWindowVisible()) midiSettings_->Learn(event);
}

void NMainMenu::Show() {
    NMenu menu(&editor_, "MainMenu");
    std::vector<std::function<void()>> commands;
    const auto add = [&](const NString& title, const NString& explanation, NStdIcon icon, auto command) {
        menu.AddItem(NTranslate(title), NTranslate(explanation), icon, std::ssize(commands));
        commands.emplace_back(std::move(command));
    };
    add("Settings", "Shows the settings for processing, mostly for audio quality and performance.",
        NStdIcon::Process, [this] { OpenBeside(settings_, product_.GetExchangePage()); });
    add("MIDI settings", "Shows the settings for external MIDI controllers.", NStdIcon::Process,
        [this] { OpenBeside(midiSettings_); });
    add("Style", "Shows the style configuration, which defines the appearance and size of the plugin.",
        NStdIcon::Eye, [this] { ConfigureStyle(); });
    menu.AddSeparator();
    add("Set default editor size",
        "Makes the current size of the editor the default for all new instances of this plugin.",
        NStdIcon::Process, [this] { SetDefaultSize(); });
    add("Reset default editor size and style", "Goes back to the original style and size of the editor.",
        NStdIcon::Process, [this] { ResetSizeAndStyle(); });
    add("Set default settings",
        "Makes the current settings the default for all new instances of this plugin.", NStdIcon::Process,
        [this] { SetDefaultSettings(); });
    menu.AddSeparator();
    for (const NEditorMode choice : {NEditorMode::Sliders, NEditorMode::Knobs, NEditorMode::Buttons})
        add(ToString(choice),
            "Changes the editor mode for all instances of the plugin. You may need to restart your host.",
            choice == mode ? NStdIcon::CheckBoxOn : NStdIcon::CheckBoxOff,
            [this, choice] { ChangeMode(choice); });
    menu.AddSeparator();
    add("Check for updates", "Asks the Tarvik server for updates.", NStdIcon::Process,
        [this] { FindUpdate(); });
    add("Home", "Opens " + product_.webAddress, NStdIcon::Www, [this] {
        NOpenInBrowser(editor_, product_.webAddress + "/product.php?id=" + plugin_.ProductName());
    });
    add("Audio tutorials", "Opens Tarvik's page with tutorials on audio processing.", NStdIcon::Www,
        [this] { NOpenInBrowser(editor_, product_.webAddress + "/tutorials/"); });
    add("Contact support", "Lets you write a message to Tarvik.", NStdIcon::Pencil,
        [this] { NContactSupport(editor_, product_.GetNoteService()); });
    add("Mail support", NFormatText("Opens {0} in your mail client.", product_.mailAddress), NStdIcon::Mail,
        [this] { SendMail(); });
    if (menu.ShowModal() == NModalValue::Ok) NTellFailure(editor_, commands[menu.GetResult()]);
}

void NMainMenu::SetDefaultSize() const {
    const auto [width, height] = editor_.GetSize();
    NPluginConfiguration::SetDefaultSize(plugin_.ProductName(), {width, height});
    Tell("The default editor size has been set.");
}

void NMainMenu::SetDefaultSettings() const {
    plugin_.SetDefaultSettingsToCurrent();
    Tell("The default settings have been set.");
}

template <class Window, class... Arguments>
void NMainMenu::OpenBeside(std::unique_ptr<Window>& window, const Arguments&... arguments) {
    window.reset();
    window = std::make_unique<Window>(editor_, plugin_, arguments...);
    window->ShowBeside();
}

void NMainMenu::Tell(const NString& message) const {
    NMessageDialogWindow::ShowInformation(NTranslate(message), &editor_);
}

/** All editors look like that from now on. */
void NMainMenu::ConfigureStyle() const {
    NStyle& style = editor_.GetStyle();
    if (!style.ShowConfigurationWindow(&editor_)) return;
    NXMLItem configuration("StyleConfiguration");
    style.SaveConfiguration(configuration);
    configuration.SaveToFile(NEditorModule::GetStyleFile(), NXMLForm::Indented);
}

void NMainMenu::ResetSizeAndStyle() const {
    const NString question = "Are you sure you want to reset the default editor size and style?";
    const bool asks = NPluginConfiguration::Get(NPluginConfiguration::Switch::ConfirmationEnabled);
    if (asks && !NMessageDialogWindow::ShowQuestion(NTranslate(question), &editor_)) return;
    NPluginConfiguration::ResetDefaultSize(plugin_.ProductName());
    const NString style = NEditorModule::GetStyleFile();
    if (NFile::Exists(style)) NFile::Delete(style);
    Tell(
        "The default editor size and style have been reset. Please restart your host for the changes to take "
        "effect.");
}

/** The server answers "OK", and in the next line its newest version. */
static NString AskForNewestVersion(NHTTPStream& reply, const NString& present) {
    constexpr int longestAnswer = 1 << 10;
    if (!reply.Open()) throw NException(reply.Reason());
    NPartStream answer(reply, longestAnswer);
    const NString result = answer.LoadLine();
    if (result.EqualsNoCase("OK")) return answer.LoadLine();
    const bool isWebPage = (result + answer.ReadAllText()).Find(u'<') >= 0;
    if (isWebPage) throw NException("A web page has come in place of the answer.");
    return present;
}

NString NMainMenu::GetNewestVersion(const NURL& page) const {
    const auto newest = std::make_shared<NString>(product_.version);
    const NString product = plugin_.ProductName();
    const NBackgroundTask task([=](const NBackgroundTask::Progress& progress) {
        try {
            NHTTPStream reply;
            reply.wait.onWait = progress.check;
            reply.ConnectGet(page, {{"cmd", "check"}, {"product", product}});
            *newest = AskForNewestVersion(reply, *newest);
        } catch (const NException&) {
            throw NException(
                NTranslate("Could not connect to the Tarvik server. Please check your internet connection."));
        }
    });
    NAwaitTask(editor_, task, {NTranslate("Check for updates")});
    return *newest;
}

void NMainMenu::FindUpdate() const {
    const NString page = product_.webAddress + "/updatecheck.php";
    const NString newest = GetNewestVersion(NParseURL(page));
    if (newest.EqualsNoCase(product_.version)) return Tell("No updates have been found.");
    const NString question = "The newer version {0} is available. Would you like to go to the download page?";
    if (NMessageDialogWindow::ShowQuestion(NFormatText(NTranslate(question), newest), &editor_))
        NOpenInBrowser(editor_, page + "?cmd=redirect&product=" + NURLEncode(plugin_.ProductName()));
}

void NMainMenu::SendMail() const {
    NFile::ExecuteMail(product_.mailAddress, plugin_.ProductName(), editor_, [this] {
        Tell("Could not open your mail client. There is probably none configured on your system.");
    });
}

void NMainMenu::ChangeMode(NEditorMode chosen) {
    mode = chosen;
    onModeChange();
    NPluginConfiguration::SetEditorMode(chosen);
}
