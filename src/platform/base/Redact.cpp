/*
 * Replaces the values of secret keys while copying a text. redact() goes from one ':' or '=' to
 * the next, reads the key before it and asks isSecret(). For a secret key it copies the text up to
 * the value, writes "***" and goes on behind the value. `done` is the end of the input dealt with
 * so far. Quote and the functions that use it find where JSON values end, even when the JSON is
 * escaped inside a string.
 */
#include "base/Redact.h"
#include "base/Text.h"
#include <algorithm>
#include <array>
#include <cstdint>
#include <cstring>

namespace {

// Entries must be in lower case, begin with a letter and be shorter than 32 characters, because
// `lengths` derives the capital from the first letter and stores each length as one of 32 bits.
constexpr std::string_view secrets[] = {"access_token", "authtoken", "sig", "signature", "signeddata", "ogrewardsigneddata",
    "signed_request", "password", "kespw", "kesotl", "otl", "createtoken", "securitytoken", "encodedpolicy", "policy",
    "formcredential", "contextid", "sessionid", "jsessionid", "cookie", "set-cookie", "zazdevice", "privatedata", "holecards"};
constexpr std::string_view beginnings[] = {"x-amz-", "handoff"};
constexpr std::string_view endings[] = {"ticket", "tickets"};

bool isSame(std::string_view text, std::string_view lowered)
{
    return std::equal(text.begin(), text.end(), lowered.begin(), lowered.end(), [](char a, char b) { return lowerCase(a) == b; });
}

constexpr bool isPartOfKey(char c)
{
    return (c >= '0' && c <= '9') || (lowerCase(c) >= 'a' && lowerCase(c) <= 'z') || c == '_' || c == '-';
}

constexpr auto partsOfKeys = [] {
    std::array<bool, 256> parts{};
    for (int c = 0; c < 256; ++c)
        parts[size_t(c)] = isPartOfKey(char(c));
    return parts;
}();

// A quick test that rules out nearly all other keys: for each first letter, the lengths of the secret keys as bits.
constexpr auto lengths = [] {
    std::array<uint32_t, 256> lengths{};
    for (std::string_view key : secrets) {
        // "sig" sets bit 3 for 's' and, by the next line, for 'S'.
        lengths[uint8_t(key[0])] |= 1u << key.size();
        lengths[uint8_t(key[0] - 32)] |= 1u << key.size();
    }
    return lengths;
}();

bool isSecret(std::string_view key)
{
    // The shortest secret keys have three characters.
    if (key.size() < 3)
        return false;
    // The limit of 32 also keeps the shift defined.
    if (key.size() < 32 && lengths[uint8_t(key[0])] >> key.size() & 1
        && std::ranges::any_of(secrets, [&](std::string_view secret) { return isSame(key, secret); }))
        return true;
    char first = lowerCase(key[0]), last = lowerCase(key.back());
    // These letters are the first ones of `beginnings`, and those tested below are the last ones
    // of `endings`. An entry with another letter needs a change here too.
    if (first == 'x' || first == 'h') {
        for (std::string_view beginning : beginnings) {
            if (isSame(key.substr(0, beginning.size()), beginning))
                return true;
        }
    }
    if (last == 't' || last == 's') {
        for (std::string_view ending : endings) {
            if (key.size() >= ending.size() && isSame(key.substr(key.size() - ending.size()), ending))
                return true;
        }
    }
    return false;
}

// A quote with the backslashes before it. JSON may be nested in a string of JSON, where its quotes are escaped; the closing quote
// has as many backslashes as the opening one.
struct Quote {
    size_t backslashes = 0;
    // Fewer or equally many backslashes end the string, fewer being the quote of an outer string.
    // More do so only if the rest are escaped backslashes. With 1 backslash for the opening quote,
    // 3 mark a quote inside the text, but 5 a text that ends in a backslash, since (5 - 1) % 4 is
    // 0.
    bool isEndedBy(size_t others) const { return others <= backslashes || (others - backslashes) % (2 * backslashes + 2) == 0; }
};

size_t backslashesBefore(std::string_view text, size_t at)
{
    size_t count = 0;
    while (count < at && text[at - count - 1] == '\\')
        ++count;
    return count;
}

// The end of the string that begins at `at`: its closing quote with the backslashes, or the end of the text.
size_t endOfText(std::string_view text, size_t at, Quote quote)
{
    for (size_t end = text.find('"', at); end != text.npos; end = text.find('"', end + 1)) {
        size_t backslashes = std::min(backslashesBefore(text, end), end - at);
        // The closing quote's own backslashes are left out of the text, so the caller adds the
        // length of the whole mark to get behind it.
        if (quote.isEndedBy(backslashes))
            return end - std::min(backslashes, quote.backslashes);
    }
    return text.size();
}

// The position after the JSON object or array that begins at `at`.
size_t endOfTree(std::string_view text, size_t at, Quote quote)
{
    size_t depth = 0;
    for (; at < text.size(); ++at) {
        char c = text[at];
        // Strings are skipped as a whole, so brackets inside them don't change the depth.
        if (c == '"')
            at = text.find('"', endOfText(text, at + 1, quote));
        else if (c == '{' || c == '[')
            ++depth;
        else if ((c == '}' || c == ']') && --depth == 0)
            return at + 1;
        // An unclosed string gives npos, which ++at would wrap to 0, starting the loop again.
        if (at == text.npos)
            break;
    }
    return text.size();
}

size_t beginOfWord(std::string_view text, size_t least, size_t end)
{
    while (end > least && partsOfKeys[uint8_t(text[end - 1])])
        --end;
    return end;
}

size_t behindQuote(std::string_view text, size_t least, size_t end)
{
    // A quoted key may hold any character but a quote, so it begins behind the nearest quote to
    // the left, or at `least` if there is none.
    auto quote = static_cast<const char*>(memrchr(text.data() + least, '"', end - least));
    return quote ? size_t(quote + 1 - text.data()) : least;
}

}

std::string redact(std::string_view text)
{
    std::string out;
    out.reserve(text.size() + 256);
    size_t done = 0;
    auto next = [&](char c, size_t at) { return std::min(text.find(c, at), text.size()); };
    // Each turn takes the nearer separator and moves it on at once, so a `continue` can't meet it
    // again. A separator that isn't found stands at the end of the text.
    for (size_t colon = next(':', 0), equals = next('=', 0); std::min(colon, equals) < text.size();) {
        const size_t at = std::min(colon, equals);
        const bool isColon = at == colon;
        (isColon ? colon : equals) = next(text[at], at + 1);

        size_t end = at;
        while (end > done && text[end - 1] == ' ')
            --end;
        const bool isJson = isColon && end > done && text[end - 1] == '"';
        Quote quote;
        if (isJson) {
            // In \"sig\":\"abc\" the quote before the colon has one backslash. Both are cut off to
            // leave the key, and the count tells how the value is quoted.
            quote.backslashes = backslashesBefore(text, --end);
            end -= quote.backslashes;
        }
        const size_t begin = isJson ? behindQuote(text, done, end) : beginOfWord(text, done, end);
        if (!isSecret(text.substr(begin, end - begin)))
            continue;

        size_t value = std::min(text.find_first_not_of(" \t", at + 1), text.size());
        size_t valueEnd = value;
        std::string marks;
        if (isJson) {
            // The marks go around "***" even if the value had none, so that the JSON stays valid:
            // {"sig":12} becomes {"sig":"***"}.
            marks = std::string(quote.backslashes, '\\') + '"';
            if (text.substr(value).starts_with(marks))
                valueEnd = std::min(endOfText(text, value + marks.size(), quote) + marks.size(), text.size());
            else if (value < text.size() && (text[value] == '{' || text[value] == '['))
                valueEnd = endOfTree(text, value, quote);
            else
                valueEnd = std::min(text.find_first_of(",}] \r\n", value), text.size());
        } else {
            // After a colon the value takes the rest of the line, because headers hold blanks and
            // semicolons: "Cookie: a=1; b=2" becomes "Cookie: ***". After an equals sign it ends
            // at the next delimiter: "sig=abc&x=1" becomes "sig=***&x=1".
            valueEnd = std::min(text.find_first_of(isColon ? "\r\n" : "&;\"'\\<> \t\r\n", value), text.size());
        }
        out.append(text, done, value - done).append(marks).append("***").append(marks);
        done = valueEnd;
        // Separators inside the removed value are passed over, as they belong to no key that is
        // still to be copied.
        colon = next(':', std::max(done, at + 1));
        equals = next('=', std::max(done, at + 1));
    }
    out.append(text, done);
    return out;
}
