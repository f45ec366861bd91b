#include <gmock/gmock.h>

#include "core/NDateTime.h"
#include "net/NNoteSubmission.h"
#include "streams/NHexaStream.h"
#include "streams/NMD5Stream.h"
#include "streams/NMemoryStream.h"
#include "tests/Texts.h"
#include "tests/net/WebServer.h"

using testing::HasSubstr;

static std::string HashOf(const NString& subjectAndEmail) {
    const NString key = NString::FromInteger(3 * NDateTime::SystemTime().year);
    return "&hash=" + NToUTF8(NMD5Stream::HashText(key + subjectAndEmail));
}

TEST(NNoteSubmission, SendsANote) {
    WebServer server({"HTTP/1.0 200 OK\n\n"});
    NSubmitNote({server.Address(), 3}, {.subject = "NOTE", .text = "a & b + 50%", .email = "me@example.org"});
    EXPECT_TRUE(server.Stop().at(0).ends_with("\nemail=me@example.org&text=a %26 b %2B 50%25&subject=NOTE" +
                                              HashOf("NOTEme@example.org")));
}

TEST(NNoteSubmission, TellsWhyANoteIsNotTaken) {
    const NNote note = {.subject = {}, .text = "a", .email = {}};
    const NString unreachable =
        "The service cannot be reached. Please check your internet connection, or try again later.";
    const struct {
        std::string reply;
        NString problem;
    } cases[] = {{"HTTP/1.0 200 OK\n\nWrong key\n", "Wrong key"},
                 {"HTTP/1.0 404 Not Found\n\nNo such page", unreachable},
                 {"HTTP/1.0 200 OK\n\n<html><body>Room number:</body></html>", unreachable},
                 {"Who are you?", unreachable}};
    for (const auto& [reply, problem] : cases) {
        WebServer server({reply});
        EXPECT_EQ(MessageOf([&] { NSubmitNote({server.Address(), 3}, note); }), problem);
    }
    EXPECT_EQ(MessageOf([&] { NSubmitNote({"127.0.0.1:1", 3}, note); }), unreachable);
    EXPECT_EQ(MessageOf([&] {
                  NSubmitNote({"127.0.0.1:1", 3}, note, [] { throw NException("Cancelled"); });
              }),
              "Cancelled");
    EXPECT_EQ(MessageOf([] { NSubmitNote({"127.0.0.1:1", 3}, {}); }), "You have not written a note.");
}

TEST(NNoteSubmission, ProposesAPreset) {
    WebServer server({"HTTP/1.0 200 OK\n\n"});
    NXMLItem settings("anything");
    settings.SetAttribute("gain", 0.5);
    NSubmitPreset({server.Address(), 3}, "Plug", {.name = "Me", .email = {}, .website = {}, .notes = "Loud"},
                  settings);

    const std::string request = server.Stop().at(0);
    EXPECT_THAT(request,
                HasSubstr("\nemail=&text=TESTING PRESET\nName: Me\nNotes: Loud\n&subject=PLUG (PRESET)" +
                          HashOf("PLUG (PRESET)") + "&attachementname=Plugpresets20"));
    const std::string field = "&attachementhex=";
    const std::string hex = request.substr(request.find(field) + field.size());
    NMemoryStream text(NMemoryBlock::Lend(NBytesOf(hex)));
    NHexaStream bytes(text);
    NXMLItem document;
    document.LoadFromStream(bytes);
    EXPECT_TRUE(document.IsNamed("TESTINGPRESET"));
    EXPECT_EQ(document.GetRequiredSubItem("preset").GetAttribute("name"), "TEST Me");
    EXPECT_EQ(document.GetRequiredSubItem("preset").GetAttribute("gain"), "0.5");
    EXPECT_EQ(document.GetRequiredSubItem("AUTHOR").GetAttribute("Name"), "Me");
    EXPECT_EQ(document.GetRequiredSubItem("AUTHOR").text, "Loud");
}
