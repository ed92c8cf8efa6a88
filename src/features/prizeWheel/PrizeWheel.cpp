#include "prizeWheel/PrizeWheel.h"
#include "Kernel.h"
#include "animations/AnimationUtil.h"
#include "core/ErrorManager.h"
#include "core/ProcessManager.h"
#include "doors/Accounts.h"
#include "doors/Gifts.h"
#include "doors/Rewards.h"
#include "doors/Sharing.h"
#include "games/IMasterControlProgram.h"
#include "kit/TextInput.h"
#include "player/CTRLimiterModel.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "prizeWheel/DailySpinParts.h"
#include "records/ActiveExperiments.h"
#include "records/GiftOffer.h"
#include "records/IGameSpecs.h"
#include "records/PublishFeedData.h"
#include "records/VIPUtil.h"
#include "reflect/Describe.h"
#include "server/BaseService.h"
#include "server/ExperimentModel.h"
#include "server/LoginModel.h"
#include "server/ServiceHub.h"
#include "texts/LocUtil.h"
#include "time/Ease.h"
#include "time/Timeline.h"
#include "time/Tween.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "view/PopupManager.h"
#include "view/offerDialog.h"

// Calculation

namespace util {

double PrizeWheel::dayMultiplierOf(const std::vector<double>& days, int32_t day)
{
    return days.empty() ? 1 : days[size_t(std::clamp(day, 0, int32_t(days.size()) - 1))];
}

int PrizeWheel::wedgeAt(double rotation)
{
    const int passed = int(std::lround(rotation / wedge)) % numWedges;
    return (numWedges - passed) % numWedges;
}

double PrizeWheel::value(int wedge) const
{
    return wedge >= 0 && size_t(wedge) < reward.wedgeValues.size() ? std::trunc(reward.wedgeValues[size_t(wedge)]) : 0;
}

double PrizeWheel::total() const
{
    return std::floor(value(reward.wedgeIndex) * vipMultiplier * dayMultiplier + reward.activeFriendsPrize + 0.5);
}

}

void dataModel::spec::PrizeWheelSpec::describe(Describe<PrizeWheelSpec>& c)
{
    c.base<BaseSpec>();
    using T = PrizeWheelSpec;
    c.fields<&T::prizeWheelMultipliers, &T::prizeWheelDayMultipliers, &T::prizeWheelTextures>();
}

namespace {

using dataModel::PrizeWheelPendingReward;
using display::EventType;
using util::PrizeWheel;

class DailySpinView : public view::DialogFor<class DailySpinViewMediator> {
public:
    explicit DailySpinView(const PrizeWheelPendingReward& reward)
        : DialogFor("DailySpinView", "dailySpinViewLayout.json")
        , reward(&reward)
    {
    }
    const Ref<const PrizeWheelPendingReward> reward;
};

// The wheel stops at the wedge that the server has chosen. The reward is claimed when the total is shown, or when the dialog is
// removed while the wheel turns.
class DailySpinViewMediator : public mediator::DialogMediatorOf<DailySpinView> {
    using Tower = view::DailySpinBonusTower;

    void registerListeners() override
    {
        _wheelView = view().getControl<view::DailySpinWheel>("prizeWheel");
        _tower = view().getControl<Tower>("bonusTower", true);
        _total = view().getControl<view::DailySpinTotalDisplay>("totalDisplay");
        if (!reward().levelUp) {
            _player->spinningPrizeWheel = true;
            _player->prizeWheelOffer = _processes->serverNow();
        }
        showReward();
        if (_wheelView)
            listen(_wheelView->getButton("spinButton"), EventType::Triggered, [this] { spinOrStop(); });
        if (_total) {
            for (const char* take : {"continueButton", "dismissFeedButton"})
                listen(_total->getButton(take, true), EventType::Triggered, [this] { onCloseClick(); });
            listen(_total->getButton("shareOnFacebook", true), EventType::Triggered, [this] { share(); });
        }
        if (auto* message = messageInput())
            message->setPrompt(util::i18n::Translation::get("UI", "openGraphSpinPrompt"));
        _keys = _player->enteringChatText.hold();
        chase();
        call();
    }
    void onCloseClick() override
    {
        if (_phase == Turning)
            return;
        if (_phase == Paid)
            playSound("UI_Global_Buy");
        _isDeclined = _phase == Ready;
        closeDialog();
    }
    void onDialogRemoveFromStage() override
    {
        if (_phase != Ready)
            accept();
        if (!reward().levelUp)
            _player->spinningPrizeWheel = _isDeclined; // once declined, it isn't offered again on this day
    }

    const PrizeWheelPendingReward& reward() const { return *view().reward; }
    kit::TextInput* messageInput() const { return _total ? _total->getTextInput("messageTextInput", true) : nullptr; }

    void showReward()
    {
        _wheel.emplace(reward());
        const auto tiers = _specs->getSpecs<dataModel::spec::VIPSpec>();
        const auto tier = util::VIPUtil::getVIPSpecByPoints(tiers, reward().vipPoints);
        if (tier)
            _wheel->vipMultiplier = std::max(1., std::floor(tier->prizeWheelVipMultiplier));
        const auto days = _specs->getSpec<dataModel::spec::PrizeWheelSpec>(1);
        if (days)
            _wheel->dayMultiplier = PrizeWheel::dayMultiplierOf(days->prizeWheelDayMultipliers, reward().activeDays);

        if (_wheelView) {
            std::vector<double> wedges, multipliers;
            for (int i = 0; i < PrizeWheel::numWedges; ++i)
                wedges.push_back(_wheel->value(i));
            for (const auto& each : tiers)
                multipliers.push_back(each->prizeWheelVipMultiplier);
            std::ranges::sort(multipliers);
            _wheelView->setPrizeValues(wedges);
            _wheelView->setVipMultipliers(multipliers, tier ? tier->index : 0);
        }
        if (_tower) {
            _tower->show(Tower::Club, "x " + numberText(_wheel->vipMultiplier));
            _tower->show(Tower::Streak, "x " + numberText(_wheel->dayMultiplier));
            _tower->show(Tower::Prize, util::i18n::Translation::get("UI", "daily_spin_spin"));
            _tower->show(Tower::Friends, "+ " + util::LocUtil::numberWithGrouping(reward().activeFriendsPrize));
            _tower->showTotal({});
            setShown(_tower->cover(Tower::Prize), false);
        }
        if (auto* streak = view().getControl<view::DailySpinStreak>("returnStreak", true)) {
            streak->setVisible(!reward().levelUp);
            streak->initStreaks(days ? days->prizeWheelDayMultipliers : std::vector<double>(), reward().activeDays);
        }
        if (_total)
            _total->initDisplay(reward().levelUp, _limiter->allowOGPublish());
        for (const auto& [header, isShown] :
            {std::pair{"levelUpHeader", reward().levelUp}, {"dailySpinHeader", !reward().levelUp}}) {
            setShownIfThere(header, isShown);
        }
        setContextValue("isLevelUp", reward().levelUp);
        setContextValue("phase", "ready");
    }

    // Spin

    void spinOrStop()
    {
        if (_phase == Paid)
            return;
        if (_phase != Ready) { // a second tap skips to the result
            if (_turning)
                _turning->kill();
            land();
            showTotal();
            return;
        }
        _phase = Turning;
        _wheelView->updateSpinButtonState(false);
        setContextValue("phase", "turning");
        if (!_wheelView->getControl("wheelWedges")) {
            stopped();
            return;
        }
        if (auto* close = getButton("closeButton"))
            close->setEnabled(false);
        _wheelView->getButton("spinButton")->setEnabled(false);
        later(1, [this] {
            if (_phase == Turning)
                _wheelView->changeToStopButton();
        });
        constexpr double windUp = 100 * std::numbers::pi / 180;
        const double end = PrizeWheel::restOf(reward().wedgeIndex), seconds = 4 + reward().wedgeIndex / 20.;
        _turning = Timeline::make({.onComplete = bind(&DailySpinViewMediator::stopped)});
        auto turn = bind([this](double angle) { turnTo(angle); });
        static_cast<Timeline&>(*_turning)
            .append(Tween::number(0, windUp, 1, turn, {.ease = ease::backIn}))
            .append(Tween::number(windUp, end, seconds, turn, {.ease = ease::cubicOut}));
        view().processManager().tweens.add("spin", _turning);
    }
    void turnTo(double angle)
    {
        if (auto* wheel = _wheelView->getControl("wheelWedges"))
            wheel->setRotation(angle);
        const int wedge = PrizeWheel::wedgeAt(angle);
        if (std::exchange(_wedge, wedge) == wedge)
            return;
        playSound("timer-tick");
        if (_tower) {
            _tower->updateSpinButtonState(false);
            _tower->show(Tower::Prize, util::LocUtil::numberWithGrouping(_wheel->value(wedge)));
        }
    }
    void land()
    {
        if (_phase != Turning)
            return;
        _phase = Counting;
        _turning = nullptr;
        turnTo(PrizeWheel::restOf(reward().wedgeIndex));
        if (_tower)
            _tower->showTotal(util::LocUtil::numberWithGrouping(_wheel->total()));
    }
    void stopped()
    {
        land();
        playSound("dailySpinPrizeHit");
        _wheelView->celebrate();
        reveal(0);
    }
    // Uncovers what was counted, one after the other.
    void reveal(int box)
    {
        constexpr double time = 0.75, pause = 0.5;
        if (_phase == Paid)
            return;
        const int numBoxes = _tower ? _tower->getNumCovers() : 0;
        if (box >= numBoxes) {
            later(pause, &DailySpinViewMediator::showTotal);
            return;
        }
        auto* cover = _tower->cover(box);
        if (!cover->visible())
            return reveal(box + 1);
        Tween::to(*cover, time, {{"alpha", 0}}, {.ease = ease::cubicOut, .onComplete = bind([this, box, numBoxes] {
                                                     if (box + 1 == numBoxes)
                                                         playSound("daily_spin_complete");
                                                     playSound("dailySpinPrizeHit");
                                                     reveal(box + 1);
                                                 })});
    }
    void showTotal()
    {
        if (_phase == Paid)
            return;
        accept();
        for (int box = 0; _tower && box < _tower->getNumCovers(); ++box)
            _tower->cover(box)->setVisible(false);
        _wheelView->getButton("spinButton")->setEnabled(false);
        if (auto* total = _total ? _total->getLabel("totalDisplayTotal") : nullptr)
            total->setText(util::LocUtil::numberWithGrouping(_wheel->total()));
        setContextValue("phase", "total");
        playSound("dailySpinTotalDisplay");
        animations::AnimationUtil::animate(getControl("totalDisplayContainer"), "play");
        if (auto* close = getButton("closeButton"))
            close->setEnabled(true);
        if (dataModel::social::GiftOffer::IsSignificant(reward().giftOffer.get()))
            // Opens after this dialog was closed.
            _popups->open<view::MakeGiftOfferView>("GiftOfferDialogView", {}, *reward().giftOffer);
    }
    void share()
    {
        using Feed = dataModel::PublishFeedData;
        using util::i18n::Translation;
        if (!_login->snSupportsFriends())
            return _popups->open("FacebookRequiredDialogView", {.queueable = false});
        const bool isLevelUp = reward().levelUp;
        auto feed = make<Feed>();
        feed->feedSpecId = isLevelUp ? Feed::LEVEL_UP_WHEEL_SHARE_FEED : Feed::PRIZE_WHEEL_SHARE_FEED;
        feed->appData = toInt32(_wheel->total());
        feed->customData = Value::map({{"amount", util::LocUtil::numberToCurrency(_wheel->total())},
            {"bonusname", Translation::get("UI", isLevelUp ? "daily_spin_levelup_header_title" : "daily_spin_header_title")}});
        if (isLevelUp)
            feed->customData.set("level ", _player->level()); // the story expects this name with a blank
        if (!reward().signedData.isNone())
            feed->customData.set("signeddata", reward().signedData);
        if (auto* message = messageInput())
            feed->message = message->text();
        _publish->dispatch(*feed);
        onCloseClick();
    }
    void accept()
    {
        if (std::exchange(_phase, Paid) == Paid)
            return;
        _viral->acceptPendingReward(reward());
        if (!reward().levelUp)
            _player->lastPrizeWheelReward = _processes->serverNow();
        _player->removePendingReward(reward());
        _inboxChanged->dispatch();
    }

    // Alternates the button and its text until the player spins.
    void call()
    {
        if (_phase != Ready)
            return;
        if (_wheelView)
            _wheelView->updateSpinButtonState(_isCalling);
        if (_tower)
            _tower->updateSpinButtonState(_isCalling);
        _isCalling = !_isCalling;
        later(0.5, &DailySpinViewMediator::call);
    }

    // The lights run around the wheel, and blink while the prize is counted.
    void chase()
    {
        constexpr double brightness[] = {0.9, 0.35, 0.35, 0.1};
        const int numLights = _wheelView ? _wheelView->getNumLights() : 0;
        for (int i = 0; i < numLights; ++i)
            _wheelView->setLight(i, _phase == Counting ? _step % 2 : brightness[(_step + i) % 4]);
        ++_step;
        later(_phase == Counting ? 0.25 : 0.16, &DailySpinViewMediator::chase);
    }

    view::DailySpinWheel* _wheelView = nullptr;
    Tower* _tower = nullptr;
    view::DailySpinTotalDisplay* _total = nullptr;
    std::optional<PrizeWheel> _wheel;
    enum { Ready, Turning, Counting, Paid } _phase = Ready;
    bool _isDeclined = false; // closed without a spin
    bool _isCalling = false; // the button will be lit next, to invite the player
    int _wedge = -1, _step = 0; // -1: the prize isn't shown yet
    Ref<Animation> _turning;
    model::KeyGuard::Hold _keys;

    Inject<model::CTRLimiterModel> _limiter;
    Inject<model::IGameSpecs> _specs;
    Inject<model::LoginModel> _login;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<processes::ProcessManager> _processes;
    Inject<view::PopupManager> _popups;
    Inject<service::IViralService> _viral;
    Inject<signals::PublishFeedSignal> _publish;
    Inject<BaseSignal> _inboxChanged{"viral_requests_loaded"};
};

// Requests the daily prize wheel.
class PrizeWheelService : public service::BaseService {
public:
    PrizeWheelService() { repeatsRequests = true; } // if an answer gets lost, the server repeats it with the same prize
    void dailyPrizeWheelRequest()
    {
        if (!_popups->isOpen("DailySpinView")) // it may still wait behind other dialogs
            post("common/vipPrizeWheel", &PrizeWheelService::answered, {.isQuiet = true});
    }

private:
    void postConstruct() override
    {
        BaseService::postConstruct();
        listen(_login->onPlayerReplaced, [this] { _player->spinningPrizeWheel = false; });
    }
    void answered(const Value& answer)
    {
        const bool isThere = answer["status"] == Value("OK");
        const auto reward = isThere ? hub->serializer.fromObject<PrizeWheelPendingReward>(answer) : nullptr;
        if (reward && !_mcp->isCurrentStateLobby()) // the player is in a game already; the next lobby asks again
            return;
        if (reward) // if the player leaves the lobby before seeing it, the next lobby asks again
            _popups->open<view::MakeRewardView>("DailySpinView", {}, *reward);
        else {
            _player->spinningPrizeWheel = false;
            _players->updatePlayerData();
            hub->errors->reportClientError({.name = "Prize Wheel Error",
                .message = "",
                .details = Value::map({{"request", "common/vipPrizeWheel"}, {"response_message", answer["message"]}})});
        }
    }

    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::LoginModel> _login;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::IPlayerService> _players;
    Inject<view::PopupManager> _popups;
};

class DailyPrizeWheelRequestCommand : public Command {
public:
    void execute()
    {
        if (!_experiments->has(enums::ActiveExperiments::DAILY_CHALLENGES_ON)) // the daily challenges replace the wheel
            _wheel->dailyPrizeWheelRequest();
    }

private:
    Inject<model::ExperimentModel> _experiments;
    Inject<PrizeWheelService> _wheel;
};

}

namespace features {

void installPrizeWheel(Kernel& k)
{
    k.classes.add<dataModel::PrizeWheelPendingReward, dataModel::spec::PrizeWheelSpec, view::DailySpinWheel,
        view::DailySpinBonusTower, view::DailySpinStreak, view::DailySpinTotalDisplay>();
    k.injector.singleton<PrizeWheelService>();
    k.injector.singleton<BaseSignal>("ClaimPrizeWheelCompleteSignal");
    k.commands.map<BaseSignal, DailyPrizeWheelRequestCommand>("DailyPrizeWheelRequestCommandSignal");
    k.mediators.map<DailySpinView, DailySpinViewMediator>();
    k.injector.value(view::MakeRewardView([](const dataModel::PendingReward& reward) {
        return make<DailySpinView>(dynamic_cast<const PrizeWheelPendingReward&>(reward));
    }),
        "DailySpinView");
}

}
