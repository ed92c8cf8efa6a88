#pragma once
#include "games/LobbyButtonData2.h"
#include "view/BaseView.h"

namespace display {
class TouchEvent;
}
namespace model {
class ExperimentModel;
class Jackpots;
class ISlotsBankModel;
class LoginModel;
class ZAZSlotsPlayerModel;
}
namespace signals {
struct DisplayInsufficientFundsSignal;
}

namespace ui::controls {

class AnimatedLabel;
class LocLabel;

// A lobby's tile for one game, with its state, countdown and jackpot.
class LobbyButton2 : public view::BaseView {
public:
    using Data = dataModel::LobbyButtonData2;
    LobbyButton2();
    void setData(Ref<Data>, bool force = false); // none: an empty tile
    const Ref<Data>& data() const { return _data; }

    // The skin of the frame, "ComingSoonHighLimit", "Locked" ...
    static const char* skinFor(const Data&, bool isTimeLocked);
    static std::string timeLeft(double seconds); // "23:59:59"; from one day on the number of days
    static void describe(Describe<LobbyButton2>&);

protected:
    void layoutComplete() override;
    void removeFromStage() override;

private:
    void reset();
    void build();
    void showIcon();
    void showName();

    // The texts at the bottom are shown in turn.
    LocLabel* addInfoText(const char* text, std::vector<Value> data = {});
    void startInfoTexts();
    void showNextInfoText();

    void countDown(LocLabel&, Date to);
    void updateCountdown();

    void followJackpot();
    void showJackpot(); // each frame

    void updateSocialSpins();
    void tournamentTokensChanged();
    void onTouch(const display::TouchEvent&);
    void tapped();
    void hover(const display::TouchEvent&);
    void sparkle() const;

    Ref<Data> _data;
    std::optional<Rect> _iconClip; // from the layout
    bool _isTimeLocked = false; // until its start date
    int _infoText = 0; // index of the next one
    Weak<LocLabel> _countdownText;
    Date _countdownEnd; // server time
    Call _countdown, _infoTexts, _jackpotSetUp;

    Weak<AnimatedLabel> _jackpot;
    double _shownJackpot = unset, _lastFrame = 0;
    double _nameSize = unset; // of its letters, from the layout
    int _hoveringTouch = -1;

    Inject<model::ExperimentModel> _experiments;
    Inject<model::Jackpots> _jackpots;
    Inject<model::LoginModel> _login;
    Inject<model::ZAZSlotsPlayerModel> _player;
    InjectOptional<model::ISlotsBankModel> _bank;
    Inject<sounds::ISoundManager> _soundLists;
    Inject<processes::ProcessManager> _time;
    Inject<signals::DisplayInsufficientFundsSignal> _insufficientFunds;
    Inject<BaseSignal> _jackpotsArrived{"JackpotDataRecievedSignal"}, _refreshLobby{"RefreshLobbyData"};
};

}
