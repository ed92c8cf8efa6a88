#include "popups/GenericToasterViewMediator.h"
#include "games/IMasterControlProgram.h"
#include "popups/GenericToasterModel.h"
#include "server/ExperimentModel.h"
#include "view/PopupManager.h"

namespace mediator {

namespace {

constexpr int MAX_TOASTERS = 1;

}

void GenericToasterViewMediator::layoutComplete()
{
    for (BaseSignal* end : {&_popups->onHideModalPopup, &_toasters->onToasterQueueUnpaused})
        listen(*end, [this] { later(0, &GenericToasterViewMediator::pump); }); // unless the next dialog comes up
    listen(_toasters->onToasterAdded, &GenericToasterViewMediator::pump);
    listen(view().onToasterLoaded, &GenericToasterViewMediator::layOut);
    listen(view().onToasterRemoved, [this] {
        layOut();
        pump();
    });
    pump();
}

void GenericToasterViewMediator::layOut()
{
    for (const char* name : {"toasterGroupTop", "toasterGroupBottom"}) {
        if (auto* group = getLayoutGroup(name))
            group->invalidate();
    }
}

void GenericToasterViewMediator::pump()
{
    if (_experiments->has("exp.noFloaters_or_GiftOffers.on") || _toasters->isToasterQueuePaused() || _popups->isModalShown()
        || _mcp->isCurrentStateTournament())
        return;
    auto *top = getLayoutGroup("toasterGroupTop"), *bottom = getLayoutGroup("toasterGroupBottom");
    while (top && bottom && top->numChildren() + bottom->numChildren() < MAX_TOASTERS && _toasters->hasNextToaster()) {
        dataModel::GenericToasterData next = _toasters->getNextToaster();
        auto* group = next.alignment == "top" ? top : bottom;
        group->addChild(make<view::GenericToaster>(std::move(next)));
    }
}

}
