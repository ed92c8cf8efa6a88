#include "base/Error.h"
#include <cstdio>
#include <string>

namespace {

void print(std::exception_ptr error, std::string_view where)
{
    std::string text = "unknown error";
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& known) {
        text = known.what();
    } catch (...) {
    }
    std::fprintf(stderr, "%.*s: %s\n", int(where.size()), where.data(), text.c_str());
}

ErrorDoor door = print;

}

void setErrorDoor(ErrorDoor next)
{
    door = next ? next : print;
}

void report(std::exception_ptr error, std::string_view where)
{
    door(error, where);
}
