#pragma once
#include <string_view>

// An easing curve: how a movement speeds up and slows down.
class Ease {
public:
    using Curve = double (*)(double);

    constexpr Ease(); // Quad.easeOut
    constexpr explicit Ease(Curve curve)
        : _curve(curve)
    {
    }
    // "Expo.easeIn", in any letter case. An unknown or empty name gives Ease(), with one warning per name.
    static Ease named(std::string_view name);

    // Exactly 0 at 0 and 1 at 1; may leave 0..1 in between.
    double operator()(double progress) const { return progress <= 0 ? 0 : progress >= 1 ? 1 : _curve(progress); }
    constexpr bool operator==(const Ease&) const = default;

private:
    Curve _curve;
};

namespace ease {

enum class Family { Linear, Quad, Cubic, Quart, Quint, Sine, Expo, Circ, Back, Bounce, Elastic };
template <Family> struct Curves {
    static double in(double progress);
    static double out(double progress);
    static double inOut(double progress);
};

inline constexpr Ease linear(Curves<Family::Linear>::in);
inline constexpr Ease quadIn(Curves<Family::Quad>::in), quadOut(Curves<Family::Quad>::out),
    quadInOut(Curves<Family::Quad>::inOut);
inline constexpr Ease cubicIn(Curves<Family::Cubic>::in), cubicOut(Curves<Family::Cubic>::out),
    cubicInOut(Curves<Family::Cubic>::inOut);
inline constexpr Ease quartIn(Curves<Family::Quart>::in), quartOut(Curves<Family::Quart>::out),
    quartInOut(Curves<Family::Quart>::inOut);
inline constexpr Ease quintIn(Curves<Family::Quint>::in), quintOut(Curves<Family::Quint>::out),
    quintInOut(Curves<Family::Quint>::inOut);
inline constexpr Ease sineIn(Curves<Family::Sine>::in), sineOut(Curves<Family::Sine>::out),
    sineInOut(Curves<Family::Sine>::inOut);
inline constexpr Ease expoIn(Curves<Family::Expo>::in), expoOut(Curves<Family::Expo>::out),
    expoInOut(Curves<Family::Expo>::inOut);
inline constexpr Ease circIn(Curves<Family::Circ>::in), circOut(Curves<Family::Circ>::out),
    circInOut(Curves<Family::Circ>::inOut);
inline constexpr Ease backIn(Curves<Family::Back>::in), backOut(Curves<Family::Back>::out),
    backInOut(Curves<Family::Back>::inOut);
inline constexpr Ease bounceIn(Curves<Family::Bounce>::in), bounceOut(Curves<Family::Bounce>::out),
    bounceInOut(Curves<Family::Bounce>::inOut);
inline constexpr Ease elasticIn(Curves<Family::Elastic>::in), elasticOut(Curves<Family::Elastic>::out),
    elasticInOut(Curves<Family::Elastic>::inOut);

}

constexpr Ease::Ease()
    : _curve(ease::Curves<ease::Family::Quad>::out)
{
}
