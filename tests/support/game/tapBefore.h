#pragma once
#include "base/KernelParts.h"
#include "display/Container.h"
#include "display/Quad.h"
#include "support/Hand.h"
#include "wiring/Injector.h"

// Taps something that covers this place, and goes then: whoever opens a dialog has pressed what lay there before.
inline void tapBefore(Hand& hand, Point place)
{
    const auto cover = make<display::Quad>(10'000, 10'000, 0);
    KernelParts::current().injector.get<display::Container>("contextView").addChild(cover);
    hand.tap(place);
    cover->removeFromParent(true);
}
