#include "Kernel.h"
#include "core/ConsoleModel.h"
#include "drinks/DrinkStoreService.h"
#include "drinks/DrinksModel.h"
#include "games/IMasterControlProgram.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "popups/GenericToasterModel.h"
#include "records/GameType.h"
#include "server/IsInteractive.h"
#include "texts/LocUtil.h"
#include "view/PopupManager.h"

namespace {

using dataModel::GenericToasterData;
using dataModel::spec::DrinkSpec;
using util::i18n::Translation;

constexpr const char* toasterLayout = "toasterImpulseBuy.json";

// Offers a drink in a toaster after a number of rounds, and opens the shop with the drinks.
class DrinkOffers : public Scoped {
public:
    void offerAtTable()
    {
        constexpr int firstLevel = 6;
        if (_player->level() < firstLevel || _player->hasTwoActiveDrinks() || !isDue())
            return;
        if (_toasters->isWaiting(toasterLayout)) // until the player pauses; then one offer is enough
            return;
        if (const auto drink = _drinks->getRandomDrink())
            _showToaster->dispatch(toaster(*drink));
        else
            _console->logWarning("updateImpulseBuy: got a Random drink that is null");
    }

    void openShop(int32_t drinkId)
    {
        const char* shop = "GiftShopDialogView";
        const bool isWaiting = _popups->isOpen(shop) && !_popups->find(shop); // for another dialog to close
        if (!isWaiting)
            _popups->open<view::MakeDrinkShopView>(shop, {}, drinkId, "ALL");
    }

    // Selects the most expensive drink that the player can buy with victory tokens. They were won in a tournament, and the
    // player may still be on the way to the lobby, behind the loading view.
    void openShopForTokens()
    {
        constexpr double moment = 0.5; // seconds
        if (_player->playerId.empty()) // has logged out on the way
            return;
        if (!_mcp->isCurrentStateLobby() || _isInteractive->isCovered())
            return (void)later(moment, &DrinkOffers::openShopForTokens);
        const char* tokens = "VICTORY_TOKENS";
        int32_t id = -1;
        double best = 0;
        for (const auto& drink : _drinks->getDrinksInfo()) {
            const double price = std::trunc(drink->price());
            if (drink->preferredCurrency != tokens || price <= best || price > _player->victoryTokens)
                continue;
            id = drink->id;
            best = price;
        }
        _popups->open<view::MakeDrinkShopView>("GiftShopDialogView", {.queueable = false, .persist = true}, id, tokens);
    }

private:
    bool isDue() const
    {
        using enums::GameType;
        const struct {
            std::string_view game;
            int32_t count, interval;
        } rounds[] = {{GameType::BLACKJACK, _player->blackjackRoundCount, 15}, {GameType::SLOTS, _player->slotsSpinCount, 60},
            {GameType::MAPSLOTS, _player->slotsSpinCount, 60}, {GameType::POKER, _player->pokerRoundCount, 60}};
        const std::string& game = _mcp->getCurrentGameType();
        return std::ranges::any_of(
            rounds, [&](const auto& each) { return each.game == game && each.count % each.interval == 0; });
    }

    GenericToasterData toaster(const DrinkSpec& drink)
    {
        const std::string& currency = drink.preferredCurrency;
        const bool isZolts = currency == "ZOL_TS" || currency == "ZOLTS";
        const std::string price = util::LocUtil::SHORT_NUMBER().get({drink.price()});
        auto buy = bind([this, drink = Ref<const DrinkSpec>(&drink), isZolts] {
            if (_drinks->canAfford(drink.get()))
                _store->buyDrink(drink->id, drink->preferredCurrency);
            else if (isZolts)
                _buyZolts->dispatch();
            else if (drink->preferredCurrency == "CHIPS")
                _buyChips->dispatch();
        });
        return {.viewLayoutUrl = toasterLayout,
            .rank = view::ICelebrations::Offer,
            .ttl = GenericToasterData::LONG_TTL,
            .alignment = "bottom",
            .icons = {{"itemTexture", drink.iconName}},
            .labels
            = {{.controlId = "title", .translation = Translation("{UI.impulse_buy_title_name}"), .params = {drink.name.source()}},
                {.controlId = "subtitle", .translation = Translation("{UI.impulse_buy_use_drink}")}},
            .buttons = {{.controlId = currency == "CHIPS" ? "buyButtonChips"
                    : isZolts                             ? "buyButtonZolts"
                    : currency == "VICTORY_TOKENS"        ? "buyButtonVTokens"
                                                          : "buyButtonFree",
                .label = Translation(price),
                .callback = buy}}};
    }

    Inject<BaseSignal> _buyZolts{"DisplayBuyZoltsDialogViewSignal"}, _buyChips{"DisplayGiftShopFreeChipsDialogViewSignal"};
    Inject<model::ConsoleModel> _console;
    Inject<model::DrinksModel> _drinks;
    Inject<model::GenericToasterModel> _toasters;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::IsInteractive> _isInteractive;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::DrinkStoreService> _store;
    Inject<signals::DisplayImpulseBuyToasterSignal> _showToaster;
    Inject<view::PopupManager> _popups;
};

}

namespace features {

void installDrinkOffers(Kernel& k)
{
    k.injector.singleton<DrinkOffers>();
    using UpdateImpulseBuyCommand = CallCommand<&DrinkOffers::offerAtTable>;
    using DisplayBuyVictoryTokenDrinksCommand = CallCommand<&DrinkOffers::openShopForTokens>;
    using OfferDrinkImpulseToasterCommand = CallCommand<&model::GenericToasterModel::queueToaster>;
    using DisplayBuyDrinksDialogViewCommand = CallCommand<&DrinkOffers::openShop>;
    k.commands.map<BaseSignal, UpdateImpulseBuyCommand>("UpdateImpulseBuyCommandSignal");
    k.commands.map<BaseSignal, DisplayBuyVictoryTokenDrinksCommand>("DisplayBuyVictoryTokenDrinksCommand");
    k.commands.map<signals::DisplayImpulseBuyToasterSignal, OfferDrinkImpulseToasterCommand>();
    k.commands.map<signals::DisplayBuyDrinksDialogViewSignal, DisplayBuyDrinksDialogViewCommand>();
}

}
