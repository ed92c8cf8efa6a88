#include "kit/EditedText.h"

using namespace kit;

namespace {

// Each sign stands for a key; all other characters are typed.
//   < > caret one character back, forth    [ ] by words    { } to the ends    ^ the next movement selects
//   - erases before the caret, + after it, = the word before it    ( undo  ) redo
void press(EditedText& text, std::string_view keys)
{
    using Step = EditedText::Step;
    bool selects = false;
    auto move = [&](size_t place) { text.moveTo(place, std::exchange(selects, false)); };
    for (size_t key = 0; key < keys.size(); ++key) {
        switch (keys[key]) {
        case '<':
            move(text.before(text.caret(), Step::Character));
            break;
        case '>':
            move(text.after(text.caret(), Step::Character));
            break;
        case '[':
            move(text.before(text.caret(), Step::Word));
            break;
        case ']':
            move(text.after(text.caret(), Step::Word));
            break;
        case '{':
            move(0);
            break;
        case '}':
            move(text.text().size());
            break;
        case '^':
            selects = true;
            break;
        case '-':
            text.eraseBefore(Step::Character);
            break;
        case '+':
            text.eraseAfter(Step::Character);
            break;
        case '=':
            text.eraseBefore(Step::Word);
            break;
        case '(':
            text.undo();
            break;
        case ')':
            text.redo();
            break;
        default:
            text.type(keys.substr(key, 1));
        }
    }
}

}

TEST(EditedText, FollowsTheKeys)
{
    struct Case {
        const char *before, *keys, *after; // "|" marks the caret, "_" the other end of the selection
    };
    for (const Case& each : {
             Case{"", "hello", "hello|"},
             {"one two", "<<x", "one tx|wo"},
             {"one two", "[x", "one x|two"},
             {"one, two  three", "{]", "one|, two  three"},
             {"one two three", "[[^]", "one _two |three"},
             {"one two", "^{x", "x|"},
             {"one two", "^[-", "one |"},
             {"one two", "=", "one |"},
             {"one two", "{+", "|ne two"},
             {"e\u0301e\u0301", "-", "e\u0301|"}, // a letter and its accent are one character
             {"\U0001F468\u200D\U0001F469\u200D\U0001F467!", "<-", "|!"}, // so is an emoji of several parts
             {"", "abc(", "|"}, // characters typed in a row are undone together
             {"", "abc<x((", "|"},
             {"", "abc<x(()", "abc|"},
             {"", "abc---(", "abc|"},
             {"abc", "^{x(", "|abc_"},
             {"abc", "(-+)", "ab|"},
         }) {
        EditedText text;
        text.setText(each.before);
        press(text, each.keys);
        std::string shown = text.text();
        if (text.hasSelection()) {
            bool isForward = text.caret() == text.end();
            shown.insert(text.end(), isForward ? "|" : "_");
            shown.insert(text.begin(), isForward ? "_" : "|");
        } else {
            shown.insert(text.caret(), "|");
        }
        EXPECT_EQ(shown, each.after) << each.before << " + " << each.keys;
    }
}

TEST(EditedText, TakesOnlyWhatIsAllowed)
{
    struct Case {
        EditedText::Rules rules;
        const char *before, *pasted, *after;
    };
    for (const Case& each : {
             Case{{}, "", "a\tb\r\nc\x7F", "ab c"}, {{.multiline = true}, "", "a\r\nb\rc", "a\nb\nc"},
             {{}, "", "a secret\r\n", "a secret"}, {{.allowed = "0-9"}, "1", "2a3", "123"}, {{.allowed = ""}, "", "abc", ""},
             {{.maxChars = 4}, "ab", "cdef", "abcd"},
             {{.maxChars = 4}, "abc", "\U0001F600", "abc"}, // the emoji takes two units, but only one is free
             {{.maxChars = 2}, "abcd", "e", "abcd"}, // a longer text set by code isn't cut
         }) {
        EditedText text;
        text.rules = each.rules;
        text.setText(each.before);
        text.paste(each.pasted);
        EXPECT_EQ(text.text(), each.after) << each.before << " + " << each.pasted;
    }

    EditedText text;
    text.rules.capitals = Capitals::Words;
    press(text, "jane o'hara");
    EXPECT_EQ(text.text(), "Jane O'hara");
    text.rules.capitals = Capitals::All;
    press(text, " ab");
    text.paste("cd"); // only typed text is capitalised
    EXPECT_EQ(text.text(), "Jane O'hara ABcd");

    text.setText("my secret word");
    text.rules.isPassword = true;
    text.selectWord(4);
    EXPECT_EQ(text.selected(), "my secret word");
}
