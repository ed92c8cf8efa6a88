#include "kit/TextInput.h"
#include "display/Stage.h"
#include "display/Touch.h"
#include "kit/ChangeEvent.h"
#include "kit/Services.h"
#include "kit/TextEditor.h"
#include "kit/TextRenderer.h"
#include "reflect/Describe.h"

namespace kit {

namespace {

// Collects all inputs that can get the focus, in the order of the display tree.
void collect(const display::Container& area, std::vector<TextInput*>& inputs)
{
    for (int place = 0; place < area.numChildren(); ++place) {
        display::DisplayObject* child = area.childAt(place);
        if (!child->visible())
            continue;
        if (auto* input = dynamic_cast<TextInput*>(child); input && input->isFocusEnabled() && input->isEnabled())
            inputs.push_back(input);
        else if (auto* container = dynamic_cast<display::Container*>(child))
            collect(*container, inputs);
    }
}

}

TextInput::~TextInput() = default;

void TextInput::disposing()
{
    clearFocus();
    Control::disposing();
    _skins.clear();
}

// Parts

TextEditor& TextInput::editor()
{
    if (!_editor) {
        _editor = Services::current().makeTextEditor();
        listen(*_editor, display::EventType::Change, [this](const ChangeEvent& change) {
            invalidate(Dirty::Data);
            ChangeEvent event(change.byPlayer);
            dispatch(event);
        });
        listen(*_editor, display::EventType::Enter, [this] { dispatch(display::EventType::Enter); });
        addChild(_editor);
        invalidate(Dirty::TextEditor);
    }
    return *_editor;
}

TextRenderer& TextInput::promptRenderer()
{
    if (!_prompt) {
        _prompt = Services::current().makeTextRenderer();
        _prompt->setTouchable(false);
        addChild(_prompt);
        invalidate(Dirty::TextRenderer);
    }
    return *_prompt;
}

std::string TextInput::text() const
{
    return _editor ? _editor->text() : "";
}

void TextInput::setText(std::string_view text)
{
    editor().setText(text);
}

void TextInput::selectRange(size_t begin, size_t end)
{
    editor().selectRange(begin, end);
}

void TextInput::setPrompt(std::string prompt)
{
    _promptText = std::move(prompt);
    invalidate(Dirty::Data);
}

void TextInput::passRules()
{
    if (!_editor)
        return;
    Capitals capitals = _editor->rules.capitals; // the editor has its own setting for this
    _editor->rules = _rules;
    _editor->rules.capitals = capitals;
    _editor->isEditable = _isEditable;
    _editor->invalidate(Dirty::Data);
}

// Drawing

void TextInput::setSkin(Look look, Ref<display::DisplayObject> skin)
{
    if (_skins.set(look, std::move(skin)))
        invalidate(Dirty::Skin);
}

void TextInput::setPadding(const Padding& padding)
{
    if (_padding.take(padding))
        invalidate(Dirty::Styles);
}

void TextInput::draw()
{
    editor().setEnabled(isEnabled());
    _skins.show(*this, 0, {!isEnabled() ? Disabled : hasFocus() ? Focused : Normal, Normal});
    Size content = _editor->measureText();
    if (!_promptText.empty() || _prompt) {
        promptRenderer().setText(_promptText);
        _prompt->setEnabled(isEnabled());
        Size size = _prompt->measureText();
        content = {std::max(content.width, size.width), std::max(content.height, size.height)};
    }
    Size skin = _skins.ownSize();
    setMeasuredSize(
        std::max(skin.width, content.width + _padding.width()), std::max(skin.height, content.height + _padding.height()));
    _skins.stretch({0, 0, actualWidth(), actualHeight()});

    // A single line is centred vertically, several lines begin at the top.
    double width = std::max(0., actualWidth() - _padding.width()), room = std::max(0., actualHeight() - _padding.height());
    double height = _rules.multiline ? room : std::min(room, content.height);
    auto fit = [&](Control& control) {
        placeAt(control, _padding.left, _padding.top + (room - height) / 2);
        control.setSize(width, height);
    };
    fit(*_editor);
    if (_prompt) {
        fit(*_prompt);
        _prompt->setVisible(_editor->isEmpty());
    }
    if (std::exchange(_wantsFocus, false))
        setFocus();
}

// Focus and keys

bool TextInput::canHaveFocus() const
{
    for (const DisplayObject* object = this; object; object = object->parent())
        if (!object->visible())
            return false;
    return _isFocusEnabled && isEnabled() && !isDisposed();
}

void TextInput::setIsFocusEnabled(bool enabled)
{
    _isFocusEnabled = enabled;
    if (!enabled)
        clearFocus();
}

void TextInput::setFocus()
{
    if (hasFocus() || !canHaveFocus())
        return;
    if (!stage()) {
        _wantsFocus = true;
        return invalidate(Dirty::Skin);
    }
    Ref<TextInput> self(this); // a listener may drop the last Ref to it
    Services& services = Services::current();
    Focus& focus = services.focus();
    if (TextInput* other = focus.owner())
        other->clearFocus();
    if (focus.owner() || !stage() || !canHaveFocus())
        return;
    focus.setOwner(this);
    _services = &services;
    _watchedStage = stage();
    _watchedStage->setKeyTarget(this);
    listen(*_watchedStage, display::EventType::Touch, &TextInput::touchedAnywhere);
    listen(*this, display::EventType::EnterFrame, &TextInput::checkVisible);
    editor().startTyping();
    invalidate(Dirty::Skin);
    dispatch(display::EventType::FocusIn);
}

void TextInput::clearFocus()
{
    _wantsFocus = false;
    if (!hasFocus())
        return;
    _services->focus().setOwner(nullptr);
    _services = nullptr;
    if (display::Stage* stage = _watchedStage.get()) {
        ignore(*stage, display::EventType::Touch);
        if (stage->keyTarget() == this)
            stage->setKeyTarget(nullptr);
    }
    ignore(*this, display::EventType::EnterFrame);
    _editor->stopTyping();
    invalidate(Dirty::Skin);
    dispatch(display::EventType::FocusOut);
}

void TextInput::interrupted()
{
    _hold.drop();
    clearFocus();
}

void TextInput::touchedAnywhere(const display::TouchEvent& event)
{
    for (const display::Touch* touch : event.touches(nullptr, display::TouchPhase::Began))
        if (!touch->target() || !touch->target()->isInside(*this))
            return clearFocus();
}

void TextInput::checkVisible()
{
    if (!canHaveFocus()) // it was hidden together with a parent
        return clearFocus();
    if (_prompt)
        _prompt->setVisible(_editor->isEmpty()); // an input method composes without a "change"
}

void TextInput::touched(const display::TouchEvent& event)
{
    const display::Touch* touch = _hold.follow(event, *this);
    if (!touch)
        return;
    Point point = touch->position(_editor.get());
    if (touch->phase() == display::TouchPhase::Began) {
        setFocus();
        if (hasFocus())
            _editor->press(point, touch->tapCount());
    } else if (touch->phase() == display::TouchPhase::Moved && hasFocus()) {
        _editor->drag(point);
    }
}

void TextInput::keyed(const display::KeyEvent& event)
{
    bool isDown = event.type() == display::EventType::KeyDown;
    if (isDown && event.code == device::Key::Escape)
        return clearFocus();
    if (isDown && event.code == device::Key::Tab)
        return goToNext(event.shift);
    _editor->keyed(event);
}

// The Tab key only goes to the next input within a control that has tabFocus, such as a form. Elsewhere it belongs to the game.
void TextInput::goToNext(bool backwards)
{
    const display::Container* area = parent();
    while (area && !(dynamic_cast<const Control*>(area) && static_cast<const Control*>(area)->tabFocus()))
        area = area->parent();
    if (!area)
        return;
    std::vector<TextInput*> inputs;
    collect(*area, inputs);
    auto self = std::find(inputs.begin(), inputs.end(), this);
    if (self == inputs.end() || inputs.size() < 2)
        return;
    size_t place = size_t(self - inputs.begin()) + (backwards ? inputs.size() - 1 : 1);
    TextInput& next = *inputs[place % inputs.size()];
    next.setFocus();
    next.selectRange(0, next.text().size());
}

void TextInput::describe(Describe<TextInput>& c)
{
    using T = TextInput;
    c.base<Control>();
    c.property<&T::text, &T::setText>();
    c.property<&T::prompt, &T::setPrompt>();
    c.property<&T::maxChars, &T::setMaxChars>();
    c.property<&T::restrict, &T::setRestrict>();
    c.property<&T::displayAsPassword, &T::setDisplayAsPassword>();
    c.property<&T::multiline, &T::setMultiline>();
    c.property<&T::isEditable, &T::setIsEditable>();
    c.property<&T::isFocusEnabled, &T::setIsFocusEnabled>();
    c.property(
        "backgroundSkin", [](const T& input) { return input.backgroundSkin(); },
        [](T& input, Ref<display::DisplayObject> skin) { input.setBackgroundSkin(std::move(skin)); });
    c.property(
        "backgroundFocusedSkin", [](const T& input) { return input.backgroundSkin(Focused); },
        [](T& input, Ref<display::DisplayObject> skin) { input.setBackgroundFocusedSkin(std::move(skin)); });
    c.property(
        "backgroundDisabledSkin", [](const T& input) { return input.backgroundSkin(Disabled); },
        [](T& input, Ref<display::DisplayObject> skin) { input.setBackgroundDisabledSkin(std::move(skin)); });
    describePadding(c);
    c.part<&T::editor>("textEditorProperties");
    c.part<&T::promptRenderer>("promptProperties");
}

}
