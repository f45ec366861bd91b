#pragma once

#include <gtest/gtest.h>

#include "gui/core/NWindow.h"
#include "gui/core/NWindows.h"
#include "gui/definitions/NXmlLoader.h"
#include "platform/HostView.h"
#include "platform/MemoryScreen.h"
#include "tests/gui/TestStyle.h"
#include "tests/streams/TemporaryFolder.h"

/**
 * A GUI without a display, in the look of TestStyle. Pump does what happens while a host waits.
 *
 *     NWindow window(nullptr, "main", "Main");
 *     window.Show();
 *     screen.Click({40, 20});
 *     Pump();
 */
class GuiTest : public ::testing::Test {
protected:
    TemporaryFolder folder;
    MemoryScreen& screen = MemoryScreen::Use();
    NWindows windows{std::make_unique<TestStyle>(), folder.Path()};
    GuiTest() { NXmlLoader::Install(windows); }
};
