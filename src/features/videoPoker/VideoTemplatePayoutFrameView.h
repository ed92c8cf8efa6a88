#pragma once
#include "videoPoker/VideoPokerData.h"
#include "view/BaseViewMediator.h"

namespace model {
class IDrinksModel;
class LoginModel;
class WinSharing;
}
namespace service {
class IAppRatingService;
class IPlayerService;
class ISlotsService;
}

namespace view {

// Celebrates a big win over the whole screen until the player has told his friends of it or goes on. A machine has one frame for
// all its wins.
class VideoTemplatePayoutFrameView : public BaseView {
public:
    using VideoPokerSpec = dataModel::spec::VideoPokerSpec;
    using GiftOffer = dataModel::social::GiftOffer;
    explicit VideoTemplatePayoutFrameView(Ref<const VideoPokerSpec>);

    void initPayoutFrameAndPlay(double winAmount, Ref<const GiftOffer> = nullptr, const std::string& ogRewardSignedData = {});
    // Shared with the frames of the slot machines. It comes once for each win, also when no frame can be shown.
    Inject<BaseSignal> finished{"SlotsPayoutFrameFinishedSignal"};

    // For the mediator.
    const VideoPokerSpec& videoMachineSpec() const { return *_spec; }
    double winAmount() const { return _winAmount; }
    const Value& openGraphObject() const { return _story; }
    const Ref<const GiftOffer>& giftOffer() const { return _giftOffer; }
    kit::TextInput* messageInput() const; // none: the layout has no place for it
    void showFeedGroup(bool isShown = true);
    void hidePayoutFrame();

private:
    void addedToStage() override;
    void layoutComplete() override;
    void layoutFailed() override;
    void removeFromStage() override;
    void offerSharing();
    void showPayoutFrame();
    void show(const char* control, bool isShown = true);
    void play(const std::string& animation, Callback<> complete = {});

    const Ref<const VideoPokerSpec> _spec;
    double _winAmount = 0;
    Ref<const GiftOffer> _giftOffer;
    std::string _signedData;
    Value _story;
    bool _isWaiting = false, _isShown = false;
    Ref<processes::MiniProcessManager> _clock;

    Inject<model::WinSharing> _sharing;
    Inject<processes::ProcessManager> _processes;
    Inject<service::ISlotsService> _slots;
    InjectOptional<model::IDrinksModel> _drinks;
    InjectOptional<service::IStatsController> _stats;
};

}

namespace mediator {

class VideoTemplatePayoutFrameMediator : public ViewMediatorOf<view::VideoTemplatePayoutFrameView> {
    void registerListeners() override;
    void layoutComplete() override;
    void choseFriends();
    void sendGift();
    void share();
    void close();

    Inject<model::LoginModel> _login;
    Inject<model::WinSharing> _sharing;
    Inject<service::IPlayerService> _playerService;
    InjectOptional<service::IAppRatingService> _rating;
};

}
