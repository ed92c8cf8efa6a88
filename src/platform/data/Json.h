#pragma once
#include "base/Error.h"
#include "data/Limits.h"

// Invalid JSON: what is wrong, and where.
class JsonError : public DataError {
public:
    JsonError(std::string message, int line, int position);

    int line() const { return _line; } // the first is 1
    int position() const { return _position; } // characters before it

private:
    int _line, _position;
};

namespace json {

// Repeated keys in a map: take the last value, or refuse the text. In files that people write, a repeated key is a mistake.
enum class Repeated { Taken, Refused };

// The top level may be any value. Invalid characters, such as half an emoji, become U+FFFD instead of failing the whole text.
Value read(std::string_view text, Repeated keys = Repeated::Taken, size_t most = largestInput); // `most` is in bytes

// Keys keep their order, dates become milliseconds. Undefined values are left out of maps; values that JSON can't hold become
// null. With an indent each entry gets its own line.
std::string write(const Value&, int indent = 0);
std::string quote(std::string_view text);

}
