#include "Kernel.h"
#include "animations/AnimationUtil.h"
#include "core/TimeUtil.h"
#include "doors/Offers.h"
#include "games/MasterControlProgram.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "poker/PokerService.h"
#include "poker/PokerTableModel.h"
#include "poker/controls/Medals.h"
#include "poker/table/PokerTableView.h"
#include "poker/table/TablePanels.h"
#include "texts/LocUtil.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ProfilePic.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZParticleSystem.h"
#include "view/PopupManager.h"
#include "view/offerDialog.h"

// The dialogs of a sit-and-go tournament: one before its first hand, one after the player's last hand.
namespace view {

using dataModel::poker::PokerTablePlayer;
using dataModel::spec::PokerTournamentTableSpec;
using util::LocUtil;

class SNGIntroDialogView : public DialogFor<class SNGIntroDialogMediator> {
public:
    SNGIntroDialogView(const PokerTournamentTableSpec& spec, PokerTableView& table, double averageWaitTime, double satDownAt)
        : DialogFor("SNGIntroDialogView", "poker/dialogs/SNGIntroDialogLayout.json")
        , spec(&spec)
        , table(&table)
        , averageWaitTime(averageWaitTime)
        , satDownAt(satDownAt)
    {
    }
    const Ref<const PokerTournamentTableSpec> spec;
    const Weak<PokerTableView> table;
    const double averageWaitTime, satDownAt; // milliseconds; since 1970
};

class SNGResultsDialogView : public DialogFor<class SNGResultsDialogMediator> {
public:
    SNGResultsDialogView(SNGPlaces results, PokerTableView& table)
        : DialogFor("SNGResultsDialogView", "poker/dialogs/SNGResultsDialogLayout.json")
        , results(std::move(results))
        , spec(dynamic_cast<const PokerTournamentTableSpec*>(table.tableSpec.get()))
        , table(&table)
    {
    }
    const SNGPlaces results;
    const Ref<const PokerTournamentTableSpec> spec;
    const Weak<PokerTableView> table;
};

// The end of a tournament for somebody of whom no results are known: only the table's postcard.
class SNGResultsDialogView2 : public DialogFor<class SNGResultsDialogMediator2> {
public:
    explicit SNGResultsDialogView2(PokerTableView& table)
        : DialogFor("SNGResultsDialogView2", "poker/dialogs/SNGResultsDialogLayout2.json")
        , table(&table)
    {
    }
    const Weak<PokerTableView> table;
};

namespace {

void showPostcard(display::DisplayObject* picture, const Weak<PokerTableView>& table)
{
    if (picture && table)
        table->layout().skinDisplayObject(picture, "Static/Postcard");
}

std::string prizeCurrencyOf(const PokerTournamentTableSpec& spec)
{
    return spec.currency == "SNG_ENTRY" ? "CHIPS" : spec.currency;
}

std::string inShort(double amount, int digits, int decimals)
{
    return LocUtil::numberToCurrency(amount, false, false, digits, decimals);
}

void addPicture(display::DisplayObject* place, const dataModel::PlayerIdentity& player, double scale)
{
    auto* group = dynamic_cast<display::Container*>(place);
    if (!group)
        return;
    auto picture = make<ui::controls::ProfilePic>("poker/pokerStyles/PokerProfilePicLayout.json");
    picture->circularMask = true;
    picture->setPlayerId(&player);
    picture->setScaleX(scale);
    picture->setScaleY(scale);
    group->addChild(picture);
}

}

// Shared by both dialogs.
template <class V> class SNGDialog : public mediator::DialogMediatorOf<V> {
protected:
    using Base = mediator::DialogMediatorOf<V>;
    using Base::view;

    void setUp()
    {
        if (const auto* identity = _player->identity()) {
            addPicture(this->getControl("localPlayer"), *identity, 1.3);
            this->writeIfThere("localPlayerNameLabel", identity->fullName());
        }
        for (const char* postcard : {"themePostcard", "sngPointsPostcard"})
            showPostcard(this->getControl(postcard, true), view().table);
        this->addButtonListeners("lobbyButton", [this] { leave(); });
        // The player stays as a spectator.
        this->view().whenTouched(this->getControl("dim", true), this->bind([this] { this->closeDialog(); }));
    }
    void leave() // a seated player stands up first
    {
        closeToGo();
        _mcp->executeAction(model::MasterControlProgram::ACTION_BACK);
    }
    void closeToGo() // new blinds that wait behind this dialog are only for who stays
    {
        _popups->withdraw("BlindsNotificationView");
        this->closeDialog();
    }
    void setData(const char* id, std::vector<Value> data)
    {
        if (auto* label = this->getLocLabel(id, true))
            label->setData(std::move(data));
    }

    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::PokerTableModel> _model;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<PopupManager> _popups;
};

class SNGIntroDialogMediator : public SNGDialog<SNGIntroDialogView> {
    void registerListeners() override
    {
        setUp();
        const double minutes = view().averageWaitTime / 60'000;
        const int whole = isSet(minutes) ? int(minutes) : 0, seconds = isSet(minutes) ? int((minutes - whole) * 60 + 1e-6) : 0;
        setContextText("averageTimer", std::to_string(whole) + (seconds < 10 ? ":0" : ":") + std::to_string(seconds));
        showPayouts();
        listen(_model->onNumPlayersChanged, &SNGIntroDialogMediator::updatePlayerCount);
        view().playAnimation("intro");
        showWaitingTime();
        every(1, &SNGIntroDialogMediator::showWaitingTime);
        updatePlayerCount();
    }
    void showPayouts()
    {
        const auto& spec = *view().spec;
        const auto* prizes = spec.prizeAmounts.find(prizeCurrencyOf(spec));
        size_t place = 0;
        for (const char* id : {"firstPlacePayout", "secondPlacePayout", "thirdPlacePayout"}) {
            const bool isPaid = prizes && place < prizes->size();
            this->writeIfThere(id, isPaid ? inShort((*prizes)[place], 4, 1) : "");
            ++place;
        }
        this->setShownIfThere("thirdPlacePayout", prizes && prizes->size() > 2);
        this->setShownIfThere("thirdPlaceLabel", prizes && prizes->size() > 2);
    }
    void updatePlayerCount()
    {
        const int wanted = view().spec->minPlayersToStart, here = int(_model->players().size());
        setData("playersRemaining", {wanted - here, wanted});
        if (here >= wanted)
            view().removeFromParent(true); // without a click: nobody has pressed anything
    }
    void showWaitingTime()
    {
        setContextText("introTimer", util::TimeUtil::clockFormat(std::max(0., epochNow() - view().satDownAt), false));
        this->setShownIfThere("introTimer", true); // layouts may hide it until there is a time to show
    }
};

class SNGResultsDialogMediator : public SNGDialog<SNGResultsDialogView> {
    void registerListeners() override
    {
        setUp();
        addButtonListeners("NextGameBtn", &SNGResultsDialogMediator::playAgain);
        addButtonListeners("shareButton", &SNGResultsDialogMediator::share);
        if (view().spec)
            showResults(*view().spec);
        view().playAnimation("intro");
    }
    const PokerTablePlayer* playerAt(int place) const
    {
        const auto found = view().results.find(place);
        return found == view().results.end() ? nullptr : found->second.get();
    }
    int ownPlace() const // -1: none
    {
        for (const auto& [place, player] : view().results) {
            if (player && player->userId == _player->playerId)
                return place;
        }
        return -1;
    }

    void showResults(const PokerTournamentTableSpec& spec)
    {
        const int place = ownPlace();
        const PokerTablePlayer* own = playerAt(place);
        playPlace(0, place);
        if (own)
            this->writeIfThere("rewardLabel", inShort(own->tournamentPrizeEarning, 5, 2));
        const double points = place > 0 && size_t(place) <= spec.vtAmounts.size() ? spec.vtAmounts[size_t(place - 1)] : 0;
        setData("rewardsValueLabel", {points});
        setData("sngPointsAmount", {points});
        const int wins = own ? own->numberOfTourneyWins : 0;
        this->writeIfThere("totalWinValue", std::to_string(wins));
        showMedals(spec, wins);
        showCurrencies(spec);
        const bool hasWon = place > 0 && place <= spec.numPlayersAllowedToWin;
        this->setShownIfThere("winnerParent", hasWon);
        this->setShownIfThere("loserParent", !hasWon);
        this->setShownIfThere("coinSpray", hasWon);
        this->setShownIfThere("shareButton", place == 1); // friends read that the player has won the cup
        animations::AnimationUtil::animate(getControl("kesAnimDOC", true), hasWon ? "win" : "lose");
        if (place > 0)
            return showOnPodium("leftProfilePic", place == 1 ? 2 : 1, 1, 0.75);
        showOnPodium("leftProfilePic", 2, 1, 0.75);
        showOnPodium("centerProfilePic", 1, 0, 1);
        showOnPodium("rightProfilePic", 3, 2, 0.75);
    }
    void playPlace(int index, int place)
    {
        animations::AnimationUtil::animate(getControlFromGroup("placeAnim", index, true), std::to_string(place));
    }
    void showOnPodium(const char* group, int place, int index, double scale)
    {
        const PokerTablePlayer* player = playerAt(place);
        if (!player)
            return;
        playPlace(index, place);
        addPicture(getControl(group, true), *player, scale);
    }
    void showMedals(const PokerTournamentTableSpec& spec, int wins)
    {
        constexpr double longest = 215; // points
        const auto* known = _player->pokerPlayer ? _player->pokerPlayer->tournamentThemeMedalCounts.find(spec.id) : nullptr;
        const util::MedalMeter meter = util::medalMeter(spec.medalStart, spec.medalMultiplier, known ? *known : 0, wins);
        setData("totalMedals", {meter.medals});
        setData("meterValueLabel", {meter.progress, meter.need});
        if (auto* fill = getControl("fill", true)) {
            fill->setVisible(meter.share() > 0);
            fill->setWidth(std::max(1., longest * std::clamp(meter.share(), 0., 1.)));
        }
    }
    void showCurrencies(const PokerTournamentTableSpec& spec)
    {
        const double* price = spec.fundOptions.find(spec.currency);
        this->writeIfThere("nextGameBuyinLabel", price ? inShort(*price, 4, 1) : "");
        const std::string prize = prizeCurrencyOf(spec);
        this->setShownIfThere("currencyChipsIcon", prize == "CHIPS");
        this->setShownIfThere("currencyZoltsIcon", prize == "ZOLTS");
        this->setShownIfThere("nextGameChipsIcon", spec.currency == "CHIPS");
        this->setShownIfThere("nextGameZoltsIcon", spec.currency == "ZOLTS");
        this->setShownIfThere("nextGameTournamentTokenIcon", spec.currency == "SNG_ENTRY");
    }

    void playAgain()
    {
        const auto& spec = view().spec;
        if (!spec)
            return;
        const double balance = spec->currency == "SNG_ENTRY" ? _player->sngEntryTokens()
            : spec->currency == "CHIPS"                      ? double(_player->chips)
                                                             : double(_player->zolts);
        if (balance <= spec->minFund) {
            if (spec->currency == "SNG_ENTRY")
                return leave(); // tokens aren't sold, but the lobby has tournaments for chips
            if (_offers)
                _offers->showSpecificInterstitial(spec->currency == "CHIPS" ? "buyChips" : "buyZolts", true);
            return;
        }
        getButton("NextGameBtn")->setEnabled(false);
        const int32_t id = spec->id;
        closeToGo();
        _restart->dispatch(id);
    }
    void share()
    {
        _popups->open("PokerShareDialogView", {.queueable = false, .persist = true}); // it goes along to the lobby
        leave();
    }

    Inject<signals::command::RestartPokerTournamentCommandSignal> _restart;
    InjectOptional<IInterstitialManager> _offers;
};

class SNGResultsDialogMediator2 : public mediator::DialogMediatorOf<SNGResultsDialogView2> {
    void registerListeners() override { showPostcard(getControl("themePostcard"), view().table); }
};

}

namespace features {

void installTournamentDialogs(Kernel& k)
{
    using namespace view;
    k.mediators.map<SNGIntroDialogView, SNGIntroDialogMediator>();
    k.mediators.map<SNGResultsDialogView, SNGResultsDialogMediator>();
    k.injector.value(
        MakeSNGIntro([](const PokerTournamentTableSpec& spec, PokerTableView& table, double waitingTime, double satDownAt) {
            return make<SNGIntroDialogView>(spec, table, waitingTime, satDownAt);
        }),
        "SNGIntroDialogView");
    k.injector.value(
        MakeSNGResults([](const SNGPlaces& places, PokerTableView& table) { return make<SNGResultsDialogView>(places, table); }),
        "SNGResultsDialogView");
    k.mediators.map<SNGResultsDialogView2, SNGResultsDialogMediator2>();
    k.injector.value(
        MakeTablePanel([](PokerTableView& table) { return make<SNGResultsDialogView2>(table); }), "SNGResultsDialogView2");
}

}
