#include "data/Amf.h"
#include "device/Script.h"
#include "doors/Accounts.h"
#include "games/MasterControlProgram.h"
#include "machines/SlotsBetResponse.h"
#include "slots/classic/BonusScreen.h"
#include "themes/AtTheme.h"
#include "ui/controls/ZAZButton.h"
#include "view/BaseDialog2View.h"
#include "viewLayout/ILayoutDataModel.h"
#include <random>

using house::Mishap;

namespace {

// Plays random actions with a bad connection and counts the player's chips separately.
struct OnATrain : AtTheme {
    explicit OnATrain(unsigned seed)
        : AtTheme("train")
        , _random(seed)
    {
        guest().chips = 50'000'000;
        get<model::ZAZSlotsPlayerModel>().sawHelp("floater"); // the help would cover the reels
        get<device::Script>().usually("alert", Value::map({{"answer", 0}}));
        get<signals::BetableSlotsBetResponseSignal>().add(_scope.bind([this](const data::betable::SlotsBetResponse& spin) {
            const double price = spin.spinType == spin.SPINTYPE_BET ? _bet : 0;
            counted += spin.payout + spin.getTotalDrinkPayout() - price;
        }));
    }

    int pick(int count) { return int(_random() % unsigned(count)); }

    void spinSomehow()
    {
        constexpr Mishap::Kind kinds[] = {Mishap::Fail, Mishap::Fail, Mishap::Status, Mishap::Silence, Mishap::HangUp,
            Mishap::Slow, Mishap::Html, Mishap::Garbled, Mishap::Short, Mishap::Bare};
        constexpr const char* wishes[]
            = {R"({"freeSpins": true})", R"({"bonus": true})", R"({"social": 3})", R"({"lose": true})"};
        if (pick(5) == 0) {
            Mishap mishap{.path = pick(3) ? "slots/dospin" : "*",
                .kind = kinds[pick(std::size(kinds))],
                .times = 1 + pick(2),
                .seconds = 1. + pick(14)};
            if (pick(8) == 0)
                mishap.message = "The house is tired";
            path += "!" + std::to_string(mishap.kind) + (mishap.path == "*" ? "* " : " ");
            casino().plan().mishap(mishap);
        }
        if (pick(25) == 0) {
            const char* wish = wishes[pick(std::size(wishes))];
            path += wish;
            casino().plan().read(json::read(std::string(R"({"mishaps": [], "spins": [)") + wish + "]}"));
        }
        if (pick(6) == 0) {
            path += "= ";
            get<service::IPlayerService>().forceUpdatePlayerData(); // a player record that arrives during the spin
        }
        _bet = double(mediator().bets().lineBet()) * double(mediator().bets().paylines().size());
        if (pick(12) == 0) {
            path += "auto ";
            mediator().autoSpins().start(2 + pick(6));
        } else if (get<model::SlotsBankModel>().getSocialSpinCount(machine) > 0 && pick(2)) {
            path += "social ";
            mediator().autoSpins().onSocialSpinButton();
        } else {
            path += "spin ";
            spins().mainAction();
        }
        if (pick(4) == 0) { // a second press
            frames(pick(10), 0.1);
            if (window())
                spins().mainAction();
        }
    }

    // Presses whatever the player would press to continue.
    void pressOn()
    {
        auto& popups = get<view::PopupManager>();
        if (auto* dialog = popups.getPopupByClass<view::BaseDialog2View>(); dialog && dialog->isLoaded()) {
            for (const char* id : {"okButton", "closeButton", "exitButton"}) {
                auto* button = dynamic_cast<kit::Button*>(dialog->getControl(id, true));
                if (button && button->isEnabled() && button->visible()) {
                    button->dispatch(display::EventType::Triggered);
                    return;
                }
            }
        }
        if (auto* game = find<view::BonusScreen>()) {
            if (pick(60) == 0) { // leaves the bonus game
                signal("RemoveBonusGameSignal").dispatch();
                return;
            }
            for (const char* id : {"bonusGameSplashHitArea", "doors"}) {
                if (auto* start = game->getControl(id, true); start && isSeen(*start))
                    tap(start);
            }
            for (const char* group : {"pick", "crate", "TombstoneImage", "bonusItem"}) {
                if (const int count = game->getControlGroupLength(group)) {
                    if (auto* item = game->getControlFromGroup(group, pick(count)); item && isSeen(*item) && item->touchable())
                        tap(item);
                }
            }
        }
        if (!window())
            return;
        for (const char* portrait : {"characterSelectPrincess", "characterSelectMerman"}) {
            if (auto* hero = window()->getControl(portrait, true); hero && isSeen(*hero))
                return tap(hero);
        }
        if (mediator().freeSpins().awaitsStart())
            mediator().onFreeSpinsButtonClicked();
        goOnFromFrame();
    }
    bool isAtRest()
    {
        return window() && spins().areReelsAtRest() && mediator().gate().isOpen() && mediator().autoSpins().left() == 0
            && !mediator().autoSpins().isSocial();
    }

    // Returns to the machine, because a refusal may have led to the lobby.
    bool comeBack()
    {
        for (int tries = 0; tries < 5; ++tries) {
            const bool isIn = waitFor(
                [&] {
                    if (pick(10) == 0)
                        pressOn();
                    return isAtRest() || (!window() && get<model::IMasterControlProgram>().isCurrentStateLobby());
                },
                600);
            if (isAtRest())
                return true;
            if (!isIn)
                return false;
            seconds(3);
            path += "[lobby] ";
            hasLeft = true;
            enter();
        }
        return false;
    }
    void enter()
    {
        get<model::IMasterControlProgram>().setState(model::MasterControlProgram::STATE_MAP_SLOTS_GAME);
        get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(machine);
        seconds(5);
    }
    void checkChips()
    {
        if (!comeBack()) {
            look("lost");
            FAIL() << path;
        }
        ASSERT_TRUE(waitFor([&] { return chips() == guest().chips; }, 5))
            << path << ": " << chips() << " shown, " << guest().chips << " at the house";
        if (!std::exchange(hasLeft, false)) {
            ASSERT_EQ(counted, guest().chips) << path;
        }
        counted = guest().chips;
        path.clear();
    }

    int machine = 0;
    double counted = 0; // the expected balance
    bool hasLeft = false; // then the test doesn't hear the result of the last spin
    std::string path;

private:
    std::mt19937 _random;
    double _bet = 0;
    Scope _scope;
};

}

// After each spin with refused, late, lost or repeated answers, the client, the server and the test's own count must agree.
// SPINS=10000 plays longer, SEED=7 differently, MACHINE=4112 only one machine.
TEST(Mishaps, CostNobodyAChip)
{
    const auto given = [](const char* name, int usual) { return getenv(name) ? atoi(getenv(name)) : usual; };
    const int spins = given("SPINS", 40), only = given("MACHINE", 0);
    OnATrain game(unsigned(given("SEED", 1)));
    std::vector<int> machines{4120, 4112, 4117, 4118};
    if (only)
        machines = {only};
    const auto numSpins = [&] { return game.guest().counters["spins"] + game.guest().counters["otherSpins"]; };
    for (const int machine : machines) {
        SCOPED_TRACE(machine);
        game.machine = machine;
        game.hasLeft = true;
        game.enter();
        const double before = numSpins();
        do {
            game.checkChips();
            if (HasFatalFailure())
                return;
            game.spinSomehow();
        } while (numSpins() - before < spins / double(machines.size()));
        game.casino().plan().clearMishaps();
        game.checkChips();
        if (HasFatalFailure())
            return;
        game.get<model::IMasterControlProgram>().executeAction("back");
        ASSERT_TRUE(game.waitFor([&] { return !game.window(); }, 30));
        game.seconds(5);
    }
    game.takeReported();
    game.takeFaults();
}

// The server gets a spin only when it is repeated, after it has sent a balance without that spin.
TEST(Mishaps, LeaveNoWrongBalanceBehindALateSpin)
{
    OnATrain game(1);
    game.machine = 4120;
    game.enter();
    ASSERT_TRUE(game.comeBack());
    const double before = game.chips();
    game.casino().plan().spin(house::Wish::lose());
    game.casino().plan().mishap({.path = "slots/dospin"});
    game.spins().mainAction();
    game.seconds(1);
    game.get<service::IPlayerService>().forceUpdatePlayerData();
    game.seconds(0.5);
    ASSERT_EQ(game.guest().chips, before) << "the first time was in vain";
    ASSERT_TRUE(game.comeBack());
    EXPECT_LT(game.guest().chips, before);
    EXPECT_EQ(game.chips(), game.guest().chips);
    game.takeFaults();
}

// A layout without reels ends the visit to its machine, not the game.
TEST(Mishaps, NobodyPlaysWithoutReels)
{
    const Value layout = json::read(R"({"controls": [{"_type": "ui.controls.LayoutGroup", "id": "window"},
        {"_type": "ui.controls.LayoutGroup", "id": "clip"}]})");
    for (const auto& [machine, file] :
        {std::pair(4115, "DuzeruVevive/duzeruVevive"), std::pair(4120, "ZazorevoViZevUdedo/zazorevoViZevUdedo")}) {
        SCOPED_TRACE(machine);
        AtTheme game("no reels");
        const std::string name = std::string("dialogs/slots/") + file + "Layout.json"; // found before the real one
        ByteWriter pack;
        pack.i32(int(name.size()) + 18); // the layout lies behind four numbers and its name
        pack.i32(1);
        pack.text16(name);
        pack.i32(0);
        pack.i32(0);
        pack.bytes(amf::write(layout));
        game.get<model::ILayoutDataModel>().addLayouts(pack.take());
        game.get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(machine);
        ASSERT_TRUE(game.waitFor([&] { return game.get<view::PopupManager>().isModalShown(); }, 60));
        EXPECT_FALSE(game.find<view::SlotsWindow>());
        EXPECT_EQ(game.takeReported().size(), 1u);
        game.takeFaults(); // the same at the house
    }
}
