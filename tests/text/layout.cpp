#include "base/Error.h"
#include "display/text/Face.h"
#include "display/text/TextLayout.h"
#include "support/Fonts.h"
#include "support/TestKernel.h"
#include <filesystem>
#include <fstream>

using namespace display;

namespace {

const std::string english = "The quick brown fox jumps over the lazy dog, again and again and again.";
const std::string arabic = "هذا نص عربي طويل يجب أن ينقسم إلى عدة أسطر حتى يتسع له الصندوق";
const std::string japanese = "日本語のテキストはここで折り返します。";

class TextLayouts : public testing::Test {
protected:
    void SetUp() override { addTestFonts(fonts); }

    TextLayout layout(
        std::string_view text, const Flow& flow = {}, TextStyle style = {.font = {"MyriadProCondensed"}, .size = 20})
    {
        TextLayout made;
        setPlain(made.text, text, style);
        made.shape(fonts);
        made.flow(flow);
        return made;
    }

    TestKernel kernel;
    Fonts& fonts = Fonts::current();
};

}

TEST_F(TextLayouts, GrowInProportionToTheirSize)
{
    for (const std::string& text : {english, arabic, japanese, std::string("AVAVA 1,234,567\ntwo lines")}) {
        TextLayout small = layout(text, {}, {.font = {"MyriadPro"}, .size = 7});
        TextLayout large = layout(text, {}, {.font = {"MyriadPro"}, .size = 70});
        EXPECT_NEAR(large.width(), 10 * small.width(), 1e-9) << text;
        EXPECT_NEAR(large.height(), 10 * small.height(), 1e-9) << text;
        EXPECT_NEAR(small.widthAt({}, 70), large.width(), 1e-9) << text;
    }
}

TEST_F(TextLayouts, WrapWhereLinesMayBreak)
{
    struct Case {
        std::string text;
        double width;
        size_t leastLines;
    };
    for (const Case& each : {Case{english, 150, 4}, {arabic, 150, 3}, {japanese, 150, 3},
             {"unbreakableunbreakableunbreakable", 80, 4}, {"a  b   c    d     e", 30, 2}, {"x\n\ny", 15, 3}}) {
        TextLayout lines = layout(each.text, {.width = each.width, .wordWrap = true});
        EXPECT_GE(lines.lines().size(), each.leastLines) << each.text;
        size_t next = 0;
        for (const TextLayout::Line& line : lines.lines()) {
            EXPECT_LE(line.width, each.width + 0.01) << each.text;
            EXPECT_GE(line.begin, next) << each.text;
            next = line.end;
        }
        // A text whose width is set to its measured width must not wrap.
        for (const double apart : {0., 4.}) {
            const TextStyle style{.font = {"MyriadProCondensed"}, .size = 20, .letterSpacing = apart};
            TextLayout free = layout(each.text, {}, style);
            TextLayout exact = layout(each.text, {.width = free.width(), .wordWrap = true}, style);
            EXPECT_EQ(exact.lines().size(), free.lines().size()) << each.text << apart;
        }
    }
    // Lines only break between words.
    TextLayout lines = layout(english, {.width = 150, .wordWrap = true});
    for (const TextLayout::Line& line : lines.lines())
        EXPECT_TRUE(line.end == english.size() || english[line.end - 1] == ' ') << line.end;
}

TEST_F(TextLayouts, StandWhereTheirAlignmentPutsThem)
{
    TextLayout free = layout("one line");
    double width = free.width(), rest = 300 - width;
    EXPECT_DOUBLE_EQ(layout("one line", {.width = 300}).lines()[0].left, 0);
    EXPECT_DOUBLE_EQ(layout("one line", {.width = 300, .align = TextAlign::Center}).lines()[0].left, rest / 2);
    EXPECT_DOUBLE_EQ(layout("one line", {.width = 300, .align = TextAlign::Right, .rightMargin = 10}).lines()[0].left, rest - 10);

    Flow flow{.width = 150, .wordWrap = true, .align = TextAlign::Justify, .leading = 5, .indent = 20, .leftMargin = 3};
    TextLayout justified = layout(english, flow);
    auto lines = justified.lines();
    for (size_t line = 0; line + 1 < lines.size(); ++line) {
        EXPECT_NEAR(lines[line].left + lines[line].width, 150, 1e-6) << line;
        EXPECT_NEAR(lines[line + 1].top - lines[line].top, lines[line].height + 5, 1e-9) << line;
    }
    EXPECT_EQ(lines[0].left, 23);
    EXPECT_EQ(lines[1].left, 3);
    EXPECT_LT(lines.back().width, 140);
}

TEST_F(TextLayouts, KnowWhereEachCharacterStands)
{
    for (const std::string& text :
        {english, arabic, japanese, std::string("first\nsecond\n"), std::string("e\u0301a\u0308 fi ffi"), std::string()})
        for (double width : {unset, 120.}) {
            TextLayout lines = layout(text, {.width = width, .wordWrap = true}, {.font = {"MinionPro"}, .size = 20});
            for (size_t place = 0; place <= lines.characters(); ++place) {
                Rect caret = lines.caret(place);
                EXPECT_EQ(lines.placeAt({caret.x, caret.y + caret.height / 2}), place) << text;
            }
        }
    EXPECT_EQ(layout("e\u0301a\u0308").characters(), 2u);
    EXPECT_EQ(layout("first\n").caret(6).x, 0);
    EXPECT_GT(layout("first\n").caret(6).y, 0);
    // The boxes of a selection: one for each line, between its carets.
    TextLayout wrapped = layout(english, {.width = 150, .wordWrap = true});
    std::vector<Rect> boxes = wrapped.boxes(4, 40);
    ASSERT_EQ(boxes.size(), 3u);
    EXPECT_NEAR(boxes[0].x, wrapped.caret(4).x, 1e-6);
    EXPECT_NEAR(boxes[2].right(), wrapped.caret(40).x, 1e-6);
    EXPECT_EQ(layout("one שלום two").boxes(2, 6).size(), 2u) << "two pieces where the direction changes between them";
    EXPECT_TRUE(layout("").boxes(0, 0).empty());

    TextLayout rightToLeft = layout("שלום");
    EXPECT_GT(rightToLeft.caret(0).x, rightToLeft.caret(4).x);
    // Invisible marks around a name keep their width of nothing when letters stand closer.
    const TextStyle narrow{.font = {"MyriadPro"}, .size = 16, .letterSpacing = -1};
    const TextLayout marked = layout("من \u2068Marlow\u2069!", {}, narrow), plain = layout("من Marlow!", {}, narrow);
    EXPECT_NEAR(marked.width(), plain.width(), 1e-9);
    EXPECT_NEAR(marked.widthAt({}, 16), plain.width(), 1e-9);
}

TEST_F(TextLayouts, ReadMarkup)
{
    struct Case {
        std::string markup, shown;
    };
    std::string deep;
    for (int level = 0; level < 5000; ++level)
        deep += "<b>";
    for (const Case& each : {
             Case{"plain", "plain"},
             {"<b>a</b> &lt;b&gt; &amp;amp; &quot;&apos;", "a <b> &amp; \"'"},
             {"5 < 6 & 7 > 3 &unknown; <", "5 < 6 & 7 > 3 &unknown; <"},
             {"a<br>b<br/>c", "a\nb\nc"},
             {"<p>one</p><p align='right'>two</p>three", "one\ntwo\nthree"},
             {"<textformat x='1'><li>kept</li></textformat><img src=\"x\"/>", "kept"},
             {"<font color=#ff0000>x", "x"},
             {"</b></p>x", "x"},
             {deep + "x", "x"},
             {"<a href=\"event:x\">link</a>", "link"},
         }) {
        StyledText text;
        setMarkup(text, each.markup, {});
        EXPECT_EQ(text.text, each.shown) << each.markup.substr(0, 80);
    }

    StyledText text;
    setMarkup(text, "a<font color='#FF8000' size='20' face='MyriadPro'>b<b>c</font>d</b>e", {.size = 10});
    auto styleOf = [&](size_t place) {
        size_t span = 0;
        while (span + 1 < text.spans.size() && text.spans[span + 1].begin <= place)
            ++span;
        return text.styles[text.spans[span].style];
    };
    EXPECT_EQ(text.text, "abcde");
    EXPECT_EQ(styleOf(0), TextStyle{.size = 10});
    EXPECT_EQ(styleOf(1), (TextStyle{.font = {"MyriadPro"}, .size = 20, .color = 0xFF8000}));
    EXPECT_EQ(styleOf(2), (TextStyle{.font = {"MyriadPro", true}, .size = 20, .color = 0xFF8000}));
    EXPECT_EQ(styleOf(3), (TextStyle{.font = {"_sans", true}, .size = 10}));
    EXPECT_EQ(styleOf(4), TextStyle{.size = 10});

    setPlain(text, "<b>&amp;\a\r\nx\xFF", {});
    EXPECT_EQ(text.text, "<b>&amp;\nx\uFFFD");
    setPlain(text, std::string(100000, 'x'), {});
    EXPECT_EQ(text.text.size(), longestText);
}

TEST_F(TextLayouts, FindAFaceForEveryName)
{
    const Face& sans = fonts.face({"_sans"});
    EXPECT_EQ(&fonts.face({"no such family"}), &sans);
    EXPECT_EQ(&fonts.face({"Neuton", true}), &fonts.face({"MinionPro", true}));
    fonts.alias("a", "b");
    fonts.alias("b", "a");
    EXPECT_EQ(&fonts.face({"a"}), &sans);

    // A missing bold or italic face is imitated; bold is wider.
    EXPECT_GT(fonts.face({"MyriadPro", false, true}).units(), 0);
    EXPECT_NE(&fonts.face({"MyriadPro", false, true}), &fonts.face({"MyriadPro"}));
    // Characters that a face lacks come from another one, without changing the line height.
    EXPECT_FALSE(fonts.face({"MyriadPro"}).has(U'س'));
    EXPECT_TRUE(fonts.faceFor(U'س', fonts.face({"MyriadPro"}), {"MyriadPro"}).has(U'س'));
    EXPECT_EQ(layout("abc").height(), layout("abc سلام 日本").height());

    auto broken = std::filesystem::temp_directory_path() / "casino-broken-font.ttf";
    std::ofstream(broken) << "this is no font at all, but a text of some length";
    EXPECT_THROW(fonts.addFace("broken", false, false, broken), DataError);
    EXPECT_THROW(fonts.addFace("broken", false, false, "/no/such/file.ttf"), DataError);
    EXPECT_FALSE(fonts.has("broken"));
    std::filesystem::remove(broken);
}
