#pragma once
#include "base/Trace.h"
#include "base/Value.h"
#include <exception>
#include <string>
#include <string_view>

// The base of errors that are worth a report. The details are a map and are sent with the report.
class Error : public std::exception {
public:
    explicit Error(std::string message, Value details = {});

    const char* what() const noexcept override { return _message.c_str(); }
    const std::string& message() const { return _message; }
    std::string name() const; // the class name: "DataError"
    const Value& details() const { return _details; }
    std::string trace() const { return _trace.text(); }

private:
    std::string _message;
    Value _details;
    Trace _trace;
};

// Data from outside that cannot be read: broken, cut short, too large or too deep.
class DataError : public Error {
public:
    using Error::Error;
};

std::string messageOf(std::exception_ptr);

// Receives the errors passed to report(): the kernel's handler while there is a kernel, otherwise printError().
using ErrorDoor = void (*)(std::exception_ptr, std::string_view where);
void setErrorDoor(ErrorDoor);
void report(std::exception_ptr, std::string_view where);
void printError(std::exception_ptr, std::string_view where); // to the standard error output
