#pragma once
#include "view/BaseViewMediator.h"

namespace dataModel::spec {
struct EmojisPackage;
}
namespace model {
class ChatModel;
class IGameSpecs;
class MutedPlayers;
class PlayerModel;
}

namespace sounds {
class ISoundManager;
}

namespace view {

// The chat over a table.
class ChatView : public BaseView {
public:
    explicit ChatView(const std::string& layout = {});
};

}

namespace mediator {

class ChatViewMediator : public ViewMediatorOf<view::ChatView> {
private:
    void registerListeners() override;
    void layoutComplete() override;
    void onKeyUp(const display::KeyEvent&) override;
    void close();

    // Writing
    void registerInput();
    void send();
    void registerEmojis();
    bool isOpen(const dataModel::spec::EmojisPackage&) const;
    void showEmojisOf(int32_t package);
    void sendEmoji();

    // Reading
    void registerLines();
    void showMuted();
    void forgive();

    Inject<model::ChatModel> _chat;
    Inject<model::IGameSpecs> _specs;
    Inject<model::MutedPlayers> _muted;
    Inject<model::PlayerModel> _player;
    Inject<sounds::ISoundManager> _sounds;
};

}
