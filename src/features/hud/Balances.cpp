#include "hud/Balances.h"
#include "base/Log.h"
#include "doors/HostPage.h"
#include "doors/MakeView.h"
#include "doors/Offers.h"
#include "doors/Profiles.h"
#include "doors/Store.h"
#include "games/MasterControlProgram.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/IGameSpecs.h"
#include "records/LevelSpec.h"
#include "texts/LocUtil.h"
#include "texts/Translation.h"
#include "ui/controls/OdometerLabel.h"

namespace mediator::hud {

using util::LocUtil;
using util::i18n::Translation;

namespace {

std::string chipsText(double chips)
{
    return LocUtil::numberToCurrency(chips, false, false, 7);
}

}

// None if the layout shows the context value "chipsAmount" in a plain label.
ui::controls::OdometerLabel* Balances::chipsCounter() const
{
    return getControl<ui::controls::OdometerLabel>("chipsLabel", true);
}

void Balances::viewLoaded()
{
    _levelSpec = _specs->getSpec<dataModel::spec::LevelSpec>(1);
    if (auto* counter = chipsCounter())
        counter->formatFunction = chipsText;
    showAll();
}

void Balances::registerListeners()
{
    listen(_player->chips.changed, &Balances::updateChips);
    listen(_player->tournamentChips.changed, [this](double chips) { updateChips(chips); });
    listen(_player->zolts.changed, &Balances::updateZolts);
    listen(_player->bingoBeans.changed, &Balances::updateBingoBeans);
    listen(_player->onLevelChanged, [this] {
        if (_page)
            _page->call("levelUp", {});
        _newLevel->dispatch();
    });

    whenTriggered("buyChipsButton", [this] { buyChips(); });
    whenTriggered("buyZoltsButton", [this] { buyZolts(); });
    whenTriggered("buyBingoChipsButton", [this] { shop("chips"); });
    whenTriggered("buyBingoBeansButton", [this] { shop("bingoBeans"); });
    for (const char* area : {"chipsIcon", "buyChipsBackground"})
        whenTouched(area, [this] { buyChips(); });
    for (const char* area : {"zoltsIcon", "buyZoltsBackground"})
        whenTouched(area, [this] { buyZolts(); });
    for (const char* area : {"bingoChipsIcon", "buyBingoChipsBackground"})
        whenTouched(area, [this] { shop("chips"); });
    for (const char* area : {"bingoBeansIcon", "buyBingoBeansBackground"})
        whenTouched(area, [this] { shop("bingoBeans"); });
    whenTouched("powerupStoreButton", [this] { open("BingoBuyPowerupsView"); });
    for (const char* area : {"levelIcon", "levelLabel", "scrunchStar"}) {
        whenTouched(area, [this] {
            if (_profiles && _player->identity())
                _profiles->getPlayerProfile(_player->identity()->userId);
        });
    }
}

void Balances::showAll()
{
    updateChips(_player->tableBalance());
    updateZolts(_player->zolts);
    updateBingoBeans(_player->bingoBeans);
}

// Shows the balance that the player plays with, whichever currency has changed.
void Balances::updateChips(double told)
{
    log(Level::MESSAGE, "HUD - UpdateChips : " + numberText(told));
    const double balance = _player->tableBalance();
    setContextValue("chipsAmount", isSet(balance) ? chipsText(balance) : "");
    const bool rises = _lastChipAmount > 0 && balance > _lastChipAmount;
    if (rises)
        setContextValue("chipProgress", balance);
    if (auto* counter = chipsCounter(); counter && isSet(balance)) // winnings count up, spent chips disappear at once
        rises ? counter->setTargetValue(balance) : counter->forceValue(balance);
    _lastChipAmount = balance;
}

void Balances::updateZolts(double zolts)
{
    setContextValue("zoltsAmount", LocUtil::numberToCurrency(zolts, false, false, 5));
}

void Balances::updateBingoBeans(double beans)
{
    setContextValue("bingoBeansAmount", LocUtil::numberToCurrency(beans, false, false, 5));
}

void Balances::updateXp(uint32_t xp)
{
    const int32_t level = _player->level();
    const double floor = _levelSpec ? _levelSpec->getLevelXpFloor(level) : 0;
    const double span = _levelSpec ? _levelSpec->getXpToNextLevel(level) - floor : 0;
    setContextValue("levelXp", Translation("{UI.hudLevelLabel}").get({level}));
    setContextValue("levelNumber", std::to_string(level));
    setContextValue("levelProgress", span > 0 ? (xp - floor) / span : 0);
}

void Balances::buyChips()
{
    using model::MasterControlProgram;
    const std::string& state = _mcp->currentState();
    if (state == MasterControlProgram::STATE_POKER_TOURNAMENT || state == MasterControlProgram::STATE_POKER_GAME)
        return;
    playSound(sounds::clickSound);
    if (_interstitials)
        _interstitials->showSpecificInterstitial("buyChips", true);
}

void Balances::buyZolts()
{
    playSound(sounds::clickSound);
    if (_interstitials)
        _interstitials->showSpecificInterstitial("buyZolts", true);
}

void Balances::shop(const char* tab)
{
    open<view::MakeShopView>("GiftShopDialogView", {}, tab, "giftShopBingoViewLayout.json");
}

}
