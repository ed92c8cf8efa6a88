#include "celebrations/SlotsTemplatePayoutFrameView.h"
#include "display/Quad.h"
#include "doors/Accounts.h"
#include "doors/Collections.h"
#include "games/MasterControlProgram.h"
#include "map/LobbyMapSlotsView.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "popups/BaseHelpView.h"
#include "records/CollectionSpecs.h"
#include "records/PlayerSettingsData.h"
#include "slots/template/SlotsTemplateView.h"
#include "sounds/SoundManager.h"
#include "support/game/Application.h"
#include "ui/controls/AnimatedDisplayObjectContainer.h"
#include "ui/controls/ZAZButton.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"

namespace {

using view::Layer;

// A player who plays at one harbour after the other.
struct Traveller : Application {
    Traveller(const char* name, device::Screen screen)
        : Application(nullptr, InProcess, {.screen = screen})
        , name(name)
    {
        open();
        seconds(2);
        logIn(*this);
        seconds(3);
        closeHelp();
    }
    view::LobbyMapSlotsView& map() { return *find<view::LobbyMapSlotsView>(); }
    void closeHelp()
    {
        display::Container& all = map();
        for (int i = all.numChildren(); i-- > 0;) {
            if (auto* help = dynamic_cast<view::BaseHelpView*>(all.childAt(i)))
                press(*help, "exitButton");
        }
        seconds(1);
    }
    void press(view::BaseView& view, const char* button) { view.getButton(button)->dispatch(display::EventType::Triggered); }
    void look(const std::string& what)
    {
        keepPicture((std::string(name) + "-" + std::to_string(++pictures) + "-" + what).c_str());
    }

    void sitDown(int harbour)
    {
        dynamic_cast<kit::Button&>(*map().getControlFromGroup("mapButton", harbour)).dispatch(display::EventType::Triggered);
        ASSERT_TRUE(waitFor([this] { return machine(); }, 60));
        ASSERT_TRUE(waitForState("idle"));
    }
    view::SlotsTemplateView* machine() { return find<view::SlotsTemplateView>(); }
    std::string state() { return machine()->getContextValue("CURRENT_STATE").toText(); }
    bool waitForState(const char* name)
    {
        return waitFor([&] { return state() == name; }, 30);
    }
    void finds(int collectible)
    {
        casino().plan().read(Value::map({{"spins", Value::list({Value::map({{"lose", true}, {"collectible", collectible}})})}}));
        press(*machine(), "spinButton");
        ASSERT_TRUE(waitForState("bet_spin")) << state();
        ASSERT_TRUE(waitForState("idle")) << state();
    }
    void goBack()
    {
        get<model::IMasterControlProgram>().executeAction("back");
        ASSERT_TRUE(waitFor([this] { return !machine() && find<view::LobbyMapSlotsView>(); }, 30));
    }
    int marker()
    {
        for (int i = 0; i < map().getControlGroupLength("URHere"); ++i) {
            if (map().getControlFromGroup("URHere", i)->visible())
                return i;
        }
        return -1;
    }
    bool isLit(int castle)
    {
        return map().getFromGroup<display::Container>("castle", castle)->childByName("flame")->alpha() == 1;
    }
    bool isOpen(int harbour) { return dynamic_cast<kit::Button&>(*map().getControlFromGroup("mapButton", harbour)).isEnabled(); }
    size_t count(std::string_view path) { return size_t(std::ranges::count(casino().visits(), path, &house::Visit::path)); }

    const std::string name;
    int pictures = 0;
};

void travel(Traveller& game)
{
    EXPECT_EQ(game.marker(), 0);
    EXPECT_FALSE(game.isOpen(1));
    game.look("map");
    const Point harbour = Hand::pixel(*game.map().getControlFromGroup("mapButton", 0));
    game.hand.drag(harbour, harbour - Point{60, 0}, {.frames = 30});
    game.hand.drag(harbour, harbour - Point{0, 30});
    game.frames(3);
    for (const char* press : {"sounds/UI/Click.mp3", "sounds/Map/enter_4101.mp3"})
        EXPECT_FALSE(game.get<sounds::SoundManager>().getTrackBySoundId(press)) << "the map was moved, not pressed";

    // Three collected pieces light the first checkpoint.
    game.sitDown(0);
    for (int id : {410101, 410105, 410108})
        game.finds(id);
    game.goBack();
    EXPECT_EQ(game.marker(), 1);
    EXPECT_FALSE(game.isLit(1)) << "not before its turn";
    game.look("still dark");
    auto offer = make<display::Quad>(100, 100, 0x336699);
    game.popups().addPopup(offer);
    game.seconds(4);
    EXPECT_FALSE(game.isLit(1)) << "nobody would see it behind the offer";
    offer->removeFromParent(true);
    game.seconds(1.4);
    game.look("the marker walks");
    game.seconds(2);
    EXPECT_TRUE(game.isLit(1));
    EXPECT_FALSE(game.isLit(2));
    game.look("first light");

    // The other pieces complete the collection, which opens the second harbour, as the player has enough torches.
    game.sitDown(0);
    auto& guest = *game.casino().guest(game.player().playerId);
    for (int id = 410101; id <= 410112; ++id) {
        if (id != 410112 && !guest.count("CollectibleSpec", id)) {
            guest.add("CollectibleSpec", id);
            game.player().inventory.addSpec("CollectibleSpec", id);
        }
    }
    game.finds(410112);
    ASSERT_TRUE(game.waitFor([&] { return game.get<view::PopupManager>().find("CollectionCompleteDialogView"); }, 20));
    game.press(*game.get<view::PopupManager>().find("CollectionCompleteDialogView"), "okButton");
    game.seconds(1);
    game.goBack();
    EXPECT_FALSE(game.isOpen(1));
    game.seconds(2.5);
    game.look("torches explained");
    const auto* coast = game.map().getControl("mapMidground");
    const double explained = coast->x();
    game.injector.find<BaseSignal>("ObtainedCollectible")->dispatch(410201); // a late piece from the next machine
    game.seconds(1);
    EXPECT_EQ(coast->x(), explained) << "the help points at a place on the map";
    game.closeHelp();
    ASSERT_TRUE(game.waitFor([&] { return game.isOpen(1); }, 20));
    game.look("second harbour");
    EXPECT_EQ(game.marker(), 4);
    ASSERT_TRUE(game.waitFor([&] { return game.player().inventory.has<dataModel::spec::CollectibleSpec>(4201); }, 10))
        << "its place on the map";
    game.seconds(1);
    EXPECT_GT(game.map().getControl("completeGroup")->alpha(), 0.9);
    game.look("celebrated");
    game.seconds(4);
    game.look("at the second harbour");
    EXPECT_EQ(game.player().inventory.count("MapTicketSpec", 1), 4) << "the machine had one";
    EXPECT_EQ(guest.count("MapTicketSpec", 1), 4);
    game.sitDown(1);
    game.look("second machine");
}

}

TEST(Journey, LeadsToTheSecondHarbour)
{
    Traveller tablet("journey-tablet", {1280, 800, 160});
    travel(tablet);
}

TEST(Journey, IsSeenOnAPhone)
{
    Traveller phone("journey-phone", {1136, 640, 326});
    travel(phone);
}

// The last piece of the first harbour brings the last torch for the second one.
TEST(Journey, GoesOnWithAFoundTorch)
{
    Traveller game("journey-found", {1280, 800, 160});
    auto& guest = *game.casino().guest(game.player().playerId);
    for (int id = 410101; id < 410112; ++id)
        guest.add("CollectibleSpec", id);
    guest.add("MapTicketSpec", 1, -1);
    game.get<service::IPlayerService>().forceUpdatePlayerData();
    game.seconds(8);
    game.closeHelp();
    game.sitDown(0);
    game.finds(410112);
    game.goBack();
    game.seconds(8);
    game.closeHelp();
    auto* found = game.get<view::PopupManager>().find("CollectionCompleteDialogView");
    ASSERT_TRUE(found);
    game.press(*found, "okButton");
    EXPECT_TRUE(game.waitFor([&] { return game.isOpen(1); }, 20)) << game.map().getContextValue("torchCount").toText();
}

// A harbour without enough torches opens when the last one is bought.
TEST(Journey, GoesOnWithABoughtTorch)
{
    Traveller game("journey-torch", {1280, 800, 160});
    auto& guest = *game.casino().guest(game.player().playerId);
    for (int id = 410101; id <= 410112; ++id)
        guest.add("CollectibleSpec", id);
    guest.add("CompleteCollectionSpec", 4101);
    guest.add("MapTicketSpec", 1, -1);
    game.player().sawHelp("collectionTray");
    game.get<service::IPlayerService>().forceUpdatePlayerData();
    game.seconds(2);
    game.closeHelp();
    game.seconds(6);
    EXPECT_EQ(game.marker(), 3);
    EXPECT_FALSE(game.isOpen(1));
    EXPECT_EQ(game.map().getContextValue("torchCount").toText(), "2 / 3");
    game.look("too dark");

    game.hand.tap(game.map().getControlFromGroup("torchHolderGroup", 1));
    game.seconds(1);
    auto* shop = game.get<view::PopupManager>().find("MapTicketPurchaseView");
    ASSERT_TRUE(shop);
    game.look("torch for sale");
    game.press(*shop, "buyButton");
    game.seconds(1.5);
    EXPECT_EQ(game.player().zolts, 30);
    game.look("a new harbour");
    ASSERT_TRUE(game.waitFor([&] { return game.isOpen(1); }, 15));
    game.seconds(3);
    game.look("lit");
    EXPECT_EQ(game.marker(), 4);
    EXPECT_EQ(guest.count("MapTicketSpec", 1), 3);
    EXPECT_EQ(guest.zolts, 30);

    // A player who goes on before the prize of the first harbour has come gets it at the next visit.
    const auto hasPrize = [&] { return game.player().inventory.has<dataModel::spec::CollectibleSpec>(4201); };
    ASSERT_TRUE(game.waitFor(hasPrize, 10));
    guest.add("CollectibleSpec", 4201, -1);
    guest.add("CollectibleSpec", 410201);
    game.get<service::IPlayerService>().forceUpdatePlayerData();
    ASSERT_TRUE(game.waitFor([&] { return !hasPrize(); }, 10));
    game.seconds(5);
    game.sitDown(1);
    game.goBack();
    EXPECT_TRUE(game.waitFor(hasPrize, 15));

    // If the player collects there anew, the next harbour's prize doesn't wait for this one.
    guest.add("CollectibleSpec", 4201, -1);
    guest.add("CollectibleSpec", 410101, -1);
    for (int id = 410202; id <= 410212; ++id)
        guest.add("CollectibleSpec", id);
    game.get<service::IPlayerService>().forceUpdatePlayerData();
    ASSERT_TRUE(game.waitFor([&] { return !hasPrize(); }, 10));
    game.seconds(5);
    game.sitDown(1);
    game.goBack();
    EXPECT_TRUE(game.waitFor([&] { return game.player().inventory.has<dataModel::spec::CollectibleSpec>(4202); }, 15));
}

// The last crest completes the map's own collection.
TEST(Journey, EndsWithACelebration)
{
    Traveller game("journey-end", {1280, 800, 160});
    auto& guest = *game.casino().guest(game.player().playerId);
    for (int harbour = 1; harbour <= 5; ++harbour) {
        for (int piece = 1; piece <= 12; ++piece)
            guest.add("CollectibleSpec", 410'000 + harbour * 100 + piece);
        guest.add("CompleteCollectionSpec", 4100 + harbour);
        if (harbour < 5)
            guest.add("CollectibleSpec", 4200 + harbour);
    }
    guest.add("MapTicketSpec", 1, 50);
    const double before = guest.chips;
    game.player().sawHelp("collectionTray");
    game.get<service::IPlayerService>().forceUpdatePlayerData();
    game.seconds(2);
    game.sitDown(0);
    game.goBack();
    const auto isTrayClosed = [&] { return game.map().collectionTray()->dialogState() == view::ICollectionTray::Closed; };
    auto bought = make<display::Quad>(100, 100, 0x336699); // the player still looks at an album
    game.popups().addPopup(bought);
    ASSERT_TRUE(game.waitFor([&] { return game.player().inventory.has<dataModel::spec::CollectibleSpec>(4205); }, 40));
    game.seconds(1);
    EXPECT_TRUE(isTrayClosed()) << "nobody would see the crest fly there";
    bought->removeFromParent(true);
    EXPECT_TRUE(game.waitFor([&] { return !isTrayClosed(); }, 2));
    const auto dialog = [&] { return game.get<view::PopupManager>().find("CollectionCompleteDialogView"); };
    ASSERT_TRUE(game.waitFor(dialog, 40));
    game.seconds(2);
    game.look("whole coast");
    game.press(*dialog(), "okButton");
    game.seconds(2);
    EXPECT_GT(guest.chips, before);
    EXPECT_EQ(game.player().chips, guest.chips);
}
