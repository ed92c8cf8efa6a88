#pragma once
#include "base/Value.h"
#include <vector>

namespace validator {

// A name as an expression wrote it, taken apart once.
struct Name {
    explicit Name(std::string_view written);

    std::string written; // "{title.x}"
    std::string plain; // "title.x"
    std::vector<std::string> parts; // "title", "x"
    bool isBraced, isQuoted;
};

// What answers the names in expressions.
class IEvalLookup {
public:
    virtual ~IEvalLookup() = default;
    virtual Value lookup(const Name&) = 0;
    // Whose described operations expressions may call; none: only the mathematical functions.
    virtual Object* callable() { return nullptr; }
};

// What animations, reel scripts and timelines ask for the values of their texts.
class IEvaluator {
public:
    virtual ~IEvaluator() = default;
    virtual Value evaluate(const Value&) = 0; // a text in one of the forms of layouts gives what it stands for
    virtual Value setVariable(std::string_view name, const Value&) = 0;
    virtual Value getVariables() const = 0; // a map
};

}
