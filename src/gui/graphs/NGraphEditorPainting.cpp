#include "gui/core/NControlInvalidator.h"
#include "gui/core/NStyle.h"
#include "gui/draw/NDrawer.h"
#include "gui/draw/NFont.h"
#include "gui/graphs/NGraphEditor.h"

static constexpr int singleLine = NTextAlignment::SingleLine;

void NGraphEditor::PaintContent(NDrawer& drawer) {
    if (GetArea().IsEmpty()) return;
    PaintAxes(drawer);
    PaintGraphs(drawer, false);
    if (const Hint hint = GetHint(); !hint.text.IsEmpty()) PaintHint(drawer, hint);
    if (drag_ == Drag::ZoomRectangle) PaintZoomRectangle(drawer);
}

static NColor GetScaleColor(const NDrawer& drawer) { return drawer.GetStdColor(NStdColor::Shape).Faded(166); }

void NGraphEditor::PaintAxes(NDrawer& drawer) {
    const int distance = drawer.ScaleX(4);  // of labels from the axis
    const NRect area = GetArea();
    const NRect& client = GetClientRectangle();
    const NRect below = {area.left, area.bottom + 1, area.right, client.bottom};
    const NRect before = {client.left, area.top, area.left - distance, area.bottom};
    const NRect behind = {area.right + distance, area.top, client.right, area.bottom};
    PaintScale(drawer, horizontal, {below, NAxis::X, NTextAlignment::Middle});
    PaintScale(drawer, vertical, {before, NAxis::Y, NTextAlignment::Right});
    if (verticalRight) PaintScale(drawer, *verticalRight, {behind, NAxis::Y, 0, false});

    if (!hasAxisLines) return;
    const NColor color = GetScaleColor(drawer);
    const int width = drawer.Scale(1);
    if (horizontal.hasLabels)
        drawer.FillRectangle({area.left, area.bottom - width + 1, area.right, area.bottom}, color);
    if (vertical.hasLabels || verticalRight)
        drawer.FillRectangle({area.left, area.top, area.left + width - 1, area.bottom - width}, color);
}

void NGraphEditor::PaintScale(NDrawer& drawer, const Scale& scale, const Strip& strip) {
    constexpr double smallestPart = 0.1;  // of an axis that still shows enough marks
    const NAxisRenderer* marks = scale.marks;
    const NAxisRenderer* marksOfGraph = nullptr;
    if (strip.hasGrid) {
        gridPlaces_[static_cast<int>(strip.axis)].clear();
        for (const NGraph* graph : graphs_)
            if (const NAxisRenderer* own = graph->GetScale(strip.axis)) marks = marksOfGraph = own;
    }
    const auto [start, end] = GetView(strip.axis);
    const bool areSeen = marksOfGraph || end - start > smallestPart;
    if (marks && areSeen) return PaintMarks(drawer, scale, *marks, strip);
    if (scale.hasLabels) PaintEvenLabels(drawer, scale, strip);
    if (!strip.hasGrid) return;
    PaintEvenGrid(drawer, scale, strip.axis);
    if (!marks) gridPlaces_[static_cast<int>(strip.axis)].clear();  // its lines mean nothing
}

void NGraphEditor::PaintMarks(NDrawer& drawer, const Scale& scale, const NAxisRenderer& marks,
                              const Strip& strip) {
    const int gap = strip.axis == NAxis::X ? drawer.ScaleX(10) : drawer.ScaleY(2);
    auto [labels, gridLines] = marks.Render(drawer, strip.rectangle, strip.axis, gap, GetView(strip.axis));
    const NRect clip = drawer.GetClipRect();
    drawer.SetClipRect(clip & strip.rectangle);  // marks beyond the view have labels too
    for (auto& [content, pixel, rectangle] : labels) {
        if (!scale.hasLabels) break;
        content.Edit([&](NContentData& data) {
            data.ownTextColor = GetScaleColor(drawer);
            data.font = NStdFont::Small;
            data.textAlignment = strip.alignment | NTextAlignment::Middle | singleLine;
            if (strip.axis == NAxis::X) data.textAlignment |= NTextAlignment::Center;
            data.borders = NSize{0, 0};
        });
        content->Draw(drawer, rectangle);
    }
    drawer.SetClipRect(clip);
    if (!strip.hasGrid) return;

    const auto addLine = [&](double pixel, bool isMajor) {
        PaintGridLine(drawer, strip.axis, pixel, isMajor);
        const auto [x, y] = GetMapping({}).ToValue(NPointF{pixel, pixel});
        gridPlaces_[static_cast<int>(strip.axis)].push_back(strip.axis == NAxis::X ? x : y);
    };
    for (const auto& line : gridLines) addLine(line.pixel, false);
    for (std::size_t index = 1; index < labels.size(); ++index) {
        const double from = labels[index - 1].pixel, to = labels[index].pixel;
        if (index + 1 < labels.size()) addLine(to, true);
        for (int step = 1; step < scale.gridStepCount && !marks.hasGridLines; ++step)
            addLine(std::lerp(from, to, static_cast<double>(step) / scale.gridStepCount), false);
    }
}

static int GetLabelDistance(const NStyle& style, const NGraphEditor::Scale& scale, NAxis axis) {
    return axis == NAxis::X ? style.ScaleForText(scale.labelDistance) : style.ScaleY(scale.labelDistance);
}

void NGraphEditor::PaintEvenLabels(NDrawer& drawer, const Scale& scale, const Strip& strip) const {
    const auto [start, end] = GetView(strip.axis);
    const NAxis axis = strip.axis;
    const NRect area = GetArea();
    const int distance = GetLabelDistance(GetStyle(), scale, axis);
    const int count = std::max(Along(area, axis) / distance, 1);
    for (int index = 0; index <= count; ++index) {
        const double share = static_cast<double>(index) / count;
        const int way = Along(area, axis) * index / count;
        const int pixel = axis == NAxis::X ? area.left + way : area.bottom - way;
        NRect room = strip.rectangle;
        int alignment = strip.alignment | singleLine;
        if (index > 0 && index < count) {
            Start(room, axis) = pixel - distance;
            End(room, axis) = pixel + distance;
            alignment |= axis == NAxis::X ? NTextAlignment::Center : NTextAlignment::Middle;
        } else if (axis == NAxis::X) {
            room = room.ShrunkBy(drawer.ScaleX(2), 0);
            alignment |= index == 0 ? 0 : NTextAlignment::Right;
        } else {
            alignment |= index == 0 ? NTextAlignment::Bottom : 0;
        }
        const double value = std::lerp(scale.first, scale.last, std::lerp(start, end, share));
        drawer.AlignedTextOut(drawer.GetStdFont(NStdFont::Small), room, scale.toText(value), alignment,
                              GetScaleColor(drawer));
    }
}

void NGraphEditor::PaintEvenGrid(NDrawer& drawer, const Scale& scale, NAxis axis) {
    const Scale& across = axis == NAxis::X ? vertical : horizontal;
    const NRect area = GetArea();
    const int stepsPerLabel = scale.gridStepCount * std::max(scale.labelDistance / across.labelDistance, 1);
    const int count = Along(area, axis) / GetLabelDistance(GetStyle(), scale, axis) * stepsPerLabel;
    for (int index = 1; index < count; ++index) {
        const int way = Along(area, axis) * index / count;
        const int pixel = axis == NAxis::X ? area.left + way : area.bottom - way;
        PaintGridLine(drawer, axis, pixel, index % scale.gridStepCount == 0);
        const auto [start, end] = GetView(axis);
        gridPlaces_[static_cast<int>(axis)].push_back(
            std::lerp(start, end, static_cast<double>(index) / count));
    }
}

void NGraphEditor::PaintGridLine(NDrawer& drawer, NAxis axis, double pixel, bool isMajor) const {
    NRect line = GetArea();
    const int place = static_cast<int>(pixel);
    if (place <= Start(line, axis) || place > End(line, axis)) return;
    Start(line, axis) = place;
    End(line, axis) = std::min(place + drawer.Scale(1) - 1, End(line, axis));
    drawer.FillRectangle(line, drawer.GetStdColor(NStdColor::Shape).Inverted().Faded(isMajor ? 120 : 50));
}

void NGraphEditor::PaintGraphs(NDrawer& drawer, bool areLive) {
    for (const bool isOnTop : {false, true}) {
        for (auto graph = graphs_.rbegin(); graph != graphs_.rend(); ++graph) {
            if (!(*graph)->isVisible || (*graph)->isOnTop != isOnTop) continue;
            if ((*graph)->isLive != areLive) continue;
            const NRect clip = drawer.GetClipRect();
            (*graph)->Paint(drawer);
            drawer.SetClipRect(clip);
        }
    }
}

/** Covers the editor with the live graphs, and leaves the mouse to it. */
class NGraphEditor::LiveLayer final : public NControl {
public:
    LiveLayer(NControl& parent, NString name, NGraphEditor& editor)
        : NControl(parent, std::move(name)), editor_(editor) {
        SetControlType(NControlType::NoBackground);
        takesInput = isTabStop = false;
        savesState = isListedInHelp = false;
    }

    NControlInvalidator invalidator{this};

protected:
    void PaintContent(NDrawer& drawer) override {
        NDrawer view = drawer.GetView(editor_.GetWindowOrigin() - GetWindowOrigin());
        editor_.PaintGraphs(view, true);
    }

private:
    NGraphEditor& editor_;
};

void NGraphEditor::AddLiveLayer() {
    liveLayer_ = &Add<LiveLayer>({}, *this);
    SetClientControl(liveLayer_);
    UpdateLayout();
}

void NGraphEditor::InvalidateLiveGraphs() {
    if (liveLayer_) liveLayer_->invalidator.Invalidate();
}

NGraphEditor::Hint NGraphEditor::GetHint() const {
    for (const NGraph* graph : graphs_)
        if (NString hint = graph->GetHint(); graph->isVisible && !hint.IsEmpty())
            return {std::move(hint), graph->hintColor};

    const NPoint pointer = GetLocalMousePosition();
    if (!showsValues || !GetArea().Contains(pointer)) return {};
    const NGraphRange range = {{horizontal.first, vertical.first}, {horizontal.last, vertical.last}};
    const auto [x, y] = GetMapping(range).ToValue(pointer);
    return {horizontal.toText(x) + "\n" + vertical.toText(y)};
}

/** A grey that is as light as the opposite of the colour. */
static NColor GetOpposedGrey(NColor color) {
    const int lightness =
        (19595 * (255 - color.red) + 38469 * (255 - color.green) + 7471 * (255 - color.blue)) >> 16;
    const auto grey = static_cast<std::uint8_t>(lightness);
    return NColor::FromRGB(grey, grey, grey, color.alpha);
}

/** Stands at the right of the pointer, or at its left where there is no room. */
void NGraphEditor::PaintHint(NDrawer& drawer, const Hint& hint) const {
    const int distance = drawer.ScaleX(20);
    const NColor ground =
        hint.textColor ? GetOpposedGrey(*hint.textColor) : drawer.GetStdColor(NStdColor::Shape).Inverted();
    const NContentData content = {.text = hint.text,
                                  .textAlignment = NTextAlignment::Center | NTextAlignment::Middle,
                                  .ownTextColor = hint.textColor.value_or(GetOpposedGrey(ground)),
                                  .borders = NSize{4, 2}};
    const NSize size = content.CalcSizeWithBorders(drawer);
    const NRect area = GetArea();
    const NPoint pointer = GetLocalMousePosition();

    NPoint corner = {std::max(pointer.x, area.left) + distance, pointer.y - size.height / 2};
    if (corner.x + size.width > area.right)
        corner.x = std::min(pointer.x, area.right) - distance - size.width;
    corner.y = std::max(std::min(corner.y, area.bottom - size.height), area.top + 1);
    const NRect box = NRect::Of(corner, size);
    drawer.Rectangle(box, ground);
    drawer.FillRectangle(box.ShrunkBy(drawer.Scale(1), drawer.Scale(1)), ground.Faded(230));
    content.Draw(drawer, box);
}

void NGraphEditor::PaintZoomRectangle(NDrawer& drawer) const {
    const NPoint from = GetMapping({}).ToNearestPixel(dragStart_);
    const NPoint to = GetMapping({}).ToNearestPixel(dragEnd_);
    const NRect rectangle = {std::min(from.x, to.x), std::min(from.y, to.y), std::max(from.x, to.x),
                             std::max(from.y, to.y)};
    const NColor color = drawer.GetStdColor(NStdColor::Blue);
    drawer.FillRectangle(rectangle, color.Faded(50));
    drawer.Rectangle(rectangle, color);
}
