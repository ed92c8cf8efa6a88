#include "chat/ExtendedChatModel.h"
#include "data/Json.h"
#include "display/Stage.h"
#include "display/text/TextField.h"
#include "games/MasterControlProgram.h"
#include "kit/ListSource.h"
#include "kit/Slider.h"
#include "kit/TextInput.h"
#include "kit/TextRenderer.h"
#include "lobby/LobbyView.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "poker/lobby/CashTables.h"
#include "poker/lobby/ChatPanels.h"
#include "poker/lobby/PlayerProfileDisplay.h"
#include "poker/lobby/PokerLobby.h"
#include "poker/lobby/Tournaments.h"
#include "poker/table/TablePanels.h"
#include "popups/MessagePopupDialogView.h"
#include "records/IGameSpecs.h"
#include "records/PublishFeedData.h"
#include "server/LoginModel.h"
#include "support/Hand.h"
#include "support/game/Application.h"
#include "texts/I18NManager.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZList.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"
#include "viewLayout/ILayoutDataModel.h"
#include <set>

namespace {

using model::MasterControlProgram;
using model::PokerLobbyModel;

// The game with hold'em alone, as by ./play --games poker
struct Inn : Application {
    explicit Inn(
        const std::string& name = "tablet", device::Screen screen = {1280, 800, 160}, std::vector<std::string> games = {"poker"})
        : Application(nullptr, InProcess, {.screen = screen, .games = std::move(games)})
        , name(name)
    {
        open();
        seconds(2);
        logIn(*this);
        seconds(4);
        get<signals::command::PlayPokerCommandSignal>().add(
            _scope.bind([this](const service::JoinTableData& table, const std::string& state, const service::PlayTableData& how) {
                ways.push_back(state + (how.spectate ? " watch " : " sit ") + std::to_string(table.specId)
                    + (table.gameId > 0 ? " there" : ""));
            }));
    }
    void look(const std::string& what) { keepPicture(("pl " + name + " " + what).c_str()); }
    void tap(display::DisplayObject* object)
    {
        hand.tap(object);
        frames(2);
    }
    std::string state() { return get<model::IMasterControlProgram>().currentState(); }
    view::PokerLobbyView* lobby()
    {
        auto* frame = dynamic_cast<view::LobbyView*>(
            get<view::ViewLayerManager>().layerGetChildByName(view::Layer::GAME, view::LobbyView::NAME));
        auto* layer = frame ? frame->getLayer(view::LobbyView::LOBBY) : nullptr;
        return layer && layer->numChildren() ? dynamic_cast<view::PokerLobbyView*>(layer->childAt(layer->numChildren() - 1))
                                             : nullptr;
    }
    view::BaseView& front() { return *lobby()->getControl<view::BaseView>("frontendView"); }
    view::BaseView& tables() { return *lobby()->getControl<view::BaseView>("cashGamesView"); }
    view::BaseView& cups() { return *lobby()->getControl<view::BaseView>("sngView"); }
    view::LobbyTableView& table() { return *tables().getControl<view::LobbyTableView>("lobbyTable"); }
    view::PokerTournamentIconView& postcard(int index)
    {
        return *cups().getControl<view::PokerTournamentIconView>("pokerTournamentIconView" + std::to_string(index));
    }
    static std::string text(const view::BaseView& view, const char* label) { return view.getLocLabel(label)->plainText(); }
    void enter(const char* option, const char* way)
    {
        tap(front().getControl(option));
        seconds(0.6);
        tap(front().getControl(way));
        seconds(2);
    }

    const std::string name;
    std::vector<std::string> ways; // requests to join a table

private:
    Scope _scope;
};

}

TEST(PokerLobby, HasThreeWaysInside)
{
    for (const auto& [name, screen] :
        {std::pair("tablet", device::Screen{1280, 800, 160}), std::pair("phone", device::Screen{1136, 640, 326}),
            std::pair("square", device::Screen{1024, 768, 132}), std::pair("long", device::Screen{2340, 1080, 402})}) {
        Inn game(name, screen);
        ASSERT_EQ(game.state(), MasterControlProgram::STATE_POKER_LOBBY);
        ASSERT_TRUE(game.lobby());
        EXPECT_TRUE(game.front().visible());
        EXPECT_FALSE(game.tables().visible() || game.cups().visible());
        game.look("front");
        game.tap(game.front().getControl("selectTableZAZImage"));
        game.seconds(0.6);
        game.look("front tables");
        game.hand.tap({20, screen.height / 2.}); // outside of the panel
        game.seconds(0.6);
        EXPECT_FALSE(game.front().getControl("mainMenu")->visible());
        game.tap(game.front().getControl("selectTableZAZImage"));
        game.seconds(0.6);
        game.tap(game.front().getControl("subButtonNoLimit"));
        game.seconds(3);
        EXPECT_EQ(game.state(), MasterControlProgram::STATE_POKER_TABLE_LOBBY);
        EXPECT_TRUE(game.tables().visible());
        game.look("tables");
        game.get<model::IMasterControlProgram>().executeAction(MasterControlProgram::ACTION_BACK);
        game.seconds(0.5);
        EXPECT_EQ(game.state(), MasterControlProgram::STATE_POKER_LOBBY);
        EXPECT_TRUE(game.front().visible());
        game.tap(game.front().getControl("tournamentsZAZImage"));
        game.seconds(0.6);
        game.look("front cups");
        game.tap(game.front().getControl("subButtonSNG"));
        game.seconds(3);
        EXPECT_EQ(game.state(), MasterControlProgram::STATE_POKER_SNG_LOBBY);
        EXPECT_TRUE(game.cups().visible());
        game.look("cups");
    }
}

// Finds a seat by stakes, speed and table size.
TEST(PokerLobby, FindsATableAndAChair)
{
    Inn game;
    game.enter("selectTableZAZImage", "subButtonNoLimit");
    auto& tables = game.tables();
    const auto ids = [&] {
        std::string text;
        for (const int32_t id : game.get<PokerLobbyModel>().getMatchingSpecs())
            text += std::to_string(id) + " ";
        return text;
    };
    const auto tap = [&](const char* control) { game.tap(tables.getControl(control)); };
    const auto label = [&](const char* button) { return tables.getButton(button)->plainText(); };
    EXPECT_EQ(ids(), "301 302 303 305 ");
    EXPECT_EQ(game.asked("poker/availablegames"), 1);

    // Each change requests the tables again, after the running request.
    tap("sizeButton");
    EXPECT_EQ(label("sizeButton"), "6 seats");
    EXPECT_EQ(ids(), "301 302 303 ");
    game.seconds(0.6);
    tap("sizeButton");
    EXPECT_EQ(ids(), "305 ");
    game.seconds(0.8);
    EXPECT_EQ(game.asked("poker/availablegames"), 1);
    game.seconds(0.5);
    EXPECT_EQ(game.asked("poker/availablegames"), 2);
    EXPECT_EQ(game.text(game.table(), "playersLabel"), "4 of 9");
    game.look("nine seats");
    tap("sizeButton");
    EXPECT_EQ(label("sizeButton"), "Any");

    // Check boxes: removing the last one selects the other one.
    tap("sizeQuad");
    game.look("sizes");
    tap("size9Button");
    EXPECT_EQ(ids(), "301 302 303 ");
    tap("size6Button");
    EXPECT_EQ(ids(), "305 ");
    EXPECT_TRUE(tables.getButton("size9Button")->isSelected());
    tap("size6Button");
    EXPECT_EQ(ids(), "301 302 303 305 ");
    tap("dimQuad");
    EXPECT_FALSE(tables.getControl("sizeFilterPopup")->visible());

    for (const auto& [category, found] : {std::pair("Small stakes", "301 305 "), std::pair("Fair stakes", "302 "),
             std::pair("High stakes", "303 "), std::pair("Any", "301 302 303 305 ")}) {
        tap("stakesButton");
        EXPECT_EQ(label("stakesButton"), category);
        EXPECT_EQ(ids(), found);
    }
    tap("stakesQuad");
    for (const auto& [stakes, found] : {std::pair("4/8", "301 "), std::pair("5/10", "305 "), std::pair("20/40", "302 "),
             std::pair("100/200", "303 "), std::pair("4/8", "301 ")}) {
        tap("stakesButton");
        EXPECT_EQ(label("stakesButton"), stakes);
        EXPECT_EQ(ids(), found);
    }
    game.look("stakes");
    tap("anyStakesButton");
    EXPECT_EQ(ids(), "301 302 303 305 ");
    tap("speedButton");
    tap("speedButton");
    EXPECT_EQ(label("speedButton"), "Brisk");
    EXPECT_EQ(ids(), "305 ");
    tap("speedButton");

    tap("currencyToggleButton");
    EXPECT_EQ(ids(), "");
    game.seconds(1.5);
    game.look("no tables");
    EXPECT_TRUE(game.table().getControl("noTablesText")->visible());
    EXPECT_FALSE(tables.getButton("playNowButton")->isEnabled());
    tap("currencyQuad");
    game.look("currency");
    tap("zoltsFilterButton"); // removing the selected one selects the other
    EXPECT_EQ(ids(), "301 302 303 305 ");
    tap("dimQuad");
    tap("advancedFiltersButton");
    game.look("company");
    tap("hideEmptyButton");
    tap("dimQuad");
    game.seconds(1.5);

    // Two tables of each kind, without a new request. After the last table the arrows return to the first.
    std::vector<std::string> seen;
    for (int i = 0; i < 9; ++i) {
        seen.push_back(game.text(game.table(), "tableNameLabel"));
        tap("pokerTableScrollButtonRight");
    }
    EXPECT_EQ(seen.front(), seen[8]);
    EXPECT_EQ(std::set<std::string>(seen.begin(), seen.end()).size(), 4u);

    // A filter for tables with players whom the player follows.
    auto& lobby = game.get<PokerLobbyModel>();
    const std::string neighbour = lobby.availableTables().back()->playerIds[0]->userId;
    game.casino().guest(game.get<model::ZAZSlotsPlayerModel>().playerId)->profile.follows.insert(neighbour);
    tap("advancedFiltersButton");
    tap("followingButton");
    tap("friendsButton");
    game.seconds(2);
    game.look("followed");
    tap("friendsButton");
    EXPECT_LT(lobby.availableTables().size(), 8u);
    for (const auto& table : lobby.availableTables())
        EXPECT_TRUE(std::ranges::any_of(table->playerIds, [&](const auto& player) { return player->userId == neighbour; }));
    tap("followingButton");
    tap("dimQuad");
    game.seconds(1.5);

    // A tap on a free seat opens its buy-in, a tap on the table opens it to watch.
    std::string asked;
    game.injector.value(view::MakeBuyInDialog([&](int players, const dataModel::spec::PokerTableSpec& spec, double, int seat) {
        asked = std::to_string(players) + " at " + spec.theme + ", chair " + std::to_string(seat);
        return Ref<display::DisplayObject>();
    }),
        "BuyInDialogView");
    for (int place = 0; place < 9 && asked.empty(); ++place) {
        auto* chair = game.table().getButtonFromGroup("sitButton", place);
        if (chair->visible() && chair->parent()->visible())
            game.tap(chair);
    }
    EXPECT_TRUE(asked.starts_with("3 at NetLoft, chair ") || asked.starts_with("4 at NetLoft, chair ")) << asked;
    game.tap(game.table().getControl("joinButton"));
    ASSERT_EQ(game.ways.size(), 1u);
    EXPECT_TRUE(game.ways[0].starts_with("poker_game watch 30") && game.ways[0].ends_with(" there")) << game.ways[0];
}

TEST(PokerLobby, KeepsBlindsAmongTheSameTables)
{
    Inn game;
    game.enter("selectTableZAZImage", "subButtonNoLimit");
    auto& tables = game.tables();
    game.tap(tables.getControl("stakesQuad"));
    for (int i = 0; i < 3; ++i)
        game.tap(tables.getControl("stakesButton"));
    game.tap(tables.getControl("dimQuad"));
    for (int i = 0; i < 2; ++i)
        game.tap(tables.getControl("currencyToggleButton"));
    EXPECT_EQ(tables.getButton("stakesButton")->plainText(), "20/40") << "after a look at the tables for Zolts";
    game.tap(tables.getControl("sizeQuad"));
    game.get<model::IMasterControlProgram>().executeAction(MasterControlProgram::ACTION_BACK);
    game.enter("selectTableZAZImage", "subButtonLimit");
    EXPECT_FALSE(tables.getControl("dimQuad")->visible()) << "no popup is left open";
    EXPECT_EQ(tables.getButton("stakesButton")->plainText(), "Any") << "20/40 means other blinds here";
    EXPECT_FALSE(game.table().getControl("noTablesText")->visible());
}

// The layout of the screen may have just a place for the table, and that of the table may name the parts of each seat instead of
// grouping them.
TEST(PokerLobby, PutsTheTableIntoItsPlace)
{
    Inn game("tablet", {1280, 800, 160}, {"poker", "keno"});
    constexpr const char* screen = "poker/frontend/lobbyTableViewLayout.json";
    auto& layouts = game.get<model::ILayoutDataModel>();
    std::string text = json::write(layouts.getLayoutData(screen));
    const size_t table = text.find("{\"_type\":\"view.LobbyTableView\"");
    ASSERT_NE(table, text.npos);
    text.erase(table, text.find('}', table) + 1 - table);
    layouts.addLayoutData(screen, json::read(text));
    constexpr const char* seats = "poker/frontend/lobbyTableLayout.json";
    text = json::write(layouts.getLayoutData(seats));
    for (const std::string part : {"playerProfile", "playerProfilePic", "playerName", "tableBalance", "sitButton"}) {
        const std::string group = "\"group\":\"" + part + "\"";
        ASSERT_NE(text.find(group), text.npos) << part;
        text.replace(text.find(group), group.size(), "\"name\":\"" + part + "\"");
    }
    layouts.addLayoutData(seats, json::read(text));
    game.get<model::IMasterControlProgram>().setState(MasterControlProgram::STATE_POKER_LOBBY);
    game.seconds(2);
    game.enter("selectTableZAZImage", "subButtonNoLimit");
    game.look("place");
    const auto* shown = dynamic_cast<view::PokerCashGamesView&>(game.tables()).table();
    ASSERT_TRUE(shown);
    EXPECT_EQ(game.text(*shown, "stakesTableLabel"), "Blinds");
    EXPECT_TRUE(game.text(*shown, "playersLabel").ends_with(" of 6")) << game.text(*shown, "playersLabel");
    size_t players = 0;
    for (int place = 0; place < 9; ++place) {
        auto* seat = shown->getFromGroup<display::Container>("profilePics", place);
        players += seat->visible() && view::BaseView::findChildByNameR("playerProfile", *seat)->visible();
    }
    EXPECT_EQ(players, game.get<PokerLobbyModel>().availableTables()[0]->playerIds.size());
}

TEST(PokerLobby, OpensTablesAndPlaysAtOnce)
{
    {
        Inn game;
        game.enter("selectTableZAZImage", "subButtonLimit");
        EXPECT_EQ(game.text(game.table(), "stakesTableLabel"), "Stakes");
        EXPECT_EQ(game.text(game.table(), "stakesLabel"), "20/40");
        game.look("limits");
        for (int i = 0; i < 2; ++i)
            game.tap(game.tables().getControl("pokerTableScrollButtonRight"));
        game.tap(game.table().getControl("createNewTableButton"));
        game.seconds(1);
        EXPECT_EQ(game.asked("poker/newtable", "specId=304"), 1);
        EXPECT_EQ(game.ways, std::vector<std::string>{"poker_game watch 304 there"});
    }
    Inn game;
    auto* playNow = game.front().getControl<view::PokerHUD>("pokerHud")->getButton("playNowButton");
    game.casino().plan().mishap({.path = "poker/join", .kind = house::Mishap::Fail, .message = "The inn is full"});
    game.tap(playNow);
    game.seconds(4);
    game.look("full");
    auto* notice = game.get<view::PopupManager>().getPopupByClass<view::MessagePopupDialogView>();
    ASSERT_TRUE(notice) << "the player hears why nothing happens";
    game.tap(notice->getControl("okButton"));
    game.seconds(1);
    EXPECT_EQ(game.state(), MasterControlProgram::STATE_POKER_LOBBY);
    EXPECT_TRUE(game.front().visible() && playNow->isEnabled());
    game.casino().plan().mishap({.path = "poker/join", .kind = house::Mishap::HangUp});
    game.tap(playNow);
    EXPECT_FALSE(playNow->isEnabled());
    game.seconds(4);
    EXPECT_GT(game.asked("poker/join", "specIds=301"), 0);
    EXPECT_EQ(game.ways, std::vector<std::string>{"poker_game watch 301 there"});
}

// The answer with a seat arrives after the player has gone to another game.
TEST(PokerLobby, LetsGoWhoeverDoesNotWait)
{
    Inn game("tablet", {1280, 800, 160}, {"poker", "keno"});
    auto& mcp = game.get<model::IMasterControlProgram>();
    mcp.setState(MasterControlProgram::STATE_POKER_LOBBY);
    game.seconds(2);
    ASSERT_TRUE(game.lobby());
    game.casino().plan().mishap({.path = "poker/join", .kind = house::Mishap::Slow, .seconds = 5});
    auto* playNow = game.front().getControl<view::PokerHUD>("pokerHud")->getButton("playNowButton");
    game.tap(playNow);
    game.seconds(3.5);
    game.tap(playNow); // the first request is still running
    mcp.executeAction(MasterControlProgram::ACTION_BACK);
    game.seconds(5);
    game.look("gone");
    EXPECT_EQ(game.asked("poker/join"), 1);
    EXPECT_EQ(mcp.currentState(), MasterControlProgram::STATE_TOP_LOBBY);
    EXPECT_TRUE(game.ways.empty());
    EXPECT_TRUE(game.get<view::ViewLayerManager>().layerGetChildByName(view::Layer::GAME, view::LobbyView::NAME));
}

TEST(PokerLobby, ShowsTournamentsAndTheirBest)
{
    Inn game;
    house::Guest& guest = *game.casino().guest(game.get<model::ZAZSlotsPlayerModel>().playerId);
    guest.holdem.wins[322] = 10;
    guest.holdem.points[322] = 40;
    game.signal("LoadPlayerSignal").dispatch();
    game.seconds(2);
    game.enter("tournamentsZAZImage", "subButtonSNG");
    auto& cups = game.cups();
    const auto price = [&] { return game.text(cups, "buyInAmount"); };
    EXPECT_EQ(price(), "1");
    EXPECT_TRUE(cups.getControl("tournamentTokenBuyInIcon")->visible());
    game.tap(game.postcard(1).getControl("touchQuad"));
    game.seconds(1);
    game.look("dusk cup");
    EXPECT_TRUE(game.postcard(1).fullVisible() && !game.postcard(0).fullVisible());
    EXPECT_EQ(price(), "500");
    EXPECT_EQ(game.text(game.postcard(1), "firstPlaceRewardText_SixPlayers"), "1950");
    EXPECT_EQ(game.text(game.postcard(1), "secondPlaceRewardText_SixPlayers"), "1,050");
    EXPECT_EQ(game.text(cups, "totalMedals"), "2 medals");
    EXPECT_EQ(game.text(cups, "meterValueLabel"), "2 / 7");
    EXPECT_NEAR(cups.getControl("fill")->width(), 74.3, 0.1);
    EXPECT_EQ(game.text(cups, "sngPointsLabel"), "You have 40 points");
    game.tap(cups.getControl("bottomLeftCornerInfoQuad"));
    game.look("medals");
    game.hand.tap({20, 400}); // outside of the panel
    game.tap(cups.getControl("hudQuad"));
    game.seconds(1);
    game.look("best");
    auto& board = *cups.getControl<view::PokerLeaderboardView>("pokerLeaderboardView");
    auto* best = board.getList("leaderboardList");
    ASSERT_GT(best->dataProvider()->length(), 4);
    best->scrollToIndex(best->dataProvider()->length() - 1);
    game.frames(2);
    EXPECT_GT(best->verticalScrollPosition(), 0);
    game.tap(board.getControl("rightPageButton"));
    game.seconds(1);
    EXPECT_EQ(game.text(board, "titleLabel"), "The best at the Anchor Cup");
    EXPECT_EQ(best->verticalScrollPosition(), 0) << "from the first one on";
    game.tap(board.getList("postcardList")->rowFor(0));
    game.seconds(1);
    EXPECT_EQ(game.text(board, "titleLabel"), "The best at the Lamp Cup");
    EXPECT_FALSE(board.getButton("leftPageButton")->isEnabled()) << "there is none before it";
    game.hand.tap({20, 400});
    game.frames(3);
    EXPECT_FALSE(board.visible());

    game.tap(game.postcard(3).getControl("touchQuad"));
    game.seconds(0.5);
    game.look("locked");
    EXPECT_TRUE(game.postcard(3).isLocked());
    game.tap(cups.getControl("buyInButton"));
    EXPECT_TRUE(game.ways.empty());
    game.get<model::ZAZSlotsPlayerModel>().updateCurrency("SNG_ENTRY", 0);
    game.tap(game.postcard(0).getControl("touchQuad"));
    game.seconds(0.5);
    game.look("entry spent");
    EXPECT_FALSE(cups.getButton("buyInButton")->isEnabled()) << "nobody sells another entry";
    game.get<model::ZAZSlotsPlayerModel>().updateCurrency("SNG_ENTRY", 1);
    EXPECT_TRUE(cups.getButton("buyInButton")->isEnabled()) << "but a friend has sent one";
    for (const auto& [stakes, first, isAlone] : {std::tuple("Small stakes", "LampCup", false), {"Fair stakes", "AnchorCup", true},
             {"High stakes", "StormCup", true}, {"Any", "LampCup", false}}) {
        game.tap(cups.getControl("stakesButton"));
        EXPECT_EQ(cups.getButton("stakesButton")->plainText(), stakes);
        EXPECT_EQ(game.postcard(0).spec()->theme, first);
        EXPECT_EQ(game.postcard(1).visible(), !isAlone) << stakes;
    }
    game.tap(cups.getControl("sizeButton"));
    game.tap(cups.getControl("sizeButton"));
    EXPECT_TRUE(game.postcard(0).visible() && !game.postcard(1).visible());
    EXPECT_EQ(game.text(game.postcard(0), "thirdPlaceRewardText_NinePlayers"), "900");
    game.tap(cups.getControl("buyInButton"));
    EXPECT_EQ(game.ways, std::vector<std::string>{"poker_tournament sit 323"});

    game.get<util::i18n::I18NManager>().setLocale({"de"});
    game.postcard(3).updateFromSpec(game.postcard(3).spec());
    EXPECT_EQ(game.text(game.postcard(3), "firstPlaceRewardText_SixPlayers"), "19,5K");
}

TEST(PokerLobby, TurnsPagesOfTournaments)
{
    Inn game;
    auto& specs = game.get<model::IGameSpecs>();
    for (int32_t i = 0; i < 5; ++i) {
        const auto cup = make<view::Tournament>();
        cup->id = 901 + i;
        cup->theme = i < 4 ? "DuskCup" : "Skumringspokalen";
        cup->currency = "CHIPS";
        cup->maxFund = 6000 + i;
        cup->maxPlayers = 6;
        specs.addSpec(cup);
    }
    game.enter("tournamentsZAZImage", "subButtonSNG");
    game.look("eight cups");
    const auto page = [&] {
        int count = 0;
        for (int i = 0; i < 8; ++i)
            count += game.postcard(i).visible();
        return std::to_string(game.postcard(0).spec()->id) + " and " + std::to_string(count - 1);
    };
    EXPECT_EQ(page(), "321 and 7");
    for (const auto& [arrow, shown] :
        {std::pair("Right", "905 and 0"), std::pair("Right", "321 and 7"), std::pair("Left", "905 and 0")}) {
        game.tap(game.cups().getControl(std::string("tournamentIconScrollButton") + arrow));
        EXPECT_EQ(page(), shown);
        EXPECT_TRUE(game.postcard(0).fullVisible()) << "the first one of the page is chosen";
    }
    auto& name = dynamic_cast<kit::FieldTextRenderer&>(game.postcard(0).getLocLabel("titleFull")->textRenderer()).field();
    EXPECT_EQ(name.text(), "Skumringspokalen");
    EXPECT_LT(name.textHeight(), 1.5 * name.lineHeight()) << "a word in two pieces";
    game.tap(game.cups().getControl("sizeButton"));
    EXPECT_EQ(page(), "321 and 7") << "other tournaments begin on their first page";

    // A new level opens its cups at once.
    auto& player = game.get<model::ZAZSlotsPlayerModel>();
    const auto* join = game.cups().getButton("buyInButton");
    player.setXp(1000);
    game.tap(game.postcard(2).getControl("touchQuad"));
    EXPECT_FALSE(join->isEnabled());
    player.setXp(200'000);
    EXPECT_TRUE(join->isEnabled());
    EXPECT_FALSE(game.postcard(2).getControl("lockedFull")->visible());
}

TEST(PokerLobby, HasNewsAndGiftsOnTheQuay)
{
    Inn game;
    auto& popups = game.get<view::PopupManager>();
    auto* quay = game.front().getControl<view::PokerHUD>("pokerHud");
    game.tap(quay->getControl("newsButton"));
    game.seconds(1);
    game.look("news");
    auto* news = popups.find("MOTDDialogView");
    ASSERT_TRUE(news);
    popups.clearAllPopups(true);
    game.seconds(0.5);
    game.tap(game.front().getControl("storeZAZImage"));
    game.seconds(2);
    game.look("bar");
    EXPECT_TRUE(popups.isModalShown());
    popups.clearAllPopups(true);
    game.seconds(0.5);
    game.tap(quay->getControl("giftButton"));
    game.seconds(2);
    game.look("gifts");
    popups.clearAllPopups(true);
    game.seconds(0.5);
    auto* strip = game.front().getControl<view::PlayerProfileDisplayView>("pokerProfileDisplay");
    game.tap(strip->getControl("profilePic"));
    game.seconds(2);
    game.look("profile");
    EXPECT_EQ(game.asked("common/playerProfile"), 1);
}

// A player in a tournament who restarts the game is led back to it.
TEST(PokerLobby, LeadsBackToTheChairOfATournament)
{
    Inn game;
    game.ask("poker/sit", {{"specId", "321"}});
    game.ask("poker/fund", {{"amount", "1"}});
    game.signal("LoadPlayerSignal").dispatch();
    game.seconds(2);
    game.enter("tournamentsZAZImage", "subButtonSNG");
    game.look("rejoin");
    auto* question = game.get<view::PopupManager>().getPopupByClass<view::MessagePopupDialogView>();
    ASSERT_TRUE(question);
    game.tap(question->getControl("okButton"));
    game.seconds(1);
    EXPECT_EQ(game.ways, std::vector<std::string>{"poker_tournament sit 321 there"});
}

// From the lobby to a seat and back, and into a tournament.
TEST(PokerLobby, LeadsToTheTableAndBack)
{
    Inn game;
    game.ask("poker/buyDrink", {{"drinkId", "507"}, {"currencyType", "CHIPS"}});
    game.signal("LoadPlayerSignal").dispatch();
    game.seconds(2);
    const auto* purses = game.front().getControl<view::PlayerProfileDisplayView>("pokerProfileDisplay");
    EXPECT_FALSE(purses->getControl("emptyGlass0")->visible()) << "the player sees what was bought";
    const double before = game.get<model::ZAZSlotsPlayerModel>().chips;
    game.enter("selectTableZAZImage", "subButtonNoLimit");
    int chair = -1;
    while (!game.table().getButtonFromGroup("sitButton", ++chair)->visible()
        || !game.table().getControlFromGroup("profilePics", chair)->visible()) { }
    game.tap(game.table().getControlFromGroup("sitButton", chair));
    game.seconds(1);
    auto* buyIn = game.get<view::PopupManager>().find("BuyInDialogView");
    ASSERT_TRUE(buyIn);
    game.look("buy-in");
    const auto* strip = buyIn->getControl<view::PlayerProfileDisplayView>("pokerProfileDisplay");
    EXPECT_FALSE(strip->getControl("buyDrinksButton")->visible()) << "the shop would wait for the dialog's end";
    EXPECT_FALSE(strip->getControl("emptyGlass0")->visible()) << "the player's drink stands there";
    EXPECT_TRUE(strip->getControl("emptyGlass1")->visible());
    game.tap(buyIn->getControl("autoBuyInButton"));
    game.seconds(1);
    EXPECT_FALSE(game.get<view::PopupManager>().isPopupShown<view::MessagePopupDialogView>()) << "the player needn't sit yet";
    game.tap(buyIn->getControl("confirmButton"));
    game.seconds(8);
    game.look("at the table");
    EXPECT_EQ(game.state(), MasterControlProgram::STATE_POKER_GAME);
    EXPECT_EQ(game.asked("poker/sit"), 1);
    EXPECT_GT(game.get<model::ZAZSlotsPlayerModel>().seatNumber(), 0);
    game.get<model::IMasterControlProgram>().executeAction(MasterControlProgram::ACTION_BACK);
    game.seconds(6);
    game.look("back");
    ASSERT_EQ(game.state(), MasterControlProgram::STATE_POKER_LOBBY);
    ASSERT_TRUE(game.lobby() && game.front().visible());
    EXPECT_EQ(game.get<model::ZAZSlotsPlayerModel>().chips, before);

    game.enter("tournamentsZAZImage", "subButtonSNG");
    game.tap(game.cups().getControl("buyInButton"));
    game.seconds(5);
    game.look("in a cup");
    EXPECT_EQ(game.state(), MasterControlProgram::STATE_POKER_TOURNAMENT);
    auto& player = game.get<model::ZAZSlotsPlayerModel>();
    EXPECT_EQ(player.sngEntryTokens(), 0);

    // The line breaks. The chips on the table that the player has left don't count at the next one.
    game.casino().guest(player.playerId)->chips = 200;
    game.signal("ReloadClientSignal").dispatch();
    game.seconds(5);
    ASSERT_TRUE(game.lobby());
    game.enter("selectTableZAZImage", "subButtonNoLimit");
    game.tap(game.table().getControlFromGroup("sitButton", chair));
    game.seconds(1);
    buyIn = game.get<view::PopupManager>().find("BuyInDialogView");
    ASSERT_TRUE(buyIn);
    EXPECT_EQ(buyIn->getControl<kit::Slider>("curFundSlider")->value(), 200);
}

// A player whom the table refuses returns to the lobby with a message.
TEST(PokerLobby, LeadsBackFromAClosedDoor)
{
    Inn game;
    for (const bool isCup : {true, false}) {
        game.enter(isCup ? "tournamentsZAZImage" : "selectTableZAZImage", isCup ? "subButtonSNG" : "subButtonNoLimit");
        game.casino().plan().mishap(
            {.path = isCup ? "poker/sit" : "poker/join", .kind = house::Mishap::Fail, .message = "The door is closed"});
        game.tap(isCup ? game.cups().getControl("buyInButton") : game.table().getControl("joinButton"));
        game.seconds(5);
        game.look(isCup ? "closed cup" : "closed table");
        auto* notice = game.get<view::PopupManager>().getPopupByClass<view::MessagePopupDialogView>();
        ASSERT_TRUE(notice);
        game.tap(notice->getControl("okButton"));
        game.seconds(6);
        ASSERT_EQ(game.state(), MasterControlProgram::STATE_POKER_LOBBY);
        ASSERT_TRUE(game.lobby() && game.front().visible());
    }
}

// Two panels show the same chat. Players' lines and actions at the table can be shown separately.
TEST(PokerChat, ShowsWhatIsSaidAndDone)
{
    using dataModel::ExtendedChatData;
    Inn game;
    auto& chat = game.get<model::ExtendedChatModel>();
    auto& layer = game.get<view::ViewLayerManager>().layer(view::Layer::GAME);
    const auto mini = make<view::PokerMiniChatView>();
    const auto full = make<view::PokerFullChatView>();
    layer.addChild(mini);
    layer.addChild(full);
    game.seconds(1);
    EXPECT_FALSE(full->visible());
    mini->setY(400);
    chat.addChatMessage("Evening! Mind the cat.", "902", "Freya", "");
    for (int hand = 1; hand <= 40; ++hand)
        chat.addGameMessage(ExtendedChatData::pokerActionRoundStarts(hand));
    chat.addGameMessage(ExtendedChatData::pokerActionFlop({"ks", "8d", "3c"}));
    game.seconds(2);
    game.look("mini chat");
    full->setVisibility(true);
    game.seconds(2);
    game.look("chat");
    auto* list = full->chatList();
    EXPECT_EQ(list->dataProvider()->length(), 42);
    EXPECT_TRUE(game.get<model::PlayerModel>().enteringChatText) << "keys are letters now";
    EXPECT_GT(list->verticalScrollPosition(), 0) << "the newest line is at the end";
    EXPECT_EQ(list->verticalScrollPosition(), list->maxVerticalScrollPosition());
    for (const auto& [filter, lines] : {std::pair("Talk", 1), std::pair("Game", 41), std::pair("All", 42)}) {
        game.tap(full->getControl("chatFilterButton"));
        EXPECT_EQ(full->getButton("chatFilterButton")->plainText(), filter);
        EXPECT_EQ(list->dataProvider()->length(), lines);
        EXPECT_EQ(mini->chatList()->dataProvider()->length(), lines);
    }

    auto* input = full->getTextInput("chatInput");
    input->setText("Ahoy");
    game.tap(full->getControl("sendChatButton"));
    EXPECT_EQ(input->text(), "");
    game.tap(full->getControl("quickChat1"));
    EXPECT_TRUE(game.get<model::PlayerModel>().enteringChatText) << "one can go on writing";
    game.tap(full->getControl("quickChat2")); // too fast: the player is told so
    EXPECT_EQ(list->dataProvider()->length(), 43);
    input->setText("Slowly now");
    game.tap(full->getControl("sendChatButton"));
    EXPECT_EQ(input->text(), "Slowly now") << "it waits until the player may speak again";
    game.get<model::IMutedPlayers>().mute("902", "Freya");
    EXPECT_EQ(list->dataProvider()->length(), 42) << "what Freya has said goes, too";
    game.tap(full->getControl("chatFilterButton"));
    const auto next = make<view::PokerFullChatView>();
    layer.addChild(next);
    game.seconds(1);
    EXPECT_EQ(next->getButton("chatFilterButton")->plainText(), "Talk") << "the choice holds at the next table, too";
    full->setVisibility(false);
    game.seconds(0.2);
    EXPECT_FALSE(game.get<model::PlayerModel>().enteringChatText);
    game.get<model::LoginModel>().expect("another player");
    EXPECT_EQ(chat.chatView(), model::ExtendedChatModel::CHAT_VIEW_ALL) << "it was the choice of the former player";
}

TEST(PokerShare, TellsFriendsOfACup)
{
    Inn game;
    game.get<view::PopupManager>().open("PokerShareDialogView");
    game.seconds(1);
    auto* dialog = game.get<view::PopupManager>().find("PokerShareDialogView");
    ASSERT_TRUE(dialog);
    dialog->getTextInput("messageTextInput")->setText(" What a night! ");
    game.look("share");
    std::string told;
    Scope scope;
    game.get<signals::PublishFeedSignal>().add(scope.bind([&](const dataModel::PublishFeedData& feed) { told = feed.message; }));
    game.tap(dialog->getControl("shareOnFacebook"));
    game.seconds(1);
    EXPECT_EQ(told, "What a night!");
    EXPECT_FALSE(game.get<view::PopupManager>().find("PokerShareDialogView"));
}
