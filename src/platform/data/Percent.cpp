#include "data/Percent.h"
#include <charconv>
#include <cstdint>

namespace {

std::string read(std::string_view text, char plus)
{
    std::string plain;
    for (size_t at = 0; at < text.size(); ++at) {
        uint8_t byte = 0;
        const char* digits = text.data() + at + 1;
        if (text[at] == '%' && at + 2 < text.size() && std::from_chars(digits, digits + 2, byte, 16).ptr == digits + 2) {
            plain += char(byte);
            at += 2;
        } else {
            plain += text[at] == '+' ? plus : text[at];
        }
    }
    return plain;
}

}

std::string readPercents(std::string_view text)
{
    return read(text, '+');
}

std::string readFormText(std::string_view text)
{
    return read(text, ' ');
}

std::string writePercents(std::string_view text)
{
    constexpr std::string_view plain = "-_.!~*'()";
    std::string out;
    for (const char letter : text) {
        const bool isPlain = (letter >= 'a' && letter <= 'z') || (letter >= 'A' && letter <= 'Z')
            || (letter >= '0' && letter <= '9') || plain.find(letter) != plain.npos;
        if (isPlain)
            out += letter;
        else
            appendPercent(out, letter);
    }
    return out;
}

void appendPercent(std::string& out, char byte)
{
    out += {'%', "0123456789ABCDEF"[uint8_t(byte) >> 4], "0123456789ABCDEF"[byte & 15]};
}
