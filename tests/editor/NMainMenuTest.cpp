#include "editor/NMainMenu.h"
#include "tests/gui/dialogs/DialogTest.h"
#include "tests/net/WebServer.h"
#include "tests/plugin/TestHost.h"

class NMainMenuTest : public DialogTest {};

TEST_F(NMainMenuTest, FindsNewerVersions) {
    constexpr struct {
        const char* reply;
        const char* message;
    } cases[] = {
        {"ok\n7.10\n", "No updates have been found."},
        {"Unknown product\n7.11\n", "No updates have been found."},
        {"OK\n7.11\n", "The newer version 7.11 is available. Would you like to go to the download page?"},
        {"OK\n", "Could not connect to the Tarvik server. Please check your internet connection."},
        {"\n<html>Room number:</html>\n",
         "Could not connect to the Tarvik server. Please check your internet connection."},
    };
    const TestHost host;
    for (const auto& [reply, message] : cases) {
        WebServer server({std::string("HTTP/1.0 200 OK\n\n") + reply});
        NMainMenu menu(window, *host.plugin, {"7.10", server.Address(""), {}});
        Start([&] { menu.Show(); });
        TypeKey(NKey::End);
        for (int row = 0; row < 4; ++row) TypeKey(NKey::Up);
        TypeKey(NKey::Enter);
        EXPECT_EQ(AwaitMessage(), message);
        TypeKey(NKey::Enter);
        EXPECT_FALSE(IsRunning());
        EXPECT_TRUE(server.Stop().at(0).starts_with("GET /updatecheck.php?cmd=check&product=Test"));
    }
}
