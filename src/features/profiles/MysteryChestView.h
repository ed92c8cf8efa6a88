#pragma once
#include "profiles/ProfileTab.h"
#include <array>

namespace model {
class IGameSpecs;
class LoginModel;
class ZAZSlotsPlayerModel;
}
namespace service {
class IPlayerService;
class IViralService;
}
namespace signals {
struct DisplayMessagePopupSignal;
struct PublishFeedSignal;
}

namespace view {

class PopupManager;

// The four chests of a player. Each opens with keys of four others: the owner asks for them and opens it, visitors give theirs.
class MysteryChestView : public ProfileTab {
public:
    static constexpr int numChests = 4, numKeys = 4;
    enum State { None, Incomplete, Complete, Opened };
    // What a chest is at that moment of the server; none: there is no such chest.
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
        std::string animation; // that it plays, or soon will
        Call start;
    };

    void fill() override;
    void select(int chest);
    void redraw();
    void drawChest(int chest);
    void playSoon(int chest, const char* animation, bool loops);
    void drawPanel();
    void drawKey(int key, const Chest&, bool canFill);
    void drawGifts(const Chest&); // what the owner drinks with those who have given keys
    void tick();
    void useKeySlot(int key);
    bool canAsk() const; // friends, for keys
    void askForKeys();
    void giveKey(int key);
    void keyGiven(bool);
    void open();
    void say(const char* title, const char* message, bool useKes = false);
    int32_t ownKeys() const;
    double serverNow() const;

    std::array<Slot, numChests> _slots;
    int _selected = 0;
    bool _isOwner = false;
    struct Pending { // a key on its way
        Ref<Chest> chest;
        int key, before; // keys that the player had
    };
    std::optional<Pending> _pending;

    InjectOptional<sounds::ISoundManager> _sounds;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<model::LoginModel> _login;
    Inject<model::IGameSpecs> _specs;
    Inject<processes::ProcessManager> _time;
    Inject<PopupManager> _popups;
    Inject<service::IPlayerService> _players;
    Inject<service::IViralService> _viral;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    Inject<signals::PublishFeedSignal> _publish;
    Inject<BaseSignal> _keySuccess{"UseMysteryChestKeySuccess"}, _keyFailed{"UseMysteryChestKeyFailed"};
};

}
