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

// "{0}", "{0,number,#.##}": an argument in the form that its type and subtype ask for.
struct SubstitutionSegment {
    size_t paramIndex;
    std::string type, subtype;
};

struct ChoicePart;

// "{0,choice,0#no chips|1#one chip|2<{0} chips}": what is said depends on the argument.
struct ChoiceTranslationSegment {
    size_t paramIndex;
    std::string pattern;
    std::vector<ChoicePart> parts;
};

using TranslationSegment = std::variant<LiteralTranslationSegment, SubstitutionSegment, ChoiceTranslationSegment>;
using TranslationSegments = std::vector<TranslationSegment>;

// For numbers from the one up to below the other; without an end, for exactly the one.
struct ChoicePart {
    double from = unset, to = unset;
    TranslationSegments segments;
    bool applies(double number) const { return isSet(to) ? from <= number && number < to : number == from; }
};

// Reads the texts of the bundles. Two quotes show one, and between single quotes nothing is special.
struct TranslationParser {
    static TranslationSegments parse(std::string_view pattern);
};

std::string process(const TranslationSegments&, std::span<const Value> arguments);

// A text that was read once, for all who show it.
struct TranslationPattern : Counted {
    explicit TranslationPattern(std::string_view text)
        : segments(TranslationParser::parse(text))
    {
    }
    const TranslationSegments segments;
};

}
