#pragma once
#include "base/Geometry.h"
#include "display/text/Fonts.h"
#include "reflect/Names.h"
#include <optional>
#include <vector>

namespace display {

enum class TextAlign : uint8_t { Left, Center, Right, Justify };

// How some characters look.
struct TextStyle {
    FontStyle font;
    double size = 12;
    Color color;
    bool underline = false;
    bool kerning = true;
    double letterSpacing = 0;
    bool operator==(const TextStyle&) const = default;
};

// A text as it is shown: UTF-8 without control characters, lines ended by "\n".
struct StyledText {
    struct Span {
        size_t begin; // its first byte; it reaches to the next one
        size_t style;
    };
    struct Alignment {
        size_t begin;
        std::optional<TextAlign> align; // none: the format's again
    };

    std::string text;
    std::vector<TextStyle> styles; // at least one
    std::vector<Span> spans; // the first begins at 0
    std::vector<Alignment> alignments; // of the paragraphs that begin here and after
};

inline constexpr size_t longestText = 65536; // characters; the rest is cut
inline constexpr double smallestLetters = 1, largestLetters = 4096; // points
inline constexpr int deepestMarkup = 32; // tags further inside change nothing

// What can be shown of a text.
std::string showable(std::string_view);
// Players' texts: every character stands for itself.
void setPlain(StyledText&, std::string_view text, const TextStyle&);
// <font color size face>, <b>, <i>, <u>, <br>, <p align>, <a> and the five entities of XML. Other tags vanish, their content
// stays. A sign that begins neither tag nor entity stands for itself.
void setMarkup(StyledText&, std::string_view markup, const TextStyle&);

}

template <> inline constexpr auto Names<display::TextAlign> = texts("left", "center", "right", "justify");
