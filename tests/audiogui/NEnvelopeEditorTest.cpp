#include "audiogui/NEnvelopeEditor.h"
#include "tests/gui/controls/ControlTest.h"

class NEnvelopeEditorTest : public ControlTest {
protected:
    NEnvelopeEditorTest() {
        editor.SetSize({300, 200});
        Show();
    }
    void DoubleClick() {
        const NRect area = editor.GetArea();
        Click(editor, area.TopLeft() + NPoint{area.Width() / 2, area.Height() / 2});
        screen.Press();
        Pump();
        Release();
    }

    NEnvelope first, second;
    NLock lock;
    NEnvelopeEditor& editor = window.Add<NEnvelopeEditor>("editor");
};

TEST_F(NEnvelopeEditorTest, EditsTheEnvelopeThatItWasGivenLast) {
    EXPECT_FALSE(editor.IsEnabledRecursive());
    DoubleClick();
    editor.SetSource({first, lock});
    EXPECT_TRUE(editor.IsEnabledRecursive());
    DoubleClick();
    editor.SetSource({second, lock});
    DoubleClick();
    EXPECT_EQ(second.points.size(), 1u);
    editor.ClearSource();
    EXPECT_FALSE(editor.IsEnabledRecursive());
    DoubleClick();
    EXPECT_EQ(first.points.size(), 1u);
    EXPECT_EQ(second.points.size(), 1u);
}
