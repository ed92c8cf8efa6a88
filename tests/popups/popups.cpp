#include "Shown.h"
#include "ui/controls/ZAZButton.h"
#include "view/MessagePopupDialogView.h"

using dataModel::MessagePopupContent;
using view::MessagePopupDialogView;

TEST(MessagePopups, AnswerThroughTheirButtons)
{
    Shown game;
    auto content = make<MessagePopupContent>();
    content->title = "Leave the table?";
    content->message = "Your bets stay where they are.";
    content->button = "{UI.generic_ok}";
    content->cancelButton = "Stay";
    game.get<signals::DisplayMessagePopupSignal>().dispatch(*content);
    game.seconds(0.5);
    auto* popup = game.popups->getPopupByClass<MessagePopupDialogView>();
    ASSERT_TRUE(popup);
    EXPECT_TRUE(popup->isLoaded());
    game.keepPicture("message");
}
