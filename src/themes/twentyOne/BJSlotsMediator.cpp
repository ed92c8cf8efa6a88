#include "twentyOne/BJSlotsMediator.h"
#include "doors/Slots.h"
#include "slots/classic/Celebrations.h"
#include "slots/classic/Spins.h"
#include "slots/machine/Applause.h"
#include "slots/machine/WinDisplay.h"
#include "twentyOne/BJSlotsPaytableView.h"

namespace mediator {

using data::betable::BJSlotsBetResponse;

void BJSlotsMediator::postConstruct()
{
    SlotsWindowMediator::postConstruct();
    _service->setResponseClass(classOf<BJSlotsBetResponse>());
}

void BJSlotsMediator::begin()
{
    SlotsWindowMediator::begin();
    listen(*_reelStopped, &BJSlotsMediator::showHandValues);
    listen(*_dealerDone, &BJSlotsMediator::dealerDone);
}

// A spin

void BJSlotsMediator::spin()
{
    SlotsWindowMediator::spin();
    view().dealer().discardDealerCards();
    view().clearHandValues();
}

bool BJSlotsMediator::canPlaySpinSound() const
{
    return spins().kind() != SpinKind::Free;
}

void BJSlotsMediator::onBetResponse(const Answer& result)
{
    SlotsWindowMediator::onBetResponse(result);
    const auto* cards = dynamic_cast<const BJSlotsBetResponse*>(&result);
    if (!cards)
        return;
    view().dealer().setDealerCards(cards->dealerCards, cards->dealerHandValues);
    view().setShoeCardsRemaining(cards->shoeCardsStarting);
}

void BJSlotsMediator::showHandValues(int reel)
{
    for (size_t line = 0; answer && line < spec().paylines().size(); ++line) {
        const auto* hand = view::BJSlotsView::handOn(line, *answer);
        if (hand && size_t(reel) < hand->handValues.size())
            view().setHandValue(line, hand->handValues[size_t(reel)]);
    }
}

void BJSlotsMediator::onReelsStopped(Callback<> settled)
{
    view().playSound("allReelsStopped");
    _settled = std::move(settled);
    view().dealer().continueDealerCards();
    if (view().dealer().isDone())
        dealerDone();
}

bool BJSlotsMediator::hurry()
{
    if (view().dealer().isDone())
        return false;
    view().dealer().finishAtOnce();
    return true;
}

void BJSlotsMediator::dealerDone()
{
    const Callback<> settled = std::exchange(_settled, {});
    if (!settled) // the reels still turn, or the spin has already continued
        return;
    const Ref<const Answer> result = answer;
    const bool hasWon = hasPayout();
    settled();
    if (!hasWon)
        view().wins().dimAll();
    if (const auto* cards = dynamic_cast<const BJSlotsBetResponse*>(result.get()))
        view().dealer().showOutcome(cards->dealerHandValue);
}

// Wins

void BJSlotsMediator::highlightOutcomes(WhatFollows::Wins wins, Callback<> complete)
{
    if (wins == WhatFollows::WhatBringsFreeSpins)
        view().wins().highlightAllOutcomes(*answer, "freeSpinFlashPayline", std::move(complete));
    else
        view().wins().highlightOutcomes(*answer, std::move(complete));
}

// Praises three and four blackjacks.
void BJSlotsMediator::displayBigWinMessage(const Answer& result)
{
    size_t blackjacks = 0;
    for (size_t line = 0; line < spec().paylines().size(); ++line) {
        const auto* hand = view::BJSlotsView::handOn(line, result);
        blackjacks += hand && hand->handOutcome == view::BJSlotsView::Hand::BLACKJACK;
    }
    SlotsWindowMediator::wins().praise(result,
        blackjacks == 4       ? Applause::Outstanding
            : blackjacks == 3 ? Applause::Excellent
                              : Applause::Plain);
}

Ref<view::BaseDialog2View> BJSlotsMediator::makePaytable()
{
    return make<view::BJSlotsPaytableView>(view().rules(), paytableViewLayout);
}

}
