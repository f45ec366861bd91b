#include <gtest/gtest.h>

#include "net/NURL.h"
#include "tests/Texts.h"

TEST(NURL, TakesAddressesApart) {
    const struct {
        NString address, host, path;
        int port;
    } cases[] = {{"http://example.org:8080/x/y?z=1", "example.org", "/x/y?z=1", 8080},
                 {"example.org", "example.org", "/", 80},
                 {"example.org/a:1", "example.org", "/a:1", 80},
                 {"example.org/?back=http://a/", "example.org", "/?back=http://a/", 80},
                 {"host:0", "host", "/", 80},
                 {"host:abc", "host", "/", 80},
                 {"host:-1", "host", "/", 65535},
                 {"", "", "/", 80}};
    for (const auto& [address, host, path, port] : cases) {
        const NURL url = NParseURL(address);
        EXPECT_EQ(url.host, host);
        EXPECT_EQ(url.path, path);
        EXPECT_EQ(url.port, port);
    }
}

TEST(NURL, EncodesValuesAndPaths) {
    EXPECT_EQ(NURLEncode(u"Gr\u00FC\u00DFe 1/2-_"), "Gr%FC%DFe%201%2F2%2D%5F");
    EXPECT_EQ(NURLEncodePath(u"/a b/\u00FC?d=1&e\n"), "/a%20b/%FC?d=1&e%0A");
}
