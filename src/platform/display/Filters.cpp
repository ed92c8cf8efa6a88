#include "display/Filters.h"
#include "display/Container.h"
#include "display/FilterPicture.h"
#include "display/Shade.h"
#include "reflect/Describe.h"
#include <numbers>

namespace display {

Margins Margins::united(const Margins& other) const
{
    return {std::max(left, other.left), std::max(top, other.top), std::max(right, other.right), std::max(bottom, other.bottom)};
}

// Filter

void Filter::paint(Painter& painter, DisplayObject& object) const
{
    FilterPicture::draw(painter, object, *this);
}

void Filter::addUser(DisplayObject& user)
{
    _users.push_back(&user);
}

void Filter::removeUser(DisplayObject& user)
{
    if (auto found = std::ranges::find(_users, &user); found != _users.end())
        _users.erase(found);
}

// Only marks the users' parents as changed: cached pictures of the users without the effect stay valid.
void Filter::changed()
{
    ++_version;
    for (DisplayObject* user : _users)
        if (DisplayObject* parent = user->parent())
            parent->changed();
}

void Filter::change(double& member, double value, double least, double most)
{
    if (!std::isnan(value))
        change(member, std::clamp(value, least, most));
}

void Filter::describe(Describe<Filter>&) { }

// ColorMatrixFilter

namespace {

// Needs twenty finite numbers. Otherwise the matrix changes no colour.
ColorMatrix toMatrix(const Value& numbers)
{
    ColorMatrix matrix;
    if (numbers.size() != matrix.numbers.size())
        return matrix;
    for (size_t i = 0; i < matrix.numbers.size(); ++i)
        matrix.numbers[i] = numbers[i].toNumber();
    return std::ranges::all_of(matrix.numbers, [](double number) { return std::isfinite(number); }) ? matrix : ColorMatrix();
}

Value toValue(const ColorMatrix& matrix)
{
    Value numbers = Value::list();
    for (double number : matrix.numbers)
        numbers.add(number);
    return numbers;
}

}

ColorMatrixFilter::ColorMatrixFilter(const ColorMatrix& matrix)
    : _matrix(matrix)
{
}

ColorMatrixFilter::ColorMatrixFilter(const Value& numbers)
    : _matrix(toMatrix(numbers))
{
}

void ColorMatrixFilter::setMatrix(const ColorMatrix& matrix)
{
    if (std::ranges::all_of(matrix.numbers, [](double number) { return std::isfinite(number); }))
        change(_matrix, matrix);
}

Bitmap ColorMatrixFilter::apply(const Bitmap& bitmap, double) const
{
    Bitmap result = bitmap.clone();
    for (int y = 0; y < result.height(); ++y)
        for (Pixel& pixel : result.row(y)) {
            Color color = pixel.color();
            auto [red, green, blue, alpha]
                = _matrix.apply({color.red() / 255., color.green() / 255., color.blue() / 255., pixel.alpha / 255.});
            auto byte = [&](double share) { return uint8_t(share * alpha * 255 + 0.5); };
            pixel = {byte(red), byte(green), byte(blue), byte(1)};
        }
    return result;
}

void ColorMatrixFilter::paint(Painter& painter, DisplayObject& object) const
{
    Painter::Saved saved(painter);
    painter.recolor(_matrix);
    object.paint(painter);
}

void ColorMatrixFilter::describe(Describe<ColorMatrixFilter>& c)
{
    using T = ColorMatrixFilter;
    c.base<Filter>();
    c.property(
        "matrix", [](const T& filter) { return toValue(filter.matrix()); },
        [](T& filter, const Value& numbers) { filter.setMatrix(toMatrix(numbers)); });
}

// BlurFilter

namespace {

constexpr double widestBlur = 64, furthest = 1000;

Point direction(double degrees, double distance)
{
    double angle = degrees * std::numbers::pi / 180;
    return {std::cos(angle) * distance, std::sin(angle) * distance};
}

}

BlurFilter::BlurFilter(double blurX, double blurY, int quality)
    : _blurX(std::clamp(blurX, 0., widestBlur))
    , _blurY(std::clamp(blurY, 0., widestBlur))
    , _quality(std::clamp(quality, 1, 3))
{
}

void BlurFilter::setBlurX(double blur)
{
    change(_blurX, blur, 0, widestBlur);
}

void BlurFilter::setBlurY(double blur)
{
    change(_blurY, blur, 0, widestBlur);
}

void BlurFilter::setQuality(int quality)
{
    change(_quality, std::clamp(quality, 1, 3));
}

Margins BlurFilter::margins() const
{
    double x = _blurX / 2 * _quality, y = _blurY / 2 * _quality;
    return {x, y, x, y};
}

Shade BlurFilter::shade(const Bitmap& bitmap, double scale) const
{
    return Shade(bitmap, &Pixel::alpha).blurred(_blurX * scale, _blurY * scale, _quality);
}

Bitmap BlurFilter::apply(const Bitmap& bitmap, double scale) const
{
    Bitmap result(bitmap.width(), bitmap.height());
    for (auto channel : {&Pixel::red, &Pixel::green, &Pixel::blue, &Pixel::alpha}) {
        Shade shade = Shade(bitmap, channel).blurred(_blurX * scale, _blurY * scale, _quality);
        for (int y = 0; y < result.height(); ++y)
            for (int x = 0; x < result.width(); ++x)
                result.row(y)[x].*channel = uint8_t(shade.at(x, y) * 255 + 0.5f);
    }
    return result;
}

void BlurFilter::describe(Describe<BlurFilter>& c)
{
    using T = BlurFilter;
    c.base<Filter>();
    c.property<&T::blurX, &T::setBlurX>();
    c.property<&T::blurY, &T::setBlurY>();
    c.property<&T::quality, &T::setQuality>();
}

// GlowFilter

GlowFilter::GlowFilter(Color color, double alpha, double blurX, double blurY, double strength, int quality, bool inner)
    : BlurFilter(blurX, blurY, quality)
    , _color(color)
    , _alpha(std::clamp(alpha, 0., 1.))
    , _strength(std::clamp(strength, 0., 255.))
    , _inner(inner)
{
}

void GlowFilter::setAlpha(double alpha)
{
    change(_alpha, alpha, 0, 1);
}

void GlowFilter::setStrength(double strength)
{
    change(_strength, strength, 0, 255);
}

Margins GlowFilter::margins() const
{
    return _inner ? Margins() : BlurFilter::margins();
}

Bitmap GlowFilter::apply(const Bitmap& bitmap, double scale) const
{
    Shade shape = shade(bitmap, scale);
    Bitmap result = bitmap.clone();
    if (_inner)
        layInside(result, _color, [&](int x, int y) { return std::min(1., (1 - shape.at(x, y)) * _strength) * _alpha; });
    else
        layBelow(result, _color, [&](int x, int y) { return std::min(1., shape.at(x, y) * _strength) * _alpha; });
    return result;
}

void GlowFilter::describe(Describe<GlowFilter>& c)
{
    using T = GlowFilter;
    c.base<BlurFilter>();
    c.property<&T::color, &T::setColor>();
    c.property<&T::alpha, &T::setAlpha>();
    c.property<&T::strength, &T::setStrength>();
    c.property<&T::inner, &T::setInner>();
}

// DropShadowFilter

DropShadowFilter::DropShadowFilter(
    double distance, double angle, Color color, double alpha, double blurX, double blurY, double strength, int quality)
    : BlurFilter(blurX, blurY, quality)
    , _distance(std::clamp(distance, -furthest, furthest))
    , _angle(angle)
    , _color(color)
    , _alpha(std::clamp(alpha, 0., 1.))
    , _strength(std::clamp(strength, 0., 255.))
{
}

void DropShadowFilter::setDistance(double distance)
{
    change(_distance, distance, -furthest, furthest);
}

void DropShadowFilter::setAngle(double angle)
{
    if (std::isfinite(angle))
        change(_angle, angle);
}

void DropShadowFilter::setAlpha(double alpha)
{
    change(_alpha, alpha, 0, 1);
}

void DropShadowFilter::setStrength(double strength)
{
    change(_strength, strength, 0, 255);
}

Margins DropShadowFilter::margins() const
{
    Margins blur = BlurFilter::margins();
    Point shift = direction(_angle, _distance);
    return {std::max(0., blur.left - shift.x), std::max(0., blur.top - shift.y), std::max(0., blur.right + shift.x),
        std::max(0., blur.bottom + shift.y)};
}

Bitmap DropShadowFilter::apply(const Bitmap& bitmap, double scale) const
{
    Shade shape = shade(bitmap, scale);
    Point shift = direction(_angle, _distance * scale);
    Bitmap result = bitmap.clone();
    layBelow(
        result, _color, [&](int x, int y) { return std::min(1., shape.between(x - shift.x, y - shift.y) * _strength) * _alpha; });
    return result;
}

void DropShadowFilter::paint(Painter& painter, DisplayObject& object) const
{
    if (_blurX > 0 || _blurY > 0)
        return Filter::paint(painter, object);
    {
        Painter::Saved saved(painter);
        Point shift = direction(_angle, _distance);
        painter.place(Transform::moved(shift.x, shift.y));
        painter.recolor(ColorMatrix::flat(_color, _alpha * std::min(1., _strength)));
        object.paint(painter);
    }
    object.paint(painter);
}

void DropShadowFilter::describe(Describe<DropShadowFilter>& c)
{
    using T = DropShadowFilter;
    c.base<BlurFilter>();
    c.property<&T::distance, &T::setDistance>();
    c.property<&T::angle, &T::setAngle>();
    c.property<&T::color, &T::setColor>();
    c.property<&T::alpha, &T::setAlpha>();
    c.property<&T::strength, &T::setStrength>();
}

// BevelFilter

BevelFilter::BevelFilter(double distance, double angle, Color highlightColor, double highlightAlpha, Color shadowColor,
    double shadowAlpha, double blurX, double blurY, double strength, int quality)
    : BlurFilter(blurX, blurY, quality)
    , _distance(std::clamp(distance, -furthest, furthest))
    , _angle(angle)
    , _highlightColor(highlightColor)
    , _highlightAlpha(std::clamp(highlightAlpha, 0., 1.))
    , _shadowColor(shadowColor)
    , _shadowAlpha(std::clamp(shadowAlpha, 0., 1.))
    , _strength(std::clamp(strength, 0., 255.))
{
}

void BevelFilter::setDistance(double distance)
{
    change(_distance, distance, -furthest, furthest);
}

void BevelFilter::setAngle(double angle)
{
    if (std::isfinite(angle))
        change(_angle, angle);
}

void BevelFilter::setHighlightAlpha(double alpha)
{
    change(_highlightAlpha, alpha, 0, 1);
}

void BevelFilter::setShadowAlpha(double alpha)
{
    change(_shadowAlpha, alpha, 0, 1);
}

void BevelFilter::setStrength(double strength)
{
    change(_strength, strength, 0, 255);
}

Bitmap BevelFilter::apply(const Bitmap& bitmap, double scale) const
{
    Shade shape = shade(bitmap, scale);
    Point shift = direction(_angle, _distance * scale);
    // Positive where the surface faces the light.
    auto slope = [&](int x, int y) {
        return (shape.between(x + shift.x, y + shift.y) - shape.between(x - shift.x, y - shift.y)) * _strength;
    };
    Bitmap result = bitmap.clone();
    layInside(result, _highlightColor, [&](int x, int y) { return std::clamp(slope(x, y), 0., 1.) * _highlightAlpha; });
    layInside(result, _shadowColor, [&](int x, int y) { return std::clamp(-slope(x, y), 0., 1.) * _shadowAlpha; });
    return result;
}

void BevelFilter::describe(Describe<BevelFilter>& c)
{
    using T = BevelFilter;
    c.base<BlurFilter>();
    c.property<&T::distance, &T::setDistance>();
    c.property<&T::angle, &T::setAngle>();
    c.property<&T::highlightColor, &T::setHighlightColor>();
    c.property<&T::highlightAlpha, &T::setHighlightAlpha>();
    c.property<&T::shadowColor, &T::setShadowColor>();
    c.property<&T::shadowAlpha, &T::setShadowAlpha>();
    c.property<&T::strength, &T::setStrength>();
}

}
