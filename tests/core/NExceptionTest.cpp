#include <gtest/gtest.h>
#include <new>

#include "core/NTranslate.h"
#include "tests/Texts.h"

TEST(NGuard, TurnsEveryExceptionIntoTheFailureValue) {
    EXPECT_EQ(NGuard(-1, [] { return 3; }), 3);
    EXPECT_EQ(NGuard(-1, []() -> int { throw NException("No panel."); }), -1);
    EXPECT_EQ(NGuard(-1, []() -> int { throw std::bad_alloc(); }), -1);
    NGuard([] { throw 7; });
}

TEST(NTranslate, AsksTheInstalledTranslator) {
    struct German : NTranslator {
        NString Translate(const NString& text, const NString&) override {
            return text == "Yes" ? "Ja" : text;
        }
    } german;
    NInstallTranslator(&german);
    EXPECT_EQ(NTranslate("Yes"), "Ja");
    EXPECT_EQ(NTranslate("No"), "No");
    NInstallTranslator(nullptr);
    EXPECT_EQ(NTranslate("Yes"), "Yes");
}
