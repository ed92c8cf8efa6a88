#include "core/Expression.h"
#include "support/Printing.h"
#include "support/TestKernel.h"

using namespace validator;

namespace {

// Knows a few names, and returns quoted texts unchanged, as layouts do.
struct Names : IEvalLookup {
    Value lookup(const Name& name) override
    {
        if (name.isQuoted)
            return name.plain;
        return values[name.written];
    }
    Value values = Value::map({{"a", 3}, {"b", 4}, {"no", false}, {"title.x", 7}, {"{key}", "10"}, {"1e", 2}, {"ab", 5}});
};

}

TEST(Expressions, AreCalculated)
{
    TestKernel kernel;
    const struct {
        const char* text;
        Value result;
    } cases[] = {
        {"-3+5", 2},
        {"2*-3", -6},
        {"-a*b", -12},
        {"-(-a)", 3},
        {"(a-1)-b", -2},
        {"a-b-1", -2},
        {"8/4*2", 4},
        {"1 2", 12},
        {"a b + 1", 6},
        {"1e3+0x10", 1016},
        {"1e-5", -3}, // the name "1e" minus 5
        {"title.x*2", 14},
        {"{key}+1", "101"},
        {"{key}*1+1", 11},
        {"'a'+1", "a1"},
        {"'10'>'9'", false},
        {"10>'9'", true},
        {"1=='1'", true},
        {"'Common/Red-1'+a", "Common/Red-13"},
        {"max(0,'7'+'(,')", unset},
        {"a<b==b<a", false},
        {"!no&&b", 4},
        {"0&&b", 0},
        {"0||''", ""},
        {"none==null", true}, // neither has a value
        {"1/0", std::numeric_limits<double>::infinity()},
        {"0/0", unset},
        {"5%-3", 2},
        {"-5%3", -2},
        {"5%0", unset},
        {"2^3+1", 16}, // everything after ^ is the exponent
        {"3^2*2", 81},
        {"1+2^3-4", 1.5},
        {"2^3^2", 512},
        {"(2^3)+1", 9},
        {"max(1,min(2,3))", 2},
        {"max()", -std::numeric_limits<double>::infinity()},
        {"round(-0.5)+round(2.5)", 3},
        {"atan2(0,(0-1))>3.14", true},
        {"floor(PI()*100)", 314},
    };
    Names names;
    for (const auto& [text, result] : cases)
        EXPECT_EQ(ExpressionEvaluator::eval(text, names), result) << text;
}

TEST(Expressions, SayWhatIsWrongWithThem)
{
    TestKernel kernel;
    const struct {
        const char *text, *message;
    } cases[] = {
        {"", "redundant operand(s)"},
        {"(1)(2)", "redundant operand(s)"},
        {"a(2)", "redundant operand(s)"},
        {"1+", "lack operand(s) for operator '+'"},
        {"--a", "lack operand(s) for operator '-1'"},
        {"1+2)", "bracket(s) mismatch"},
        {"(1+2", "Unknown element: ("},
        {"max(1", "bracket(s) mismatch"},
        {"1-*2", "Illegal Operator"},
    };
    Names names;
    for (const auto& [text, message] : cases) {
        try {
            ADD_FAILURE() << text << " gave " << ExpressionEvaluator::eval(text, names).toText();
        } catch (const ExpressionError& error) {
            EXPECT_EQ(error.message(), message) << text;
        }
    }
    std::string deep(100'000, '(');
    EXPECT_THROW(ExpressionEvaluator::eval(deep, names), ExpressionError);
    deep.clear();
    for (int i = 0; i < 5000; ++i)
        deep += "abs(";
    EXPECT_THROW(ExpressionEvaluator::eval(deep, names), ExpressionError);
}

TEST(Expressions, ReadTheMembersOfAMap)
{
    TestKernel kernel;
    const Value rules = Value::map({{"width", "height * 2"}, {"height", "0x10"}, {"loop", "loop + 1"}});
    EXPECT_EQ(ExpressionEvaluator::eval("width + 1", rules), 33);
    EXPECT_EQ(ExpressionEvaluator::eval("floor(PI * 100)", rules), 314);
    EXPECT_THROW(ExpressionEvaluator::eval("depth", rules), ExpressionError);
    EXPECT_THROW(ExpressionEvaluator::eval("loop", rules), ExpressionError);
}
