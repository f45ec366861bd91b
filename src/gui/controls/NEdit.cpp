#include "gui/controls/NEdit.h"

#include "gui/content/NLoadAttribute.h"
#include "gui/controls/NButton.h"
#include "gui/controls/NKeyboardControl.h"
#include "gui/controls/NKeyboardWindow.h"
#include "gui/core/NLayoutSide.h"
#include "gui/lists/NMenu.h"
#include "gui/lists/NScrollBar.h"

NEdit::NEdit(NControl& parent, NString name, NString text, bool hasKeyboardButton)
    : NControl(parent, std::move(name)),
      text_(std::move(text)),
      verticalBar_(Add<NScrollBar>("VScrollBar", NAxis::Y)),
      horizontalBar_(Add<NScrollBar>("HScrollBar", NAxis::X)) {
    wantsKeys = true;
    followsMouse = true;
    showsPress = false;
    placement.ratio.height = 0;
    SetControlType(NControlType::Edit);
    ClearSize();

    if (hasKeyboardButton) AddKeyboardButton();
    AddLayout<NLayoutRight>().AddControl(verticalBar_);
    AddLayout<NLayoutBottom>().AddControl(horizontalBar_);
    for (NScrollBar* bar : {&verticalBar_, &horizontalBar_}) {
        bar->savesState = false;
        bar->SetVisible(false);
        bar->OnNotify.Connect<&NEdit::Invalidate>(this);
    }
}

void NEdit::AddKeyboardButton() {
    const NContentData picture = {.image = NEmbeddedMask::Keyboard, .maskColor = NStdColor::Dark};
    keyboardButton_ = &Add<NButton>("Key", picture);
    keyboardButton_->MakePart();
    keyboardButton_->OnClick.Connect<&NEdit::OpenKeyboard>(this);
    AddLayout<NLayoutRight>().AddControl(*keyboardButton_);
}

/** The keyboard closes while all that it reports to still exists. */
NEdit::~NEdit() { keyboardWindow_.reset(); }

NString NEdit::GetText() const { return text_; }

void NEdit::SetText(const NString& text) {
    if (!text.EqualsNoCase(text_)) SetExactText(text);
}

void NEdit::SetExactText(NString text) {
    text_ = std::move(text);
    RebuildLines();
    SetCursorPos(caret_);
}

void NEdit::SetMaxLength(int length) {
    maximalLength_ = length;
    if (length >= 0 && length < text_.Length()) SetExactText(text_.Mid(0, length));
}

int NEdit::GetRoomForText() const {
    return std::max(maximalLength_ - text_.Length() + GetSelection().count, 0);
}

void NEdit::SetMultiline(bool isMultiline) {
    isMultiline_ = isMultiline;
    if (keyboardButton_) {  // beside the first line
        keyboardButton_->placement.ratio.height = isMultiline ? 0 : 100;
        keyboardButton_->placement.alignment = isMultiline ? NAlignment::TopRight : NAlignment::Center;
    }
    ShowScrollBars();
}

void NEdit::SetWrapLines(bool wrapsLines) {
    wrapsLines_ = wrapsLines;
    ShowScrollBars();
}

void NEdit::SetReadOnly(bool isReadOnly) {
    isReadOnly_ = isReadOnly;
    if (keyboardButton_) keyboardButton_->SetVisible(!isReadOnly);
}

NEdit::Selection NEdit::GetSelection() const {
    return {std::min(anchor_, selectionEnd_), std::abs(anchor_ - selectionEnd_)};
}

void NEdit::SetSelection(int anchor, int end) {
    MoveCaret(anchor, false);
    MoveCaret(end, true);
}

/** In the text, and not between the halves of a character that takes two units. */
int NEdit::GetNearestPlace(int position) const {
    position = std::clamp(position, 0, text_.Length());
    const bool isInside = position > 0 && position < text_.Length() &&
                          (text_[position - 1] & 0xFC00) == 0xD800 && (text_[position] & 0xFC00) == 0xDC00;
    if (!isInside) return position;
    return position > caret_ ? position + 1 : position - 1;
}

void NEdit::MoveCaret(int position, bool extendsSelection) {
    caret_ = selectionEnd_ = GetNearestPlace(position);
    if (!extendsSelection) anchor_ = caret_;
    ScrollToCaret();
    Invalidate();
}

/** All changes by the user come through here. */
void NEdit::ReplaceSelection(const NString& by) {
    const auto [first, count] = GetSelection();
    text_.Delete(first, count);
    text_.Insert(first, by);
    RebuildLines();
    SetCursorPos(first + by.Length());
    PostNotify();
}

void NEdit::CopyEditState(const NEdit& source) {
    static_cast<NEditOptions&>(*this) = source;
    minimalClientSize = source.minimalClientSize;
    maximalLength_ = source.maximalLength_;
    SetStdFont(source.GetStdFont());
    SetMultiline(source.isMultiline_);
    SetWrapLines(source.wrapsLines_);
    SetExactText(source.text_);
    SetSelection(source.anchor_, source.selectionEnd_);
}

NKeyboardControl& NEdit::AddKeyboard(NControl& parent) {
    return parent.Add<NKeyboardControl>("Keyboard", *this);
}

void NEdit::OpenKeyboard() {
    keyboardWindow_ = std::make_unique<NKeyboardWindow>(*this);
    keyboardWindow_->OnClose.Connect<&NEdit::TakeKeyboardText>(this);
    keyboardWindow_->Show();
}

void NEdit::TakeKeyboardText() {
    if (!keyboardWindow_) return;
    CopyEditState(keyboardWindow_->GetEdit());
    PostNotify();
}

void NEdit::LoadFromXML(const NXMLItem& item) {
    NControl::LoadFromXML(item);
    const auto load = [&](const NString& name, auto value, auto set) {
        if (NLoadAttribute(item, name, value)) (this->*set)(value);
    };
    load("wraplines", wrapsLines_, &NEdit::SetWrapLines);
    load("readonly", isReadOnly_, &NEdit::SetReadOnly);
    load("multiline", isMultiline_, &NEdit::SetMultiline);
    load("maxlength", maximalLength_, &NEdit::SetMaxLength);
    load("text", text_, &NEdit::SetExactText);
    load("cursorpos", caret_, &NEdit::SetCursorPos);
    NLoadAttribute(item, "centertext", isCentered);
    const NString shown = item.GetAttribute("showchar");
    if (!shown.IsEmpty()) mask = shown[0];

    int start = anchor_;
    int end = selectionEnd_;
    const bool hasStart = NLoadAttribute(item, "selectionstart", start);
    const bool hasEnd = NLoadAttribute(item, "selectionend", end);
    if (hasStart || hasEnd) SetSelection(start, end);

    const NString* const accepted = item.FindAttribute("filter");
    if (!accepted) return;
    filter = accepted->EqualsNoCase("int")     ? &NCharFilter::IntegerFilter
             : accepted->EqualsNoCase("float") ? &NCharFilter::FloatFilter
                                               : &NCharFilter::AllFilter;
}

bool NEdit::SaveState(NXMLItem& item) {
    const bool hasState = NControl::SaveState(item);
    if (HoldsSecret()) return hasState;
    item.SetAttribute("text", GetText());
    return true;
}

void NEdit::LoadState(const NXMLItem& item) {
    NControl::LoadState(item);
    NString text = GetText();
    if (NLoadAttribute(item, "text", text)) SetExactText(text);
    OnNotifyCallback.Call({.source = this});
}

NControlDescription NEdit::GetDescription() const {
    static constexpr NControlDescription::Item items[] = {
        {"<control>Shift+arrows/home/end</control> changes the selection."},
        {"<control>Ctrl+C</control> copies the selected text to the clipboard."},
        {"<control>Ctrl+V</control> pastes text from the clipboard. It replaces the selected text, or is "
         "inserted at the cursor."},
        {"<control>Ctrl+A</control> selects the whole text."},
        {"<control>Ctrl+Tab</control> inserts a tab character, since the tab key alone moves the keyboard "
         "focus to the next control."},
        {"<control>Up or Down key</control> or a click on the button shows the menu.", HasMenu},
    };
    return {
        "Edit",
        "Edit control is the usual way to enter text. It may limit the length or the allowed characters. ",
        items};
}
