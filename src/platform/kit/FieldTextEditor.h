#pragma once
#include "kit/TextEditor.h"
#include "wiring/Inject.h"

namespace device {
class Clipboard;
class Input;
}

namespace display {
class Display;
class Quad;
class QuadBatch;
class TextField;
}

namespace kit {

// A text editor that draws its text inside the display tree, so it is clipped, scaled and covered like any other object.
class FieldTextEditor : public TextEditor {
public:
    FieldTextEditor();

    const std::string& text() const override { return _edited.text(); }
    void setText(std::string_view) override;
    void selectRange(size_t begin, size_t end) override;
    bool isEmpty() const override { return text().empty() && _composed.empty(); }
    void startTyping() override;
    void stopTyping() override;
    void press(Point, int tapCount) override;
    void drag(Point) override;
    void keyed(const display::KeyEvent&) override;
    Size measureText() override;
    double baseline() const override;

protected:
    void draw() override;

private:
    void showText();
    void showCaret();
    void tellCaret(); // tells the system where the caret is
    void finish(bool isChanged); // to be called after each action of the player
    void type(const std::string&);
    void compose(const std::string&);
    void keepComposed();
    void copy();
    void keyWithCtrl(int code);
    size_t lineEnd(double x) const; // the position at `x` in the caret's line
    size_t nextLine(int direction) const;
    size_t shownPlace(size_t place) const; // in the shown text, which includes _composed
    size_t placeAt(Point) const;

    Inject<device::Input> _input;
    Inject<device::Clipboard> _clipboard;
    InjectOptional<display::Display> _display;

    EditedText _edited;
    std::string _composed; // text of an input method that isn't final yet; shown at the caret
    bool _isTyping = false;
    bool _ignoresText = false; // the key that has set the focus must not write its letter
    bool _keepsWord = false; // taps have selected a word or all, and the finger hasn't left that yet
    Point _scroll; // how far the text has moved to the left and up

    const Ref<display::QuadBatch> _selection;
    const Ref<display::TextField> _field;
    const Ref<display::Quad> _caret;
    Call _blinking;
};

}
