#include "ui/controls/text/AnimatedBitmapFontTextRenderer.h"
#include "display/Painter.h"
#include "reflect/Describe.h"
#include <unicode/utf8.h>

namespace ui::controls::text {

using display::BitmapGlyph;
using display::Image;

void AnimatedBitmapFontTextRenderer::setLooks(Looks looks)
{
    _looks = std::move(looks);
    invalidate(kit::Dirty::Styles);
}

void AnimatedBitmapFontTextRenderer::setDisabledLooks(std::optional<Looks> looks)
{
    _disabledLooks = std::move(looks);
    invalidate(kit::Dirty::Styles);
}

void AnimatedBitmapFontTextRenderer::setText(std::string_view text)
{
    TextRenderer::setText(text);
    invalidate(kit::Dirty::Data);
}

void AnimatedBitmapFontTextRenderer::setCharPivot(Point share)
{
    _charPivot = share;
    invalidate(kit::Dirty::Styles);
}

void AnimatedBitmapFontTextRenderer::setSmoothing(display::Smoothing smoothing)
{
    if (std::exchange(_smoothing, smoothing) != smoothing)
        invalidate(kit::Dirty::Styles);
}

void AnimatedBitmapFontTextRenderer::setAnimation(Moment moment, Maker maker, double stagger)
{
    _templates[moment] = {std::move(maker), isSet(stagger) ? stagger : 0};
}

// Layout

// Calls each(line, top) for each complete line; the positions of its characters are in _line.
template <class Each> Size AnimatedBitmapFontTextRenderer::layOut(Each each) const
{
    const Looks& looks = shownLooks();
    if (!looks.font)
        return {};
    const double scale = this->scale(), lineHeight = looks.font->lineHeight() * scale;
    const std::string& written = text();
    Size size;
    double x = 0;
    char32_t previous = 0;
    auto endLine = [&] {
        if (!_line.empty())
            x = std::max(0., x - looks.letterSpacing);
        each(x, size.height);
        size = {std::max(size.width, x), size.height + lineHeight};
        _line.clear();
        x = 0;
        previous = 0;
    };
    _line.clear();
    for (size_t at = 0; at < written.size();) {
        UChar32 code;
        U8_NEXT(written, at, written.size(), code);
        if (code == '\n' || code == '\r') {
            endLine();
            continue;
        }
        const BitmapGlyph* glyph = code < 0 ? nullptr : looks.font->glyph(char32_t(code));
        if (!glyph)
            continue;
        if (previous && looks.isKerningEnabled)
            x += glyph->kerning(previous) * scale;
        _line.push_back({glyph, x});
        x += glyph->xAdvance * scale + looks.letterSpacing;
        previous = char32_t(code);
    }
    endLine();
    return size;
}

Size AnimatedBitmapFontTextRenderer::measureText()
{
    return layOut([](double, double) {});
}

double AnimatedBitmapFontTextRenderer::baseline() const
{
    return shownLooks().font ? shownLooks().font->baseline() * scale() : 0;
}

void AnimatedBitmapFontTextRenderer::draw()
{
    if (!isInvalid(kit::Dirty::Data | kit::Dirty::Styles | kit::Dirty::Size | kit::Dirty::State))
        return;
    // A change of size or colour doesn't count as a new text.
    _staysSame = skipSameCharacter || (!std::exchange(_isNews, false) && !isAnimating());
    finish();
    std::swap(_old, _characters);
    const double room = isSet(explicitWidth()) ? explicitWidth() : std::isfinite(maxWidth()) ? maxWidth() : 0;
    constexpr double shares[] = {0, 0.5, 1, 0}; // of the free room, by TextAlign; lines are never justified
    const Size size = layOut([&](double width, double top) {
        const double left = (room - width) * shares[int(shownLooks().align)];
        for (const Placed& placed : _line)
            show(*placed.glyph, {left + placed.x, top});
    });
    setMeasuredSize(size.width, size.height);
    animate();
}

void AnimatedBitmapFontTextRenderer::show(const BitmapGlyph& glyph, Point place)
{
    const size_t index = _characters.size();
    Character character{nullptr, &glyph, 0, true};
    if (_staysSame && index < _old.size() && _old[index].glyph == &glyph) {
        character.image = std::move(_old[index].image);
        character.isNew = false;
    } else if (!_free.empty()) {
        character.image = std::move(_free.back());
        _free.pop_back();
    } else {
        addChild(character.image = make<Image>());
        character.image->setTouchable(false);
    }

    Image& image = *character.image;
    const double scale = this->scale(), width = glyph.texture ? glyph.texture->width() : 0,
                 height = glyph.texture ? glyph.texture->height() : 0;
    if (character.isNew) {
        setChildIndex(image, numChildren() - 1);
        image.setTexture(glyph.texture);
        image.setCorner(1, width, 0);
        image.setCorner(2, 0, height);
        image.setCorner(3, width, height);
    }
    image.setVisible(true);
    image.setAlpha(1);
    image.setRotation(0);
    image.setColor(shownLooks().color);
    image.setScaleX(scale);
    image.setScaleY(scale);
    image.setSmoothing(_smoothing);
    const double pivotX = width * _charPivot.x, pivotY = height * _charPivot.y;
    image.setPivotX(pivotX);
    image.setPivotY(pivotY);
    image.setX(place.x + (glyph.xOffset + pivotX) * scale);
    image.setY(character.y = place.y + (glyph.yOffset + pivotY) * scale);
    _characters.push_back(std::move(character));
}

// Animations

void AnimatedBitmapFontTextRenderer::forceDraw()
{
    _isStill = true;
    invalidate(kit::Dirty::Data);
    validate();
    _isStill = false;
}

void AnimatedBitmapFontTextRenderer::retire(Image& image)
{
    image.setVisible(false);
    _free.push_back(&image);
}

void AnimatedBitmapFontTextRenderer::left(const Image& image)
{
    const auto character = std::ranges::find(_old, &image, [](const Character& each) { return each.image.get(); });
    if (character != _old.end())
        retire(*std::exchange(character->image, nullptr));
}

void AnimatedBitmapFontTextRenderer::finish()
{
    for (Ref<Timeline>& timeline : _running) {
        if (timeline)
            timeline->complete();
        timeline = nullptr;
    }
    if (_rolled >= 0) {
        _rolled = roll.seconds;
        placeRolling();
        _rolled = -1;
    }
    for (Character& character : _old) {
        if (character.image)
            retire(*character.image);
    }
    _old.clear();
    ended(In);
    ended(Out);
}

void AnimatedBitmapFontTextRenderer::ended(Moment moment)
{
    if (!std::exchange(_owesEnd[moment], false))
        return;
    auto tell = [this](const Callback<>& callback) {
        if (callback) // counters change in every frame, mostly unheard
            clock().after(0, callback);
    };
    tell(moment == In ? animateInCompleteCallback : animateOutCompleteCallback);
    if (!_owesEnd[In] && !_owesEnd[Out])
        tell(animateCompleteCallback);
}

void AnimatedBitmapFontTextRenderer::animate()
{
    const bool rolls = !_isStill && roll.seconds > 0 && roll.distance > 0;
    if (rolls) {
        _owesEnd[In] = std::ranges::any_of(_characters, &Character::isNew);
        _owesEnd[Out] = std::ranges::any_of(_old, [](const Character& each) { return bool(each.image); });
        _rolled = 0;
        placeRolling();
        clock().add(*this);
        return;
    }
    if (_isStill || !_templates[Out].make)
        finish(); // no animation to wait for
    else
        play(Out, makeAll(Out, _old));
    if (!_isStill)
        play(In, makeAll(In, _characters));
}

std::vector<Ref<Animation>> AnimatedBitmapFontTextRenderer::makeAll(Moment moment, const std::vector<Character>& characters)
{
    std::vector<Ref<Animation>> made;
    if (!_templates[moment].make)
        return made;
    for (const Character& character : characters) {
        if (!character.image || (moment == In && !character.isNew))
            continue;
        Ref<Animation> animation = _templates[moment].make(*character.image);
        if (!animation)
            continue;
        if (moment == Out)
            animation->onComplete = bind([this, image = character.image] { left(*image); });
        made.push_back(std::move(animation));
    }
    if (_templates[moment].stagger < 0)
        std::reverse(made.begin(), made.end());
    return made;
}

void AnimatedBitmapFontTextRenderer::play(Moment moment, std::vector<Ref<Animation>> animations)
{
    if (animations.empty()) {
        if (moment == Out)
            finish();
        if (moment == In)
            play(Idle, makeAll(Idle, _characters));
        return;
    }
    _owesEnd[moment] = true;
    _running[moment] = Timeline::make();
    _running[moment]->place(std::move(animations), 0, Timeline::Normal, std::abs(_templates[moment].stagger));
    if (moment == In)
        _running[moment]->onComplete = bind([this] {
            ended(In);
            play(Idle, makeAll(Idle, _characters));
        });
    if (moment == Out) {
        _running[moment]->onComplete = bind([this] {
            for (Character& character : std::exchange(_old, {})) {
                if (character.image)
                    retire(*character.image);
            }
            ended(Out);
        });
    }
}

void AnimatedBitmapFontTextRenderer::placeRolling()
{
    const double way = std::min(1., _rolled / roll.seconds) * roll.distance;
    for (Character& character : _old) {
        if (character.image)
            character.image->setY(character.y + way);
    }
    for (Character& character : _characters) {
        if (character.isNew)
            character.image->setY(character.y - roll.distance + way);
    }
}

void AnimatedBitmapFontTextRenderer::advanceTime(double seconds)
{
    if (_rolled < 0) // no other roll has started meanwhile
        return leaveClocks();
    _rolled += seconds;
    if (_rolled + timeSlack < roll.seconds)
        return placeRolling();
    finish();
    play(Idle, makeAll(Idle, _characters));
}

void AnimatedBitmapFontTextRenderer::disposing()
{
    TextRenderer::disposing();
    leaveClocks();
    for (Ref<Timeline>& timeline : _running) {
        if (timeline)
            timeline->kill();
    }
    _running = {};
    _characters.clear();
    _old.clear();
    _free.clear();
}

namespace {

using Renderer = AnimatedBitmapFontTextRenderer;

template <Renderer::Moment moment> void describeStagger(Describe<Renderer>& c, std::string_view name)
{
    c.property(
        name, [](const Renderer& renderer) { return renderer.stagger(moment); },
        [](Renderer& renderer, double seconds) { renderer.setStagger(moment, seconds); });
}

}

void AnimatedBitmapFontTextRenderer::describe(Describe<AnimatedBitmapFontTextRenderer>& c)
{
    using T = AnimatedBitmapFontTextRenderer;
    c.base<TextRenderer>();
    c.fields<&T::skipSameCharacter>();
    c.property(
        "charPivotX", [](const T& renderer) { return renderer.charPivot().x; },
        [](T& renderer, double share) {
            renderer.setCharPivot({share, renderer.charPivot().y});
        });
    c.property(
        "charPivotY", [](const T& renderer) { return renderer.charPivot().y; },
        [](T& renderer, double share) {
            renderer.setCharPivot({renderer.charPivot().x, share});
        });
    c.property(
        "smoothing", [](const T& renderer) { return std::string(nameOf(renderer.smoothing())); },
        [](T& renderer, std::string_view name) { renderer.setSmoothing(display::smoothingNamed(name)); });
    describeStagger<In>(c, "inStagger");
    describeStagger<Idle>(c, "idleStagger");
    describeStagger<Out>(c, "outStagger");
}

}
