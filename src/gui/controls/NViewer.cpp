#include "gui/controls/NViewer.h"

#include <cmath>

#include "core/NTranslate.h"
#include "gui/controls/NOkCancelButtons.h"
#include "gui/controls/NStatic.h"
#include "gui/core/NLayoutOccupyBorder.h"
#include "gui/draw/NDrawer.h"

static constexpr int border = 10;

NViewer::NViewer(NControl& parent, NString name, NContentDataRef content, bool hasPleasantSize)
    : NScroller(parent, std::move(name), {.height = true}),
      content_(content),
      hasPleasantSize_(hasPleasantSize) {
    AddLayout<NLayoutOccupyBorder>(border, border, border, border);
    auto& text = GetContainer().Add<NStaticMultiLine>("static", std::move(content));
    text.isPlastic = true;
    text.minimalClientSize.width = 200;
    GetContainer().SetClientControl(&text);
}

/** Half of the screen at most, and no narrower than an eighth of it. */
NSize NViewer::GetContentSize() {
    const NSize least = NScroller::GetContentSize();
    if (!hasPleasantSize_) return least;
    NDrawer drawer = GetMeasuringDrawer();
    const NSize screen = GetWindow().GetWorkArea().Size();
    const NSize most = {screen.width / 2, screen.height / 2};
    NSize size = content_->CalcSizeWithBorders(drawer);
    if (size.width > most.width) size = {most.width, content_->CalcSizeAtWidth(drawer, most.width).height};
    if (size.height > most.height) return least | NSize{size.width, most.height};

    const double area = static_cast<double>(size.width) * size.height;
    const int width = static_cast<int>(std::sqrt(area * most.width / most.height));
    size.width = std::max(most.width / 4, width);
    size.height = content_->CalcSizeAtWidth(drawer, size.width).height;
    return least | size;
}

NViewerWindow::NViewerWindow(NControl* owner, NString name, NContentDataRef content, NString title)
    : NWindow(owner, std::move(name), title.IsEmpty() ? NTranslate("Information") : std::move(title)) {
    auto& viewer = Add<NViewer>("viewer", std::move(content), true);
    viewer.SetControlType(NControlType::NoBackground);
    SetClientControl(&viewer);
    const NOkCancelButtons buttons(*this, false);
}
