#include "Kernel.h"
#include "command/lobby/DisplayMapLobbyCommand.h"
#include "dataModel/spec/CollectionSpecs.h"
#include "dataModel/spec/SlotsMapSpec.h"
#include "mediator/LobbyMapSlotsViewMediator.h"
#include "mediator/LobbyViewMediator.h"
#include "signals/command/CommandSignals.h"
#include "ui/controls/ProfilePic.h"
#include "view/Forward.h"
#include "view/Makers.h"

void view::installMap(Kernel& k)
{
    using namespace dataModel::spec;
    k.classes.add<SlotsMapSpec, MapTicketSpec, CollectibleSpec, CompleteCollectionSpec>();
    k.classes.add<ui::controls::ProfilePic, ui::controls::ProfilePicBase>();
    for (const char* signal :
        {"ShowLobbySignal", "HideLobbySignal", "HideLoadingViewSignal", "ObtainedCollectible", "MapPopulationUpdatedSignal"})
        k.injector.singleton<BaseSignal>(signal);
    k.injector.value(MakeView([] { return make<LobbyView>(); }), LobbyView::NAME);
    k.mediators.map<LobbyView, mediator::LobbyViewMediator>();
    k.mediators.map<LobbyMapSlotsView, mediator::LobbyMapSlotsViewMediator>();
    k.commands.map<signals::command::DisplayMapLobbyCommandSignal, command::lobby::DisplayMapLobbyCommand>();
}
