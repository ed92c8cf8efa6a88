#pragma once
#include "ui/listItemRenderer/BaseListItemRenderer.h"

namespace dataModel {
struct ChatData;
struct ExtendedChatData;
}
namespace dataModel::spec {
struct EmojisPackage;
}
namespace model {
class IMutedPlayers;
}
namespace service {
class IStatsService;
}

namespace ui::listItemRenderer {

// A chat line in a bubble. The item is a ChatData. A tap on the picture opens the sender's profile, the button of a selected line
// mutes the sender.
class ChatListItemRenderer : public BaseListItemRenderer {
public:
    explicit ChatListItemRenderer(std::string viewLayoutUrl = "chatListItemLayout.json")
        : BaseListItemRenderer(std::move(viewLayoutUrl))
    {
    }
    static void describe(Describe<ChatListItemRenderer>&);

protected:
    void layoutComplete() override;
    void drawDataChange(const Value& data, resources::ResourceBundle&) override;

private:
    void drawHeader(const dataModel::ChatData&);
    double drawBubble(const dataModel::ChatData&); // returns its lower edge
    void showSender(const display::TouchEvent&);
    void mute();

    Inject<processes::ProcessManager> _time;
    InjectOptional<model::IMutedPlayers> _muted;
    InjectOptional<service::IStatsService> _profiles;
};

// A chat line without a bubble, for the bingo room. Each sender has a colour.
class BingoChatListItemRenderer : public BaseListItemRenderer {
public:
    BingoChatListItemRenderer()
        : BaseListItemRenderer("bingoChatListItemLayout.json")
    {
    }
    static void describe(Describe<BingoChatListItemRenderer>&);

protected:
    void drawDataChange(const Value& data, resources::ResourceBundle&) override;
};

// A row at the poker table: a chat line, an event, cards, or an event with cards. The item is an ExtendedChatData.
class ExtendedChatListItemRendererPoker : public BaseListItemRenderer {
public:
    ExtendedChatListItemRendererPoker()
        : BaseListItemRenderer("poker/dialogs/extendedChatListItemRendererPoker.json")
    {
    }
    static void describe(Describe<ExtendedChatListItemRendererPoker>&);

protected:
    void drawDataChange(const Value& data, resources::ResourceBundle&) override;

private:
    static constexpr int numCards = 5;
    void showText(const char* label, const dataModel::ExtendedChatData&);
    void showCards(const std::vector<std::string>& codes, double x);
};

// An emoji in a list. The item is an EmojisSpec.
class EmojiListItemRenderer : public BaseListItemRenderer {
public:
    EmojiListItemRenderer()
        : BaseListItemRenderer("emojiListItemLayout.json")
    {
    }
    static void describe(Describe<EmojiListItemRenderer>&);

protected:
    void drawDataChange(const Value& data, resources::ResourceBundle&) override;
};

}

namespace ui::controls {

// A package in the list of emoji packages. The item is an EmojisPackage; a tap calls its onClick.
class EmojiPackageButton : public listItemRenderer::BaseListItemRenderer {
public:
    EmojiPackageButton()
        : BaseListItemRenderer("emojiPackageButtonLayout.json")
    {
    }
    static void describe(Describe<EmojiPackageButton>&);

protected:
    void layoutComplete() override;
    void drawDataChange(const Value& data, resources::ResourceBundle&) override;
    void removeFromStage() override;

private:
    Ref<const dataModel::spec::EmojisPackage> _package;
};

}
