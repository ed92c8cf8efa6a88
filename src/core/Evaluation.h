#pragma once
#include "base/Value.h"
#include <vector>

namespace validator {

// A name in an expression, parsed once.
struct Name {
    explicit Name(std::string_view written);

    std::string written; // "{title.x}"
    std::string plain; // "title.x"
    std::vector<std::string> parts; // "title", "x"
    bool isBraced, isQuoted;
};

// Gives the names in expressions their values.
class IEvalLookup {
public:
    virtual ~IEvalLookup() = default;
    virtual Value lookup(const Name&) = 0;
    // The object whose described operations expressions may call. Null: only the mathematical functions.
    virtual Object* callable() { return nullptr; }
};

// Evaluates texts for animations, reel scripts and timelines.
class IEvaluator {
public:
    virtual ~IEvaluator() = default;
    virtual Value evaluate(const Value&) = 0; // texts that are expressions or keys of a layout give their value, others stay
    virtual Value setVariable(std::string_view name, const Value&) = 0;
    virtual Value getVariables() const = 0; // a map
};

}
