#pragma once
#include "profiles/ProfileTab.h"
#include <array>

namespace model {
class IGameSpecs;
class ZAZSlotsPlayerModel;
}
namespace service {
class IKeyPlea;
class IPlayerService;
class IViralService;
}
namespace signals {
struct DisplayMessagePopupSignal;
}

namespace view {

// The four mystery chests of a player. Each needs keys from four friends. The owner asks for keys and opens the chest, visitors
// give their keys.
class MysteryChestView : public ProfileTab {
public:
    static constexpr int numChests = 4, numKeys = 4;
    enum State { None, Incomplete, Complete, Opened };
    // The state of a chest at a server time. None: there is no chest, or it has expired.
    static State stateOf(const dataModel::MysteryChest*, double serverTime);
    static int numGivers(const dataModel::MysteryChest*);

    MysteryChestView()
        : ProfileTab("mysteryChestViewLayout.json")
    {
    }
    static void describe(Describe<MysteryChestView>&);

private:
    using Chest = dataModel::MysteryChest;
    struct Slot {
        Ref<Chest> chest;
        State state = None;
        std::string animation; // the current animation, or the one that starts next
        Call start;
    };

    void fill() override;
    void select(int chest);
    void redraw();
    void drawChest(int chest);
    void playSoon(int chest, const char* animation, bool loops);
    void drawPanel();
    void drawKey(int key, const Chest&, bool canFill);
    void drawGifts(const Chest&); // the drinks that friends got for their keys
    void tick();
    void useKeySlot(int key);
    void giveKey(int key);
    void keyGiven(bool);
    void open();
    void say(const char* title, const char* message, bool useKes = false);
    int32_t ownKeys() const;
    double serverNow() const;

    std::array<Slot, numChests> _slots;
    int _selected = 0;
    struct Pending { // a key that the server hasn't accepted yet
        Ref<Chest> chest;
        int key, before; // slot of the key; number of the player's keys before
    };
    std::optional<Pending> _pending;

    Inject<sounds::ISoundManager> _sounds;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<model::IGameSpecs> _specs;
    Inject<processes::ProcessManager> _time;
    Inject<service::IPlayerService> _players;
    Inject<service::IKeyPlea> _plea;
    Inject<service::IViralService> _viral;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    Inject<BaseSignal> _keySuccess{"UseMysteryChestKeySuccess"}, _keyFailed{"UseMysteryChestKeyFailed"},
        _playerLoaded{"PlayerDataLoadedSignal"};
};

}
