#include "tournaments/FriendsTournament.h"
#include "records/GameType.h"
#include "reflect/Describe.h"
#include "server/ServiceHub.h"
#include "tournaments/TournamentManager.h"

void dataModel::FriendsTournament::describe(Describe<FriendsTournament>& c)
{
    c.base<CurrentSlotsTournamentTheme>();
    c.field<&FriendsTournament::companion>();
}

namespace service {

void FriendsTournamentService::follow(const std::string& userId)
{
    post("slots/getSlotsTournamentTheme", {{"playerId", userId}}, &FriendsTournamentService::found);
}

void FriendsTournamentService::found(const Value& answer, const dataModel::Response& response)
{
    if (!response.isOk())
        return; // the player has read why
    const auto tournament = make<dataModel::FriendsTournament>();
    hub->serializer.copyFields(answer, *tournament);
    if (tournament->companion)
        _manager->offerBuyIn(tournament);
    else // the player has to finish another one first, as the dialog tells
        _manager->offerBuyIn(enums::GameType::SLOTS);
}

}
