#include "texts/TranslationParser.h"
#include "base/Log.h"
#include "texts/LocUtil.h"
#include "texts/LocaleFormats.h"

namespace util::i18n {

namespace {

constexpr int deepestChoice = 16; // maximum nesting of choices; deeper ones are shown unparsed

bool isDigit(char c)
{
    return c >= '0' && c <= '9';
}

class Reader {
public:
    Reader(std::string_view text, int depth)
        : _text(text)
        , _depth(depth)
    {
    }

    TranslationSegments read()
    {
        while (_at < _text.size()) {
            size_t brace = _text.find('{', _at);
            const size_t quote = _text.find('\'', _at);
            if (quote < brace) {
                literal(quote);
                readQuoted();
                continue;
            }
            while (brace != _text.npos && (brace + 1 >= _text.size() || !isDigit(_text[brace + 1])))
                brace = _text.find('{', brace + 1);
            literal(std::min(brace, _text.size()));
            if (brace != _text.npos)
                readPlaceholder();
        }
        return std::move(_segments);
    }

private:
    void literal(size_t end)
    {
        if (end > _at)
            _segments.push_back(LiteralTranslationSegment{std::string(_text.substr(_at, end - _at))});
        _at = end;
    }

    void readQuoted()
    {
        const bool isDoubled = _text.substr(_at + 1, 1) == "'";
        ++_at;
        literal(isDoubled ? _at + 1 : std::min(_text.find('\'', _at), _text.size()));
        _at += !isDoubled;
    }

    // Reads up to "," or "}", and skips that character.
    std::string_view word(char& end, const char* ends = ",}")
    {
        const size_t found = std::min(_text.find_first_of(ends, _at), _text.size());
        std::string_view word = _text.substr(_at, found - _at);
        end = found < _text.size() ? _text[found] : '}';
        _at = found + 1;
        return word;
    }

    void readPlaceholder()
    {
        ++_at;
        char end;
        const double number = readNumber(word(end));
        const size_t index = number > 0 ? size_t(std::min(number, 1e6)) : 0;
        if (end == '}') {
            _segments.push_back(SubstitutionSegment{index, "string", {}});
            return;
        }
        const std::string type(word(end));
        if (end == '}')
            _segments.push_back(SubstitutionSegment{index, type, {}});
        else if (type == "choice" && _depth < deepestChoice)
            readChoice(index);
        else
            _segments.push_back(SubstitutionSegment{index, type, std::string(word(end, "}"))});
    }

    void readChoice(size_t index)
    {
        const size_t begin = std::min(_at, _text.size());
        int depth = 1;
        for (; _at < _text.size(); ++_at) {
            if (_text[_at] == '/' && _text.substr(_at + 1, 1) != "/")
                ++_at; // escapes the next character
            else if (_text[_at] == '{')
                ++depth;
            else if (_text[_at] == '}' && --depth == 0)
                break;
        }
        const size_t end = std::min(_at, _text.size());
        _at = end + 1;

        ChoiceTranslationSegment choice{index, std::string(_text.substr(begin, end - begin)), {}};
        std::string_view rest = choice.pattern;
        while (true) {
            const size_t bar = rest.find('|');
            ChoicePart part = readPart(rest.substr(0, bar));
            if (!choice.parts.empty())
                choice.parts.back().to = part.from;
            choice.parts.push_back(std::move(part));
            if (bar == rest.npos)
                break;
            rest.remove_prefix(bar + 1);
        }
        _segments.push_back(std::move(choice));
    }

    // One choice, like "2<{0} chips": a number, "#" (only this number) or "<" (this number and all above), and the text.
    ChoicePart readPart(std::string_view text) const
    {
        constexpr const char* numeral = "0123456789.-";
        for (size_t begin = text.find_first_of(numeral); begin != text.npos; begin = text.find_first_of(numeral, begin)) {
            const size_t sign = std::min(text.find_first_not_of(numeral, begin), text.size());
            if (sign + 1 < text.size() && (text[sign] == '#' || text[sign] == '<') && text[sign + 1] != '\n'
                && text[sign + 1] != '\r') {
                const std::string_view shown = text.substr(sign + 1, text.find_first_of("\r\n", sign) - sign - 1);
                return {readNumber(text.substr(begin, sign - begin)),
                    text[sign] == '<' ? std::numeric_limits<double>::max() : unset, Reader(shown, _depth + 1).read()};
            }
            begin = sign;
        }
        return {}; // applies to no number
    }

    const std::string_view _text;
    const int _depth;
    size_t _at = 0;
    TranslationSegments _segments;
};

std::string formatNumber(const Value& value, const std::string& subtype)
{
    const double number = value.toNumber();
    if (subtype == "short")
        return LocUtil::numberToCurrency(number, false, false, 6);
    if (subtype == "shortcurrency")
        return LocUtil::numberToCurrency(number, false, true, 6);
    if (subtype == "mediumcurrency")
        return LocUtil::numberToCurrency(number, false, true, 7, 3);
    if (subtype == "currency")
        return formatLocalCurrency(number);
    if (subtype == "percent")
        return formatDecimal(std::trunc(number * 100), 0) + "%";
    if (number == std::trunc(number) && std::abs(number) < 0x1p53)
        return formatDecimal(number, 0);
    if (subtype.find('#') == subtype.npos)
        return formatDecimal(number);
    const size_t point = subtype.find('.');
    return formatDecimal(number, point == subtype.npos ? 0 : int(std::min<size_t>(subtype.size() - point - 1, 20)));
}

void write(std::string& text, const SubstitutionSegment& segment, std::span<const Value> arguments)
{
    if (segment.paramIndex >= arguments.size())
        return;
    const Value& value = arguments[segment.paramIndex];
    const bool isDate = segment.type == "date";
    if (segment.type == "number")
        text += formatNumber(value, segment.subtype);
    else if (isDate || segment.type == "time") {
        const Date date = value.kind() == Value::Kind::Number ? Date{value.toNumber()} : value.date();
        const bool isShort = segment.subtype == "short" || segment.subtype == "medium";
        text += date.isSet() ? formatDate(date, isDate, isShort) : value.toText();
    } else
        text += isolated(value.toText());
}

void write(std::string& text, const TranslationSegments&, std::span<const Value> arguments);

void write(std::string& text, const LiteralTranslationSegment& segment, std::span<const Value>)
{
    text += segment.part;
}

void write(std::string& text, const ChoiceTranslationSegment& segment, std::span<const Value> arguments)
{
    const double number = segment.paramIndex < arguments.size() ? arguments[segment.paramIndex].toNumber() : unset;
    for (const ChoicePart& part : segment.parts) {
        if (part.applies(number))
            return write(text, part.segments, arguments);
    }
    if (!arguments.empty())
        log(Level::TRACE, "No choice pattern applied for pattern " + segment.pattern + ", returning value unmodified!");
    text += numberText(number);
}

void write(std::string& text, const TranslationSegments& segments, std::span<const Value> arguments)
{
    for (const TranslationSegment& segment : segments)
        std::visit([&](const auto& each) { write(text, each, arguments); }, segment);
}

}

TranslationSegments TranslationParser::parse(std::string_view pattern)
{
    return Reader(pattern, 0).read();
}

std::string process(const TranslationSegments& segments, std::span<const Value> arguments)
{
    std::string text;
    write(text, segments, arguments);
    return text;
}

}
