#include <gtest/gtest.h>
#include <new>

#include "core/NTranslationTable.h"
#include "tests/Texts.h"

TEST(NGuard, TurnsEveryExceptionIntoTheFailureValue) {
    EXPECT_EQ(NGuard(-1, [] { return 3; }), 3);
    EXPECT_EQ(NGuard(-1, []() -> int { throw NException("No panel."); }), -1);
    EXPECT_EQ(NGuard(-1, []() -> int { throw std::bad_alloc(); }), -1);
    NGuard([] { throw 7; });
}

TEST(NTranslate, AsksTheInstalledTranslator) {
    auto german = std::make_unique<NTranslationTable>();
    german->Add("Yes", "Ja");
    german->Add("Right", "Rechts", "side");
    NInstallTranslator(std::move(german));
    EXPECT_EQ(NTranslate("yes"), "Ja");
    EXPECT_EQ(NTranslate("No"), "No");
    EXPECT_EQ(NTranslate("Right", "side"), "Rechts");
    EXPECT_EQ(NTranslate("Right"), "Right");
    NInstallTranslator(nullptr);
    EXPECT_EQ(NTranslate("Yes"), "Yes");
}
