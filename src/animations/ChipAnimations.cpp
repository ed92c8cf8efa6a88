#include "animations/ChipAnimations.h"
#include "reflect/Describe.h"
#include <ranges>

namespace animations {

std::vector<Ref<display::DisplayObject>> ChipAnimation::chips() const
{
    Value all = chipStack;
    if (const Ref<Object> stack = chipStack.as<Object>()) {
        const Field* field = stack->exactClass().field("chips");
        all = field ? field->get(*stack) : Value();
    }
    std::vector<Ref<display::DisplayObject>> chips;
    for (const Value& each : all.items()) {
        if (auto chip = each.as<display::DisplayObject>())
            chips.push_back(chip);
    }
    return chips;
}

// Each chip starts a little after the one before.
void ChipAnimation::fly(Timeline& all, display::DisplayObject& chip, double toY, double toAlpha) const
{
    const bool isFirst = all.children().empty();
    all.append(step(chip, 1, {{"x", endX}, {"y", toY}, {"alpha", toAlpha}}, Ease::named(moveEase)), isFirst ? 0 : -0.7);
}

void ChipAnimation::describe(Describe<ChipAnimation>& c)
{
    using T = ChipAnimation;
    c.base<BaseAnimation>();
    c.fields<&T::chipStack, &T::startX, &T::startY, &T::endX, &T::endY, &T::width, &T::height, &T::yOffset, &T::moveEase>();
}

void WinChipsAnimation::build()
{
    Timeline& all = mainTimeline();
    double toY = endY;
    for (const auto& chip : chips()) {
        chip->setAlpha(0);
        chip->setX(startX);
        chip->setY(startY);
        chip->setWidth(width);
        chip->setHeight(height);
        fly(all, *chip, toY, 1);
        toY -= yOffset;
    }
}

void LoseChipsAnimation::build()
{
    Timeline& all = mainTimeline();
    for (const auto& chip : std::views::reverse(chips()))
        fly(all, *chip, endY, 0);
}

}
