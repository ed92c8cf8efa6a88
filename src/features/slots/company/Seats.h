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

// Who sits beside the player, and what their spins bring. One of the house's own figures may hold a place for a friend who
// doesn't play yet: whoever touches it may invite him.
class Seats : public MachinePart {
public:
    static constexpr int MAX_SEATS = 5; // that the machine shows; its bank has one more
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
    bool showFriend(int seat); // false when there is none to invite
    void showWhoSitsThere(); // in the friend's place
    void changeFriend(int seat);

    void touched(const display::TouchEvent&, int seat);
    void showOutcome(int32_t seat, double payout, const std::string& symbol, uint32_t result);
    void showPicture(int seat, uint32_t result, const std::string& symbol);
    Ref<display::DisplayObject> makePicture(uint32_t result, const std::string& symbol, display::DisplayObject& place) const;

    static constexpr int none = -1, noMore = -2;
    int _friendSeat = none; // noMore: the one who held the place has gone
    Call _friendTimer;
    bool _isBarHidden = false, _isBarClosed = false; // hidden: for good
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
