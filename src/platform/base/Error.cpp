#include "base/Error.h"
#include <cstdio>
#include <cstdlib>
#include <cxxabi.h>
#include <memory>

namespace {

ErrorDoor door = printError;

}

std::string messageOf(std::exception_ptr error)
{
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& known) {
        return known.what();
    } catch (...) {
        return "unknown error";
    }
}

void printError(std::exception_ptr error, std::string_view where)
{
    std::fprintf(stderr, "%.*s: %s\n", int(where.size()), where.data(), messageOf(error).c_str());
}

Error::Error(std::string message, Value details)
    : _message(std::move(message))
    , _details(std::move(details))
{
}

std::string Error::name() const
{
    std::unique_ptr<char, void (*)(void*)> full(abi::__cxa_demangle(typeid(*this).name(), nullptr, nullptr, nullptr), std::free);
    std::string name = full ? full.get() : "Error";
    size_t colons = name.rfind("::");
    return colons == name.npos ? name : name.substr(colons + 2);
}

void setErrorDoor(ErrorDoor next)
{
    door = next ? next : printError;
}

void report(std::exception_ptr error, std::string_view where)
{
    door(error, where);
}
