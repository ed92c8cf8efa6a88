#define PCRE2_CODE_UNIT_WIDTH 8
#include "util/Pattern.h"
#include "base/Error.h"
#include <pcre2.h>

namespace util {

Pattern::Pattern(std::string_view expression)
{
    int error = 0;
    PCRE2_SIZE place = 0;
    _code = {pcre2_compile(reinterpret_cast<PCRE2_SPTR>(expression.data()), expression.size(),
                 PCRE2_UTF | PCRE2_MATCH_INVALID_UTF | PCRE2_ALT_BSUX, &error, &place, nullptr),
        [](void* code) { pcre2_code_free(static_cast<pcre2_code*>(code)); }};
    if (_code)
        return;
    char message[128] = "";
    pcre2_get_error_message(error, reinterpret_cast<PCRE2_UCHAR*>(message), sizeof message);
    throw DataError("no regular expression: " + std::string(message) + " at " + std::to_string(place));
}

bool Pattern::isFoundIn(std::string_view text) const
{
    auto* code = static_cast<pcre2_code*>(_code.get());
    std::unique_ptr<pcre2_match_data, void (*)(pcre2_match_data*)> match(
        pcre2_match_data_create_from_pattern(code, nullptr), pcre2_match_data_free);
    return pcre2_match(code, reinterpret_cast<PCRE2_SPTR>(text.data()), text.size(), 0, 0, match.get(), nullptr) >= 0;
}

}
