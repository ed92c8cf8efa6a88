#include "base/Trace.h"
#include <backtrace.h>
#include <cstdlib>
#include <cxxabi.h>
#include <memory>

namespace {

backtrace_state* symbols()
{
    static backtrace_state* one = backtrace_create_state(
        nullptr, true, [](void*, const char*, int) {}, nullptr);
    return one;
}

// The name without its parameters and the compiler's tags, as in "text[abi:cxx11]".
std::string readable(const char* symbol)
{
    std::unique_ptr<char, void (*)(void*)> full(abi::__cxa_demangle(symbol, nullptr, nullptr, nullptr), std::free);
    std::string name = full ? full.get() : symbol;
    for (size_t tag; (tag = name.find("[abi:")) != name.npos;)
        name.erase(tag, name.find(']', tag) + 1 - tag);
    size_t at = name.rfind(')');
    for (int depth = 0; at != name.npos && at > 0; --at) {
        depth += name[at] == ')' ? 1 : name[at] == '(' ? -1 : 0;
        if (depth == 0)
            return name.substr(0, at);
    }
    return name;
}

}

Trace::Trace()
{
    auto keep = [](void* data, uintptr_t place) {
        auto& trace = *static_cast<Trace*>(data);
        trace._places[trace._count++] = place;
        return int(trace._count == trace._places.size());
    };
    backtrace_simple(
        symbols(), 1, keep, [](void*, const char*, int) {}, this);
}

std::string Trace::text() const
{
    std::string text;
    auto name = [](void* data, uintptr_t, const char*, int, const char* function) {
        if (function)
            static_cast<std::string*>(data)->append(readable(function)).append("\n");
        return 0;
    };
    for (size_t i = 0; i < _count; ++i)
        backtrace_pcinfo(
            symbols(), _places[i], name, [](void*, const char*, int) {}, &text);
    return text;
}
