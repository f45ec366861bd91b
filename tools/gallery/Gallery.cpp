#include <cstdio>

#include "gui/core/NWindow.h"
#include "gui/core/NWindows.h"
#include "gui/dialogs/NEditTextDialog.h"
#include "gui/dialogs/NFileDialog.h"
#include "gui/dialogs/NMessageDialogWindow.h"
#include "gui/dialogs/NNoteWindow.h"
#include "gui/dialogs/NProgressWindow.h"
#include "gui/draw/NDrawer.h"
#include "gui/draw/NPNGCodec.h"
#include "gui/lists/NMenu.h"
#include "gui/style/NTexturedStyle.h"
#include "module/ModuleEntry.h"
#include "platform/HostView.h"
#include "platform/MemoryScreen.h"
#include "streams/NEncoding.h"
#include "streams/NStdFileStream.h"
#include "tests/gui/ReferencePage.h"
#include "xml/NXMLItem.h"

std::unique_ptr<NModule> NCreateModuleInstance() { return std::make_unique<NModule>(); }

static NBitmap Paint(NWindow& window) {
    window.Show();
    Pump();
    return window.GetDescriptor().backBuffer;
}

/** One behind the other. */
static NBitmap Join(const std::vector<NBitmap>& pictures, NAxis axis) {
    NSize size;
    for (const NBitmap& picture : pictures) {
        const int extent = Along(size, axis) + Along(picture.GetSize(), axis);
        size = size | picture.GetSize();
        Along(size, axis) = extent;
    }
    NBitmap sheet(size);
    NDrawer drawer(sheet);
    NPoint place;
    for (const NBitmap& picture : pictures) {
        drawer.BitBlt(NRect::Of(place, picture.GetSize()), picture, {}, 255, NColorOp::Copy);
        Along(place, axis) += Along(picture.GetSize(), axis);
    }
    return sheet;
}

/** The small windows that open over all others. */
static NBitmap PaintDialogs() {
    std::vector<NBitmap> pictures;
    NMessageDialogWindow question(nullptr, "Question", "Are you sure you want to delete selected preset?",
                                  NStdBitmap::Question);
    question.AddButton(NButton::Kind::Yes, false);
    question.AddButton(NButton::Kind::No, true);
    pictures.push_back(Paint(question));

    NEditTextDialog entry(nullptr, "-18.2 dB",
                          {.info = "Enter new value", .filter = &NCharFilter::FloatFilter});
    entry.savesStateFile = false;
    pictures.push_back(Paint(entry));
    NFileDialog file(nullptr, "file", "Export preset directory", NFileDialog::Mode::Save,
                     {{"Preset directories", {"npresets"}}});
    file.savesStateFile = false;
    file.SetPath(SKIN);
    file.SetFileName("Vocals");
    pictures.push_back(Paint(file));

    NNoteWindow note(nullptr, "note", {}, "We answer all questions within a few days.");
    note.savesStateFile = false;
    pictures.push_back(Paint(note));
    NNoteWindowWithAttachement submission("submission");
    submission.savesStateFile = false;
    pictures.push_back(Paint(submission));

    NProgressWindow progress(nullptr, "Analysing...");
    progress.SetStep("Vocal, lead.wav", 0, 100);
    progress.SetProgress(42);
    pictures.push_back(Paint(progress));
    return Join(pictures, NAxis::Y);
}

static NBitmap PaintMenu() {
    NMenu menu;
    menu.AddItem("Settings", "Displays settings defining mostly audio quality.", NStdIcon::Process);
    menu.AddItem("Copy", NStdIcon::ClipboardCopy);
    menu.AddSeparator();
    menu.AddItem("Colours").AddSubmenu();
    return Paint(menu);
}

/** What a page and a menu look like when the GUI is so much larger. */
static void AddPictures(double scale, std::vector<NBitmap>& pictures) {
    MemoryScreen::Use();
    auto style = std::make_unique<NTexturedStyle>();
    style->stylesFolder = SKIN "/NTexturedStyles";
    NXMLItem configuration;
    configuration.SetAttribute("ResizeX", scale);
    configuration.SetAttribute("ResizeY", scale);
    style->LoadConfiguration(configuration);
    const NWindows windows(std::move(style), {});
    pictures.push_back(Join({Paint(*MakeReferencePage()), PaintDialogs()}, NAxis::X));
    pictures.push_back(PaintMenu());
}

/** Shows all controls in all their states, at 100, 150 and 200 %: gallery <file.png> */
int main(int argumentCount, char** arguments) {
    if (argumentCount != 2) return 1;
    try {
        const NModuleHold module = NEnsureModule();
        std::vector<NBitmap> pictures;
        for (const double scale : {1.0, 1.5, 2.0}) AddPictures(scale, pictures);
        const NBitmap sheet = Join(pictures, NAxis::Y);
        NStdFileStream file(NString::Copy(arguments[1]), NStdFileStream::Mode::Create);
        NPNGCodec::Write(sheet, file);
        file.Close();
        return 0;
    } catch (const NException& exception) {
        std::fprintf(stderr, "gallery: %s\n", NToUTF8(exception.Message()).c_str());
        return 1;
    }
}
