#include "animations/ToasterAnimations.h"
#include "reflect/Describe.h"

namespace animations {

void BasicButtonShineAnimation::build()
{
    image->setX(startX);
    image->setY(startY);
    image->setAlpha(startAlpha);
    mainTimeline(delay).append(step(*image, duration, {{"x", endX}, {"y", endY}}, ease::linear));
    timeline(delay)
        .append(step(*image, duration / 4, {{"alpha", 1}}, ease::linear))
        .append(step(*image, duration / 4, {{"alpha", endAlpha}}, ease::linear, {}, duration / 2));
}

void BasicButtonShineAnimation::describe(Describe<BasicButtonShineAnimation>& c)
{
    using T = BasicButtonShineAnimation;
    c.base<BaseAnimation>();
    c.fields<&T::delay, &T::image, &T::startX, &T::startY, &T::endX, &T::endY, &T::startAlpha, &T::endAlpha>();
}

void ToasterAnimation::stop()
{
    BaseAnimation::stop();
    for (const auto& shine : shines()) {
        if (shine)
            shine->stop();
    }
}

void ToasterAnimation::complete(Animation::Events events)
{
    BaseAnimation::complete(events);
    for (const auto& shine : shines()) {
        if (shine)
            shine->complete(events);
    }
}

void ToasterAnimation::kill()
{
    BaseAnimation::kill();
    for (const auto& shine : shines()) {
        if (shine)
            shine->kill();
    }
}

void ToasterAnimation::comeAndGo(
    const std::vector<Ref<display::DisplayObject>>& objects, std::vector<Change> coming, std::vector<Change> going)
{
    const double quarter = duration / 4, stay = std::max(shineDuration, duration / 2);
    std::vector<Ref<Animation>> in, out;
    for (const auto& object : objects) {
        Then shine;
        if (in.empty())
            shine = ofTimeline([shines = shines()] {
                for (const auto& each : shines) {
                    if (each)
                        each->play();
                }
            });
        in.push_back(step(*object, quarter, coming, ease::linear, shine));
        out.push_back(step(*object, quarter, going, ease::linear, {}, stay));
    }
    mainTimeline().appendTogether(std::move(in)).appendTogether(std::move(out));
}

void ToasterAnimation::describe(Describe<ToasterAnimation>& c)
{
    c.base<BaseAnimation>();
    c.fields<&ToasterAnimation::shineDuration>();
}

void InvitesSentToasterAnimation::build()
{
    const std::vector all{toasterBackground, inviteCountLabel, inviteLabel};
    for (const auto& object : all)
        object->setAlpha(0);
    comeAndGo(all, {{"alpha", 1}}, {{"alpha", 0}});
}

void InvitesSentToasterAnimation::describe(Describe<InvitesSentToasterAnimation>& c)
{
    using T = InvitesSentToasterAnimation;
    c.base<ToasterAnimation>();
    c.fields<&T::toasterBackground, &T::inviteCountLabel, &T::inviteLabel, &T::topShineAnimation, &T::bottomShineAnimation>();
}

void SentToasterAnimation::build()
{
    toasterBackground->setX(startX);
    toasterBackground->setY(startY);
    sentLabel->setX(startX + labelOffSetX);
    sentLabel->setY(startY + labelOffSetY);
    comeAndGo({toasterBackground, sentLabel}, {{"x", by(popX)}, {"y", by(popY)}}, {{"x", by(endX)}, {"y", by(endY)}});
}

void SentToasterAnimation::describe(Describe<SentToasterAnimation>& c)
{
    using T = SentToasterAnimation;
    c.base<ToasterAnimation>();
    c.fields<&T::toasterBackground, &T::sentLabel, &T::shineAnimation, &T::startX, &T::startY, &T::labelOffSetX, &T::labelOffSetY,
        &T::popX, &T::popY, &T::endX, &T::endY>();
}

}
