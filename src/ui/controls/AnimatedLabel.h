#pragma once
#include "animations/AnimationTween.h"
#include "kit/Label.h"
#include "ui/controls/text/AnimatedBitmapFontTextRenderer.h"

namespace ui::controls {

// A label in the game's big letters, for wins, balances and titles. Each character can appear, stay and disappear with its own
// animation, one shortly after the other. The label keeps the size given by the layout, whatever its text.
class AnimatedLabel : public kit::Label {
public:
    AnimatedLabel();

    void setText(std::string_view) override; // setting the same text again repeats the animations; an empty text becomes a blank
    const Ref<display::BitmapFont>& font() const { return _looks.font; }
    void setFont(Ref<display::BitmapFont>);
    Color color() const { return _looks.color; }
    void setColor(Color);
    display::TextAlign align() const { return _looks.align; }
    void setAlign(display::TextAlign);
    bool shrinkToFit() const { return _shrinksToFit; } // reduces the letters if the label is too narrow
    void setShrinkToFit(bool);
    bool clip() const { return _clips; } // hides everything outside of the label
    void setClip(bool);

    using Moment = text::AnimatedBitmapFontTextRenderer::Moment;
    struct Movement {
        Ref<const animations::AnimationTween> make;
        double stagger = unset; // seconds between two characters; negative: begins with the last character
    };
    const Movement& movement(Moment moment) const { return _movements[moment]; }
    void setMovement(Moment, Movement);

    // Layouts may set these, but they have no effect: letters are always drawn as their font says.
    double size = unset, letterSpacing = 0;
    bool isKerningEnabled = true;
    static void describe(Describe<AnimatedLabel>&);

protected:
    text::AnimatedBitmapFontTextRenderer& renderer();
    Ref<kit::TextRenderer> makeTextRenderer() override;
    void attachTextRenderer(Ref<kit::TextRenderer>) override;
    bool autoSizeIfNeeded() override;
    bool applySize(double width, double height) override;

private:
    void passMovement(Moment);
    void passClip();

    text::AnimatedBitmapFontTextRenderer::Looks _looks;
    std::array<Movement, 3> _movements;
    bool _clips = false, _shrinksToFit = false;
};

}
