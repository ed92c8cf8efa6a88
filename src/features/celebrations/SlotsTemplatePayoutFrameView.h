#pragma once
#include "celebrations/CoinSpray.h"
#include "machines/SlotMachineSpec.h"
#include "records/GiftOffer.h"
#include "view/BaseViewMediator.h"

namespace dataModel {
struct PublishFeedData;
}
namespace device {
class Browser;
}
namespace model {
class IDrinksModel;
class LoginModel;
class WinSharing;
}
namespace service {
class IAppRatingService;
class IImageUpload;
class IPlayerService;
class ISlotsService;
class IStatsController;
}

namespace view {

// Celebrates a win over the whole screen: an ordinary one for a moment, a big one until the player has told his friends of it or
// goes on. A game has one frame on the popup layer for all its wins; the coins of small wins come from it too.
class SlotsTemplatePayoutFrameView : public BaseView {
public:
    using SlotMachineSpec = dataModel::spec::SlotMachineSpec;
    using GiftOffer = dataModel::social::GiftOffer;
    // Whose wins it celebrates.
    struct Game {
        int32_t id = 0;
        std::string name = "Blackjack", theme = "TemplatePayoutFrame"; // for the stories, and for the layout
        std::string layout = {}; // none: the usual one
        Value fields = {}; // that the layout may read
        int32_t feedId = 197; // of the story about a big win
        const char* counter = "big_win_displayed_blackjack_win";
        Ref<const SlotMachineSpec> machine = {}; // with stories of its own for each type of win
    };
    SlotsTemplatePayoutFrameView(); // a table of blackjack
    explicit SlotsTemplatePayoutFrameView(Game);
    explicit SlotsTemplatePayoutFrameView(const SlotMachineSpec&);

    enum WinType { SingleSpin, Bonus, FreeSpins, Blackjack };
    struct Win {
        double amount = 0;
        bool isBig = false;
        WinType type = SingleSpin;
        Ref<const GiftOffer> giftOffer = {}; // that the player may make to his friends
        std::string ogRewardSignedData = {}; // that the server gave along
        std::shared_ptr<const display::Bitmap> picture = {}; // of the machine at that moment, for his friends
    };
    void initPayoutFrameAndPlay(Win); // as soon as it can be shown
    // All frames share this signal. It comes once for each win, also for one of nothing, which shows no frame.
    Inject<BaseSignal> finished{"SlotsPayoutFrameFinishedSignal"};

    CoinSpray& coins() const { return *_coins; }

    // For the mediator.
    const Game& game() const { return _game; }
    const Win& win() const { return _win; }
    void hidePayoutFrame();
    void showFeedGroup(bool isShown = true); // or the gift

private:
    void addedToStage() override;
    void layoutComplete() override;
    void layoutFailed() override;
    void removeFromStage() override;
    void showPayoutFrame();
    void showBigWin();
    void showGiftOffer();
    void showPicture();
    void showPictureGift();
    void removePicture();
    void payoutFrameFinished();

    void show(const char* control, bool isShown = true);
    void play(const std::string& animation, Callback<> complete = {});

    const Game _game;
    Win _win;
    bool _isWaiting = false, _isShown = false;
    std::string _backgroundAnimation;
    const Ref<CoinSpray> _coins;
    Ref<processes::MiniProcessManager> _clock, _particleClock;

    Inject<processes::ProcessManager> _processes;
    Inject<model::WinSharing> _sharing;
    Inject<service::ISlotsService> _slots;
    InjectOptional<model::IDrinksModel> _drinks;
    InjectOptional<service::IAppRatingService> _rating;
    InjectOptional<service::IStatsController> _stats;
};

}

namespace mediator {

class SlotsTemplatePayoutFrameMediator : public ViewMediatorOf<view::SlotsTemplatePayoutFrameView> {
private:
    void registerListeners() override;
    void share();
    Ref<dataModel::PublishFeedData> makeFeed(const char* message);
    using Use = Callback<const std::string&>; // the picture's path at the content hosts; empty without one
    void withPicture(Use);
    void upload(Use);
    void sharePicture();
    void offerPictureGift();
    void sendPictureGift();
    void savePicture();
    std::vector<std::string> chosenFriends() const;

    std::shared_ptr<const display::Bitmap> _uploaded;
    std::string _uploadedPath;
    Value story() const;
    int32_t feedId() const;

    Inject<model::LoginModel> _login;
    Inject<model::WinSharing> _sharing;
    Inject<service::IPlayerService> _playerService;
    InjectOptional<device::Browser> _browser;
    InjectOptional<resources::ResourceManager> _resources;
    InjectOptional<service::IImageUpload> _images;
};

}
