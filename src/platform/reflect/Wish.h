#pragma once
#include "base/Object.h"
#include <string_view>

// Identifies a type that may be only declared.
struct TypeKey {
    std::string_view name; // "model::TableModel"
};

namespace detail {

template <class T> constexpr std::string_view typeName()
{
    std::string_view text = __PRETTY_FUNCTION__;
    text.remove_prefix(text.find("T = ") + 4);
    return text.substr(0, text.find_first_of(";]"));
}

}

template <class T> inline constexpr TypeKey typeKey{detail::typeName<T>()};

// An injected member of a class: its offset in the objects, and what is injected.
struct Wish {
    struct Kind {
        const TypeKey& type;
        bool isOptional;
        void (*copy)(void* member, const void* value); // null: the member is set to a pointer to the value
    };
    size_t offset;
    const Kind& kind;
    std::string_view name;

    // Members report themselves while the first object of a class is constructed. Their offsets are the same in all others.
    static void report(const void* member, const Kind& kind, const char* name)
    {
        if (Making* making = Making::current(); !making || making->isFirst())
            add(making, member, kind, name);
    }

private:
    static void add(Making*, const void* member, const Kind&, const char* name);
};
