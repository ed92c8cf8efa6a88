/*
 * Finds the places where a text can be divided by running ICU's break iterators directly over its
 * UTF-8 bytes. Each kind of border has its own iterator per thread, opened at its first use and
 * set to a new text by each call.
 */
#include "display/text/Borders.h"
#include <stdexcept>
#include <unicode/ubrk.h>
#include <unicode/utext.h>

namespace display {

namespace {

// An ICU iterator that is kept: opening one takes longer than using it.
class Breaker {
public:
    explicit Breaker(UBreakIteratorType type, const char* locale = "en")
    {
        UErrorCode status = U_ZERO_ERROR;
        _iterator = ubrk_open(type, locale, nullptr, 0, &status);
        if (U_FAILURE(status))
            throw std::runtime_error("ICU has no rules for the borders in texts");
    }
    ~Breaker() { ubrk_close(_iterator); }
    Breaker(const Breaker&) = delete;

    std::vector<uint32_t> read(std::string_view text)
    {
        UErrorCode status = U_ZERO_ERROR;
        UText* source = utext_openUTF8(nullptr, text.data(), int64_t(text.size()), &status);
        ubrk_setUText(_iterator, source, &status);
        std::vector<uint32_t> places;
        // ICU counts a UTF-8 source in bytes, so the places index the text directly: a two-byte
        // "é" and an "a" give 0, 2, 3.
        for (int32_t place = ubrk_first(_iterator); place != UBRK_DONE; place = ubrk_next(_iterator))
            places.push_back(uint32_t(place));
        // The iterator has its own shallow clone of the source, which still points to the caller's
        // bytes. It must not be moved again before the next read() sets a new text.
        utext_close(source);
        return places;
    }

private:
    UBreakIterator* _iterator;
};

}

std::vector<uint32_t> borders(std::string_view text, Border kind)
{
    // ICU would give only one place here, but callers count on a first and a last one.
    if (text.empty())
        return {0, 0};
    switch (kind) {
    case Border::Character: {
        thread_local Breaker characters(UBRK_CHARACTER);
        return characters.read(text);
    }
    case Border::Word: {
        thread_local Breaker words(UBRK_WORD);
        return words.read(text);
    }
    default: {
        // These rules don't break words of Japanese, Korean and Chinese. For other languages they are the usual ones.
        thread_local Breaker lines(UBRK_LINE, "ja@lw=phrase");
        return lines.read(text);
    }
    }
}

}
