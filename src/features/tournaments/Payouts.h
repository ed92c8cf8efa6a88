#pragma once
#include "doors/Tournaments.h"
#include "records/GameSettings.h"

// What an entry promises. Lists go by place, the winner first, and pay nothing beyond their end.
namespace tournaments {

using dataModel::settings::BlackjackTournamentPayouts;

// Both games have the same three ways in.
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
