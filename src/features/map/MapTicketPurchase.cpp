#include "map/MapTicketPurchase.h"
#include "doors/Accounts.h"
#include "doors/Store.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/CollectionSpecs.h"
#include "ui/controls/ZAZButton.h"

namespace view {

using namespace dataModel::spec;

MapTicketPurchaseView::MapTicketPurchaseView(Ref<const MapTicketSpec> spec)
    : DialogFor("MapTicketPurchaseView", "mapTicketPurchaseViewLayout.json")
    , spec(std::move(spec))
{
}

void MapTicketPurchaseViewMediator::registerListeners()
{
    const MapTicketSpec& ticket = *view().spec;
    setContextValue("hasEarned", _player->inventory.has<CollectibleSpec>(ticket.id));
    setContextValue("purchaseOption", ticket.preferredCurrency);
    addButtonListeners("buyButton", [this] { buy(); });
    if (auto* button = getButton("buyButton", true))
        button->setData({ticket.price()});
    offer(true);
}

void MapTicketPurchaseViewMediator::offer(bool isOffered)
{
    setShown("buyButtonHolder", isOffered);
    if (auto* button = getButton("buyButton"))
        button->setEnabled(isOffered);
}

// The purchase is shown at once; the next player record corrects it if necessary.
void MapTicketPurchaseViewMediator::buy()
{
    offer(false);
    const MapTicketSpec& ticket = *view().spec;
    const double price = ticket.price();
    if (ticket.preferredCurrency.empty() || price == 0)
        return;
    if (!_player->canPay(ticket.preferredCurrency, price)) {
        _insufficientFunds->dispatch(ticket.preferredCurrency);
        offer(true);
        return;
    }
    _players->buyInventory("MapTicketSpec", ticket.id, ticket.preferredCurrency);
    _player->inventory.addSpec("MapTicketSpec", ticket.id);
    _player->spend(ticket.preferredCurrency, price);
    closeDialog();
}

}
