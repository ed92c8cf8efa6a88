#include "profiles/PlayerProfileResponse.h"
#include "reflect/Describe.h"

namespace dataModel {

double PlayerGameStats::getStat(std::string_view key) const
{
    const double* stat = stats.find(key);
    return stat && isSet(*stat) ? *stat : 0;
}

void PlayerGameStats::describe(Describe<PlayerGameStats>& c)
{
    c.fields<&PlayerGameStats::stats, &PlayerGameStats::casinoStats>();
}

void CasinoStats::describe(Describe<CasinoStats>& c)
{
    c.fields<&CasinoStats::themeId, &CasinoStats::stats>();
}

void StatsResponse::describe(Describe<StatsResponse>& c)
{
    c.fields<&StatsResponse::quests, &StatsResponse::gameStats>();
}

void PlayerProfileResponse::describe(Describe<PlayerProfileResponse>& c)
{
    using T = PlayerProfileResponse;
    c.base<Response>();
    c.fields<&T::playerSummary, &T::stats, &T::online, &T::mysteryChests, &T::mysteryChestKeyCount>();
}

void RelationshipSummary::describe(Describe<RelationshipSummary>& c)
{
    using T = RelationshipSummary;
    c.fields<&T::kesId, &T::identity, &T::networkFriend, &T::ignored, &T::followed, &T::following, &T::otherId, &T::giftsSent,
        &T::giftsReceived, &T::likesTo, &T::likesFrom, &T::recentGiftsSent, &T::recentGiftsReceived, &T::recentLikesTo,
        &T::recentLikesFrom, &T::lastGiftSend, &T::lastGiftReceive, &T::lastLogin, &T::lastUpdated, &T::score,
        &T::outboundViralCTR, &T::inboundViralCTR>();
}

const RelationshipSummary* SocialState::relationshipTo(std::string_view userId) const
{
    const auto* found = relationships.find(userId);
    return found ? found->get() : nullptr;
}

void SocialState::describe(Describe<SocialState>& c)
{
    using T = SocialState;
    c.fields<&T::kesId, &T::ignores, &T::follows, &T::relationships, &T::recentGiftsSent, &T::recentGiftsReceived>();
}

void SocialStateResponse::describe(Describe<SocialStateResponse>& c)
{
    c.base<Response>();
    c.field<&SocialStateResponse::socialState>();
}

void Mover::describe(Describe<Mover>& c)
{
    c.base<PlayerIdentity>();
    c.fields<&Mover::date, &Mover::chips, &Mover::vipSpecId>();
}

void PlayerToBucketType::describe(Describe<PlayerToBucketType>& c)
{
    c.fields<&PlayerToBucketType::playerId, &PlayerToBucketType::scoreOrRank>();
}

void Movers::describe(Describe<Movers>& c)
{
    c.field<&Movers::players>();
}

void MoversResponse::describe(Describe<MoversResponse>& c)
{
    c.base<Response>();
    c.fields<&MoversResponse::myChipGain, &MoversResponse::movers>();
}

void AllMoversResponse::describe(Describe<AllMoversResponse>& c)
{
    c.base<Response>();
    c.field<&AllMoversResponse::moversLists>();
}

}
