#include "Kernel.h"
#include "core/IStatsController.h"
#include "core/ProcessManager.h"
#include "doors/Accounts.h"
#include "doors/Ads.h"
#include "doors/Store.h"
#include "games/IMasterControlProgram.h"
#include "player/CTRLimiterModel.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/ActiveExperiments.h"
#include "records/PublishFeedData.h"
#include "server/ExperimentModel.h"
#include "server/LoginModel.h"
#include "store/GetNPurchaseFreeService.h"
#include "store/ProductLists.h"
#include "texts/LocUtil.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "view/PopupManager.h"
#include "view/offerDialog.h"

namespace {

using dataModel::PackageBonus;

constexpr char dialog[] = "NewBustOutDialogView";
constexpr const char* freeChips = "BUST_OUT_CHIPS"; // source of a bonus without a package; worth nothing: had lately

// Friends are asked for chips only once in each run of the game.
struct BegMemory : Object {
    bool hasBegged = false;
};

// For players without chips: a sale of chips, and a few free ones.
class NewBustOutDialogViewMediator : public mediator::BaseDialog2ViewMediator {
    void registerListeners() override
    {
        showProducts();
        _clock = every(1, &NewBustOutDialogViewMediator::updateTime);
        updateTime();
        _measures->event({"UI", "dialog_opened", "bust_out"});
        if (auto* free = addButtonListeners("freeChipsButton", [this] { takeFreeChips(); }))
            free->setVisible(!hasHadFreeChips() && _experiments->has(enums::ActiveExperiments::BUSTOUT_MOBILE_OFFERWALL_ON));
        if (auto* card = getButton("redeemGiftCardButton", true)) {
            card->setVisible(_store->redeemsGiftCards());
            listen(*card, display::EventType::Triggered, [this] {
                claimChips();
                _store->redeemGiftCard();
                onCloseClick();
            });
        }
        _store->expectPurchase();
        listenOnce(_store->purchaseCompletedSignal, [this] { onCloseClick(); });
        listen(*_tournamentCountdown, [this](double left) {
            constexpr double tooLate = 5000; // milliseconds before the tournament starts
            if (left > tooLate || !_mcp->isCurrentStateTournament()) // whoever has left it needs the offer
                return;
            _player->forceLeaveTable = true;
            onCloseClick();
        });
    }

    void showProducts()
    {
        const auto sold = _store->getProductsList();
        std::vector<Ref<store::Product>> offered;
        for (const auto& bonus : _player->getPackageBonusesBySource(PackageBonus::SOURCE_BUST_OUT)) {
            const auto product = sold.find(bonus->packageSpecId);
            if (product == sold.end())
                continue;
            offered.push_back(product->second);
            if (!(bonus->expiration.milliseconds <= _end.milliseconds))
                _end = bonus->expiration;
        }
        _products = store::chooseBustOutOffers(std::move(offered), _player->largestPurchasePrice);
        setContextValue("offers", int(_products.size()));
        for (int row = 0; row < int(_products.size()); ++row) {
            const store::Product& product = *_products[size_t(row)];
            const double total = _packages->computePurchaseAmount(product.specId, true);
            if (auto* before = getLocLabelFromGroup("prevChips", row))
                before->setData({total - _packages->getSaleBonusAmount(product.specId)});
            if (auto* now = getLocLabelFromGroup("currChips", row))
                now->setData({total});
            setShown(getControlFromGroup("productItem", row), true);
            if (auto* button = getButtonFromGroup("buyButton", row)) {
                const bool isFree = _freePurchases->isFree(product); // as in the shop
                button->setPlainText(isFree ? util::i18n::Translation::get("UI", "shop_free") : product.price);
                listen(*button, display::EventType::Triggered, [this, id = product.specId, isFree] {
                    _hasChosen = true;
                    playSound("UI_Global_Buy");
                    isFree ? _freePurchases->freePurchase(id) : _store->makePurchase(id);
                });
            }
        }
    }

    void updateTime()
    {
        auto* label = getLocLabel("timeText", true);
        if (label)
            label->setVisible(_end.isSet());
        if (!_end.isSet())
            return;
        const double seconds = (_end.milliseconds - _time->serverNow().milliseconds) * 0.001, minutes = std::floor(seconds / 60);
        if (minutes < 0) {
            _clock.cancel();
            _player->removePackageBonusesBySource(PackageBonus::SOURCE_BUST_OUT);
            later(0, [this] { closeDialog(); });
            return;
        }
        auto twoDigits = [](int number) { return (number < 10 ? "0" : "") + std::to_string(number); };
        if (label)
            label->setData({twoDigits(int(minutes)) + ":" + twoDigits(int(seconds - minutes * 60))});
    }

    // Only a server that gives free chips seldom says anything about them.
    bool hasHadFreeChips() const
    {
        const auto told = _player->getPackageBonusesBySource(freeChips);
        return !told.empty() && told.front()->bonusMultiplier == 0;
    }
    void claimChips()
    {
        if (_isClosing || hasHadFreeChips())
            return;
        _players->claimBustOutChips();
        _player->chips.changed.dispatch(double(_player->chips));
    }
    void takeFreeChips()
    {
        claimChips();
        onCloseClick();
    }

    void onCloseClick() override
    {
        if (_isClosing) // a purchase may complete while the dialog is closing
            return;
        _isClosing = true;
        if (_limiter->allowFeedPublish() && !_memory->hasBegged && _login->snSupportsFriends()) {
            _memory->hasBegged = true;
            const auto plea = make<dataModel::PublishFeedData>();
            plea->feedSpecId = plea->BEG_FOR_CHIPS_FEED;
            _publish->dispatch(*plea);
        }
        if (!_hasChosen && _injector->has<view::MakeOfferwallView>("OfferwallView"))
            _popups->open<view::MakeOfferwallView>("OfferwallView", {.queueable = false}, "CHIPS");
        closeDialog();
    }

    std::vector<Ref<store::Product>> _products; // in the order of the buttons
    Date _end; // end of the sale
    Call _clock;
    bool _hasChosen = false, _isClosing = false;

    Inject<Injector> _injector;
    Inject<BegMemory> _memory;
    Inject<BaseSignal> _tournamentCountdown{"TournamentCountdownSignal"};
    Inject<model::CTRLimiterModel> _limiter;
    Inject<model::ExperimentModel> _experiments;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::LoginModel> _login;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<processes::ProcessManager> _time;
    Inject<service::GetNPurchaseFreeService> _freePurchases;
    Inject<service::IProductStoreService> _store;
    Inject<service::IQLVSlotsPlayerService> _players;
    Inject<signals::PublishFeedSignal> _publish;
    Inject<util::IPackageUtil> _packages;
    Inject<view::PopupManager> _popups;
    Inject<service::IStatsController> _measures;
};

}

namespace features {

void installBustOutSale(Kernel& k)
{
    k.injector.singleton<BegMemory>();
    view::offerDialog<NewBustOutDialogViewMediator>(k, dialog, "bustOutDialogViewLayout.json");
    using DisplayBustOutDialogCommand = command::OpenCommand<dialog, view::PopupSettings{.once = true}>;
    using DisplayTournamentDiscountWinCommand = DisplayBustOutDialogCommand; // the dialog finds the discounts by itself
    using DisplayTournamentDiscountLoseCommand = DisplayBustOutDialogCommand;
    k.commands.map<BaseSignal, DisplayBustOutDialogCommand>("DisplayBustOutDialog");
    k.commands.map<BaseSignal, DisplayTournamentDiscountWinCommand>("DisplayTournamentDiscountWinDialog");
    k.commands.map<BaseSignal, DisplayTournamentDiscountLoseCommand>("DisplayTournamentDiscountLoseDialog");
}

}
