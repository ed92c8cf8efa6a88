#include "animations/AnimationFactory.h"
#include "Kernel.h"
#include "animations/CardAnimations.h"
#include "animations/ChipAnimations.h"
#include "animations/ToasterAnimations.h"
#include "core/Serialization.h"

namespace animations {

Ref<BaseAnimation> AnimationFactory::CreateAnimationFromTypeName(
    std::string_view name, const Value& settings, Callback<> onComplete, processes::BaseProcessManager* manager)
{
    return CreateAnimationFromClass(KernelParts::current().classes.find(name), settings, std::move(onComplete), manager);
}

Ref<BaseAnimation> AnimationFactory::CreateAnimationFromClass(
    const Class* named, const Value& settings, Callback<> onComplete, processes::BaseProcessManager* manager)
{
    if (!named || !named->isA<BaseAnimation>() || named->isAbstract())
        return nullptr;
    const Ref<BaseAnimation> made = dynamic_cast<BaseAnimation*>(named->make().get());
    util::Serialization(util::Serialization::Lenient).copyFields(settings, *made);
    made->begin(std::move(onComplete), manager);
    return made;
}

}

namespace features {

void installAnimations(Kernel& kernel)
{
    using namespace animations;
    kernel.classes.add<BaseAnimation, BasicCardDealAnimation, SpinCardDealAnimation, BasicPlayerCardFlipAnimation,
        BasicDealerCardFlipAnimation, DealerSpatulaCardFlipAnimation, BasicDealerCheckCardAnimation, BasicDiscardAnimation,
        BasicCardFanAnimation>();
    kernel.classes.add<WinChipsAnimation, LoseChipsAnimation>();
    kernel.classes.add<BasicButtonShineAnimation, InvitesSentToasterAnimation, SentToasterAnimation>();
}

}
