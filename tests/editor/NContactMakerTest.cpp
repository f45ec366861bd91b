#include "core/NThread.h"
#include "editor/NContactMaker.h"
#include "gui/controls/NEdit.h"
#include "tests/gui/dialogs/DialogTest.h"
#include "tests/net/WebServer.h"
#include "tests/plugin/TestHost.h"

class NContactMakerTest : public DialogTest {
protected:
    void Open(const WebServer& server) {
        Start([&] { NContactSupport(window, {server.Address(), 3}); });
    }
};

TEST_F(NContactMakerTest, KeepsANoteUntilItIsTaken) {
    WebServer server({"HTTP/1.0 200 OK\n\nThe mailbox is full.", "HTTP/1.0 200 OK\n\n"});
    Open(server);
    Find<NEdit>(GetDialog(), "email").SetExactText("me@example.org");
    Find<NEdit>(GetDialog(), "text").SetExactText("Well done");
    ClickOn("okbutton");
    EXPECT_EQ(AwaitMessage(), "The mailbox is full.");
    TypeKey(NKey::Enter);
    EXPECT_EQ(Find<NEdit>(GetDialog(), "text").GetText(), "Well done");
    ClickOn("okbutton");
    EXPECT_EQ(AwaitMessage(), "Your note has been sent.");
    TypeKey(NKey::Enter);
    EXPECT_FALSE(IsRunning());
    EXPECT_NE(server.Stop().at(1).find("\nemail=me@example.org&text=Well done&subject=NBREVANE (PROG)&hash="),
              std::string::npos);
}

TEST_F(NContactMakerTest, ProposesAPresetUntilItIsTaken) {
    const TestHost host;
    WebServer server({"HTTP/1.0 200 OK\n\nWe have enough of them.", "HTTP/1.0 200 OK\n\n"});
    Start([&] { NSendPreset(window, *host.plugin, {server.Address(), 3}); });
    Find<NEdit>(GetDialog(), "name").SetExactText("Me");
    ClickOn("okbutton");
    EXPECT_EQ(AwaitMessage(), "We have enough of them.");
    TypeKey(NKey::Enter);
    EXPECT_EQ(Find<NEdit>(GetDialog(), "name").GetText(), "Me");
    ClickOn("okbutton");
    EXPECT_EQ(AwaitMessage(), "Your preset has been submitted.");
    TypeKey(NKey::Enter);
    EXPECT_FALSE(IsRunning());
    EXPECT_NE(server.Stop().at(1).find("text=TESTING PRESET\nName: Me\n&subject=TEST (PRESET)&hash="),
              std::string::npos);
}

TEST_F(NContactMakerTest, CanBeCancelledWhileTheServerIsSilent) {
    WebServer server({WebServer::silence});
    Open(server);
    Find<NEdit>(GetDialog(), "text").SetExactText("Hello");
    ClickOn("okbutton");
    EXPECT_TRUE(IsRunning());
    ClickOn("cancel");
    TypeKey(NKey::Tab);
    TypeKey(NKey::Enter);
    EXPECT_EQ(AwaitMessage(), "Processing has been cancelled.");
    TypeKey(NKey::Enter);
    TypeKey(NKey::Escape);
    EXPECT_FALSE(IsRunning());
}
