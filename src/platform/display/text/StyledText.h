#pragma once
#include "base/Geometry.h"
#include "display/text/Fonts.h"
#include "reflect/Names.h"
#include <optional>
#include <vector>

namespace display {

enum class TextAlign : uint8_t { Left, Center, Right, Justify };

// The look of a range of characters.
struct TextStyle {
    FontStyle font;
    double size = 12;
    Color color;
    bool underline = false;
    bool kerning = true;
    double letterSpacing = 0;
    bool operator==(const TextStyle&) const = default;
};

// A text with its styles: UTF-8 without control characters except tabs, with "\n" between lines.
struct StyledText {
    struct Span {
        size_t begin; // its first byte; it reaches to the next one
        size_t style;
    };
    struct Alignment {
        size_t begin;
        std::optional<TextAlign> align; // empty: the format's alignment
    };

    std::string text;
    std::vector<TextStyle> styles; // at least one
    std::vector<Span> spans; // the first begins at 0
    std::vector<Alignment> alignments; // each applies to the paragraphs from its beginning on
};

inline constexpr size_t longestText = 65536; // characters; the rest is cut
inline constexpr double smallestLetters = 1, largestLetters = 4096; // points
inline constexpr int deepestMarkup = 32; // tags that are nested deeper have no effect

// The text without broken UTF-8 and without control characters except tabs and line ends, cut to longestText.
std::string showable(std::string_view);
// For players' texts: nothing is read as markup.
void setPlain(StyledText&, std::string_view text, const TextStyle&);
// Reads <font color size face>, <b>, <i>, <u>, <br>, <p align>, <a> and the five entities of XML. Other tags are removed, but
// their content stays. Other "<" and "&" are ordinary characters.
void setMarkup(StyledText&, std::string_view markup, const TextStyle&);

}

template <> inline constexpr auto Names<display::TextAlign> = texts("left", "center", "right", "justify");
