#pragma once
#include "map/SlotsMapSpec.h"
#include "view/offerDialog.h"

namespace model {
class ZAZSlotsPlayerModel;
}
namespace service {
class IPlayerService;
}
namespace signals {
struct DisplayInsufficientFundsSignal;
}

namespace view {

// Sells a torch.
class MapTicketPurchaseView : public DialogFor<class MapTicketPurchaseViewMediator> {
public:
    explicit MapTicketPurchaseView(Ref<const dataModel::spec::MapTicketSpec>);
    const Ref<const dataModel::spec::MapTicketSpec> spec;
};

class MapTicketPurchaseViewMediator : public mediator::DialogMediatorOf<MapTicketPurchaseView> {
    void registerListeners() override;
    void buy();
    void offer(bool isOffered); // shows and enables the button

    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::IPlayerService> _players;
    Inject<signals::DisplayInsufficientFundsSignal> _insufficientFunds;
};

}
