#include "celebrations/JackpotDialogView.h"
#include "display/text/Fonts.h"
#include "records/PublishFeedData.h"
#include "reels/DrumReel.h"
#include "slots/AtMachine.h"
#include "slots/AutoSpinSelectorView.h"
#include "slots/SlotsPaytableView.h"
#include "slots/SlotsTemplatePaytableView.h"
#include "ui/controls/ZAZImage.h"
#include "ui/controls/ZAZList.h"

namespace {

struct Around : AtMachine {
    template <class V> Ref<V> open(Ref<V> dialog)
    {
        dialog->removeFromStageSignal.add(scope.bind([this] { ++closed; }));
        popups->addPopup(dialog, {.modal = false});
        seconds(1);
        return dialog;
    }
    int closed = 0;
};

Value numbers(std::initializer_list<double> list)
{
    Value numbers = Value::list();
    for (double number : list)
        numbers.add(number);
    return numbers;
}

}

TEST(AutoSpins, AreOfferedByLevel)
{
    Around game;
    std::vector<int> started;
    game.get<signals::StartAutoSpinSignal>("StartAutoSpinSignal").add(game.scope.bind([&](int spins) {
        started.push_back(spins);
    }));
    auto button = make<display::Quad>(80, 40);
    button->setX(700);
    button->setY(600);
    game.stage().addChild(button);
    for (bool isAbove : {true, false}) {
        started.clear();
        auto picker = make<view::AutoSpinSelectorView>(isAbove ? button.get() : nullptr);
        game.get<view::ViewLayerManager>().layerAddChild(view::Layer::GAME, picker);
        game.seconds(1);
        game.keepPicture(isAbove ? "auto spins" : "auto spins, phone");
        auto* options = picker->getControl<ui::controls::ZAZList>("options");
        if (isAbove) {
            const Rect box = picker->bounds(&game.stage());
            EXPECT_NEAR(box.y + box.height, 600, 1);
            EXPECT_NEAR(box.x + 0.8 * box.width, 700, 1);
        }
        game.tap(options->rowFor(2));
        game.seconds(0.1);
        EXPECT_TRUE(started.empty()) << "25 are for level 7";
        game.tap(options->rowFor(1));
        game.seconds(0.1);
        EXPECT_EQ(started, std::vector<int>{10});
        EXPECT_TRUE(picker->isDisposed());
    }
}

TEST(Jackpot, IsCelebratedAndShared)
{
    const struct {
        const char* button;
        bool hasFriends;
        int posts;
        bool isShared;
    } cases[] = {{"shareOnFacebook", true, 1, true}, {"dismissButton", true, 1, false}, {"continueButton", false, 0, false}};
    Around game;
    std::vector<Ref<const dataModel::PublishFeedData>> posts;
    game.get<signals::PublishFeedSignal>().add(
        game.scope.bind([&](const dataModel::PublishFeedData& feed) { posts.push_back(&feed); }));
    for (const auto& each : cases) {
        SCOPED_TRACE(each.button);
        posts.clear();
        game.closed = 0;
        game.get<model::LoginModel>().setSn(each.hasFriends ? model::LoginModel::SN_FACEBOOK : model::LoginModel::SN_GUEST);
        auto dialog = game.open(make<view::JackpotDialogView>(1284500.7, "HarbourLights", "signed"));
        game.seconds(4); // the amount counts up
        game.keepPicture(each.hasFriends ? "jackpot" : "jackpot, guest");
        EXPECT_EQ(dialog->getLabel("jackpotAmount")->text(), "1,284,501");
        if (each.hasFriends)
            dialog->getTextInput("messageTextInput")->setText("Mine!");
        game.tap(dialog->getControl(each.button));
        game.seconds(0.9);
        EXPECT_EQ(game.closed, 0) << "the last note sounds";
        game.seconds(0.2);
        EXPECT_EQ(game.closed, 1);
        ASSERT_EQ(posts.size(), size_t(each.posts));
        if (posts.empty())
            continue;
        EXPECT_EQ(posts[0]->feedSpecId, 198);
        EXPECT_EQ(posts[0]->appData, 1284500);
        EXPECT_EQ(posts[0]->explicitlyShared, each.isShared);
        EXPECT_EQ(posts[0]->message, each.isShared ? "Mine!" : "");
        EXPECT_EQ(posts[0]->customData,
            json::read(R"({"amount": "1,284,501", "machinename": "HarbourLights", "signeddata": "signed"})"));
    }

    auto dialog = game.open(make<view::JackpotDialogView>(1284500.7, "HarbourLights"));
    game.seconds(1);
    game.tap(dialog->getControl("continueButton"));
    EXPECT_EQ(dialog->getLabel("jackpotAmount")->text(), "1,284,501") << "it no longer counts";
}

TEST(Paytable, TellsLayoutsWhatSymbolsPay)
{
    Around game;
    const auto machine = game.machine("HarbourLights", json::read(R"({
        "symbols": [{"id": 1, "name": "Wild", "lineMultiplier": 2}, {"id": 2, "name": "BAR1"}, {"id": 3, "name": "BAR2"}],
        "progressiveContributionRatio": 0.01, "progressiveMinimumBet": 10.5,
        "paytable": [
            {"when": {"_type": "LineMatch", "symbols": ["Wild"], "counts": [3, 4, 5]}, "pay": [10, 20, 50]},
            {"when": {"_type": "LineMatch", "symbols": ["BAR1", "BAR2"], "counts": [3]}, "pay": [7]},
            {"when": {"_type": "LineMatch", "symbols": ["BAR1", "BAR2"], "counts": [3], "anyOf": true}, "pay": [3]},
            {"when": {"_type": "LineMatch", "symbols": ["BAR1"], "counts": [4, 5]}, "payouts": [{"_type": "MoneyPayout", "amount": 9},
                {"_type": "MultiPayout", "payouts": [{"_type": "MoneyPayout", "amount": 90}, {"_type": "ProgressiveJackpotPayout"}]}]},
            {"when": {"_type": "ScatterMatch", "symbols": ["BAR2"], "counts": [3]}, "payouts": [{"_type": "FreeSpinPayout", "spins": 8}]}]})"));
    auto view = make<view::SlotsTemplatePaytableView>(*machine);
    auto paysOf = [&](const std::string& symbol) {
        Value pays = Value::list();
        for (int i = 0; !view->getContextValue(symbol + "_payout" + std::to_string(i)).isNone(); ++i)
            pays.add(view->getContextValue(symbol + "_payout" + std::to_string(i)));
        return pays;
    };
    EXPECT_EQ(paysOf("Wild"), numbers({80, 160, 400, 160, 320, 800, 320, 640, 1600}));
    EXPECT_EQ(paysOf("BAR1"), numbers({7, 9, 90}));
    EXPECT_EQ(paysOf("BAR2"), numbers({7}));
    EXPECT_EQ(paysOf("BAR1BAR2"), numbers({3}));
    EXPECT_EQ(view->progressiveSymbol(), "BAR1");
    EXPECT_EQ(view->getContextValue("winningSymbolCount"), "5 x");
    EXPECT_EQ(view->getContextValue("qualifyingBet"), "20") << "one on each line";
}

TEST(Paytable, OfEachMachineHasPages)
{
    for (const std::string theme : {"HarbourLights", "ClockworkGarden", "AuroraExpress", "PearlTheatre", "FogbellRock"}) {
        SCOPED_TRACE(theme);
        Around game;
        const auto machine = game.machine(theme);
        game.load(machine->paytableViewLayout());
        auto reels = game.injector.make<util::DrumReel>();
        auto dialog = game.open(view::makeSlotPaytable(*machine, *reels, game.stage()));
        game.seconds(2);
        ASSERT_TRUE(dialog->isLoaded());
        auto shown = [&] {
            int number = -1;
            for (int i = 0; i < dialog->getControlGroupLength("page"); ++i) {
                if (dialog->getControlFromGroup("page", i)->visible())
                    number = number < 0 ? i : 99;
            }
            return number;
        };
        game.keepPicture((theme + ", pays").c_str());
        EXPECT_EQ(shown(), 0);
        game.tap(dialog->getControl("leftArrowButton"));
        game.seconds(0.2);
        EXPECT_EQ(shown(), dialog->getControlGroupLength("page") - 1);
        game.keepPicture((theme + ", lines").c_str());
        game.tap(dialog->getControl("leftArrowButton"));
        game.seconds(0.2);
        game.keepPicture((theme + ", specials").c_str());
        game.tap(dialog->getControl("rightArrowButton"));
        game.tap(dialog->getControl("rightArrowButton"));
        EXPECT_EQ(shown(), 0);
        game.tap(dialog->getControl("exitButton"));
        game.seconds(0.1);
        EXPECT_EQ(game.closed, 1);
    }
}

// The default dialog, for machines without pages of their own.
TEST(Paytable, CoversTheReels)
{
    Around game;
    const auto machine
        = game.machine("HarbourLights", json::read(R"({"paytableViewLayout": "", "progressiveContributionRatio": 0.01})"));
    game.load("slots/HarbourLights/harbourLightsPaytableLayout.json");
    auto machineView = game.injector.make<view::BaseView>("slots/HarbourLights/harbourLightsPaytableLayout.json");
    game.get<view::ViewLayerManager>().layerAddChild(view::Layer::GAME, machineView);
    game.seconds(1);
    auto clip = make<display::Container>();
    auto reels = game.injector.make<util::DrumReel>();
    reels->initialize({*machineView, {clip.get()}, 400});
    reels->setSpec(*machine);
    auto area = make<display::Quad>(700, 420);
    area->setX(180);
    area->setY(70);
    game.stage().addChildAt(area, 0);

    auto dialog = game.open(view::makeSlotPaytable(*machine, *reels, *area));
    game.seconds(2);
    ASSERT_TRUE(dialog->isLoaded());
    EXPECT_TRUE(dialog->getContextValue("hasJackpot").truth()) << "layouts have room for it";
    EXPECT_EQ(dialog->getContextValue("numReels"), 5);
    const Rect box = dialog->getControl("mainContent")->bounds(&game.stage());
    EXPECT_NEAR(box.x, 180, 1);
    EXPECT_NEAR(box.width, 700, 1);
    auto shown = [&] {
        std::string all;
        for (const char* holder : {"bonusSymbolList", "paylineHolder", "gameSymbolHolder", "jackpotHolder"})
            all += dialog->getControl(holder)->visible() ? holder : "";
        return all;
    };
    auto* next = dialog->getButton("rightPageButton");
    const Rect small = next->bounds(&game.stage());
    game.hand.move(
        Point{small.x + small.width / 2, small.y + small.height / 2} * (game.options.screen.width / game.stage().size().width));
    game.keepPicture("common pays, arrow under the pointer");
    const Rect large = next->bounds(&game.stage());
    EXPECT_NEAR(large.width, 1.1 * small.width, 0.1);
    EXPECT_NEAR(large.x + large.width / 2, small.x + small.width / 2, 0.1);
    game.hand.move({5, 5});
    EXPECT_NEAR(next->bounds(&game.stage()).width, small.width, 0.1);

    int pages = 0;
    std::vector<std::string> sections;
    for (bool isLast = false; !isLast && pages < 20; ++pages) {
        game.keepPicture(("common pays " + std::to_string(pages)).c_str());
        if (sections.empty() || sections.back() != shown())
            sections.push_back(shown());
        EXPECT_TRUE(dialog->getButtonFromGroup("piButton", pages)->isSelected());
        isLast = !dialog->getButton("rightPageButton")->isEnabled();
        game.tap(dialog->getControl("rightPageButton"));
        game.seconds(0.5);
    }
    EXPECT_EQ(sections, (std::vector<std::string>{"bonusSymbolList", "paylineHolder", "gameSymbolHolder", "jackpotHolder"}));
    game.tap(dialog->getControlFromGroup("piButton", 0));
    game.seconds(0.2);
    EXPECT_EQ(shown(), "bonusSymbolList");

    game.tap(dialog->getControl("closeButton"));
    area->setWidth(563); // as on a phone of 960 x 640
    area->setHeight(321);
    dialog = game.open(view::makeSlotPaytable(*machine, *reels, *area));
    game.seconds(2);
    EXPECT_FALSE(dialog->getList("paylineList")->canPageForward()) << "all lines fit on one page";
}
