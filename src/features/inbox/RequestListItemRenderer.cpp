#include "inbox/RequestListItemRenderer.h"
#include "inbox/Inbox.h"
#include "reflect/Describe.h"
#include "ui/controls/ProfilePic.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZImage.h"

namespace ui::listItemRenderer {

RequestListItemRenderer::RequestListItemRenderer()
    : BaseListItemRenderer("requestListItemLayout.json")
{
}

void RequestListItemRenderer::layoutComplete()
{
    auto answerWith = [this](const char* button, void (model::Inbox::*answer)(const model::Inbox::Item&)) {
        listen(getButton(button, true), display::EventType::Triggered, [this, answer] {
            const auto item = data().as<const model::Inbox::Item>();
            if (item && !hasScrolled())
                (*_inbox.*answer)(*item);
        });
    };
    answerWith("acceptAndSendButton", &model::Inbox::answer);
    answerWith("acceptOnlyButton", &model::Inbox::take);
    answerWith("dismissButton", &model::Inbox::dismiss);
}

void RequestListItemRenderer::drawDataChange(const Value& data, resources::ResourceBundle&)
{
    const auto item = data.as<const model::Inbox::Item>();
    if (!item)
        return;
    _inbox->seen(*item);
    const model::InboxLook look = _looks->of(*item);
    for (const auto& [id, text] : {std::pair{"category", &look.category}, {"title", &look.title}, {"subtitle", &look.subtitle}})
        write(id, *text);
    if (auto* button = getButton("acceptAndSendButton"))
        button->setLabel(look.button);
    if (auto* button = getButton("acceptOnlyButton")) {
        button->setVisible(!look.secondButton.empty());
        button->setLabel(look.secondButton);
    }
    for (const char* id : {"words", "buttonGroup"}) {
        if (auto* group = getLayoutGroup(id, true))
            group->invalidate(kit::Dirty::Size);
    }
    if (auto* picture = getControl<controls::ProfilePicBase>("profilePic")) {
        picture->setPlayerId(look.sender);
        picture->setVisible(look.sender != nullptr);
    }
    if (auto* icon = getZAZImage("icon")) {
        icon->setVisible(!look.sender);
        icon->setImageUrl(look.sender ? "" : look.picture);
    }
}

void RequestListItemRenderer::describe(Describe<RequestListItemRenderer>& c)
{
    c.base<BaseListItemRenderer>();
}

}
