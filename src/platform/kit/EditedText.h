#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace kit {

enum class Capitals : uint8_t { None, Words, All };

// A text under the player's hands: what is selected, what may be typed, and the way back. It knows no screen. Places are bytes
// and always lie between two characters as a reader counts them.
class EditedText {
public:
    struct Rules {
        std::optional<std::string> allowed; // a pattern as in base/Text.h
        int maxChars = 0; // in 16-bit units; 0: any number
        bool multiline = false;
        bool isPassword = false; // words cannot be told apart
        Capitals capitals = Capitals::None; // of letters typed
    };
    Rules rules; // for what the player does, not for setText

    const std::string& text() const { return _text; }
    void setText(std::string_view); // by code: the caret goes to the end and nothing can be undone

    size_t caret() const { return _caret; }
    size_t begin() const { return std::min(_anchor, _caret); } // of the selection
    size_t end() const { return std::max(_anchor, _caret); }
    bool hasSelection() const { return _anchor != _caret; }
    std::string_view selected() const { return std::string_view(_text).substr(begin(), end() - begin()); }
    void select(size_t anchor, size_t caret); // moved back to the borders of characters
    void selectWord(size_t place);
    void selectAll() { select(0, _text.size()); }
    void moveTo(size_t place, bool isSelecting) { select(isSelecting ? _anchor : place, place); }

    enum class Step : uint8_t { Character, Word, All };
    size_t before(size_t place, Step) const;
    size_t after(size_t place, Step) const;

    // In place of the selection. False when nothing of it may be written.
    bool type(std::string_view text) { return write(text, true); }
    bool paste(std::string_view text) { return write(text, false); }
    bool erase(); // the selection; false when there is none
    bool eraseBefore(Step);
    bool eraseAfter(Step);
    bool undo();
    bool redo();

    // The characters count from 0, like those of a text field.
    size_t characterAt(size_t place) const;
    size_t placeOf(size_t character) const;
    size_t characters() const { return characterAt(_text.size()); }

private:
    struct Change {
        size_t at;
        std::string removed, written;
        size_t anchor, caret; // before it
        enum Kind : uint8_t { Other, Typing, Erasing } kind;
    };

    const std::vector<uint32_t>& places() const;
    bool write(std::string_view, bool isTyped);
    std::string allowed(std::string_view, bool isTyped) const;
    void replace(size_t at, size_t length, std::string_view, Change::Kind);
    void apply(size_t at, size_t length, std::string_view);
    bool joinLast(const Change&);

    std::string _text;
    size_t _anchor = 0, _caret = 0;
    std::vector<Change> _changes; // the first `_done` stand, the others were undone
    size_t _done = 0;
    bool _isRunning = false; // the next letter belongs to the last change
    mutable std::vector<uint32_t> _places; // the borders of the characters; empty: to be found
};

}
