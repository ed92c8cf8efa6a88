#include "core/ProcessManager.h"
#include "doors/Accounts.h"
#include "doors/Collections.h"
#include "doors/Friends.h"
#include "doors/KeyPlea.h"
#include "doors/Profiles.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "quests/QuestDialogs.h"
#include "quests/QuestModel.h"
#include "records/FriendRequests.h"
#include "records/HouseSuit.h"
#include "records/IGameSpecs.h"
#include "records/MessagePopupContent.h"
#include "records/PublishFeedData.h"
#include "records/Response.h"
#include "records/ViralSpecs.h"
#include "records/ViralUtil.h"
#include "server/LoginModel.h"
#include "texts/LocUtil.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/VAVIvade.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZImage.h"
#include "view/PopupManager.h"
#include "view/offerDialog.h"

// Mystery chests, and the keys that open them.
namespace {

using dataModel::HouseSuit;
using util::i18n::Translation;

std::string ui(std::string_view key, std::initializer_list<Value> arguments = {})
{
    return Translation::get("UI", key, arguments);
}

// A quest to collect keys. The player can buy the missing ones, or ask friends for them.

class MysteryBoxQuestDialogView : public view::DialogFor<class MysteryBoxQuestDialogViewMediator> {
public:
    using Quest = dataModel::spec::MysteryBoxQuest;
    explicit MysteryBoxQuestDialogView(const Quest& quest)
        : DialogFor("MysteryBoxQuestDialogView", "mysteryBoxQuestDialogViewLayout.json")
        , questData(&quest)
    {
    }
    void loadSuitImages(const HouseSuit& suit)
    {
        if (auto* chest = getZAZImage("chestImage"))
            chest->setImageUrl("images2/MysteryChest/" + std::string(suit.chestPicture) + ".webp");
        layout().skinControl("HouseOfImage", "MysteryChestPopup/Houseof" + std::string(suit.house));
    }
    ui::controls::LocLabel* timerText() const { return getLocLabel("subtitleLabel"); }
    double totalCost() const { return remainingKeysRequired * keyPrice; }

    const Ref<const Quest> questData;
    int32_t keyId = 0, remainingKeysRequired = 0;
    double keyPrice = 0; // chips
    Date expireDate; // by the server's clock
};

class MysteryBoxQuestDialogViewMediator : public mediator::DialogMediatorOf<MysteryBoxQuestDialogView> {
    static constexpr int mostKeys = 5;
    static constexpr size_t mostChosen = 5; // friends that are selected at first

    void registerListeners() override
    {
        const auto& quest = *view().questData;
        if (auto* timer = view().timerText()) {
            timer->setTranslation(quest.description);
            timer->setData({"---"});
        }
        setShown("buyButton", false); // shown if a key is missing
        const HouseSuit* suit = HouseSuit::find(quest.houseSuit);
        if (suit)
            view().loadSuitImages(*suit);
        if (const auto* state = _quests->getQuestState(std::to_string(quest.id)))
            showProgress(quest, *state, suit);
        addButtonListeners("buyButton", [this] { askToBuy(); });
        addButtonListeners("askFriendsButton", [this] { askFriends(); });
        enable("askFriendsButton", bool(_friends));
    }
    void enable(const char* id, bool isEnabled) const
    {
        if (auto* button = getButton(id))
            button->setEnabled(isEnabled);
    }

    void showProgress(
        const MysteryBoxQuestDialogView::Quest& quest, const dataModel::quest::QuestState& state, const HouseSuit* suit)
    {
        const auto* price = dynamic_cast<const dataModel::spec::KeyPrice*>(state.questData.get());
        auto* beat = getLocLabel("beatDescription", true);
        if (const auto* box = dynamic_cast<const dataModel::spec::MysteryBoxData*>(price); box && beat) {
            beat->setTranslation(box->beatType);
            beat->setVisible(true);
        }
        for (const auto& [key, condition] : quest.complete->conditions) {
            const auto* progress = state.conditionStates.find(key);
            if (!progress || !*progress || !(*progress)->isTrackable())
                continue;
            const int target = int((*progress)->targetValue()), current = int((*progress)->currentValue());
            if (auto* task = getLocLabel("redTextLabel")) {
                task->setTranslation(condition->taskDescription);
                task->setData({target});
            }
            if (auto* found = getLocLabel("progressLabel"))
                found->setData({current, target});
            for (int i = 1; i <= mostKeys; ++i) {
                const std::string slot = "Key" + std::to_string(i) + "of5Image";
                auto* key = getControl(slot);
                if (key)
                    key->setVisible(target >= i);
                if (key && suit && current >= i)
                    layout().skinControl(slot, "MysteryChestPopup/" + std::string(suit->keyPicture));
            }
            if (const auto* things = dynamic_cast<const dataModel::quest::condition::InventoryCondition*>(condition.get()))
                view().keyId = toInt32(things->itemId);
            if (const int missing = target - current; missing > 0 && price) {
                view().remainingKeysRequired = missing;
                view().keyPrice = price->keyPrice;
                if (auto* buy = getButton("buyButton")) {
                    buy->setData({missing, util::LocUtil::numberWithGrouping(view().totalCost())});
                    buy->setVisible(true);
                }
            }
            break;
        }
        layout().invalidateControls();
        if (state.availableDuring) {
            view().expireDate = state.availableDuring->to;
            countDown();
        }
    }
    void countDown()
    {
        constexpr double atEnd = 500; // milliseconds
        const double left = _time->serverToClientTime(view().expireDate.milliseconds) - epochNow();
        if (left <= atEnd)
            return;
        if (auto* timer = view().timerText())
            timer->setData({util::TimeUtil::clockFormat(left)});
        later(1, &MysteryBoxQuestDialogViewMediator::countDown);
    }

    void askToBuy()
    {
        _showPopup->ask({.title = ui("mystery_confirm_title"),
            .message = ui("mystery_confirm_text", {util::LocUtil::numberWithGrouping(view().totalCost())}),
            .whenYes = bind([this] { buy(); })});
    }
    void buy()
    {
        if (view().totalCost() > _player->chips)
            return _showShop->dispatch();
        enable("buyButton", false);
        listenOnce(*_keyAcquired, &MysteryBoxQuestDialogViewMediator::bought);
        _buyKeys->dispatch(view().questData->id);
    }
    void bought(const dataModel::Response& answer)
    {
        if (answer.status == "OK") {
            playSound("UI_Global_Buy");
            return view().removeFromParent(true);
        }
        enable("buyButton", true);
    }

    void askFriends()
    {
        enable("askFriendsButton", false);
        const auto spec = _specs->getSpec<dataModel::spec::ViralRequestSpec>(util::ViralUtil::ASK_KEY_REQUEST_ID);
        if (!_friends || !spec)
            return;
        auto request = make<dataModel::MFSRequestData>();
        request->requestSpecId = util::ViralUtil::ASK_KEY_REQUEST_ID;
        request->inviteSpecId = util::ViralUtil::INVITE_FOR_KEY_REQUEST_ID;
        request->productSpecId = view().keyId;
        auto friends = _friends->getFriendListForRequest(*spec);
        std::ranges::stable_sort(
            friends, std::greater(), [](const auto& each) { return each->lastLogin.isSet() ? each->lastLogin.milliseconds : 0; });
        request->completeFriendsList = friends;
        friends.resize(std::min(friends.size(), mostChosen));
        _chooseFriends->dispatch(*request, friends);
        listenOnce(*_popupClosed, [this] { enable("askFriendsButton", true); }); // if nobody was chosen
        listenOnce(*_requestSent, [this] { view().removeFromParent(true); });
    }

    Inject<model::QuestModel> _quests;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<model::IGameSpecs> _specs;
    Inject<processes::ProcessManager> _time;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    Inject<signals::DisplayMFSPopupSignal> _chooseFriends;
    Inject<BaseSignal> _showShop{"DisplayGiftShopDialogViewSignal"}, _keyAcquired{"UnlockChestAcquiredSignal"},
        _requestSent{"fb_request_sent"}, _popupClosed{"PopupClosedSignal"}, _buyKeys{"BuyUnlockChestCommandSignal"};
    InjectOptional<model::IMFSModel> _friends;
};

// Tells the player about a new mystery chest.

class MysteryChestDialogView : public view::DialogFor<class MysteryChestDialogViewMediator> {
public:
    explicit MysteryChestDialogView(std::string suit)
        : DialogFor("MysteryChestDialogView", "mysteryChestDialogLayout.json")
        , chestSuit(std::move(suit))
    {
    }
    const std::string chestSuit;
};

class MysteryChestDialogViewMediator : public mediator::DialogMediatorOf<MysteryChestDialogView> {
    void registerListeners() override
    {
        if (const HouseSuit* suit = HouseSuit::find(view().chestSuit)) {
            write("chestName", ui("mystery_chest_suit" + std::to_string(suit->number)));
            if (auto* chest = getControl<ui::controls::VAVIvade>("mysteryChest"))
                chest->setSkin(std::string(suit->chestSkin));
        }
        auto* plead = addButtonListeners("askForKeysBtn", [this] {
            if (_plea->publish())
                onCloseClick();
        });
        if (plead)
            plead->setEnabled(_plea->isAllowed());
        addButtonListeners("viewChestsBtn", [this] {
            if (_profiles)
                _profiles->getPlayerProfile(_login->userId, true, "mysteryChests");
            onCloseClick();
        });
    }

    Inject<model::LoginModel> _login;
    Inject<service::IKeyPlea> _plea;
    InjectOptional<service::IStatsService> _profiles;
};

}

namespace view {

void offerMysteryBoxes(Kernel& k)
{
    using BuyUnlockChestCommand = CallCommand<&service::IQLVSlotsPlayerService::buyUnlockChest>;
    k.commands.map<BaseSignal, BuyUnlockChestCommand>("BuyUnlockChestCommandSignal");
    k.mediators.map<MysteryBoxQuestDialogView, MysteryBoxQuestDialogViewMediator>();
    k.mediators.map<MysteryChestDialogView, MysteryChestDialogViewMediator>();
    k.injector.value(MakeQuestView([](const dataModel::spec::Quest& quest) {
        return make<MysteryBoxQuestDialogView>(dynamic_cast<const dataModel::spec::MysteryBoxQuest&>(quest));
    }),
        "MysteryBoxQuestDialogView");
    k.injector.value(
        MakeChestView([](const std::string& suit) { return make<MysteryChestDialogView>(suit); }), "MysteryChestDialogView");
}

}
