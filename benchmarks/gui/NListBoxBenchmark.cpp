#include "benchmarks/Comparison.h"
#include "gui/core/NWindow.h"
#include "gui/core/NWindows.h"
#include "gui/lists/NListBox.h"
#include "platform/HostView.h"
#include "platform/MemoryScreen.h"
#include "tests/gui/TestStyle.h"

namespace {

constexpr int rowCount = 100'000;

/** What a list cannot do without, as a limit: its rows. */
NList<std::unique_ptr<NRowItem>> MakeRows() {
    NList<std::unique_ptr<NRowItem>> rows;
    for (int i = 0; i < rowCount; ++i) rows.Add(std::make_unique<NRowItem>(NString::FromInteger(i)));
    return rows;
}

const BenchmarkGroup lists([] {
    MemoryScreen::Use();
    NWindows gui(std::make_unique<TestStyle>(), "/nowhere");
    NWindow window(nullptr, "window", "");
    window.savesStateFile = false;
    NListBox& list = window.Add<NListBox>("list");
    list.showsItemChecks = list.hasMultipleSelection = true;
    list.SetItemHeight(0);
    list.SetSize({400, 600});
    window.Show();

    Compare(
        "list filled at once", rowCount, "its rows", [&] { list.SetItems(MakeRows()); }, MakeRows);

    NXMLItem state;
    list.SelectAll(true);
    list.SaveState(state);
    Compare(
        "list restored", rowCount, "its rows", [&] { list.LoadState(state); }, MakeRows);
    Compare(
        "list scrolled and painted", rowCount, "its rows",
        [&] {
            list.SetFirstVisible(rowCount - 1 - list.GetFirstVisible());
            Pump();
        },
        MakeRows);
});

}  // namespace
