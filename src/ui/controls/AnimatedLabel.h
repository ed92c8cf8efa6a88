#pragma once
#include "animations/AnimationTween.h"
#include "kit/Label.h"
#include "ui/controls/text/AnimatedBitmapFontTextRenderer.h"

namespace ui::controls {

// Wins, balances and titles in the game's big letters. Each character may come, stay and go with a movement of its own, one a
// little after the other. It is as large as the layout makes it, whatever its text.
class AnimatedLabel : public kit::Label {
public:
    AnimatedLabel();

    void setText(std::string_view) override; // also the same again moves; no text is a blank
    const Ref<display::BitmapFont>& font() const { return _looks.font; }
    void setFont(Ref<display::BitmapFont>);
    Color color() const { return _looks.color; }
    void setColor(Color);
    display::TextAlign align() const { return _looks.align; }
    void setAlign(display::TextAlign);
    bool shrinkToFit() const { return _shrinksToFit; } // smaller letters when the label is too narrow
    void setShrinkToFit(bool);
    bool clip() const { return _clips; } // nothing shows outside of the label
    void setClip(bool);

    using Moment = text::AnimatedBitmapFontTextRenderer::Moment;
    struct Movement {
        Ref<const animations::AnimationTween> make;
        double stagger = unset; // seconds from one character to the next; negative from the last to the first
    };
    const Movement& movement(Moment moment) const { return _movements[moment]; }
    void setMovement(Moment, Movement);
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
