/*
 * Joins an envelope graph to the axes and events of a graph editor and to the preset buttons of a
 * caption. Changes of the source and loaded presets end in Actualise, which reads the envelope
 * once and takes the marks of both axes from its ranges. Loading a preset also posts a
 * notification, which setting or clearing a source doesn't do here. Presets carry the state of the
 * graph together with the four limits that it was made for.
 */
#include "audiogui/NEnvelopeEditor.h"

#include "audiogui/NEnvelopePicture.h"
#include "audiogui/NEnvelopePointMenu.h"
#include "gui/core/NControlPresets.h"
#include "gui/core/NWindows.h"
#include "gui/graphs/NScales.h"

NEnvelopeEditor::NEnvelopeEditor(NControl& parent, NString name) : NGraphEditor(parent, std::move(name)) {
    minimalClientSize = {300, 200};
    // The axes keep the addresses of these two members, so Actualise can assign new marks to them
    // in place.
    horizontal.marks = &horizontalMarks_;
    vertical.marks = &verticalMarks_;
    graph_.showMenu = [this](const NEnvelopeGraph::MenuRequest& request) {
        NEnvelopePointMenu(graph_, request).Run();
    };
    AddGraph(graph_);
    ClearSource();
}

NEnvelopeEditor::NEnvelopeEditor(NControl& parent, NString name, const Source& source)
    : NEnvelopeEditor(parent, std::move(name)) {
    SetSource(source);
}

void NEnvelopeEditor::SetSource(const Source& source) {
    graph_.SetSource(source);
    SetEnabled(true);
    Actualise();
}

void NEnvelopeEditor::ClearSource() {
    graph_.ClearSource();
    SetEnabled(false);
    Actualise();
}

void NEnvelopeEditor::Actualise() {
    const NEnvelope envelope = graph_.GetEnvelope();
    horizontalMarks_ = NPercentScale(envelope.minX, envelope.maxX);
    verticalMarks_ = NPercentScale(envelope.minY, envelope.maxY);
    SetRange(graph_.GetRange());
}

// Presets

void NEnvelopeEditor::AddPresetButtons(NControl& caption) {
    const auto& addPresetButtons = NWindows::Get().addPresetButtons;
    if (!addPresetButtons) return;
    // The callbacks hold this editor, so the buttons must not call them once it has gone.
    addPresetButtons(caption, {.kind = "nenvelope",
                               .store = [this](NXMLItem& preset) { StorePreset(preset); },
                               .load = [this](const NXMLItem& preset) { LoadPreset(preset); },
                               .draw = [this](const NXMLItem& preset) { return DrawPreset(preset); },
                               .fits = [this](const NXMLItem& preset) { return Fits(preset); }});
}

/** The ranges that a preset was made for. */
static constexpr struct {
    NString attribute;
    double NEnvelope::*limit;
} limits[] = {{"minx", &NEnvelope::minX},
              {"maxx", &NEnvelope::maxX},
              {"miny", &NEnvelope::minY},
              {"maxy", &NEnvelope::maxY}};

void NEnvelopeEditor::StorePreset(NXMLItem& preset) const {
    graph_.SaveState(preset);
    const NEnvelope envelope = graph_.GetEnvelope();
    for (const auto& [attribute, limit] : limits) preset.SetAttribute(attribute, envelope.*limit);
}

/** Limits are compared as they are written, which may be shorter than they are. */
bool NEnvelopeEditor::Fits(const NXMLItem& preset) const {
    const NEnvelope envelope = graph_.GetEnvelope();
    return std::ranges::all_of(limits, [&](const auto& range) {
        // A preset without one of the attributes isn't ruled out by it. The current limit takes
        // the same way through text as the stored one did, since a limit such as 1/3 could differ
        // from its own shorter text.
        const NString* const written = preset.FindAttribute(range.attribute);
        return !written || written->ToDouble() == NString::FromDouble(envelope.*range.limit, 12).ToDouble();
    });
}

void NEnvelopeEditor::LoadPreset(const NXMLItem& preset) {
    graph_.LoadState(preset);
    Actualise();
    PostNotify();
}

NContentDataRef NEnvelopeEditor::DrawPreset(NXMLItem preset) const {
    // This is a copy, so drawing a preset leaves the edited envelope alone.
    NEnvelope envelope = graph_.GetEnvelope();
    envelope.Store(NLoadFrom(preset));
    return NContentData{.customItem = NMakeEnvelopePicture(envelope, {.hasFrame = true})};
}
