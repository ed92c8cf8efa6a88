#include "records/TournamentSettings.h"
#include "reflect/Describe.h"

namespace dataModel::settings {

void BlackjackTournamentPayouts::describe(Describe<BlackjackTournamentPayouts>& c)
{
    using T = BlackjackTournamentPayouts;
    c.fields<&T::lotteryContribution, &T::chipMultiplier, &T::chipReward, &T::xp, &T::victoryTokens, &T::tokenToVTMultipliers>();
}

void StandardBlackjackTournamentSettings::describe(Describe<StandardBlackjackTournamentSettings>& c)
{
    using T = StandardBlackjackTournamentSettings;
    c.fields<&T::minBuyin, &T::maxBuyin, &T::buyinPercentage, &T::payouts>();
}

void PremiumBlackjackTournmentEntry::describe(Describe<PremiumBlackjackTournmentEntry>& c)
{
    using T = PremiumBlackjackTournmentEntry;
    c.base<spec::BaseSpec>();
    c.fields<&T::buyIn, &T::payouts>();
}

void PremiumBlackjackTournamentSettings::describe(Describe<PremiumBlackjackTournamentSettings>& c)
{
    c.field<&PremiumBlackjackTournamentSettings::entries>();
}

void TokenBlackjackTournamentSettings::describe(Describe<TokenBlackjackTournamentSettings>& c)
{
    c.field<&TokenBlackjackTournamentSettings::payouts>();
}

void BlackjackTournamentSettings::describe(Describe<BlackjackTournamentSettings>& c)
{
    using T = BlackjackTournamentSettings;
    c.fields<&T::startDelay, &T::rounds, &T::standard, &T::premium, &T::token>();
}

void SlotsTournamentSettings::describe(Describe<SlotsTournamentSettings>& c)
{
    using T = SlotsTournamentSettings;
    c.fields<&T::startDelay, &T::timeLength, &T::standard, &T::premium, &T::token>();
}

void TournamentSettings::describe(Describe<TournamentSettings>& c)
{
    c.fields<&TournamentSettings::blackjack, &TournamentSettings::slots>();
}

}
