#include "core/NThread.h"
#include "platform/NShowMessageBox.h"
#include "tests/platform/InvisibleServer.h"

TEST(NShowMessageBoxTest, ShowsAWindowUntilAClick) {
    const InvisibleServer server;
    Host host;
    const auto countWindows = [&] {
        const auto cookie = xcb_query_tree(host.connection, host.connection.Root());
        const XcbAnswer<xcb_query_tree_reply_t> tree(xcb_query_tree_reply(host.connection, cookie, nullptr));
        return tree->children_len;
    };
    const int before = countWindows();
    NShowMessageBox("Something is missing.\n\n/usr/share");
    EXPECT_EQ(countWindows(), before + 1);
    host.Click(500, 400);
    for (int i = 0; i < 6000 && countWindows() > before; ++i) NSleep(10);
    EXPECT_EQ(countWindows(), before);
}
