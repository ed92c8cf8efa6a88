#include "data/Json.h"
#include "device/Input.h"
#include "display/Stage.h"
#include "doors/Chat.h"
#include "doors/Slots.h"
#include "drinks/DrinkCounter.h"
#include "friends/MFSModel.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "popups/GenericFloaterModel.h"
#include "records/PlayerSettingsData.h"
#include "slots/SlotsBankModel.h"
#include "slots/company/Seats.h"
#include "slots/template/SlotsTemplateView.h"
#include "support/game/Application.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "view/ViewLayerManager.h"
#include <filesystem>
#include <fstream>

namespace {

// A player at a machine with neighbours.
struct Hall : Application {
    Hall(const char* name, device::Screen screen, int32_t machine = 4101, const house::Shelf* shelf = nullptr)
        : Application(nullptr, InProcess, {.screen = screen})
        , name(name)
    {
        if (shelf) {
            own.emplace(*shelf, time);
            own->plan().read(json::read(R"({"tags": ["exp.social_bar.mm"]})"));
            playAt(*own);
        }
        open();
        seconds(2);
        logIn(*this);
        seconds(3);
        get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(machine);
        EXPECT_TRUE(waitFor([this] { return view() && state() == "idle"; }, 60));
    }
    view::SlotsTemplateView* view() { return find<view::SlotsTemplateView>(); }
    std::string state() { return view()->getContextValue("CURRENT_STATE").toText(); }
    void press(const char* button) { view()->getButton(button)->dispatch(display::EventType::Triggered); }
    void keep(const char* what) { keepPicture((std::string("company-") + name + "-" + what).c_str()); }
    int seated()
    {
        int count = 0;
        for (int seat = 0; seat < 5; ++seat)
            count += view()->getControlFromGroup("socialBarPlayer", seat)->visible();
        return count;
    }
    bool somebodyShowsWins()
    {
        for (int seat = 0; seat < 5; ++seat) {
            const auto* amount = view()->getLocLabelFromGroup("socialBarPlayerBalance", seat);
            if (view()->getFromGroup<display::Container>("socialBarWinImageContainer", seat)->numChildren() > 0
                && amount->visible() && !amount->plainText().empty())
                return true;
        }
        return false;
    }
    const char* name;
    std::optional<house::Casino> own;
};

// Server content in which Harbour Lights has another id.
house::Shelf withMachine(int32_t number)
{
    namespace fs = std::filesystem;
    const TestHome home;
    const fs::path packed = fs::absolute(packedContent()), folder = fs::path(home.path) / "house";
    fs::create_directories(folder / "served");
    for (const char* name : {"app", "parts"})
        fs::create_symlink(packed / name, folder / name);
    for (const auto& file : fs::directory_iterator(packed / "served")) {
        const std::string name = file.path().filename();
        if (name != "machines.json" && name != "startup.json") {
            fs::create_symlink(file.path(), folder / "served" / name);
            continue;
        }
        std::string text(packedShelf().find(name)->text());
        const std::string before = "\"id\":4101,";
        for (size_t at; (at = text.find(before)) != text.npos;)
            text.replace(at, before.size(), "\"id\":" + std::to_string(number) + ",");
        std::ofstream(folder / "served" / name) << text;
    }
    return house::Shelf(folder);
}

constexpr device::Screen phone{1136, 640, 326}, tablet{2048, 1536, 264};

}

TEST(Company, NeighboursComePlayAndGo)
{
    for (const auto& [name, screen] : {std::pair("phone", phone), std::pair("tablet", tablet)}) {
        Hall hall(name, screen);
        auto& bank = hall.get<model::SlotsBankModel>();
        EXPECT_EQ(hall.seated(), 3) << "and one seat is free yet";
        EXPECT_FALSE(hall.view()->getControlFromGroup("socialBarPlayer", 0)->visible()) << "the player's own";
        hall.seconds(1);
        EXPECT_TRUE(hall.view()->getContextValue("socialBarClosed").truth()) << "the player has seen them on the way in";
        auto* toggle = hall.view()->getControl("socialBarToggle");
        const Point middle = toggle->toStage({toggle->pivotX(), toggle->pivotY()});
        Hand(hall.get<device::Input>(), [&hall] {
            hall.frames(1);
        }).tap(middle * (screen.width / hall.view()->stage()->size().width));
        EXPECT_FALSE(hall.view()->getContextValue("socialBarClosed").truth());
        hall.seconds(1);
        hall.keep("hall");
        EXPECT_TRUE(hall.waitFor([&] { return hall.somebodyShowsWins(); }, 60));
        hall.seconds(0.6);
        hall.keep("win");
        int arrivals = 0, departures = 0;
        Scope scope;
        bank.addPlayerSignal.add(scope.bind([&] { ++arrivals; }));
        bank.removePlayerSignal.add(scope.bind([&] { ++departures; }));
        EXPECT_TRUE(hall.waitFor([&] { return arrivals > 1 && departures > 0; }, 500));
        hall.seconds(1);
        hall.keep("later");
        for (int seat = 0; seat < 5; ++seat) {
            const auto* player = bank.playerAt(seat);
            EXPECT_EQ(hall.view()->getControlFromGroup("socialBarPlayer", seat)->visible(), player && seat != 0) << seat;
            if (player) {
                EXPECT_EQ(hall.view()->getLocLabelFromGroup("socialBarPlayerName", seat)->plainText(), player->abbreviatedName());
            }
        }
        const auto isBot = [](const auto& player) { return player && player->isBot(); };
        EXPECT_TRUE(hall.waitFor([&] { return std::ranges::any_of(bank.players(), isBot); }, 400))
            << "who holds a place for a friend";
        EXPECT_TRUE(std::ranges::none_of(hall.get<model::DrinkCounter>().company(), isBot)) << "the server refuses their drinks";
    }
}

// Some machine ids are part of an experiment without other players.
TEST(Company, StaysAwayFromSomeMachines)
{
    const house::Shelf shelf = withMachine(1025);
    for (const auto& [name, screen] : {std::pair("phone", phone), std::pair("tablet", tablet)}) {
        Hall hall(name, screen, 1025, &shelf);
        for (const char* part : {"socialBar", "socialBarToggle"})
            EXPECT_FALSE(hall.view()->getControl(part)->visible()) << part;
        EXPECT_TRUE(hall.view()->getContextValue("socialBarClosed").truth());
        hall.seconds(1);
        hall.keep("alone");
        hall.own->plan().spin(house::Wish::lose());
        hall.press("spinButton");
        EXPECT_TRUE(hall.waitFor([&] { return hall.state() == "idle"; }, 30));
    }
}

TEST(Company, SpinsOfNeighboursArePlayedByThemselves)
{
    Hall hall("phone", phone);
    auto& bank = hall.get<model::SlotsBankModel>();
    hall.casino().plan().spin(house::Wish::read(json::read(R"({"lose": true, "social": 3})")));
    hall.press("spinButton");
    hall.seconds(4);
    hall.keep("floater");
    EXPECT_TRUE(hall.waitFor(
        [&] {
            hall.get<model::GenericFloaterModel>().doFakeTouch(); // each gift floats over the screen and must be tapped
            return bank.getSocialSpinCount(4101) == 3;
        },
        700));
    hall.seconds(1);
    hall.keep("gifts");
    EXPECT_TRUE(hall.waitFor([&] { return hall.state() == "idle"; }));
    hall.casino().plan().spin(house::Wish::lose());
    hall.casino().plan().spin(house::Wish::symbols("3xShip"));
    hall.casino().plan().spin(house::Wish::freeSpins());
    auto& player = hall.get<model::ZAZSlotsPlayerModel>();
    const double before = player.chips;
    hall.press("socialSpinsButton");
    hall.seconds(1);
    EXPECT_EQ(hall.state(), "social_spins_spin");
    EXPECT_EQ(bank.getSocialSpinCount(4101), 2) << "each is taken as it begins";
    hall.keep("social");
    EXPECT_TRUE(hall.waitFor([&] { return hall.state() == "social_spins_show_paylines"; }, 20));
    hall.seconds(1);
    hall.keep("social-win");
    EXPECT_TRUE(hall.waitFor([&] { return hall.state() == "waiting_for_free_spins"; }, 30)) << hall.state();
    hall.seconds(0.9);
    hall.keep("share");
    hall.seconds(1);
    hall.keep("share-coins");
    EXPECT_TRUE(hall.waitFor(
        [&] {
            if (hall.state() == "free_spins_intro")
                hall.press("spinButton");
            return hall.state() == "free_spins_summary";
        },
        200));
    EXPECT_GT(player.chips, before);
    EXPECT_EQ(bank.getSocialSpinCount(4101), 0);
}

TEST(Company, AFigureOfTheHouseHoldsAPlaceForAFriend)
{
    Hall hall("phone", phone);
    auto mira = make<dataModel::PlayerSummary>(); // doesn't play yet
    mira->setFirstName("Mira");
    mira->lastName = "Holm";
    hall.get<model::ZAZSlotsPlayerModel>().setNonAppFriends({mira});
    hall.get<model::MFSModel>().setAllFriends();
    auto& bank = hall.get<model::SlotsBankModel>();
    auto name = [&](int seat) { return hall.view()->getLocLabelFromGroup("socialBarPlayerName", seat)->plainText(); };
    auto invites = [&](int seat) { return hall.view()->getControlFromGroup("socialBarPlayerInvite", seat)->visible(); };
    auto pip = make<dataModel::slots::SlotMachinePlayer>();
    pip->userId = pip->playerId = "-41";
    pip->setFirstName("Pip");
    pip->lastName = "Barnacle";
    pip->seatNumber = 2;
    bank.addPlayer(2, pip);
    EXPECT_EQ(name(2), "Mira H.");
    EXPECT_TRUE(invites(2));
    hall.seconds(0.5);
    hall.keep("friend");
    bank.removePlayer(2);
    EXPECT_FALSE(invites(2));
    hall.seconds(mediator::Seats::friendTime);
    bank.addPlayer(2, pip);
    EXPECT_EQ(name(2), "Pip B") << "once the place was given up, nobody else takes it";
}

TEST(Company, PlayersTalkAtTheMachine)
{
    for (const auto& [name, screen] : {std::pair("phone", phone), std::pair("tablet", tablet)}) {
        Hall hall(name, screen);
        auto& chat = hall.get<model::IChatModel>();
        std::vector<std::string> heard;
        Scope scope;
        chat.onNewChatMessage.add(
            scope.bind([&](const dataModel::ChatData& line) { heard.push_back((line.isPlayer ? "I: " : "") + line.message); }));
        EXPECT_TRUE(hall.waitFor([&] { return heard.size() > 1; }, 900)) << "they have something to say";
        EXPECT_GT(hall.view()->getContextValue("newChatCount").toNumber(), 0);
        hall.seconds(0.5);
        hall.keep("chat-news");
        hall.press("chatButton");
        hall.seconds(1);
        EXPECT_TRUE(chat.isChatViewVisible());
        EXPECT_EQ(hall.view()->getContextValue("newChatCount"), 0);
        heard.clear();
        // The filter also corrects other things than bad words.
        hall.get<model::ZAZSlotsPlayerModel>().settings->profanityFilterEnabled = false;
        hall.get<service::IChatService>().sendChat(
            "  @(item.name) <b>{UI.ok}</b> Привет 你好 and a rather long line for whoever likes to read it  \n");
        hall.get<service::IChatService>().sendChat(" \n ");
        EXPECT_TRUE(hall.waitFor([&] { return heard.size() > 1; }, 60)) << "somebody answers";
        EXPECT_EQ(heard.empty() ? "" : heard[0],
            "I: @(item.name) <b>{UI.ok}</b> Привет 你好 and a rather long line for whoever likes to read it");
        hall.seconds(1);
        hall.keep("chat");
        hall.press("chatButton");
        hall.seconds(0.2);
        EXPECT_FALSE(chat.isChatViewVisible()) << "the button closes it again";
    }
}
