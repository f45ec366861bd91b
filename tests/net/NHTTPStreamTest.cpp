#include <gmock/gmock.h>

#include "core/NBackgroundTask.h"
#include "core/NThread.h"
#include "net/NHTTPStream.h"
#include "tests/Texts.h"
#include "tests/net/WebServer.h"

using testing::ElementsAre;

TEST(NHTTPStream, GetsAPage) {
    WebServer server({"HTTP/1.0 200 Very well\r\nB: 2\r\ncontent-LENGTH: 14\r\na: 1\r\n\r\nline\nmore text"});
    NHTTPStream page;
    page.ConnectGet(server.Page("/a b"), {{"cmd", "check"}, {"product", "A&B"}});
    EXPECT_TRUE(page.Open());
    EXPECT_EQ(page.Status(), 200);
    EXPECT_EQ(page.Reason(), "Very well");
    EXPECT_EQ(page.GetSize(), 14);
    EXPECT_EQ(page.GetHeader("A"), "1");
    EXPECT_EQ(page.LoadLine(), "line");
    EXPECT_EQ(page.ReadAllText(), "more text");
    const std::string host = "127.0.0.1:" + std::to_string(server.Page().port);
    EXPECT_THAT(server.Stop(), ElementsAre("GET /a%20b?cmd=check&product=A%26B HTTP/1.0\r\nHost: " + host +
                                           "\r\nConnection: Close\r\n\r\n"));
}

TEST(NHTTPStream, PostsAFormAgainWhereItIsSentTo) {
    WebServer other({"HTTP/1.0 200 OK\n\ndone"});
    WebServer server({"HTTP/1.0 301 Moved\nLocation: c.php\n\n",
                      "HTTP/1.0 302 Moved\nLocation: /d.php?back=http://a/\n\n",
                      "HTTP/1.0 302 Moved\nLocation: " + NToUTF8(other.Address("/e.php")) + "\n\n"});
    NHTTPStream page;
    page.ConnectPost(server.Page("/a/b.php"), {{"text", u"a & b + 50% = \u00FC"}, {"x", ""}});
    EXPECT_TRUE(page.Open(3));
    EXPECT_EQ(page.ReadAllText(), "done");

    std::vector<std::string> requests = server.Stop();
    requests.push_back(other.Stop().at(0));
    const std::string paths[] = {"/a/b.php", "/a/c.php", "/d.php?back=http://a/", "/e.php"};
    for (std::size_t i = 0; i < std::size(paths); ++i) {
        EXPECT_TRUE(requests.at(i).starts_with("POST " + paths[i] + " HTTP/1.0\r\n"));
        EXPECT_TRUE(requests.at(i).ends_with("\r\n\r\ntext=a %26 b %2B 50%25 = \u00FC&x="));
    }
}

TEST(NHTTPStream, TellsWhatIsWrongWithAReply) {
    const struct {
        std::string reply;
        NString problem;
    } cases[] = {
        {"", "Invalid HTTP reply header."},
        {WebServer::silence, "The server has not answered in time."},
        {"HTTP/1.0\n\n", "Invalid HTTP reply header line."},
        {"HTTP/1.0 200 OK\nA: 1\n", "NHTTPStream reading HTTP reply header."},
        {"HTTP/1.0 200 OK\nA: " + std::string(100'000, 'x'), "NHTTPStream reading HTTP reply header."},
        {"HTTP/1.0 200 OK\nA\n\n", "NHTTPStream invalid HTTP reply header line."},
        {"HTTP/1.0 302 Found\n\n", "Requested HTTP header not found."}};
    for (const auto& [reply, problem] : cases) {
        WebServer server({reply});
        NHTTPStream page;
        page.wait.limit = std::chrono::seconds(reply == WebServer::silence ? 1 : 30);
        page.ConnectGet(server.Page());
        EXPECT_EQ(MessageOf([&] { page.Open(); }), problem);
    }
}

TEST(NHTTPStream, EndsWithTheBody) {
    const std::string header = "HTTP/1.0 200 OK\nContent-Length: ";
    const struct {
        std::string reply;
        NString end;
    } cases[] = {{header + "4\n\nbody and more", "body"},
                 {header + "0\n\nmore", ""},
                 {header + "-1\n\nmore", ""},
                 {header + "5\n\nbody", "The reply of the server has ended too early."},
                 {header + "40\n\n", "The reply of the server has ended too early."},
                 {WebServer::trickle, "The server has not answered in time."}};
    for (const auto& [reply, end] : cases) {
        WebServer server({reply});
        NHTTPStream page;
        page.wait.limit = std::chrono::seconds(reply == WebServer::trickle ? 1 : 30);
        page.ConnectGet(server.Page());
        NString read;
        const NString problem = MessageOf([&] {
            page.Open();
            read = page.ReadAllText();
        });
        EXPECT_EQ(read.IsEmpty() && !end.IsEmpty() ? problem : read, end);
    }
}

TEST(NHTTPStream, TellsWhenTheServerRefuses) {
    WebServer server({"HTTP/1.0 500 Internal Server Error\n\n", "HTTP/1.0 302 Found\n\n"});
    for (const int status : {500, 302}) {
        NHTTPStream page;
        page.ConnectGet(server.Page());
        EXPECT_FALSE(page.Open(0));
        EXPECT_EQ(page.Status(), status);
    }
}

TEST(NHTTPStream, TellsWhenThereIsNoServer) {
    NHTTPStream page;
    EXPECT_EQ(MessageOf([&] { page.ConnectGet({"no.such.host.invalid"}); }),
              "Could not resolve network name \"no.such.host.invalid\".");
    EXPECT_EQ(MessageOf([&] {
                  page.ConnectGet({"127.0.0.1", "/", 1});
              }),
              "Could not connect to a TCP server (host 127.0.0.1, port 1, code -1).");
    EXPECT_EQ(MessageOf([] { NHTTPStream().LoadLine(); }),
              "The network socket stream has not been initialized.");
    EXPECT_EQ(MessageOf([] { NHTTPStream().Open(); }), "Could not write to the socket stream.");

    int ends[2];
    ASSERT_EQ(socketpair(AF_UNIX, SOCK_STREAM, 0, ends), 0);
    close(ends[1]);
    EXPECT_EQ(MessageOf([&] { NSocketStream(ends[0]).WriteLine("Hello"); }),
              "The target disconnected before all data were sent.");
}

TEST(NHTTPStream, KeepsNobodyWaitingForASilentServer) {
    const auto start = std::chrono::steady_clock::now();
    for (const char* const reply : {WebServer::silence, WebServer::trickle}) {
        WebServer server({reply});
        const NBackgroundTask task([page = server.Page()](const NBackgroundTask::Progress& progress) {
            NHTTPStream stream;
            stream.wait.onWait = progress.check;
            stream.ConnectGet(page);
            progress.setStep(1);
            stream.Open();
            stream.ReadAllText();
        });
        while (task.GetStep() == 0) NSleep(1);
        NThread::StopAll();  // as when the last instance goes
        EXPECT_TRUE(task.HasEnded());
    }
    EXPECT_LT(std::chrono::steady_clock::now() - start, NServerWait().limit);
}
