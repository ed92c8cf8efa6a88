#include "ui/controls/AnimatedLabel.h"
#include "reflect/Describe.h"

namespace ui::controls {

using text::AnimatedBitmapFontTextRenderer;

namespace {

constexpr double smallestLetters = 4;

}

AnimatedLabel::AnimatedLabel()
{
    setTouchable(false);
}

AnimatedBitmapFontTextRenderer& AnimatedLabel::renderer()
{
    return static_cast<AnimatedBitmapFontTextRenderer&>(textRenderer());
}

Ref<kit::TextRenderer> AnimatedLabel::makeTextRenderer()
{
    return make<AnimatedBitmapFontTextRenderer>();
}

void AnimatedLabel::attachTextRenderer(Ref<kit::TextRenderer> renderer)
{
    Label::attachTextRenderer(std::move(renderer));
    for (Moment moment : {Moment::In, Moment::Idle, Moment::Out})
        passMovement(moment);
    passClip();
}

void AnimatedLabel::setText(std::string_view text)
{
    Label::setText(text.empty() ? " " : text);
    if (!isDisposed())
        renderer().moveAgain();
    invalidate(kit::Dirty::Data);
}

void AnimatedLabel::setFont(Ref<display::BitmapFont> font)
{
    if (font == _looks.font)
        return;
    _looks.font = std::move(font);
    invalidate(kit::Dirty::Styles);
}

void AnimatedLabel::setColor(Color color)
{
    if (std::exchange(_looks.color, color) != color)
        invalidate(kit::Dirty::Styles);
}

void AnimatedLabel::setAlign(display::TextAlign align)
{
    if (std::exchange(_looks.align, align) != align)
        invalidate(kit::Dirty::Styles);
}

void AnimatedLabel::setShrinkToFit(bool shrinks)
{
    if (std::exchange(_shrinksToFit, shrinks) != shrinks)
        invalidate(kit::Dirty::Size);
}

void AnimatedLabel::setClip(bool clips)
{
    _clips = clips;
    passClip();
}

void AnimatedLabel::passClip()
{
    renderer().setClipRect(_clips ? std::optional(Rect{0, 0, actualWidth(), actualHeight()}) : std::nullopt);
}

void AnimatedLabel::setMovement(Moment moment, Movement movement)
{
    _movements[moment] = std::move(movement);
    passMovement(moment);
}

void AnimatedLabel::passMovement(Moment moment)
{
    const Movement& movement = _movements[moment];
    AnimatedBitmapFontTextRenderer::Maker maker;
    if (movement.make)
        maker = [make = movement.make](display::Image& image) { return make->createTween(image); };
    renderer().setAnimation(moment, std::move(maker), movement.stagger);
}

bool AnimatedLabel::applySize(double width, double height)
{
    const bool isOther = Label::applySize(width, height);
    if (isOther && _clips)
        passClip();
    return isOther;
}

// The label never takes the size of its text, but the letters may be fitted to the label.
bool AnimatedLabel::autoSizeIfNeeded()
{
    AnimatedBitmapFontTextRenderer::Looks looks = _looks;
    if (_looks.font && _shrinksToFit && isSet(explicitWidth())) {
        if (renderer().looks().font != _looks.font)
            renderer().setLooks(_looks);
        const double shown = renderer().looks().size, own = _looks.font->size();
        const double width = renderer().measureText().width * std::abs(scaleX()) / (isSet(shown) ? shown : own);
        for (double size = own; width * size > explicitWidth() && size > smallestLetters;)
            looks.size = size = std::max(size - 1, smallestLetters);
    }
    if (renderer().looks() != looks)
        renderer().setLooks(std::move(looks));
    return false;
}

namespace {

template <AnimatedLabel::Moment moment>
void describeMovement(Describe<AnimatedLabel>& c, std::string_view animation, std::string_view stagger)
{
    c.property(
        animation, [](const AnimatedLabel& label) { return label.movement(moment).make; },
        [](AnimatedLabel& label, Ref<const animations::AnimationTween> make) {
            label.setMovement(moment, {std::move(make), label.movement(moment).stagger});
        });
    c.property(
        stagger, [](const AnimatedLabel& label) { return label.movement(moment).stagger; },
        [](AnimatedLabel& label, double seconds) {
            label.setMovement(moment, {label.movement(moment).make, seconds});
        });
}

}

void AnimatedLabel::describe(Describe<AnimatedLabel>& c)
{
    using T = AnimatedLabel;
    c.base<Label>();
    c.property<&T::font, &T::setFont>();
    c.property<&T::color, &T::setColor>();
    c.property<&T::align, &T::setAlign>();
    c.fields<&T::size, &T::letterSpacing, &T::isKerningEnabled>();
    c.property<&T::clip, &T::setClip>();
    c.property<&T::shrinkToFit, &T::setShrinkToFit>();
    describeMovement<Moment::In>(c, "inAnimationTemplate", "inStagger");
    describeMovement<Moment::Idle>(c, "idleAnimationTemplate", "idleStagger");
    describeMovement<Moment::Out>(c, "outAnimationTemplate", "outStagger");
}

}
