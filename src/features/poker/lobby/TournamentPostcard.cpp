#include "kit/TextRenderer.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "poker/lobby/Tournaments.h"
#include "records/CurrencyType.h"
#include "reflect/Describe.h"
#include "texts/LocUtil.h"
#include "ui/controls/LocLabel.h"
#include <cmath>

namespace view {

using enums::CurrencyType;

namespace {

constexpr int mostSeats = 9;

std::string shortAmount(double amount, bool showGrouping = true)
{
    constexpr int mostDigits = 4;
    return util::LocUtil::numberToCurrency(amount, false, false, mostDigits, 1, showGrouping);
}

}

PokerTournamentIconView::PokerTournamentIconView()
    : BaseView("poker/frontend/pokerTournamentIconViewLayout.json")
{
    _showActivity = false;
}

bool PokerTournamentIconView::isLocked() const
{
    return _spec && _own->level() < _spec->levelRequired;
}

std::string PokerTournamentIconView::buyInText() const
{
    const double* price = _spec ? _spec->fundOptions.find(_spec->currency) : nullptr;
    return shortAmount(price ? *price : 0);
}

std::string PokerTournamentIconView::postcardUrl() const
{
    return "Frontend/Postcard_" + _spec->theme;
}

void PokerTournamentIconView::setShown(std::initializer_list<const char*> controls, bool isShown)
{
    for (const char* id : controls)
        BaseView::setShown(id, isShown);
}

void PokerTournamentIconView::updateFromSpec(Ref<const Tournament> spec)
{
    _spec = std::move(spec);
    if (!_spec)
        return;
    const std::string& currency = _spec->currency;
    const double* price = _spec->fundOptions.find(currency);
    _buyIn = price ? std::trunc(*price) : 0;
    write("buyInText", buyInText());
    write("buyInTextEnlarged", buyInText());
    setShown({"currencyTournamentCoinIcon", "currencyTournamentCoinIconSmall"}, currency == CurrencyType::SNG_ENTRY);
    setShown({"currencyChipsIcon", "currencyChipsIconSmall"}, currency == CurrencyType::CHIPS);
    setShown({"currencyZoltsIcon", "currencyZoltsIconSmall"}, mediator::isPremium(currency));

    const bool isLarge = _spec->maxPlayers == mostSeats;
    write("sizeText", std::to_string(_spec->maxPlayers));
    setShown({"firstPlaceRewardGroup_NinePlayers", "firstPlaceRewardText_NinePlayers", "secondPlaceRewardGroup_NinePlayers",
                 "thirdPlaceRewardGroup_NinePlayers"},
        isLarge);
    setShown(
        {"firstPlaceRewardGroup_SixPlayers", "firstPlaceRewardText_SixPlayers", "secondPlaceRewardGroup_SixPlayers"}, !isLarge);
    // Tournaments that are entered with a token pay chips.
    if (const auto* prizes = _spec->prizeAmounts.find(currency == CurrencyType::SNG_ENTRY ? CurrencyType::CHIPS : currency))
        showPrizes(*prizes);

    setContextValue("hasUnlockCost", _spec->unlockCost > 0);
    write("unlockAmount", std::to_string(_spec->unlockCost));
    write("unlockLevelLabel", std::to_string(_spec->levelRequired));
    const std::string title = mediator::titleOf(_spec->theme);
    setContextText("title", title);
    auto* name = getLocLabel("titleFull");
    if (auto* letters = name ? dynamic_cast<kit::FieldTextRenderer*>(&name->textRenderer()) : nullptr)
        letters->setWordWrap(title.find(' ') != title.npos); // a single word isn't broken, but written smaller
    for (const char* image : {"postcardImage", "postcardImageFull"})
        layout().skinControl(image, postcardUrl());
    setShown({"lockedMini", "lockedFull", "lockedDimMini", "lockedDimFull", "lockedDimFull2"}, isLocked());
    setShown({"tournamentInfoMini", "tournamentInfoFull"}, !isLocked());

    const int32_t* medals = _own->pokerPlayer ? _own->pokerPlayer->tournamentThemeMedalCounts.find(_spec->id) : nullptr;
    for (const char* id : {"totalMedals", "totalMedalsSmall"}) {
        if (auto* label = getLocLabel(id))
            label->setData({medals ? *medals : 0});
    }
}

void PokerTournamentIconView::showPrizes(const std::vector<double>& prizes)
{
    if (prizes.size() > 0) {
        const std::string first = shortAmount(prizes[0], false);
        for (const char* id :
            {"firstPlaceRewardText_NinePlayers", "firstPlaceRewardText_SixPlayers", "firstPlaceRewardText_Mini"})
            write(id, first);
    }
    if (prizes.size() > 1) {
        for (const char* id : {"secondPlaceRewardText_NinePlayers", "secondPlaceRewardText_SixPlayers"})
            write(id, shortAmount(prizes[1]));
    }
    if (prizes.size() > 2)
        write("thirdPlaceRewardText_NinePlayers", shortAmount(prizes[2]));
}

void PokerTournamentIconView::show(bool isFull)
{
    _isFull = isFull;
    setShown({"tournamentIcon"}, !isFull);
    setShown({"tournamentIconFull"}, isFull);
}

void PokerTournamentIconView::describe(Describe<PokerTournamentIconView>& c)
{
    c.base<BaseView>();
}

}
