#include "audiogui/NEnvelopePointMenu.h"

#include "audiogui/NEnvelopePicture.h"
#include "audiogui/NStepSequencerWindow.h"
#include "core/NFormat.h"
#include "core/NLock.h"
#include "core/NTranslate.h"
#include "gui/controls/NCheckBox.h"
#include "gui/controls/NContainer.h"
#include "gui/controls/NOkCancelButtons.h"
#include "gui/controls/NSelector.h"
#include "gui/core/NLayoutGrid.h"
#include "gui/core/NLayoutOccupyBorder.h"
#include "gui/core/NSpacer.h"
#include "gui/graphs/NGraphEditor.h"
#include "gui/lists/NMenu.h"

using Menu = NEnvelopePointMenu;
using Type = NEnvelopePointType;

NEnvelopePointMenu::NEnvelopePointMenu(NEnvelopeGraph& graph, const NEnvelopeGraph::MenuRequest& request)
    : NWindowMenu(&graph.GetEditor(), "EnvelopeMenu"),
      graph_(graph),
      targets_(request.targets),
      position_(request.position) {
    SetCaption(MakeTitle());
    SetShowHelp(NStdCaptionButton::Close);
    AddLayout<NLayoutOccupyBorder>(4, 0, 4, 4);  // more than menus have
    AddModes();
    AddCommands(request.canInsert);
    if (!targets_.indices.empty()) {
        AddPointCommands();
        AddCurvature();
        AddSmoothing();
    }
    AddLayout<NLayoutOccupyBorder>(0, 4);
    const NOkCancelButtons buttons(*this, false);
}

NString NEnvelopePointMenu::MakeTitle() const {
    const std::size_t count = targets_.indices.size();
    if (count == targets_.envelope.points.size()) return NTranslate("Properties of all points");
    if (count == 1) return NTranslate("Point properties");
    return NFormatText(NTranslate("Properties of {0} points"), count);
}

// What it is made of

/** Two columns, in which texts wrap. */
static NLayout& AddColumns(NControl& parent) {
    auto& columns = parent.AddLayout<NLayoutGrid>(2);
    for (int column = 0; column < 2; ++column) {
        auto& spacer = parent.Add<NSpacer>("", NSize{323, 0});
        spacer.placement.ratio.width = 100;
        columns.AddControl(spacer);
    }
    return columns;
}

NContainer& NEnvelopePointMenu::AddPanel(const NString& caption) {
    return NContainer::AddPanel(*this, AddLayout<NLayoutTop>(), caption, NTranslate(caption),
                                NCaptionType::Small);
}

template <auto command>
NButton& NEnvelopePointMenu::AddButton(NControl& parent, NLayout& layout, const Entry& entry) {
    auto& button =
        parent.Add<NButtonWithInfo>(entry.title, NTranslate(entry.title), NTranslate(entry.info), entry.icon);
    button.OnClick.Connect<command>(this);
    layout.AddControl(button);
    return button;
}

template <auto apply>
NCheckBox& NEnvelopePointMenu::AddBox(NControl& parent, NLayout& layout, const Entry& entry, bool isOn) {
    auto& box =
        parent.Add<NCheckBoxWithInfo>(entry.title, NTranslate(entry.title), NTranslate(entry.info), isOn);
    box.isPlastic = true;
    box.OnNotify.Connect<apply>(this);
    layout.AddControl(box);
    return box;
}

void NEnvelopePointMenu::AddModes() {
    const NEnvelope& envelope = targets_.envelope;
    NLayout& columns = AddColumns(*this);
    AddBox<&Menu::SetOption<&NEnvelope::isInDrawingMode>>(
        *this, columns,
        {"Drawing mode", "Drawing mode hides smoothing and curvatures and lets you draw the shape."},
        envelope.isInDrawingMode);
    const bool areLocked = std::ranges::all_of(
        targets_.indices, [&](int index) { return envelope.points[index].Has(Point::IsLocked); });
    AddBox<&Menu::SetFlag<Point::IsLocked>>(
        *this, columns, {"Locked", "Locked points cannot be moved or changed."}, areLocked);

    constexpr NString info = "Most operations move points to the nearest line of the grid.";
    AddGridBox<NAxis::X>(columns, {"Snap to grid X", info});
    AddGridBox<NAxis::Y>(columns, {"Snap to grid Y", info});
}

/** With a menu of grids. */
template <NAxis axis> void NEnvelopePointMenu::AddGridBox(NLayout& layout, const Entry& entry) {
    constexpr bool isX = axis == NAxis::X;
    constexpr auto snaps = isX ? &NEnvelope::snapsToGridX : &NEnvelope::snapsToGridY;
    constexpr auto units = isX ? &NEnvelope::unitsX : &NEnvelope::unitsY;
    if (!graph_.GetEditor().HasGrid(axis)) return;
    NCheckBox& box = AddBox<&Menu::SetOption<snaps>>(*this, layout, entry, targets_.envelope.*snaps);
    auto& menu = box.Add<NButton>("Menu", NContentData{.image = NStdIcon::Process});
    menu.OnClick.Connect<&Menu::ChooseGrid<units>>(this);
    box.AddLayout<NLayoutRight>().AddControl(menu);
}

void NEnvelopePointMenu::AddCommands(bool canInsert) {
    auto& row = AddLayout<NLayoutTop>();
    if (canInsert) {
        AddButton<&Menu::InsertPoint>(
            *this, row, {"Insert point", "Creates a point at the mouse position.", NStdIcon::Pencil})
            .SetEnabled(std::ssize(targets_.envelope.points) < graph_.mostPoints);
    }
    AddButton<&Menu::ChooseSteps>(
        *this, row, {"Step sequencer", "Generates the envelope from a step sequencer.", NStdIcon::Process});
}

void NEnvelopePointMenu::AddPointCommands() {
    auto& row = AddLayout<NLayoutTop>();
    if (targets_.indices.size() > 2) {
        AddButton<&Menu::Distribute>(
            *this, row, {"Distribute points", "Makes all points equally spaced.", NStdIcon::Process});
    }
    AddButton<&Menu::Randomize>(*this, row,
                                {"Randomize", "Changes the Y coordinates slightly.", NStdIcon::Process});
    AddButton<&Menu::RemovePoints>(*this, row, {"Clear points", "Deletes all points.", NStdIcon::Delete})
        .SetEnabled(std::ssize(targets_.envelope.points) > graph_.fewestPoints);
}

/** A segment with some curvature, between two that let the smooth types bend. */
static NContentDataRef MakeTypePicture(Type type) {
    struct Example {
        double curvature, curvatureX = 0;
        std::optional<double> handle = {};  // its place
    };
    static constexpr Example bent = {1, 0, 0.5}, repeated = {0.2};
    static constexpr Example examples[] = {bent,          bent,     {0.9, 0, 0.5}, {0.2, 1, 1},
                                           {0.9, 0, 0.5}, {0},      {0},           repeated,
                                           repeated,      repeated, repeated,      repeated};
    static_assert(std::size(examples) == std::size(NEnumNames<Type>));

    const auto [curvature, curvatureX, handle] = examples[static_cast<int>(type)];
    const NEnvelope envelope{.points = {{.x = -1, .y = -2},
                                        {.type = type, .curvature = curvature, .curvatureX = curvatureX},
                                        {.x = 1, .y = 1},
                                        {.x = 2, .y = 4}}};
    NCurvePicture::Options options = {.size = {42, 40}};
    if (handle) options.dot = {*handle, type == Type::Free1 ? 0.6 : envelope.GetValueAt(*handle)};
    return NContentData{.text = ToString(type),
                        .textAlignment = NTextAlignment::Center,
                        .font = NStdFont::Small,
                        .image = NMakeEnvelopePicture(envelope, options),
                        .imagePosition = NContentData::ImagePosition::Above};
}

void NEnvelopePointMenu::AddCurvature() {
    NContainer& panel = AddPanel("Curvature");
    auto& types = panel.Add<NSelector>("Value");
    for (int type = 0; type < std::ssize(NEnumNames<Type>); ++type)
        types.AddItem(MakeTypePicture(static_cast<Type>(type)));
    types.SetSelected(static_cast<int>(targets_.envelope.points[targets_.indices.front()].type));
    types.OnNotify.Connect<&Menu::SetType>(this);
    panel.AddLayout<NLayoutTop>().AddControl(types);
    AddButton<&Menu::ClearCurvature>(
        panel, panel.AddLayout<NLayoutTop>(),
        {"Clear curvature", "Resets the curvature, which makes a straight line.", NStdIcon::Delete});
}

void NEnvelopePointMenu::AddSmoothing() {
    const Point& first = targets_.envelope.points[targets_.indices.front()];
    NContainer& panel = AddPanel("Smoothing");
    NLayout& columns = AddColumns(panel);
    AddBox<&Menu::SetFlag<Point::LocksSides>>(
        panel, columns, {"Lock sides", "If enabled, the smoothing is equal on both sides."},
        first.Has(Point::LocksSides));
    AddBox<&Menu::SetFlag<Point::IsProportional>>(
        panel, columns, {"Proportional", "If enabled, the smaller side defines the size of the smoothing."},
        first.Has(Point::IsProportional));
    AddBox<&Menu::SetSmoothingType>(
        panel, columns,
        {"Faster smoothing",
         "Uses a slightly faster algorithm, which however often curves more than necessary."},
        first.smoothingType != NEnvelopeSmoothingType::Mode1);
    AddButton<&Menu::ClearSmoothing>(
        panel, columns,
        {"Clear smoothing", "Sets the length of the smoothing to zero, which disables it.", NStdIcon::Delete})
        .isPlastic = true;
}

// What the user does

/** Without its points, which a preset or the host may have replaced, the menu is of no use any more. */
void NEnvelopePointMenu::Edit(const NEnvelopeGraph::Change& change) {
    if (!graph_.Edit(targets_, change)) CloseWindow(NModalValue::Cancel);
}

void NEnvelopePointMenu::EditPoints(const std::function<void(Point& point)>& change) {
    if (!graph_.EditPoints(targets_, change)) CloseWindow(NModalValue::Cancel);
}

static bool IsOn(const NOnNotifyParams& change) {
    return static_cast<const NCheckBox&>(*change.source).IsOn();
}

template <bool NEnvelope::*option> void NEnvelopePointMenu::SetOption(const NOnNotifyParams& change) {
    Edit([isOn = IsOn(change)](NEnvelope& envelope, auto) { envelope.*option = isOn; });
}

template <NEnvelope::ControlPoint::Flag flag>
void NEnvelopePointMenu::SetFlag(const NOnNotifyParams& change) {
    EditPoints([isOn = IsOn(change)](Point& point) { point.Set(flag, isOn); });
}

void NEnvelopePointMenu::SetType(const NOnNotifyParams& change) {
    const auto type = static_cast<Type>(static_cast<const NSelector&>(*change.source).GetSelected());
    EditPoints([type](Point& point) { point.type = type; });
}

void NEnvelopePointMenu::SetSmoothingType(const NOnNotifyParams& change) {
    const auto type = IsOn(change) ? NEnvelopeSmoothingType::Mode2 : NEnvelopeSmoothingType::Mode1;
    EditPoints([type](Point& point) { point.smoothingType = type; });
}

template <int NEnvelope::*units> void NEnvelopePointMenu::ChooseGrid() {
    constexpr int fewest = 3, most = 16;
    NMenu menu(this, "GridMenu");
    const auto add = [&](const NString& text, int count) {
        const bool isOn = targets_.envelope.*units == count;
        menu.AddItem(text, isOn ? NStdIcon::CheckBoxOn : NStdIcon::CheckBoxOff, count);
    };
    add(NTranslate("Disable"), 0);
    for (int count = fewest; count <= most; ++count) add(NString::FromInteger(count), count);
    if (menu.ShowModal() != NModalValue::Ok) return;
    Edit(
        [count = static_cast<int>(menu.GetResult())](NEnvelope& envelope, auto) { envelope.*units = count; });
}

void NEnvelopePointMenu::InsertPoint() {
    graph_.InsertPoint(position_);
    CloseWindow(NModalValue::Ok);
}

void NEnvelopePointMenu::Run() {
    if (ShowModal() == NModalValue::Ok && wantsSteps_) MakeSteps();
}

void NEnvelopePointMenu::ChooseSteps() {
    wantsSteps_ = true;
    CloseWindow(NModalValue::Ok);
}

/** They begin as the user has left them last. */
void NEnvelopePointMenu::MakeSteps() {
    NStepSequence steps;
    steps.levels.fill(static_cast<float>(graph_.baseline));
    if (graph_.steps) steps = *graph_.steps;
    NLock lock;
    const NStepSequencerWindow::Levels levels = {targets_.envelope.minY, targets_.envelope.maxY,
                                                 graph_.baseline};
    NStepSequencerWindow window(graph_.GetEditor(), {steps, lock}, levels);
    if (window.ShowModal() != NModalValue::Ok) return;
    graph_.steps = steps;
    Edit([&](NEnvelope& envelope, auto) { envelope.SetSteps(std::span(steps.levels).first(steps.count)); });
}

void NEnvelopePointMenu::Distribute() { Edit(&NEnvelope::Distribute); }
void NEnvelopePointMenu::Randomize() { Edit(&NEnvelope::Randomize); }

void NEnvelopePointMenu::RemovePoints() {
    Edit([this](NEnvelope& envelope, auto indices) { envelope.Remove(indices, graph_.fewestPoints); });
    CloseWindow(NModalValue::Ok);
}

void NEnvelopePointMenu::ClearCurvature() {
    EditPoints([](Point& point) { point.curvature = point.curvatureX = 0; });
}

void NEnvelopePointMenu::ClearSmoothing() {
    EditPoints([](Point& point) { point.smoothX1 = point.smoothX2 = 0; });
}
