#pragma once
#include "kit/Control.h"
#include "kit/EditedText.h"
#include "kit/Forward.h"
#include "kit/Hold.h"
#include "kit/Padding.h"
#include "kit/Skins.h"

namespace display {
class Stage;
}

namespace kit {

// A field into which the player types. It sends "change" (a ChangeEvent), "enter", "focusIn" and "focusOut". Only text inputs can
// have the keyboard focus, one at a time.
class TextInput : public Control {
public:
    std::string text() const;
    void setText(std::string_view); // for code: no restriction applies
    void selectRange(size_t begin, size_t end); // bytes, moved back to character borders
    void setFocus(); // if it isn't on the stage yet, this is done there
    void clearFocus();
    bool hasFocus() const { return bool(_services); }
    TextEditor& editor();
    TextRenderer& promptRenderer();

    const std::string& prompt() const { return _promptText; } // shown while the text is empty
    void setPrompt(std::string);
    int maxChars() const { return _rules.maxChars; } // in 16-bit units; 0: any number
    void setMaxChars(int count) { changeRule(_rules.maxChars, count); }
    const std::optional<std::string>& restrict() const { return _rules.allowed; } // allowed characters, see base/Text.h
    void setRestrict(std::optional<std::string> pattern) { changeRule(_rules.allowed, std::move(pattern)); }
    bool displayAsPassword() const { return _rules.isPassword; }
    void setDisplayAsPassword(bool hide) { changeRule(_rules.isPassword, hide); }
    bool multiline() const { return _rules.multiline; }
    void setMultiline(bool multiline) { changeRule(_rules.multiline, multiline); }
    bool isEditable() const { return _isEditable; }
    void setIsEditable(bool editable) { changeRule(_isEditable, editable); }
    bool isFocusEnabled() const { return _isFocusEnabled; }
    void setIsFocusEnabled(bool);

    // These are stretched to the size of the input. Normal is used if another one is missing.
    enum Look { Normal, Focused, Disabled };
    const Ref<display::DisplayObject>& backgroundSkin(Look look = Normal) const { return _skins[look]; }
    virtual void setBackgroundSkin(Ref<display::DisplayObject> skin) { setSkin(Normal, std::move(skin)); }
    virtual void setBackgroundFocusedSkin(Ref<display::DisplayObject> skin) { setSkin(Focused, std::move(skin)); }
    virtual void setBackgroundDisabledSkin(Ref<display::DisplayObject> skin) { setSkin(Disabled, std::move(skin)); }
    const Padding& padding() const { return _padding; }
    void setPadding(const Padding&);

    void touched(const display::TouchEvent&) override;
    void keyed(const display::KeyEvent&) override;
    static void describe(Describe<TextInput>&);

protected:
    ~TextInput() override;
    void disposing() override;
    void draw() override;
    bool ownsItsArea() const override { return true; }
    void interrupted() override;

private:
    template <class T> void changeRule(T& member, T value)
    {
        member = std::move(value);
        passRules();
    }
    void passRules(); // passes them to the editor
    void setSkin(Look, Ref<display::DisplayObject>);
    void goToNext(bool backwards);
    bool canHaveFocus() const;
    void touchedAnywhere(const display::TouchEvent&);
    void checkVisible();

    Ref<TextEditor> _editor;
    Ref<TextRenderer> _prompt;
    std::string _promptText;
    EditedText::Rules _rules;
    bool _isEditable = true;
    Skins _skins{3};
    Padding _padding;
    Hold _hold;
    // Set while it has the focus.
    Weak<Services> _services;
    Weak<display::Stage> _watchedStage;
    bool _isFocusEnabled = true, _wantsFocus = false;
};

}
