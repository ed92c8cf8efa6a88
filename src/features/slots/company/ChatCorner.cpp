#include "slots/company/ChatCorner.h"
#include "animations/AnimationUtil.h"
#include "doors/Slots.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/showFace.h"

namespace mediator {

ChatCorner::ChatCorner(SlotMachineMediator& machine)
    : MachinePart(machine)
{
}

void ChatCorner::setUp()
{
    auto* button = view().getButton("chatButton", true);
    if (button)
        button->setVisible(bool(_chat));
    if (!_chat)
        return;
    listen(button, display::EventType::Triggered, &ChatCorner::open);
    listen(_chat->onNewChatMessage, &ChatCorner::said);
    listen(_chat->onOpened, [this] { view().setContextValue("newChatCount", _unread = 0); });
}

// The next machine has a chat of its own.
void ChatCorner::disposing()
{
    if (_chat) {
        _chat->setChatView(false);
        _chat->clearChatHistory();
    }
    MachinePart::disposing();
}

void ChatCorner::open()
{
    _service->keepAlive();
    _chat->setChatView(true);
}

void ChatCorner::said(const dataModel::ChatData& line)
{
    if (_chat->isChatViewVisible() || line.isPlayer)
        return;
    view().setContextText("chatToasterText", line.message);
    view().setContextValue("hasChatToasterText", line.emoji.empty());
    if (auto* emoji = view().getControl("chatToasterEmoji", true)) {
        emoji->setVisible(!line.emoji.empty());
        if (emoji->visible())
            view().layout().skinControl("chatToasterEmoji", "Emojis/" + line.emoji);
    }
    ui::controls::showFace(view().layout(), view().getControl("chatToasterProfilePic", true), line.playerIconUrl);
    view().setContextValue("newChatCount", ++_unread);
    view().setContextValue("showsChatToaster", true);
    constexpr double readingTime = 6; // seconds; after that only the badge shows that there is a message
    _hiding = later(readingTime, [this] { view().setContextValue("showsChatToaster", false); });
    constexpr double drawTime = 0.001; // seconds until the badge has its new size
    later(drawTime, [this] {
        if (auto* badge = view().getControl("chatNotif", true))
            animations::AnimationUtil::setPivotPoint(*badge, 1, 0);
    });
}

}
