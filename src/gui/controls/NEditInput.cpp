#include "core/NTranslate.h"
#include "gui/controls/NEdit.h"
#include "gui/core/NClipboard.h"
#include "gui/core/NWindow.h"
#include "gui/core/NWindows.h"
#include "gui/lists/NMenu.h"
#include "gui/lists/NScrollBar.h"

static constexpr int blinkIntervalMs = 200;

bool NEdit::ProcessEvent(const NSystemEvent& event) {
    const int place = GetPlaceAt(event.position - GetWindowOrigin());
    switch (event.type) {
        case NSystemEvent::LeftDown:
            MoveCaret(place, event.Holds(NInputState::Shift));
            return true;
        case NSystemEvent::LeftDoubleClick:
            SelectWordAt(place);
            return true;
        case NSystemEvent::MouseMove:
            if (!IsPressed(0)) break;
            if (place != caret_) MoveCaret(place, true);
            return true;
        case NSystemEvent::RightDown:
            return true;
        case NSystemEvent::RightUp:
            ShowContextMenu();
            return true;
        case NSystemEvent::MouseWheel:
            if (!isMultiline_) break;
            verticalBar_.SetPosition(verticalBar_.GetPosition() - NWheelSteps(event));
            Invalidate();
            return true;
        case NSystemEvent::FocusGained:
            ShowCaret(true);
            StartTimer(blinkIntervalMs);
            break;
        case NSystemEvent::FocusLost:
            StopTimer();
            ShowCaret(false);
            break;
        case NSystemEvent::KeyDown:
            if (ProcessKey(event)) return true;
            break;
        case NSystemEvent::Character:
            TypeCharacter(event.character);
            return true;
        default:
            break;
    }
    return NControl::ProcessEvent(event);
}

void NEdit::Refresh() { ShowCaret(!isCaretShown_ && GetWindow().HasKeyboardFocus()); }

void NEdit::ShowCaret(bool isShown) {
    isCaretShown_ = isShown;
    InvalidateRectangle(GetCaretRectangle());
}

bool NEdit::ProcessKey(const NSystemEvent& event) {
    if (const auto target = GetTargetOfKey(event)) {
        MoveCaret(*target, event.Holds(NInputState::Shift));
        return true;
    }

    enum Condition { Editable = 1, Multiline = 2, Control = 4, Clipboard = 8 };
    struct Command {
        int key;
        int conditions;
        void (*run)(NEdit& edit);
    };
    static constexpr Command commands[] = {
        {NKey::Backspace, Editable, [](NEdit& edit) { edit.DeleteBeside(-1); }},
        {NKey::Delete, Editable, [](NEdit& edit) { edit.DeleteBeside(1); }},
        {NKey::Tab, Editable | Control, [](NEdit& edit) { edit.ReplaceSelection("\t"); }},
        {NKey::Enter, Editable | Multiline, [](NEdit& edit) { edit.ReplaceSelection("\n"); }},
        {'A', Control, [](NEdit& edit) { edit.SetSelection(0, NString::toEnd); }},
        {'C', Control | Clipboard, [](NEdit& edit) { edit.Copy(); }},
        {'V', Control | Clipboard | Editable, [](NEdit& edit) { edit.Paste(); }},
    };
    const int holding = (isReadOnly_ ? 0 : Editable) | (isMultiline_ ? Multiline : 0) |
                        (event.Holds(NInputState::Control) ? Control : 0) | (usesClipboard ? Clipboard : 0);
    for (const auto& [key, conditions, run] : commands) {
        if (key != event.key || (conditions & ~holding)) continue;
        run(*this);
        return true;
    }
    if (isReadOnly_) return false;
    if (event.key == NKey::Enter) return OnEnter.Post({.source = this});
    // What types a character is no shortcut of the window.
    return event.key == NKey::Space || (event.key >= '0' && event.key <= '9') ||
           (event.key >= 'A' && event.key <= 'Z');
}

std::optional<int> NEdit::GetTargetOfKey(const NSystemEvent& event) const {
    const Selection selection = GetSelection();
    const bool leavesSelection = selection.count > 0 && !event.Holds(NInputState::Shift);
    switch (event.key) {
        case NKey::Home:
            return lines_[GetCaretLine()].first;
        case NKey::End:
            return GetLineEnd(GetCaretLine());
        case NKey::Left:
            return leavesSelection ? selection.first : caret_ - 1;
        case NKey::Right:
            return leavesSelection ? selection.GetEnd() : caret_ + 1;
        default:
            break;
    }
    if (!isMultiline_) return {};
    switch (event.key) {
        case NKey::Up:
            return GetPlaceInOtherLine(-1);
        case NKey::Down:
            return GetPlaceInOtherLine(1);
        case NKey::PageUp:
            return GetPlaceInOtherLine(-verticalBar_.GetPageSize());
        case NKey::PageDown:
            return GetPlaceInOtherLine(verticalBar_.GetPageSize());
        default:
            return {};
    }
}

/** Above or below the caret, so many lines away or as far as there are any. */
int NEdit::GetPlaceInOtherLine(int distance) const {
    const int line = GetCaretLine();
    const int target = std::clamp(line + distance, 0, CountLines() - 1);
    return GetPlaceInLine(target, GetOffsetInLine(line, caret_));
}

void NEdit::DeleteBeside(int step) {
    if (GetSelection().count == 0) MoveCaret(caret_ + step, true);
    if (GetSelection().count > 0) ReplaceSelection({});
}

void NEdit::TypeCharacter(char16_t character) {
    const bool isAccepted = character >= u' ' && filter->accepts(character);
    if (!isReadOnly_ && isAccepted && GetRoomForText() > 0) ReplaceSelection(NString(character));
}

static bool IsOfWord(char16_t character) {
    return NCharFilter::AlphaStrictFilter.accepts(NFoldAccents(character));
}

/** The caret stays where the mouse is. */
void NEdit::SelectWordAt(int place) {
    MoveCaret(place, false);
    while (anchor_ > 0 && IsOfWord(text_[anchor_ - 1])) --anchor_;
    while (selectionEnd_ < text_.Length() && IsOfWord(text_[selectionEnd_])) ++selectionEnd_;
}

/** Tells the user when it fails. */
template <class Action> static bool UseClipboard(NEdit& edit, Action action) {
    try {
        action();
        return true;
    } catch (const NException& exception) {
        const auto& showError = NWindows::Get().showError;
        if (showError) showError(edit, exception.Message());
        return false;
    }
}

bool NEdit::Copy() {
    const auto [first, count] = GetSelection();
    if (count == 0 || HoldsSecret()) return true;
    return UseClipboard(*this, [&] { NClipboard::SetText(GetText().Mid(first, count)); });
}

void NEdit::Cut() {
    const bool isSafe = !usesClipboard || Copy();
    if (isSafe) ReplaceSelection({});
}

/** A single line gets blanks for line feeds. */
void NEdit::Paste() {
    UseClipboard(*this, [&] {
        NStringBuilder accepted;
        for (const char16_t character : NClipboard::GetText()) {
            const char16_t pasted = isMultiline_ ? character : std::max(character, u' ');
            if (filter->accepts(pasted)) accepted.Add(pasted);
        }
        ReplaceSelection(accepted.Take().Mid(0, GetRoomForText()));
    });
}

void NEdit::Clear() {
    SetSelection(0, NString::toEnd);
    ReplaceSelection({});
}

void NEdit::ShowContextMenu() {
    contextMenu_ = std::make_unique<NMenu>(this);
    const auto add = [this](const NString& caption, NStdIcon icon, bool isEnabled) -> auto& {
        NMenuItem& item = contextMenu_->AddItem(NTranslate(caption), icon);
        item.isEnabled = isEnabled;
        return item.OnChoose;
    };
    const bool hasSelection = GetSelection().count > 0;
    add("Copy", NStdIcon::ClipboardCopy, hasSelection && usesClipboard).Connect<&NEdit::Copy>(this);
    add("Paste", NStdIcon::ClipboardPaste, !isReadOnly_ && usesClipboard).Connect<&NEdit::Paste>(this);
    add("Cut", NStdIcon::Delete, !isReadOnly_ && hasSelection).Connect<&NEdit::Cut>(this);
    add("Clear", NStdIcon::Cancel, !isReadOnly_ && !text_.IsEmpty()).Connect<&NEdit::Clear>(this);
    contextMenu_->Show();
}
