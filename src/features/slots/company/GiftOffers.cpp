#include "slots/company/GiftOffers.h"
#include "doors/Gifts.h"
#include "records/ActiveExperiments.h"
#include "server/ExperimentModel.h"
#include "slots/SlotsBankModel.h"
#include "view/PopupManager.h"

namespace mediator {

using dataModel::social::GiftOffer;

GiftOffers::GiftOffers(SlotMachineMediator& machine)
    : MachinePart(machine)
{
}

void GiftOffers::setUp()
{
    if (!spec().tournament && !_experiments->has(enums::ActiveExperiments::NOFLOATERS_OR_GIFTOFFERS_ON))
        listen(_bank->doIntroSignal, &GiftOffers::offer);
}

// A free gift is offered before one for sale, which then waits for the next machine.
void GiftOffers::offer()
{
    Ref<const GiftOffer> offer;
    if (GiftOffer::IsSignificant(_bank->pendingGiftOffer.get())) {
        offer = std::exchange(_bank->pendingGiftOffer, nullptr);
    } else if (GiftOffer::IsSignificant(_bank->pendingBuyOffer.get())) {
        offer = std::exchange(_bank->pendingBuyOffer, nullptr);
        _bank->pendingGiftOffer = nullptr;
    }
    if (offer)
        _popups->open<view::MakeGiftOfferView>("GiftOfferDialogView", {.queueable = false}, *offer);
}

}
