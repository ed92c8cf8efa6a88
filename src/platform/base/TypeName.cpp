#include "base/TypeName.h"
#include "base/Text.h"
#include <cstdlib>
#include <cxxabi.h>
#include <memory>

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
