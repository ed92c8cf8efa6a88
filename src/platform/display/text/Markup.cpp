#include "base/Numbers.h"
#include "base/Text.h"
#include "display/text/StyledText.h"

namespace display {

namespace {

enum class Tag : uint8_t { Font, Bold, Italic, Underline, Paragraph, Link, Break, Unknown };

constexpr std::array<std::pair<std::string_view, Tag>, 7> tags = {{{"font", Tag::Font}, {"b", Tag::Bold}, {"i", Tag::Italic},
    {"u", Tag::Underline}, {"p", Tag::Paragraph}, {"a", Tag::Link}, {"br", Tag::Break}}};

constexpr std::array<std::pair<std::string_view, char>, 5> entities
    = {{{"&amp;", '&'}, {"&lt;", '<'}, {"&gt;", '>'}, {"&quot;", '"'}, {"&apos;", '\''}}};

bool isLetter(char letter)
{
    return (letter >= 'a' && letter <= 'z') || (letter >= 'A' && letter <= 'Z');
}

class Reader {
public:
    Reader(StyledText& target, std::string_view markup, const TextStyle& plain)
        : _target(target)
        , _markup(markup)
        , _plain(plain)
    {
        _target.text.clear();
        _target.styles.assign(1, plain);
        _target.spans.assign(1, {0, 0});
        _target.alignments.clear();
    }

    void read()
    {
        while (_place < _markup.size()) {
            char letter = _markup[_place];
            if (letter == '<' && readTag())
                continue;
            if (letter == '&' && readEntity())
                continue;
            size_t end = std::min(_markup.find_first_of("<&", _place + 1), _markup.size());
            write(_markup.substr(_place, end - _place));
            _place = end;
        }
    }

private:
    struct Open { // a tag that was not closed yet
        Tag tag;
        std::optional<Color> color;
        std::optional<double> size;
        std::string face;
        std::optional<TextAlign> align;
    };

    void write(std::string_view text)
    {
        if (_isParagraphOver)
            startLine();
        bool isLineStart = _target.text.empty() || _target.text.back() == '\n';
        if (isLineStart && _align != (_target.alignments.empty() ? std::nullopt : _target.alignments.back().align))
            _target.alignments.push_back({_target.text.size(), _align});
        if (_target.spans.back().style != _style)
            _target.spans.push_back({_target.text.size(), _style});
        _target.text += text;
    }

    void startLine()
    {
        _isParagraphOver = false;
        _target.text += '\n';
    }

    bool readEntity()
    {
        for (auto [name, letter] : entities)
            if (_markup.substr(_place, name.size()) == name) {
                write({&letter, 1});
                _place += name.size();
                return true;
            }
        return false;
    }

    // False when this is no tag.
    bool readTag()
    {
        size_t begin = _place + 1;
        bool isEnd = begin < _markup.size() && _markup[begin] == '/';
        begin += isEnd;
        if (begin >= _markup.size() || !isLetter(_markup[begin]))
            return false;
        size_t end = _hasTags ? _markup.find('>', begin) : _markup.npos;
        if (end == _markup.npos) {
            _hasTags = false; // no later tag can end either
            return false;
        }
        _place = end + 1;

        std::string_view inside = _markup.substr(begin, end - begin);
        size_t nameEnd = std::min(inside.find_first_of(" \t\n/"), inside.size());
        std::string name = lowerCase(inside.substr(0, nameEnd));
        auto known = std::find_if(tags.begin(), tags.end(), [&](const auto& tag) { return tag.first == name; });
        if (known == tags.end())
            return true;
        if (known->second == Tag::Break)
            write("\n");
        else if (isEnd)
            close(known->second);
        else
            open(known->second, inside.substr(nameEnd));
        return true;
    }

    void open(Tag tag, std::string_view attributes)
    {
        if (tag == Tag::Paragraph && (_isParagraphOver || (!_target.text.empty() && _target.text.back() != '\n')))
            startLine();
        Open opened{tag};
        readAttributes(attributes, opened);
        _open.push_back(std::move(opened));
        ++_counts[size_t(tag)];
        updateStyle();
    }

    void close(Tag tag)
    {
        if (!_counts[size_t(tag)])
            return;
        --_counts[size_t(tag)];
        auto last = std::find_if(_open.rbegin(), _open.rend(), [&](const Open& open) { return open.tag == tag; });
        _open.erase(std::next(last).base());
        if (tag == Tag::Paragraph)
            _isParagraphOver = true;
        updateStyle();
    }

    void readAttributes(std::string_view text, Open& tag)
    {
        while (true) {
            size_t begin = text.find_first_not_of(" \t\n/");
            size_t sign = text.find('=');
            if (begin == text.npos || sign == text.npos || sign < begin)
                return;
            std::string name = lowerCase(text.substr(begin, text.find_last_not_of(" \t\n", sign - 1) + 1 - begin));
            size_t value = text.find_first_not_of(" \t\n", sign + 1);
            if (value == text.npos)
                return;
            bool isQuoted = text[value] == '"' || text[value] == '\'';
            size_t end = isQuoted ? text.find(text[value], value + 1) : text.find_first_of(" \t\n", value);
            setAttribute(tag, name, text.substr(value + isQuoted, std::min(end, text.size()) - value - isQuoted));
            if (end == text.npos)
                return;
            text.remove_prefix(end + isQuoted);
        }
    }

    void setAttribute(Open& tag, std::string_view name, std::string_view value)
    {
        if (tag.tag == Tag::Paragraph && name == "align") {
            tag.align = named<TextAlign>(value);
        } else if (tag.tag == Tag::Font && name == "color") {
            double color = value.starts_with('#') ? readNumber("0x" + std::string(value.substr(1))) : readNumber(value);
            if (isSet(color))
                tag.color = Color(toUint32(color));
        } else if (tag.tag == Tag::Font && name == "size") {
            if (double size = readNumber(value); size > 0)
                tag.size = std::clamp(size, smallestLetters, largestLetters);
        } else if (tag.tag == Tag::Font && name == "face") {
            tag.face = value;
        }
    }

    // Tags may be closed in any order, so the style is calculated anew from all open ones.
    void updateStyle()
    {
        TextStyle style = _plain;
        _align.reset();
        for (size_t place = 0; place < std::min<size_t>(_open.size(), deepestMarkup); ++place) {
            const Open& tag = _open[place];
            style.font.bold |= tag.tag == Tag::Bold;
            style.font.italic |= tag.tag == Tag::Italic;
            style.underline |= tag.tag == Tag::Underline;
            style.color = tag.color.value_or(style.color);
            style.size = tag.size.value_or(style.size);
            if (!tag.face.empty())
                style.font.family = tag.face;
            if (tag.align)
                _align = tag.align;
        }
        if (style == _target.styles[_style])
            return;
        _style = style == _plain ? 0 : _target.styles.size();
        if (_style)
            _target.styles.push_back(std::move(style));
    }

    StyledText& _target;
    const std::string_view _markup;
    const TextStyle& _plain;
    size_t _place = 0;
    std::vector<Open> _open;
    std::array<size_t, tags.size()> _counts{};
    size_t _style = 0;
    std::optional<TextAlign> _align;
    bool _isParagraphOver = false; // the next character begins a new line
    bool _hasTags = true;
};

}

void setMarkup(StyledText& target, std::string_view markup, const TextStyle& style)
{
    std::string text = showable(markup);
    Reader(target, text, style).read();
}

}
