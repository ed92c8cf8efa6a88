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
    listen(_celebrations->letIn, [this] {
        const auto isEmpty = [this](const char* place) { return getLayoutGroup(place)->numChildren() == 0; };
        if (mayShow() && std::ranges::all_of(places, isEmpty) && !_celebrations->isGreatShown())
            show(_celebrations->take(), true);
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

// A greater one doesn't wait as long as the others that came before it.
void GenericToasterViewMediator::pump()
{
    if (!mayShow())
        return;
    const auto rank = _toasters->nextRank();
    if (!_asked.empty() && *_asked.begin() <= rank)
        return;
    _asked.insert(rank);
    _celebrations->ask(rank, bind([this, rank](view::Stage stage) {
        _asked.erase(rank);
        show(std::move(stage));
    }));
}

// While a game goes on, they come at the top: its buttons lie at the bottom.
void GenericToasterViewMediator::show(view::Stage stage, bool isInPlay)
{
    if (!mayShow())
        return;
    dataModel::GenericToasterData next = _toasters->getNextToaster();
    if (!next.news.empty() && !_celebrations->isNew(next.news)) {
        next.onHideCallback();
        return pump();
    }
    auto* group = getLayoutGroup(places[!isInPlay && next.alignment != "top"]);
    group->addChild(make<view::GenericToaster>(std::move(next), std::move(stage)));
}

}
