#include "celebrations/WinSharing.h"
#include "doors/Slots.h"
#include "kit/TextInput.h"
#include "player/CTRLimiterModel.h"
#include "texts/Translation.h"

namespace model {

bool WinSharing::isOffered() const
{
    return _limiter->allowOGPublish();
}

void WinSharing::askFor(kit::TextInput* message)
{
    if (!message)
        return;
    message->setPrompt(util::i18n::Translation::get("UI", "openGraphWinPrompt"));
    listen(*message, display::EventType::FocusIn, [this] { _slots->keepAlive(); });
}

Ref<dataModel::PublishFeedData> WinSharing::makeFeed(const Win& win, kit::TextInput* message)
{
    auto feed = make<dataModel::PublishFeedData>();
    feed->feedSpecId = win.feedId;
    feed->appData = int32_t(std::min(win.amount, double(std::numeric_limits<int32_t>::max())));
    feed->customData = win.story;
    feed->explicitlyShared = win.explicitlyShared;
    if (message && message->visible() && win.explicitlyShared) {
        feed->message = message->text();
        message->setText("");
    }
    return feed;
}

void WinSharing::publish(const dataModel::PublishFeedData& feed)
{
    _publish->dispatch(feed);
}

}
