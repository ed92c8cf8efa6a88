#include "bingo/BingoData.h"
#include "records/IGameSpecs.h"
#include "reflect/Describe.h"

namespace dataModel::action::bingo {

void BallCall::describe(Describe<BallCall>& c)
{
    c.base<ActionData>();
    c.field<&BallCall::number>();
}

void BingoCall::describe(Describe<BingoCall>& c)
{
    c.base<ActionData>();
    c.fields<&BingoCall::playerId, &BingoCall::cardNumber>();
}

void BingoStateChange::describe(Describe<BingoStateChange>& c)
{
    c.base<ActionData>();
    c.fields<&BingoStateChange::from, &BingoStateChange::to>();
}

void CardsBought::describe(Describe<CardsBought>& c)
{
    c.base<ActionData>();
    c.fields<&CardsBought::playerId, &CardsBought::cards>();
}

}

namespace dataModel::bingo {

int BingoCard::squareOf(int32_t number) const
{
    const auto found = number > 0 ? std::ranges::find(squares, number) : squares.end();
    const auto square = found - squares.begin();
    return found == squares.end() || square >= squareCount ? -1 : int(square);
}

std::vector<int> BingoCard::daubedSquares() const
{
    std::vector<int> found;
    for (const auto& daub : daubs) {
        if (daub.size() == 2 && daub[0] >= 0 && daub[0] < columns && daub[1] >= 0 && daub[1] < rows)
            found.push_back(daub[0] * rows + daub[1]);
    }
    return found;
}

const std::vector<std::vector<int>> BingoPatterns::patterns = [] {
    std::vector<std::vector<int>> all;
    for (int column = 0; column < 5; ++column)
        all.push_back({5 * column, 5 * column + 1, 5 * column + 2, 5 * column + 3, 5 * column + 4});
    for (int row = 0; row < 5; ++row)
        all.push_back({row, row + 5, row + 10, row + 15, row + 20});
    all.insert(all.end(), {{0, 6, 12, 18, 24}, {4, 8, 12, 16, 20}, {0, 4, 20, 24}, {}});
    for (int square = 0; square < 25; ++square)
        all.back().push_back(square);
    return all;
}();

double BingoPatterns::share(const std::vector<int>& marked)
{
    double best = 0;
    for (const auto& pattern : patterns) {
        const auto count
            = std::ranges::count_if(pattern, [&](int square) { return std::ranges::find(marked, square) != marked.end(); });
        best = std::max(best, double(count) / double(pattern.size()));
    }
    return best;
}

void Bingo::describe(Describe<Bingo>& c)
{
    c.fields<&Bingo::timestamp, &Bingo::playerId, &Bingo::cardNumber>();
}

void BingoPlayer::describe(Describe<BingoPlayer>& c)
{
    using T = BingoPlayer;
    c.base<PlayerIdentity>();
    c.fields<&T::xp, &T::balance, &T::cardsInPlay, &T::seatNumber>();
}

void BingoBot::describe(Describe<BingoBot>& c)
{
    c.base<BingoPlayer>();
}

void BingoRoomData::describe(Describe<BingoRoomData>& c)
{
    using T = BingoRoomData;
    c.base<BaseGameData>();
    c.fields<&T::specId, &T::round, &T::msLeft, &T::gameState, &T::maxBingos, &T::totalCardCount, &T::stateChangeAt, &T::bingos,
        &T::ballsCalled>();
    c.field<&T::players>().family("dataModel.bingo");
}

void BingoCard::describe(Describe<BingoCard>& c)
{
    using T = BingoCard;
    c.fields<&T::cardNumber, &T::gameId, &T::playerId, &T::round, &T::purchased, &T::bingoed, &T::disqualified, &T::powerupReady,
        &T::explosionCenter, &T::squares, &T::daubs, &T::daubMap, &T::specialSquares, &T::powerupMeterExpirations>();
}

void BingoPlayerState::describe(Describe<BingoPlayerState>& c)
{
    using T = BingoPlayerState;
    c.fields<&T::gameId, &T::playerId, &T::roundNumber, &T::powerupReady, &T::powerupCoolAt, &T::powerupDecayedAt,
        &T::powerupNotches, &T::currentPowerup, &T::cards, &T::roundResults, &T::collectiblesAwarded>();
}

void BingoLobbyResponse::describe(Describe<BingoLobbyResponse>& c)
{
    c.base<Response>();
    c.field<&BingoLobbyResponse::playerCount>();
}

void BingoRoomResponse::describe(Describe<BingoRoomResponse>& c)
{
    c.base<Response>();
    c.field<&BingoRoomResponse::game>();
}

void BingoPlayerStateResponse::describe(Describe<BingoPlayerStateResponse>& c)
{
    c.base<Response>();
    c.field<&BingoPlayerStateResponse::playerState>();
}

void BuyCardsResponse::describe(Describe<BuyCardsResponse>& c)
{
    c.base<BingoPlayerStateResponse>();
}

void PowerupCheatResponse::describe(Describe<PowerupCheatResponse>& c)
{
    c.base<BingoPlayerStateResponse>();
}

void BingoResponse::describe(Describe<BingoResponse>& c)
{
    c.base<BingoPlayerStateResponse>();
    c.field<&BingoResponse::cardNumber>();
}

void BuyUpsellCardResponse::describe(Describe<BuyUpsellCardResponse>& c)
{
    c.base<BingoPlayerStateResponse>();
    c.field<&BuyUpsellCardResponse::cardNumber>();
}

void ConsumePowerupResponse::describe(Describe<ConsumePowerupResponse>& c)
{
    c.base<BingoPlayerStateResponse>();
    c.field<&ConsumePowerupResponse::bingoed>();
}

void DaubResponse::describe(Describe<DaubResponse>& c)
{
    using T = DaubResponse;
    c.base<BingoPlayerStateResponse>();
    c.fields<&T::chipsAmount, &T::xpAmount, &T::collectionSpec, &T::bingoed>();
}

void CatchUpResponse::describe(Describe<CatchUpResponse>& c)
{
    c.base<DaubResponse>();
}

void BuyPowerupResponse::describe(Describe<BuyPowerupResponse>& c)
{
    c.base<Response>();
    c.field<&BuyPowerupResponse::inventory>();
}

void BingoMiniGameResponse::describe(Describe<BingoMiniGameResponse>& c)
{
    c.base<BingoPlayerStateResponse>();
    c.fields<&BingoMiniGameResponse::currency, &BingoMiniGameResponse::reward>();
}

}

namespace dataModel::spec {

std::string BingoLocationSpec::themeName() const
{
    std::string name = theme;
    std::erase(name, ' ');
    return name;
}

int32_t BingoLocationSpec::bingoLimit(int32_t numCards) const
{
    return toInt32(std::ceil(numCards * bingosPerCardBought));
}

void BingoLocationSpec::describe(Describe<BingoLocationSpec>& c)
{
    using T = BingoLocationSpec;
    c.base<BaseSpec>();
    c.fields<&T::theme, &T::mainLayout, &T::phoneLayout, &T::collectionSpecId, &T::cardCost, &T::minLevel, &T::maxPlayers,
        &T::ballCount, &T::ballCallsPerPowerDecay, &T::powerUpNotches, &T::powerupNotchesPerDaub, &T::cooldownSeconds,
        &T::xpPerDaub, &T::locationDate, &T::catchUpCost, &T::catchUpCurrency, &T::bingosPerCardBought, &T::tournament,
        &T::tutorial>();
    c.readOnly<&T::upsellCardCost>();
    c.readOnly<&T::currency>();
    c.readOnly<&T::buyCardCutoff>();
    c.readOnly<&T::maxCards>();
    c.readOnly<&T::preRoundTime>();
    c.readOnly<&T::miniGameCost>();
    c.readOnly<&T::miniGameCurrency>();
}

void BingoPowerup::describe(Describe<BingoPowerup>& c)
{
    c.base<CurrencyPurchasableSpec>();
    c.fields<&BingoPowerup::imageUrl, &BingoPowerup::tier>();
}

void FreeDaub::describe(Describe<FreeDaub>& c)
{
    c.base<BingoPowerup>();
}
void FreeXPSquare::describe(Describe<FreeXPSquare>& c)
{
    c.base<BingoPowerup>();
}
void FreeChipSquare::describe(Describe<FreeChipSquare>& c)
{
    c.base<BingoPowerup>();
}
void FreeDoubleDaub::describe(Describe<FreeDoubleDaub>& c)
{
    c.base<BingoPowerup>();
}
void CollectionSquare::describe(Describe<CollectionSquare>& c)
{
    c.base<BingoPowerup>();
}
void HoneyPotSquare::describe(Describe<HoneyPotSquare>& c)
{
    c.base<BingoPowerup>();
}
void DaubDynamite::describe(Describe<DaubDynamite>& c)
{
    c.base<BingoPowerup>();
}
void InstantBingo::describe(Describe<InstantBingo>& c)
{
    c.base<BingoPowerup>();
}

double BingoPowerupPackageSpec::price() const
{
    const double* price = purchaseOptions.find(preferredCurrency);
    return price ? *price : 0;
}

void BingoPowerupPackageSpec::describe(Describe<BingoPowerupPackageSpec>& c)
{
    c.base<RewardSetSpec>();
    c.fields<&BingoPowerupPackageSpec::preferredCurrency, &BingoPowerupPackageSpec::purchaseOptions>();
}

}

namespace model {

Ref<const dataModel::spec::BingoPowerup> powerupOf(IGameSpecs& specs, int32_t specId)
{
    const auto* kind = std::ranges::find(powerupKinds, specId, &PowerupKind::specId);
    if (kind == std::end(powerupKinds))
        return nullptr;
    const auto spec = specs.getSpec(kind->specClass, specId);
    return dynamic_cast<const dataModel::spec::BingoPowerup*>(spec.get());
}

}
