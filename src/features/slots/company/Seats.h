#pragma once
#include "resources/ResourceRef.h"
#include "slots/machine/MachinePart.h"

namespace dataModel::slots {
struct SlotMachinePlayer;
}
namespace model {
class IDrinksModel;
class IMFSModel;
}
namespace service {
class IStatsService;
}
namespace ui::controls {
class ZAZParticleTouch;
}
namespace view {
class IInterstitialManager;
}

namespace mediator {

// Shows the other players at the machine and what they win. The seat of one bot may show a friend who doesn't play yet; a touch
// on it opens the invitation.
class Seats : public MachinePart {
public:
    static constexpr int MAX_SEATS = 5; // shown by the machine; the bank has one more
    static constexpr double friendTime = 360; // seconds until another friend is shown

    explicit Seats(SlotMachineMediator&);
    void setUp() override;
    void introEnds(bool wasSeen) override;
    void greatWinShows(bool isShown) override;

private:
    using Player = dataModel::slots::SlotMachinePlayer;
    void setUpTouchParticles();
    void toggleBar();
    void arrive(const Player&);
    void leave(int32_t seat);
    void fill(const Player&, int seat);
    void name(const dataModel::PlayerIdentity&, int seat);
    void show(int seat, bool isShown);
    void showTier(const Player&, int seat);
    void showFrame(int seat, bool invites);
    void skin(const char* group, int seat, const std::string& texture);
    bool showFriend(int seat); // false: there is no friend to invite
    void showWhoSitsThere(); // the bot instead of the friend
    void changeFriend(int seat);

    void touched(int seat);
    void showOutcome(int32_t seat, double payout, const std::string& symbol, uint32_t result);
    void showPicture(int seat, uint32_t result, const std::string& symbol);
    Ref<display::DisplayObject> makePicture(uint32_t result, const std::string& symbol, display::DisplayObject& place) const;

    static constexpr int none = -1, noMore = -2;
    int _friendSeat = none; // noMore: the bot whose seat showed a friend has left; no other friend is shown
    Call _friendTimer;
    bool _isBarHidden = false, _isBarClosed = false; // hidden: this machine never shows the bar; closed: the player can open it
    Ref<ui::controls::ZAZParticleTouch> _particles;

    Inject<model::SlotsBankModel> _bank;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<model::IGameSpecs> _specs;
    InjectOptional<model::IDrinksModel> _drinks;
    InjectOptional<model::IMFSModel> _friends;
    InjectOptional<service::IStatsService> _profiles;
    InjectOptional<view::IInterstitialManager> _interstitials;
    InjectOptional<std::string> _product{"product"};
};

}
