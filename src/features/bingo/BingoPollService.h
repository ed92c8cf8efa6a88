#pragma once
#include "bingo/BingoRoomModel.h"
#include "server/BaseService.h"

namespace model {
class ActionModel;
class ConsoleModel;
class SocialEventModel;
}
namespace processes {
class ProcessManager;
}
namespace signals {
struct DisplayMessagePopupSignal;
}

namespace service {

// Hears what happens in the hall, and lets it happen in the model: each thing at its time, one in a frame. The server keeps a
// question until it has news.
class BingoPollService : public BaseService {
public:
    void start() override;
    void startPolling();
    void stopPolling();

protected:
    void postConstruct() override;

private:
    void ask();
    void answered(const dataModel::bingo::BingoRoomResponse&);
    void take(const dataModel::bingo::BingoRoomData&);
    void closed(const std::string& message);
    void playNext();
    void play(const dataModel::action::ActionData&);

    bool _isPolling = false;
    int _visit = 0, _answers = 0;
    Call _playback, _again;

    Inject<model::ActionModel> _actions;
    Inject<model::BingoRoomModel> _room;
    Inject<model::ConsoleModel> _console;
    Inject<model::SocialEventModel> _socialEvents;
    Inject<processes::ProcessManager> _processes;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    Inject<BaseSignal> _leaveTable{"LeaveTableCommandSignal"};
};

}
