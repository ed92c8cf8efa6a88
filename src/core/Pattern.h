#pragma once
#include <memory>
#include <string>
#include <string_view>

namespace util {

// A regular expression that somebody typed or that came with data. A search that would take for ever finds nothing.
class Pattern {
public:
    enum Case { Exact, Ignored };
    explicit Pattern(std::string_view expression, Case = Exact); // DataError for what is none
    bool isFoundIn(std::string_view text) const;
    std::string replacedIn(std::string_view text, std::string_view with) const; // each place that isn't empty

private:
    std::shared_ptr<void> _code;
};

}
