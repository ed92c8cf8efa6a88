#pragma once
#include "doors/Chat.h"
#include "view/BaseViewMediator.h"

namespace kit {
class List;
}
namespace model {
class ChatModel;
class PlayerModel;
}

namespace view {

// What is said at a table, over it.
class ChatView : public BaseView {
public:
    explicit ChatView(const std::string& layout = {});
    static Value rowOf(const dataModel::ChatData&); // as its rows read it
};

}

namespace mediator {

class ChatViewMediator : public ViewMediatorOf<view::ChatView> {
private:
    void registerListeners() override;
    void layoutComplete() override;
    void onRemoveFromStage() override;
    void onKeyUp(const display::KeyEvent&) override;
    void send();
    void say(const std::string& text);
    void lineAdded();

    kit::List* _lines = nullptr;
    Inject<model::ChatModel> _chat;
    Inject<model::PlayerModel> _player;
    Inject<service::IChatService> _service;
};

}
