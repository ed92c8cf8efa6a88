#include "popups/GenericToasterViewMediator.h"
#include "games/IMasterControlProgram.h"
#include "popups/GenericToasterModel.h"
#include "records/ActiveExperiments.h"
#include "server/ExperimentModel.h"
#include <array>

namespace mediator {

namespace {

constexpr std::array places{"toasterGroupTop", "toasterGroupBottom"};

}

void GenericToasterViewMediator::layoutComplete()
{
    listen(_toasters->onToasterQueuePaused, [this] { _pause = _celebrations->take(); });
    listen(_toasters->onToasterQueueUnpaused, [this] {
        _pause = nullptr;
        pump();
    });
    for (BaseSignal* news : {&_toasters->onToasterAdded, &_mcp->onChangeStateSignal})
        listen(*news, &GenericToasterViewMediator::pump);
    listen(view().onToasterLoaded, &GenericToasterViewMediator::layOut);
    listen(view().onToasterRemoved, [this] {
        layOut();
        pump();
    });
    if (_toasters->isToasterQueuePaused())
        _pause = _celebrations->take();
    pump();
}

void GenericToasterViewMediator::layOut()
{
    for (const char* place : places) {
        if (auto* group = getLayoutGroup(place))
            group->invalidate();
    }
}

bool GenericToasterViewMediator::mayShow() const
{
    return _toasters->hasNextToaster() && !_toasters->isToasterQueuePaused() && !_mcp->isCurrentStateTournament()
        && !_experiments->has(enums::ActiveExperiments::NOFLOATERS_OR_GIFTOFFERS_ON)
        && std::ranges::all_of(places, [this](const char* place) { return getLayoutGroup(place); }); // otherwise they wait
}

void GenericToasterViewMediator::pump()
{
    if (mayShow() && !std::exchange(_isWaiting, true))
        _celebrations->ask(_toasters->nextRank(), bind(&GenericToasterViewMediator::show));
}

void GenericToasterViewMediator::show(view::Stage stage)
{
    _isWaiting = false;
    if (!mayShow())
        return;
    dataModel::GenericToasterData next = _toasters->getNextToaster();
    if (!next.news.empty() && !_celebrations->isNew(next.news)) {
        next.onHideCallback();
        return pump();
    }
    auto* group = getLayoutGroup(places[next.alignment != "top"]);
    group->addChild(make<view::GenericToaster>(std::move(next), std::move(stage)));
}

}
