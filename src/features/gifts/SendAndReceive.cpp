#include "base/Log.h"
#include "doors/Friends.h"
#include "doors/Gifts.h"
#include "doors/Map.h"
#include "doors/Offers.h"
#include "kit/ListSource.h"
#include "kit/TextInput.h"
#include "player/PlayerModel.h"
#include "records/FriendRequests.h"
#include "records/IGameSpecs.h"
#include "records/ViralUtil.h"
#include "reflect/Describe.h"
#include "sharing/ViralCommands.h"
#include "time/Tween.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZImage.h"
#include "ui/controls/ZAZList.h"
#include "ui/listItemRenderer/BaseListItemRenderer.h"
#include "view/PopupManager.h"
#include "view/offerDialog.h"

namespace ui::listItemRenderer {

// A friend with a check box. The picture fades in when it is loaded.
class SendGiftListItemRenderer : public BaseListItemRenderer {
public:
    SendGiftListItemRenderer()
        : BaseListItemRenderer("sendGiftListItemLayout.json")
    {
    }
    static void describe(Describe<SendGiftListItemRenderer>& c) { c.base<BaseListItemRenderer>(); }

private:
    void drawDataChange(const Value&, resources::ResourceBundle&) override
    {
        auto* picture = getZAZImage("profilePic");
        if (!picture || picture->imageUrl() == _url)
            return;
        _url = picture->imageUrl();
        if (const Ref<Animation> fade = std::exchange(_fade, nullptr))
            fade->kill();
        picture->setAlpha(0);
        picture->setImageUrl(_url, bind([this, picture] { _fade = Tween::to(*picture, 1, {{"alpha", 1}}); }));
    }
    void removeFromStage() override { _url.clear(); }

    std::string _url;
    Ref<Animation> _fade;
};

}

namespace {

using dataModel::MFSRequestData;
using dataModel::PlayerSummary;
using namespace util::ViralUtil;
using Friends = model::IMFSModel::Friends;

bool isSameFriend(const PlayerSummary& one, const PlayerSummary& other)
{
    if (!one.networkUserId.empty() && !other.networkUserId.empty())
        return one.networkUserId == other.networkUserId;
    return one.fullName() == other.fullName() && one.imageUrl == other.imageUrl;
}

bool holds(const Friends& friends, const PlayerSummary& wanted)
{
    return std::ranges::any_of(friends, [&](const auto& each) { return isSameFriend(*each, wanted); });
}

// Base of the dialogs with a list of friends. Each friend has a check box, and a button selects all or none.
class FriendList : public mediator::BaseDialog2ViewMediator {
protected:
    void registerListeners() override
    {
        _list = getList("friendList");
        _list->setItemRendererTypeName("ui.listItemRenderer.SendGiftListItemRenderer");
        _list->setAllowMultipleSelection(true);
        listen(*_list, display::EventType::Change, [this] {
            if (!_isFilling)
                ticked();
        });
        addButtonListeners("selectAllToggleButton", [this] { pressAll(); });
    }
    void pressAll() // the button for all friends, or nobody
    {
        playSound("UI_Global_Click_Default");
        const bool isTicked = !getButton("selectAllToggleButton")->isSelected();
        tickOthers(isTicked);
        tickAll(isTicked);
    }
    void show(Friends friends, size_t most, const Friends& areTicked = {})
    {
        _shown = std::move(friends);
        _shown.resize(std::min(_shown.size(), most));
        std::vector<Value> rows;
        std::vector<int> ticks;
        for (const auto& each : _shown) {
            if (holds(areTicked, *each))
                ticks.push_back(int(rows.size()));
            rows.push_back(Value::map({{"name", each->fullName()}, {"picture", each->imageUrl}}));
        }
        fillWith([&] {
            _list->setDataProvider(make<kit::ListCollection>(std::move(rows)));
            _list->setSelectedIndices(ticks);
        });
        ticked();
    }
    void tickAll(bool isTicked)
    {
        std::vector<int> all;
        for (int i = 0; isTicked && i < int(_shown.size()); ++i)
            all.push_back(i);
        fillWith([&] { _list->setSelectedIndices(all); });
        getButton("selectAllToggleButton")->setSelected(isTicked);
        ticked();
    }
    virtual void ticked()
    {
        if (auto* send = getButton("sendButton"))
            send->setEnabled(!chosen().empty());
    }
    virtual Friends chosen() const { return shownAndTicked(); }
    virtual void tickOthers(bool /*isTicked*/) { } // friends without a row
    Friends shownAndTicked() const
    {
        Friends friends;
        for (int index : _list->selectedIndices()) {
            if (size_t(index) < _shown.size())
                friends.push_back(_shown[size_t(index)]);
        }
        return friends;
    }
    const Friends& shown() const { return _shown; }

    void request(int32_t specId, const Friends& friends, const std::string& what)
    {
        log(Level::DEBUG, "Sending " + std::to_string(friends.size()) + " " + what + "(s)");
        auto request = make<MFSRequestData>();
        request->requestSpecId = specId;
        _sendRequest->dispatch(*request, friends);
    }
    // Sends each kind of gift to those friends who may get it now. Returns the number of requests.
    int sendGifts(const Friends& friends, bool alsoEntries)
    {
        int numSent = 0;
        for (std::string_view name : {CHIP_GIFT, SOCIAL_SPIN_GIFT, BLACKJACK_HAND_GIFT, DRINK_GIFT, TOURNAMENT_ENTRY_GIFT}) {
            Friends receivers;
            std::ranges::copy_if(friends, std::back_inserter(receivers),
                [name](const auto& each) { return std::ranges::find(each->availableGifts, name) != each->availableGifts.end(); });
            if (receivers.empty() || (!alsoEntries && name == TOURNAMENT_ENTRY_GIFT))
                continue;
            request(requestIdOf(name), receivers, std::string(name));
            ++numSent;
        }
        playSound("UI_Global_Gift_Give");
        return numSent;
    }

    InjectOptional<model::IMFSModel> _friends;
    Inject<signals::SendRequestSignal> _sendRequest;
    Inject<BaseSignal> _canceled{"fb_request_canceled"}; // also dispatched when a request was refused

private:
    template <class F> void fillWith(F fill)
    {
        _isFilling = true;
        fill();
        _isFilling = false;
    }
    ui::controls::ZAZList* _list = nullptr;
    Friends _shown;
    bool _isFilling = false;
};

class SendAndReceiveContainerView : public view::DialogFor<class SendAndReceiveContainerViewMediator> {
public:
    using Data = dataModel::SendAndReceiveContainerData;
    explicit SendAndReceiveContainerView(const Data& data)
        : DialogFor("SendAndReceiveContainerView", data.layoutName)
        , data(&data)
    {
    }
    const Ref<const Data> data;
};

// Gifts for friends on one tab, requests to friends on the other.
class SendAndReceiveContainerViewMediator : public FriendList {
    static constexpr size_t MAX_FRIENDS_SHOWING = 8;
    static constexpr const char *sending = "send", *receiving = "receive";
    const SendAndReceiveContainerView::Data& data() const { return *static_cast<SendAndReceiveContainerView&>(view()).data; }

    void registerListeners() override
    {
        FriendList::registerListeners();
        for (const char* tab : {sending, receiving})
            addButtonListeners(std::string(tab) + "InactiveTab", [this, tab] {
                if (auto* search = getTextInput("searchBoxTextInput", true))
                    search->setText("");
                showTab(tab);
                tickAll(false);
            });
        addButtonListeners("sendButton", [this] { send(); });
        addButtonListeners("inviteButton", [this] {
            const auto offers = _offers.get();
            closeDialog();
            if (offers)
                offers->showSpecificInterstitial("inviteFriends", true);
        });
        if (auto* torches = getControl("buyTorches", true)) {
            torches->setVisible(data().mapTicketSpecId > 0);
            view().whenTouched(torches, bind([this] {
                _popups->open<view::MakeMapTicketPurchaseView>(
                    "MapTicketPurchaseView", {.queueable = false}, data().mapTicketSpecId);
                closeDialog(); // the next torch may be one too many
            }));
        }
        setUpSearch();
        for (const char* id : {"noSends", "noRequests"}) {
            if (auto* reason = _player->friends().empty() ? getLocLabel(id, true) : nullptr)
                reason->setText("{UI.friends_none}");
        }
        listen(*_canceled, [this] { // who got nothing is in the list again
            _served.clear();
            showTab(_tab);
            tickAll(false);
        });
        showTab(data().startingTab);
        pressAll();
    }

    // Tabs

    void showTab(const std::string& tab)
    {
        _tab = tab;
        const Friends all = eligible();
        setContextValue("tab", tab);
        showParts(all.empty());
        if (auto* button = getButton("sendButton"))
            button->setLabel(tab == sending ? data().sendButtonLabel : data().askButtonLabel);
        _elsewhere.clear();
        _found.clear();
        show(all, MAX_FRIENDS_SHOWING);
    }
    // Layouts can arrange more by `tab` and `isEmpty`.
    void showParts(bool isEmpty)
    {
        setContextValue("isEmpty", isEmpty);
        const bool isSending = _tab == sending;
        for (const auto& [id, isShown] :
            {std::pair{"sendActiveTab", isSending}, {"sendInactiveTab", !isSending}, {"sendTabContent", isSending},
                {"receiveActiveTab", !isSending}, {"receiveInactiveTab", isSending}, {"receiveTabContent", !isSending},
                {"noSends", isEmpty && isSending}, {"noRequests", isEmpty && !isSending}, {"inviteButton", isEmpty},
                {"friendList", !isEmpty}, {"selectAllToggleButton", !isEmpty}, {"sendButton", !isEmpty}}) {
            setShownIfThere(id, isShown);
        }
    }
    Friends eligible() const
    {
        return !_friends      ? Friends()
            : _tab == sending ? _friends->getGiftableFriends()
                              : _friends->getRequestableFriends(data().requestViral);
    }
    bool mayGet(const PlayerSummary& who) const // false if they have got everything lately
    {
        return _friends && (_tab == sending ? _friends->canSendAnyGift(who) : _friends->canSendByKey(data().requestViral, who));
    }

    // Search

    void setUpSearch()
    {
        auto* search = getTextInput("searchBoxTextInput", true);
        if (!search)
            return;
        search->setPrompt(util::i18n::Translation::get("UI", "MFS_SearchFriends"));
        listen(*search, display::EventType::FocusIn, [this] {
            // Deselect all friends, because the player searches for single ones.
            if (getButton("selectAllToggleButton")->isSelected()) {
                _elsewhere.clear();
                tickAll(false);
            }
        });
        listen(*search, display::EventType::Change, [this, search] { find(search->text()); });
    }
    void find(const std::string& text)
    {
        const Friends ticked = chosen();
        Friends found;
        if (text.empty()) {
            found = eligible();
        } else {
            Friends pool = eligible();
            const Friends* more[] = {&data().friends, data().mrd ? &data().mrd->completeFriendsList : nullptr};
            for (const Friends* list : more) {
                if (list)
                    std::ranges::copy_if(*list, std::back_inserter(pool),
                        [&](const auto& each) { return each && !holds(pool, *each) && mayGet(*each); });
            }
            std::ranges::copy_if(pool, std::back_inserter(found), [&](const auto& each) { return each->isCalled(text); });
            PlayerSummary::sortByLastName(found);
        }
        _elsewhere = ticked;
        std::erase_if(found, [this](const auto& each) { return holds(_served[_tab], *each); });
        _found = text.empty() ? Friends() : found;
        found.resize(std::min(found.size(), MAX_FRIENDS_SHOWING));
        std::erase_if(_elsewhere, [&](const auto& each) { return holds(found, *each); });
        show(found, MAX_FRIENDS_SHOWING, ticked);
    }
    void tickOthers(bool isTicked) override
    {
        _elsewhere = isTicked ? _found : Friends();
        std::erase_if(_elsewhere, [this](const auto& each) { return holds(shown(), *each); });
    }
    Friends chosen() const override // including friends from earlier searches
    {
        Friends all = _elsewhere;
        std::ranges::copy(shownAndTicked(), std::back_inserter(all));
        return all;
    }

    // Friends who got something are removed from the list, so that the next ones appear. They are only ticked if all were.
    void send()
    {
        const Friends friends = chosen();
        if (friends.empty())
            return;
        const bool areAllTicked = !shown().empty() && _found.empty() && shownAndTicked().size() == shown().size();
        if (_tab == receiving) {
            request(data().requestViralId, friends, data().requestViral);
            playSound("UI_Global_Gift_Give");
        } else
            sendGifts(friends, _specs->hasTournamentSpecs());
        Friends& served = _served[_tab];
        std::ranges::copy(friends, std::back_inserter(served));
        Friends left = eligible();
        std::erase_if(left, [&](const auto& each) { return holds(served, *each); });
        _elsewhere.clear();
        _found.clear();
        showParts(left.empty());
        show(left, MAX_FRIENDS_SHOWING);
        tickAll(areAllTicked);
    }

    std::string _tab;
    Friends _elsewhere; // selected friends without a visible row
    Friends _found; // all results of the search, including those without a row
    std::map<std::string, Friends> _served; // friends who got something, by tab
    Inject<model::IGameSpecs> _specs;
    Inject<model::PlayerModel> _player;
    Inject<view::PopupManager> _popups;
    InjectOptional<view::IInterstitialManager> _offers;
};

class SendGiftDialogView : public view::DialogFor<class SendGiftDialogViewMediator> {
public:
    explicit SendGiftDialogView(Friends friends = {})
        : DialogFor("SendGiftDialogView", "sendGiftDialogViewLayout.json")
        , friendList(std::move(friends))
    {
    }
    const Friends friendList; // empty: all who can get a gift
};

// Sends gifts to several friends. The dialog closes when the network has accepted all of them.
class SendGiftDialogViewMediator : public FriendList {
    void registerListeners() override
    {
        constexpr size_t mostFriends = 10;
        FriendList::registerListeners();
        const Friends& given = static_cast<SendGiftDialogView&>(view()).friendList;
        show(!given.empty() ? given : _friends ? _friends->getGiftableFriends() : Friends(), mostFriends);
        pressAll();
        addButtonListeners("sendButton", [this] {
            getButton("sendButton")->setEnabled(false);
            _numWaiting = 0;
            _isWaiting = true;
            _numWaiting = sendGifts(chosen(), true);
        });
        listen(*_sent, [this] {
            if (_isWaiting && --_numWaiting <= 0)
                onCloseClick();
        });
        listen(*_canceled, [this] { // the player can try again
            _isWaiting = false;
            ticked();
        });
    }
    void ticked() override
    {
        if (!_isWaiting)
            FriendList::ticked();
    }
    bool _isWaiting = false;
    int _numWaiting = 0;
    Inject<BaseSignal> _sent{"fb_request_sent"};
};

}

namespace features {

void installSendAndReceive(Kernel& k)
{
    k.classes.add<ui::listItemRenderer::SendGiftListItemRenderer>();
    k.mediators.map<SendAndReceiveContainerView, SendAndReceiveContainerViewMediator>();
    k.injector.value(view::MakeSendAndReceiveView(
                         [](const SendAndReceiveContainerView::Data& data) { return make<SendAndReceiveContainerView>(data); }),
        "SendAndReceiveContainerView");
    k.mediators.map<SendGiftDialogView, SendGiftDialogViewMediator>();
    k.injector.value(view::MakeView([] { return make<SendGiftDialogView>(); }), "SendGiftDialogView");
    k.injector.value(
        view::MakeSendGiftView([](const Friends& friends) { return make<SendGiftDialogView>(friends); }), "SendGiftDialogView");
}

}
