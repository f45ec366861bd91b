#include <gmock/gmock.h>

#include "plugin/NPluginHost.h"
#include "tests/Texts.h"
#include "tests/plugin/TestEffect.h"

static TestEffect& EffectOf(const NPluginHost& host) { return static_cast<TestEffect&>(host.Effect()); }

TEST(NPluginHost, KeepsAnEffectAndPassesOnItsRequests) {
    std::vector<std::pair<NHostRequest, std::int64_t>> requests;
    {
        const NPluginHost host(TestEffect::Interface, [&](NHostRequest request, std::int64_t argument) {
            requests.emplace_back(request, argument);
            return 7;
        });
        EXPECT_EQ(TestEffect::instanceCount, 1);
        EXPECT_EQ(EffectOf(host).AskHost(NHostRequest::ParameterChanged, 3), 7);
        EXPECT_EQ(host.CallEffect(NEffectOpcode(55)), -1);

        host.CallEffect(NEffectOpcode::ParameterChanged, -1);
        EXPECT_EQ(EffectOf(host).applyCount, 1);
    }
    EXPECT_EQ(TestEffect::instanceCount, 0);
    EXPECT_THAT(requests, testing::ElementsAre(std::pair(NHostRequest::ParameterChanged, 3)));
}

TEST(NPluginHost, SaysWhyThereIsNoEffect) {
    constexpr NEffectInterface noInstance = [](NPlugin*, NEffectOpcode, NHostCallParams&) {
        return std::int64_t{0};
    };
    constexpr NEffectInterface noDescription = [](NPlugin* effect, NEffectOpcode opcode,
                                                  NHostCallParams& arguments) {
        if (opcode == NEffectOpcode::GetDescription) return std::int64_t{0};
        return TestEffect::Interface(effect, opcode, arguments);
    };
    const std::pair<NEffectInterface, int> cases[] = {{nullptr, 4}, {noInstance, 5}, {noDescription, 6}};
    for (const auto& [interface, code] : cases) {
        try {
            const NPluginHost host(interface);
            ADD_FAILURE() << code;
        } catch (const NException& exception) {
            EXPECT_EQ(exception.Code(), code);
            EXPECT_EQ(exception.Message(), "Error creating the plugin.");
        }
    }
    EXPECT_EQ(TestEffect::instanceCount, 0);
}

TEST(NPlugin, HandsTheValuesOfOneGroupToAnother) {
    TestEffect effect;
    effect.parameters[TestEffect::Width1].Set(0.8);
    NXMLItem item;
    effect.StoreParameterGroup(TestEffect::Band, item);
    effect.LoadParameterGroup(TestEffect::Band2, item);
    EXPECT_EQ(effect.parameters[TestEffect::Width2].Get(), 0.8);
    effect.StoreParameterGroup(99, item);
}
