#include <gmock/gmock.h>

#include "presets/NPresetExchange.h"
#include "streams/NHexaStream.h"
#include "streams/NMemoryStream.h"
#include "tests/Texts.h"
#include "tests/net/WebServer.h"
#include "tests/presets/PresetOffer.h"
#include "tests/streams/TemporaryFolder.h"

using testing::ElementsAre;

static NXMLItem Parse(const std::string& markup) {
    NMemoryStream stream(NMemoryBlock::Lend(NBytesOf(markup)));
    NXMLItem item;
    item.LoadFromStream(stream);
    return item;
}

/** The presets that a request sends to the service. */
static NXMLItem SentWith(const std::string& request) {
    const std::string hex = request.substr(request.find("&data=") + 6);
    NMemoryStream text(NMemoryBlock::Lend(NBytesOf(hex)));
    NHexaStream bytes(text);
    NMemoryStream compressed;
    bytes.CopyTo(compressed);
    compressed.Seek(0);
    NXMLItem presets;
    presets.LoadCompressed(compressed);
    return presets;
}

/** A presets file, without the time of the last exchange. */
static NXMLItem ReadPresets(const NString& path) {
    NXMLItem presets;
    presets.LoadFromFile(path);
    EXPECT_TRUE(presets.FindAttribute("LastOnlineExchange"));
    presets.RemoveAttribute("LastOnlineExchange");
    return presets;
}

TEST(NPresetExchange, AddsNewPresetsAndSendsOwnOnes) {
    const TemporaryFolder folder;
    folder.Write("presets.xml",
                 R"(<presets ExchangeIndex="5"><preset name="Mine"/><preset name="My PRESET 2"/>
        <preset name="Old" ExchangeIndex="3"/><Directory Name="Drums"><preset name="Kick"/></Directory>
        <Directory Name="From Tom"><preset name="Imported" ExchangeIndex="0"/></Directory></presets>)");
    const std::string offer = PresetOffer(R"(<presets><preset name="MINE" ExchangeIndex="6"/>
        <preset name="Known" ExchangeIndex="4"/><preset name="New" ExchangeIndex="7"/>
        <Directory Name="drums"><preset name="Snare" ExchangeIndex="5"/></Directory>
        <Directory Name="Voice"><preset name="Choir" ExchangeIndex="5"/></Directory></presets>)");
    WebServer server({offer, "HTTP/1.0 200 OK\n\nok\n", offer});
    const NPresetExchange exchange{
        .page = server.Address(), .kind = "Plug", .file = folder.Path("presets.xml")};

    EXPECT_EQ(NRunOnlinePresetExchange(exchange), 3);
    const NXMLItem presets = Parse(R"(<presets ExchangeIndex="8"><preset name="Mine" ExchangeIndex="0"/>
        <preset name="My PRESET 2" ExchangeIndex="0"/><preset name="Old" ExchangeIndex="3"/>
        <Directory Name="Drums"><preset name="Kick" ExchangeIndex="0"/><preset name="Snare" ExchangeIndex="8"/>
        </Directory><Directory Name="From Tom"><preset name="Imported" ExchangeIndex="0"/></Directory>
        <preset name="New" ExchangeIndex="8"/>
        <Directory Name="Voice"><preset name="Choir" ExchangeIndex="8"/></Directory></presets>)");
    EXPECT_EQ(ReadPresets(exchange.file), presets);

    EXPECT_EQ(NRunOnlinePresetExchange(exchange), 0);
    EXPECT_EQ(ReadPresets(exchange.file), presets);

    const std::vector<std::string> requests = server.Stop();
    ASSERT_EQ(requests.size(), 3);
    EXPECT_TRUE(requests[0].ends_with("\nid=Plug&cmd=receive"));
    EXPECT_EQ(SentWith(requests[1]), Parse(R"(<presets ExchangeIndex="5"><preset name="Mine"/>
        <Directory Name="Drums"><preset name="Kick"/></Directory></presets>)"));
}

TEST(NPresetExchange, StartsWithoutAFile) {
    const TemporaryFolder folder;
    WebServer server({PresetOffer(R"(<presets><preset name="New" ExchangeIndex="0"/></presets>)")});
    const NString file = folder.Path("presets.xml");
    EXPECT_EQ(NRunOnlinePresetExchange({.page = server.Address(), .kind = "Plug", .file = file}), 1);
    EXPECT_EQ(ReadPresets(file),
              Parse(R"(<presets ExchangeIndex="1"><preset name="New" ExchangeIndex="1"/></presets>)"));
}

TEST(NPresetExchange, LeavesPresetsAsTheyAreWhenItFails) {
    const std::string own = R"(<presets><preset name="Mine"/></presets>)";
    const std::string offer = PresetOffer(R"(<presets><preset name="New" ExchangeIndex="1"/></presets>)");
    const struct {
        std::string presets;
        std::vector<std::string> replies;
        NString problem;
    } cases[] = {
        {own, {"HTTP/1.0 500 Error\n\nSorry"}, "Could not access the preset exchange server."},
        {own, {"HTTP/1.0 200 OK\n\n789C"}, "Could not access the preset exchange server."},
        {own, {offer, "HTTP/1.0 200 OK\n\n"}, "Could not access the preset exchange server."},
        {own, {PresetOffer(R"(<presets><preset ExchangeIndex="1"/></presets>)")}, "(nothing was thrown)"},
    };
    for (const auto& [presets, replies, problem] : cases) {
        const TemporaryFolder folder;
        folder.Write("presets.xml", presets);
        WebServer server(replies);
        const NPresetExchange exchange{
            .page = server.Address(), .kind = "", .file = folder.Path("presets.xml")};
        EXPECT_EQ(MessageOf([&] { NRunOnlinePresetExchange(exchange); }), problem);
        NXMLItem left;
        left.LoadFromFile(exchange.file);
        left.RemoveAttribute("LastOnlineExchange");
        EXPECT_EQ(left, Parse(presets));
    }
}

TEST(NPresetExchange, LeavesADamagedFileAsItIs) {
    const TemporaryFolder folder;
    const std::string damaged = R"(<presets><preset name="Mine"/><pres)";
    folder.Write("presets.xml", damaged);
    WebServer server({PresetOffer("<presets a=\"1\"/>")});
    EXPECT_THROW(
        NRunOnlinePresetExchange({.page = server.Address(), .kind = "", .file = folder.Path("presets.xml")}),
        NException);
    EXPECT_EQ(folder.Read("presets.xml"), damaged);
    EXPECT_TRUE(server.Stop().empty());
}
