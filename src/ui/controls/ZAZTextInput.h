#pragma once
#include "kit/TextInput.h"
#include "ui/controls/SkinScale.h"

namespace ui::controls {

class ZAZTextInput : public kit::TextInput {
public:
    double textureScale() const { return _scale.shown(backgroundSkin().get()); } // of its backgrounds
    void setTextureScale(double);
    void setBackgroundSkin(Ref<display::DisplayObject>) override;
    void setBackgroundFocusedSkin(Ref<display::DisplayObject>) override;
    void setBackgroundDisabledSkin(Ref<display::DisplayObject>) override;
    std::string textEditorText() const { return text(); }
    static void describe(Describe<ZAZTextInput>&);

private:
    SkinScale _scale;
};

}
