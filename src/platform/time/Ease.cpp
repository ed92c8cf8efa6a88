#include "time/Ease.h"
#include "base/Text.h"
#include "time/Warnings.h"
#include <numbers>

namespace ease {

namespace {

constexpr double pi = std::numbers::pi;

double bounce(double t)
{
    constexpr double k = 7.5625;
    auto hop = [](double t, double middle, double height) { return k * (t - middle) * (t - middle) + height; };
    if (t < 1 / 2.75)
        return k * t * t;
    if (t < 2 / 2.75)
        return hop(t, 1.5 / 2.75, 0.75);
    if (t < 2.5 / 2.75)
        return hop(t, 2.25 / 2.75, 0.9375);
    return hop(t, 2.625 / 2.75, 0.984375);
}

// Every family has one base curve; the three variants follow from it.
template <Family family> double base(double t)
{
    if constexpr (family == Family::Linear)
        return t;
    else if constexpr (family == Family::Quad)
        return t * t;
    else if constexpr (family == Family::Cubic)
        return t * t * t;
    else if constexpr (family == Family::Quart)
        return t * t * t * t;
    else if constexpr (family == Family::Quint)
        return t * t * t * t * t;
    else if constexpr (family == Family::Sine)
        return 1 - std::cos(pi * t / 2);
    else if constexpr (family == Family::Expo)
        return (std::exp2(10 * t) - 1) / 1023;
    else if constexpr (family == Family::Circ)
        return 1 - std::sqrt(1 - t * t);
    else if constexpr (family == Family::Back)
        return t * t * (2.70158 * t - 1.70158);
    else if constexpr (family == Family::Bounce)
        return 1 - bounce(1 - t);
    else
        return t == 0 ? 0 : -std::exp2(10 * (t - 1)) * std::sin((t - 1.075) * 2 * pi / 0.3);
}

}

template <Family family> double Curves<family>::in(double t)
{
    return base<family>(t);
}

template <Family family> double Curves<family>::out(double t)
{
    return 1 - base<family>(1 - t);
}

template <Family family> double Curves<family>::inOut(double t)
{
    return t < 0.5 ? base<family>(2 * t) / 2 : 1 - base<family>(2 - 2 * t) / 2;
}

template struct Curves<Family::Linear>;
template struct Curves<Family::Quad>;
template struct Curves<Family::Cubic>;
template struct Curves<Family::Quart>;
template struct Curves<Family::Quint>;
template struct Curves<Family::Sine>;
template struct Curves<Family::Expo>;
template struct Curves<Family::Circ>;
template struct Curves<Family::Back>;
template struct Curves<Family::Bounce>;
template struct Curves<Family::Elastic>;

namespace {

struct Named {
    std::string_view family;
    Ease in, out, inOut;
};

template <Family family> constexpr Named variants(std::string_view name)
{
    return {name, Ease(Curves<family>::in), Ease(Curves<family>::out), Ease(Curves<family>::inOut)};
}

constexpr Named families[] = {
    variants<Family::Linear>("linear"),
    variants<Family::Quad>("quad"),
    variants<Family::Cubic>("cubic"),
    variants<Family::Quart>("quart"),
    variants<Family::Quint>("quint"),
    variants<Family::Sine>("sine"),
    variants<Family::Expo>("expo"),
    variants<Family::Circ>("circ"),
    variants<Family::Back>("back"),
    variants<Family::Bounce>("bounce"),
    variants<Family::Elastic>("elastic"),
};

std::optional<Ease> find(std::string_view name)
{
    if (name == "linear" || name == "linear.easenone")
        return linear;
    size_t dot = name.find('.');
    // Without a family the variants are those of Cubic.
    std::string_view family = dot == name.npos ? "cubic" : name.substr(0, dot);
    std::string_view variant = dot == name.npos ? name : name.substr(dot + 1);
    for (const Named& known : families) {
        if (known.family != family)
            continue;
        if (variant == "easein")
            return known.in;
        if (variant == "easeout")
            return known.out;
        if (variant == "easeinout")
            return known.inOut;
    }
    return {};
}

}

}

Ease Ease::named(std::string_view name)
{
    if (auto known = ease::find(lowerCase(name)))
        return *known;
    warnOnce("There is no ease named \"" + std::string(name) + "\".");
    return {};
}
