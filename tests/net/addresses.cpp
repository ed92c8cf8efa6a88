#include "net/Address.h"
#include <gtest/gtest.h>

using namespace net;

TEST(Addresses, OnlyOnesOfTheWebAreAdmitted)
{
    AddressBook book;
    const struct {
        std::string given, text, host, target;
    } cases[] = {
        {"https://game.example", "https://game.example/", "game.example", "/"},
        {"HTTPS://Game.Example:443/A?b=C&d=%20#top", "https://Game.Example:443/A?b=C&d=%20", "game.example", "/A?b=C&d=%20"},
        {"https://game.example:8443/a", "https://game.example:8443/a", "game.example:8443", "/a"},
        {"https://game.example?x=1", "https://game.example/?x=1", "game.example", "/?x=1"},
        {"https://game.example/two words/ä", "https://game.example/two%20words/%C3%A4", "game.example", "/two%20words/%C3%A4"},
        {"https://game.example/a/../b/./c", "https://game.example/b/c", "game.example", "/b/c"},
        {"https://[::1]/x", "https://[::1]/x", "[::1]", "/x"},
    };
    for (const auto& one : cases) {
        auto address = book.admit(one.given);
        ASSERT_TRUE(address) << one.given;
        EXPECT_EQ(address->text, one.text);
        EXPECT_EQ(address->host, one.host);
        EXPECT_EQ(address->target, one.target);
        EXPECT_EQ(book.wire(*address), one.text);
    }

    const std::string refused[]
        = {"", " ", "game.example", "/a", "http://game.example/", "ftp://game.example/", "file:///etc/passwd",
            "javascript:alert(1)", "https:", "https://", "https://me@game.example/", "https://me:word@game.example/",
            "https://game.example\\@other.example/", "https://game.example/a\r\nX: 1", std::string("https://game.example/\0", 22),
            "https://game.example:99999/", "https://game .example/", "https://game.example/" + std::string(8200, 'x')};
    for (const std::string& one : refused)
        EXPECT_FALSE(book.admit(one)) << one.substr(0, 60) << " became " << book.admit(one)->text.substr(0, 60);
}

TEST(Addresses, TheSandboxGetsThemAll)
{
    AddressBook book;
    book.useSandbox(4000);
    const std::pair<const char*, const char*> cases[] = {
        {"https://assets1.game.example/images/a.webp?hash=1", "http://127.0.0.1:4000/assets1.game.example/images/a.webp?hash=1"},
        {"https://elsewhere.example:99", "http://127.0.0.1:4000/elsewhere.example:99/"},
        // A path can't leave its host's folder.
        {"https://game.example/../../x", "http://127.0.0.1:4000/game.example/x"},
    };
    for (auto [given, wire] : cases)
        EXPECT_EQ(book.wire(*book.admit(given)), wire);
}
