#pragma once

#include "core/NCharFilter.h"
#include "gui/core/NControl.h"
#include "gui/draw/NTextLayout.h"

class NButton;
class NKeyboardControl;
class NKeyboardWindow;
class NMenu;
class NScrollBar;

/** What an edit takes, and how it shows it. */
struct NEditOptions {
    const NCharFilter* filter = &NCharFilter::AllFilter;  // for what is typed and pasted
    char16_t mask = 0;        // shown for each character of a password, which is neither copied nor saved
    NString hint = {};        // what belongs there: shown while the edit is empty and another control is used
    int rowCount = 1;         // that it is high
    bool isCentered = false;  // the mouse does not move the caret then
    bool usesClipboard = true;
};

/**
 * Lets the user type a text. It has one line, or several with SetMultiline.
 *
 *     auto& name = window.Add<NEdit>("name", NString("Vocal, lead"));
 *     name.SetMaxLength(40);
 *     name.OnNotify.Connect<&Window::RenamePreset>(&window);
 *
 * OnNotify tells of all that the user changes.
 */
class NEdit : public NControl, public NEditOptions {
public:
    /** The button opens a keyboard on the screen. */
    explicit NEdit(NControl& parent, NString name = {}, NString text = {}, bool hasKeyboardButton = true);
    ~NEdit() override;

    NString GetText() const;
    /** Keeps a text that differs only in capitals and accents. */
    void SetText(const NString& text);
    void SetExactText(NString text);
    /** Cuts off what is longer. Below 0 nothing can be typed, and the text stays. */
    void SetMaxLength(int length);

    /** Adds lines, with a bar to scroll them. Enter begins a new one. */
    void SetMultiline(bool isMultiline);
    bool IsMultiline() const { return isMultiline_; }
    /** Breaks lines that are too long. Otherwise they are scrolled. */
    void SetWrapLines(bool wrapsLines);
    void SetReadOnly(bool isReadOnly);

    struct Selection {
        int first = 0;
        int count = 0;

        int GetEnd() const { return first + count; }
    };
    /** An empty one stands where the caret is. */
    Selection GetSelection() const;
    /** From one place between characters to another, which may lie before it. */
    void SetSelection(int anchor, int end);
    void SetCursorPos(int position) { SetSelection(position, position); }
    int GetCursorPos() const { return caret_; }

    // What the menu of the edit offers. Failures are told to the user.
    bool Copy();
    void Paste();
    void Cut();
    void Clear();

    /** Takes over text, selection and look. */
    void CopyEditState(const NEdit& source);
    /** Makes a keyboard that types into this edit. */
    NKeyboardControl& AddKeyboard(NControl& parent);

    NSize GetContentSize() override;
    NStretch GetLayoutFlags() const override { return {true, isMultiline_}; }
    NControlDescription GetDescription() const override;
    void LoadFromXML(const NXMLItem& item) override;
    bool SaveState(NXMLItem& item) override;
    void LoadState(const NXMLItem& item) override;

    /** Enter in an edit with one line. Without a handler, it presses the default button of the window. */
    NEvent<NOnNotifyParams> OnEnter;

protected:
    void UpdateVisibleRectangle() override;
    void PaintContent(NDrawer& drawer) override;
    NStdCursor GetCursor(NPoint) const override { return NStdCursor::IBeam; }
    bool ProcessEvent(const NSystemEvent& event) override;
    /** The caret blinks. */
    void Refresh() override;

    enum { HasMenu = 1 };  // for the description

private:
    using Line = NTextLayout::Line;

    void AddKeyboardButton();

    // The text and the places in it, in NEdit.cpp.
    void ReplaceSelection(const NString& by);
    int GetNearestPlace(int position) const;
    void MoveCaret(int position, bool extendsSelection);
    int GetRoomForText() const;
    bool HoldsSecret() const { return mask && !isMultiline_; }
    void OpenKeyboard();
    void TakeKeyboardText();

    // What the user does, in NEditInput.cpp.
    bool ProcessKey(const NSystemEvent& event);
    std::optional<int> GetTargetOfKey(const NSystemEvent& event) const;
    int GetPlaceInOtherLine(int distance) const;
    void DeleteBeside(int step);
    void TypeCharacter(char16_t character);
    void SelectWordAt(int place);
    void ShowContextMenu();
    void ShowCaret(bool isShown);

    // Where the text stands, in NEditLayout.cpp.
    NString GetDisplayText() const;
    const NFont& GetFont() const;
    void ShowScrollBars();
    void RebuildLines();
    void ScrollToCaret();
    int CountLines() const { return static_cast<int>(lines_.size()); }
    int GetCaretLine() const;
    int GetLineEnd(int index) const;
    int GetOffsetInLine(int index, int place) const;
    int GetPlaceInLine(int index, int offset) const;
    int GetPlaceAt(NPoint point) const;
    NRect GetLineRectangle(int index) const;
    NRect GetCaretRectangle() const;
    void PaintHint(NDrawer& drawer) const;
    void PaintLine(NDrawer& drawer, int index) const;

    NString text_;
    int maximalLength_ = NString::toEnd;
    bool isReadOnly_ = false;
    bool isMultiline_ = false;
    bool wrapsLines_ = true;

    // Places between characters. Without a selection they are the same; inside a word that was selected by a
    // double click, the caret stays where the mouse is.
    int caret_ = 0;
    int anchor_ = 0;
    int selectionEnd_ = 0;
    bool isCaretShown_ = false;

    std::vector<Line> lines_ = {Line()};  // of what is displayed: there is always one
    NScrollBar& verticalBar_;             // counts lines
    NScrollBar& horizontalBar_;           // counts pixels, also while it is hidden
    NButton* keyboardButton_ = nullptr;
    std::unique_ptr<NMenu> contextMenu_;
    std::unique_ptr<NKeyboardWindow> keyboardWindow_;
};
