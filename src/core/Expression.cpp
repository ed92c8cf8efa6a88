#include "core/Expression.h"
#include "base/KernelParts.h"
#include "base/Numbers.h"
#include "base/Random.h"
#include "base/Text.h"
#include "data/Limits.h"
#include "reflect/Class.h"
#include <optional>

namespace validator {

Name::Name(std::string_view name)
    : written(name)
    , isBraced(name.starts_with('{'))
    , isQuoted(name.starts_with('\'') || name.starts_with('"'))
{
    if (isBraced || isQuoted)
        name = name.size() < 2 ? std::string_view() : name.substr(1, name.size() - 2);
    plain = name;
    if (isQuoted)
        return;
    for (size_t dot; (dot = name.find('.')) != name.npos; name.remove_prefix(dot + 1))
        parts.emplace_back(name.substr(0, dot));
    parts.emplace_back(name);
}

// Operators of a lower rank are applied first. "^" has no rank: comparisons with it are always false, so everything up to the end
// of its brackets is its exponent. Layouts rely on that.
struct Operator {
    std::string_view name;
    size_t operands;
    double rank;
    Value (*apply)(const Value* operands);
};

using Numbers = std::span<const Value>;
struct Function {
    std::string_view name;
    double (*call)(Numbers);
};

namespace {

Value add(const Value* of)
{
    if (of[0].kind() == Value::Kind::Text || of[1].kind() == Value::Kind::Text)
        return of[0].toText() + of[1].toText();
    return of[0].toNumber() + of[1].toNumber();
}

// Negative, 0 or positive; unset if the values can't be compared.
double order(const Value* of)
{
    if (of[0].kind() == Value::Kind::Text && of[1].kind() == Value::Kind::Text) {
        auto order = compareUtf16(of[0].text(), of[1].text());
        return order < 0 ? -1 : order > 0;
    }
    const double first = of[0].toNumber(), second = of[1].toNumber();
    return first == second ? 0 : first - second; // the comparison also covers infinite values, whose difference is unset
}

Value refuse(const Value*)
{
    throw ExpressionError("Illegal Operator");
}

constexpr Operator operators[] = {
    {"<=", 2, 5, [](const Value* of) { return Value(order(of) <= 0); }},
    {">=", 2, 5, [](const Value* of) { return Value(order(of) >= 0); }},
    {"==", 2, 6, [](const Value* of) { return Value(of[0].looselyEquals(of[1])); }},
    {"!=", 2, 6, [](const Value* of) { return Value(!of[0].looselyEquals(of[1])); }},
    {"<>", 2, 6, [](const Value* of) { return Value(!of[0].looselyEquals(of[1])); }},
    {"&&", 2, 7, [](const Value* of) { return of[0].truth() ? of[1] : of[0]; }},
    {"||", 2, 8, [](const Value* of) { return of[0].truth() ? of[0] : of[1]; }},
    {"<", 2, 5, [](const Value* of) { return Value(order(of) < 0); }},
    {">", 2, 5, [](const Value* of) { return Value(order(of) > 0); }},
    {"!", 1, 2, [](const Value* of) { return Value(!of[0].truth()); }},
    {"+", 2, 4, &add},
    {"-", 2, 4, [](const Value* of) { return Value(of[0].toNumber() - of[1].toNumber()); }},
    {"*", 2, 3, [](const Value* of) { return Value(of[0].toNumber() * of[1].toNumber()); }},
    {"/", 2, 3, [](const Value* of) { return Value(of[0].toNumber() / of[1].toNumber()); }},
    {"%", 2, 3, [](const Value* of) { return Value(std::fmod(of[0].toNumber(), of[1].toNumber())); }},
    {"^", 2, unset, [](const Value* of) { return Value(std::pow(of[0].toNumber(), of[1].toNumber())); }},
};
constexpr Operator signs[] = {
    {"+1", 1, 2, [](const Value* of) { return of[0]; }},
    {"-1", 1, 2, [](const Value* of) { return Value(0 - of[0].toNumber()); }},
    {"*1", 2, unset, &refuse},
    {"/1", 2, unset, &refuse},
    {"%1", 2, unset, &refuse},
    {"^1", 2, unset, &refuse},
};
constexpr Operator openBracket{"(", 0, unset, nullptr};

const Operator* operatorAt(std::string_view rest)
{
    auto found = std::ranges::find_if(operators, [&](const Operator& each) { return rest.starts_with(each.name); });
    return found == std::end(operators) ? nullptr : found;
}

const Operator* signFor(const Operator& binary)
{
    auto found = std::ranges::find_if(signs, [&](const Operator& each) { return each.name.substr(0, 1) == binary.name; });
    return found == std::end(signs) ? &binary : found;
}

double numberAt(Numbers given, size_t place)
{
    return place < given.size() ? given[place].toNumber() : unset;
}
template <double function(double)> double one(Numbers given)
{
    return function(numberAt(given, 0));
}
template <double function(double, double)> double two(Numbers given)
{
    return function(numberAt(given, 0), numberAt(given, 1));
}
template <double constant> double is(Numbers)
{
    return constant;
}
double most(Numbers given)
{
    double result = -std::numeric_limits<double>::infinity();
    for (const Value& each : given) {
        const double number = each.toNumber();
        result = isSet(number) && isSet(result) ? std::max(result, number) : unset;
    }
    return result;
}
double least(Numbers given)
{
    double result = std::numeric_limits<double>::infinity();
    for (const Value& each : given) {
        const double number = each.toNumber();
        result = isSet(number) && isSet(result) ? std::min(result, number) : unset;
    }
    return result;
}

constexpr Function functions[] = {
    {"abs", &one<std::abs>},
    {"acos", &one<std::acos>},
    {"asin", &one<std::asin>},
    {"atan", &one<std::atan>},
    {"atan2", &two<std::atan2>},
    {"ceil", &one<std::ceil>},
    {"cos", &one<std::cos>},
    {"exp", &one<std::exp>},
    {"floor", &one<std::floor>},
    {"log", &one<std::log>},
    {"max", &most},
    {"min", &least},
    {"pow", &two<std::pow>},
    {"random", [](Numbers) { return KernelParts::current().random.uniform(); }},
    {"round", &one<roundHalfUp>},
    {"sin", &one<std::sin>},
    {"sqrt", &one<std::sqrt>},
    {"tan", &one<std::tan>},
};
constexpr Function constants[] = {
    {"E", &is<2.718281828459045>},
    {"LN10", &is<2.302585092994046>},
    {"LN2", &is<0.6931471805599453>},
    {"LOG10E", &is<0.4342944819032518>},
    {"LOG2E", &is<1.4426950408889634>},
    {"PI", &is<3.141592653589793>},
    {"SQRT1_2", &is<0.7071067811865476>},
    {"SQRT2", &is<1.4142135623730951>},
};

const Function* find(std::span<const Function> among, std::string_view name)
{
    auto found = std::ranges::find(among, name, &Function::name);
    return found == among.end() ? nullptr : &*found;
}

}

struct Expression::Step {
    enum Kind : uint8_t { Constant, Variable, Call, Apply } kind;
    Value value = {}; // for Constant
    std::optional<Name> name = {}; // for Variable
    const Operator* applied = nullptr; // for Apply; Call has a function or an operation of the context
    const Function* function = nullptr;
    const Operation* operation = nullptr;
    std::vector<Expression> arguments = {};
};

// Converts an expression to postfix order.
class Expression::Parser {
public:
    Parser(std::string_view text, const Class* callable, size_t depth)
        : _text(text)
        , _callable(callable)
        , _depth(depth)
    {
    }

    std::vector<Step> parse()
    {
        if (_depth > deepestNesting / 4)
            throw ExpressionError("The expression is nested too deeply");
        size_t begin = 0;
        for (size_t at = 0; at < _text.size();) {
            at = afterQuote(at);
            if (at == _text.size())
                break;
            const bool isBracket = _text[at] == '(' || _text[at] == ')';
            const Operator* found = isBracket ? nullptr : operatorAt(_text.substr(at));
            if (!isBracket && !found) {
                ++at;
                continue;
            }
            const std::string_view operand = _text.substr(begin, at - begin);
            if (_text[at] == '(' && call(operand, at)) {
                begin = at;
                continue;
            }
            addOperand(operand);
            if (isBracket)
                addBracket(_text[at] == '(');
            else
                addOperator(*found);
            at += isBracket ? 1 : found->name.size();
            begin = at;
        }
        addOperand(_text.substr(begin));
        while (!_waiting.empty())
            moveOperator();
        return std::move(_steps);
    }

private:
    // Returns the place after a quoted text, so that a "/" in a picture's name isn't read as an operator. A quotation mark
    // without a partner is an ordinary letter.
    size_t afterQuote(size_t at) const
    {
        constexpr std::string_view beforeOperands = "(,+-*/%^<>=!&|";
        const char quote = _text[at];
        if ((quote != '\'' && quote != '"') || (at > 0 && beforeOperands.find(_text[at - 1]) == beforeOperands.npos))
            return at;
        const size_t end = _text.find(quote, at + 1);
        return end == _text.npos ? at : end + 1;
    }

    void addOperand(std::string_view operand)
    {
        if (operand.empty())
            return;
        const double number = readNumber(operand);
        if (isSet(number))
            _steps.push_back({Step::Constant, number});
        else
            _steps.push_back({.kind = Step::Variable, .name = Name(operand)});
        _endsInOperand = true;
    }

    // If `name` is a function, reads the whole call up to its closing bracket.
    bool call(std::string_view name, size_t& at)
    {
        const Operation* operation = _callable ? _callable->operation(name) : nullptr;
        const Function* function = find(functions, name);
        if (!function)
            function = find(constants, name);
        if (name.empty() || isSet(readNumber(name)) || (!operation && !function))
            return false;
        Step step{.kind = Step::Call, .function = function, .operation = operation};
        size_t begin = at + 1;
        for (int open = 0; at < _text.size(); ++at) {
            at = afterQuote(at);
            if (at == _text.size())
                break;
            const char letter = _text[at];
            open += letter == '(' ? 1 : letter == ')' ? -1 : 0;
            if (open == 0 || (open == 1 && letter == ',')) {
                const std::string_view argument = _text.substr(begin, at - begin);
                if (letter == ',' || !argument.empty())
                    step.arguments.push_back(Expression(Parser(argument, _callable, _depth + 1).parse()));
                begin = at + 1;
            }
            if (open == 0) {
                ++at;
                _steps.push_back(std::move(step));
                _endsInOperand = true;
                return true;
            }
        }
        throw ExpressionError("bracket(s) mismatch");
    }

    void addBracket(bool isOpening)
    {
        if (isOpening) {
            _waiting.push_back(&openBracket);
            return;
        }
        while (!_waiting.empty() && _waiting.back() != &openBracket)
            moveOperator();
        if (_waiting.empty())
            throw ExpressionError("bracket(s) mismatch");
        _waiting.pop_back();
    }

    void addOperator(const Operator& found)
    {
        const Operator* added = _endsInOperand ? &found : signFor(found);
        while (!_waiting.empty() && _waiting.back()->rank <= added->rank)
            moveOperator();
        _waiting.push_back(added);
        _endsInOperand = false;
    }

    void moveOperator()
    {
        _steps.push_back({.kind = Step::Apply, .applied = _waiting.back()});
        _waiting.pop_back();
    }

    const std::string_view _text;
    const Class* const _callable;
    const size_t _depth;
    std::vector<Step> _steps;
    std::vector<const Operator*> _waiting;
    bool _endsInOperand = false; // the last token was an operand, ignoring brackets
};

namespace {

std::string withoutBlanks(std::string_view text)
{
    if (text.size() > 1 << 16)
        throw ExpressionError("The expression is too long");
    std::string rest(text);
    std::erase(rest, ' ');
    return rest;
}

}

Expression::Expression(std::string_view text, const Class* callable)
    : _steps(Parser(withoutBlanks(text), callable, 0).parse())
{
}

Expression::Expression(std::vector<Step> steps)
    : _steps(std::move(steps))
{
}

Expression::~Expression() = default;
Expression::Expression(Expression&&) noexcept = default;

Value Expression::eval(IEvalLookup& context) const
{
    std::vector<Value> stack;
    stack.reserve(_steps.size());
    for (const Step& step : _steps) {
        switch (step.kind) {
        case Step::Constant:
            stack.push_back(step.value);
            break;
        case Step::Variable:
            stack.push_back(context.lookup(*step.name));
            break;
        case Step::Call: {
            std::vector<Value> given;
            given.reserve(step.arguments.size());
            for (const Expression& argument : step.arguments)
                given.push_back(argument.eval(context));
            Object* callable = step.operation ? context.callable() : nullptr;
            if (!callable && !step.function)
                throw ExpressionError("Function Not Found");
            stack.push_back(callable ? step.operation->call(*callable, given).toNumber() : step.function->call(given));
            break;
        }
        case Step::Apply: {
            const Operator& applied = *step.applied;
            if (!applied.apply)
                throw ExpressionError("Unknown element: " + std::string(applied.name));
            if (stack.size() < applied.operands)
                throw ExpressionError("lack operand(s) for operator '" + std::string(applied.name) + "'");
            const size_t first = stack.size() - applied.operands;
            stack[first] = applied.apply(&stack[first]);
            stack.resize(first + 1);
            break;
        }
        }
    }
    if (stack.size() != 1)
        throw ExpressionError("redundant operand(s)");
    return std::move(stack.front());
}

namespace {

// Looks up names in a map or in the members of an object.
class Members : public IEvalLookup {
public:
    explicit Members(const Value& context)
        : _context(context)
        , _object(context.as<Object>())
    {
    }

    Value lookup(const Name& name) override
    {
        const Value member = this->member(name.written);
        if (member.kind() != Value::Kind::Undefined)
            return calculated(member.toText());
        if (const Function* constant = find(constants, name.written))
            return constant->call({});
        throw ExpressionError("Error");
    }
    Object* callable() override { return _object.get(); }

private:
    Value member(std::string_view name) const
    {
        if (!_object)
            return _context[name];
        const Field* field = _object->exactClass().field(name);
        return field ? field->get(*_object) : Value();
    }

    Value calculated(const std::string& text)
    {
        if (double number = readNumber(text); isSet(number))
            return number;
        if (_depth == deepestNesting / 4)
            throw ExpressionError("The value refers to itself: " + text);
        ++_depth;
        Value result = Expression(text, _object ? &_object->exactClass() : nullptr).eval(*this);
        --_depth;
        return result;
    }

    const Value& _context;
    const Ref<Object> _object;
    size_t _depth = 0; // of values that refer to other values; each evaluation has its own context
};

}

Value ExpressionEvaluator::eval(std::string_view text, IEvalLookup& context)
{
    Object* callable = context.callable();
    return Expression(text, callable ? &callable->exactClass() : nullptr).eval(context);
}

Value ExpressionEvaluator::eval(std::string_view text, const Value& context)
{
    Members members(context);
    return eval(text, members);
}

}
