#include "base/Error.h"
#include "data/Hash.h"
#include "data/Xml.h"
#include "data/Zip.h"
#include <gtest/gtest.h>

namespace {

Bytes bytesOf(std::string text)
{
    return Bytes(std::move(text));
}

}

TEST(Zip, InflatesWhatItDeflatedUpToALimit)
{
    for (size_t size : {0, 1, 5000, 300000}) {
        std::string content;
        while (content.size() < size)
            content += std::to_string(content.size() * 7919);
        content.resize(size);
        Bytes packed = zip::deflate(bytesOf(content));
        EXPECT_EQ(zip::inflate(packed).text(), content);
        EXPECT_EQ(zip::inflate(packed, size).text(), content);
        if (size > 0) {
            EXPECT_THROW(zip::inflate(packed, size - 1), DataError);
            EXPECT_THROW(zip::inflate(packed.slice(0, packed.size() - 5)), DataError) << size;
        }
    }
    EXPECT_THROW(zip::inflate(zip::deflate(bytesOf(std::string(30 << 20, '\0'))), 1 << 20), DataError);
    EXPECT_THROW(zip::inflate(bytesOf("no stream at all")), DataError);
    EXPECT_THROW(zip::inflate(Bytes()), DataError);
}

TEST(Hash, GivesTheKnownSums)
{
    EXPECT_EQ(hash::md5("abc"), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(hash::md5(Bytes()), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(hash::crc32("123456789"), 0xCBF43926u);
    EXPECT_EQ(hash::crc32("56789", hash::crc32("1234")), 0xCBF43926u);
    EXPECT_EQ(hash::checkSum("123456789 and more", 9), 0xCBF43926u);
    EXPECT_EQ(hash::checkSum("\u0131\u0232"), hash::crc32("12")) << "only the low byte of each unit counts";
}

TEST(Hash, Base64GoesBothWays)
{
    const std::pair<const char*, const char*> cases[]
        = {{"", ""}, {"a", "YQ=="}, {"ab", "YWI="}, {"abc", "YWJj"}, {"\xFF\xFE", "//4="}};
    for (const auto& [content, text] : cases) {
        EXPECT_EQ(hash::base64(bytesOf(content)), text);
        EXPECT_EQ(hash::unbase64(text).text(), content);
    }
    for (const char* broken : {"YQ", "Y?==", "====", "YQ==YQ=="})
        EXPECT_THROW(hash::unbase64(broken), DataError) << broken;
}

TEST(Xml, ReadsAFontDescription)
{
    xml::Element font = xml::read(R"(<?xml version="1.0"?>
        <!DOCTYPE font [<!ENTITY evil "boom">]>
        <font scale="0.5"><info face="A &amp; B" size="-32"/>
        <chars count="2"><char id="65" x="1.5"/><char id="66"/></chars><note>plain<![CDATA[ <text>]]></note>&evil;</font>)");
    EXPECT_EQ(font.name(), "font");
    EXPECT_EQ(font.child("info")->attribute("face"), "A & B");
    EXPECT_EQ(font.child("info")->number("size"), -32);
    EXPECT_EQ(font.child("chars")->children().size(), 2u);
    EXPECT_EQ(font.child("chars")->children()[1].number("x", 7), 7);
    EXPECT_EQ(font.child("note")->text(), "plain <text>");
    EXPECT_EQ(font.child("missing"), nullptr);
    EXPECT_EQ(font.text(), "&evil;") << "entities of its own stay as they are written";

    std::string deep;
    for (int i = 0; i < 300; ++i)
        deep += "<a>";
    std::string closed = deep;
    for (int i = 0; i < 300; ++i)
        closed += "</a>";
    for (const std::string& broken : {std::string(), std::string("no xml"), std::string("<a><b></a>"), deep, closed})
        EXPECT_THROW(xml::read(broken), DataError) << broken.substr(0, 20);
}
