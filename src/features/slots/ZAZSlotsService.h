#pragma once
#include "doors/Slots.h"
#include "games/ILeavableGame.h"
#include "player/BasePlayerService.h"
#include "records/MessagePopupContent.h"

class Injector;

namespace model {
class ActionModel;
class ConsoleModel;
class IDrinksModel;
class IMasterControlProgram;
class ProgressTrackerModel;
class SlotsBankModel;
class SocialEventModel;
class VersionModel;
}
namespace dataModel::slots {
struct SlotsBankData;
}
namespace data::betable {
struct SlotsBetResponse;
}
namespace util {
class SlotsUtil;
}

namespace service {

class IAdjustService;
class IPlayerService;
class IStatsController;

// Sends the requests of slot machines, and applies the answers to the player, the bank and the queue of the bank's actions. Only
// one request runs at a time: a new one replaces a running poll, but is dropped while anything else is running. Only leave()
// waits for its turn, and seats in tournaments and games of skill replace whatever is running.
class ZAZSlotsService : public BasePlayerService, public ISlotsService, public ILeavableGame {
public:
    static constexpr double MS_SINCE_LAST_UPDATE_FOR_NEW_POLL = 6000;
    static constexpr int MAX_SPIN_REQUEST_TIME = 10'000; // milliseconds
    static constexpr const char* TOO_FAST = "Too fast";

    ZAZSlotsService() { repeatsRequests = true; }

    bool isReady() const override { return !halt; }
    bool isProcessing() const override { return BaseService::isProcessing(); }
    void abort() override;
    void setResponseClass(const Class& type) override { _responseClass = &type; }

    void sit(int32_t specId) override;
    void sitWithFriend(const std::string& friendId, int32_t specId) override;
    void sitAtTournament(int32_t specId, const std::string& friendId) override;
    void sitAtPremiumTournament(int32_t specId, int32_t entryId, const std::string& friendId) override;
    void sitAtTokenTournament(int32_t specId, const std::string& friendId) override;
    void tournamentRematch() override;
    bool leave() override; // during a spin the request is sent after the spin's answer
    const char* questionBeforeLeaving() const override;

    void bet(double lineBet, const Paylines&, double bankId) override;
    void freeSpin(double bankId) override;
    void socialSpin(double bankId) override;

    void getSlotsBank() override;
    void keepAlive() override;
    void startAutoKeepAlive() override;
    void stopAutoKeepAlive() override;
    void skillGameRequest(const Value& fields) override;

protected:
    void onLoadError(const net::HttpAnswer&) override;
    void onRefusal(const std::string& path, const dataModel::Response&) override; // the machine tells about seats and spins

private:
    using Response = dataModel::Response;
    template <class F> bool ask(const char* path, Value fields, F answered, Terms = {});
    Terms patient(Terms = {}); // the first request after a poll was due gets the long timeout of a poll
    void enterTournament(const std::string& friendId, Value fields, Terms = {});
    bool spin(Value fields, double bankId, double price = 0); // false: the game is about to reload, nothing was sent
    void watch();

    void seated(const Value& answer, const Response&);
    void takeSeat(const Value& answer);
    void refuseSeat(const std::string& message);
    void spun(const Value& answer, const Response&);
    void apply(const data::betable::SlotsBetResponse&);
    void bankArrived(const Value& answer, const Response&);
    void applyBank(const Value& answer, const Response&);
    void takeBank(const dataModel::slots::SlotsBankData&);
    void checkSeats(const dataModel::slots::SlotsBankData&);
    void left(const Value& answer);
    void skillGameAnswered(const Value& answer);
    void finish(const Value& answer); // the last step for every answer

    const Class* _responseClass = nullptr; // null: SlotsBetResponse
    Call _watch, _autoKeepAlive;
    int _autoKeepAlives = 0;
    double _lastKeepAlive = 0;
    bool _isApplyingBank = false, _leavesNext = false, _isPatient = false;
    int _answers = 0; // number of answers that contained actions

    Inject<Injector> _injector;
    Inject<model::SlotsBankModel> _bank;
    Inject<model::ActionModel> _actions;
    Inject<model::ConsoleModel> _console;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::SocialEventModel> _socialEvents;
    Inject<model::VersionModel> _version;
    Inject<util::SlotsUtil> _machines;
    InjectOptional<model::IDrinksModel> _drinks;
    InjectOptional<model::ProgressTrackerModel> _progress;
    InjectOptional<IAdjustService> _adjust;
    InjectOptional<IPlayerService> _players;
    Inject<IStatsController> _stats;
    Inject<signals::BetableSlotsBetResponseSignal> _spun;
    Inject<signals::SlotsBetFailure> _failed;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    Inject<BaseSignal> _leaveTable{"LeaveTableCommandSignal"}, _returnToLobby{"ForceReturnToLobbySignal"},
        _hideLoading{"HideLoadingViewSignal"};
};

}
