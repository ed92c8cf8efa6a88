#include "friends/MFSDialogView.h"
#include "base/Random.h"
#include "core/ErrorManager.h"
#include "doors/Friends.h"
#include "friends/FriendRows.h"
#include "kit/ListSource.h"
#include "kit/TextInput.h"
#include "player/PlayerModel.h"
#include "records/ActiveExperiments.h"
#include "records/FreeChipSpec.h"
#include "records/IGameSpecs.h"
#include "records/ViralSpecs.h"
#include "records/ViralUtil.h"
#include "server/ExperimentModel.h"
#include "texts/LocUtil.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZList.h"
#include "ui/listItem/MultiSelectListItem.h"

namespace mediator {

using dataModel::PlayerSummary;
using dataModel::spec::ViralRequestSpec;
using display::EventType;
using ui::listItem::MultiSelectListItem;
using util::i18n::Translation;

namespace {

// "12.3K": no longer than six characters.
std::string shortAmount(double amount)
{
    return util::LocUtil::numberToCurrency(amount, false, false, 6);
}

}

class MFSDialogViewMediator : public DialogMediatorOf<view::MFSDialogView> {
    using Friends = view::MFSDialogView::Friends;
    static constexpr size_t mostShown = 12;
    static constexpr int mostCoins = 20;

    void registerListeners() override
    {
        const auto& request = *view().mfsRequestData;
        _kind = _specs->getSpec<ViralRequestSpec>(request.requestSpecId);
        if (!_kind)
            _kind = make<ViralRequestSpec>();
        _pool = view().friendList;
        for (const auto& each : request.completeFriendsList) {
            if (std::ranges::find(_pool, each) == _pool.end())
                _pool.push_back(each);
        }
        _trimmed = _shown = trimmed(view().friendList);
        if (auto* label = getLocLabel("getMoreFriendsTextLabel"); label && _shown.empty()) {
            label->setTranslation(Translation(_player->friends().empty() ? "{UI.friends_none}" : "{UI.Mfs_MaxSent}"));
            label->setVisible(true);
        }
        if (auto* list = getList("friendList")) {
            list->setItemRendererTypeName("ui.listItemRenderer.MFSFriendListItemRenderer");
            listen(*list, EventType::Change, [this, list] { toggled(list->selectedItem().as<MultiSelectListItem>()); });
        }
        fillList();
        writeTexts();

        addButtonListeners("selectAllToggleButton", &MFSDialogViewMediator::toggleAll);
        addButtonListeners("sendButton", &MFSDialogViewMediator::send);
        listenToSearchBox();
        if (_experiments->variant(enums::ActiveExperiments::MFS_SELECT_ALL) != "v1") {
            if (!_shown.empty())
                toggleAll();
            setShown("selectAllToggleButton", true);
        }
        showChoice();
    }

    // List of friends

    Friends trimmed(Friends friends) const
    {
        constexpr int32_t week = 168; // hours
        const int32_t kind = view().mfsRequestData->requestSpecId;
        if (kind == util::ViralUtil::FREE_CHIPS_FOR_BUY_REQUEST_ID)
            return friends;
        if (kind != util::ViralUtil::INVITE_REQUEST_ID) {
            Friends recent = friends;
            std::erase_if(recent, [](const Ref<PlayerSummary>& each) { return !plays(*each) || each->hoursSinceLogin > week; });
            if (!recent.empty())
                friends = std::move(recent);
        }
        while (friends.size() > mostShown)
            friends.erase(friends.begin() + random().whole(0, int64_t(friends.size()) - 1));
        return friends;
    }
    static bool plays(const PlayerSummary& player) { return player.status != PlayerSummary::INVITE; }
    bool isChosen(const Ref<PlayerSummary>& player) const { return std::ranges::find(_chosen, player) != _chosen.end(); }

    void fillList()
    {
        PlayerSummary::sortByLastName(_shown);
        std::vector<Value> items;
        for (const auto& each : _shown)
            items.emplace_back(make<MultiSelectListItem>(each, isChosen(each)));
        if (auto* list = getList("friendList"))
            list->setDataProvider(make<kit::ListCollection>(std::move(items)));
    }

    // Selection

    void toggled(const Ref<MultiSelectListItem>& item)
    {
        const auto player = item ? item->data.as<PlayerSummary>() : nullptr;
        if (!player)
            return;
        std::erase(_chosen, player);
        if (item->selected)
            _chosen.push_back(player);
        showChoice();
    }

    void toggleAll()
    {
        playSound("UI_Global_Click_Default");
        _areAllChosen = !_areAllChosen;
        if (_areAllChosen)
            choose(_shown);
        else
            _chosen.clear();
        if (auto* list = getList("friendList"))
            _areAllChosen ? MultiSelectListItem::selectAllListItems(*list) : MultiSelectListItem::unselectAllListItems(*list);
        if (auto* all = getButton("selectAllToggleButton"))
            all->setSelected(_areAllChosen);
        setContextValue("areAllChosen", _areAllChosen);
        showChoice();
    }
    void choose(const Friends& friends)
    {
        for (const auto& each : friends) {
            if (!isChosen(each))
                _chosen.push_back(each);
        }
    }

    void onKeyUp(const display::KeyEvent& key) override
    {
        if (!key.ctrl || !_player->usesShortcuts())
            return;
        if (key.code == 'A')
            toggleAll();
        else if (key.code == 'G') {
            Friends players = _shown;
            std::erase_if(players, [](const auto& each) { return !plays(*each); });
            choose(players);
            fillList();
            showChoice();
        }
    }

    void send()
    {
        playSound("UI_Global_Invite");
        const Ref<const dataModel::MFSRequestData> request = view().mfsRequestData;
        const Friends chosen = _chosen;
        auto& signal = *_sendRequest; // the signal still exists after the dialog was closed
        view().removeFromParent(true);
        signal.dispatch(*request, chosen);
    }

    // Search: finds any part of a name, among all possible receivers

    void listenToSearchBox()
    {
        auto* box = getTextInput("searchBoxTextInput");
        if (!box)
            return;
        box->setPrompt(Translation::get("UI", "MFS_SearchFriends"));
        listen(*box, EventType::Change, [this, box] {
            _shown = _trimmed;
            if (const std::string wanted = box->text(); !wanted.empty()) {
                _shown = _pool;
                std::erase_if(_shown, [&](const auto& each) { return !each->isCalled(wanted); });
            }
            fillList();
        });
    }

    // Texts

    bool sharesPurchase() const { return _kind->requestType == ViralRequestSpec::SEND_FREE_CHIPS_FOR_BUY; }
    uint32_t chipsToShare() const { return toUint32(_player->chipsForFriends); }
    double chipsOf(const char* gift) const // they grow with the player's level
    {
        const auto amount = dataModel::spec::FreeChipSpec::getChipAmount(*_specs, gift);
        return amount ? amount->compute(_player->level()) : 0;
    }

    void say(const char* id, const std::string& text, std::vector<Value> data = {})
    {
        if (auto* label = getLocLabel(id, true)) {
            label->setTranslation(Translation(text));
            label->setData(std::move(data));
        }
    }

    void writeTexts()
    {
        const std::string& type = _kind->requestType;
        const bool isInvitation = type == ViralRequestSpec::INVITE, asksForKey = type == ViralRequestSpec::REQUEST_KEY,
                   sendsChips = type == ViralRequestSpec::SEND_FREE_CHIPS || sharesPurchase();
        if (auto* button = getButton("sendButton"))
            button->setLabel(_kind->mfsSendButton);
        const char* title = nullptr;
        std::string subtitle = _kind->mfsSubtitle;
        Value chips = 0; // argument of the subtitle
        std::vector<Value> about; // arguments of the first text
        if (isInvitation || asksForKey) {
            about = {chipsOf("inviteReward")};
            title = isInvitation ? "{UI.MFS_title_invite}" : "{UI.MFS_title_keys}";
            if (isInvitation)
                subtitle = "{UI.MFS_InviteYourFriendsToPlay}";
        } else if (sendsChips) {
            chips = sharesPurchase() ? Value(shortAmount(chipsToShare())) : Value(chipsOf("sendFreeChips"));
            title = "{UI.MFS_title_chips}";
            setShownIfThere("inviteMFSPayout1", false);
            setShownIfThere("inviteMFSPayout2", false);
        }
        setShownIfThere("inviteFriendsIcon", isInvitation);
        setShownIfThere("keyIcon", asksForKey);
        setShownIfThere("giftIcon", sendsChips);
        if (title)
            writeIfThere("dialogTitleBitmap", Translation(title).get());
        say("subtitleLabel", subtitle, {chips});
        say("bodyTextLabel", _kind->mfsBody, std::move(about));
        if (sharesPurchase() && chipsToShare() == 0)
            reportNoChips("Chips For Friend is Zero");
    }

    void showChoice()
    {
        const int all = int(_chosen.size()),
                  players = int(std::ranges::count_if(_chosen, [](const auto&each) { return plays(*each); }));
        bool canSend = all > 0;
        say("numSelectedLabel", "{UI.MFS_chosen}", {all});
        if (sharesPurchase()) {
            const uint32_t total = chipsToShare();
            const double each = players ? std::floor(double(total) / players) : 0;
            if (players > double(total)) {
                say("bodyTextLabel", "{UI.TooManyFriendsSelected}", {total});
                setShownIfThere("bodyTextLabel", true);
                canSend = false;
                if (total == 0)
                    reportNoChips("Chips For Friend is Zero (update)");
            } else {
                say("bodyTextLabel", _kind->mfsBody, {each, all, all ? each / all : 0});
                setShownIfThere("bodyTextLabel", all > 0);
                say("payoutDetailsLabel", "{UI.ShortNumber}", {each});
                stackCoins(all, false);
            }
        } else {
            say("payoutDetailsLabel", "{UI.ShortNumber}", {0});
            stackCoins(mostCoins, true);
        }
        if (auto* button = getButton("sendButton"))
            button->setEnabled(canSend);
    }

    // Shows a coin for each friend, and above the coins what each friend gets.
    void stackCoins(int count, bool isFixed)
    {
        const display::DisplayObject* top = nullptr;
        for (int i = 0; i < mostCoins; ++i) {
            auto* coin = getControlFromGroup("payoutCoin", i, true);
            if (!coin)
                continue;
            coin->setVisible(i < count);
            if (i < count)
                top = coin;
        }
        auto* details = getControl("payoutDetails", true);
        if (!details)
            return;
        details->setVisible(top && !isFixed);
        if (top)
            details->setY(top->y() - details->height());
    }

    void reportNoChips(const char* name)
    {
        _errors->reportClientError({.name = name,
            .message = "",
            .details = Value::map({{"total", chipsToShare()}, {"mediator", "MFSDialogViewMediator"}})});
    }

    Ref<const ViralRequestSpec> _kind;
    Friends _pool, _trimmed, _shown, _chosen; // _chosen is in the order of selection
    bool _areAllChosen = false;

    Inject<model::ExperimentModel> _experiments;
    Inject<model::IGameSpecs> _specs;
    Inject<model::PlayerModel> _player;
    Inject<util::ErrorManager> _errors;
    Inject<signals::SendRequestSignal> _sendRequest;
};

}

namespace view {

void offerFriendSelector(Kernel& k)
{
    k.classes.add<ui::listItemRenderer::MFSFriendListItemRenderer, ui::listItemRenderer::FriendShareListItemRenderer>();
    k.mediators.map<MFSDialogView, mediator::MFSDialogViewMediator>();
    k.injector.value(MakeFriendsView([](const dataModel::MFSRequestData& request, const MFSDialogView::Friends& friends) {
        return make<MFSDialogView>(request, friends);
    }),
        "MFSDialogView");
}

}
