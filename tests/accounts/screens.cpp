#include "accounts/MobileLoginViewMediator2.h"
#include "doors/Map.h"
#include "games/IMasterControlProgram.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "popups/BaseHelpView.h"
#include "popups/MessagePopupDialogView.h"
#include "server/LoginModel.h"
#include "support/game/Shown.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZTextInput.h"

using mediator::AccountForm;
using view::MobileLoginView2;

TEST(AccountForm, SaysWhatIsMissing)
{
    const std::string longest(1000, 'x');
    const struct {
        AccountForm form;
        const char* complaint;
    } cases[] = {
        {{"Ann", "", ""}, ""},
        {{"Ann", "ann@example.com", "secret"}, ""},
        {{"Ann", "ann@example.com", longest}, ""},
        {{"", "ann@example.com", "secret"}, "mobileLogin_username_required"},
        {{"Ann", "ann@example.com", ""}, "mobileLogin_password_required"},
        {{"Ann", "ann@example.com", "short"}, "mobileLogin_password_toshort_error"},
        {{"Ann", "ann@example.com", longest + "x"}, "mobileLogin_password_toshort_error"},
        {{"Ann", "", "short"}, "mobileLogin_password_toshort_error"},
        {{"Ann", "", "secret"}, "mobileLogin_email_required"},
    };
    for (const auto& [form, complaint] : cases) {
        const char* said = form.complaint();
        EXPECT_STREQ(said ? said : "", complaint) << form.name << " " << form.email;
    }
}

TEST(LoginScreen, LeadsANewPlayerIntoTheLobbyAndBackOut)
{
    Shown game;
    game.start();
    Ref<MobileLoginView2> screen = game.find<MobileLoginView2>();
    ASSERT_TRUE(screen) << "nobody has played on this device";
    game.seconds(0.5);
    ASSERT_TRUE(screen->isLoaded());
    game.keepPicture("login-main");
    EXPECT_FALSE(screen->getButton("guestLoginButton")->isEnabled());

    // On the first visit, help explains the form.
    game.tap(screen->getControl("mainCreateAccountButton"));
    game.seconds(2);
    game.keepPicture("login-help");
    auto& player = game.get<model::ZAZSlotsPlayerModel>();
    EXPECT_TRUE(player.showingTutorial);
    Ref<view::BaseHelpView> help = dynamic_cast<view::BaseHelpView*>(screen->childAt(screen->numChildren() - 1));
    ASSERT_TRUE(help);
    EXPECT_FALSE(help->getButton("backButton")->isEnabled());
    for (int page = 0; page < 4; ++page) {
        game.tap(help->getControl("nextButton"));
        game.seconds(1);
    }
    EXPECT_TRUE(help->isDisposed());
    EXPECT_FALSE(player.showingTutorial);

    // The bonus shown grows with each field that the player fills in.
    auto chips = [&] { return screen->getLocLabel("accountChips")->text(); };
    EXPECT_EQ(chips(), "20,000");
    screen->getTextInput("email")->setText("a");
    EXPECT_EQ(chips(), "22,000");
    EXPECT_TRUE(screen->getTextInput("pw")->isEnabled());
    for (const char* place : {"optInText", "optInEmailButton", "optInEmailButton"})
        game.tap(screen->getControl(place));
    EXPECT_EQ(chips(), "23,000");
    game.tap(screen->getControl("choosePictureImage"));
    game.seconds(0.5);
    Ref<view::BaseView> editor = dynamic_cast<view::BaseView*>(screen->childAt(screen->numChildren() - 1));
    ASSERT_TRUE(editor && editor->getButton("saveButton", true)) << "the portrait is as good as its button";
    game.tap(screen->getControl("choosePictureImage"));
    game.seconds(0.5);
    EXPECT_FALSE(editor->isDisposed()) << "the form behind it can't be pressed";
    editor->removeFromParent(true);
    screen->getTextInput("email")->setText("");
    EXPECT_FALSE(screen->getTextInput("pw")->isEnabled());
    EXPECT_EQ(chips(), "21,000");

    // Without a name there is only a message; with one an account is created.
    game.tap(screen->getControl("createAccountButton"));
    game.seconds(0.5);
    Ref<view::MessagePopupDialogView> message = game.popups->getPopupByClass<view::MessagePopupDialogView>();
    ASSERT_TRUE(message);
    EXPECT_EQ(message->content->message, "Please tell us your name.");
    game.tap(message->getControl("okButton"));
    EXPECT_FALSE(game.popups->isModalShown());

    int map = 0;
    game.get<signals::command::DisplayMapLobbyCommandSignal>().add(game.scope.bind([&](int spec) { map = spec; }));
    game.tap(screen->getControl("username"));
    game.hand.type("Marina");
    game.keepPicture("login-form");
    game.tap(screen->getControl("createAccountButton"));
    EXPECT_FALSE(screen->getButton("createAccountButton")->isEnabled()) << "busy";
    game.seconds(3);
    EXPECT_TRUE(screen->isDisposed());
    EXPECT_EQ(player.chips, 21'000) << "as the screen has promised";
    EXPECT_EQ(game.get<model::IMasterControlProgram>().currentState(), "map_slots_lobby");
    EXPECT_EQ(map, 4001);

    // The device remembers the last login.
    const std::string marina = game.get<model::LoginModel>().userId;
    game.get<BaseSignal>("LogoutSignal").dispatch();
    game.seconds(1);
    screen = game.find<MobileLoginView2>();
    ASSERT_TRUE(screen);
    EXPECT_TRUE(screen->getButton("guestLoginButton")->isEnabled());
    EXPECT_EQ(screen->getButton("guestLoginButton")->label(), "Play as Marina");
    EXPECT_EQ(game.get<model::IMasterControlProgram>().currentState(), "top_lobby");
    game.keepPicture("login-again");
    EXPECT_EQ(game.get<model::LoginModel>().userId, "");
    game.tap(screen->getControl("guestLoginButton"));
    game.seconds(3);
    EXPECT_EQ(game.get<model::LoginModel>().userId, marina);
    EXPECT_EQ(game.get<model::IMasterControlProgram>().currentState(), "map_slots_lobby");
}

TEST(LoginScreen, LetsPlayersTryAgain)
{
    Shown game;
    game.start();
    game.seconds(0.5);
    Ref<MobileLoginView2> screen = game.find<MobileLoginView2>();
    ASSERT_TRUE(screen);
    game.tap(screen->getControl("mainExistingAccountButton"));
    game.seconds(1);
    screen->getTextInput("existingEmail")->setText("nobody@example.com");
    screen->getTextInput("existingPw")->setText("secret");
    game.tap(screen->getControl("loginAccountButton"));
    game.seconds(1);
    EXPECT_TRUE(screen->getButton("loginAccountButton")->isEnabled());
    EXPECT_TRUE(game.popups->isPopupShown<view::MessagePopupDialogView>());
    EXPECT_EQ(game.find<MobileLoginView2>(), screen) << "the same, and only one";
    game.keepPicture("login-refused");

    using device::Key;
    game.tap(game.popups->getPopupByClass<view::MessagePopupDialogView>()->getControl("okButton"));
    game.tap(screen->getControl("existingPw"));
    for (const int key : {Key::Enter, Key::Enter, Key::Escape}) {
        game.hand.key(key);
        game.seconds(1);
    }
    EXPECT_FALSE(game.popups->isModalShown()) << "one notice, however often Enter is pressed";
}
