#include "Kernel.h"
#include "doors/Map.h"
#include "map/DisplayMapLobbyCommand.h"
#include "map/LobbyMapSlotsViewMediator.h"
#include "map/MapTicketPurchase.h"
#include "map/SlotsMapSpec.h"
#include "records/CollectionSpecs.h"
#include "records/IGameSpecs.h"
#include "ui/controls/ProfilePic.h"

namespace features {

void installMap(Kernel& k)
{
    using namespace view;
    using namespace dataModel::spec;
    k.classes.add<SlotsMapSpec, MapTicketSpec, CollectibleSpec, CompleteCollectionSpec, dataModel::Collectible>();
    k.classes.add<ui::controls::ProfilePic, ui::controls::ProfilePicBase>();
    for (const char* signal : {"ShowLobbySignal", "HideLobbySignal", "HideLoadingViewSignal", "ObtainedCollectible",
             "MapPopulationUpdatedSignal", "MapTicketNextStageSignal", "GetTournamentThemeSignal"})
        k.injector.singleton<BaseSignal>(signal);
    k.mediators.map<LobbyMapSlotsView, mediator::LobbyMapSlotsViewMediator>();
    k.mediators.map<MapTicketPurchaseView, MapTicketPurchaseViewMediator>();
    k.injector.value(MakeMapTicketPurchaseView([&k](int32_t specId) -> Ref<display::DisplayObject> {
        const auto ticket = k.injector.get<model::IGameSpecs>().getSpec<MapTicketSpec>(specId);
        return ticket ? make<MapTicketPurchaseView>(ticket) : nullptr;
    }),
        "MapTicketPurchaseView");
    k.commands.map<signals::command::DisplayMapLobbyCommandSignal, command::lobby::DisplayMapLobbyCommand>();
}

}
