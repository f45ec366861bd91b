#include "presets/NABCDEditor.h"

#include "core/NTranslate.h"
#include "gui/content/NSTML.h"
#include "gui/controls/NOkCancelButtons.h"
#include "gui/dialogs/NMessageDialogWindow.h"
#include "plugin/NTarvikAudioEffectPlugin.h"
#include "presets/NMorphPad.h"

NABCDEditor::NABCDEditor(NControl& owner, NTarvikAudioEffectPlugin& plugin)
    : NWindow(&owner, "ABCDEditor", NTranslate("ABCD morphing")),
      plugin_(plugin),
      slot_(plugin.ActiveSlot()),
      stateCount_(plugin.GetStateCount()),
      pad_(Add<NMorphPad>("pad")) {
    closesOnDeactivation = false;  // one plays the song in the host's window to hear the mix
    SetShowHelp(NStdCaptionButton::Close);
    SetClientControl(&pad_);
    const NOkCancelButtons buttons(*this);
    pad_.OnNotify.Connect<&NABCDEditor::Mix>(this);
    pad_.OnRelease.Connect<&NABCDEditor::EndTouches>(this);

    if (slot_ < std::ssize(corners_)) pad_.SetHandle({double(slot_ % 2), double(slot_ / 2)});
    for (int corner = 0; corner < std::ssize(corners_); ++corner)
        corners_[corner] = plugin.GetSlotParameters(corner);
}

NABCDEditor::~NABCDEditor() {
    HideWindow();
    EndTouches();
}

void NABCDEditor::Run() {
    const Positions before = plugin_.GetSlotParameters(slot_);
    NXMLItem settings;
    plugin_.StoreSettings(NSaveTo(settings));
    const bool isWanted = ShowModal() == NModalValue::Ok;
    const int chosenSlot = plugin_.ActiveSlot();
    const bool isThere = ReturnToSlot();
    if (isThere && !isWanted) {
        SetParameters(before);
        plugin_.SelectSlot(chosenSlot);
    }
    EndTouches();
    if (isThere && isWanted && slot_ < std::ssize(corners_)) OfferFreeSlot(std::move(settings));
}

bool NABCDEditor::ReturnToSlot() {
    if (plugin_.GetStateCount() != stateCount_) return false;
    plugin_.SelectSlot(slot_);
    return true;
}

void NABCDEditor::Mix() {
    if (!ReturnToSlot()) return CloseWindow(NModalValue::Cancel);
    const auto [x, y] = pad_.GetHandle();
    const auto& [a, b, c, d] = corners_;
    Positions mix(a.size());
    for (std::size_t i = 0; i < mix.size(); ++i)
        mix[i] = std::lerp(std::lerp(a[i], b[i], x), std::lerp(c[i], d[i], x), y);
    SetParameters(mix);
}

void NABCDEditor::SetParameters(const Positions& positions) {
    constexpr double leastChange = 1e-7;  // beyond rounding
    for (int index = 0; index < std::ssize(positions); ++index) {
        if (std::abs(positions[index] - plugin_.GetParameter(index)) <= leastChange) continue;
        if (touchedParameters_.insert(index).second) plugin_.BeginTouch(index);
        plugin_.EditParameter(index, positions[index]);
    }
}

void NABCDEditor::EndTouches() {
    for (const int index : std::exchange(touchedParameters_, {})) plugin_.EndTouch(index);
}

/** The first one behind those that are mixed, where all are in use. */
int NABCDEditor::FindFreeSlot() const {
    const int first = static_cast<int>(corners_.size());
    for (int slot = first; slot < plugin_.slotCount; ++slot)
        if (plugin_.IsSlotUnused(slot)) return slot;
    return first;
}

/** Where the mix does not replace one of those that it was made of. */
void NABCDEditor::OfferFreeSlot(NXMLItem settingsBefore) {
    const auto letterOf = [](int slot) { return NString(static_cast<char>('A' + slot)); };
    const int slot = FindFreeSlot();
    NString question = NFormatText(
        NTranslate(
            "Slot {0} is currently selected, so the result of the ABCD morphing will replace its settings. "
            "The morphing uses slots A, B, C and D, so the next time it would begin with different settings, "
            "since one of them has changed.<p><p><b>Would you like to select slot {1}, so that slots A to D "
            "are preserved?"),
        letterOf(slot_), letterOf(slot));
    if (!plugin_.IsSlotUnused(slot))
        question +=
            " " + NFormatText(NTranslate("What slot {0} holds now will be replaced."), letterOf(slot));
    if (NMessageDialogWindow::ShowQuestion(NContentData{.customItem = NSTML::Read(question)}, this) &&
        ReturnToSlot())
        plugin_.MoveToSlot(slot, std::move(settingsBefore));
}
