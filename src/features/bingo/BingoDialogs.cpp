#include "Kernel.h"
#include "base/Log.h"
#include "bingo/BingoRoundResultsView.h"
#include "bingo/BingoService.h"
#include "bingo/PowerupStock.h"
#include "collections/Collected.h"
#include "collections/CollectibleButton.h"
#include "doors/Store.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/IGameSpecs.h"
#include "texts/LocUtil.h"
#include "ui/controls/AnimatedDisplayObjectContainer.h"
#include "ui/controls/VAVIvade.h"
#include "ui/controls/ZAZButton.h"
#include "view/offerDialog.h"

namespace {

using dataModel::spec::BingoPowerupPackageSpec;
using ui::controls::AnimatedDisplayObjectContainer;
using ui::controls::CollectibleButton;
using util::LocUtil;

// Results of a round

constexpr const char* families[] = {"CHIPS", "XP", "BINGO_BEANS"};
constexpr struct {
    const char *label, *container;
} places[] = {{"chipReward", "chipsContainer"}, {"xpReward", "xpContainer"}, {"bingoBeansReward", "beansContainer"}};

// The index of the total to which a reward is added. -1: a collectible, which has no total; -2: unknown, not shown.
int familyOf(std::string_view kind)
{
    constexpr std::string_view pot = "HONEYPOT_";
    if (kind == "COLLECTION")
        return -1;
    if (kind.starts_with(pot))
        kind.remove_prefix(pot.size());
    for (int i = 0; i < int(std::size(families)); ++i) {
        if (kind == families[i])
            return i;
    }
    return -2;
}

class BingoRoundResultsViewMediator : public mediator::DialogMediatorOf<view::BingoRoundResultsView> {
    void viewLoaded() override
    {
        constexpr double forEach = 2.4; // seconds per reward
        _pieces = _collected->getCollectiblesForCollectionSet(view().spec->collectionSpecId);
        for (int i = 0; i < getControlGroupLength("collectibleButton") && size_t(i) < _pieces.size(); ++i) {
            if (auto* place = getFromGroup<CollectibleButton>("collectibleButton", i))
                place->setData(_pieces[size_t(i)]);
        }
        showCards();
        double delay = 0;
        for (const auto& [kind, amount] : view().rewards) {
            if (familyOf(kind) == -2)
                continue;
            later(delay, [this, kind = kind, amount = amount] { reveal(kind, amount); });
            delay += forEach;
        }
        if (delay > 0)
            later(delay, [this] { finish(); });
        else
            finish();
    }

    void registerListeners() override
    {
        addButtonListeners("skipButton", [this] { skip(); });
        addButtonListeners("continueButton", [this] { onCloseClick(); });
    }

    // Cards that have won show a bell.
    void showCards() const
    {
        int place = 0;
        for (const auto& card : view().cards) {
            auto* shown = card && card->purchased ? getControlFromGroup("playedCard", place, true) : nullptr;
            if (!shown)
                continue;
            shown->setVisible(true);
            shown->setAlpha(card->bingoed ? 1 : 0.5);
            setShown(getControlFromGroup("playedCardBell", place, true), card->bingoed);
            ++place;
        }
    }

    void showAmount(const std::string& text) const { writeIfThere("rewardAmount", text); }

    void reveal(const std::string& kind, double amount)
    {
        constexpr double untilCounted = 1.8; // seconds
        if (_isSkipped)
            return;
        play("rewardsBurst", "animation");
        play("rewardsDisplay", kind);
        showAmount("+" + LocUtil::numberWithGrouping(amount));
        const int family = familyOf(kind);
        if (family >= 0)
            _totals[family] += amount;
        later(untilCounted, [this, family] {
            if (_isSkipped)
                return;
            showAmount("");
            if (family < 0)
                return pulse();
            showTotal(family);
            auto* place = getControl<AnimatedDisplayObjectContainer>(places[family].container, true);
            if (place && place->hasAnimation("addCurrency"))
                place->play("addCurrency");
        });
    }

    void play(const char* control, const std::string& animation) const
    {
        if (auto* figure = getControl<ui::controls::VAVIvade>(control, true)) {
            figure->setVisible(true);
            figure->playAnimation(animation, false);
        }
    }

    void showTotal(int family) const { writeIfThere(places[family].label, LocUtil::numberWithGrouping(_totals[family])); }

    void pulse()
    {
        constexpr double length = 0.3; // seconds
        for (int i = 0; i < getControlGroupLength("collectibleButton") && size_t(i) < _pieces.size(); ++i) {
            auto* place = getFromGroup<CollectibleButton>("collectibleButton", i);
            if (!place || !view().collectibles.has(std::to_string(_pieces[size_t(i)]->id)))
                continue;
            place->setData(_pieces[size_t(i)], true);
            place->incSize();
            later(length, [place = Weak(place)] {
                if (place)
                    place->resetSize();
            });
        }
    }

    void countAll()
    {
        std::ranges::fill(_totals, 0);
        for (const auto& [kind, amount] : view().rewards) {
            if (const int family = familyOf(kind); family >= 0)
                _totals[family] += amount;
        }
    }

    // Shows the closing text and the button to continue.
    void finish()
    {
        const auto& cards = view().cards;
        const bool hasWon = std::any_of(cards.begin(), cards.end(), [](const auto& card) { return card && card->bingoed; });
        for (const char* done : {"skipButton", "rewardsBurst", "rewardsDisplay"})
            setShownIfThere(done, false);
        for (const char* next : {"continueButton", hasWon ? "wordForWinners" : "wordForOthers"})
            setShownIfThere(next, true);
    }

    void skip()
    {
        if (std::exchange(_isSkipped, true))
            return;
        finish();
        if (view().rewards.isEmpty())
            return;
        showAmount("");
        countAll();
        for (int family = 0; family < int(std::size(families)); ++family)
            showTotal(family);
        pulse();
    }

    // The prizes count as seen even if the player closes the dialog early.
    void onCloseClick() override
    {
        if (!std::exchange(_isPaid, true) && _room->id == view().gameId) {
            _room->hidesPrizes = false;
            _players->forceUpdatePlayerData();
        }
        if (view().spec->tutorial && !_isTutorialShown) {
            _isTutorialShown = true;
            skip();
            if (auto* content = getControl<AnimatedDisplayObjectContainer>("content");
                content && content->hasAnimation("showTutorial"))
                content->play("showTutorial");
            addButtonListeners("endTutorialButton", [this] { leave(); });
            return;
        }
        _isTutorialShown ? leave() : closeDialog();
    }

    void leave()
    {
        BaseSignal& leaveTable = *_leaveTable;
        closeDialog();
        log(Level::INFO, "[Click] Leave");
        leaveTable.dispatch();
    }

    void onDialogRemoveFromStage() override
    {
        if (_room->id == view().gameId) // the player may have left the hall meanwhile
            _room->enterClientState();
    }

    std::vector<Ref<const model::Collected::Piece>> _pieces;
    double _totals[std::size(families)] = {};
    bool _isSkipped = false, _isPaid = false, _isTutorialShown = false;
    Inject<model::BingoRoomModel> _room;
    Inject<model::Collected> _collected;
    Inject<service::IPlayerService> _players;
    Inject<BaseSignal> _leaveTable{"LeaveTableCommandSignal"};
};

// Powerup shop

class BingoBuyPowerupsViewMediator : public mediator::BaseDialog2ViewMediator {
    void viewLoaded() override
    {
        _packages = _specs->getSpecs<BingoPowerupPackageSpec>();
        std::ranges::sort(_packages, {}, [](const auto& package) { return package->id; });
        for (int i = 0; i < getControlGroupLength("buyButton"); ++i) {
            if (auto* button = getButtonFromGroup("buyButton", i); button && size_t(i) < _packages.size())
                button->setPlainText(LocUtil::numberWithGrouping(_packages[size_t(i)]->price()));
        }
    }

    void registerListeners() override
    {
        for (int i = 0; i < getControlGroupLength("buyButton"); ++i)
            listen(*getControlFromGroup("buyButton", i), display::EventType::Triggered, [this, i] { buy(size_t(i)); });
        showStock(); // here and not in viewLoaded(), since the layout sets its own pictures after that
        listen(*_bought, [this] {
            constexpr double pause = 1.2; // a second tap doesn't buy another one, however fast the answer is
            later(pause, [this] { enable(true); });
            showStock();
        });
    }

    void enable(bool isEnabled) const
    {
        for (int i = 0; i < getControlGroupLength("buyButton"); ++i) {
            if (auto* button = getFromGroup<kit::Button>("buyButton", i))
                button->setEnabled(isEnabled);
        }
    }

    void showStock() { mediator::showPowerups(*this, *_specs, _player->inventory, "Powerups/"); }

    void buy(size_t index)
    {
        if (index >= _packages.size() || !(_packages[index]->price() > 0))
            return;
        const BingoPowerupPackageSpec& package = *_packages[index];
        const std::string& currency = package.preferredCurrency;
        if (!_player->canPay(currency, package.price())) {
            _insufficientFunds->dispatch(currency);
            return;
        }
        enable(false); // until the purchase is answered
        _service->buyPowerup(package.id, {currency, package.price()});
    }

    std::vector<Ref<const BingoPowerupPackageSpec>> _packages;
    Inject<model::IGameSpecs> _specs;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::IBingoService> _service;
    Inject<signals::DisplayInsufficientFundsSignal> _insufficientFunds;
    Inject<BaseSignal> _bought{"BingoPowerupSignal"};
};

}

namespace features {

void installBingoDialogs(Kernel& k)
{
    k.mediators.map<view::BingoRoundResultsView, BingoRoundResultsViewMediator>();
    view::offerDialog<BingoBuyPowerupsViewMediator>(k, "BingoBuyPowerupsView", "bingoBuyPowerupsLayout.json");
}

}
