#pragma once
#include "doors/Tournaments.h"
#include "records/GameSettings.h"

// The prizes of tournament entries. Lists are sorted by place, the winner first; places beyond their end win nothing.
namespace tournaments {

using dataModel::settings::BlackjackTournamentPayouts;

// The three ways to enter, for tables or for slot machines.
struct Section {
    Ref<const dataModel::settings::StandardBlackjackTournamentSettings> standard;
    Ref<const dataModel::settings::PremiumBlackjackTournamentSettings> premium;
    Ref<const dataModel::settings::TokenBlackjackTournamentSettings> token;
};
Section sectionOf(const dataModel::spec::GameSettings&, bool ofBlackjack);
Ref<const BlackjackTournamentPayouts> payoutsOf(const Section&, const model::ITournamentGame::Entry&);

template <class T> double at(const std::vector<T>& list, size_t place)
{
    return place < list.size() ? double(list[place]) : 0;
}

}
