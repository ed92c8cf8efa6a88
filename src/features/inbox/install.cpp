#include "Kernel.h"
#include "base/Log.h"
#include "doors/Accounts.h"
#include "doors/Club.h"
#include "doors/Gifts.h"
#include "inbox/Inbox.h"
#include "inbox/InboxRewards.h"
#include "inbox/RequestListItemRenderer.h"
#include "player/PlayerModel.h"
#include "texts/LocUtil.h"
#include "time/Timeline.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZList.h"
#include "ui/controls/ZAZParticleSystem.h"
#include "view/PopupManager.h"
#include "view/offerDialog.h"
#include <deque>

namespace {

using util::i18n::Translation;

constexpr char inboxDialog[] = "InboxDialogView";

// Opens when the player's record is here.
class InboxDialogView : public view::DialogFor<class InboxDialog> {
public:
    InboxDialogView()
        : DialogFor(inboxDialog, "inboxDialogViewLayout.json")
    {
    }

private:
    void registerResources(resources::ResourceBundle& bundle) override { bundle.addDependency(*_player); }
    Inject<service::IPlayerService> _player;
};

// Shows the inbox. After each answer, a message tells what the player has got. Closes when the inbox is empty.
class InboxDialog : public mediator::BaseDialog2ViewMediator {
    void onDialogAddedToStage() override { _inbox->open(); }
    void registerListeners() override
    {
        if (auto* list = getList("list")) {
            list->setItemRendererTypeName("ui.listItemRenderer.RequestListItemRenderer");
            list->setDataProvider(_inbox->rows);
        }
        listen(*_inbox->rows, display::EventType::Change, [this] {
            constexpr double untilTold = 2.5; // seconds, for a last letter that brings nothing to tell
            rowsChanged();
            if (isEmpty())
                later(untilTold, &InboxDialog::closeWhenDone);
        });
        listen(_inbox->onReceived, &InboxDialog::received);
        listen(_inbox->onAnsweredElsewhere, &InboxDialog::onCloseClick);
        if ((_club = getControl<view::IVipMeter>("vipMeter", true))) {
            listen(_club->checkCloseSignal, &InboxDialog::closeWhenDone);
            listen(_club->launchPlayersClubSignal, [this] {
                _popups->open("PlayersClubDialogView"); // opens after this dialog was closed
                onCloseClick();
            });
        }
        rowsChanged();
    }
    void onKeyUp(const display::KeyEvent& key) override
    {
        if (key.code == 'A' && key.shift && !_player->enteringChatText) // a message can be written above the inbox
            _inbox->takeAll();
    }
    void onDialogRemoveFromStage() override { _inbox->close(); } // by any button

    bool isEmpty() const { return _inbox->rows->length() == 0; }
    void rowsChanged()
    {
        for (const char* id : {"noRequests", "noRequestsLabel"}) { // the label alone, or with a picture
            setShownIfThere(id, isEmpty());
        }
    }

    void received(const std::string& kind, double total)
    {
        constexpr std::pair<std::string_view, const char*> texts[]
            = {{"accepted", "inboxDialogView_2"}, {"chips", "inboxDialogView_3"}, {"xp", "inboxDialogView_4"},
                {"vipPoints", "inboxDialogView_5"}, {"spins", "inboxDialogView_6"}, {"torches", "inboxDialogView_7"}};
        constexpr std::string_view seenElsewhere[]
            = {"sendRewardSpec", "tournament_entry_token", "tournament_token", "sng_entry", "dailycc", "inventory"};
        const auto* text = std::ranges::find(texts, kind, &std::pair<std::string_view, const char*>::first);
        if (_club && kind == "vipPoints") {
            _club->addVipPoints(int32_t(total - std::exchange(_points, total))); // the meter shows them
        } else if (text != std::end(texts)) {
            _toasts.push_back(Translation::get("UI", text->second, {total}));
        } else if (std::ranges::find(seenElsewhere, kind) == std::end(seenElsewhere)) {
            log(Level::WARNING, "InboxDialogViewMediator::addToToasterQueue - Unknown Type " + kind);
            _toasts.push_back(util::LocUtil::numberWithGrouping(total));
        }
        if (!_toast)
            next();
    }
    void next()
    {
        _toast = nullptr;
        if (_toasts.empty()) {
            later(0, &InboxDialog::closeWhenDone); // the same answer may tell of something else
            return;
        }
        write("acceptedToasterLabel", _toasts.front());
        _toasts.pop_front();
        playSound("UI_Global_Buy");
        _toast = view().playAnimation("toast", bind(&InboxDialog::next));
        if (!_toast)
            _toast = fadeToast();
    }
    Ref<Animation> fadeToast() // for layouts without an animation
    {
        constexpr double fading = 0.2, shown = 1.2; // seconds
        const Ref<Timeline> toast = Timeline::make({.onComplete = bind(&InboxDialog::next)});
        for (const char* id : {"acceptedToasterFrame", "acceptedToasterLabel"}) {
            if (auto* part = getControl(id, true)) {
                toast->insert(Tween::to(*part, fading, {{"alpha", 1}}), 0);
                toast->insert(Tween::to(*part, fading, {{"alpha", 0}}), shown);
            }
        }
        return toast;
    }

    void closeWhenDone()
    {
        if (isEmpty() && !_toast && !_inbox->isSending() && (!_club || _club->checkClose()))
            onCloseClick();
    }

    view::IVipMeter* _club = nullptr; // null if the layout has none
    double _points = 0; // already passed to _club
    std::deque<std::string> _toasts; // messages that are still to be shown
    Ref<Animation> _toast;
    Inject<model::Inbox> _inbox;
    Inject<model::PlayerModel> _player;
    Inject<view::PopupManager> _popups;
};

// Shows for some seconds how many free chips the player has got.
class CollectFreeChipsCompleteView : public view::DialogFor<class CollectFreeChipsCompleteViewMediator> {
public:
    explicit CollectFreeChipsCompleteView(double chips)
        : DialogFor("CollectFreeChipsCompleteView", "collectFreeChipsCompleteViewLayout.json")
        , chips(chips)
    {
    }
    const double chips;
};

class CollectFreeChipsCompleteViewMediator : public mediator::DialogMediatorOf<CollectFreeChipsCompleteView> {
    void registerListeners() override
    {
        constexpr double shown = 9;
        write("collectAmount", util::LocUtil::numberWithGrouping(view().chips));
        if (auto* sparks = getControl<ui::controls::ZAZParticleSystem>("discoParticle", true))
            sparks->start();
        addButtonListeners("okButton", [this] { onCloseClick(); });
        later(shown, &CollectFreeChipsCompleteViewMediator::onCloseClick);
    }
};

}

namespace features {

void installClaimLinks(Kernel&);

void installInbox(Kernel& k)
{
    using namespace dataModel;
    k.classes
        .add<DailyCCPendingReward, IncentivePendingReward, InviteReward, MysteryBoxKeyGiverPendingReward, PrizeWheelPendingReward,
            SNGEntryPendingReward, TournamentPendingReward, TournamentTokenPendingReward, VIPPendingReward>();
    k.classes.add<ui::listItemRenderer::RequestListItemRenderer>();
    k.injector.singleton<model::Inbox>();
    k.injector.singleton<model::InboxLooks>();
    k.commands.map<signals::PendingRewardResultSignal, CallCommand<&model::Inbox::rewardClaimed>>();
    using DisplayInboxViewCommand = command::OpenCommand<inboxDialog, view::PopupSettings{.persist = true}>;
    k.commands.map<BaseSignal, DisplayInboxViewCommand>("DisplayInboxViewSignal");
    k.mediators.map<InboxDialogView, InboxDialog>();
    k.injector.value(view::MakeView([] { return make<InboxDialogView>(); }), inboxDialog);

    installClaimLinks(k);
    k.mediators.map<CollectFreeChipsCompleteView, CollectFreeChipsCompleteViewMediator>();
    k.injector.value(view::MakeFreeChipsView([](double chips) { return make<CollectFreeChipsCompleteView>(chips); }),
        "CollectFreeChipsCompleteView");
}

}
