#include "base/TypeName.h"
#include <cstdlib>
#include <cxxabi.h>
#include <memory>

namespace {

std::string replaced(const std::string& text, std::string_view old, std::string_view next)
{
    std::string made;
    size_t from = 0;
    for (size_t at; (at = text.find(old, from)) != text.npos; from = at + old.size())
        made.append(text, from, at - from).append(next);
    return made.append(text, from);
}

}

std::string typeName(const std::type_info& type)
{
    int status = 0;
    std::unique_ptr<char, decltype(&std::free)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), &std::free);
    return name ? name.get() : type.name();
}

std::string dataName(const std::type_info& type)
{
    std::string name = replaced(replaced(typeName(type), "(anonymous namespace)::", ""), "::", ".");
    // "enum" is a keyword, so the C++ namespace is called "enums".
    return name.starts_with("enums.") ? "enum." + name.substr(6) : name;
}

std::string printedName(std::string dataName)
{
    size_t package = dataName.rfind('.');
    return package == dataName.npos ? dataName : dataName.substr(0, package) + "::" + dataName.substr(package + 1);
}
