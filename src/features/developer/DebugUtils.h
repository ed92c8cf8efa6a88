#pragma once
#include "base/Value.h"

namespace util {

struct ScriptUtil {
    // Whether an expression is true. It reaches the values of `context`, a map, as members of "this", and may call the operations
    // that `functions` describes. An expression that makes no sense is false.
    static bool eval(std::string_view code, const Value& context = {}, Ref<Object> functions = {});
    static void test(); // logs "ok" if scripts work
};

struct DebugUtils {
    static std::string getCallingFunction(); // the name of the function that has called the caller
    static Value memoryLocation(const Value&) { return {}; } // objects have no address that a log could compare
};

// Measures nothing itself: run it under a profiler to see which tables make a new text at each look-up.
struct HiddenStringAllocTest {
    static constexpr int COUNT = 1000;
    static void test();
};

}
