#pragma once
#include "base/Error.h"
#include "core/Evaluation.h"

class Class;
class Operation;

namespace validator {

class ExpressionError : public Error {
public:
    using Error::Error;
};

struct Operator;

// An expression of a layout, ready to be calculated any number of times: "(title.width + 10) * 2". There are + - * / % ^,
// comparisons, ! && ||, brackets and calls; the texts that it compares stand in quotation marks. Blanks mean nothing, and both
// sides of && and || are always calculated.
class Expression {
public:
    // It may call the operations of this class, and the mathematical functions.
    explicit Expression(std::string_view text, const Class* callable = nullptr);
    ~Expression();
    Expression(Expression&&) noexcept;

    Value eval(IEvalLookup&) const; // ExpressionError for what makes no sense

private:
    struct Step;
    class Parser;
    explicit Expression(std::vector<Step>);

    std::vector<Step> _steps; // operands first
};

// Calculates texts once. The names of the context are the keys of a map, or the members of an object; their values may be
// expressions themselves.
struct ExpressionEvaluator {
    static Value eval(std::string_view text, IEvalLookup&);
    static Value eval(std::string_view text, const Value& context = {});
};

}
