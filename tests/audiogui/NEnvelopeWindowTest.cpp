#include "audiogui/NEnvelopeWindow.h"
#include "core/NLock.h"
#include "gui/controls/NButton.h"
#include "gui/core/NControlPresets.h"
#include "platform/Desktop.h"
#include "tests/Texts.h"
#include "tests/gui/controls/ControlTest.h"

class NEnvelopeWindowTest : public ControlTest {
protected:
    NEnvelopeWindowTest() {
        windows.addPresetButtons = [this](NControl&, NControlPresets found) {
            presets = std::move(found);
            return nullptr;
        };
        envelope.AddBoundaryPoints(0, 1);
        Show();
        OpenEditor();
    }
    void OpenEditor() {
        editor.emplace(window, NString("envelope"), NString("Envelope"),
                       NEnvelopeWindow::Source{envelope, lock});
        editor->savesStateFile = false;
        editor->Show();
        Pump();
    }
    static NEnvelope MakeEnvelope(double minX, double maxX, double minY, double maxY) {
        NEnvelope made{.points = {}, .minX = minX, .maxX = maxX, .minY = minY, .maxY = maxY};
        made.AddBoundaryPoints(minY, maxY);
        return made;
    }

    /** In the middle, at 3/4 of the height. */
    NWindow& OpenMenu() {
        auto& graph = dynamic_cast<NGraphEditor&>(*editor->GetClientControl());
        const NPoint place = graph.GetMapping({{0, 0}, {1, 1}}).ToNearestPixel({0.5, 0.75});
        screen.Advance(1000);  // no double-click
        screen.MoveMouse(editor->GetPosition() + graph.GetWindowOrigin() + place);
        screen.Press(NMouseButton::Right);
        Pump();
        Release(NMouseButton::Right);
        return *editor->GetOwnedWindows()[0];
    }

    NEnvelope envelope;
    NLock lock;
    NControlPresets presets;
    std::optional<NEnvelopeWindow> editor;
};

TEST_F(NEnvelopeWindowTest, OffersPresetsOfItsRanges) {
    const NEnvelope kinds[] = {MakeEnvelope(0, 1, 0, 1), MakeEnvelope(-1, 1, 0, 1), MakeEnvelope(0, 1, -1, 1),
                               MakeEnvelope(0, 1.0 / 3, 0, 1)};
    for (const NEnvelope& stored : kinds) {
        envelope = stored;
        NXMLItem preset("preset");
        presets.store(preset);
        for (const NEnvelope& edited : kinds) {
            envelope = edited;
            EXPECT_EQ(presets.fits(preset), &edited == &stored);
        }
    }
}

TEST_F(NEnvelopeWindowTest, LoadsAndDrawsPresets) {
    envelope.points.insert(envelope.points.begin() + 1, {.x = 0.5, .y = 1});
    const NEnvelope stored = envelope;
    NXMLItem preset("preset");
    presets.store(preset);
    envelope.points.clear();

    NBitmap picture({48, 48});
    NDrawer drawer(picture, window.GetStyle());
    presets.draw(preset)->Draw(drawer, picture.GetRect());
    const NColor ground;
    EXPECT_NE(picture.GetRow(1)[40], ground);  // level on the right, at the top
    EXPECT_EQ(picture.GetRow(1)[10], ground);

    presets.load(preset);
    EXPECT_EQ(envelope, stored);
}

TEST_F(NEnvelopeWindowTest, OpensTheMenuOfWhatWasClicked) {
    const NWindow& menu = OpenMenu();
    EXPECT_EQ(menu.GetCaption(), "Properties of all points");

    Find<NButton>(menu, "Insert point").Press({});
    Pump();
    ASSERT_EQ(envelope.points.size(), 3);
    EXPECT_NEAR(envelope.points[1].x, 0.5, 0.01);
    EXPECT_NEAR(envelope.points[1].y, 0.75, 0.01);
}

TEST_F(NEnvelopeWindowTest, OnlyTheUserCancelsChanges) {
    const NEnvelope before = envelope;
    const auto change = [this] { envelope.points.insert(envelope.points.begin() + 1, {.x = 0.5, .y = 1}); };
    change();
    Desktop::Get().HostHidden(window.GetSystemWindow().Id());
    Pump();
    EXPECT_FALSE(editor->IsWindowVisible());
    EXPECT_EQ(envelope.points.size(), 3);

    envelope = before;
    OpenEditor();
    change();
    Desktop::Get().events.Add(editor->GetSystemWindow().Id(), NCloseEvent());
    Pump();
    EXPECT_FALSE(editor->IsWindowVisible());
    EXPECT_EQ(envelope, before);
}

/** As when the host closes its window. */
TEST_F(NEnvelopeWindowTest, MayGoWhileItsMenuIsOpen) {
    for (const bool hasSteps : {false, true}) {
        NWindow& menu = OpenMenu();
        if (hasSteps) Find<NButton>(menu, "Step sequencer").Press({});
        Pump();
        editor.reset();
        Pump();
        EXPECT_EQ(windows.GetWindows().Count(), 1);
        OpenEditor();
    }
}
