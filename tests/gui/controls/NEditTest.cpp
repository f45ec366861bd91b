#include <random>

#include "gui/controls/NComboEdit.h"
#include "gui/controls/NMultiLineEdit.h"
#include "gui/controls/NOkCancelButtons.h"
#include "gui/core/NClipboard.h"
#include "tests/gui/Definition.h"
#include "tests/gui/controls/ControlTest.h"

class NEditTest : public ControlTest {
protected:
    NEditTest() { window.closesOnEscape = false; }

    /** With room for so many characters in each line. */
    template <class Edit = NEdit> Edit& AddEdit(NString text, int columns = 40, int rows = 1) {
        auto& edit = window.Add<Edit>("edit", std::move(text), false);
        const int scrollBar = edit.IsMultiline() ? 11 + TestStyle::gap : 0;
        edit.SetSize({columns * characterWidth + 1 + 4 + scrollBar, rows * lineHeight + 4});
        edit.OnNotify.template Connect<&Counter::Add>(&changes);
        return edit;
    }
    void Type(const NString& text) {
        screen.Type(text);
        Pump();
    }
    void TypeWith(int modifier, int key) {
        HoldKey(modifier);
        TypeKey(key);
        ReleaseKey(modifier);
    }
    static NPoint PlaceOf(int column, int row = 0) {
        return {2 + column * characterWidth + 1, 2 + row * lineHeight + 1};
    }

    const NFont& font = windows.GetStyle().GetFont(NStdFont::Normal);
    static inline int characterWidth = 0;
    static inline int lineHeight = 0;
    Counter changes;

    void SetUp() override {
        characterWidth = font.GetTextWidth("x");
        lineHeight = font.GetLineHeight();
    }
};

TEST_F(NEditTest, TakesWhatIsTyped) {
    auto& edit = AddEdit("");
    edit.SetMaxLength(6);
    Show();
    Type(u"Größe!!");
    EXPECT_EQ(edit.GetText(), u"Größe!");
    EXPECT_EQ(changes.count, 6);
    TypeKey(NKey::Backspace);
    TypeKey(NKey::Home);
    TypeKey(NKey::Backspace);
    TypeKey(NKey::Delete);
    EXPECT_EQ(edit.GetText(), u"röße");
    EXPECT_EQ(changes.count, 8);

    edit.filter = &NCharFilter::FloatFilter;
    TypeWith(NKey::Control, 'A');
    Type("-18.2 dB");
    EXPECT_EQ(edit.GetText(), "-18.2");
    edit.SetReadOnly(true);
    Type("7");
    TypeKey(NKey::Delete);
    EXPECT_EQ(edit.GetText(), "-18.2");
}

TEST_F(NEditTest, SelectsWithTheMouse) {
    auto& edit = AddEdit(u"Für über-cool");
    Show();
    Press(edit, PlaceOf(1));
    MoveMouse(edit, PlaceOf(3));
    Release();
    EXPECT_EQ(edit.GetSelection().first, 1);
    EXPECT_EQ(edit.GetSelection().count, 2);
    Type("or");
    EXPECT_EQ(edit.GetText(), u"For über-cool");

    Click(edit, PlaceOf(5));
    screen.Press();
    Pump();
    MoveMouse(edit, PlaceOf(5) + NPoint{1, 0});
    Release();
    EXPECT_EQ(edit.GetSelection().first, 4);
    EXPECT_EQ(edit.GetSelection().count, 4);
    MoveMouse(edit, PlaceOf(9));
    EXPECT_EQ(edit.GetSelection().count, 4);

    Press(edit, PlaceOf(40));  // behind the text, with a trembling hand
    MoveMouse(edit, PlaceOf(39));
    Release();
    Type("!");
    EXPECT_EQ(edit.GetText(), u"For über-cool!");
}

TEST_F(NEditTest, MovesTextThroughTheClipboard) {
    auto& edit = AddEdit("Vocal, lead");
    auto& other = AddEdit("12345");
    other.SetPosition({0, 40});
    other.SetMaxLength(8);
    Show();
    NString error;
    windows.showError = [&](NControl&, const NString& message) { error = message; };
    edit.SetSelection(7, 11);
    edit.Paste();
    EXPECT_EQ(error, "The clipboard is empty.");
    edit.Cut();
    EXPECT_EQ(edit.GetText(), "Vocal, ");
    other.TakeFocus();
    TypeKey(NKey::End);
    TypeWith(NKey::Control, 'V');
    EXPECT_EQ(other.GetText(), "12345lea");

    NClipboard::SetText("a\r\nb");
    other.SetSelection(0, NString::toEnd);
    other.Paste();
    EXPECT_EQ(other.GetText(), "a  b");
    other.SetMultiline(true);
    other.SetSelection(0, NString::toEnd);
    other.Paste();
    EXPECT_EQ(other.GetText(), "a\r\nb");
}

TEST_F(NEditTest, KeepsAPasswordToItself) {
    auto& edit = AddEdit("secret");
    edit.mask = u'*';
    Show();
    NClipboard::SetText("other");
    edit.SetSelection(0, NString::toEnd);
    edit.Copy();
    EXPECT_EQ(NClipboard::GetText(), "other");
    NXMLItem state;
    edit.SaveState(state);
    EXPECT_EQ(state.FindAttribute("text"), nullptr);
    edit.Cut();
    EXPECT_EQ(edit.GetText(), "");
}

TEST_F(NEditTest, OffersWhatCanBeDone) {
    auto& edit = AddEdit("Vocal");
    Show();
    Click(edit, PlaceOf(1), NMouseButton::Right);
    NMenu& menu = dynamic_cast<NMenu&>(*window.GetOwnedWindows()[0]);
    const auto isEnabled = [&](int index) { return menu.GetItem(index).isEnabled; };
    EXPECT_FALSE(isEnabled(0));
    EXPECT_TRUE(isEnabled(1));
    EXPECT_FALSE(isEnabled(2));
    for (int step = 0; step < 3; ++step) TypeKey(NKey::Down);
    TypeKey(NKey::Enter);
    EXPECT_EQ(edit.GetText(), "");
    EXPECT_EQ(changes.count, 1);
}

TEST_F(NEditTest, StepsOverWholeCharacters) {
    auto& edit = AddEdit(u"a\U0001F600b");
    Show();
    TypeKey(NKey::Right);
    TypeKey(NKey::Right);
    EXPECT_EQ(edit.GetCursorPos(), 3);
    TypeKey(NKey::Left);
    EXPECT_EQ(edit.GetCursorPos(), 1);
    TypeKey(NKey::Delete);
    EXPECT_EQ(edit.GetText(), "ab");
}

TEST_F(NEditTest, EnterConfirmsADialogUnlessTheEditWantsIt) {
    auto& edit = AddEdit("");
    const NOkCancelButtons buttons(window);
    Show();
    edit.TakeFocus();
    Counter entered;
    edit.OnEnter.Connect<&Counter::Add>(&entered);
    TypeKey(NKey::Enter);
    EXPECT_EQ(entered.count, 1);
    EXPECT_TRUE(window.IsWindowVisible());
    edit.OnEnter.DisconnectTarget(entered);
    TypeKey(NKey::Enter);
    EXPECT_FALSE(window.IsWindowVisible());
}

TEST_F(NEditTest, ShowsACaretWhileItHasTheFocus) {
    auto& edit = AddEdit("");
    NWindow other(nullptr, "other", "");
    other.savesStateFile = false;
    Show();
    const auto showsCaret = [&] {
        const NColor ground = edit.GetPicture().GetPixels()[edit.GetSize().width * 5 + 5];
        return edit.GetPicture().GetPixels()[edit.GetSize().width * 5 + 2] != ground;
    };
    EXPECT_TRUE(showsCaret());
    Wait(200);
    EXPECT_FALSE(showsCaret());
    Wait(200);
    EXPECT_TRUE(showsCaret());
    window.closesOnDeactivation = false;
    other.Show();
    Wait(200);
    EXPECT_FALSE(showsCaret());
    Wait(200);
    EXPECT_FALSE(showsCaret());
}

TEST_F(NEditTest, KeepsTheCaretInView) {
    auto& edit = AddEdit("0123456789abcdefghij", 10);
    Show();
    TypeKey(NKey::End);
    Click(edit, PlaceOf(0));
    EXPECT_EQ(edit.GetCursorPos(), 10);
    TypeKey(NKey::Home);
    Click(edit, PlaceOf(3));
    EXPECT_EQ(edit.GetCursorPos(), 3);
}

TEST_F(NEditTest, BreaksLinesBetweenWords) {
    struct Case {
        const char* text;
        std::vector<int> lineStarts;
    };
    const Case cases[] = {
        {"hello world", {0, 6}}, {"12345678 9", {0, 9}}, {"12345678901", {0, 8}}, {"ab\n", {0, 3}}, {"", {0}},
        {"a  b", {0}},
    };
    auto& edit = AddEdit<NMultiLineEdit>("", 8, 4);
    Show();
    for (const auto& [text, lineStarts] : cases) {
        SCOPED_TRACE(text);
        edit.SetExactText(NString::Borrow(text));
        for (std::size_t row = 0; row < 4; ++row) {
            Click(edit, PlaceOf(0, static_cast<int>(row)));
            EXPECT_EQ(edit.GetCursorPos(), lineStarts[std::min(row, lineStarts.size() - 1)]);
        }
    }
}

TEST_F(NEditTest, MarksAllThatIsSelected) {
    auto& edit = AddEdit<NMultiLineEdit>("12345678901", 8, 4);
    Show();
    const auto isMarked = [&](int column, int row) {
        const auto [x, y] = PlaceOf(column, row);
        const auto pixels = edit.GetPicture().GetPixels();
        return pixels[edit.GetSize().width * y + x] != pixels[edit.GetSize().width * y + 1];
    };
    edit.SetSelection(0, NString::toEnd);
    Pump();
    EXPECT_TRUE(isMarked(7, 0));  // the last one before the cut
    EXPECT_TRUE(isMarked(2, 1));
    EXPECT_FALSE(isMarked(3, 1));
}

/** What an edit should hold, without any window. */
struct PlainText {
    std::u16string text = {};
    int caret = 0;
    int anchor = 0;

    int Length() const { return static_cast<int>(text.size()); }
    void Move(int place, bool extends) {
        caret = std::clamp(place, 0, Length());
        if (!extends) anchor = caret;
    }
    void Replace(std::u16string_view by) {
        const int first = std::min(anchor, caret);
        text.replace(first, std::abs(anchor - caret), by);
        Move(first + static_cast<int>(by.size()), false);
    }
    void DeleteBeside(int step) {
        if (caret == anchor) Move(caret + step, true);
        Replace(u"");
    }
    int LineStart(int place) const {
        while (place > 0 && text[place - 1] != u'\n') --place;
        return place;
    }
    int LineEnd(int place) const {
        while (place < Length() && text[place] != u'\n') ++place;
        return place;
    }
    int PlaceInOtherLine(int distance) const {
        int start = LineStart(caret);
        const int column = caret - start;
        for (; distance < 0 && start > 0; ++distance) start = LineStart(start - 1);
        for (; distance > 0 && LineEnd(start) < Length(); --distance) start = LineEnd(start) + 1;
        return std::min(start + column, LineEnd(start));
    }
};

class NEditRandomTest : public NEditTest, public ::testing::WithParamInterface<const char*> {};

TEST_P(NEditRandomTest, DoesWhatAPlainTextDoes) {
    auto& edit = AddEdit("", 9, 4);  // a scroll bar can take one of the rows
    edit.LoadFromXML(ParseDefinition(GetParam()));
    const bool isMultiline = edit.IsMultiline();
    const bool wraps = isMultiline && !edit.GetChildren()[1]->IsVisible();
    Show();
    PlainText plain;
    std::mt19937 random(7);
    const auto pick = [&](int count) { return static_cast<int>(random() % static_cast<unsigned>(count)); };
    const auto makeText = [&](int length) {
        std::u16string text;
        for (; length > 0; --length) text += isMultiline ? u"ab \n"[pick(4)] : u"ab \u00E4"[pick(4)];
        return text;
    };

    for (int step = 0; step < 4000; ++step) {
        const int operation = pick(19);
        SCOPED_TRACE(testing::Message() << "step " << step << ", operation " << operation);
        const bool extends = pick(2);
        const auto press = [&](int key, int modifiers = 0) {
            const auto held = static_cast<std::uint8_t>(extends ? modifiers | NInputState::Shift : modifiers);
            edit.DispatchEvent({.type = NSystemEvent::KeyDown, .inputState = held, .key = key});
        };
        const int first = std::min(plain.anchor, plain.caret);
        const int last = std::max(plain.anchor, plain.caret);
        const bool leaves = first < last && !extends;
        switch (operation) {
            case 0: {
                const std::u16string text = makeText(pick(60));
                edit.SetExactText(text.c_str());
                plain.text = text;
                plain.Move(plain.caret, false);
                break;
            }
            case 1: {
                NXMLItem state;
                const std::u16string text = makeText(pick(5));
                state.SetAttribute("text", text.c_str());
                edit.LoadState(state);
                plain.text = text;
                plain.Move(plain.caret, false);
                break;
            }
            case 2: {
                const int length = pick(30);
                edit.SetMaxLength(length);
                edit.SetMaxLength(NString::toEnd);
                if (length >= plain.Length()) break;
                plain.text.resize(length);
                plain.Move(plain.caret, false);
                break;
            }
            case 3: {
                const std::u16string text = makeText(1 + pick(9));
                NClipboard::SetText(text.c_str());
                edit.Paste();
                plain.Replace(text);
                break;
            }
            case 4:
                press(NKey::Backspace);
                plain.DeleteBeside(-1);
                break;
            case 5:
                press(NKey::Delete);
                plain.DeleteBeside(1);
                break;
            case 6:
                press(NKey::Left);
                plain.Move(leaves ? first : plain.caret - 1, extends);
                break;
            case 7:
                press(NKey::Right);
                plain.Move(leaves ? last : plain.caret + 1, extends);
                break;
            case 8:
                press('A', NInputState::Control);
                plain.Move(0, false);
                plain.Move(plain.Length(), true);
                break;
            case 9:
            case 10:
            case 11:
            case 12:
            case 13:
            case 14: {
                static constexpr int keys[] = {NKey::Home, NKey::End,    NKey::Up,
                                               NKey::Down, NKey::PageUp, NKey::PageDown};
                if (!isMultiline && operation > 10) break;
                press(keys[operation - 9]);
                if (wraps) {  // where lines end is for other tests
                    plain.anchor = extends ? plain.anchor : edit.GetCursorPos();
                    plain.caret = edit.GetCursorPos();
                    break;
                }
                const int targets[] = {plain.LineStart(plain.caret), plain.LineEnd(plain.caret),
                                       plain.PlaceInOtherLine(-1),   plain.PlaceInOtherLine(1),
                                       plain.PlaceInOtherLine(-3),   plain.PlaceInOtherLine(3)};
                plain.Move(targets[operation - 9], extends);
                break;
            }
            default:
                edit.DispatchEvent({.type = NSystemEvent::Character, .character = u'x'});
                plain.Replace(u"x");
        }
        Pump();
        ASSERT_EQ(edit.GetText(), plain.text.c_str());
        ASSERT_EQ(edit.GetCursorPos(), plain.caret);
        ASSERT_EQ(edit.GetSelection().first, std::min(plain.anchor, plain.caret));
        ASSERT_EQ(edit.GetSelection().count, std::abs(plain.anchor - plain.caret));
    }
}

INSTANTIATE_TEST_SUITE_P(, NEditRandomTest,
                         testing::Values("<edit/>", R"(<edit showchar="*"/>)",
                                         R"(<edit multiline="1" wraplines="0"/>)",
                                         R"(<edit multiline="1"/>)"));

TEST_F(NEditTest, ShortcutsCountWhenTheyWereTyped) {
    auto& edit = AddEdit("Threshold");
    Show();
    edit.TakeFocus();
    Pump();
    screen.PressKey(NKey::Control);
    screen.PressKey('A');
    screen.ReleaseKey('A');
    screen.ReleaseKey(NKey::Control);
    Pump();
    EXPECT_EQ(edit.GetSelection().count, 9);
}
