#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace kit {

enum class Capitals : uint8_t { None, Words, All };

// A text that the player edits: its selection, the rules for typing, undo and redo. It doesn't depend on a screen. Positions are
// in bytes and always lie between two characters as a reader sees them.
class EditedText {
public:
    struct Rules {
        std::optional<std::string> allowed; // a pattern as in base/Text.h
        int maxChars = 0; // in 16-bit units; 0: any number
        bool multiline = false;
        bool isPassword = false; // words can't be selected separately
        Capitals capitals = Capitals::None; // for typed letters
    };
    Rules rules; // for the player's changes, not for setText()

    const std::string& text() const { return _text; }
    void setText(std::string_view); // for code: the caret goes to the end, and nothing can be undone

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

    // These replace the selection. False if the rules allow nothing of the text.
    bool type(std::string_view text) { return write(text, true); }
    bool paste(std::string_view text) { return write(text, false); }
    bool erase(); // erases the selection; false if there is none
    bool eraseBefore(Step);
    bool eraseAfter(Step);
    bool undo();
    bool redo();

    // These convert between positions and the numbers of characters, which text fields use.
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
    std::vector<Change> _changes; // the first `_done` are in effect, the others were undone
    size_t _done = 0;
    bool _isRunning = false; // the next letter can join the last change
    mutable std::vector<uint32_t> _places; // the borders of the characters; empty: to be found
};

}
