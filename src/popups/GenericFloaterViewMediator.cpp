#include "popups/GenericFloaterViewMediator.h"
#include "core/IStatsController.h"
#include "games/IMasterControlProgram.h"
#include "popups/GenericFloaterModel.h"
#include "records/ActiveExperiments.h"
#include "records/GameSettings.h"
#include "records/IGameSpecs.h"
#include "server/ExperimentModel.h"
#include "view/PopupManager.h"

namespace mediator {

void GenericFloaterViewMediator::layoutComplete()
{
    listen(_popups->onShowModalPopup, &GenericFloaterViewMediator::makeWay);
    listen(_popups->onHideModalPopup, &GenericFloaterViewMediator::makeWay);
    listen(_celebrations->makeWay, [this] {
        if (auto* drifting = floater(); drifting && !isInRace())
            drifting->makeWay();
    });
    listen(_floaters->onFloaterAdded, &GenericFloaterViewMediator::tryToPump);
    listen(_floaters->onFloaterRemoved, [this] {
        _floaters->currentFloater = nullptr;
        _stage = nullptr;
        tryToPump();
    });
    listen(_floaters->onFakeTouchCurrentFloater, [this] {
        if (auto* drifting = floater())
            drifting->fakeTouch();
    });
    tryToPump();
}

void GenericFloaterViewMediator::onRemoveFromStage()
{
    _floaters->currentFloater = nullptr;
    _stage = nullptr;
}

view::GenericFloater* GenericFloaterViewMediator::floater() const
{
    auto* group = getLayoutGroup("floaterGroup");
    return group && group->numChildren() > 0 ? dynamic_cast<view::GenericFloater*>(group->childAt(0)) : nullptr;
}

// Hide the floater while a dialog is open.
void GenericFloaterViewMediator::makeWay()
{
    setShown("floaterGroup", !_popups->isModalShown());
}

void GenericFloaterViewMediator::tryToPump()
{
    if (_pumping.isPending())
        return;
    if (_floaters->canQueueFloater())
        pump();
    else
        _pumping = later(_specs->settings().floaterQueueDelay, &GenericFloaterViewMediator::pump);
}

bool GenericFloaterViewMediator::mayShow() const
{
    return !floater() && !_floaters->currentFloater // the last floater's dialog may still be open
        && !_experiments->has(enums::ActiveExperiments::NOFLOATERS_OR_GIFTOFFERS_ON) && _floaters->hasNextFloater();
}

bool GenericFloaterViewMediator::isInRace() const
{
    return _mcp->isCurrentStateTournament() && !_mcp->isCurrentStatePoker() && !_popups->isModalShown();
}

void GenericFloaterViewMediator::pump()
{
    if (!mayShow())
        return;
    if (isInRace()) // it is worth a bounty, and the queue would hold it back until the end
        show({});
    else if (!std::exchange(_isWaiting, true))
        _celebrations->ask(view::ICelebrations::Friends, bind(&GenericFloaterViewMediator::show));
}

void GenericFloaterViewMediator::show(view::Stage stage)
{
    _isWaiting = false;
    auto* group = getLayoutGroup("floaterGroup");
    if (!group || !mayShow())
        return;
    const auto next = _floaters->getNextFloater();
    _stats->event({"UI", "show", "floater", next->isBeg() ? "beg" : "gift"});
    _floaters->currentFloater = next;
    _stage = std::move(stage);
    const auto drifting = make<view::GenericFloater>(next);
    listenOnce(drifting->removeFromStageSignal, [this] {
        later(0, [this] { // a floater that failed to load doesn't dispatch onFloaterRemoved
            if (!_floaters->currentFloater)
                _stage = nullptr;
        });
    });
    group->addChild(drifting);
}

}
