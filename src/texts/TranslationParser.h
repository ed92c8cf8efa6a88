#pragma once
#include "base/Numbers.h"
#include "base/Shared.h"
#include "base/Value.h"
#include <variant>
#include <vector>

namespace util::i18n {

struct LiteralTranslationSegment {
    std::string part;
};

// "{0}", "{0,number,#.##}": inserts an argument, formatted by type and subtype.
struct SubstitutionSegment {
    size_t paramIndex;
    std::string type, subtype;
};

struct ChoicePart;

// "{0,choice,0#no chips|1#one chip|2<{0} chips}": the text depends on the argument.
struct ChoiceTranslationSegment {
    size_t paramIndex;
    std::string pattern;
    std::vector<ChoicePart> parts;
};

using TranslationSegment = std::variant<LiteralTranslationSegment, SubstitutionSegment, ChoiceTranslationSegment>;
using TranslationSegments = std::vector<TranslationSegment>;

// Applies to numbers from `from` up to, but not including, `to`; without `to` only to `from` itself.
struct ChoicePart {
    double from = unset, to = unset;
    TranslationSegments segments;
    bool applies(double number) const { return isSet(to) ? from <= number && number < to : number == from; }
};

// Parses the texts of the bundles. Two single quotes are an apostrophe; text between single quotes is taken literally.
struct TranslationParser {
    static TranslationSegments parse(std::string_view pattern);
};

std::string process(const TranslationSegments&, std::span<const Value> arguments);

// A parsed text, shared by all translations that show it.
struct TranslationPattern : Counted {
    explicit TranslationPattern(std::string_view text)
        : segments(TranslationParser::parse(text))
    {
    }
    const TranslationSegments segments;
};

}
