#include "display/Quad.h"
#include "popups/MessagePopupDialogView.h"
#include "support/game/Shown.h"
#include "ui/controls/ZAZButton.h"

using dataModel::MessagePopupContent;
using view::Layer;
using view::MessagePopupDialogView;

namespace {

// Popups that are a quad with a name. shown() lists them: "A" is modal with a shade, "a" isn't.
struct Popups : Shown {
    Ref<display::Quad> add(const char* name, const view::PopupSettings& settings = {})
    {
        auto popup = make<display::Quad>(100, 100, 0x336699);
        popup->setName(name);
        all[name] = popup;
        popups->addPopup(popup, settings);
        return popup;
    }
    void close(const char* name) { all[name]->removeFromParent(true); }
    std::string shown()
    {
        std::string names;
        const display::Container& layer = get<view::ViewLayerManager>().layer(Layer::POPUP);
        int shades = 0;
        for (int i = 0; i < layer.numChildren(); ++i) {
            names += layer.childAt(i)->name();
            shades += layer.childAt(i)->name().empty();
        }
        EXPECT_EQ(popups->isModalShown(), shades > 0);
        return names + std::string(size_t(shades), '|');
    }
    std::map<std::string, Ref<display::Quad>> all;
};

constexpr view::PopupSettings beside{.modal = false}, atOnce{.queueable = false}, stays{.persist = true};

}

TEST(Popups, SayWhatIsMissing)
{
    Popups game;
    game.popups->open("Nowhere");
    EXPECT_EQ(game.shown(), "");
    EXPECT_EQ(game.takeReported(), std::vector<std::string>{"Nobody offers the view \"Nowhere\""});

    auto dialog = make<view::BaseDialog2View>("facebookRequiredDialogViewLayout.json");
    game.popups->addPopup(dialog);
    game.seconds(1);
    EXPECT_EQ(game.takeReported(), std::vector<std::string>{"The dialog BaseDialog2View has no mediator, so nothing closes it"});
}

TEST(Popups, WaitForOneAnother)
{
    Popups game;
    game.add("A"), game.add("B"), game.add("x", beside), game.add("C"), game.add("D", atOnce);
    EXPECT_EQ(game.shown(), "AD||");
    game.close("A");
    EXPECT_EQ(game.shown(), "D|");
    game.close("D");
    EXPECT_EQ(game.shown(), "B|");
    EXPECT_NEAR(game.get<view::ViewLayerManager>().layer(Layer::POPUP).childAt(0)->alpha(), 0.6, 0.01) << "no flash between them";
    game.close("B");
    EXPECT_EQ(game.shown(), "x") << "one at a time, also when the next would have room";
    game.close("x");
    EXPECT_EQ(game.shown(), "C|");
    EXPECT_EQ(game.count("PopupClosedSignal"), 0);
    game.close("C");
    EXPECT_EQ(game.shown(), "");
    EXPECT_EQ(game.count("PopupClosedSignal"), 1);
}

TEST(Popups, AreCleared)
{
    Popups game;
    game.add("A", stays), game.add("B"), game.add("C", stays), game.add("x", {.modal = false, .queueable = false});
    game.popups->clearAllPopups();
    EXPECT_EQ(game.shown(), "A|");
    game.close("A");
    EXPECT_EQ(game.shown(), "C|");

    // A listener opens a new popup for each closed one. Clearing by force closes these too.
    int more = 0;
    game.get<BaseSignal>("PopupClosedSignal").add(game.scope.bind([&] { game.add(more++ % 2 ? "D" : "E", atOnce); }));
    game.add("B"), game.add("F", atOnce);
    game.popups->clearAllPopups(true);
    EXPECT_EQ(game.shown(), "");
    EXPECT_EQ(more, 2);
    game.add("G");
    EXPECT_EQ(game.shown(), "G|") << "and it goes on as ever";
}

TEST(Popups, MayRemoveOneAnotherOrNeverComeUp)
{
    Popups game;
    auto a = game.add("A");
    game.add("B", atOnce), game.add("C");
    a->on(display::EventType::RemovedFromStage, game.scope.bind([&] { game.close("B"); }));
    game.close("A");
    EXPECT_EQ(game.shown(), "C|");

    game.add("D");
    // Closes itself while opening, because its layout is missing.
    game.popups->addPopup(make<view::BaseDialog2View>("missing.json"), atOnce);
    EXPECT_EQ(game.shown(), "C|");
    game.close("C");
    EXPECT_EQ(game.shown(), "D|");
    EXPECT_THROW(game.get<view::ViewLayerManager>().layerAddChild("cellar", make<display::Quad>()), std::logic_error);
}

TEST(MessagePopups, LeadOnWhenTheyHaveOneAnswer)
{
    Shown game;
    auto content = make<MessagePopupContent>();
    content->button = "Reload";
    int numPressed = 0;
    content->buttonSignal->add(game.scope.bind([&] { ++numPressed; }));
    game.get<signals::DisplayMessagePopupSignal>().dispatch(*content);
    game.seconds(0.5);
    game.hand.tap({640, 400}, 3);
    game.frames(2);
    EXPECT_FALSE(game.popups->isPopupShown<MessagePopupDialogView>());
    EXPECT_EQ(numPressed, 1);
}

TEST(MessagePopups, AnswerThroughTheirButtons)
{
    Shown game;
    const struct {
        const char* button; // null: a tap with three fingers, which close a dialog wherever they are
        int pressed, closed;
    } ways[] = {{"okButton", 1, 0}, {"cancelButton", 0, 1}, {"closeButton", 0, 1}, {nullptr, 0, 1}, {"", 0, 0}};
    game.popups->addPopup(make<display::Quad>(10, 10, 0));
    for (const auto& [button, pressed, closed] : ways) {
        auto content = make<MessagePopupContent>();
        content->title = "Leave the table?";
        content->message = "Your bets stay where they are.";
        content->button = "{UI.generic_ok}";
        content->cancelButton = "Stay";
        content->closeButton = true;
        int numPressed = 0, numClosed = 0;
        content->buttonSignal->add(game.scope.bind([&] { ++numPressed; }));
        content->closeSignal->add(game.scope.bind([&] { ++numClosed; }));
        game.get<signals::DisplayMessagePopupSignal>().dispatch(*content);
        game.seconds(0.5);
        auto* popup = game.popups->getPopupByClass<MessagePopupDialogView>();
        ASSERT_TRUE(popup) << "also over another";
        EXPECT_EQ(popup->getButton("okButton")->label(), "OK");
        game.keepPicture("message");
        if (!button)
            game.hand.tap(Hand::pixel(*popup->getControl("okButton")), 3);
        else if (*button)
            game.tap(popup->getControl(button));
        else
            popup->removeFromParent(true); // closed by other code
        game.frames(2);
        EXPECT_FALSE(game.popups->isPopupShown<MessagePopupDialogView>());
        EXPECT_EQ(numPressed, pressed) << (button ? button : "fingers");
        EXPECT_EQ(numClosed, closed) << (button ? button : "fingers");
    }
    EXPECT_TRUE(game.popups->isModalShown());

    // On another layer, with a text only.
    auto notice = make<MessagePopupContent>();
    notice->useKes = true;
    game.get<signals::DisplayMessagePopupOnLayerSignal>().dispatch(*notice, Layer::FLOATER);
    game.seconds(0.5);
    auto* popup = game.find<MessagePopupDialogView>(Layer::FLOATER);
    ASSERT_TRUE(popup);
    EXPECT_EQ(popup->viewLayoutUrl(), "messagePopup2ViewLayout.json");
    EXPECT_FALSE(popup->getControl("okButton")->visible());
    EXPECT_FALSE(popup->getControl("closeButtonGroup")->visible());
}
