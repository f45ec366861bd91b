#include "gui/core/NWindow.h"
#include "gui/draw/NPNGCodec.h"
#include "gui/winsys/NWindows.h"
#include "platform/HostView.h"
#include "platform/MemoryScreen.h"
#include "streams/NStdFileStream.h"
#include "tests/gui/ReferencePage.h"
#include "tests/gui/TestStyle.h"

static NBitmap TakePicture(const MemoryScreen& screen, const NWindow& window) {
    NBitmap picture(window.GetSize());
    auto pixel = picture.GetPixels().begin();
    for (int y = 0; y < picture.GetHeight(); ++y)
        for (int x = 0; x < picture.GetWidth(); ++x)
            *pixel++ = std::bit_cast<NColor>(screen.GetPixel(window.GetDescriptor().handle, {x, y}));
    return picture;
}

/** Shows all controls in all their states in a picture: gallery <file.png> */
int main(int argumentCount, char** arguments) {
    if (argumentCount != 2) return 1;
    const MemoryScreen& screen = MemoryScreen::Use();
    const NWindows windows(std::make_unique<TestStyle>(), {});
    const auto page = MakeReferencePage();
    page->Show();
    Pump();
    NStdFileStream file(NString::Copy(arguments[1]), NStdFileStream::Mode::Create);
    NPNGCodec::Write(TakePicture(screen, *page), file);
    file.Close();
}
