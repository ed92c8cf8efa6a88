#pragma once
#include "base/ClassOf.h"
#include <cmath>
#include <utility>

namespace kit {

// The room that a control leaves free along its edges.
struct Padding {
    double top = 0, right = 0, bottom = 0, left = 0;

    double width() const { return left + right; }
    double height() const { return top + bottom; }

    // Copies all finite values. True if something has changed.
    bool take(const Padding& other)
    {
        bool isOther = false;
        for (double Padding::*side : {&Padding::top, &Padding::right, &Padding::bottom, &Padding::left}) {
            if (!std::isfinite(other.*side) || other.*side == this->*side)
                continue;
            this->*side = other.*side;
            isOther = true;
        }
        return isOther;
    }
};

// Describes "paddingTop" and the others for a class with padding() and setPadding().
template <class T> void describePadding(Describe<T>& c)
{
    constexpr auto side = []<double Padding::*member>() {
        return std::pair{[](const T& owner) { return owner.padding().*member; },
            [](T& owner, double value) {
                Padding next = owner.padding();
                next.*member = value;
                owner.setPadding(next);
            }};
    };
    auto add = [&](std::string_view name, auto accessors) { c.property(name, accessors.first, accessors.second); };
    add("paddingTop", side.template operator()<&Padding::top>());
    add("paddingRight", side.template operator()<&Padding::right>());
    add("paddingBottom", side.template operator()<&Padding::bottom>());
    add("paddingLeft", side.template operator()<&Padding::left>());
}

}
