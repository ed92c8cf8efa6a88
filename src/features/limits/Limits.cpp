#include "Kernel.h"
#include "core/IStatsController.h"
#include "core/TimeUtil.h"
#include "doors/ResponsibleGaming.h"
#include "games/IMasterControlProgram.h"
#include "player/PlayerModel.h"
#include "records/GameSettings.h"
#include "records/IGameSpecs.h"
#include "records/MessagePopupContent.h"
#include "texts/LocUtil.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "view/offerDialog.h"

// The limits that players set for themselves: playing time, bets and purchases. The server enforces them.
namespace {

using Content = dataModel::ResponsibleGamingDisplayContent;
using dataModel::settings::RGLimits;
using util::i18n::Translation;
using Settings = dataModel::ResponsibleGamingSettings;

constexpr char dialogName[] = "ResponsibleGamingDialogView";

class PlayingTime : public Scoped, public model::IPlayingTime {
public:
    bool isOver() const override { return _isOver; }
    void end()
    {
        _isOver = true;
        _isHome = false;
    }

private:
    void postConstruct() override
    {
        listen(_mcp->onChangeStateSignal, [this] {
            if (_mcp->isCurrentStateLobby())
                _isHome = true;
            else if (_isHome)
                _isOver = false;
        });
    }

    bool _isOver = false;
    bool _isHome = false; // the player has come back from the game in which the time ended
    Inject<model::IMasterControlProgram> _mcp;
};

// Tells the player that a limit is reached. Messages about time limits can't be closed: their only button opens the settings.
class ResponsibleGamingDisplayCommand : public Command {
public:
    void execute(const Content& content)
    {
        const std::string kind = content.displayType.raw();
        auto is = [&kind](const char* reference) { return Translation(reference).raw() == kind; };
        const bool isTime = is(Content::RGSessionTimeLimit) || is(Content::RGDailyTimeLimit);
        if (isTime)
            _time->end();
        constexpr std::pair<const char*, const char*> measures[]
            = {{Content::RGBetLimit, "bet"}, {Content::RGDailyTimeLimit, "daily"}, {Content::RGSessionTimeLimit, "session"},
                {Content::RGPurchaseLimit, "purchase"}};
        for (const auto& [reference, label] : measures) {
            if (is(reference))
                _stats->event({"RG", "limit_exceeded", label});
        }
        _showPopup->tell({.title = Translation::get("UI", "responsible_gaming_title"),
            .message = content.displayType.get(),
            .button = "{UI.responsible_gaming_launch_label}",
            .next = _settings.get(),
            .persist = true, // stays open when the player is sent back to the lobby
            .closeButton = !isTime});
    }

private:
    Inject<BaseSignal> _settings{"DisplayResponsibleGamingSettings"};
    Inject<PlayingTime> _time;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    Inject<service::IStatsController> _stats;
};

// Above the popup whose button was pressed.
using DisplayResponsibleGamingSettingsCommand = command::OpenCommand<dialogName, view::PopupSettings{.queueable = false}>;

struct Limit {
    const char* name; // the names of its controls begin with it
    std::vector<int32_t> RGLimits::*choices;
    int32_t Settings::*value;
    Date Settings::*changeAt;
    int32_t none;
    bool isTime;
};
constexpr Limit limits[] = {
    {"dailyPurchaseLimit", &RGLimits::dailyPurchaseLimits, &Settings::dailyPurchaseLimit, &Settings::dailyPurchaseLimitChangeAt,
        -1, false},
    {"dailyTimeLimit", &RGLimits::dailyTimeLimits, &Settings::dailyTimeLimit, &Settings::dailyTimeLimitChangeAt, 0, true},
    {"initialBetLimit", &RGLimits::initialBetLimits, &Settings::initialBetLimit, &Settings::initialBetLimitChangeAt, -1, false},
    {"sessionTimeLimit", &RGLimits::sessionTimeLimits, &Settings::sessionTimeLimit, &Settings::sessionTimeLimitChangeAt, 0, true},
};

// Each limit has a minus button, a value and a plus button. A limit that was changed recently is locked, and shows a countdown.
class ResponsibleGamingDialogViewMediator : public mediator::BaseDialog2ViewMediator {
    struct Row {
        const Limit* limit;
        std::vector<int32_t> choices; // ascending
        int chosen = -1; // -1: the player's value isn't one of the choices
        kit::Button *minus = nullptr, *plus = nullptr;
        kit::Label* value = nullptr;
    };

    void registerListeners() override
    {
        const RGLimits* known = _specs->settings().responsibleGamingLimits.get();
        for (const Limit& limit : limits) {
            Row row{&limit};
            if (known)
                row.choices = known->*limit.choices;
            std::ranges::sort(row.choices);
            const auto current = std::ranges::find(row.choices, settings().*limit.value);
            row.chosen = current == row.choices.end() ? -1 : int(current - row.choices.begin());
            if (auto* control = getControl<display::Container>(std::string(limit.name) + "Control")) {
                row.minus = dynamic_cast<kit::Button*>(view::BaseView::findChildByNameR("minus", *control));
                row.plus = dynamic_cast<kit::Button*>(view::BaseView::findChildByNameR("plus", *control));
                row.value = dynamic_cast<kit::Label*>(view::BaseView::findChildByNameR("limitControlValue", *control));
            }
            _rows.push_back(row);
        }
        for (size_t i = 0; i < _rows.size(); ++i) {
            listen(_rows[i].minus, display::EventType::Triggered, [this, i] { step(_rows[i], -1); });
            listen(_rows[i].plus, display::EventType::Triggered, [this, i] { step(_rows[i], 1); });
        }
        addButtonListeners("saveButton", [this] { save(); });
        addButtonListeners("cancelButton", [this] { closeDialog(); });
        listen(*_saved, [this] {
            if (_isSaving)
                closeDialog();
        });
        listen(*_playerDataLoaded, [this] { _isSaving = false; }); // it is requested after a refusal
        update();
        every(1, [this] { update(); });
    }

    Settings& settings() const { return _player->settings && _player->settings->rg ? *_player->settings->rg : *_none; }

    void step(Row& row, int by)
    {
        row.chosen = std::clamp(row.chosen + by, std::min(row.chosen, 0), int(row.choices.size()) - 1);
        update();
    }

    void update()
    {
        constexpr double afterwards = 5000; // milliseconds; the clocks of device and server may differ
        for (Row& row : _rows) {
            const Limit& limit = *row.limit;
            const double left = _time->serverToClientTime((settings().*limit.changeAt).milliseconds) - (epochNow() - afterwards);
            const bool isLocked = left > 0;
            if (row.value)
                row.value->setPlainText(textOf(row));
            if (auto* title = getControl(std::string(limit.name) + "Label", true); title && !isLocked)
                title->setAlpha(1); // layouts may begin with the countdown in its place
            if (auto* clock = getLocLabel(std::string(limit.name) + "TimerLabel", true)) {
                clock->setAlpha(isLocked);
                clock->setData({util::TimeUtil::clockFormat(std::max(0., left))});
            }
            if (row.minus)
                row.minus->setEnabled(!isLocked && row.chosen > 0);
            if (row.plus)
                row.plus->setEnabled(!isLocked && row.chosen < int(row.choices.size()) - 1);
        }
    }

    static std::string textOf(const Row& row)
    {
        const int32_t value = row.chosen < 0 ? row.limit->none : row.choices[size_t(row.chosen)];
        if (value == row.limit->none)
            return "---";
        return row.limit->isTime ? util::TimeUtil::clockFormat(value * 60'000.) : util::LocUtil::numberWithGrouping(value);
    }

    // A value that isn't one of the choices is kept until the player chooses another one. After a refusal the dialog stays open
    // with what the player has chosen.
    void save()
    {
        if (_isSaving)
            return;
        for (const Row& row : _rows) {
            if (row.chosen >= 0)
                settings().*row.limit->value = row.choices[size_t(row.chosen)];
        }
        _isSaving = true;
        _save->dispatch();
    }

    std::vector<Row> _rows;
    bool _isSaving = false; // the server hasn't answered yet
    const Ref<Settings> _none = make<Settings>(); // used until the player's settings are loaded
    Inject<model::IGameSpecs> _specs;
    Inject<model::PlayerModel> _player;
    Inject<processes::ProcessManager> _time;
    Inject<BaseSignal> _save{"SaveSettingsSignal"}, _saved{"SettingsSavedSignal"}, _playerDataLoaded{"PlayerDataLoadedSignal"};
};

}

namespace features {

void installLimits(Kernel& k)
{
    k.injector.bind<model::IPlayingTime, PlayingTime>();
    k.commands.map<signals::ResponsibleGamingDisplaySignal, ResponsibleGamingDisplayCommand>();
    k.commands.map<BaseSignal, DisplayResponsibleGamingSettingsCommand>("DisplayResponsibleGamingSettings");
    view::offerDialog<ResponsibleGamingDialogViewMediator>(k, dialogName, "responsibleGamingDialogViewLayout.json");
}

}
