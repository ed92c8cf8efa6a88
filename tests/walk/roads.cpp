#include "base/Date.h"
#include "data/Json.h"
#include "data/Percent.h"
#include "device/LifeCycle.h"
#include "device/Script.h"
#include "display/Stage.h"
#include "doors/Accounts.h"
#include "doors/Bingo.h"
#include "doors/Blackjack.h"
#include "doors/Friends.h"
#include "doors/Keno.h"
#include "doors/Map.h"
#include "doors/Slots.h"
#include "doors/Store.h"
#include "doors/VideoPoker.h"
#include "games/MasterControlProgram.h"
#include "lobby/LobbyView.h"
#include "offers/MOTDModel.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "poker/PokerLobbyModel.h"
#include "poker/PokerTableModel.h"
#include "popups/GenericToasterModel.h"
#include "popups/MessagePopupDialogView.h"
#include "profiles/FriendVisit.h"
#include "server/LoginModel.h"
#include "store/PurchaseDialogs.h"
#include "support/game/Application.h"
#include "tournaments/TournamentManager.h"
#include "ui/controls/ZAZButton.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"
#include <optional>
#include <regex>

namespace {

using model::MasterControlProgram;
using view::Layer;
using Visit = model::FriendVisit::Place;

// Which view belongs to which state. Lobbies are inside of the common frame of all lobbies, except the map.
const struct {
    const char *state, *view;
} screens[] = {
    {"top_lobby", "LobbyMainView"},
    {"map_slots_lobby", "LobbyMapSlotsView"},
    {"slots_lobby", "LobbySlotsView2"},
    {"blackjack_lobby", "LobbyMapView2"},
    {"poker_lobby", "PokerLobbyView"},
    {"poker_table_lobby", "PokerLobbyView"},
    {"pokervideo_lobby", "VideoPokerLobbyView"},
    {"keno_lobby", "KenoLobbyView"},
    {"bingo_lobby", "BingoLobbyView"},
    {"slots_game", "SlotsTemplateView"},
    {"slots_tournament", "View"}, // each hour another machine
    {"map_slots_game", "SlotsTemplateView"},
    {"blackjack_game", "TableView"},
    {"blackjack_tournament", "TableView"},
    {"blackjack_tutorial", "TableView"},
    {"poker_game", "PokerTableView"},
    {"pokervideo_game", "VideoPokerView"},
    {"keno_game", "KenoView"},
    {"bingo_game", "BingoTemplateView"},
};

// A player in a casino with all games.
struct Traveller : Application {
    explicit Traveller(const std::string& link = {}, const char* tag = nullptr)
        : Application(nullptr, InProcess, {.games = {"map:4001", "slots", "blackjack", "videopoker", "poker", "bingo", "keno"}})
    {
        open();
        if (!link.empty())
            get<device::LifeCycle>().invoke({"openUrl", {"vesperoll://open?al_applink_data=" + writePercents(link) + "&sig=s"}});
        if (tag)
            casino().plan().read(Value::map({{"tags", Value::list({tag})}}));
        seconds(2);
        logIn(*this);
        openHarbours();
        pass(4);
    }
    void growUp()
    {
        for (const char* help : {"profileTabPlayer", "profileTabOther", "BingoFTUE", "BingoMap"})
            player().sawHelp(help);
        player().playedTutorials = {model::ZAZSlotsPlayerModel::blackjackTutorial};
        guest().cards.knowsTheGame = true;
        guest().xp = 1500;
        guest().chips = 500'000;
        get<service::IPlayerService>().forceUpdatePlayerData();
        pass(2);
    }

    model::IMasterControlProgram& program() { return get<model::IMasterControlProgram>(); }
    std::string state() { return program().currentState(); }
    void pass(double seconds) { frames(int(seconds * 20), 0.05); }

    // The views on the layer of games, and what covers them.
    static std::string nameOf(const display::DisplayObject& object)
    {
        const std::string name = typeid(object).name(); // "N4view9TableViewE"
        const size_t end = name.find_last_not_of("E_");
        size_t begin = end;
        while (begin > 0 && !std::isdigit(static_cast<unsigned char>(name[begin - 1])))
            --begin;
        if (begin == 0 || name.compare(begin, 1, "2") == 0)
            return name;
        return name.substr(begin, end - begin + 1);
    }
    std::vector<std::string> shown()
    {
        std::vector<std::string> names;
        auto& layers = get<view::ViewLayerManager>();
        for (const char* each : {Layer::GAME, Layer::OVERLAY}) {
            display::Container& layer = layers.layer(each);
            for (int i = 0; i < layer.numChildren(); ++i) {
                auto* frame = dynamic_cast<view::LobbyView*>(layer.childAt(i));
                auto* lobby = frame ? frame->getLayer(view::LobbyView::LOBBY) : nullptr;
                for (int k = 0; lobby && k < lobby->numChildren(); ++k)
                    names.push_back(nameOf(*lobby->childAt(k)));
                if (!frame)
                    names.push_back(nameOf(*layer.childAt(i)));
            }
        }
        return names;
    }
    std::string where()
    {
        std::string text = state() + " with";
        for (const std::string& name : shown())
            text += " " + name;
        return text;
    }
    bool mayPlayOn = false; // in a bonus game, which lies over its machine
    bool isWhole() // the state belongs to the only view
    {
        auto views = shown();
        if (mayPlayOn && views.size() == 2 && views[1].ends_with("BonusGameView"))
            views.pop_back();
        return views.size() == 1 && std::ranges::any_of(screens, [&](const auto& screen) {
            return state() == screen.state && views[0].ends_with(screen.view);
        });
    }

    bool isOffered = true; // the road that the player wants to take
    std::string asked; // questions that the player has answered with yes
    void agree()
    {
        if (auto* question = popups().getPopupByClass<view::MessagePopupDialogView>(); question && question->isLoaded()) {
            auto* yes = question->getButton("okButton", true);
            asked += question->content->title + ": " + question->content->message + " | ";
            if (yes && yes->visible())
                yes->dispatch(display::EventType::Triggered);
        } else if (popups().isModalShown() && !popups().isOpen("TournamentBuyInDialogView"))
            popups().clearAllPopups(true); // help, offers and news
    }
    // Waits until the screen is whole for a moment.
    bool arrive(const std::function<bool()>& isThere = [] { return true; })
    {
        int restful = 0;
        for (double waited = 0; waited < 20 && restful < 4; waited += 0.5) {
            pass(0.5);
            agree();
            restful = isWhole() && !popups().isModalShown() && isThere() ? restful + 1 : 0;
        }
        return restful >= 4;
    }
    bool goBack()
    {
        auto* back = dynamic_cast<ui::controls::ZAZButton*>(
            view::BaseView::findChildByNameR("backBtn", get<view::ViewLayerManager>().layer(Layer::HUD)));
        if (!back || !back->isEnabled())
            return false;
        back->dispatch(display::EventType::Triggered);
        return true;
    }
    // Back to the doors of all games.
    bool goHome()
    {
        bool mayPressAgain = true; // a hand that ends during the question whether to leave is shown to its end first
        for (int i = 0; i < 4 && state() != "top_lobby"; ++i) {
            if (!goBack())
                return false;
            if (!arrive([this] { return program().isCurrentStateLobby(); }) && !std::exchange(mayPressAgain, false))
                return false;
        }
        return arrive();
    }
};

template <class Signal> void play(Traveller& game, const char* state, int spec, const char* name = "")
{
    game.program().setState(state);
    game.get<Signal>(name).dispatch(spec);
}
void enter(Traveller& game, const char* lobby)
{
    if (std::string_view(lobby) == "map_slots_lobby")
        game.get<signals::command::DisplayMapLobbyCommandSignal>().dispatch(4001);
    else if (std::string_view(lobby) != "top_lobby")
        game.program().setState(lobby);
}

// Places. `go` starts from the lobby.

struct Stop {
    const char *name, *lobby, *state;
    void (*go)(Traveller&) = nullptr;
    void (*begin)(Traveller&) = nullptr; // something that runs while the player goes
};

void pressIn(Traveller& game, const char* button)
{
    display::Container& layer = game.get<view::ViewLayerManager>().layer(Layer::GAME);
    auto* found = dynamic_cast<kit::Button*>(view::BaseView::findChildByNameR(button, layer));
    for (int i = 0; i < 200 && (!found || !found->isEnabled() || !found->visible()); ++i) {
        game.pass(0.2);
        found = dynamic_cast<kit::Button*>(view::BaseView::findChildByNameR(button, layer));
    }
    ASSERT_TRUE(found && found->isEnabled()) << button;
    found->dispatch(display::EventType::Triggered);
    game.pass(0.4);
}
void buyIn(Traveller& game)
{
    auto dialog = [&] { return game.popups().find("TournamentBuyInDialogView"); };
    for (int i = 0; i < 60 && (!dialog() || !dialog()->isLoaded()); ++i) {
        game.pass(0.5);
        if (!dialog())
            game.agree();
    }
    game.pass(2);
    if (auto* buy = dialog() ? dialog()->getButton("buyButton", true) : nullptr)
        buy->dispatch(display::EventType::Triggered);
    game.pass(0.5);
    game.popups().clearAllPopups(true);
}
void toMachine(Traveller& game)
{
    play<signals::command::PlaySlotsCommandSignal>(game, "slots_game", 4301, "PlaySlotsCommandSignal");
}
void toMapMachine(Traveller& game)
{
    play<signals::command::PlaySlotsCommandSignal>(game, "map_slots_game", 4101, "PlaySlotsCommandSignal");
}
void toTable(Traveller& game)
{
    game.program().setState("blackjack_game");
    game.get<signals::command::SitAtThemeCommandSignal>().dispatch("Lamp Room");
}
void toVideoPoker(Traveller& game)
{
    play<signals::command::PlayVideoPokerCommandSignal>(game, "pokervideo_game", 2000);
}
void toKeno(Traveller& game)
{
    play<signals::command::PlayKenoCommandSignal>(game, "keno_game", 2100);
}
void toBingo(Traveller& game)
{
    play<signals::command::PlayBingoCommandSignal>(game, "bingo_game", 2201, "PlayBingoCommandSignal");
}
void toHoldem(Traveller& game)
{
    game.get<model::PokerLobbyModel>().joinTable({.specId = 301});
}
void spin(Traveller& game)
{
    pressIn(game, "spinButton");
}

const Stop stops[] = {
    {"the doors", "top_lobby", "top_lobby"},
    {"the map", "map_slots_lobby", "map_slots_lobby"},
    {"the lobby of machines", "slots_lobby", "slots_lobby"},
    {"the lobby of blackjack", "blackjack_lobby", "blackjack_lobby"},
    {"the lobby of hold'em", "poker_lobby", "poker_lobby"},
    {"the list of tables", "poker_lobby", "poker_table_lobby",
        [](Traveller& game) { game.program().setState("poker_table_lobby"); }},
    {"the lobby of video poker", "pokervideo_lobby", "pokervideo_lobby"},
    {"the lobby of keno", "keno_lobby", "keno_lobby"},
    {"the lobby of bingo", "bingo_lobby", "bingo_lobby"},
    {"a machine", "slots_lobby", "slots_game", toMachine},
    {"a machine that turns", "slots_lobby", "slots_game", toMachine, spin},
    {"a machine that loads", "slots_lobby", nullptr, toMachine},
    {"a slots tournament", "slots_lobby", "slots_tournament",
        [](Traveller& game) {
            game.get<model::TournamentManager>().offerBuyIn("SLOTS");
            buyIn(game);
        }},
    {"a bonus game", "map_slots_lobby", "map_slots_game", toMapMachine,
        [](Traveller& game) {
            game.casino().plan().read(json::read(R"({"spins": [{"bonus": true}]})"));
            spin(game);
            game.pass(12);
        }},
    {"a machine on the map", "map_slots_lobby", "map_slots_game", toMapMachine},
    {"a machine on the map that loads", "map_slots_lobby", nullptr, toMapMachine},
    {"a blackjack table", "blackjack_lobby", "blackjack_game", toTable},
    {"a hand of blackjack", "blackjack_lobby", "blackjack_game", toTable,
        [](Traveller& game) {
            game.casino().plan().read(json::read(R"({"cards": {"guest": "5h 6d", "dealer": "5s 9c"}})"));
            pressIn(game, "minBetButton");
            game.pass(5);
        }},
    {"a blackjack table that loads", "blackjack_lobby", nullptr, toTable},
    {"a blackjack tournament", "blackjack_lobby", "blackjack_tournament",
        [](Traveller& game) {
            game.get<model::TournamentManager>().offerBuyIn("BLACKJACK");
            buyIn(game);
        }},
    {"a hold'em table that loads", "poker_lobby", nullptr, toHoldem},
    {"video poker that loads", "pokervideo_lobby", nullptr, toVideoPoker},
    {"keno that loads", "keno_lobby", nullptr, toKeno},
    {"a seat at hold'em", "poker_lobby", "poker_game", toHoldem,
        [](Traveller& game) {
            auto& table = game.get<model::PokerTableModel>();
            game.player().fundAmount = 400;
            game.get<model::PokerLobbyModel>().sitAtTable({.specId = 301, .gameId = int64_t(table.id)});
            game.pass(5);
        }},
    {"a hold'em table, watching", "poker_lobby", "poker_game", toHoldem},
    {"video poker", "pokervideo_lobby", "pokervideo_game", toVideoPoker},
    {"a hand of video poker", "pokervideo_lobby", "pokervideo_game", toVideoPoker,
        [](Traveller& game) { pressIn(game, "dealButton"); }},
    {"keno", "keno_lobby", "keno_game", toKeno},
    {"a draw of keno", "keno_lobby", "keno_game", toKeno,
        [](Traveller& game) {
            pressIn(game, "quickPickButton");
            pressIn(game, "playButton");
        }},
    {"a bingo hall", "bingo_lobby", "bingo_game", toBingo},
    {"a round of bingo", "bingo_lobby", "bingo_game", toBingo,
        [](Traveller& game) {
            auto* hall = game.find<view::BaseView>();
            if (auto* buy = hall ? hall->getButtonFromGroup("buyButton", 0) : nullptr)
                buy->dispatch(display::EventType::Triggered);
            game.pass(3);
        }},
    {"a bingo hall that loads", "bingo_lobby", nullptr, toBingo},
};

// Roads

void visit(Traveller& game, int spec, double gameId = 0)
{
    game.popups().clearAllPopups(true);
    auto& visits = game.get<model::FriendVisit>();
    const Visit there = visits.placeOf(spec, gameId);
    game.isOffered = visits.isOpen(there);
    if (game.isOffered)
        visits.join(there, "901");
}
void playAgain(Traveller& game, int spec)
{
    game.popups().clearAllPopups(true);
    auto& visits = game.get<model::FriendVisit>();
    const Visit there = visits.placeOf(spec);
    game.isOffered = !game.player().inGame && visits.isInHouse(there); // as the profile has it
    if (game.isOffered)
        visits.play(there);
}

void putAside(Traveller& game, double seconds) // the phone
{
    auto& life = game.get<device::LifeCycle>();
    life.deactivate();
    game.pass(0.1);
    game.step(seconds);
    life.activate();
}

constexpr int stays = -2;
struct Road {
    const char* name;
    const char* state; // to which the road leads; null: to any lobby
    int spec; // of the game there; 0: any; -1: the player may also stay; stays: the player does
    void (*take)(Traveller&);
};
const Road roads[] = {
    {"back", nullptr, 0, [](Traveller& game) { game.isOffered = game.goBack(); }},
    {"joins a neighbour at a machine", "slots_game", 4302, [](Traveller& game) { visit(game, 4302); }},
    {"joins a neighbour at blackjack", "blackjack_game", 5102, [](Traveller& game) { visit(game, 5102); }},
    {"joins a neighbour at hold'em", "poker_game", 302, [](Traveller& game) { visit(game, 302, 1); }},
    {"follows a neighbour into a slots tournament", "slots_tournament", 0,
        [](Traveller& game) {
            visit(game, 4321);
            if (game.isOffered)
                buyIn(game);
        }},
    {"is told of a slots tournament", "slots_tournament", 0,
        [](Traveller& game) {
            game.isOffered = !game.program().isCurrentStateTournament() && !game.program().isCurrentStatePoker();
            if (!game.isOffered)
                return;
            game.get<model::TournamentManager>().offerBuyIn("SLOTS");
            buyIn(game);
        }},
    {"is told of a blackjack tournament", "blackjack_tournament", 0,
        [](Traveller& game) {
            game.isOffered = !game.program().isCurrentStateTournament() && !game.program().isCurrentStatePoker();
            if (!game.isOffered)
                return;
            game.get<model::TournamentManager>().offerBuyIn("BLACKJACK");
            buyIn(game);
        }},
    {"lacks tokens and plays for them", "tournament", 0,
        [](Traveller& game) {
            game.isOffered = !game.program().isCurrentStateTournament();
            if (!game.isOffered)
                return;
            game.popups().clearAllPopups(true);
            game.get<signals::DisplayInsufficientFundsSignal>().dispatch("VICTORY_TOKENS");
            game.pass(1);
            if (auto* offer = game.popups().getPopupByClass<view::InsufficientFundsView>())
                offer->getButton("sendButton")->dispatch(display::EventType::Triggered);
            buyIn(game);
        }},
    {"is invited to another blackjack room", "blackjack_game", 5102,
        [](Traveller& game) {
            game.popups().clearAllPopups(true);
            game.popups().open<view::MakeTravelView>("TravelNowDialog2View", {.persist = true}, 5002, true);
            game.pass(2);
            if (auto* invitation = game.popups().find("TravelNowDialog2View"))
                invitation->getButton("travelButton")->dispatch(display::EventType::Triggered);
        }},
    {"tries a new machine", "slots_game", 4311,
        [](Traveller& game) {
            auto& toasters = game.get<model::GenericToasterModel>();
            while (toasters.hasNextToaster())
                toasters.getNextToaster();
            toasters.pauseToasterQueue();
            game.signal("CheckUnlockedGames").dispatch();
            game.player().setXp(game.player().xp() + 11);
            game.isOffered = toasters.hasNextToaster();
            const auto toaster = game.isOffered ? toasters.getNextToaster() : dataModel::GenericToasterData();
            toasters.unpauseToasterQueue();
            game.isOffered = !toaster.buttons.empty();
            if (!game.isOffered)
                return;
            toaster.buttons[0].callback();
            toaster.onHideCallback();
        }},
    {"plays the last machine again", "slots_game", 4301, [](Traveller& game) { playAgain(game, 4301); }},
    {"plays the last machine on the map again", "map_slots_game", 4102, [](Traveller& game) { playAgain(game, 4102); }},
    {"plays at the last table again", "blackjack_game", 5101, [](Traveller& game) { playAgain(game, 5101); }},
    {"has reached a limit", nullptr, 0,
        [](Traveller& game) {
            game.isOffered = !game.program().isCurrentStateLobby();
            if (game.isOffered)
                game.signal("LeaveTableCommandSignal").dispatch();
        }},
    {"logs out and in", nullptr, 0,
        [](Traveller& game) {
            game.signal("LogoutSignal").dispatch();
            for (int i = 0; i < 40 && !game.get<model::LoginModel>().userId.empty(); ++i) {
                game.pass(0.5);
                game.agree();
            }
            game.pass(3);
            EXPECT_EQ(game.shown(), std::vector<std::string>{"MobileLoginView2"});
            logIn(game);
        }},
    {"has a new session", nullptr, stays,
        [](Traveller& game) {
            game.casino().plan().mishap({.path = "common/playerData", .status = 401});
            game.get<service::IPlayerService>().forceUpdatePlayerData();
        }},
    {"goes through a tunnel", nullptr, stays,
        [](Traveller& game) {
            auto& script = game.get<device::Script>();
            script.raise("network.lost");
            game.pass(5);
            script.raise("network.back");
            game.pass(1);
            game.takeAlerts();
        }},
    {"calls a friend", nullptr, -1, [](Traveller& game) { putAside(game, 200); }},
    {"sleeps", nullptr, -1, [](Traveller& game) { putAside(game, 30'000); }},
    {"follows a message of the day", "slots_game", 4302,
        [](Traveller& game) {
            game.popups().clearAllPopups(true);
            game.get<model::MOTDModel>().loadMOTDs(false);
            game.popups().open("MOTDDialogView");
            game.pass(2);
            auto* messages = game.popups().find("MOTDDialogView");
            auto press = [&](const char* name) {
                auto* button = messages ? messages->getButton(name, true) : nullptr;
                if (button && button->visible() && button->isEnabled())
                    button->dispatch(display::EventType::Triggered);
            };
            game.isOffered = game.program().isCurrentStateLobby();
            if (game.isOffered) {
                press("rightPageButton");
                game.pass(1);
                press("moreButton");
            }
        }},
    {"logs out while the lobby opens", nullptr, 0,
        [](Traveller& game) {
            game.isOffered = game.program().isCurrentStateLobby();
            if (!game.isOffered)
                return;
            game.casino().plan().mishap({.path = "slots/getSlotsTournamentTheme", .kind = house::Mishap::Slow});
            game.signal("DisplayLobbySignal").dispatch();
            game.pass(0.2);
            game.signal("LogoutSignal").dispatch();
            game.pass(8);
            game.casino().plan().clearMishaps();
            EXPECT_EQ(game.shown(), std::vector<std::string>{"MobileLoginView2"});
            logIn(game);
        }},
    {"returns by force", nullptr, -1, [](Traveller& game) { game.signal("ForceReturnToLobbySignal").dispatch(); }},
};

}

// Whoever goes from any place by any road arrives: the screen shows what the state says and nothing else, there is a way back,
// and nobody pays for a game without entering it. Each run takes a fifth of the roads, in which every place and every road
// occurs. ALL=1 takes all (some minutes), ONLY="keno|told" those with such names.
TEST(Roads, LeadFromEverywhereToEverywhere)
{
    const std::regex only(getenv("ONLY") ? getenv("ONLY") : "");
    const bool takesAll = getenv("ALL") || getenv("ONLY");
    size_t number = 0;
    std::optional<Traveller> game;
    for (const Stop& stop : stops) {
        for (const Road& road : roads) {
            const std::string name = std::string("from ") + stop.name + " the player " + road.name;
            if (!std::regex_search(name, only) || (number++ % 5 && !takesAll)) // 5 and the number of roads have no common factor
                continue;
            std::string fault;
            if (!game) {
                game.emplace();
                game->growUp();
                game->goHome();
            }
            enter(*game, stop.lobby);
            if (!game->arrive([&] { return game->state() == stop.lobby; }))
                fault = "the lobby doesn't open";
            if (stop.go && fault.empty()) {
                stop.go(*game);
                if (stop.state && !game->arrive([&] { return game->state() == stop.state; }))
                    fault = "the place doesn't open";
                else if (!stop.state)
                    game->pass(0.3);
            }
            if (stop.begin && fault.empty())
                stop.begin(*game);
            const double before = game->guest().chips;
            game->isOffered = true;
            game->asked.clear();
            if (fault.empty()) {
                road.take(*game);
                const auto isThere = [&] {
                    const auto& at = game->player().inGame;
                    if (road.spec == stays && stop.state)
                        return game->state() == stop.state;
                    return (road.state ? game->state().ends_with(road.state)
                                       : road.spec < 0 || game->program().isCurrentStateLobby())
                        && (road.spec <= 0 || (at && at->gameSpecId == uint32_t(road.spec)));
                };
                game->mayPlayOn = road.spec < 0;
                if (game->isOffered && !game->arrive(isThere))
                    fault = "the player doesn't arrive";
                game->mayPlayOn = false;
            }
            const std::string there = game->where();
            const double paid = before - game->guest().chips;
            if (!game->goHome() && fault.empty())
                fault = "there is no way back";
            if (fault.empty() && !game->waitFor([&] { return game->player().chips == game->guest().chips; }, 20))
                fault = "the player sees " + std::to_string(game->player().chips) + " chips but has "
                    + std::to_string(game->guest().chips);
            if (paid > 0 && !stop.begin && std::string_view(road.state ? road.state : "").find("tournament") == std::string::npos)
                fault += " and has paid " + std::to_string(paid);
            const std::string asked = game->asked;
            if (getenv("TELL") || !fault.empty())
                printf("%s %s%s: %s; then %s%s%s\n", fault.empty() ? "ok  " : "LOST", name.c_str(),
                    game->isOffered ? "" : " (not offered)", there.c_str(), game->where().c_str(),
                    asked.empty() ? "" : ("; asked: " + asked).c_str(),
                    (" " + fault + (paid ? " paid " + std::to_string(paid) : "")).c_str());
            fflush(stdout);
            if (fault.empty())
                continue;
            ADD_FAILURE() << name << ": " << fault;
            game->takeReported();
            game->takeFaults();
            game->takeAlerts();
            game.reset();
        }
    }
    if (game) {
        game->takeReported();
        game->takeFaults();
        game->takeAlerts();
    }
}

// Whoever is sent back while a game loads finds the lobby, without that game over it.
TEST(Roads, EndWithTheGameThatLoads)
{
    Traveller game;
    game.growUp();
    // A table that is chosen during a new login opens without the lobby below it.
    game.casino().plan().mishap({.path = "user/login", .kind = house::Mishap::Slow, .seconds = 1});
    game.casino().plan().mishap({.path = "common/playerData", .status = 401});
    game.get<service::IPlayerService>().forceUpdatePlayerData();
    game.pass(0.5);
    toTable(game);
    EXPECT_TRUE(game.arrive([&] { return game.state() == "blackjack_game"; })) << game.where();
    EXPECT_TRUE(game.goHome());
    for (const Stop& stop : stops) {
        if (stop.state)
            continue;
        enter(game, stop.lobby);
        EXPECT_TRUE(game.arrive([&] { return game.state() == stop.lobby; })) << stop.lobby;
        stop.go(game);
        game.pass(0.05);
        game.signal("ForceReturnToLobbySignal").dispatch();
        EXPECT_TRUE(game.arrive()) << stop.name << ": " << game.where();
    }
    // Also on the way from one game to another, while the first one lets the player go.
    toMachine(game);
    EXPECT_TRUE(game.arrive([&] { return game.state() == "slots_game"; }));
    visit(game, 5102);
    game.signal("ForceReturnToLobbySignal").dispatch();
    EXPECT_TRUE(game.arrive()) << game.where();
    // Or a quest invites the player to another game meanwhile.
    toTable(game);
    EXPECT_TRUE(game.arrive([&] { return game.state() == "blackjack_game"; }));
    visit(game, 4302);
    game.pass(3);
    game.get<signals::command::SitAtThemeCommandSignal>().dispatch("Ferry Saloon");
    EXPECT_TRUE(game.arrive([&] { return game.state() == "blackjack_game"; })) << game.where();
    EXPECT_TRUE(game.goHome()) << game.where();
}

// After half an hour, the lobby of machines asks for their list again. If a link leads on to a machine meanwhile, that one opens.
TEST(Roads, LeadToAMachineWhileItsLobbyLoads)
{
    for (const double moment : {0.6, 0.65, 0.7}) {
        Traveller game;
        game.growUp();
        game.frames(1, 31 * 60);
        game.casino().plan().mishap({.path = "staticdataslice", .kind = house::Mishap::Slow, .seconds = 1});
        enter(game, "slots_lobby");
        game.pass(moment);
        toMachine(game);
        EXPECT_TRUE(game.arrive([&] { return game.state() == "slots_game"; })) << moment << ": " << game.where();
    }
}

// The first way into the game, by a link or an experiment.
TEST(Roads, BeginAnywhere)
{
    const struct {
        const char *game, *theme, *tag, *state;
    } cases[] = {{"SLOTS", "4301", nullptr, "slots_game"}, {"SLOTS", "4101", nullptr, "slots_game"},
        {"BLACKJACK", "5101", nullptr, "lobby"}, {"VIDEOPOKER", "2000", nullptr, "pokervideo_game"},
        {"KENO", "2100", nullptr, "lobby"}, {nullptr, nullptr, "exp.new_player_entry.slotsGame", "slots_game"},
        {nullptr, nullptr, "exp.new_player_entry.blackjackGame", "blackjack_game"},
        {nullptr, nullptr, "exp.new_player_entry.videoPokerGame", "pokervideo_game"},
        {nullptr, nullptr, "exp.new_player_entry.kenoGame", "keno_lobby"},
        {nullptr, nullptr, "exp.new_player_entry.bingoGame", "bingo_lobby"},
        {nullptr, nullptr, "exp.new_player_entry.pokerGame", "poker_lobby"}};
    for (const auto& [type, theme, tag, state] : cases) {
        const std::string link = type
            ? json::write(Value::map({{"target_url", "https://x.example/a"},
                {"extras", Value::map({{"game", type}, {"startLocation", "IN_GAME"}, {"theme", atoi(theme)}})}}))
            : "";
        Traveller game(link, tag);
        const bool isThere = game.arrive([&, state = state] { return game.state().ends_with(state); });
        const std::string there = game.where();
        EXPECT_TRUE(isThere && game.goHome()) << (type ? link : tag) << ": " << there << ", then " << game.where();
        game.takeReported();
        game.takeFaults();
        game.takeAlerts();
    }
}
