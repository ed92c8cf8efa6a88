#include "developer/DebugUtils.h"
#include "base/Dictionary.h"
#include "base/Log.h"
#include "base/Trace.h"
#include "core/Expression.h"
#include <any>
#include <functional>
#include <map>
#include <sstream>

namespace util {

namespace {

class Script : public validator::IEvalLookup {
public:
    Script(const Value& context, Ref<Object> functions)
        : _context(context)
        , _functions(std::move(functions))
    {
    }
    Value lookup(const validator::Name& name) override
    {
        if (name.isQuoted)
            return name.plain;
        if (name.parts.front() != "this")
            throw validator::ExpressionError("Unknown name: " + name.written);
        Value found = _context;
        for (size_t i = 1; i < name.parts.size(); ++i)
            found = Value(found[name.parts[i]]);
        return found;
    }
    Object* callable() override { return _functions.get(); }

private:
    const Value& _context;
    const Ref<Object> _functions;
};

}

bool ScriptUtil::eval(std::string_view code, const Value& context, Ref<Object> functions)
{
    try {
        Script script(context, std::move(functions));
        return validator::ExpressionEvaluator::eval(code, script).truth();
    } catch (const Error& error) {
        log(Level::DEBUG, std::string("Script: ") + error.what());
        return false;
    }
}

void ScriptUtil::test()
{
    Value symbols = Value::map({});
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column)
            symbols.set("symbol_" + std::to_string(row) + "_" + std::to_string(column), row == column ? "Whale" : "Shell");
    }
    if (eval("this.symbol_0_0 == 'Whale' && this.symbol_1_1 == 'Whale' && this.symbol_2_2 != this.symbol_0_2", symbols))
        log(Level::TRACE, "ok");
}

std::string DebugUtils::getCallingFunction()
{
    std::istringstream trace(Trace().text());
    std::string name;
    std::getline(trace, name);
    if (name.ends_with("getCallingFunction")) // the compiler may leave it out
        std::getline(trace, name);
    std::getline(trace, name);
    const size_t scope = name.rfind("::");
    return scope == name.npos ? name : name.substr(scope + 2);
}

void HiddenStringAllocTest::test()
{
    using Function = std::function<void()>;
    const std::vector<Function> functions{[] {}};
    const auto lookUp = [](const char* what, const auto& find) {
        int found = 0;
        for (int i = 0; i < COUNT; ++i)
            found += find("test_key");
        log(Level::TRACE, std::string(what) + ": " + std::to_string(found));
    };
    const auto lookUpIn = [&](const char* what, auto list) {
        Dictionary<std::string, decltype(list)> table;
        table["test_key"] = std::move(list);
        lookUp(what, [&](const char* key) { return table.has(key); });
    };
    lookUpIn("functions", functions);
    lookUpIn("objects", std::vector<Ref<Object>>{nullptr});
    lookUpIn("whole numbers", std::vector<int32_t>{1});
    lookUpIn("anything", std::vector<std::any>{functions.front()});
    const std::map<std::string, std::vector<Function>> plain{{"test_key", functions}};
    lookUp("plain", [&](const char* key) { return plain.contains(key); });
}

}
