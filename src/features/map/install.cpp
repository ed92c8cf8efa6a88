#include "Kernel.h"
#include "doors/Map.h"
#include "map/DisplayMapLobbyCommand.h"
#include "map/LobbyMapSlotsViewMediator.h"
#include "map/SlotsMapSpec.h"
#include "records/CollectionSpecs.h"
#include "ui/controls/ProfilePic.h"

namespace features {

void installMap(Kernel& k)
{
    using namespace view;
    using namespace dataModel::spec;
    k.classes.add<SlotsMapSpec, MapTicketSpec, CollectibleSpec, CompleteCollectionSpec>();
    k.classes.add<ui::controls::ProfilePic, ui::controls::ProfilePicBase>();
    for (const char* signal :
        {"ShowLobbySignal", "HideLobbySignal", "HideLoadingViewSignal", "ObtainedCollectible", "MapPopulationUpdatedSignal"})
        k.injector.singleton<BaseSignal>(signal);
    k.mediators.map<LobbyMapSlotsView, mediator::LobbyMapSlotsViewMediator>();
    k.commands.map<signals::command::DisplayMapLobbyCommandSignal, command::lobby::DisplayMapLobbyCommand>();
}

}
