#include "gui/controls/NViewer.h"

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

/** Lines that are short enough to read well, and as many of them as fit into half of the screen. */
NSize NViewer::GetContentSize() {
    const NSize least = NScroller::GetContentSize();
    if (!hasPleasantSize_) return least;
    constexpr int longestLine = 440;
    NDrawer drawer = GetMeasuringDrawer();
    const int width = std::min(content_->CalcSizeWithBorders(drawer).width, drawer.ScaleX(longestLine));
    const int height = content_->CalcSizeAtWidth(drawer, width).height;
    return least | NSize{width, std::min(height, GetWindow().GetWorkArea().Height() / 2)};
}

NViewerWindow::NViewerWindow(NControl* owner, NString name, NContentDataRef content, NString title)
    : NWindow(owner, std::move(name), title.IsEmpty() ? NTranslate("Information") : std::move(title)) {
    auto& viewer = Add<NViewer>("viewer", std::move(content), true);
    viewer.SetControlType(NControlType::NoBackground);
    SetClientControl(&viewer);
    buttonRow_ = &NOkCancelButtons(*this, false).layout;
}
