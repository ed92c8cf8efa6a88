#include "animations/CardAnimations.h"
#include "animations/AnimationUtil.h"
#include "display/Container.h"
#include "reflect/Describe.h"
#include <numbers>

namespace animations {

BaseAnimation::Then CardAnimation::turnOver() const
{
    return ofTimeline([image = image, texture = endTexture] { image->setTexture(texture); });
}

void CardAnimation::describe(Describe<CardAnimation>& c)
{
    using T = CardAnimation;
    c.base<BaseAnimation>();
    c.fields<&T::image, &T::startTexture, &T::endTexture, &T::skipFlip, &T::beginFlipDurationPercent, &T::endFlipDurationPercent,
        &T::x, &T::y, &T::startRotation, &T::endRotation>();
    c.fields<&T::beginFlipEase, &T::endFlipEase, &T::moveEase, &T::noFlipEase, &T::delay, &T::endScale, &T::endScaleX,
        &T::endScaleY, &T::endAlpha, &T::startScaleX, &T::startScaleY, &T::startColor, &T::image2, &T::cards>();
}

void BasicCardDealAnimation::build()
{
    const double scale = image->scaleX();
    const Ease move = Ease::named(moveEase);
    if (!skipFlip) {
        image->setTexture(startTexture);
        timeline()
            .append(step(*image, beginFlipDurationPercent * duration, {{"scaleX", 0}}, Ease::named(beginFlipEase), turnOver()))
            .append(step(*image, endFlipDurationPercent * duration, {{"scaleX", scale}}, Ease::named(endFlipEase)));
    }
    image->setAlpha(0);
    image->setRotation(startRotation);
    mainTimeline().appendTogether({step(*image, duration / 2, {{"alpha", 1}}, move),
        step(*image, duration, {{"x", x}, {"y", y}, {"rotation", endRotation}}, move)});
}

void SpinCardDealAnimation::build()
{
    const double scale = image->scaleX(), turn = 2 * std::numbers::pi;
    const Ease move = Ease::named(moveEase);
    image->setAlpha(0);
    if (!skipFlip)
        image->setTexture(startTexture);
    image->setRotation(startRotation);
    Timeline& all = mainTimeline();
    all.appendTogether({step(*image, duration / 2, {{"alpha", 1}}, move),
        step(*image, duration, {{"x", x}, {"y", y}, {"rotation", endRotation + turn}}, move)});
    if (!skipFlip)
        all.append(step(*image, beginFlipDurationPercent * duration / 2, {{"scaleX", 0}}, Ease::named(beginFlipEase), turnOver()))
            .append(step(*image, endFlipDurationPercent * duration / 2, {{"scaleX", scale}}, Ease::named(endFlipEase)));
}

void BasicPlayerCardFlipAnimation::build()
{
    image->setTexture(startTexture);
    mainTimeline()
        .append(step(*image, duration / 2, {{"scaleX", 0}}, Ease::named(beginFlipEase), turnOver()))
        .append(step(*image, duration / 2, {{"scaleX", endScale}}, Ease::named(endFlipEase)));
}

void BasicDealerCardFlipAnimation::build()
{
    const double quarter = duration / 4, scale = image->scaleX();
    const Ease move = Ease::named(moveEase);
    image->setTexture(startTexture);
    mainTimeline()
        .append(step(*image, quarter, {{"x", by(x)}, {"y", by(y)}, {"rotation", startRotation}}, move))
        .append(step(*image, quarter, {{"scaleX", 0}}, Ease::named(beginFlipEase), turnOver()))
        .append(step(*image, quarter, {{"scaleX", scale}}, Ease::named(endFlipEase)))
        .append(step(*image, quarter, {{"x", by(-x)}, {"y", by(-y)}, {"rotation", endRotation}}, move));
}

void DealerSpatulaCardFlipAnimation::build()
{
    const double quarter = duration / 4, scale = image->scaleX(), width = image->width();
    const auto swap = [cards = cards, image = image, image2 = image2] {
        if (cards && image->parent() == cards && image2->parent() == cards)
            cards->swapChildren(*image, *image2);
    };
    swap();
    image->setTexture(startTexture);

    mainTimeline()
        .append(step(*image, quarter, {{"scaleX", 0}}, ease::expoIn, ofTimeline([image = image, texture = endTexture, scale] {
            image->setTexture(texture);
            image->setScaleX(scale); // sets a width
            AnimationUtil::setPivotPoint(*image, 1, 0.5);
            image->setScaleX(0);
        }),
            quarter))
        .append(step(*image, quarter, {{"scaleX", scale}}, ease::expoOut))
        .append(step(*image, quarter, {{"x", by(width)}}, ease::expoInOut, ofTimeline([image = image] {
            AnimationUtil::setPivotPoint(*image, 0.5, 0.5);
            image->setX(image->x() - image->pivotX());
        })));

    const double scaleX = image2->scaleX(), scaleY = image2->scaleY(), larger = 0.05, tilt = 2 * std::numbers::pi / 180;
    timeline()
        .append(step(*image2, quarter, {{"x", by(-20)}, {"rotation", tilt}}, ease::expoInOut, ofTimeline([image = image] {
            image->setX(image->x() - image->pivotX());
            AnimationUtil::setPivotPoint(*image, 0, 0.5);
        })))
        .append(step(*image2, quarter / 2, {{"scaleX", scaleX + larger}, {"scaleY", scaleY + larger}}, ease::expoIn))
        .append(step(*image2, quarter / 2, {{"scaleX", scaleX}, {"scaleY", scaleY}}, ease::expoOut, {}, quarter / 2))
        .append(step(*image2, quarter, {{"x", by(20)}, {"rotation", 0}}, ease::expoInOut, ofTimeline(swap)));
}

void BasicDealerCheckCardAnimation::build()
{
    const double quarter = duration / 4, scale = image->scaleY();
    AnimationUtil::setPivotPoint(*image, 0.5, 1);
    image->setY(image->y() + image->height() / 2);
    mainTimeline()
        .append(step(*image, quarter, {{"x", by(-40)}, {"y", by(-45)}, {"rotation", 15 * std::numbers::pi / 180}}))
        .append(step(*image, quarter, {{"scaleY", 0.85 * scale}}))
        .append(step(*image, quarter, {{"scaleY", scale}}))
        .append(step(*image, quarter, {{"x", by(40)}, {"y", by(45)}, {"rotation", 0}}, {}, ofTimeline([image = image] {
            AnimationUtil::setPivotPoint(*image, 0.5, 0.5);
            image->setY(image->y() - image->height() / 2);
        })));
}

void BasicDiscardAnimation::build()
{
    image->setRotation(startRotation);
    const std::vector<Change> size{{"scaleX", endScaleX}, {"scaleY", endScaleY}};
    if (skipFlip)
        timeline(delay).append(step(*image, duration, size, Ease::named(noFlipEase)));
    else {
        image->setTexture(startTexture);
        timeline(delay)
            .append(step(*image, beginFlipDurationPercent * duration, {{"scaleX", 0}}, Ease::named(beginFlipEase), turnOver()))
            .append(step(*image, endFlipDurationPercent * duration, size, Ease::named(endFlipEase)));
    }
    mainTimeline(delay).append(step(*image, duration,
        {{"x", x}, {"y", y}, {"alpha", endAlpha}, {"rotation", endRotation}, {"color", 0xFFFFFF}}, Ease::named(moveEase)));
}

void BasicCardFanAnimation::build()
{
    mainTimeline().append(Tween::from(*image, duration,
        {{"x", x}, {"y", y}, {"rotation", startRotation}, {"scaleX", startScaleX}, {"scaleY", startScaleY},
            {"color", startColor.rgb}}));
}

}
