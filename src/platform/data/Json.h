#pragma once
#include "base/Error.h"

// A text that is no JSON: what is wrong and where, in lines and characters from the beginning.
class JsonError : public DataError {
public:
    JsonError(std::string message, int line, int position);

    int line() const { return _line; } // the first is 1
    int position() const { return _position; } // characters before it

private:
    int _line, _position;
};

namespace json {

// Of a key that stands twice in a map the later value counts; in what people write it is a slip.
enum class Repeated { Taken, Refused };

// Any value may stand at the top. Whole answers do not fail for half an emoji: what is no character becomes U+FFFD.
Value read(std::string_view text, Repeated keys = Repeated::Taken);

// Keys in their order and dates as milliseconds. Undefined is left out of maps; what JSON cannot hold is null. With an indent
// each entry gets its own line.
std::string write(const Value&, int indent = 0);
std::string quote(std::string_view text);

}
