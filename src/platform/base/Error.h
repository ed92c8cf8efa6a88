#pragma once
#include <exception>
#include <string_view>

// Where errors go that are caught at a border: the kernel's report while there is a kernel, else the standard error output.
using ErrorDoor = void (*)(std::exception_ptr, std::string_view where);
void setErrorDoor(ErrorDoor);
void report(std::exception_ptr, std::string_view where);
