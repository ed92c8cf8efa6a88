#include "tournaments/Payouts.h"

namespace tournaments {

Section sectionOf(const dataModel::spec::GameSettings& settings, bool ofBlackjack)
{
    const auto& all = settings.tournaments;
    if (ofBlackjack && all && all->blackjack)
        return {all->blackjack->standard, all->blackjack->premium, all->blackjack->token};
    if (!ofBlackjack && all && all->slots)
        return {all->slots->standard, all->slots->premium, all->slots->token};
    return {};
}

Ref<const BlackjackTournamentPayouts> payoutsOf(const Section& section, const model::ITournamentGame::Entry& entry)
{
    if (entry.tournamentClass == enums::TournamentClass::PREMIUM) {
        const size_t id = size_t(entry.entryId);
        const bool isThere
            = section.premium && entry.entryId >= 0 && id < section.premium->entries.size() && section.premium->entries[id];
        return isThere ? section.premium->entries[id]->payouts : nullptr;
    }
    if (entry.tournamentClass == enums::TournamentClass::TOKEN)
        return section.token ? section.token->payouts : nullptr;
    return section.standard ? section.standard->payouts : nullptr;
}

}
