#include <gmock/gmock.h>

#include "core/NException.h"
#include "editor/NEditorModule.h"
#include "module/ModuleEntry.h"
#include "tests/streams/TemporaryFolder.h"

TEST(NEditorModuleTest, SaysOnceThatTheStylesAreMissing) {
    const TemporaryFolder home;
    setenv("XDG_DATA_HOME", (home / "").c_str(), 1);
    unsetenv("DISPLAY");
    const NModuleHold hold = NEnsureModule();
    NEditorModule module;
    testing::internal::CaptureStderr();
    EXPECT_THROW(module.CreateWindows(), NException);
    EXPECT_THAT(testing::internal::GetCapturedStderr(),
                testing::AllOf(testing::StartsWith("Could not load required resources."),
                               testing::HasSubstr("NTexturedStyles")));
    testing::internal::CaptureStderr();
    EXPECT_THROW(module.CreateWindows(), NException);
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "");
}
