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

NButton& NEnvelopePointMenu::AddButton(NControl& parent, NLayout& layout, const Entry& entry,
                                       const std::function<void()>& command) {
    auto& button =
        parent.Add<NButtonWithInfo>(entry.title, NTranslate(entry.title), NTranslate(entry.info), entry.icon);
    button.OnClick.Connect(*this, command);
    layout.AddControl(button);
    return button;
}

NCheckBox& NEnvelopePointMenu::AddBox(NControl& parent, NLayout& layout, const Entry& entry, bool isOn,
                                      const std::function<void(bool isOn)>& apply) {
    auto& box =
        parent.Add<NCheckBoxWithInfo>(entry.title, NTranslate(entry.title), NTranslate(entry.info), isOn);
    box.isPlastic = true;
    box.OnNotify.Connect(*this, [&box, apply] { apply(box.IsOn()); });
    layout.AddControl(box);
    return box;
}

NCheckBox& NEnvelopePointMenu::AddOption(NLayout& layout, const Entry& entry, bool NEnvelope::*option) {
    return AddBox(*this, layout, entry, targets_.envelope.*option, [this, option](bool isOn) {
        Edit([=](NEnvelope& envelope, auto) { envelope.*option = isOn; });
    });
}

void NEnvelopePointMenu::AddFlag(NControl& parent, NLayout& layout, const Entry& entry, Point::Flag flag,
                                 bool isOn) {
    AddBox(parent, layout, entry, isOn,
           [this, flag](bool isSet) { EditPoints([=](Point& point) { point.Set(flag, isSet); }); });
}

void NEnvelopePointMenu::AddModes() {
    NLayout& columns = AddColumns(*this);
    AddOption(columns,
              {"Drawing mode", "Drawing mode hides smoothing and curvatures and lets you draw the shape."},
              &NEnvelope::isInDrawingMode);
    const bool areLocked = std::ranges::all_of(
        targets_.indices, [this](int index) { return targets_.envelope.points[index].Has(Point::IsLocked); });
    AddFlag(*this, columns, {"Locked", "Locked points cannot be moved or changed."}, Point::IsLocked,
            areLocked);
    AddGridBox(columns, "Snap to grid X", NAxis::X);
    AddGridBox(columns, "Snap to grid Y", NAxis::Y);
}

/** With a menu of grids. */
void NEnvelopePointMenu::AddGridBox(NLayout& layout, const NString& title, NAxis axis) {
    const bool isX = axis == NAxis::X;
    if (!graph_.GetEditor().HasGrid(axis)) return;
    NCheckBox& box =
        AddOption(layout, {title, "Most operations move points to the nearest line of the grid."},
                  isX ? &NEnvelope::snapsToGridX : &NEnvelope::snapsToGridY);
    auto& menu = box.Add<NButton>("Menu", NContentData{.image = NStdIcon::Process});
    menu.OnClick.Connect(*this, [this, isX] { ChooseGrid(isX ? &NEnvelope::unitsX : &NEnvelope::unitsY); });
    box.AddLayout<NLayoutRight>().AddControl(menu);
}

void NEnvelopePointMenu::AddCommands(bool canInsert) {
    auto& row = AddLayout<NLayoutTop>();
    if (canInsert) {
        AddButton(*this, row, {"Insert point", "Creates a point at the mouse position.", NStdIcon::Pencil},
                  [this] {
                      graph_.InsertPoint(position_);
                      CloseWindow(NModalValue::Ok);
                  })
            .SetEnabled(std::ssize(targets_.envelope.points) < graph_.mostPoints);
    }
    AddButton(*this, row,
              {"Step sequencer", "Generates the envelope from a step sequencer.", NStdIcon::Process}, [this] {
                  wantsSteps_ = true;
                  CloseWindow(NModalValue::Ok);
              });
}

void NEnvelopePointMenu::AddPointCommands() {
    auto& row = AddLayout<NLayoutTop>();
    if (targets_.indices.size() > 2) {
        AddButton(*this, row, {"Distribute points", "Makes all points equally spaced.", NStdIcon::Process},
                  [this] { Edit(&NEnvelope::Distribute); });
    }
    AddButton(*this, row, {"Randomize", "Changes the Y coordinates slightly.", NStdIcon::Process},
              [this] { Edit(&NEnvelope::Randomize); });
    AddButton(*this, row, {"Clear points", "Deletes all points.", NStdIcon::Delete}, [this] {
        RemovePoints();
    }).SetEnabled(std::ssize(targets_.envelope.points) > graph_.fewestPoints);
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
    types.OnNotify.Connect(*this, [this, &types] {
        const auto type = static_cast<Type>(types.GetSelected());
        EditPoints([type](Point& point) { point.type = type; });
    });
    panel.AddLayout<NLayoutTop>().AddControl(types);
    AddButton(panel, panel.AddLayout<NLayoutTop>(),
              {"Clear curvature", "Resets the curvature, which makes a straight line.", NStdIcon::Delete},
              [this] { EditPoints([](Point& point) { point.curvature = point.curvatureX = 0; }); });
}

void NEnvelopePointMenu::AddSmoothing() {
    const Point& first = targets_.envelope.points[targets_.indices.front()];
    NContainer& panel = AddPanel("Smoothing");
    NLayout& columns = AddColumns(panel);
    AddFlag(panel, columns, {"Lock sides", "If enabled, the smoothing is equal on both sides."},
            Point::LocksSides, first.Has(Point::LocksSides));
    AddFlag(panel, columns,
            {"Proportional", "If enabled, the smaller side defines the size of the smoothing."},
            Point::IsProportional, first.Has(Point::IsProportional));
    AddBox(panel, columns,
           {"Faster smoothing",
            "Uses a slightly faster algorithm, which however often curves more than necessary."},
           first.smoothingType != NEnvelopeSmoothingType::Mode1, [this](bool isOn) {
               const auto type = isOn ? NEnvelopeSmoothingType::Mode2 : NEnvelopeSmoothingType::Mode1;
               EditPoints([type](Point& point) { point.smoothingType = type; });
           });
    AddButton(panel, columns, {"Clear smoothing", "Removes the smoothing.", NStdIcon::Delete}, [this] {
        EditPoints([](Point& point) { point.smoothX1 = point.smoothX2 = 0; });
    }).isPlastic = true;
}

// What the user does

/** Without its points, which a preset or the host may have replaced, the menu is of no use any more. */
void NEnvelopePointMenu::Edit(const NEnvelopeGraph::Change& change) {
    if (!graph_.Edit(targets_, change)) CloseWindow(NModalValue::Cancel);
}

void NEnvelopePointMenu::EditPoints(const std::function<void(Point& point)>& change) {
    if (!graph_.EditPoints(targets_, change)) CloseWindow(NModalValue::Cancel);
}

void NEnvelopePointMenu::ChooseGrid(int NEnvelope::*units) {
    constexpr int fewest = 3, most = 16;
    NMenu menu(this, "GridMenu");
    const auto add = [&](const NString& text, int count) {
        const bool isOn = targets_.envelope.*units == count;
        menu.AddItem(text, isOn ? NStdIcon::CheckBoxOn : NStdIcon::CheckBoxOff, count);
    };
    add(NTranslate("Disable"), 0);
    for (int count = fewest; count <= most; ++count) add(NString::FromInteger(count), count);
    if (menu.ShowModal() != NModalValue::Ok) return;
    const auto count = static_cast<int>(menu.GetResult());
    Edit([=](NEnvelope& envelope, auto) { envelope.*units = count; });
}

void NEnvelopePointMenu::Run() {
    if (ShowModal() == NModalValue::Ok && wantsSteps_) MakeSteps();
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
    targets_ = {graph_.GetEnvelope(), {}};  // they replace all points, also new ones
    Edit([&](NEnvelope& envelope, auto) { envelope.SetSteps(std::span(steps.levels).first(steps.count)); });
}

void NEnvelopePointMenu::RemovePoints() {
    Edit([this](NEnvelope& envelope, auto indices) { envelope.Remove(indices, graph_.fewestPoints); });
    CloseWindow(NModalValue::Ok);
}
