#include "kit/EditedText.h"
#include "base/Text.h"
#include "display/text/Borders.h"
#include <unicode/uchar.h>
#include <unicode/utf8.h>

namespace kit {

namespace {

constexpr size_t mostChanges = 500;

bool isBlank(std::string_view text, size_t place)
{
    int32_t at = int32_t(place);
    UChar32 character;
    U8_NEXT_UNSAFE(text.data(), at, character);
    return u_isUWhiteSpace(character);
}

// Removes control characters. If the text has only one line, line breaks become blanks, but for the one that often comes with a
// copied line: a password wouldn't fit any more.
std::string cleaned(std::string_view text, bool multiline)
{
    if (!multiline)
        text = text.substr(0, text.find_last_not_of("\r\n") + 1);
    std::string clean;
    for (size_t place = 0; place < text.size(); ++place) {
        auto letter = uint8_t(text[place]);
        if (letter == '\r' && place + 1 < text.size() && text[place + 1] == '\n')
            continue;
        if (letter == '\r' || letter == '\n')
            clean += multiline ? '\n' : ' ';
        else if (letter >= ' ' && letter != 0x7F)
            clean += char(letter);
    }
    return mendUtf8(clean);
}

std::string capitalized(std::string_view text, Capitals capitals, bool isWordStart)
{
    std::string result;
    for (size_t place = 0; place < text.size();) {
        UChar32 character;
        U8_NEXT_UNSAFE(text.data(), place, character);
        UChar32 shown = capitals == Capitals::All ? u_toupper(character) : isWordStart ? u_totitle(character) : character;
        isWordStart = u_isUWhiteSpace(character);
        std::array<char, U8_MAX_LENGTH> bytes;
        size_t length = 0;
        U8_APPEND_UNSAFE(bytes.data(), length, shown);
        result.append(bytes.data(), length);
    }
    return result;
}

}

const std::vector<uint32_t>& EditedText::places() const
{
    if (_places.empty())
        _places = display::borders(_text, display::Border::Character);
    return _places;
}

size_t EditedText::characterAt(size_t place) const
{
    return _text.empty() ? 0 : std::upper_bound(places().begin(), places().end(), place) - places().begin() - 1;
}

size_t EditedText::placeOf(size_t character) const
{
    return places()[std::min(character, places().size() - 1)];
}

void EditedText::setText(std::string_view text)
{
    _text = mendUtf8(text);
    _places.clear();
    _changes.clear();
    _done = 0;
    select(_text.size(), _text.size());
}

void EditedText::select(size_t anchor, size_t caret)
{
    _anchor = placeOf(characterAt(std::min(anchor, _text.size())));
    _caret = placeOf(characterAt(std::min(caret, _text.size())));
    _isRunning = false;
}

void EditedText::selectWord(size_t place)
{
    if (rules.isPassword)
        return selectAll();
    std::vector<uint32_t> words = display::borders(_text, display::Border::Word);
    auto end = std::upper_bound(words.begin(), std::prev(words.end()), place);
    if (end != words.begin())
        select(*std::prev(end), *end);
}

size_t EditedText::before(size_t place, Step step) const
{
    if (step == Step::All || (step == Step::Word && rules.isPassword))
        return 0;
    if (step == Step::Character) {
        size_t character = characterAt(place);
        return placeOf(character ? character - 1 : 0);
    }
    std::vector<uint32_t> words = display::borders(_text, display::Border::Word);
    auto word = std::lower_bound(words.begin(), words.end(), place);
    while (word != words.begin() && isBlank(_text, *--word)) { }
    return *word;
}

size_t EditedText::after(size_t place, Step step) const
{
    if (step == Step::All || (step == Step::Word && rules.isPassword))
        return _text.size();
    if (step == Step::Character)
        return placeOf(characterAt(place) + 1);
    std::vector<uint32_t> words = display::borders(_text, display::Border::Word);
    auto word = std::upper_bound(words.begin(), words.end(), place);
    while (word != words.end() && *word < _text.size() && isBlank(_text, *word))
        ++word;
    return word == words.end() ? _text.size() : *word;
}

std::string EditedText::allowed(std::string_view text, bool isTyped) const
{
    std::string result = cleaned(text, rules.multiline);
    if (isTyped && rules.capitals != Capitals::None)
        result = capitalized(result, rules.capitals, begin() == 0 || isBlank(_text, before(begin(), Step::Character)));
    result = restricted(result, rules.allowed);
    if (rules.maxChars > 0) {
        size_t kept = utf16Length(_text) - utf16Length(selected());
        size_t room = size_t(rules.maxChars) > kept ? size_t(rules.maxChars) - kept : 0;
        std::vector<uint32_t> characters = display::borders(result, display::Border::Character);
        for (size_t next = 1; next < characters.size(); ++next) {
            size_t begin = characters[next - 1],
                   length = utf16Length(std::string_view(result).substr(begin, characters[next] - begin));
            if (length > room) {
                result.resize(begin);
                break;
            }
            room -= length;
        }
    }
    return result;
}

bool EditedText::write(std::string_view text, bool isTyped)
{
    std::string written = allowed(text, isTyped);
    if (written.empty())
        return false;
    replace(begin(), end() - begin(), written, isTyped ? Change::Typing : Change::Other);
    return true;
}

bool EditedText::erase()
{
    if (!hasSelection())
        return false;
    replace(begin(), end() - begin(), "", Change::Other);
    return true;
}

bool EditedText::eraseBefore(Step step)
{
    if (hasSelection())
        return erase();
    size_t from = before(_caret, step);
    if (from == _caret)
        return false;
    replace(from, _caret - from, "", Change::Erasing);
    return true;
}

bool EditedText::eraseAfter(Step step)
{
    if (hasSelection())
        return erase();
    size_t to = after(_caret, step);
    if (to == _caret)
        return false;
    replace(_caret, to - _caret, "", Change::Erasing);
    return true;
}

void EditedText::replace(size_t at, size_t length, std::string_view written, Change::Kind kind)
{
    Change change{at, _text.substr(at, length), std::string(written), _anchor, _caret, kind};
    _changes.resize(_done);
    if (!joinLast(change)) {
        if (_changes.size() == mostChanges)
            _changes.erase(_changes.begin());
        _changes.push_back(std::move(change));
    }
    _done = _changes.size();
    apply(at, length, written);
    _isRunning = kind != Change::Other;
}

// Successive typing, or erasing, is undone in one step.
bool EditedText::joinLast(const Change& next)
{
    if (!_isRunning || _changes.empty() || _changes.back().kind != next.kind)
        return false;
    Change& last = _changes.back();
    if (next.kind == Change::Typing && next.removed.empty() && next.at == last.at + last.written.size()) {
        last.written += next.written;
    } else if (next.kind == Change::Erasing && next.at + next.removed.size() == last.at) {
        last.removed.insert(0, next.removed);
        last.at = next.at;
    } else if (next.kind == Change::Erasing && next.at == last.at) {
        last.removed += next.removed;
    } else {
        return false;
    }
    return true;
}

void EditedText::apply(size_t at, size_t length, std::string_view written)
{
    _text.replace(at, length, written);
    _places.clear();
    select(at + written.size(), at + written.size());
}

bool EditedText::undo()
{
    if (!_done)
        return false;
    const Change& change = _changes[--_done];
    apply(change.at, change.written.size(), change.removed);
    select(change.anchor, change.caret);
    return true;
}

bool EditedText::redo()
{
    if (_done == _changes.size())
        return false;
    const Change& change = _changes[_done++];
    apply(change.at, change.removed.size(), change.written);
    return true;
}

}
