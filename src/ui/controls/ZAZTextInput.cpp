#include "ui/controls/ZAZTextInput.h"
#include "reflect/Describe.h"

namespace ui::controls {

void ZAZTextInput::setTextureScale(double scale)
{
    if (!_scale.set(scale))
        return;
    for (Look look : {Normal, Focused, Disabled})
        _scale.applyTo(backgroundSkin(look).get());
}

void ZAZTextInput::setBackgroundSkin(Ref<display::DisplayObject> skin)
{
    _scale.applyTo(skin.get());
    TextInput::setBackgroundSkin(std::move(skin));
}

void ZAZTextInput::setBackgroundFocusedSkin(Ref<display::DisplayObject> skin)
{
    _scale.applyTo(skin.get());
    TextInput::setBackgroundFocusedSkin(std::move(skin));
}

void ZAZTextInput::setBackgroundDisabledSkin(Ref<display::DisplayObject> skin)
{
    _scale.applyTo(skin.get());
    TextInput::setBackgroundDisabledSkin(std::move(skin));
}

void ZAZTextInput::describe(Describe<ZAZTextInput>& c)
{
    using T = ZAZTextInput;
    c.base<TextInput>();
    c.property<&T::textureScale, &T::setTextureScale>();
    c.readOnly<&T::textEditorText>();
}

}
