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
namespace sounds {
class ISoundManager;
}

namespace view {

// Celebrates a win over the whole screen: an ordinary win for a moment, a big win until the player shares it or closes the frame.
// Each game has one frame on the popup layer for all its wins, and also uses its coins for small wins.
class SlotsTemplatePayoutFrameView : public BaseView {
public:
    using SlotMachineSpec = dataModel::spec::SlotMachineSpec;
    using GiftOffer = dataModel::social::GiftOffer;
    // The game whose wins are shown.
    struct Game {
        int32_t id = 0;
        std::string name = "Blackjack", theme = "TemplatePayoutFrame"; // for shared stories and for the layout
        std::string layout = {}; // empty: the default layout
        Value fields = {}; // added to the layout's context
        int32_t feedId = 197; // the story about a big win
        const char* counter = "big_win_displayed_blackjack_win";
        Ref<const SlotMachineSpec> machine = {}; // null for other games; machines have a story for each type of win
    };
    SlotsTemplatePayoutFrameView(); // for blackjack tables
    explicit SlotsTemplatePayoutFrameView(Game);
    explicit SlotsTemplatePayoutFrameView(const SlotMachineSpec&);

    enum WinType { SingleSpin, Bonus, FreeSpins, Blackjack };
    struct Win {
        double amount = 0;
        bool isBig = false;
        WinType type = SingleSpin;
        Ref<const GiftOffer> giftOffer = {}; // gifts that the player may send to friends
        std::string ogRewardSignedData = {}; // the server's signature for the shared story
        std::shared_ptr<const display::Bitmap> picture = {}; // the machine at the moment of the win, to be shared
    };
    void initPayoutFrameAndPlay(Win); // waits for the layout if necessary
    // Sent once for each win, also for a win of 0, which shows no frame. All frames share this signal.
    Inject<BaseSignal> finished{"SlotsPayoutFrameFinishedSignal"};

    CoinSpray& coins() const { return *_coins; }

    // For the mediator.
    const Game& game() const { return _game; }
    const Win& win() const { return _win; }
    Value openGraphObject(const Win&) const; // what the player's page says about the win
    void hidePayoutFrame();
    kit::TextInput* messageInput() const; // layouts name it in two ways
    void showFeedGroup(bool isShown = true); // the buttons that share the win; showing them hides the gift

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
    Inject<service::IStatsController> _stats;
};

}

namespace mediator {

class SlotsTemplatePayoutFrameMediator : public ViewMediatorOf<view::SlotsTemplatePayoutFrameView> {
private:
    void registerListeners() override;
    void share();
    Ref<dataModel::PublishFeedData> makeFeed(kit::TextInput* message);
    // Receives the uploaded picture's path on the content server; empty without a picture.
    using Use = Callback<const std::string&>;
    void withPicture(Use);
    void upload(Use);
    void sharePicture();
    void offerPictureGift();
    void sendPictureGift();
    void savePicture();
    std::vector<std::string> chosenFriends() const;

    std::shared_ptr<const display::Bitmap> _uploaded, _uploading;
    std::string _uploadedPath;
    std::vector<Use> _uses; // they wait for the upload
    int32_t feedId() const;

    Inject<model::LoginModel> _login;
    Inject<model::WinSharing> _sharing;
    Inject<service::IPlayerService> _playerService;
    Inject<sounds::ISoundManager> _sounds;
    InjectOptional<device::Browser> _browser;
    InjectOptional<resources::ResourceManager> _resources;
    InjectOptional<service::IImageUpload> _images;
};

}
