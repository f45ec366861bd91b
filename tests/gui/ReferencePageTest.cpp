#include <random>

#include "gui/controls/NStatic.h"
#include "streams/NEncoding.h"
#include "tests/gui/GuiTest.h"
#include "tests/gui/ReferencePage.h"
#include "xml/NXMLItem.h"

/** The rows begin after the names of the poses: a title, and a control for each pose. */
class ReferencePageTest : public GuiTest {
protected:
    template <class Visitor> void ForEachRow(Visitor visit) {
        const auto& cells = page->GetChildren();
        for (int first = poseCount; first < cells.Count(); first += 1 + poseCount) {
            const NString title = dynamic_cast<NStatic&>(*cells[first]).GetText();
            SCOPED_TRACE(NToUTF8(title));
            visit(*cells[first + 1], *cells[first + poseCount]);
        }
    }

    static constexpr int poseCount = 5;
    const std::unique_ptr<NWindow> page = MakeReferencePage();
};

TEST_F(ReferencePageTest, DisabledControlsLookDisabled) {
    page->Show();
    Pump();
    ForEachRow([](const NControl& normal, const NControl& disabled) {
        if (normal.GetControlType() == NControlType::Empty) return;  // only what is inside is painted
        ASSERT_EQ(normal.GetSize(), disabled.GetSize());
        EXPECT_FALSE(std::ranges::equal(normal.GetPicture().GetPixels(), disabled.GetPicture().GetPixels()));
    });
}

static int Count(const NString& text, const NString& part) {
    int count = 0;
    for (int place = text.Find(part); place >= 0; place = text.Find(part, place + 1)) ++count;
    return count;
}

TEST_F(ReferencePageTest, DescriptionsCloseTheirTags) {
    int describedCount = 0;
    ForEachRow([&](NControl& control, NControl&) {
        NXMLItem description;
        control.SaveHelpInfo(description);
        describedCount += !description.GetAttribute("control").IsEmpty();
        for (const NXMLItem& item : description.SubItems("controlitem")) {
            EXPECT_EQ(Count(item.text, "<control>"), Count(item.text, "</control>"));
        }
    });
    EXPECT_GE(describedCount, 9);
}

TEST_F(ReferencePageTest, SurvivesAnyInput) {
    page->closesOnDeactivation = false;
    page->Show();
    std::minstd_rand random;
    const auto below = [&random](int limit) {
        return static_cast<int>(random() % static_cast<unsigned>(limit));
    };
    static constexpr int keys[] = {NKey::Enter, NKey::Tab,     NKey::Up,  NKey::Down,  NKey::Left,
                                   NKey::Right, NKey::Home,    NKey::End, NKey::Space, NKey::Backspace,
                                   NKey::Shift, NKey::Control, NKey::Alt, NKey::PageUp};
    static constexpr int buttons[] = {NMouseButton::Left, NMouseButton::Left, NMouseButton::Middle,
                                      NMouseButton::Right};
    for (int i = 0; i < 3000; ++i) {
        const int key = keys[below(std::size(keys))];
        const int button = buttons[below(std::size(buttons))];
        switch (below(8)) {
            case 0:
                screen.Press(button);
                break;
            case 1:
                screen.Release(button);
                break;
            case 2:
                screen.PressKey(key);
                break;
            case 3:
                screen.ReleaseKey(key);
                break;
            case 4:
                screen.TurnWheel(below(7) - 3);
                break;
            case 5:
                screen.Advance(below(300));
                break;
            default:
                screen.MoveMouse({page->GetPosition().x + below(page->GetSize().width),
                                  page->GetPosition().y + below(page->GetSize().height)});
        }
        Pump();
    }
    EXPECT_TRUE(page->IsWindowVisible());
}
