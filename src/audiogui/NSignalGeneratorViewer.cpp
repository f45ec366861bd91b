#include "audiogui/NSignalGeneratorViewer.h"

#include "core/NScopedLock.h"
#include "dsp/NSignalGenerator.h"
#include "gui/core/NStyle.h"
#include "gui/graphs/NPeriodGraph.h"

NSignalGeneratorViewer::NSignalGeneratorViewer(NControl& parent, NString name,
                                               const NSignalGenerator& generator)
    : NControl(parent, std::move(name)), generator_(generator) {
    isTabStop = false;
    ClearSize();
}

NSize NSignalGeneratorViewer::GetContentSize() { return {1, GetStyle().ScaleY(92)}; }

void NSignalGeneratorViewer::PaintContent(NDrawer& drawer) {
    constexpr int edge = 5;
    const NRect area = GetClientRectangle().ShrunkBy(drawer.ScaleX(edge), drawer.ScaleY(edge));
    std::vector<float> period;
    {
        const NScopedLock guard(generator_.Lock());
        period.assign(generator_.Period().begin(), generator_.Period().end());
    }
    NPeriodGraph::PaintPeriod(drawer, area, period, drawer.GetStdColor(NStdColor::Shape));
}

bool NSignalGeneratorViewer::ProcessEvent(const NSystemEvent& event) {
    if (!setPhase) return NControl::ProcessEvent(event);
    switch (event.type) {
        case NSystemEvent::LeftDown:
            grip_ = event.position;
            return true;
        case NSystemEvent::LeftUp:
            grip_.reset();
            return true;
        case NSystemEvent::LeftDoubleClick:
            setPhase(0);
            return true;
        case NSystemEvent::MouseMove:
            if (!grip_) break;
            Drag(event.position);
            return true;
        case NSystemEvent::MouseWheel:
            MovePhase(0.01 * NWheelSteps(event));
            return true;
        default:
            break;
    }
    return NControl::ProcessEvent(event);
}

/** The pointer stays where it is, so that a drag never ends at the edge of the screen. */
void NSignalGeneratorViewer::Drag(NPoint position) {
    const int way = position.x - grip_->x;
    if (way == 0) return;
    MovePhase(static_cast<double>(way) / GetSize().width);
    if (!SetMousePosition(*grip_ - GetWindowOrigin())) grip_ = position;
}

void NSignalGeneratorViewer::MovePhase(double way) {
    const double before = [this] {
        const NScopedLock guard(generator_.Lock());
        return generator_.phase;
    }();
    setPhase(std::clamp(before + way, -1.0, 1.0));
}

void NSignalGeneratorViewer::OnCaptureReleased() {
    grip_.reset();
    NControl::OnCaptureReleased();
}

NStdCursor NSignalGeneratorViewer::GetCursor(NPoint position) const {
    if (grip_) return NStdCursor::Hollow;
    return setPhase ? NStdCursor::ArrowLeftRight : NControl::GetCursor(position);
}
