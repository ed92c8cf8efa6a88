#include "store/PurchaseDialogs.h"
#include "doors/Offers.h"
#include "games/IMasterControlProgram.h"
#include "texts/LocUtil.h"
#include "texts/LocaleFormats.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZParticleSystem.h"

namespace mediator {

using util::i18n::Translation;

namespace {

constexpr const char* tokens = "VICTORY_TOKENS";

}

void PurchaseCompleteViewMediator::registerListeners()
{
    constexpr double untilClose = 9; // seconds
    const bool isZolts = view().payoutType.starts_with("ZOL");
    setContextValue("isZolts", int(isZolts));
    setContextValue("isBeans", int(view().payoutType == "BINGO BEANS"));
    write("collectAmount", util::LocUtil::numberWithGrouping(view().payoutAmount));
    write("collectType",
        util::i18n::inCapitals(isZolts         ? Translation::get("UI", "zolts_text")
                : view().payoutType == "CHIPS" ? Translation::get("UI", "shop_chips")
                                               : view().payoutType));
    if (auto* sparks = getControl<ui::controls::ZAZParticleSystem>("discoParticle", true))
        sparks->start();
    addButtonListeners("okButton", [this] { closeDialog(); });
    later(untilClose, [this] { closeDialog(); });
}

void InsufficientFundsViewMediator::registerListeners()
{
    const std::string& currency = view().currency;
    const bool isChips = currency == "CHIPS", isZolts = currency.starts_with("ZOL"), isTokens = isOfTournaments();
    setContextValue("isZolts", int(isZolts));
    setContextValue("isBeans", int(currency == "BINGO_BEANS"));
    setContextValue("isTokens", int(currency == tokens));
    if (auto* need = getLocLabel("need", true))
        need->setText(isChips ? "{UI.funds_chips}"
                : isZolts     ? "{UI.funds_zolts}"
                : isTokens    ? "{UI.tooltip_VictoryTokens_Desc}"
                              : "{UI.funds_other}");
    if (auto* button = addButtonListeners("sendButton", [this] { getMore(); }); button && !isChips && !isZolts)
        getButton("sendButton")->setLabel(isTokens ? "{UI.tournament_button}" : "{UI.generic_ok}");
}

bool InsufficientFundsViewMediator::isOfTournaments() const
{
    return view().currency == tokens && _machineTournament && _tableTournament;
}

void InsufficientFundsViewMediator::getMore()
{
    const std::string& currency = view().currency;
    const char* offer = currency == "CHIPS" ? "buyChips" : currency == "ZOL_TS" || currency == "ZOLTS" ? "buyZolts" : nullptr;
    if (offer && _interstitials)
        _interstitials->showSpecificInterstitial(offer, true);
    else if (isOfTournaments())
        (_mcp->isCurrentStateBlackjack() ? _tableTournament : _machineTournament)->dispatch(); // also leaves the current game
    closeDialog();
}

}
