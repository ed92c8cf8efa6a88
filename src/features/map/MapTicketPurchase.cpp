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
    if (auto* button = addButtonListeners("buyButton", [this] { buy(); }))
        dynamic_cast<ui::controls::ZAZButton&>(*button).setData({ticket.price()});
    offer(true);
}

void MapTicketPurchaseViewMediator::offer(bool isOffered)
{
    if (auto* holder = getControl("buyButtonHolder"))
        holder->setVisible(isOffered);
    if (auto* button = getButton("buyButton"))
        button->setEnabled(isOffered);
}

model::Balance* MapTicketPurchaseViewMediator::balance() const
{
    const std::string& currency = view().spec->preferredCurrency;
    return currency == "CHIPS" ? &_player->chips : currency == "ZOL_TS" || currency == "ZOLTS" ? &_player->zolts : nullptr;
}

// The purchase is shown at once; the next player record corrects it if necessary.
void MapTicketPurchaseViewMediator::buy()
{
    offer(false);
    const MapTicketSpec& ticket = *view().spec;
    const double price = ticket.price();
    if (ticket.preferredCurrency.empty() || price == 0)
        return;
    auto* purse = balance();
    if (purse && price > *purse) {
        _insufficientFunds->dispatch(ticket.preferredCurrency);
        offer(true);
        return;
    }
    _players->buyInventory("MapTicketSpec", ticket.id, ticket.preferredCurrency);
    _player->inventory.addSpec("MapTicketSpec", ticket.id);
    if (purse)
        purse->set(*purse - price);
    closeDialog();
}

}
