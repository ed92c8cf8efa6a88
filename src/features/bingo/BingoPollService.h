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

// Polls the server for the events of the hall and applies them to BingoRoomModel when they are due, at most one per frame. The
// server answers a poll only when there is news.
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
