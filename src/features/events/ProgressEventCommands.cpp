#include "doors/Accounts.h"
#include "doors/Celebrations.h"
#include "doors/Collections.h"
#include "doors/Quests.h"
#include "events/PlayerEventCommands.h"
#include "player/PlayerModel.h"
#include "view/PopupManager.h"

namespace command::event {

namespace {

void store(model::PlayerModel& player, const Ref<const dataModel::mission::MissionState>& mission)
{
    if (!mission)
        return;
    if (!player.missionData)
        player.missionData = make<dataModel::MissionData>();
    player.missionData->activeMissions[mission->missionId] = mission;
}

}

void MissionProgressPlayerEventCommand::execute(const events::MissionProgressPlayerEvent& event)
{
    store(*_player, event.missionState);
}

void NewMissionEventPlayerEventCommand::execute(const events::NewMissionEvent& event)
{
    store(*_player, event.state);
}

void MysteryChestGrantedPlayerEventCommand::execute(const events::MysteryChestGranted& event)
{
    if (!event.chest)
        return;
    _players->updatePlayerDataWhenReady(); // a key for a friend's chest came with it
    last(); // waits for its turn, so that the dialog doesn't cover a running bet
    _celebrations->ask(view::ICelebrations::Mission, bind([this, suit = event.chest->suit] {
        _popups->open<view::MakeChestView>("MysteryChestDialogView", {.persist = true}, suit);
        finish();
    }));
}

void QuestUpdatePlayerEventCommand::execute(const events::QuestUpdate& event)
{
    if (_quests)
        _quests->updateQuest(event);
}

}
