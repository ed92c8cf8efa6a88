#pragma once
#include "kit/Control.h"
#include "kit/EditedText.h"
#include "kit/Forward.h"

namespace display {
class Stage;
}

namespace kit {

// Where a player writes. It dispatches "change" (a ChangeEvent), "enter", "focusIn" and "focusOut". Only text inputs take the
// keyboard, one at a time.
class TextInput : public Control {
public:
    std::string text() const;
    void setText(std::string_view); // by code: no restriction applies
    void selectRange(size_t begin, size_t end); // bytes, moved back to character borders
    void setFocus(); // remembered until it is on the stage
    void clearFocus();
    bool hasFocus() const { return bool(_services); }
    TextEditor& editor();
    TextRenderer& promptRenderer();

    const std::string& prompt() const { return _promptText; } // shows while the text is empty
    void setPrompt(std::string);
    int maxChars() const { return _rules.maxChars; } // in 16-bit units; 0: any number
    void setMaxChars(int count) { changeRule(_rules.maxChars, count); }
    const std::optional<std::string>& restrict() const { return _rules.allowed; } // what may be written, see base/Text.h
    void setRestrict(std::optional<std::string> pattern) { changeRule(_rules.allowed, std::move(pattern)); }
    bool displayAsPassword() const { return _rules.isPassword; }
    void setDisplayAsPassword(bool hide) { changeRule(_rules.isPassword, hide); }
    bool multiline() const { return _rules.multiline; }
    void setMultiline(bool multiline) { changeRule(_rules.multiline, multiline); }
    bool isEditable() const { return _isEditable; }
    void setIsEditable(bool editable) { changeRule(_isEditable, editable); }
    bool isFocusEnabled() const { return _isFocusEnabled; }
    void setIsFocusEnabled(bool);

    // Each is stretched to the input. The others stand in for one that is missing.
    const Ref<display::DisplayObject>& backgroundSkin() const { return _skins[Normal].object; }
    virtual void setBackgroundSkin(Ref<display::DisplayObject> skin) { setSkin(Normal, std::move(skin)); }
    const Ref<display::DisplayObject>& backgroundFocusedSkin() const { return _skins[Focused].object; }
    virtual void setBackgroundFocusedSkin(Ref<display::DisplayObject> skin) { setSkin(Focused, std::move(skin)); }
    const Ref<display::DisplayObject>& backgroundDisabledSkin() const { return _skins[Disabled].object; }
    virtual void setBackgroundDisabledSkin(Ref<display::DisplayObject> skin) { setSkin(Disabled, std::move(skin)); }

    double paddingTop() const { return _paddings[0]; }
    void setPaddingTop(double padding) { setPadding(0, padding); }
    double paddingRight() const { return _paddings[1]; }
    void setPaddingRight(double padding) { setPadding(1, padding); }
    double paddingBottom() const { return _paddings[2]; }
    void setPaddingBottom(double padding) { setPadding(2, padding); }
    double paddingLeft() const { return _paddings[3]; }
    void setPaddingLeft(double padding) { setPadding(3, padding); }

    void touched(const display::TouchEvent&) override;
    void keyed(const display::KeyEvent&) override;
    static void describe(Describe<TextInput>&);

protected:
    ~TextInput() override;
    void disposing() override;
    void draw() override;
    bool ownsItsArea() const override { return true; }
    void interrupted() override { clearFocus(); }

private:
    enum Look { Normal, Focused, Disabled, NumLooks };
    struct Skin {
        Ref<display::DisplayObject> object;
        Size size; // its own
    };
    template <class T> void changeRule(T& member, T value)
    {
        member = std::move(value);
        passRules();
    }
    void passRules(); // to the editor
    void setSkin(Look, Ref<display::DisplayObject>);
    void showSkin();
    void setPadding(int side, double);
    void goToNext(bool backwards);
    bool canHaveFocus() const;
    void touchedAnywhere(const display::TouchEvent&);
    void checkVisible();

    Ref<TextEditor> _editor;
    Ref<TextRenderer> _prompt;
    std::string _promptText;
    EditedText::Rules _rules;
    bool _isEditable = true;
    std::array<Skin, NumLooks> _skins;
    Ref<display::DisplayObject> _shownSkin;
    // While it has the keyboard.
    Weak<Services> _services;
    Weak<display::Stage> _watchedStage;
    std::array<double, 4> _paddings{};
    bool _isFocusEnabled = true, _wantsFocus = false;
};

}
