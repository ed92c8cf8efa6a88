#include "display/Quad.h"
#include "display/text/TextField.h"
#include "doors/Celebrations.h"
#include "games/IMasterControlProgram.h"
#include "kit/TextRenderer.h"
#include "popups/GenericToaster.h"
#include "popups/GenericToasterModel.h"
#include "server/LoginModel.h"
#include "support/game/Shown.h"
#include "ui/controls/LocLabel.h"

TEST(Toasters, ComeOneByOneAndGo)
{
    Shown game;
    auto& toasters = game.get<model::GenericToasterModel>();
    auto& mcp = game.get<model::IMasterControlProgram>();
    auto container = make<view::GenericToasterView>();
    game.get<view::ViewLayerManager>().layerAddChild(view::Layer::POPUP, container);
    game.seconds(0.5);
    std::string steps;
    auto queue = [&](std::string text, const char* alignment, view::ICelebrations::Rank rank = view::ICelebrations::Friends) {
        toasters.queueToaster({.viewLayoutUrl = "labelToasterLayout.json",
            .rank = rank,
            .alignment = alignment,
            .labels = {{.controlId = "label", .text = text}},
            .onShowCallback = game.scope.bind([&steps, text] { steps += text + " "; }),
            .onHideCallback = game.scope.bind([&steps, text] { steps += "(" + text + ") "; })});
    };
    auto shown = [&] {
        return container->getLayoutGroup("toasterGroupTop")->numChildren()
            + container->getLayoutGroup("toasterGroupBottom")->numChildren();
    };
    queue("Marina", "top");
    queue("Otto", "bottom");
    game.seconds(1.5);
    EXPECT_EQ(shown(), 1);
    EXPECT_EQ(steps, "Marina ");
    game.keepPicture("toaster");
    game.seconds(2);
    game.seconds(1);
    EXPECT_EQ(steps, "Marina (Marina) Otto ");

    // A tap closes the toaster at once, and only one.
    mcp.setState("slots_tournament");
    queue("Emil", "top");
    game.tap(container->getLayoutGroup("toasterGroupBottom")->childAt(0));
    game.seconds(1);
    EXPECT_EQ(steps, "Marina (Marina) Otto (Otto) ");
    EXPECT_EQ(shown(), 0) << "nobody is disturbed in a tournament";
    mcp.reset();
    toasters.pauseToasterQueue();
    queue("Ida", "top");
    EXPECT_EQ(shown(), 0);
    toasters.unpauseToasterQueue();
    game.seconds(1.7); // with a short pause before the next one
    EXPECT_EQ(shown(), 1);
    game.seconds(8);

    auto dialog = make<display::Quad>(10, 10, 0);
    game.popups->addPopup(dialog);
    queue("Vera", "top");
    game.seconds(1);
    EXPECT_EQ(shown(), 0) << "one voice at a time";
    dialog->removeFromParent(true);
    game.seconds(0.5);
    EXPECT_EQ(shown(), 1);
    game.seconds(0.5);
    view::Stage spin = game.get<view::ICelebrations>().take();
    game.seconds(1);
    EXPECT_EQ(shown(), 1) << "the player reads it, although the game goes on";
    game.seconds(2);
    EXPECT_EQ(shown(), 0);
    spin = nullptr;

    // While somebody plays on and on, friends wait, but not what was achieved.
    steps.clear();
    queue("Hugo", "top");
    queue("Quest", "top", view::ICelebrations::Mission);
    for (int i = 0; i < 4; ++i) {
        game.get<view::ICelebrations>().stayBusy();
        game.seconds(0.5);
    }
    EXPECT_EQ(steps, "Quest ");
    game.seconds(25);
    EXPECT_EQ(steps, "Quest (Quest) Hugo (Hugo) ");

    // A screen that loads anew takes Ada away before the player has read it.
    game.get<model::LoginModel>().userId = "7";
    queue("Ada", "top");
    game.seconds(1.7);
    EXPECT_FALSE(toasters.hasNextToaster());
    container->removeFromParent(true);
    EXPECT_TRUE(toasters.hasNextToaster());

    // So does one that still loads.
    container = make<view::GenericToasterView>();
    game.get<view::ViewLayerManager>().layerAddChild(view::Layer::POPUP, container);
    for (int i = 0; i < 300 && toasters.hasNextToaster(); ++i)
        game.frames(1);
    EXPECT_EQ(shown(), 1);
    container->removeFromParent(true);
    EXPECT_TRUE(toasters.hasNextToaster());
}

// As long as a player may write it to another.
TEST(Toasters, ShowWholeLetters)
{
    Shown game;
    std::string letter;
    while (letter.size() < 240)
        letter += "Ahoy from the lighthouse! ";
    const dataModel::GenericToasterData message{
        .viewLayoutUrl = "directMessageToasterLayout.json", .labels = {{.controlId = "messageLabel", .text = letter}}};
    const auto toaster = make<view::GenericToaster>(message, view::Stage());
    game.stage().addChild(toaster);
    game.seconds(1);
    auto& shown = dynamic_cast<kit::FieldTextRenderer&>(toaster->getLocLabel("messageLabel")->textRenderer());
    EXPECT_FALSE(shown.field().text().ends_with("…"));
}
