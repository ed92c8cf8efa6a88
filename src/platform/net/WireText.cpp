#include "net/WireText.h"
#include "base/Text.h"
#include "data/Percent.h"

namespace net {

namespace {

constexpr bool isLetterOrDigit(char c)
{
    return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
}

void appendEncoded(std::string& out, std::string_view text)
{
    for (char c : text) {
        if (isLetterOrDigit(c) || std::string_view("-._~").find(c) != std::string_view::npos)
            out += c;
        else if (c == ' ')
            out += '+';
        else
            appendPercent(out, c);
    }
}

}

std::string formText(const Form& form)
{
    std::string text;
    for (const auto& [name, value] : form) {
        if (!text.empty())
            text += '&';
        appendEncoded(text, name);
        text += '=';
        appendEncoded(text, value);
    }
    return text;
}

Form readForm(std::string_view text)
{
    Form form;
    while (!text.empty()) {
        const std::string_view pair = text.substr(0, text.find('&'));
        text.remove_prefix(std::min(pair.size() + 1, text.size()));
        if (pair.empty())
            continue;
        const size_t equals = std::min(pair.find('='), pair.size());
        form.emplace_back(readFormText(pair.substr(0, equals)), readFormText(pair.substr(std::min(equals + 1, pair.size()))));
    }
    return form;
}

bool isSendable(const Header& header)
{
    auto isPlain
        = [](char c) { return isLetterOrDigit(c) || std::string_view("!#$%&'*+-.^_`|~").find(c) != std::string_view::npos; };
    return !header.name.empty() && std::ranges::all_of(header.name, isPlain)
        && header.value.find_first_of(std::string_view("\r\n\0", 3)) == std::string::npos;
}

std::vector<Header> readHeaders(std::string_view head)
{
    std::vector<Header> headers;
    for (size_t at = head.find('\n'), end; at != head.npos; at = end) {
        end = head.find('\n', ++at);
        std::string_view line = head.substr(at, end - at);
        size_t colon = line.find(':'), value = line.find_first_not_of(" \t", colon + 1), last = line.find_last_not_of(" \t\r");
        if (colon != line.npos && value != line.npos && last >= value)
            headers.push_back({std::string(line.substr(0, colon)), std::string(line.substr(value, last + 1 - value))});
    }
    return headers;
}

std::string headerName(std::string_view name)
{
    std::string result(name);
    bool isFirst = true;
    for (char& c : result) {
        c = lowerCase(c);
        if (isFirst && c >= 'a' && c <= 'z')
            c = char(c - 32);
        isFirst = c == '-';
    }
    return result;
}

std::string_view valueOf(const std::vector<Header>& headers, std::string_view name)
{
    for (const Header& header : headers) {
        if (lowerCase(header.name) == lowerCase(name))
            return header.value;
    }
    return {};
}

}
