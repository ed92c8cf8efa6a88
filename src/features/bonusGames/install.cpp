#include "Kernel.h"
#include "bonusGames/SlotsTemplateMultilevelPickBonusAndLoseGameView.h"
#include "bonusGames/SlotsTemplateSimplePickBonusGameView.h"
#include "doors/BonusGames.h"

namespace {

template <class View, class Mediator> void offer(Kernel& k)
{
    k.injector.value(view::MakeBonusGame([](const auto& machine, const std::string& layout, const auto& outcome,
                                             Callback<const Value&> finished) -> Ref<display::DisplayObject> {
        return make<View>(machine, layout, outcome, std::move(finished));
    }),
        View::NAME);
    k.mediators.map<View, Mediator>();
}

}

namespace features {

void installBonusGames(Kernel& k)
{
    offer<view::SlotsTemplateSimplePickBonusGameView, mediator::SlotsTemplateSimplePickBonusGameMediator>(k);
    offer<view::SlotsTemplateMultilevelPickBonusGameView, mediator::SlotsTemplateMultilevelPickBonusGameMediator>(k);
    offer<view::SlotsTemplateMultilevelPickBonusAndLoseGameView, mediator::SlotsTemplateMultilevelPickBonusAndLoseGameMediator>(k);
}

}
