#include "popups/GenericFloaterViewMediator.h"
#include "core/IStatsController.h"
#include "popups/GenericFloaterModel.h"
#include "records/GameSettings.h"
#include "records/IGameSpecs.h"
#include "server/ExperimentModel.h"
#include "view/PopupManager.h"

namespace mediator {

void GenericFloaterViewMediator::layoutComplete()
{
    listen(_popups->onHideModalPopup,
        [this] { later(0, &GenericFloaterViewMediator::tryToPump); }); // unless the next dialog comes up
    listen(_popups->onShowModalPopup, &GenericFloaterViewMediator::makeWay);
    listen(_popups->onHideModalPopup, &GenericFloaterViewMediator::makeWay);
    listen(_floaters->onFloaterAdded, &GenericFloaterViewMediator::tryToPump);
    listen(_floaters->onFloaterRemoved, [this] {
        _floaters->currentFloater = nullptr;
        tryToPump();
    });
    listen(_floaters->onFakeTouchCurrentFloater, [this] {
        auto* group = getLayoutGroup("floaterGroup");
        if (auto* floater = group && group->numChildren() > 0 ? dynamic_cast<view::GenericFloater*>(group->childAt(0)) : nullptr)
            floater->fakeTouch();
    });
    tryToPump();
}

void GenericFloaterViewMediator::onRemoveFromStage()
{
    _floaters->currentFloater = nullptr;
}

// One that is on its way hides no dialog.
void GenericFloaterViewMediator::makeWay()
{
    if (auto* group = getLayoutGroup("floaterGroup"))
        group->setVisible(!_popups->isModalShown());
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

void GenericFloaterViewMediator::pump()
{
    auto* group = getLayoutGroup("floaterGroup");
    const bool isBusy = !group || group->numChildren() > 0 || _floaters->currentFloater
        || _popups->isModalShown(); // the last one may have a dialog open
    if (isBusy || _experiments->has("exp.noFloaters_or_GiftOffers.on") || !_floaters->hasNextFloater())
        return;
    const auto next = _floaters->getNextFloater();
    if (_stats)
        _stats->event({"UI", "show", "floater", next->isBeg() ? "beg" : "gift"});
    _floaters->currentFloater = next;
    group->addChild(make<view::GenericFloater>(next));
}

}
