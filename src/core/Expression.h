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

// A parsed expression of a layout, such as "(title.width + 10) * 2", that can be evaluated any number of times. Supports + - * /
// % ^, comparisons, ! && ||, brackets, calls and texts in quotation marks. Blanks are ignored, also in these texts, and both
// sides of && and || are always evaluated.
class Expression {
public:
    // Expressions may call the operations of this class, and the mathematical functions.
    explicit Expression(std::string_view text, const Class* callable = nullptr);
    ~Expression();
    Expression(Expression&&) noexcept;

    Value eval(IEvalLookup&) const; // throws ExpressionError if the expression makes no sense, as the constructor does

private:
    struct Step;
    class Parser;
    explicit Expression(std::vector<Step>);

    std::vector<Step> _steps; // in postfix order
};

// Evaluates an expression once. The names in it are the keys of a map or the members of an object; their values may be
// expressions themselves.
struct ExpressionEvaluator {
    static Value eval(std::string_view text, IEvalLookup&);
    static Value eval(std::string_view text, const Value& context = {});
};

}
