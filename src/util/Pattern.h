#pragma once
#include <memory>
#include <string_view>

namespace util {

// A regular expression that somebody typed or that came with data.
class Pattern {
public:
    explicit Pattern(std::string_view expression); // DataError for what is none
    bool isFoundIn(std::string_view text) const;

private:
    std::shared_ptr<void> _code;
};

}
