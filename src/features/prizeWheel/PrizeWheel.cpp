#include "prizeWheel/PrizeWheel.h"
#include "Kernel.h"
#include "core/ErrorManager.h"
#include "core/ProcessManager.h"
#include "doors/Accounts.h"
#include "doors/Gifts.h"
#include "doors/Rewards.h"
#include "doors/Sharing.h"
#include "kit/TextInput.h"
#include "player/CTRLimiterModel.h"
#include "player/ZAZSlotsPlayerModel.h"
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
using util::PrizeWheel;

constexpr int numLights = 32;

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
    void registerListeners() override
    {
        readMultipliers();
        for (int i = 0; i < PrizeWheel::numWedges; ++i) {
            if (auto* label = getLocLabelFromGroup("wedgeLabel", i, true))
                label->setPlainText(onWedge(_wheel->value(i)));
        }
        setContextValue("isLevelUp", reward().levelUp);
        setContextValue("vip", "x " + numberText(_wheel->vipMultiplier));
        setContextValue("streak", "x " + numberText(_wheel->dayMultiplier));
        setContextValue("friends", "+ " + util::LocUtil::numberWithGrouping(reward().activeFriendsPrize));
        setContextValue("mayShare", _limiter->allowOGPublish());
        setContextValue("phase", "ready");
        showDays();
        view().setContextText("prize", util::i18n::Translation::get("UI", "daily_spin_spin"));
        addButtonListeners("spinButton", [this] { spinOrStop(); });
        for (const char* take : {"continueButton", "dismissFeedButton"})
            addButtonListeners(take, [this] { onCloseClick(); });
        addButtonListeners("shareOnFacebook", [this] { share(); });
        if (auto* message = getTextInput("messageTextInput", true))
            message->setPrompt(util::i18n::Translation::get("UI", "openGraphSpinPrompt"));
        _keys = _player->enteringChatText.hold();
        chase();
        later(0.5, &DailySpinViewMediator::call);
    }
    void onCloseClick() override
    {
        if (_isTurning)
            return;
        if (_isPaid)
            playSound("UI_Global_Buy");
        _isDeclined = !_hasTurned;
        closeDialog();
    }
    void onDialogRemoveFromStage() override
    {
        if (_hasTurned)
            accept();
        // If the player has declined the daily wheel, it isn't offered again.
        _player->spinningPrizeWheel = _isDeclined && !reward().levelUp;
    }

    const PrizeWheelPendingReward& reward() const { return *view().reward; }
    void readMultipliers()
    {
        _wheel.emplace(reward());
        const auto tiers = _specs->getSpecs<dataModel::spec::VIPSpec>();
        if (const auto tier = util::VIPUtil::getVIPSpecByPoints(tiers, reward().vipPoints)) {
            _wheel->vipMultiplier = std::max(1., std::floor(tier->prizeWheelVipMultiplier));
            showTiers(tiers, tier->index);
        }
        _days = _specs->getSpec<dataModel::spec::PrizeWheelSpec>(1);
        if (_days)
            _wheel->dayMultiplier = PrizeWheel::dayMultiplierOf(_days->prizeWheelDayMultipliers, reward().activeDays);
    }
    // The multipliers of all tiers are on a ring. It is rotated so that the player's tier is at the top.
    void showTiers(const util::VIPUtil::Tiers& tiers, int32_t own)
    {
        std::vector<double> multipliers;
        for (const auto& tier : tiers)
            multipliers.push_back(tier->prizeWheelVipMultiplier);
        std::ranges::sort(multipliers);
        const int numPlaces = getControlGroupLength("vipMultiplier");
        for (int i = 0; i < numPlaces && size_t(i) < multipliers.size(); ++i)
            getLocLabelFromGroup("vipMultiplier", i)->setPlainText("x " + numberText(multipliers[size_t(i)]));
        if (auto* ring = getControl("vipWedges", true); ring && numPlaces)
            ring->setRotation(-own * 2 * std::numbers::pi / numPlaces);
    }
    void showDays()
    {
        const std::vector<double> days = _days ? _days->prizeWheelDayMultipliers : std::vector<double>();
        for (int day = 0; day < getControlGroupLength("day"); ++day) {
            const bool isToday = day == reward().activeDays;
            getControlFromGroup("day", day)->setVisible(!reward().levelUp && size_t(day) < days.size());
            getControlFromGroup("day", day)->setAlpha(isToday ? 1 : 0.55);
            if (auto* check = getControlFromGroup("dayCheck", day, true))
                check->setVisible(isToday);
            if (auto* pay = getLocLabelFromGroup("dayPay", day, true); pay && size_t(day) < days.size())
                pay->setPlainText("x " + numberText(days[size_t(day)]));
        }
    }

    // The text on a wedge runs from top to bottom.
    static std::string onWedge(double value)
    {
        std::string lines;
        for (char sign : util::LocUtil::numberToCurrency(value, false, false, 4, 0, false))
            lines += lines.empty() ? std::string(1, sign) : std::string("\n") + sign;
        return lines;
    }

    // Spin

    void spinOrStop()
    {
        if (_isPaid)
            return;
        if (_hasTurned) { // a second tap skips to the result
            if (_turning)
                _turning->kill();
            land();
            showTotal();
            return;
        }
        _hasTurned = _isTurning = true;
        setContextValue("isCalling", false);
        auto* wheel = getControl("wheelWedges");
        auto* button = getButton("spinButton");
        if (!wheel || !button) {
            stopped();
            return;
        }
        playSound("UI_Global_Click_Default");
        if (auto* close = getButton("closeButton"))
            close->setEnabled(false);
        button->setEnabled(false);
        later(1, [this, button] {
            if (_isTurning) {
                button->setLabel("{UI.daily_spin_stop}");
                button->setEnabled(true);
            }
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
        if (auto* wheel = getControl("wheelWedges"))
            wheel->setRotation(angle);
        const int wedge = PrizeWheel::wedgeAt(angle);
        if (wedge == _wedge)
            return;
        _wedge = wedge;
        playSound("timer-tick");
        setContextValue("prize", util::LocUtil::numberWithGrouping(_wheel->value(wedge)));
    }
    void land()
    {
        if (!std::exchange(_isTurning, false))
            return;
        _turning = nullptr;
        turnTo(PrizeWheel::restOf(reward().wedgeIndex));
        setContextValue("phase", "won");
    }
    void stopped()
    {
        land();
        playSound("dailySpinPrizeHit");
        _isBlinking = true;
        view().playAnimation("win");
        reveal(0);
    }
    // Shows the multipliers one after the other.
    void reveal(int row)
    {
        constexpr double time = 0.75, pause = 0.5;
        if (_isPaid)
            return;
        const int numRows = getControlGroupLength("bonusRow");
        if (row >= numRows) {
            later(pause, &DailySpinViewMediator::showTotal);
            return;
        }
        Tween::to(*getControlFromGroup("bonusRow", row), time, {{"alpha", 1}},
            {.ease = ease::cubicOut, .onComplete = bind([this, row, numRows] {
                 if (row + 1 == numRows)
                     playSound("daily_spin_complete");
                 playSound("dailySpinPrizeHit");
                 reveal(row + 1);
             })});
    }
    void showTotal()
    {
        if (_isPaid)
            return;
        accept();
        _isBlinking = false;
        for (int row = 0; row < getControlGroupLength("bonusRow"); ++row)
            getControlFromGroup("bonusRow", row)->setAlpha(1);
        if (auto* button = getButton("spinButton")) {
            button->setLabel("{UI.daily_spin_spin}");
            button->setEnabled(false);
        }
        if (auto* total = getLocLabel("totalDisplayTotal"))
            total->setPlainText(util::LocUtil::numberWithGrouping(_wheel->total()));
        setContextValue("phase", "total");
        playSound("dailySpinTotalDisplay");
        view().playAnimation("total");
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
        if (auto* message = getTextInput("messageTextInput", true))
            feed->message = message->text();
        _publish->dispatch(*feed);
        onCloseClick();
    }
    void accept()
    {
        if (std::exchange(_isPaid, true))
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
        if (_hasTurned)
            return;
        _isCalling = !_isCalling;
        setContextValue("isCalling", _isCalling);
        later(0.5, &DailySpinViewMediator::call);
    }

    // The lights run around the wheel, and blink after it has stopped.
    void chase()
    {
        constexpr double brightness[] = {0.9, 0.35, 0.35, 0.1};
        for (int i = 0; i < numLights; ++i) {
            if (auto* light = getControlFromGroup("lightOn", i, true))
                light->setAlpha(_isBlinking ? _step % 2 : brightness[(_step + i) % 4]);
        }
        ++_step;
        later(_isBlinking ? 0.25 : 0.16, &DailySpinViewMediator::chase);
    }

    std::optional<PrizeWheel> _wheel;
    Ref<const dataModel::spec::PrizeWheelSpec> _days;
    bool _hasTurned = false, _isTurning = false, _isPaid = false, _isDeclined = false, _isBlinking = false, _isCalling = false;
    int _wedge = 0, _step = 0;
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
    void dailyPrizeWheelRequest() { post("common/vipPrizeWheel", &PrizeWheelService::answered, {.isQuiet = true}); }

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
        _player->spinningPrizeWheel = reward != nullptr;
        if (reward)
            _popups->open<view::MakeRewardView>("DailySpinView", {}, *reward);
        else {
            _players->updatePlayerData();
            hub->errors->reportClientError({.name = "Prize Wheel Error",
                .message = "",
                .details = Value::map({{"request", "common/vipPrizeWheel"}, {"response_message", answer["message"]}})});
        }
    }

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
    k.classes.add<dataModel::PrizeWheelPendingReward, dataModel::spec::PrizeWheelSpec>();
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
