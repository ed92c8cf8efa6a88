#include "prizeWheel/PrizeWheel.h"
#include "Kernel.h"
#include "core/ErrorManager.h"
#include "doors/Accounts.h"
#include "doors/Rewards.h"
#include "doors/Sharing.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/IGameSpecs.h"
#include "records/VIPSpec.h"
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

// Arithmetic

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
    c.field<&PrizeWheelSpec::prizeWheelDayMultipliers>();
}

namespace {

using dataModel::PrizeWheelPendingReward;
using util::PrizeWheel;

constexpr int numLights = 32, numDays = 5;

class DailySpinView : public view::DialogFor<class DailySpin> {
public:
    explicit DailySpinView(const PrizeWheelPendingReward& reward)
        : DialogFor("DailySpinView", "dailySpinViewLayout.json")
        , reward(&reward)
    {
    }
    const Ref<const PrizeWheelPendingReward> reward;
};

// The wheel turns to the wedge that the server has chosen. Its reward is taken when the total shows, or when the turning wheel is
// taken away.
class DailySpin : public mediator::DialogMediatorOf<DailySpinView> {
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
        setContextValue("day", std::clamp(reward().activeDays, 0, numDays - 1));
        setContextValue("phase", "ready");
        view().setContextText("prize", util::i18n::Translation::get("UI", "daily_spin_spin"));
        addButtonListeners("spinButton", [this] { spinOrStop(); });
        addButtonListeners("continueButton", [this] { onCloseClick(); });
        chase();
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
        _player->spinningPrizeWheel = _isDeclined && !reward().levelUp; // nobody is asked twice
    }

    const PrizeWheelPendingReward& reward() const { return *view().reward; }
    void readMultipliers()
    {
        _wheel.emplace(reward());
        const dataModel::spec::VIPSpec* tier = nullptr;
        for (int id = 1; const auto spec = _specs->getSpec<dataModel::spec::VIPSpec>(id); ++id) {
            if (!tier || (spec->pointsRequired <= reward().vipPoints && spec->pointsRequired > tier->pointsRequired))
                tier = spec.get();
        }
        if (tier)
            _wheel->vipMultiplier = std::max(1., std::floor(tier->prizeWheelVipMultiplier));
        if (const auto spec = _specs->getSpec<dataModel::spec::PrizeWheelSpec>(1))
            _wheel->dayMultiplier = PrizeWheel::dayMultiplierOf(spec->prizeWheelDayMultipliers, reward().activeDays);
    }

    // One sign below the other.
    static std::string onWedge(double value)
    {
        std::string lines;
        for (char sign : util::LocUtil::numberToCurrency(value, false, false, 4, 0, false))
            lines += lines.empty() ? std::string(1, sign) : std::string("\n") + sign;
        return lines;
    }

    // Turning

    void spinOrStop()
    {
        if (_isPaid)
            return;
        if (_isTurning) { // whoever can't wait sees where it ends
            if (_turning)
                _turning->kill();
            stopped();
            return;
        }
        if (std::exchange(_hasTurned, true))
            return;
        _isTurning = true;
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
        _turning = Timeline::make({.onComplete = bind(&DailySpin::stopped)});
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
    void stopped()
    {
        if (!std::exchange(_isTurning, false))
            return;
        _turning = nullptr;
        turnTo(PrizeWheel::restOf(reward().wedgeIndex));
        if (auto* button = getButton("spinButton")) {
            button->setLabel("{UI.daily_spin_spin}");
            button->setEnabled(false);
        }
        setContextValue("phase", "won");
        playSound("dailySpinPrizeHit");
        _isBlinking = true;
        view().playAnimation("win");
        later(1.4, &DailySpin::showTotal);
    }
    void showTotal()
    {
        accept();
        if (auto* total = getLocLabel("totalDisplayTotal"))
            total->setPlainText(util::LocUtil::numberWithGrouping(_wheel->total()));
        setContextValue("phase", "total");
        playSound("dailySpinTotalDisplay");
        view().playAnimation("total");
        if (auto* close = getButton("closeButton"))
            close->setEnabled(true);
    }
    void accept()
    {
        if (std::exchange(_isPaid, true))
            return;
        _viral->acceptPendingReward(reward());
        _player->removePendingReward(reward());
        _inboxChanged->dispatch();
    }

    // Lights run around the wheel, and blink when it has stopped.
    void chase()
    {
        constexpr double brightness[] = {0.9, 0.35, 0.35, 0.1};
        for (int i = 0; i < numLights; ++i) {
            if (auto* light = getControlFromGroup("lightOn", i, true))
                light->setAlpha(_isBlinking ? _step / 2 % 2 : brightness[(_step + i) % 4]);
        }
        ++_step;
        later(0.16, &DailySpin::chase);
    }

    std::optional<PrizeWheel> _wheel;
    bool _hasTurned = false, _isTurning = false, _isPaid = false, _isDeclined = false, _isBlinking = false;
    int _wedge = 0, _step = 0;
    Ref<Animation> _turning;

    Inject<model::IGameSpecs> _specs;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::IViralService> _viral;
    Inject<BaseSignal> _inboxChanged{"viral_requests_loaded"};
};

// Asks for the wheel of the day.
class PrizeWheelService : public service::BaseService {
public:
    void dailyPrizeWheelRequest() { post("common/vipPrizeWheel", &PrizeWheelService::answered); }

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
        else
            _players->updatePlayerData();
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
        if (!_experiments->has("exp.daily_challenges.on")) // they have a gift of their own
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
    k.commands.map<BaseSignal, DailyPrizeWheelRequestCommand>("DailyPrizeWheelRequestCommandSignal");
    k.mediators.map<DailySpinView, DailySpin>();
    k.injector.value(view::MakeRewardView([](const dataModel::PendingReward& reward) {
        return make<DailySpinView>(dynamic_cast<const PrizeWheelPendingReward&>(reward));
    }),
        "DailySpinView");
}

}
