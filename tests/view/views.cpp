#include "app/Features.h"
#include "core/DeviceProfile.h"
#include "data/Json.h"
#include "device/DeviceInfo.h"
#include "display/Image.h"
#include "display/ImageFiles.h"
#include "display/Quad.h"
#include "kit/Button.h"
#include "net/Net.h"
#include "net/scripted/ScriptedTransport.h"
#include "player/PlayerModel.h"
#include "reflect/Describe.h"
#include "support/TestScreen.h"
#include "support/game/Silence.h"
#include "view/BaseViewMediator.h"
#include "view/SharedContext.h"
#include "viewLayout/ILayoutDataModel.h"

using view::BaseView;

namespace sample {

std::string steps; // records the calls in their order

class LobbyView : public BaseView {
public:
    LobbyView()
        : BaseView("lobby.json")
    {
    }

protected:
    void addedToStage() override { steps += "added "; }
    void registerResources(resources::ResourceBundle&) override { steps += "register "; }
    void viewLoaded(resources::ResourceBundle&) override { steps += "loaded "; }
    void layoutComplete() override { steps += visible() ? "visible?" : "complete "; }
    void removeFromStage() override { steps += "removed "; }
    void onDispose() override { steps += "disposed "; }
};

class LobbyViewMediator : public mediator::ViewMediatorOf<LobbyView> {
    void onAddedToStage() override { steps += "(added) "; }
    void viewLoaded() override { steps += "(loaded) "; }
    void registerListeners() override
    {
        steps += "(listen) ";
        addButtonListeners("play", [] { steps += "(play) "; });
        EXPECT_FALSE(addButtonListeners("nobody", [] {}));
    }
    void onRemoveFromStage() override { steps += layout().hasControl("play") ? "(removed) " : "(late) "; }
};

// Its property refuses values while it is on the stage.
struct Shy : display::Quad {
    static void describe(Describe<Shy>& c)
    {
        c.base<display::Quad>();
        c.property(
            "mood", [](const Shy&) { return 0; },
            [](Shy& shy, int) {
                if (shy.stage())
                    throw DataError("not before all these people");
            });
    }
};

// Meets an impossible value when it shows its data.
class ConfusedView : public BaseView {
public:
    ConfusedView()
        : BaseView("inner.json")
    {
    }

private:
    void layoutComplete() override { throw DataError("no price"); }
};

class InnerView : public BaseView {
public:
    InnerView()
        : BaseView("inner.json")
    {
    }
};

}

namespace {

using sample::steps;

// The parts of the game that views need, with a content host that has one atlas.
struct Game : TestScreen {
    Game()
        : TestScreen({1024, 768})
    {
        steps.clear();
        auto transport = std::make_unique<net::ScriptedTransport>(*this);
        transport->answerWith([this](const net::WireRequest& request) -> net::WireAnswer {
            const std::string& address = request.address.text;
            const bool isAtlas = address.find("Lobby.json") != address.npos;
            if (!isAtlas && address.find("Lobby.") == address.npos)
                return {{.end = net::HttpAnswer::BadStatus, .status = 404}};
            display::Bitmap picture(16, 16);
            picture.fill(0xD8453A);
            return {{.status = 200,
                        .headers = {{"Content-Type", "image/webp"}},
                        .body = isAtlas ? Bytes(std::string(R"({"scale": 1, "SubTexture": [
                            {"name": "Lobby/Chip", "x": 0, "y": 0, "width": 16, "height": 16}]})"))
                                        : display::writePng(picture)},
                delay};
        });
        net::installNet(*this, std::move(transport));
        features::installCore(*this);
        installSilence(*this);
        injector.get<device::DeviceInfo>().application.domain = "maker.example";
        injector.value("https://game.maker.example/", "serverUrl");
        injector.value("1", "appVersion");
        injector.value(time.epochMilliseconds(), "gameStartTime");
        injector.value("https://one.maker.example/", "assetUrls");
        injector.value("1", "buildStamp");
        injector.value("casino", "product");
        injector.value(std::vector<std::string>{"poker", "map:4001"}, "availableGames");
        features::installServer(*this);
        features::installViewLayout(*this);
        features::installResources(*this);
        features::installView(*this);
        classes.add<sample::InnerView>();
        mediators.map<sample::LobbyView, sample::LobbyViewMediator>();
        viewLayout::ViewLayout::useDevice(util::DEVICE_PROFILE_IPAD, *display, {1024, 768});
        injector.get<resources::ResourceManager>().manifest.initializeTextureManifest(Value::map({{"Lobby", "Lobby"}}));
        injector.get<signals::ActivityIndicatorSignal>().add(scope.bind([this](bool isShown) { busy += isShown ? 1 : -1; }));
    }
    void store(const std::string& name, std::string_view layout)
    {
        injector.get<model::ILayoutDataModel>().addLayoutData(name, json::read(layout));
    }
    template <class V, class... A> Ref<V> show(A&&... arguments)
    {
        auto shown = make<V>(std::forward<A>(arguments)...);
        stage().addChild(shown);
        return shown;
    }

    double delay = 0;
    int busy = 0;
    Scope scope;
};

}

TEST(Views, LiveFromTheirLayoutToTheirRemoval)
{
    Game game;
    game.store("lobby.json", R"json({"controls": [
        {"id": "play", "_type": "Button", "width": 100, "height": 50},
        {"id": "chip", "_type": "display.Image", "textureId": "Lobby/Chip", "width": "@(play.width)"}]})json");
    game.delay = 0.2;
    auto lobby = game.show<sample::LobbyView>();
    lobby->addedToStageSignal.add(game.scope.bind([] { steps += "?"; }));
    EXPECT_EQ(steps, "added register (added) ");
    EXPECT_EQ(game.busy, 1);
    EXPECT_FALSE(lobby->visible());
    game.frames(8);
    EXPECT_EQ(steps, "added register (added) loaded (loaded) complete (listen) ");
    EXPECT_TRUE(lobby->visible());
    EXPECT_TRUE(lobby->isLoaded());
    EXPECT_EQ(game.busy, 0);

    auto* chip = lobby->getImage("chip");
    EXPECT_FALSE(chip->texture());
    game.seconds(0.5);
    EXPECT_TRUE(chip->texture()); // loaded later
    lobby->getControl("play")->setWidth(70);
    game.frames(2);
    EXPECT_EQ(chip->width(), 70);
    EXPECT_EQ(lobby->getContextValue("poker"), true);
    EXPECT_EQ(lobby->getContextValue("slots"), true);
    EXPECT_EQ(lobby->getContextValue("bingo"), false);
    game.injector.get<view::SharedContext>().set("mcp_state", "lobby");
    EXPECT_EQ(lobby->getContextValue("mcp_state"), "lobby");

    steps.clear();
    game.hand.tap({50, 25});
    EXPECT_EQ(steps, "(play) ");
    steps.clear();
    lobby->removeFromParent(true);
    EXPECT_EQ(steps, "(removed) removed disposed ");
    EXPECT_EQ(game.injector.get<resources::ResourceManager>().profile(), "");
    game.injector.get<view::SharedContext>().set("mcp_state", "gone");
    game.frames(5);
    EXPECT_EQ(steps, "(removed) removed disposed ");
}

TEST(Views, MayLeaveAtAnyMoment)
{
    for (int frames = 0; frames < 8; ++frames) {
        Game game;
        game.delay = 0.02;
        game.store("lobby.json", R"({"simple": 0, "controls": [
            {"id": "play", "_type": "Button", "textureId": "Lobby/Chip"}, {"id": "late", "_type": "Label", "delayLayout": 1},
            {"id": "inner", "_type": "sample.InnerView"}]})");
        game.store("inner.json", R"({"controls": [{"id": "chip", "_type": "display.Image", "textureId": "Lobby/Chip"}]})");
        auto lobby = game.show<sample::LobbyView>();
        game.frames(frames);
        lobby->removeFromParent(true);
        const std::string before = steps;
        game.frames(10);
        EXPECT_EQ(steps, before) << frames;
        EXPECT_EQ(game.busy, 0) << frames;
        EXPECT_EQ(game.injector.get<resources::ResourceManager>().profile(), "") << frames;
    }
}

TEST(Views, WaitForTheViewsInsideThem)
{
    Game game;
    game.store("lobby.json", R"({"controls": [{"id": "inner", "_type": "sample.InnerView", "width": 400, "context": {"wide": 30}},
        {"id": "lost", "_type": "sample.InnerView", "context": {"layout": "nowhere.json"}}]})");
    game.store("inner.json", R"({"controls": [{"id": "box", "_type": "display.Quad", "width": "{wide}", "height": "{tall}"}]})");
    auto lobby = make<sample::LobbyView>();
    lobby->setContextValue("tall", 20);
    lobby->setContextText("chat", "(-:");
    game.stage().addChild(lobby);
    game.frames(5);
    EXPECT_FALSE(lobby->isLoaded()); // the inner view takes as long again
    game.frames(7);
    EXPECT_TRUE(lobby->isLoaded()); // although one view inside has no layout
    auto* inner = lobby->getControl<sample::InnerView>("inner");
    ASSERT_TRUE(inner);
    EXPECT_EQ(inner->getControl("box")->width(), 30);
    EXPECT_EQ(inner->getControl("box")->height(), 20);
    lobby->setContextValue("news", 1);
    EXPECT_EQ(inner->getContextValue("news"), 1);
    EXPECT_EQ(inner->getContextValue("chat"), "(-:");
    EXPECT_FALSE(lobby->getControl("lost", true));
}

TEST(Views, GiveUpWithoutALayout)
{
    Game game;
    auto lobby = game.show<sample::LobbyView>();
    EXPECT_TRUE(lobby->isDisposed());
    EXPECT_EQ(steps, "added (late) removed disposed ");
    EXPECT_EQ(game.busy, 0);

    game.store("lobby.json", R"({"controls": [{"id": "a"}]})");
    EXPECT_TRUE(game.show<sample::LobbyView>()->isDisposed());
    EXPECT_EQ(game.takeReported(), std::vector<std::string>{"Control with id \"a\" missing _type"});

    game.classes.add<sample::Shy>();
    game.store("lobby.json", R"({"controls": [{"_type": "sample.Shy", "mood": 1}]})");
    lobby = game.show<sample::LobbyView>();
    game.frames(5);
    EXPECT_TRUE(lobby->isDisposed());
    EXPECT_EQ(game.takeReported(), std::vector<std::string>{"not before all these people"});
    EXPECT_EQ(game.busy, 0);
}

TEST(Views, GiveUpWhenTheyCannotShowTheirData)
{
    Game game;
    game.store("inner.json", "{}");
    auto view = game.show<sample::ConfusedView>();
    game.frames(10);
    EXPECT_EQ(game.takeReported(), std::vector<std::string>{"no price"});
    EXPECT_TRUE(view->isDisposed());
    EXPECT_EQ(game.busy, 0);
}

TEST(Views, CountInTheirContext)
{
    Game game;
    game.store("lobby.json", "{}");
    auto lobby = game.show<sample::LobbyView>();
    const struct {
        Value before;
        double amount;
        Value after;
    } cases[]
        = {{5, 0.5, 5}, {5, -7, -2}, {2000000000, 500000000, 2500000000.}, {1.5, 1, 2.5}, {nullptr, 1, 1}, {false, 0.25, 0.25}};
    for (const auto& [before, amount, after] : cases) {
        lobby->setContextValue("n", before);
        EXPECT_EQ(lobby->incrementContextValue("n", amount), after);
    }
    EXPECT_EQ(lobby->incrementContextValue("new"), 1);
}

TEST(Views, ReuseInstancesOfStyles)
{
    Game game;
    game.store("lobby.json", R"({"styles": {"star": {"_type": "display.Quad"}}})");
    auto lobby = game.show<sample::LobbyView>();
    game.frames(5);
    auto first = lobby->instantiateStyle("star", lobby.get()), second = lobby->instantiateStyle("star", lobby.get());
    EXPECT_NE(first, second);
    first->dispatch(display::EventType::Complete);
    EXPECT_EQ(first->parent(), nullptr);
    EXPECT_EQ(lobby->instantiateStyle("star", lobby.get()), first);
    second->removeFromParent();
    lobby->returnStyleInstance(*second);
    EXPECT_EQ(lobby->instantiateStyle("star"), second);
    lobby->returnAllStyleInstances("star");
    EXPECT_EQ(first->parent(), nullptr);
    lobby->removeFromParent(true);
    EXPECT_TRUE(first->isDisposed());
}

// Methods of views that timelines in layouts call.
TEST(Views, AreCalledByTheirTimelines)
{
    Game game;
    game.injector.singleton<BaseSignal>("UpdateFriendsStatusSignal");
    game.injector.singleton<model::PlayerModel>();
    game.injector.get<model::PlayerModel>().buyer = true;
    game.store("lobby.json", R"json({
        "styles": {"star": {"_type": "display.Quad", "id": "sparkle"}},
        "controls": [{"_type": "ui.controls.LayoutGroup", "id": "sky", "children": [{"_type": "display.Quad", "id": "cloud"}]},
            {"_type": "display.Quad", "id": "moon", "visible": "(buyer)"}],
        "animations": {"night": {"_type": "Timeline", "target": "view", "tweens": [
            {"function": "instantiateStyleAsChild", "params": ["star", "sky"]},
            {"function": "layerSwapChildrenAt", "params": ["sky", 0, 1]},
            {"function": "fadeOutAndDisposeChild", "params": ["moon", 0.5]}]}}})json");
    auto lobby = game.show<sample::LobbyView>();
    game.frames(5);
    const Ref<display::DisplayObject> moon = lobby->getControl("moon");
    ASSERT_TRUE(moon);
    EXPECT_TRUE(moon->visible()) << "layouts know who has bought something";
    EXPECT_EQ(lobby->layout().evaluate("(view.viewLayoutUrl)"), "lobby.json");
    EXPECT_EQ(lobby->layout().evaluate("(view.viewProcessManagerName)"), lobby->viewProcessManagerName());
    lobby->playAnimation("night");
    game.seconds(0.3);
    EXPECT_EQ(lobby->getControl<display::Container>("sky")->childIndex(*lobby->getControl("cloud")), 1) << "before the star";
    EXPECT_LT(moon->alpha(), 1);
    game.seconds(0.5);
    EXPECT_TRUE(moon->isDisposed());
}

TEST(Views, FindWhatIsInThem)
{
    auto box = [](const char* name) {
        auto made = make<display::Container>();
        made->setName(name);
        return made;
    };
    auto top = box("top"), a = box("a_btn"), b = box("btn"), inner = box("_btn"), deep = box("btn");
    inner->addChild(deep);
    for (const auto& each : {inner, a, b})
        top->addChild(each);
    EXPECT_EQ(BaseView::findChildByNameR("btn", *top), a.get());
    EXPECT_EQ(BaseView::findChildByNameR("btn", *top, 1), b.get());
    EXPECT_EQ(BaseView::findChildByNameR("btn", *top, 2), deep.get());
    EXPECT_EQ(BaseView::findChildByNameR("btn", *top, 3), nullptr);
    EXPECT_EQ(BaseView::findChildByNameR("parent", *deep), inner.get());
}

TEST(Mediators, ExplainALayoutOnce)
{
    Game game;
    game.store("lobby.json", R"({"help": {"a": {"controlId": "play", "message": "play"}}, "controls": []})");
    game.injector.singleton<BaseSignal>("UpdateFriendsStatusSignal");
    game.injector.singleton<model::PlayerModel>();
    int shown = 0;
    game.injector.value(mediator::MakeHelpView([&](const std::vector<Value>& steps, viewLayout::ViewLayout&) {
        EXPECT_EQ(steps.size(), 1u);
        ++shown;
        return make<display::Container>();
    }),
        "helpView");
    for (int i = 0; i < 2; ++i) {
        auto lobby = game.show<sample::LobbyView>();
        game.frames(6);
        EXPECT_TRUE(lobby->isLoaded());
        lobby->removeFromParent(true);
    }
    EXPECT_EQ(shown, 1);
}
