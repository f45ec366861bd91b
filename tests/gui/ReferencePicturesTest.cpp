#include <filesystem>
#include <gtest/gtest.h>

#include "gui/controls/NStatic.h"
#include "gui/core/NWindows.h"
#include "gui/draw/NDrawer.h"
#include "gui/draw/NPNGCodec.h"
#include "gui/style/NTexturedStyle.h"
#include "platform/HostView.h"
#include "platform/MemoryScreen.h"
#include "streams/NFile.h"
#include "streams/NStdFileStream.h"
#include "tests/Texts.h"
#include "tests/gui/ReferencePage.h"
#include "xml/NXMLItem.h"

static std::unique_ptr<NStyle> MakeStyle() {
    auto style = std::make_unique<NTexturedStyle>();
    style->stylesFolder = SKIN "/NTexturedStyles";
    style->LoadConfiguration(NXMLItem());
    return style;
}

static NBitmap ReadPicture(const NString& path) {
    if (!NFile::Exists(path)) return {};
    NStdFileStream file(path);
    return NPNGCodec::Read(file);
}

static void WritePicture(const NBitmap& picture, const NString& path) {
    NStdFileStream file(path, NStdFileStream::Mode::Create);
    NPNGCodec::Write(picture, file);
    file.Close();
}

/** Each row of the page is a picture of its own, so that a difference names its control. */
TEST(ReferencePictures, ControlsLookAsTheyDid) {
    MemoryScreen::Use();
    const NWindows windows(MakeStyle(), {});
    const std::unique_ptr<NWindow> page = MakeReferencePage();
    page->Show();
    Pump();
    const NBitmap& pixels = page->GetPicture();

    constexpr int poseCount = 5;
    const auto& cells = page->GetChildren();
    for (int first = poseCount; first + poseCount < cells.Count(); first += 1 + poseCount) {
        NRect row;
        for (int i = first; i <= first + poseCount; ++i) row = row | cells[i]->GetRectangleInParent();
        NBitmap picture(row.Size());
        NDrawer(picture).BitBlt(picture.GetRect(), pixels, row.TopLeft(), 255, NColorOp::Copy);

        const NString name = dynamic_cast<NStatic&>(*cells[first]).GetText() + ".png";
        const NBitmap known = ReadPicture(KNOWN_PICTURES "/" + name);
        if (std::ranges::equal(picture.GetPixels(), known.GetPixels())) continue;
        std::filesystem::create_directories(NEW_PICTURES);
        WritePicture(picture, NEW_PICTURES "/" + name);
        ADD_FAILURE() << testing::PrintToString(name) << " looks different now: see " NEW_PICTURES
                      << ". If it shall, copy it to " KNOWN_PICTURES;
    }
}
