#include "collections/Collected.h"
#include "collections/CollectibleButton.h"
#include "core/ProcessManager.h"
#include "data/Json.h"
#include "doors/Collections.h"
#include "kit/ListSource.h"
#include "kit/SlicedImage.h"
#include "machines/SlotMachineSpec.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "popups/BaseHelpView.h"
#include "records/PlayerEvents.h"
#include "records/SharedSpecs.h"
#include "server/DelayedEventsModel.h"
#include "server/GameSpecs.h"
#include "server/ServiceHub.h"
#include "sounds/SoundManager.h"
#include "store/Shop.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZImage.h"
#include "ui/controls/ZAZList.h"

namespace {

using dataModel::event::playerEvents::ObtainedCollectible;
using dataModel::event::playerEvents::ObtainedCollection;
using dataModel::spec::CollectibleSpec;
using dataModel::spec::CompleteCollectionSpec;

struct Album : Shop {
    view::BaseView* open(const char* dialog, int32_t id = -1)
    {
        get<view::PopupManager>().open<view::MakeCollectionsView>(dialog, {.queueable = false}, id);
        auto* view = waitForDialog(dialog);
        seconds(1.5);
        return view;
    }
    void give(int first, int last)
    {
        for (int id = first; id <= last; ++id) {
            guest().add("CollectibleSpec", id);
            player().inventory.addSpec("CollectibleSpec", id);
        }
    }
    view::LobbyMapSlotsView* coast() // its help has been read
    {
        auto* map = find<view::LobbyMapSlotsView>();
        for (int i = map ? map->numChildren() : 0; i-- > 0;) {
            if (auto* help = dynamic_cast<view::BaseHelpView*>(map->childAt(i)))
                tap(help->getButton("exitButton"));
        }
        return map;
    }
    bool has(int id) { return player().inventory.has<CollectibleSpec>(id); }
    template <class Event> void reelsBring(int32_t id)
    {
        const auto event = make<Event>();
        event->sender = player().identity();
        const auto spec = make<dataModel::spec::SpecReference>();
        spec->specId = id;
        event->specId = spec;
        get<model::DelayedEventsModel>().addDelayedEvent(event);
        get<model::DelayedEventsModel>().processDelayedEvents(dataModel::event::FLAG_ONREELSSTOP);
    }
};

}

// Buying the last piece completes the collection and pays its reward. After a restart of the collection, completing it again pays
// less.
TEST(Album, BuysFinishesAndBeginsAnew)
{
    Album game;
    game.give(410102, 410112);
    auto* album = game.open("CollectionMainDialogView");
    ASSERT_TRUE(album);
    game.keepPicture("album-1-all");
    auto* shelf = album->getControl<ui::controls::ZAZList>("collectionsList");
    ASSERT_TRUE(shelf->rowFor(0));
    for (const int way : {-1, 1}) {
        game.hand.turnWheel(shelf->toStage({50, 50}), {0, double(way)});
        game.seconds(1);
        EXPECT_EQ(album->getButton("rightPageButton")->isEnabled(), way > 0) << "the buttons know that the wheel turns pages";
    }
    game.hand.tap(shelf->rowFor(0));
    auto* dialog = game.waitForDialog("CollectionDialogView");
    ASSERT_TRUE(dialog);
    game.seconds(2);
    game.keepPicture("album-2-one missing");

    const double before = game.chipsAtHouse(), price = 1500, reward = 25'000, again = 10'000;
    game.tap(dialog->getButton("buyButton"));
    EXPECT_EQ(game.chips(), before - price) << "at once";
    EXPECT_TRUE(game.has(410101));
    game.seconds(1);
    game.keepPicture("album-3-bought");
    auto* complete = game.waitForDialog("CollectionCompleteDialogView");
    ASSERT_TRUE(complete);
    game.seconds(1.5);
    game.keepPicture("album-4-complete");
    EXPECT_EQ(complete->getLocLabelFromGroup("rewardAmount", 0)->text(), "25K");
    const auto* daily = complete->getLocLabelFromGroup("dailyRewardAmount", 0, true);
    EXPECT_TRUE(daily && daily->text() == "1K") << "and from now on every day";
    EXPECT_EQ(game.chipsAtHouse(), before - price + reward);
    const auto* music = game.get<sounds::SoundManager>().getTrackBySoundId("sounds/Map/Lobby_Music.mp3");
    ASSERT_TRUE(music);
    EXPECT_EQ(music->volume(), 0) << "the dialog has music of its own";
    game.tap(complete->getButton("okButton"));
    game.seconds(1.2);
    EXPECT_GT(music->volume(), 0);
    ASSERT_EQ(game.dialog("CollectionDialogView"), dialog) << "the next harbour waits";
    EXPECT_TRUE(dialog->getContextValue("needsReset").truth());
    game.keepPicture("album-5-full");
    const auto frame = [dialog] {
        const auto* place = dialog->getFromGroup<ui::controls::CollectibleButton>("collectibleButton", 0);
        const auto& skin = *place->getButton("iconButton")->skin(kit::ButtonSkin::Default);
        return dynamic_cast<const kit::Scale9Image&>(skin).textures()->whole();
    };
    const auto golden = frame();

    const Point place = Hand::pixel(*dialog->getButton("restartButton"));
    for (const double pause : {0., 0., 1.}) { // the button to buy a piece comes to the same place
        game.seconds(pause);
        game.hand.tap(place);
    }
    game.seconds(1);
    game.keepPicture("album-6-anew");
    EXPECT_FALSE(game.has(410101));
    EXPECT_EQ(game.guest().count("CollectibleSpec", 410105), 0);
    EXPECT_EQ(game.guest().count("CompleteCollectionSpec", 4101), 1);

    game.give(410102, 410112);
    const double then = game.chipsAtHouse();
    game.tap(dialog->getButton("buyButton"));
    EXPECT_EQ(frame(), golden) << "it is there again";
    complete = game.waitForDialog("CollectionCompleteDialogView");
    ASSERT_TRUE(complete);
    game.seconds(1);
    EXPECT_EQ(complete->getLocLabelFromGroup("rewardAmount", 0)->text(), "10K");
    EXPECT_EQ(game.chipsAtHouse(), then - price + again);
    EXPECT_EQ(game.player().inventory.count<CompleteCollectionSpec>(4101), 2);
}

// A collection that becomes complete in the moment when the player opens it is celebrated when it has been closed.
TEST(Album, MissesNoCompletionWhileItOpens)
{
    Album game;
    game.closeTour();
    game.get<view::PopupManager>().open<view::MakeCollectionsView>("CollectionDialogView", {.queueable = false}, 4101);
    game.reelsBring<ObtainedCollection>(4101);
    game.seconds(5);
    game.tap(game.dialog("CollectionDialogView")->getButton("closeButton"));
    EXPECT_TRUE(game.waitForDialog("CollectionCompleteDialogView"));
}

// The reels may still turn when the player opens the album.
TEST(Album, SellsNothingThatWasJustFound)
{
    Album game;
    auto* dialog = game.open("CollectionDialogView", 4101);
    ASSERT_TRUE(dialog);
    EXPECT_TRUE(dialog->getButton("buyButton")->isEnabled());
    game.reelsBring<ObtainedCollectible>(410101);
    EXPECT_FALSE(dialog->getButton("buyButton")->isEnabled());
}

// The celebration comes a moment after the last piece. Whoever has gone on by then isn't held up.
TEST(Album, CelebratesNothingAfterItWasClosed)
{
    Album game;
    game.give(410102, 410112);
    auto* dialog = game.open("CollectionDialogView", 4101);
    ASSERT_TRUE(dialog);
    game.tap(dialog->getButton("buyButton"));
    game.seconds(1);
    game.tap(dialog->getButton("closeButton"));
    game.seconds(4);
    EXPECT_FALSE(game.dialog("CollectionCompleteDialogView"));
    EXPECT_FALSE(game.dialog("CollectionDialogView"));
    EXPECT_EQ(game.player().inventory.count<CompleteCollectionSpec>(4101), 1);
    EXPECT_EQ(game.chips(), game.chipsAtHouse()) << "with the prize";

    dialog = game.open("CollectionDialogView", 4102);
    game.guest().chips += 25'000; // by a spin, whose answer leaves them out
    game.reelsBring<ObtainedCollection>(4102);
    game.seconds(1);
    game.tap(dialog->getButton("closeButton"));
    game.seconds(4);
    EXPECT_EQ(game.chips(), game.chipsAtHouse()) << "with this one, too";
}

// If the answer is lost, the piece is paid only once; a refused purchase is paid back.
TEST(Album, PaysForEachPieceOnce)
{
    Album game;
    auto* dialog = game.open("CollectionDialogView", 4102);
    ASSERT_TRUE(dialog);
    const double before = game.chipsAtHouse();
    game.casino().plan().read(json::read(R"({"mishaps": [{"path": "common/buycollectibles", "kind": "HangUp"}]})"));
    game.tap(dialog->getButton("buyButton"));
    game.seconds(8);
    EXPECT_EQ(game.chipsAtHouse(), before - 5000);
    EXPECT_EQ(game.guest().count("CollectibleSpec", 410201), 1);

    auto* second = dialog->getFromGroup<ui::controls::CollectibleButton>("collectibleButton", 1);
    game.hand.tap(second);
    game.seconds(0.5);
    game.keepPicture("album-7-another");
    game.casino().plan().read(
        json::read(R"({"mishaps": [{"path": "common/buycollectibles", "kind": "Fail", "message": "Sold out"}]})"));
    game.tap(dialog->getButton("buyButton"));
    EXPECT_TRUE(game.has(410202));
    game.seconds(4);
    EXPECT_FALSE(game.has(410202));
    EXPECT_EQ(game.chips(), game.chipsAtHouse());

    for (int id : {410203, 410204})
        game.guest().add("CollectibleSpec", id);
    const int torches = game.guest().count("MapTicketSpec", 1);
    game.tap(dialog->getButton("buyButton"));
    game.seconds(8);
    EXPECT_EQ(game.player().inventory.count("MapTicketSpec", 1), torches + 1) << "the fourth piece brings a torch";
    game.takeReported();
    game.takeFaults();
}

// Pieces for chips come first, then by price and number. If one of them isn't for sale, all are sorted by number.
TEST(Album, ListsPiecesByTheirPrice)
{
    Album game;
    auto& specs = game.get<model::GameSpecs>();
    auto& collected = game.get<model::Collected>();
    auto order = [&](int set, std::initializer_list<std::pair<const char*, double>> prices) {
        auto all = make<CompleteCollectionSpec>();
        all->id = set;
        int id = set * 100;
        for (const auto& [currency, price] : prices) {
            auto piece = make<CollectibleSpec>();
            piece->id = ++id;
            piece->preferredCurrency = currency;
            if (price > 0)
                piece->purchaseOptions[currency] = price;
            specs.addSpec(piece);
            all->collection.push_back(id);
        }
        specs.addSpec(all);
        std::string text;
        for (const auto& piece : collected.getCollectiblesForCollectionSet(all->id))
            text += std::to_string(piece->id % 100);
        return text;
    };
    EXPECT_EQ(order(71, {{"ZOL_TS", 5}, {"CHIPS", 900}, {"CHIPS", 300}, {"ZOL_TS", 2}, {"CHIPS", 300}}), "35241");
    EXPECT_EQ(order(72, {{"CHIPS", 900}, {"", 0}, {"CHIPS", 300}}), "123");
    EXPECT_EQ(order(73, {{"BINGO_BEANS", 7}, {"CHIPS", 0}, {"CHIPS", 4}}), "321");
}

// Lists show the collection of a new machine a day ahead, unless they ask for a certain time.
TEST(Album, WaitsForNewMachines)
{
    Album game;
    auto& specs = game.get<model::GameSpecs>();
    constexpr int32_t id = 74;
    constexpr double hour = 3'600'000;
    const double now = game.get<processes::ProcessManager>().serverNow().milliseconds, opening = now + 20 * hour;
    auto machine = make<dataModel::spec::SlotMachineSpec>();
    machine->id = 7401;
    machine->collectionSpecId = id;
    machine->releaseDate = Date{opening};
    auto set = make<CompleteCollectionSpec>();
    set->id = id;
    specs.addSpec(machine);
    specs.addSpec(set);
    auto isListed = [&](double at) {
        const auto all = game.get<model::Collected>().getCompleteCollectionSpecs(false, at);
        return std::ranges::count(all, id, [](const auto& each) { return each->id; }) == 1;
    };
    EXPECT_TRUE(isListed(-1));
    EXPECT_FALSE(isListed(now));
    EXPECT_TRUE(isListed(opening));
}

// File names of pictures can contain properties of the piece.
TEST(Album, FindsThePicturesOfPieces)
{
    const std::pair<const char*, const char*> files[] = {{"Lens.webp", "Lens.webp"}, {"{name}.webp", "BrassLantern.webp"},
        {"{theme}/{name_2}.webp", "BrassLantern/BrassLantern.webp"}, {"{no name}/{}/{name", "{no name}/{}/{name"}};
    for (const auto& [written, file] : files) {
        auto piece = make<CollectibleSpec>();
        piece->name = util::i18n::Translation("Brass Lantern");
        piece->image = written;
        EXPECT_EQ(piece->imageUrl(), std::string("images2/Collections/") + file);
    }
}

TEST(Album, ShowsEachKindOfReward)
{
    Album game;
    game.get<model::IGameSpecs>().addSpec(game.get<service::ServiceHub>().serializer.fromObject<dataModel::spec::RewardSetSpec>(
        json::read(R"({"id": 4101, "rewards": [{"_type": "com.vuviruzuvoruz.rnx.drinks.DrinkReward", "quantity": 2},
            {"_type": "com.vuviruzuvoruz.slots.rewards.GrantBingoBeanReward", "amount": 30}]})")));
    game.open("CollectionDialogView", 4101);
    game.get<view::PopupManager>().open<view::MakeCollectionView>("CollectionCompleteDialogView", {.queueable = false}, 4101, "");
    game.waitForDialog("CollectionCompleteDialogView");
    game.seconds(1);
    game.keepPicture("album-8-rewards");
    for (const char* name : {"CollectionDialogView", "CollectionCompleteDialogView"}) {
        const auto* dialog = game.waitForDialog(name);
        ASSERT_TRUE(dialog);
        for (int i = 0; const char* picture : {"Gifts/Drink_Token", "Gifts/BingoBean"}) {
            const auto* icon = dynamic_cast<ui::controls::ZAZImage*>(dialog->getControlFromGroup("rewardIcon", i++));
            ASSERT_TRUE(icon);
            EXPECT_EQ(icon->texture(), dialog->layout().getTexture(picture)) << name << ": " << picture;
        }
    }
}

// Completing a machine's collection earns a crest, which flies into the drawer at the edge of the map.
TEST(Tray, CollectsTheCrestsOfTheCoast)
{
    Album game;
    game.give(410101, 410112);
    game.give(4202, 4203);
    auto* map = game.coast();
    ASSERT_TRUE(map);
    game.seconds(1);
    game.keepPicture("tray-1-shut");
    auto* tray = map->getControl<view::BaseView>("collectionTray");
    game.hand.tap(tray->getControl("thumbTab"));
    game.seconds(1);
    game.keepPicture("tray-1b-open");
    game.hand.tap(tray->getControl("thumbTab"));
    game.seconds(1);
    EXPECT_LT(tray->getControl("totalDialog")->x(), -400);
    game.get<service::ICollectionsAwardService>().collectibleOnCollection(4101);
    ASSERT_TRUE(game.waitFor([&] { return tray->getControl("totalDialog")->x() > -1; }, 20));
    game.seconds(0.9);
    game.keepPicture("tray-2-flies");
    EXPECT_EQ(tray->getContextValue("count"), Value("2 / 5"));
    game.get<view::PopupManager>().open(
        "LeaderBoardDialogView", {.modal = false}); // meanwhile the player looks at something else
    auto* board = game.waitForDialog("LeaderBoardDialogView");
    auto* album = game.open("CollectionDialogView", 4100);
    game.seconds(2);
    EXPECT_EQ(tray->getContextValue("count"), Value("3 / 5"));
    auto& popups = game.get<view::ViewLayerManager>().layer(view::Layer::POPUP);
    for (auto* dialog : {album, board}) {
        ASSERT_EQ(popups.childAt(popups.numChildren() - 1), dialog) << "the help doesn't cover it";
        game.tap(dialog->getButton("closeButton"));
        game.seconds(1);
    }
    game.keepPicture("tray-3-explained");

    auto* help = dynamic_cast<view::BaseHelpView*>(popups.childAt(popups.numChildren() - 1));
    ASSERT_TRUE(help);
    game.tap(help->getButton("exitButton"));
    game.seconds(1.5);
    EXPECT_LT(tray->getControl("totalDialog")->x(), -400) << "it goes by itself";
    ASSERT_TRUE(game.open("CollectionDialogView", 4100));
    game.keepPicture("tray-4-all");
}

TEST(Tray, TakesItsHelpAlong)
{
    Album game;
    game.give(410101, 410112);
    auto* map = game.coast();
    ASSERT_TRUE(map);
    game.get<service::ICollectionsAwardService>().collectibleOnCollection(4101);
    auto& popups = game.get<view::ViewLayerManager>().layer(view::Layer::POPUP);
    const auto help = [&] { return dynamic_cast<view::BaseHelpView*>(popups.childAt(popups.numChildren() - 1)); };
    ASSERT_TRUE(game.waitFor([&] { return help() && help()->isLoaded(); }, 20));
    map->removeFromParent(true); // the player goes on to the new harbour
    EXPECT_FALSE(help());
    EXPECT_FALSE(game.player().showingTutorial);
}
