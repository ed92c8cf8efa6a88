#include "kit/FieldTextEditor.h"
#include "device/Clipboard.h"
#include "device/Input.h"
#include "display/Display.h"
#include "display/Quad.h"
#include "display/QuadBatch.h"
#include "display/Touch.h"
#include "display/text/TextField.h"
#include "kit/ChangeEvent.h"
#include "kit/TextRenderer.h"

namespace kit {

namespace {

constexpr Color selectionColor = 0x2F8CFF;
constexpr double blinkSeconds = 0.5;

}

FieldTextEditor::FieldTextEditor()
    : _selection(make<display::QuadBatch>())
    , _field(make<display::TextField>())
    , _caret(make<display::Quad>())
{
    addChild(_selection);
    addChild(_field);
    addChild(_caret);
    _caret->setVisible(false);
}

// Drawing

Size FieldTextEditor::measureText()
{
    showText();
    return {_field->widthAt(), _field->textHeight()};
}

double FieldTextEditor::baseline() const
{
    return _field->y() + _field->baseline();
}

void FieldTextEditor::draw()
{
    Size size = measureText();
    setMeasuredSize(size.width, size.height);
    setClipRect(Rect{0, 0, actualWidth(), actualHeight()});
    // A line that doesn't fit scrolls with the caret.
    _field->setWordWrap(rules.multiline);
    _field->setWidth(rules.multiline ? actualWidth() : std::max(actualWidth(), size.width));
    showCaret();
}

void FieldTextEditor::showText()
{
    std::string shown = text();
    shown.insert(_edited.caret(), _composed);
    _field->setFormat(format());
    _field->setText(rules.isPassword ? hidden(shown) : shown);
}

void FieldTextEditor::showCaret()
{
    size_t begin = shownPlace(_edited.begin()), end = shownPlace(_edited.end());
    size_t place = shownPlace(_edited.caret());
    Rect caret = _field->caret(place);
    double thickness = std::max(1., caret.height / 20);
    if (_isTyping) {
        // Scroll only as far as necessary to see the caret, and never beyond the text.
        auto follow = [](double scroll, double from, double to, double room, double whole) {
            return std::clamp(std::clamp(scroll, to - room, from), 0., std::max(0., whole - room));
        };
        _scroll.x = follow(_scroll.x, caret.x, caret.x + thickness, actualWidth(), _field->width() + thickness);
        _scroll.y = follow(_scroll.y, caret.y, caret.y + caret.height, actualHeight(), _field->textHeight());
    } else {
        _scroll = {};
    }
    _field->setX(-_scroll.x);
    _field->setY(-_scroll.y);

    _selection->reset();
    _selection->setX(-_scroll.x);
    _selection->setY(-_scroll.y);
    if (_isTyping) {
        for (const Rect& box : _field->boxes(begin, end))
            addBox(*_selection, box, selectionColor, 0.8);
        size_t composed = _edited.characterAt(_edited.caret());
        if (!_composed.empty())
            for (const Rect& box : _field->boxes(composed, place))
                addBox(*_selection, {box.x, box.bottom() - thickness, box.width, thickness}, format().color);
    }
    _caret->setX(caret.x - _scroll.x);
    _caret->setY(caret.y - _scroll.y);
    _caret->setScaleX(thickness);
    _caret->setScaleY(caret.height);
    _caret->setColor(format().color);
    tellCaret();
}

void FieldTextEditor::tellCaret()
{
    if (!_isTyping)
        return;
    Rect caret = _caret->bounds(stage());
    if (_display && stage()) {
        const Rect& viewport = _display->viewport();
        double scale = viewport.width / stage()->width();
        caret = {viewport.x + caret.x * scale, viewport.y + caret.y * scale, caret.width * scale, caret.height * scale};
    }
    _input->beginText(caret);
}

size_t FieldTextEditor::shownPlace(size_t place) const
{
    size_t character = _edited.characterAt(place);
    if (_composed.empty() || place < _edited.caret())
        return character;
    return character + _field->numCharacters() - _edited.characters();
}

size_t FieldTextEditor::placeAt(Point point) const
{
    return _edited.placeOf(_field->indexAt(point + _scroll));
}

// Typing

void FieldTextEditor::setText(std::string_view text)
{
    if (text == this->text())
        return;
    _edited.setText(text);
    _composed.clear();
    invalidate(Dirty::Data);
    ChangeEvent event(false);
    dispatch(event);
}

void FieldTextEditor::selectRange(size_t begin, size_t end)
{
    _edited.select(begin, end);
    invalidate(Dirty::Selected);
}

void FieldTextEditor::startTyping()
{
    if (std::exchange(_isTyping, true))
        return;
    _edited.rules = rules;
    listen(_input->text, &FieldTextEditor::type);
    listen(_input->composing, &FieldTextEditor::compose);
    _ignoresText = true;
    later(0, [this] { _ignoresText = false; });
    _caret->setVisible(true);
    _blinking = every(blinkSeconds, [this] { _caret->setVisible(!_caret->visible()); });
    tellCaret();
    invalidate(Dirty::Selected);
}

void FieldTextEditor::stopTyping()
{
    if (!std::exchange(_isTyping, false))
        return;
    ignore(_input->text);
    ignore(_input->composing);
    keepComposed(); // without a "change", which might fill a list again under the finger that has ended the typing
    _blinking.cancel();
    _caret->setVisible(false);
}

// What isn't final yet stays as the player sees it: in Korean, the last syllable of every text.
void FieldTextEditor::keepComposed()
{
    _input->endText();
    _edited.type(std::exchange(_composed, {}));
    invalidate(Dirty::Data);
}

void FieldTextEditor::finish(bool isChanged)
{
    _caret->setVisible(_isTyping);
    _blinking.restart();
    invalidate(isChanged ? Dirty::Data : Dirty::Selected);
    if (!isChanged)
        return;
    ChangeEvent event(true);
    dispatch(event);
}

void FieldTextEditor::type(const std::string& text)
{
    _composed.clear();
    _edited.rules = rules;
    if (isEditable && !_ignoresText)
        finish(_edited.type(text));
}

void FieldTextEditor::compose(const std::string& text)
{
    if (!isEditable)
        return;
    bool isChanged = !text.empty() && _edited.erase(); // the composed text replaces the selection
    _composed = text;
    finish(isChanged);
    invalidate(Dirty::Data);
}

void FieldTextEditor::press(Point point, int tapCount)
{
    _edited.rules = rules;
    const bool isChanged = !_composed.empty();
    if (isChanged) { // it would move with the caret
        keepComposed();
        tellCaret();
    }
    validate(); // find the touched character in the updated text
    size_t place = placeAt(point);
    if (tapCount >= 3)
        _edited.selectAll();
    else if (tapCount == 2)
        _edited.selectWord(place);
    else
        _edited.moveTo(place, false);
    _keepsWord = tapCount >= 2;
    finish(isChanged);
}

void FieldTextEditor::drag(Point point)
{
    const size_t place = placeAt(point);
    if (_keepsWord && place >= _edited.begin() && place <= _edited.end()) // no hand is quite still while it taps
        return;
    _keepsWord = false;
    _edited.moveTo(place, true);
    finish(false);
}

// Keys

void FieldTextEditor::keyed(const display::KeyEvent& event)
{
    if (event.type() != display::EventType::KeyDown)
        return;
    _ignoresText = false;
    if (!_composed.empty() || (event.ctrl && event.alt)) // for the input method, or a letter typed with AltGr
        return;
    using enum device::Key::Code;
    using Step = EditedText::Step;
    Step step = event.ctrl ? Step::Word : Step::Character;
    _edited.rules = rules;
    auto move = [&](size_t place) {
        _edited.moveTo(place, event.shift);
        finish(false);
    };
    // Without Shift, the arrows move the caret to an end of the selection.
    bool leaves = _edited.hasSelection() && !event.shift && !event.ctrl;
    switch (event.code) {
    case Left:
        return move(leaves ? _edited.begin() : _edited.before(_edited.caret(), step));
    case Right:
        return move(leaves ? _edited.end() : _edited.after(_edited.caret(), step));
    case Up:
    case Down:
        return rules.multiline ? move(nextLine(event.code == Up ? -1 : 1)) : void();
    case Home:
        return move(event.ctrl ? 0 : lineEnd(-std::numeric_limits<double>::infinity()));
    case End:
        return move(event.ctrl ? text().size() : lineEnd(std::numeric_limits<double>::infinity()));
    case Backspace:
        return isEditable ? finish(_edited.eraseBefore(step)) : void();
    case Delete:
        return isEditable ? finish(_edited.eraseAfter(step)) : void();
    case Enter:
    case KeypadEnter:
        if (rules.multiline && !event.ctrl)
            return isEditable ? finish(_edited.type("\n")) : void();
        if (!event.repeat)
            dispatch(display::EventType::Enter);
        return;
    default:
        if (event.ctrl)
            keyWithCtrl(event.code);
    }
}

void FieldTextEditor::keyWithCtrl(int code)
{
    switch (code) {
    case 'A':
        _edited.selectAll();
        return finish(false);
    case 'C':
        return copy();
    case 'X':
        copy();
        return isEditable && !rules.isPassword ? finish(_edited.erase()) : void();
    case 'V':
        return isEditable ? finish(_edited.paste(_clipboard->text())) : void();
    case 'Z':
        return isEditable ? finish(_edited.undo()) : void();
    case 'Y':
        return isEditable ? finish(_edited.redo()) : void();
    }
}

void FieldTextEditor::copy()
{
    if (_edited.hasSelection() && !rules.isPassword)
        _clipboard->set(std::string(_edited.selected()));
}

size_t FieldTextEditor::lineEnd(double x) const
{
    Rect caret = _field->caret(_edited.characterAt(_edited.caret()));
    return _edited.placeOf(_field->indexAt({x, caret.y + caret.height / 2}));
}

size_t FieldTextEditor::nextLine(int direction) const
{
    Rect caret = _field->caret(_edited.characterAt(_edited.caret()));
    double y = caret.y + caret.height * (0.5 + direction);
    if (y < 0)
        return 0;
    return y > _field->textHeight() ? text().size() : _edited.placeOf(_field->indexAt({caret.x, y}));
}

}
