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
            lastMouse_ = event.position;
            HoldPointer(event.position - GetWindowOrigin());
            return true;
        case NSystemEvent::LeftUp:
            lastMouse_.reset();
            return true;
        case NSystemEvent::LeftDoubleClick:
            setPhase(0);
            return true;
        case NSystemEvent::MouseMove:
            if (!lastMouse_) break;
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

void NSignalGeneratorViewer::Drag(NPoint position) {
    const int way = position.x - std::exchange(lastMouse_, position)->x;
    if (way != 0) MovePhase(static_cast<double>(way) / GetSize().width);
}

void NSignalGeneratorViewer::MovePhase(double way) {
    const double before = [this] {
        const NScopedLock guard(generator_.Lock());
        return generator_.phase;
    }();
    setPhase(std::clamp(before + way, -1.0, 1.0));
}

void NSignalGeneratorViewer::OnCaptureReleased() {
    lastMouse_.reset();
    NControl::OnCaptureReleased();
}

NStdCursor NSignalGeneratorViewer::GetCursor(NPoint position) const {
    if (lastMouse_) return NStdCursor::Hollow;
    return setPhase ? NStdCursor::ArrowLeftRight : NControl::GetCursor(position);
}
