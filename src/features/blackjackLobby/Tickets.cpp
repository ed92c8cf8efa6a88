#include "blackjackLobby/Tickets.h"
#include "Kernel.h"
#include "doors/Accounts.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/IGameSpecs.h"
#include "reflect/Describe.h"
#include "wiring/Command.h"

namespace dataModel::spec {

const std::string& PlaneTicket::name() const
{
    if (_name.empty())
        _name = "Plane Ticket to " + theme.get();
    return _name;
}

void PlaneTicket::describe(Describe<PlaneTicket>& c)
{
    c.base<BaseSpec>();
    c.fields<&PlaneTicket::theme, &PlaneTicket::chipCost, &PlaneTicket::zoltsCost>();
}

}

namespace command {

class BuyTicketChipsCommand : public Command {
public:
    void execute(int32_t themeId)
    {
        const auto ticket = _specs->getSpec<dataModel::spec::PlaneTicket>(themeId);
        if (!ticket)
            return; // there is no ticket to that theme
        if (ticket->chipCost > _player->chips)
            return _openShop->dispatch();
        _players->buyTicket(themeId);
    }

private:
    Inject<model::IGameSpecs> _specs;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::IQLVSlotsPlayerService> _players;
    Inject<BaseSignal> _openShop{"DisplayGiftShopDialogViewSignal"};
};

}

namespace features {

void installTickets(Kernel& k)
{
    k.classes.add<dataModel::spec::PlaneTicket>();
    for (const char* signal : {"PlaneTicketUsedSignal", "PlaneTicketAcquiredSignal"})
        k.injector.singleton<signals::PlaneTicketSignal>(signal);
    k.commands.map<signals::command::BuyTicketChipsCommandSignal, command::BuyTicketChipsCommand>();
    using UseTicketCommand = CallCommand<&service::IQLVSlotsPlayerService::useTicket>;
    k.commands.map<signals::command::UseTicketCommandSignal, UseTicketCommand>();
}

}
