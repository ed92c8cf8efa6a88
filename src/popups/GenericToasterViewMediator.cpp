#include "popups/GenericToasterViewMediator.h"
#include "games/IMasterControlProgram.h"
#include "popups/GenericToasterModel.h"
#include "records/ActiveExperiments.h"
#include "server/ExperimentModel.h"

namespace mediator {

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
    for (const char* name : {"toasterGroupTop", "toasterGroupBottom"}) {
        if (auto* group = getLayoutGroup(name))
            group->invalidate();
    }
}

bool GenericToasterViewMediator::mayShow() const
{
    return _toasters->hasNextToaster() && !_toasters->isToasterQueuePaused() && !_mcp->isCurrentStateTournament()
        && !_experiments->has(enums::ActiveExperiments::NOFLOATERS_OR_GIFTOFFERS_ON);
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
    if (auto* group = getLayoutGroup(next.alignment == "top" ? "toasterGroupTop" : "toasterGroupBottom"))
        group->addChild(make<view::GenericToaster>(std::move(next), std::move(stage)));
}

}
