#include "doors/Help.h"
#include "app/Features.h"
#include "device/PageView.h"
#include "display/Image.h"
#include "help/BaseHelp2View.h"
#include "help/BrowserView.h"
#include "help/HelpMenuSettings.h"
#include "help/ImageViewerView.h"
#include "help/ShowHelpView.h"
#include "player/PlayerModel.h"
#include "records/IGameSpecs.h"
#include "support/game/Shown.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"

namespace {

struct Dialogs : Shown {
    Dialogs() { features::installHelp(*this); }
    model::PlayerModel& player() { return get<model::PlayerModel>(); }
    template <class V> Ref<V> open(Ref<V> view)
    {
        popups->addPopup(view);
        seconds(1);
        return view;
    }
    Ref<view::BaseView> open(const char* dialog)
    {
        popups->open(dialog);
        seconds(1);
        return popups->find(dialog);
    }
};

Ref<const dataModel::spec::HelpMenuEntry> entry(std::string label, std::string url)
{
    auto entry = make<dataModel::spec::HelpMenuEntry>();
    entry->label = std::move(label);
    entry->url = std::move(url);
    return entry;
}

}

TEST(HelpMenu, LeadsToPagesThatKnowThePlayer)
{
    const struct {
        const char *name, *id;
        bool buyer;
        const char *url, *page;
    } cases[] = {
        {"Ann Lee", "12", true, "https://a.example/?n=%NAME%&i=%KESID%&b=%ISBUYER%&v=%VERSION%&n=%NAME%",
            "https://a.example/?n=Ann+Lee&i=12&b=true&v=2.0&n=%NAME%"},
        {"", "", false, "https://a.example/%KESID%/%NAME%/%ISBUYER%", "https://a.example/0/guest/false"},
        {"&x=%KESID%", "12", false, "https://a.example/?n=%NAME%&i=%KESID%", "https://a.example/?n=%26x%3D%25KESID%25&i=12"},
        {"Ann", "12", false, "https://a.example/NAME", "https://a.example/NAME"},
    };
    Dialogs game;
    game.injector.value(std::string("2.0"), "appStoreVersion");
    auto settings = make<dataModel::spec::HelpMenuSettings>();
    settings->id = 1;
    for (const auto& each : cases)
        settings->helpEntries.push_back(entry(each.page, each.url));
    while (settings->helpEntries.size() < 13)
        settings->helpEntries.push_back(entry("More", "https://a.example/"));
    game.get<model::IGameSpecs>().addSpec(settings);
    std::string asked;
    game.get<signals::DisplayBrowserViewSignal>().add(game.scope.bind([&](const std::string& url) { asked = url; }));

    for (int i = 0; i < int(std::size(cases)); ++i) {
        game.player().setName(cases[i].name);
        game.player().playerId = cases[i].id;
        game.player().buyer = cases[i].buyer;
        Ref<view::BaseView> menu = game.open("HelpView");
        ASSERT_EQ(menu->getControlGroupLength("helpEntry"), 12);
        EXPECT_TRUE(menu->getControlFromGroup("helpEntry", 11)->visible());
        EXPECT_EQ(menu->getLocLabelFromGroup("linkText", i)->text(), cases[i].page);
        game.tap(menu->getControlFromGroup("helpEntry", i));
        EXPECT_EQ(asked, cases[i].page);
        EXPECT_TRUE(menu->isDisposed());

        // The page leaves room for the bar with its close button.
        game.seconds(0.5);
        auto* browser = game.popups->getPopupByClass<view::BrowserView>();
        ASSERT_TRUE(browser);
        const auto& pages = game.get<device::Pages>().views;
        ASSERT_EQ(pages.size(), 1u);
        EXPECT_EQ(pages[0]->address(), cases[i].page);
        EXPECT_GT(pages[0]->area().y, 0);
        EXPECT_EQ(pages[0]->area().y + pages[0]->area().height, game.options.screen.height);

        const auto message = make<display::Container>();
        game.popups->addPopup(message, {.queueable = false});
        game.frames(2);
        EXPECT_TRUE(pages[0]->area().isEmpty()) << "it would cover the message";
        message->removeFromParent(true);
        game.frames(2);
        EXPECT_FALSE(pages[0]->area().isEmpty());
        game.tap(browser->getControl("closeButton"));
        EXPECT_TRUE(pages.empty());
    }
    for (const char* url : {"file:///etc/passwd", "javascript:alert(1)", "http://a.example/"}) {
        game.get<signals::DisplayBrowserViewSignal>().dispatch(url);
        EXPECT_FALSE(game.popups->isPopupShown<view::BrowserView>()) << url;
    }
}

TEST(HelpInvitation, IsTakenOnceOrLeft)
{
    Dialogs game;
    int helped = 0;
    auto invite = [&] { return game.open(make<view::ShowHelpView>(game.scope.bind([&] { ++helped; }), "Welcome aboard!")); };
    Ref<view::ShowHelpView> invitation = invite();
    EXPECT_EQ(invitation->getLocLabel("dialogTitle")->text(), "Welcome aboard!");
    game.tap(invitation->getControl("exitButton"));
    EXPECT_TRUE(invitation->isDisposed());
    invitation = invite();
    game.tap(invitation->getControl("helpButton"));
    game.tap(invitation->getControl("helpButton"));
    EXPECT_EQ(helped, 0) << "the dialog leaves first";
    game.seconds(1);
    EXPECT_EQ(helped, 1);
    EXPECT_TRUE(invitation->isDisposed());
}

TEST(GroupedHelp, OpensTopicsUntilThePlayerLeaves)
{
    using view::HelpTopic;
    Dialogs game;
    auto screen = make<view::BaseView>("settingsViewLayout.json");
    game.stage().addChild(screen);
    game.seconds(0.5);
    const std::vector<HelpTopic> topics = {
        {"Names", {{"MapIntroHelp1", "privateProfile"}, {"MapIntroHelp2", "profanityFilter"}, {"MapPlaySlot", "email"}},
            HelpTopic::Right, 300},
        {"Nowhere", {{"MapTorchHelp", "missing"}}, HelpTopic::Left, 350},
        {"{UI.mini_menu_logout}", {{"MapTorchHelp", "logoutButton"}}, HelpTopic::Left, 350},
    };
    auto help = make<view::BaseHelp2View>("baseHelp2Layout.json", topics, screen->layout());
    int closed = 0;
    help->closeSignal.add(game.scope.bind([&] { ++closed; }));
    game.stage().addChild(help);
    while (!help->isLoaded())
        game.frames(1);
    EXPECT_TRUE(game.player().showingTutorial);

    // The titles appear one after the other, each at its control.
    auto* titles = help->getControl<display::Container>("controlsTitles");
    auto box = [&](int topic) { return dynamic_cast<display::Container*>(titles->childAt(titles->numChildren() - 2 + topic)); };
    for (const char* seen : {"", "0", "01"}) {
        std::string shown;
        for (int topic : {0, 1})
            shown += box(topic)->visible() ? std::to_string(topic) : "";
        EXPECT_EQ(shown, seen);
        game.seconds(*seen ? 0.5 : 0.4);
    }
    EXPECT_EQ(box(1)->toStage({}).x, screen->getControl("logoutButton")->toStage({}).x);
    game.keepPicture("help-titles");

    auto shows = [&](const char* control) { return help->getControl(control)->visible(); };
    auto text = [&](const char* side, const char* name) {
        auto* group = help->getControl<display::Container>(side);
        return dynamic_cast<kit::Label*>(view::BaseView::findChildByNameR(name, *group))->text();
    };
    double right = 0;
    for (int visit : {1, 2}) {
        game.tap(box(0)->childAt(2));
        game.seconds(1);
        EXPECT_TRUE(shows("rightGroup") && shows("quadGroup") && shows("buttonGroup") && !shows("controlsTitles"));
        EXPECT_EQ(text("rightGroup", "moreTitle"), "Names");
        EXPECT_FALSE(help->getButton("backButton")->isEnabled());
        const Rect paper = help->getControl("rightBG")->bounds(&game.stage());
        if (visit == 1)
            right = paper.x + paper.width;
        EXPECT_EQ(paper.x + paper.width, right) << "also when it comes again";
        EXPECT_EQ(paper.width, 300);
        game.keepPicture("help-topic");
        for (const char* page : {"Page 1 of 3", "Page 2 of 3", "Page 3 of 3"}) {
            EXPECT_EQ(help->getLabel("pageLabel")->text(), page);
            EXPECT_EQ(help->getButton("nextButton")->label(), std::string_view(page).starts_with("Page 3") ? "OK" : "Next");
            game.tap(help->getControl("nextButton"));
            game.seconds(0.5);
        }
        EXPECT_TRUE(shows("controlsTitles") && !shows("rightGroup") && !shows("quadGroup") && !shows("buttonGroup"));
    }
    game.tap(box(1)->childAt(2));
    game.seconds(0.5);
    EXPECT_EQ(text("leftGroup", "moreTitle"), "Log out");
    EXPECT_EQ(help->getButton("nextButton")->label(), "OK");

    game.tap(help->getControl("exitButton"));
    EXPECT_TRUE(help->isDisposed());
    EXPECT_EQ(closed, 1);
    EXPECT_FALSE(game.player().showingTutorial);
}

TEST(Help, IsOverWhenThereIsNothingToExplain)
{
    Dialogs game;
    auto screen = make<view::BaseView>("settingsViewLayout.json");
    game.stage().addChild(screen);
    game.seconds(0.5);
    view::HelpPage hidden{"MapIntroHelp1", "missing"};
    hidden.showInvisible = false;
    auto help = make<view::BaseHelpView>("baseHelpLayout.json", std::vector{hidden}, screen->layout());
    int closed = 0;
    help->closeSignal.add(game.scope.bind([&] { ++closed; }));
    game.stage().addChild(help);
    game.seconds(0.5);
    EXPECT_TRUE(help->isDisposed());
    EXPECT_EQ(closed, 1);
    EXPECT_FALSE(game.player().showingTutorial);
}

TEST(ImageViewer, ShowsAnyPictureWhole)
{
    Dialogs game;
    for (const Size size : {Size{3000, 400}, {400, 3000}, {1300, 1290}, {1290, 1300}, {300, 200}}) {
        auto viewer = make<view::ImageViewerView>();
        viewer->SetImageFromBitmapData(display::Bitmap(int(size.width), int(size.height)));
        game.open(viewer);
        auto* frame = viewer->getControl<display::Container>("imageContainer");
        ASSERT_EQ(frame->numChildren(), 1);
        const Rect shown = frame->childAt(0)->bounds(frame);
        EXPECT_NEAR(shown.width / shown.height, size.width / size.height, 1e-6);
        EXPECT_NEAR(shown.x * 2 + shown.width, frame->width(), 1e-6);
        EXPECT_GE(shown.x, -1e-6);
        EXPECT_GE(shown.y, -1e-6);
        const bool fills = shown.x < 1e-6 || shown.y < 1e-6;
        EXPECT_TRUE(fills || shown.width == size.width) << size.width;
        game.tap(viewer->getControl("closeButton"));
        EXPECT_TRUE(viewer->isDisposed());
    }
    for (const char* url : {"", "images2/missing.webp", "https://elsewhere.example/missing.png"}) {
        auto viewer = make<view::ImageViewerView>();
        viewer->SetImageFromURL(url);
        game.open(viewer);
        game.seconds(3);
        EXPECT_TRUE(viewer->isDisposed()) << url;
    }
}

TEST(SmallDialogs, FitThePlayerAndTheWindow)
{
    Dialogs game;
    for (bool buyer : {false, true}) {
        game.player().buyer = buyer;
        Ref<view::BaseView> keys = game.open("KeyboardShortcutsView");
        EXPECT_EQ(keys->getControl("bots_label")->visible(), buyer);
        EXPECT_EQ(keys->getControl("bots_key")->visible(), buyer);
        game.tap(keys->getControl("closeButton"));
    }
    const bool wasFull = game.window->isFullScreen();
    for (const char* title : {"Full screen", "Window"}) {
        Ref<view::BaseView> question = game.open("ConfirmFullscreenDialogView");
        EXPECT_EQ(question->getLocLabel("title")->text(), title);
        game.tap(question->getControl("yesButton"));
        EXPECT_TRUE(question->isDisposed());
    }
    EXPECT_EQ(game.window->isFullScreen(), wasFull);
}
