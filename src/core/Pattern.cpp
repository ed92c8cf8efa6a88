#define PCRE2_CODE_UNIT_WIDTH 8
#include "core/Pattern.h"
#include "base/Error.h"
#include "base/Log.h"
#include <pcre2.h>

namespace util {

namespace {

using Match = std::unique_ptr<pcre2_match_data, void (*)(pcre2_match_data*)>;

pcre2_match_context* limits()
{
    static const std::unique_ptr<pcre2_match_context, void (*)(pcre2_match_context*)> context = [] {
        auto* made = pcre2_match_context_create(nullptr);
        pcre2_set_match_limit(made, 200'000);
        pcre2_set_heap_limit(made, 4096); // kilobytes
        return std::unique_ptr<pcre2_match_context, void (*)(pcre2_match_context*)>(made, pcre2_match_context_free);
    }();
    return context.get();
}

Match makeMatch(const void* code)
{
    return {pcre2_match_data_create_from_pattern(static_cast<const pcre2_code*>(code), nullptr), pcre2_match_data_free};
}

// The next match from `begin` on. False if there is none.
bool find(const void* code, std::string_view text, size_t begin, const Match& match)
{
    const int found = pcre2_match(static_cast<const pcre2_code*>(code), reinterpret_cast<PCRE2_SPTR>(text.data()), text.size(),
        begin, 0, match.get(), limits());
    if (found < PCRE2_ERROR_PARTIAL)
        log(Level::WARNING, "a regular expression was given up: error " + std::to_string(found));
    return found >= 0;
}

}

Pattern::Pattern(std::string_view expression, Case letters)
{
    int error = 0;
    PCRE2_SIZE place = 0;
    const uint32_t options = PCRE2_UTF | PCRE2_MATCH_INVALID_UTF | PCRE2_ALT_BSUX | (letters == Ignored ? PCRE2_CASELESS : 0);
    _code = {pcre2_compile(reinterpret_cast<PCRE2_SPTR>(expression.data()), expression.size(), options, &error, &place, nullptr),
        [](void* code) { pcre2_code_free(static_cast<pcre2_code*>(code)); }};
    if (_code)
        return;
    char message[128] = "";
    pcre2_get_error_message(error, reinterpret_cast<PCRE2_UCHAR*>(message), sizeof message);
    throw DataError("no regular expression: " + std::string(message) + " at " + std::to_string(place));
}

bool Pattern::isFoundIn(std::string_view text) const
{
    return find(_code.get(), text, 0, makeMatch(_code.get()));
}

std::string Pattern::replacedIn(std::string_view text, std::string_view with) const
{
    const Match match = makeMatch(_code.get());
    std::string result;
    size_t copied = 0;
    for (size_t at = 0; at <= text.size() && find(_code.get(), text, at, match);) {
        const size_t begin = pcre2_get_ovector_pointer(match.get())[0], end = pcre2_get_ovector_pointer(match.get())[1];
        if (end > begin) {
            result.append(text.substr(copied, begin - copied)).append(with);
            copied = end;
        }
        for (at = std::max(end, at + (end <= begin)); at < text.size() && (text[at] & 0xC0) == 0x80;)
            ++at; // never continue in the middle of a UTF-8 character
    }
    return result.append(text.substr(copied));
}

}
