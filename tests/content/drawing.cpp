#include "Packer.h"
#include "Steps.h"
#include "data/Json.h"
#include "display/ImageFiles.h"
#include "display/text/BitmapFont.h"
#include "support/TestScreen.h"
#include "support/game/TestGame.h"

using display::Pixel;

namespace {

// A temporary folder of content.
struct Drawings {
    Drawings()
    {
        write("art/palette.svg",
            "<svg><linearGradient id='red' xlink:title='Red'><stop stop-color='#FF0000'/></linearGradient></svg>");
    }

    void write(const std::string& path, const std::string& text) { pack::writeFile(home.path + "/content/" + path, text); }
    std::vector<std::string> pack()
    {
        const pack::Step steps[] = {pack::sheets, pack::atlases};
        return pack::pack(home.path + "/content", home.path + "/made", steps).errors;
    }
    Bytes made(const std::string& path) const { return pack::readFile(home.path + "/made/" + path); }

    TestHome home;
};

std::string sheet(const std::string& content)
{
    return "<svg xmlns='http://www.w3.org/2000/svg' width='20' height='10'>" + content + "</svg>";
}

}

TEST(Sheets, AreCutIntoTheirFramesAtTwiceTheirSize)
{
    Drawings drawings;
    drawings.write("art/Common/Common.signs.svg", sheet(R"svg(
        <rect data-frame="Stop" x="0" y="0" width="8" height="6" data-centre="2,1,4,4" fill="none"/><rect width="8" height="6" fill="url(#red)"/>
        <g><rect data-frame="Go" x="10" y="0" width="4" height="4" data-guide="0xCF8600" fill="none"/></g><rect x="10" width="4" height="4" fill="#00F"/>)svg"));
    drawings.write("art/Common/Other.svg", sheet("<rect data-frame='Go' width='2' height='2' fill='none'/>"));
    ASSERT_EQ(drawings.pack(), std::vector<std::string>());

    const Value atlas = json::read(drawings.made("app/assets/images2/Common.json").text());
    EXPECT_EQ(atlas["scale"], 2);
    const display::Bitmap page = display::readImage(drawings.made("app/assets/images2/Common.webp"));
    std::map<std::string, Value> regions;
    for (const Value& region : atlas["SubTexture"].items())
        regions[region["name"].toText()] = region;
    ASSERT_EQ(regions.size(), 3u);
    const Value &stop = regions["Common/Stop"], &go = regions["Common/Go"];
    EXPECT_EQ(stop["width"], 16);
    EXPECT_EQ(stop["height"], 12);
    EXPECT_EQ(stop["scale9"], "4,2,8,8");
    EXPECT_EQ(go["color"], "0xCF8600");
    const int x = int(stop["x"].toNumber()), y = int(stop["y"].toNumber());
    for (auto [left, top] : {std::pair(0, 0), {15, 11}, {-1, -1}, {16, 12}}) // the picture's edge is repeated around it
        EXPECT_EQ(page.pixel(x + left, y + top), Pixel::of(0xFF0000)) << left << " " << top;
    EXPECT_EQ(page.pixel(int(go["x"].toNumber()), int(go["y"].toNumber())), Pixel::of(0x0000FF));
}

TEST(Sheets, SayWhichFrameIsWrong)
{
    const std::pair<std::string, std::string> cases[] = {
        {"<rect data-frame='A' width='30' height='4'/>", "the frame \"A\" reaches beyond the sheet"},
        {"<rect data-frame='A' x='0.3' width='4' height='4'/>", "the frame \"A\" lies between the pixels"},
        {"<rect data-frame='A' width='4'/>", "the frame \"A\" is empty"},
        {"<rect data-frame='A' width='4' height='4' data-centre='1,1,2'/>", "the centre of \"A\" is four numbers, not \"1,1,2\""},
        {"<rect width='4' height='4'/>", "a sheet without a frame"},
        {"<rect data-frame='A' width='4' height='4'/><rect data-frame='A' width='4' height='4'/>",
            "two pictures are called \"B/A\""},
        {"\n<rect data-frame='A'", "art/Common/B.svg: Error parsing start element tag in line 2"},
    };
    for (const auto& [content, complaint] : cases) {
        Drawings drawings;
        drawings.write("art/Common/B.svg", sheet(content));
        const std::vector<std::string> errors = drawings.pack();
        ASSERT_EQ(errors.size(), 1u) << complaint;
        EXPECT_NE(errors[0].find(complaint), std::string::npos) << errors[0];
    }
}

TEST(Letters, StandWhereTheirDescriptionSays)
{
    TestScreen screen;
    for (const std::string name : {"Lantern", "Meter"}) {
        const std::string place = packedContent() + "/app/assets/images2/Fonts/" + name;
        auto page = display::Texture::fromBitmap(display::readImage(pack::readFile(place + ".webp")));
        auto font = make<display::BitmapFont>(page, pack::readFile(place + ".fnt").text());
        for (char32_t letter : std::u32string_view(U"0123456789.,+-:/% ")) {
            const display::BitmapGlyph* glyph = font->glyph(letter);
            ASSERT_TRUE(glyph) << name << " has no " << char(letter);
            EXPECT_GT(glyph->xAdvance, 0);
            EXPECT_EQ(bool(glyph->texture), letter != U' ');
            if (glyph->texture) { // letters must fit into the line, except for their shadow
                EXPECT_LE(glyph->yOffset + glyph->texture->height(), font->lineHeight() + font->size() * 0.2) << char(letter);
            }
        }
    }
}
