#include "core/ConsoleModel.h"
#include "developer/Cheats.h"
#include "developer/DebugUtils.h"
#include "device/Clipboard.h"
#include "device/Input.h"
#include "display/Display.h"
#include "doors/Profiles.h"
#include "kit/Label.h"
#include "kit/Slider.h"
#include "kit/TextInput.h"
#include "player/PlayerModel.h"
#include "server/EncryptedStorage.h"
#include "server/ExperimentModel.h"
#include "server/LoginModel.h"
#include "support/game/Application.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZImage.h"
#include "ui/controls/ZAZQuad.h"
#include "view/BaseView.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"

namespace {

using device::Key;

struct Developer : testing::Test {
    Application game;
    Hand& hand = game.hand;

    void enterAs(bool isDeveloper)
    {
        if (isDeveloper)
            game.injector.value(true, "developerTools");
        game.open();
        game.seconds(2);
        logIn(game);
        game.seconds(2);
        game.get<view::PopupManager>().clearAllPopups(true);
        game.seconds(1);
    }
    view::BaseView* on(const char* layer)
    {
        auto& layers = game.get<view::ViewLayerManager>();
        if (!layers.hasLayer(layer) || !layers.layer(layer).numChildren())
            return nullptr;
        return dynamic_cast<view::BaseView*>(layers.layer(layer).childAt(layers.layer(layer).numChildren() - 1));
    }
    void tap(display::DisplayObject* object)
    {
        hand.tap(object);
        game.seconds(1);
    }
    static display::DisplayObject* control(display::Container& in, const char* id)
    {
        if (auto* view = dynamic_cast<view::BaseView*>(&in)) {
            if (auto* control = view->getControl(id, true))
                return control;
        }
        for (int i = 0; i < in.numChildren(); ++i) {
            auto* container = dynamic_cast<display::Container*>(in.childAt(i));
            if (auto* found = container ? control(*container, id) : nullptr)
                return found;
        }
        return nullptr;
    }
    kit::TextInput& input() { return *on("console")->getTextInput("input"); }
    model::ConsoleModel& console() { return game.get<model::ConsoleModel>(); }
    std::string lastLine() { return console().consoleHistory().back().text; }
    void say(const char* line)
    {
        hand.type(line);
        hand.key(Key::Enter);
        game.frames(2);
    }
    void press(view::BaseView* view, const char* button)
    {
        view->getButton(button)->dispatch(display::EventType::Triggered);
        game.seconds(1);
    }
};

}

TEST_F(Developer, TypesCommandsIntoTheConsole)
{
    enterAs(true);
    hand.key(Key::Backquote);
    game.seconds(1);
    ASSERT_TRUE(on("console"));
    EXPECT_TRUE(console().consoleVisible);

    say("filter");
    EXPECT_TRUE(lastLine().ends_with("No filter active.")) << lastLine();
    say("nonsense 1");
    EXPECT_TRUE(lastLine().find("No such command \"nonsense\"") != std::string::npos) << lastLine();
    say("xp");
    EXPECT_TRUE(lastLine().find("xp: Error: ") != std::string::npos) << lastLine();
    game.keepPicture("developer_console");

    // Arrow keys repeat earlier input; command names are completed.
    for (const auto& [key, text] : {std::pair(Key::Up, "xp"), {Key::Up, "nonsense 1"}, {Key::Up, "filter"}, {Key::Up, "filter"},
             {Key::Down, "nonsense 1"}}) {
        hand.key(key);
        EXPECT_EQ(input().text(), text);
    }
    input().setText("DUMP");
    for (const char* name : {"dumpAudio", "dumpLayers", "dumpResources", "dumpSignals", "dumpTextFields", "dumpAudio"}) {
        hand.key(Key::Tab);
        EXPECT_EQ(input().text(), name);
    }
    hand.key(Key::Tab, {.shift = true});
    EXPECT_EQ(input().text(), "dumpTextFields");

    input().setText("");
    say("copy");
    EXPECT_TRUE(game.get<device::Clipboard>().text().find("No filter active.") != std::string::npos);
    say("showStats");
    game.seconds(1);
    EXPECT_TRUE(on("overlay"));
    say("hideStats");
    hand.key(Key::Backquote);
    game.seconds(1);
    EXPECT_FALSE(on("console"));
    EXPECT_FALSE(console().consoleVisible);
}

TEST_F(Developer, HasAPanelOfTools)
{
    enterAs(true);
    hand.key('D', {.shift = true, .ctrl = true});
    game.seconds(1);
    view::BaseView* panel = on("overlay");
    ASSERT_TRUE(panel);
    game.keepPicture("developer_panel");
    press(panel, "toggleConsoleButton");
    EXPECT_TRUE(on("console"));
    press(panel, "toggleConsoleButton");
    EXPECT_FALSE(on("console"));
    press(panel, "reloadLayoutButton");
    press(panel, "disposeContextButton");
    EXPECT_EQ(game.get<display::Display>().stage().size().width, 1024);

    auto& storage = game.get<model::IEncryptedStorage>();
    storage.setString("SERVER_KEY", "STAGING");
    press(panel, "eraseDataButton");
    EXPECT_FALSE(storage.hasKey("SERVER_KEY"));
}

TEST_F(Developer, WishesForASpin)
{
    enterAs(true);
    game.get<service::CheatService>().setReels("5xWhale");
    game.seconds(1);
    EXPECT_FALSE(game.casino().plan().nextSpin()) << "The house hasn't allowed it";
    game.casino().plan().allowsCheats = true;
    game.get<service::CheatService>().setReels("5xWhale");
    game.seconds(1);
    EXPECT_TRUE(game.casino().plan().nextSpin());
}

// Only developers whom the server allows can choose a server; the choice applies at the next start.
TEST_F(Developer, ChoosesAServer)
{
    enterAs(false);
    auto& storage = game.get<model::IEncryptedStorage>();
    auto touchCard = [&](const char* opened) {
        game.get<view::PopupManager>().clearAllPopups(true);
        game.get<service::IStatsService>().getPlayerProfile(game.get<model::PlayerModel>().playerId, true);
        game.seconds(2);
        ASSERT_TRUE(on("popup"));
        display::DisplayObject* card = control(*on("popup"), "pcCardClickArea");
        ASSERT_TRUE(card);
        tap(card);
        if (on("popup")->viewName() == "ProfileContainerView")
            tap(on("popup")->getControl("closeButton"));
        game.seconds(1);
        ASSERT_TRUE(on("popup"));
        EXPECT_EQ(on("popup")->viewName(), opened);
    };
    touchCard("PlayersClubDialogView");
    game.get<model::ExperimentModel>().setTags({"exp.allow_mobile_env_change.on"});
    touchCard("EnvSelectView");
    tap(on("popup")->getControl("rbStaging"));
    game.keepPicture("developer_servers");
    EXPECT_EQ(storage.textOf("SERVER_KEY"), "STAGING");
    tap(on("popup")->getControl("closeButton"));
    game.seconds(5);
    EXPECT_EQ(game.get<model::LoginModel>().userId, "");
    ASSERT_TRUE(on("popup")) << "The player still reads that the game has to start again";
    game.keepPicture("developer_restart");
}

// None of the developer tools can be opened in a normal game.
TEST_F(Developer, IsNobodyInANormalGame)
{
    enterAs(false);
    const view::BaseView* popup = on("popup");
    for (const int key : {int(Key::Backquote), int('C'), int('D')}) {
        hand.key(key);
        hand.key(key, {.shift = true, .ctrl = true});
    }
    game.seconds(1);
    EXPECT_FALSE(on("console"));
    EXPECT_FALSE(on("overlay"));
    EXPECT_EQ(on("popup"), popup);
    EXPECT_FALSE(game.injector.has<service::CheatService>());
    for (const char* signal : {"ShowConsoleSignal", "ShowDebugPanelSignal", "ShowStatsSignal"})
        EXPECT_FALSE(game.injector.has<BaseSignal>(signal)) << signal;
    for (const char* command : {"freespins", "cards", "showStats"})
        EXPECT_FALSE(std::ranges::count(console().getCommandList(), command, &model::ConsoleCommand::name)) << command;
}

TEST_F(Developer, TriesOutColoursChipsAndWords)
{
    enterAs(true);
    auto open = [&](const char* dialog) {
        game.get<view::PopupManager>().clearAllPopups(true);
        game.get<view::PopupManager>().open(dialog, {.queueable = false});
        game.seconds(2);
        return on("popup");
    };
    view::BaseView* colours = open("ColorTestDialogView");
    ASSERT_TRUE(colours && colours->isLoaded());
    colours->getTextInput("colorInput")->setText("0xFF8000");
    colours->getTextInput("colorInput")->dispatch(display::EventType::FocusOut);
    EXPECT_EQ(colours->getControl<ui::controls::ZAZQuad>("testQuad")->color(), Color(0xFF8000));
    EXPECT_EQ(colours->getQuadFromGroup("swatch", 0)->color(), Color(0xFF8000));
    colours->getControl<kit::Slider>("hueSlider")->setValue(0.5);
    EXPECT_EQ(colours->getLabelFromGroup("number", 2)->text(), "0.5");
    press(colours, "tintShowPickerBtn");
    tap(colours->getControl("palette"));
    EXPECT_NE(colours->getTextInput("tintInput")->text(), "");
    press(colours, "multColorShowPickerBtn");
    auto* picture = colours->getTextInput("imageURL");
    for (const auto& [name, prompt] : {std::pair("Common/Sparkle", ""), {"Common/Panel", "INVALID ASSET!"}}) {
        picture->setText(name);
        picture->dispatch(display::EventType::FocusOut);
        EXPECT_EQ(picture->prompt(), prompt) << name;
    }
    EXPECT_EQ(picture->text(), "");
    EXPECT_EQ(colours->getZAZImage("constant")->texture(), colours->layout().getTexture("Common/Sparkle"));
    game.seconds(0.5);
    game.keepPicture("developer_colours");

    view::BaseView* chips = open("ChipStackView");
    ASSERT_TRUE(chips && chips->isLoaded());
    EXPECT_TRUE(chips->getControl<kit::Slider>("totalValue")->thumb().contains(*chips->getControl("customThumb")));
    game.keepPicture("developer_chips");
    view::BaseView* words = open("PokerChatWordWrapSandboxView");
    ASSERT_TRUE(words && words->isLoaded());
    for (int i = 0; i < 3; ++i)
        press(words, "addMessageButton");
    press(words, "addBubbleButton");
    game.keepPicture("developer_words");
}

namespace {

[[gnu::noinline]] std::string whoAsks()
{
    std::string name = util::DebugUtils::getCallingFunction();
    return name + "()";
}
[[gnu::noinline]] std::string askedHere()
{
    std::string name = whoAsks();
    return name + ";";
}

}

TEST(DeveloperScripts, AreTrueOrFalse)
{
    Application game;
    const auto quad = make<ui::controls::ZAZQuad>();
    const Value context = Value::map({{"place", 3}, {"reel", Value::map({{"symbol", "Whale"}})}});
    const std::pair<const char*, bool> cases[] = {{"this.place > 2 && this.reel.symbol == 'Whale'", true},
        {"this.place > 3", false}, {"this.missing", false}, {"place > 2", false}, {"this.place > (", false}};
    for (const auto& [code, isTrue] : cases)
        EXPECT_EQ(util::ScriptUtil::eval(code, context), isTrue) << code;
    util::ScriptUtil::eval("setPositions(0, 0, this.place, 0, 0, 7, this.place, 7)", context, quad);
    EXPECT_EQ(quad->width(), 3);
    EXPECT_EQ(askedHere(), "askedHere();");
}
