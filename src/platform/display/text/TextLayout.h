#pragma once
#include "base/Numbers.h"
#include "display/text/StyledText.h"

namespace display {

// How a text is broken into lines.
struct Flow {
    double width = unset; // of the box, in points; unset: as wide as the longest line
    bool wordWrap = false;
    TextAlign align = TextAlign::Left;
    double leading = 0; // additional distance between lines
    double indent = 0; // of a paragraph's first line
    double leftMargin = 0, rightMargin = 0;

    bool operator==(const Flow& other) const
    {
        auto all = [](const Flow& flow) {
            double box = isSet(flow.width) ? flow.width : -1;
            return std::tuple(box, flow.wordWrap, flow.align, flow.leading, flow.indent, flow.leftMargin, flow.rightMargin);
        };
        return all(*this) == all(other);
    }
};

// A text set in lines. shape() is slow, but its result fits every size and width. Nothing here depends on the screen.
class TextLayout {
public:
    struct Glyph {
        uint32_t id, run;
        float x, y; // of the pen on the base line, in points
    };
    struct Run { // successive clusters with the same face and style
        const Face* face;
        uint32_t style;
        uint8_t level; // odd: from right to left
    };
    struct Line {
        size_t begin, end; // of its clusters
        double left, width, top, ascent, height;
        double hanging; // width of the blanks at the end of a wrapped line; not part of `width`
        double stretch; // the additional width of each blank in a justified line
        uint8_t level; // of the paragraph
        bool isWrapped; // the paragraph goes on in the next line
        double baseline() const { return top + ascent; }
    };
    struct Underline {
        double left, width, middle, thickness;
        Color color;
    };

    // Call shape() after a change. If only sizes, colours or underlines have changed, flow() is enough.
    StyledText text;
    void shape(Fonts&);
    void flow(const Flow&);

    double width() const { return _width; } // of the longest line with its margins
    double height() const { return _height; }
    std::span<const Line> lines() const { return _lines; }
    std::span<const Glyph> glyphs() const { return _glyphs; }
    std::span<const Run> runs() const { return _runs; }
    std::vector<Underline> underlines() const;
    // The width without wrapping, if all characters had this size; unset: as they are.
    double widthAt(const Flow&, double size) const;

    // Positions count characters as a reader sees them.
    size_t characters() const;
    Rect caret(size_t place) const;
    size_t placeAt(Point) const;
    std::vector<Rect> boxes(size_t begin, size_t end) const; // around the characters between two positions

private:
    // A unit that can't be separated: a letter with its marks, a ligature or a blank. Stored in the order of the text.
    struct Cluster {
        enum Kind : uint8_t { Letter, Blank, LineEnd };
        uint32_t at; // its first byte
        uint32_t glyph; // its first glyph
        uint32_t run;
        int32_t advance; // in units of the font
        Kind kind;
        bool mayBreakBefore;
    };
    struct ShapedGlyph {
        uint32_t id;
        int32_t x, y; // from the left end of the cluster, in units of the font
    };
    struct Paragraph {
        size_t begin, end; // clusters; `end` is the line end
        uint8_t level;
    };
    class Shaper;

    double widthOf(const Cluster&) const;
    void findBreaks();
    void breakParagraph(const Paragraph&, const Flow&);
    void addLine(const Paragraph&, size_t begin, size_t end, bool isWrapped, double indent);
    void align(Line&, const Flow&, double box) const;
    template <class Each> void walk(const Line&, Each) const; // calls each(cluster, left, width) in the order on the screen
    const std::vector<uint32_t>& places() const;
    std::pair<size_t, size_t> placesOf(size_t cluster) const;

    std::vector<const Face*> _faces; // of each style
    std::vector<Run> _runs;
    std::vector<Cluster> _clusters; // and one more behind the last
    std::vector<ShapedGlyph> _shaped;
    std::vector<Paragraph> _paragraphs;
    mutable std::vector<uint32_t> _places; // where the characters begin; found when needed
    bool _hasBreaks = false;
    bool _hasRightToLeft = false;

    std::vector<Line> _lines;
    std::vector<Glyph> _glyphs;
    double _width = 0, _height = 0;
};

}
