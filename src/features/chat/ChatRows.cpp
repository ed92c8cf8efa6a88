#include "chat/ChatRows.h"
#include "base/Text.h"
#include "chat/ExtendedChatModel.h"
#include "chat/Lines.h"
#include "core/ProcessManager.h"
#include "display/Canvas.h"
#include "display/Touch.h"
#include "doors/Chat.h"
#include "doors/Profiles.h"
#include "kit/TextRenderer.h"
#include "records/ChatSpecs.h"
#include "reflect/Describe.h"
#include "texts/LocaleFormats.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZImage.h"
#include "ui/controls/showFace.h"

namespace ui::listItemRenderer {

using dataModel::ChatData;
using dataModel::ExtendedChatData;
using display::EventType;
using display::TouchPhase;

// Lines of the overlay

void ChatListItemRenderer::layoutComplete()
{
    listen(getZAZImage("profilePic"), EventType::Touch, &ChatListItemRenderer::showSender);
    listen(getButton("muteButton", true), EventType::Triggered, &ChatListItemRenderer::mute);
}

void ChatListItemRenderer::showSender(const display::TouchEvent& event)
{
    const auto line = data().as<const ChatData>();
    if (line && _profiles && !hasScrolled() && event.touch(getZAZImage("profilePic"), TouchPhase::Ended))
        _profiles->getPlayerProfile(line->senderId, true);
}

void ChatListItemRenderer::mute()
{
    if (const auto line = data().as<const ChatData>(); line && _muted)
        _muted->mute(line->senderId, line->playerName);
}

void ChatListItemRenderer::drawDataChange(const Value& data, resources::ResourceBundle&)
{
    const auto line = data.as<const ChatData>();
    if (!line)
        return;
    constexpr double apart = 8;
    drawHeader(*line);
    if (hasControl("bubble"))
        setHeight(drawBubble(*line) + apart);
    else if (auto* text = getLabel("chatBody")) // a plain layout, in which all rows have the same height
        text->setPlainText(oneLine(line->message));
}

void ChatListItemRenderer::drawHeader(const ChatData& line)
{
    const bool isOther = !line.isPlayer;
    layout().context.set("isOther", isOther);
    const Date here{_time->serverToClientTime(line.timestamp.milliseconds)};
    const std::string time = util::i18n::formatDate(here, false, true);
    if (auto* header = getLocLabel("chatHeader")) {
        if (header->translation().hasBundle()) // a text with places for both
            header->setData({line.playerName, time});
        else
            header->setPlainText(isOther ? line.playerName : "");
    }
    writeIfThere("chatTime", time);
    controls::showFace(layout(), getControl("profilePic"), line.playerIconUrl);
}

// The player's own lines are on the right.
double ChatListItemRenderer::drawBubble(const ChatData& line)
{
    auto* text = getLocLabel("chatBody");
    auto* emoji = getZAZImage("chatEmoji");
    for (const char* id : {"bubble", "ownBubble"})
        setShown(id, false);
    auto* bubble = getControl(line.isPlayer ? "ownBubble" : "bubble");
    if (!text || !emoji || !bubble)
        return height();
    constexpr double left = 56, tail = 8, side = 12, above = 8, below = 7;
    const double right = width() - 6;
    const bool isEmoji = !line.emoji.empty();
    emoji->setVisible(isEmoji);
    text->setVisible(!isEmoji);
    if (isEmoji) {
        layout().skinControl("chatEmoji", "Emojis/" + line.emoji);
        emoji->setX(line.isPlayer ? right - emoji->width() : left);
        return emoji->y() + emoji->height();
    }
    constexpr Color foam = 0xF4F1DE, coral = 0xFFB09C;
    const std::string message = oneLine(line.message);
    text->textFormat().align = runsLeftwards(message) ? display::TextAlign::Right : display::TextAlign::Left;
    text->textRenderer().invalidate(kit::Dirty::Styles);
    text->setColor(line.isNotice() ? coral : foam);
    text->setPlainText(message);
    text->validate();
    const double width = tail + side + std::max(text->width(), 20.) + side;
    bubble->setVisible(!line.isNotice());
    bubble->setX(line.isPlayer ? right - width : left);
    bubble->setWidth(width);
    bubble->setHeight(above + text->height() + below);
    text->setX(bubble->x() + side + (line.isPlayer ? 0 : tail));
    text->setY(bubble->y() + above);
    return bubble->y() + bubble->height();
}

void ChatListItemRenderer::describe(Describe<ChatListItemRenderer>& c)
{
    c.base<BaseListItemRenderer>();
}

// Lines of the bingo room

void BingoChatListItemRenderer::drawDataChange(const Value& data, resources::ResourceBundle&)
{
    constexpr uint32_t palette[]
        = {0xFD9081, 0xBCFEFF, 0xFEA144, 0xDEFF84, 0x82EB16, 0xD49DFF, 0x01FFCC, 0xFFF601, 0xFF3690, 0xFF76F7};
    const auto line = data.as<const ChatData>();
    auto* text = getLocLabel("chatBody");
    if (!line || !text)
        return;
    auto* emoji = getZAZImage("chatEmoji", true);
    const bool isEmoji = emoji && !line->emoji.empty();
    using util::i18n::isolated;
    const std::string speaker = line->isNotice() ? "" : isolated(line->playerName) + ": ";
    text->setPlainText(oneLine(speaker + (isEmoji ? "" : isolated(line->message))));
    text->validate();
    double end = text->y() + text->height();
    constexpr double apart = 6;
    if (emoji) {
        emoji->setVisible(isEmoji);
        if (isEmoji) {
            layout().skinControl("chatEmoji", "Emojis/" + line->emoji);
            emoji->setX(text->x() + text->width() + apart);
            end = std::max(end, emoji->y() + emoji->height());
        }
    }
    setHeight(end + apart);
    // The last digit, because ids of computer players are negative.
    const char last = line->senderId.empty() ? '0' : line->senderId.back();
    text->setColor(line->isPlayer ? 0xFFFFFF : palette[last >= '0' && last <= '9' ? last - '0' : 0]);
}

void BingoChatListItemRenderer::describe(Describe<BingoChatListItemRenderer>& c)
{
    c.base<BaseListItemRenderer>();
}

// Rows of the poker table

void ExtendedChatListItemRendererPoker::drawDataChange(const Value& data, resources::ResourceBundle&)
{
    for (const char* id : {"chatMessageLayout", "gameMessage", "displayHandLayout"})
        setShown(id, false);
    const auto row = data.as<const ExtendedChatData>();
    if (!row)
        return;
    constexpr const char* faceDown = "xx";
    const std::string shown = row->cards.empty() ? faceDown : row->cards.front();
    auto endOfText = [this] {
        const auto* text = getControl("gameMessage");
        return text ? text->x() + text->width() : 0;
    };
    switch (row->chatType) {
    case ExtendedChatData::CHAT_MSG:
        controls::showFace(layout(), getControl("profilePic"), row->playerIconUrl);
        if (auto* portrait = getControl(hasControl("portrait") ? "portrait" : "profilePic"); portrait && !portrait->mask()) {
            auto circle = make<display::Canvas>();
            const double radius = portrait->width() / portrait->scaleX() / 2;
            circle->circle(radius, radius, radius);
            portrait->setMask(circle);
        }
        setShown("chatMessageLayout", true);
        return showText("chatMessage", *row);
    case ExtendedChatData::GAME_MSG:
        return showText("gameMessage", *row);
    case ExtendedChatData::HAND_DISPLAY:
        return showCards(row->cards, 0);
    case ExtendedChatData::GAME_MSG_AND_HAND_DISPLAY:
        showText("gameMessage", *row);
        return showCards(row->cards, endOfText());
    case ExtendedChatData::GAME_MSG_AND_HAND_DISPLAY_LEFT:
        showText("gameMessage", *row);
        return showCards({shown, faceDown}, endOfText());
    case ExtendedChatData::GAME_MSG_AND_HAND_DISPLAY_RIGHT:
        showText("gameMessage", *row);
        return showCards({faceDown, shown}, endOfText());
    }
}

void ExtendedChatListItemRendererPoker::showText(const char* id, const ExtendedChatData& row)
{
    auto* label = getLabel(id);
    if (!label)
        return;
    if (auto* renderer = dynamic_cast<kit::FieldTextRenderer*>(&label->textRenderer()))
        renderer->setIsHTML(row.isMarkup());
    if (const double room = width() - label->x(); room > 0) // the lists have different widths
        label->setMaxWidth(room);
    label->setPlainText(row.isMarkup() ? ExtendedChatData::onDark(row.message) : row.message);
    label->setVisible(true);
    label->validate();
    if (label->height() > 0)
        setHeight(label->height());
}

void ExtendedChatListItemRendererPoker::showCards(const std::vector<std::string>& codes, double x)
{
    auto* hand = getControl("displayHandLayout");
    if (!hand)
        return;
    for (int i = 0; i < numCards; ++i) {
        const std::string id = "card" + std::to_string(i);
        const bool isThere = size_t(i) < codes.size();
        setShown(id, isThere);
        if (!isThere)
            continue;
        layout().skinControl(id, "HighVisMiniCardDeck/" + lowerCase(codes[size_t(i)]));
    }
    hand->setX(x);
    hand->setVisible(true);
    setHeight(hand->height());
}

void ExtendedChatListItemRendererPoker::describe(Describe<ExtendedChatListItemRendererPoker>& c)
{
    c.base<BaseListItemRenderer>();
}

// Emoji

void EmojiListItemRenderer::drawDataChange(const Value& data, resources::ResourceBundle&)
{
    if (const auto emoji = data.as<const dataModel::spec::EmojisSpec>())
        layout().skinControl("emojiImage", "Emojis/" + emoji->iconURL);
}

void EmojiListItemRenderer::describe(Describe<EmojiListItemRenderer>& c)
{
    c.base<BaseListItemRenderer>();
}

}

namespace ui::controls {

void EmojiPackageButton::layoutComplete()
{
    listen(*this, display::EventType::Triggered, [this] {
        if (_package)
            _package->onClick(_package->id);
    });
}

void EmojiPackageButton::drawDataChange(const Value& data, resources::ResourceBundle&)
{
    const auto package = data.as<const dataModel::spec::EmojisPackage>();
    if (!package || package == _package)
        return;
    _package = package;
    layout().skinControl("emojiImage", "Emojis/" + package->iconURL);
    setShown("emojiImage", true);
}

void EmojiPackageButton::removeFromStage()
{
    setVisible(false);
    _package = nullptr; // the layout is created again, so it has to be filled again
}

void EmojiPackageButton::describe(Describe<EmojiPackageButton>& c)
{
    c.base<BaseListItemRenderer>();
}

}
