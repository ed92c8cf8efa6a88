#include "Kernel.h"
#include "base/Log.h"
#include "bonusGames/BlockBonusView.h"
#include "bonusGames/SlotsTemplateCollectionBonusGameView.h"
#include "bonusGames/SlotsTemplateMultilevelPickBonusAndLoseGameView.h"
#include "bonusGames/SlotsTemplateSimplePickBonusGameView.h"
#include "bonusGames/SlotsTemplateWaveStageBonusGameView.h"
#include "doors/BonusGames.h"

namespace {

using namespace view;
using data::betable::SlotsOutcome;
using dataModel::spec::SlotMachineSpec;

using Open
    = Ref<BaseView>(const SlotMachineSpec&, const std::string& layout, const SlotsOutcome&, Callback<const Value&> finished);

template <class View>
Ref<BaseView> open(
    const SlotMachineSpec& machine, const std::string& layout, const SlotsOutcome& outcome, Callback<const Value&> finished)
{
    auto* result = dynamic_cast<const typename View::Outcome*>(outcome.bonusResult.get());
    return result && result->isPlayable() ? make<View>(machine, layout, outcome, std::move(finished)) : nullptr;
}

// By the class name in machine specs, which may name another package.
constexpr std::pair<std::string_view, Open*> games[] = {
    {SlotsTemplateSimplePickBonusGameView::NAME, &open<SlotsTemplateSimplePickBonusGameView>},
    {SlotsTemplateMultilevelPickBonusGameView::NAME, &open<SlotsTemplateMultilevelPickBonusGameView>},
    {SlotsTemplateMultilevelPickBonusAndLoseGameView::NAME, &open<SlotsTemplateMultilevelPickBonusAndLoseGameView>},
    {SlotsTemplateCollectionBonusGameView::NAME, &open<SlotsTemplateCollectionBonusGameView>},
    {SlotsTemplateWaveStageBonusGameView::NAME, &open<SlotsTemplateWaveStageBonusGameView>},
    {BlockBonusView::NAME, &open<BlockBonusView>},
};

class BonusGames : public Object, public IBonusGames {
    Ref<BaseView> open(
        const SlotMachineSpec& machine, const SlotsOutcome& outcome, Callback<const Value&> finished) const override
    {
        std::string className = machine.bonusGameClass(), layout = machine.bonusGameLayout();
        // Pick games may name a class and a layout of their own.
        const auto entries = machine.getPaytableEntries<dataModel::slots::PickBonusGame>();
        if (auto* picks
            = entries.empty() ? nullptr : dynamic_cast<const dataModel::slots::PickBonusGame*>(entries[0]->payouts[0].get());
            picks && !picks->bonusGameClass().empty() && !picks->bonusGameLayout().empty()) {
            className = picks->bonusGameClass();
            layout = picks->bonusGameLayout();
        }
        constexpr auto simpleName = [](std::string_view name) { return name.substr(name.rfind('.') + 1); };
        const auto game
            = std::ranges::find(games, simpleName(className), [=](const auto& each) { return simpleName(each.first); });
        Ref<BaseView> opened;
        if (game != std::end(games))
            opened = game->second(machine, layout, outcome, std::move(finished));
        if (!opened)
            log(Level::ERROR, "The machine " + machine.theme() + " brings a bonus that " + className + " cannot play");
        return opened;
    }

    Ref<const SlotsOutcome> unfinished(const dataModel::slots::SlotMachineState* state) const override
    {
        auto* saved = dynamic_cast<const dataModel::slots::BlockMachineState*>(state);
        if (!saved || !saved->isInBonus || !saved->isValid())
            return nullptr;
        auto outcome = make<SlotsOutcome>();
        outcome->bonusResult = saved->outcome();
        return outcome;
    }
};

}

namespace features {

void installBonusGames(Kernel& k)
{
    using namespace mediator;
    using namespace dataModel;
    k.classes.add<slots::BlockMachineState, bonus::BlockOutcome, bonus::WaveStageOutcome, bonus::ZombieEscapeOutcome>();
    k.injector.bind<IBonusGames, BonusGames>();
    k.mediators.map<SlotsTemplateSimplePickBonusGameView, SlotsTemplateSimplePickBonusGameMediator>();
    k.mediators.map<SlotsTemplateMultilevelPickBonusGameView, SlotsTemplateMultilevelPickBonusGameMediator>();
    k.mediators.map<SlotsTemplateMultilevelPickBonusAndLoseGameView, SlotsTemplateMultilevelPickBonusAndLoseGameMediator>();
    k.mediators.map<SlotsTemplateCollectionBonusGameView, SlotsTemplateCollectionBonusGameMediator>();
    k.mediators.map<SlotsTemplateWaveStageBonusGameView, SlotsTemplateWaveStageBonusGameMediator>();
    k.mediators.map<BlockBonusView, BlockBonusMediator>();
}

}
