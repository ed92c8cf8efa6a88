#include "chat/ChatView.h"
#include "chat/ChatModel.h"
#include "chat/MutedPlayers.h"
#include "kit/TextInput.h"
#include "player/PlayerModel.h"
#include "records/ChatSpecs.h"
#include "records/IGameSpecs.h"
#include "sounds/ISoundManager.h"
#include "texts/Translation.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZList.h"

namespace view {

ChatView::ChatView(const std::string& layout)
    : BaseView(layout.empty() ? "chatViewLayout.json" : layout)
{
    _showActivity = false;
}

}

namespace mediator {

using dataModel::spec::EmojisPackage;
using dataModel::spec::EmojisSpec;
using display::EventType;

void ChatViewMediator::registerListeners()
{
    registerLines();
    registerInput();
    registerEmojis();
    addButtonListeners("closeButton", &ChatViewMediator::close);
    view().whenTouched(getControl("offTarget", true), bind([this] { close(); }));
}

void ChatViewMediator::layoutComplete()
{
    if (auto* input = getTextInput("chatInput"))
        input->setFocus();
}

void ChatViewMediator::onKeyUp(const display::KeyEvent& key)
{
    key.code == device::Key::Escape ? close() : ViewMediatorOf::onKeyUp(key);
}

void ChatViewMediator::close()
{
    _sounds->playSoundFromList(sounds::clickSound);
    _chat->setChatView(false);
}

// Writing

void ChatViewMediator::registerInput()
{
    auto* input = getTextInput("chatInput");
    if (!input)
        return;
    input->setPrompt(util::i18n::Translation::get("UI", "chat_enter_text_here"));
    listen(*input, "enter", &ChatViewMediator::send);
    addButtonListeners("sendChatButton", [this, input] {
        send();
        input->setFocus();
    });
    for (int i = 0; i < getControlGroupLength("quickChatButton"); ++i) {
        auto* button = getButtonFromGroup("quickChatButton", i);
        listen(button, EventType::Triggered, [this, button, input] {
            _chat->sendChatMessage(button->label());
            input->setFocus(); // what is typed next belongs to the chat, not to the game
        });
    }
}

void ChatViewMediator::send()
{
    auto* input = getTextInput("chatInput");
    _chat->sendChatMessage(input->text());
    input->setText("");
}

void ChatViewMediator::registerEmojis()
{
    auto* packages = getList("emojiPackages", true);
    auto* emojis = getList("emojis", true);
    if (!packages || !emojis)
        return;
    std::vector<Value> open;
    for (const auto& each : _specs->getSpecs<EmojisPackage>()) {
        if (!isOpen(*each))
            continue;
        each->onClick = bind(&ChatViewMediator::showEmojisOf);
        open.push_back(each);
    }
    std::ranges::sort(open, {}, [](const Value& each) { return each.as<const EmojisPackage>()->id; });
    setContextValue("hasEmojis", !open.empty());
    if (open.empty())
        return;
    showEmojisOf(open.front().as<const EmojisPackage>()->id);
    packages->setDataProvider(make<kit::ListCollection>(std::move(open)));
    listen(*emojis, EventType::Change, &ChatViewMediator::sendEmoji);
    addButtonListeners("emojiButton", [this] {
        setContextValue("showsEmojis", !getContextValue("showsEmojis").truth());
        getTextInput("chatInput")->setFocus();
    });
}

bool ChatViewMediator::isOpen(const EmojisPackage& package) const
{
    return package.isFree() || std::ranges::find(_player->unlockedEmojiPacks, package.id) != _player->unlockedEmojiPacks.end();
}

void ChatViewMediator::showEmojisOf(int32_t id)
{
    std::vector<Value> emojis;
    if (const auto package = _specs->getSpec<EmojisPackage>(id)) {
        for (const int32_t emoji : package->packageIds) {
            if (const auto spec = _specs->getSpec<EmojisSpec>(emoji))
                emojis.push_back(spec);
        }
    }
    getList("emojis")->setDataProvider(make<kit::ListCollection>(std::move(emojis)));
    getTextInput("chatInput")->setFocus();
}

void ChatViewMediator::sendEmoji()
{
    auto* emojis = getList("emojis");
    const auto chosen = emojis->selectedItem().as<const EmojisSpec>();
    if (!chosen)
        return;
    _chat->sendChatMessage(":" + chosen->iconURL + ":");
    emojis->setSelectedIndex(-1);
    setContextValue("showsEmojis", false);
    getTextInput("chatInput")->setFocus();
}

// Reading

void ChatViewMediator::registerLines()
{
    auto* lines = getList("chatList");
    if (!lines)
        return;
    lines->setDataProvider(_chat->chat());
    lines->followEnd();
    listen(_muted->changed, &ChatViewMediator::showMuted);
    addButtonListeners("mutedButton", [this] { setContextValue("showsMuted", !getContextValue("showsMuted").truth()); });
    listen(getList("mutedList", true), EventType::Change, &ChatViewMediator::forgive);
    showMuted();
}

void ChatViewMediator::showMuted()
{
    std::vector<Value> players;
    for (const auto& [id, name] : _muted->list().entries())
        players.push_back(Value::map({{"id", std::string_view(id)}, {"name", name}}));
    setContextValue("numMuted", players.size());
    if (players.empty())
        setContextValue("showsMuted", false);
    if (auto* muted = getList("mutedList", true))
        muted->setDataProvider(make<kit::ListCollection>(std::move(players)));
}

void ChatViewMediator::forgive()
{
    auto* muted = getList("mutedList");
    const Value chosen = muted->selectedItem();
    if (!chosen.has("id"))
        return;
    muted->setSelectedIndex(-1); // somebody else takes this place, and a tap there must select them
    // Later, because unmuting replaces the list while it still handles this event.
    later(0, [this, chosen] { _muted->unmute(chosen["id"].toText()); });
}

}
