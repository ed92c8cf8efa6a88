#pragma once
#include <memory>
#include <string>
#include <string_view>

namespace util {

// A regular expression that was typed or came with data. A search that exceeds the limits for steps and memory finds nothing.
class Pattern {
public:
    enum Case { Exact, Ignored };
    explicit Pattern(std::string_view expression, Case = Exact); // throws DataError if the expression is invalid
    bool isFoundIn(std::string_view text) const;
    std::string replacedIn(std::string_view text, std::string_view with) const; // replaces all matches that aren't empty

private:
    std::shared_ptr<void> _code;
};

}
