#include "lobby/LobbyButton2.h"
#include "core/StringUtil.h"
#include "display/Stage.h"
#include "display/Touch.h"
#include "display/text/TextField.h"
#include "doors/Slots.h"
#include "doors/Store.h"
#include "games/Jackpots.h"
#include "kit/TextRenderer.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/ActiveExperiments.h"
#include "records/CurrencyType.h"
#include "reflect/Describe.h"
#include "server/ExperimentModel.h"
#include "server/LoginModel.h"
#include "sounds/ISoundManager.h"
#include "texts/LocUtil.h"
#include "texts/Translation.h"
#include "ui/controls/AnimatedLabel.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/VAVIvade.h"
#include "ui/controls/ZAZImage.h"
#include "ui/controls/ZAZParticleSystem.h"

namespace ui::controls {

using display::EventType;

namespace {

constexpr const char *infoTextTween = "showInfoBarText", *infoTexts = "infoBarTextHolder";

bool hasAmount(double amount)
{
    return isSet(amount) && amount != 0;
}

}

LobbyButton2::LobbyButton2()
    : BaseView("lobbyButtonLayout2.json")
{
    _showActivity = false;
}

void LobbyButton2::layoutComplete()
{
    listen(getControl("hitarea"), EventType::Touch, &LobbyButton2::onTouch);
    if (const auto* clip = getControl<display::Container>("animatedIconHolderClip"))
        _iconClip = clip->clipRect();
    listen(*_jackpotsArrived, &LobbyButton2::showJackpot);
    listen(_player->onTournamentTokensChanged, &LobbyButton2::tournamentTokensChanged);
    if (_bank)
        listen(_bank->onUpdateSocialSpinCount, &LobbyButton2::updateSocialSpins);
    setData(_data, true);
}

void LobbyButton2::removeFromStage()
{
    reset();
    if (auto* icon = getZAZImage("icon", true))
        icon->setImageUrl({});
}

void LobbyButton2::setData(Ref<Data> data, bool force)
{
    if (data == _data && !force)
        return;
    _data = std::move(data);
    if (!isLoaded() && !getControl("outer", true))
        return; // layoutComplete() will show the data
    setShown("outer", bool(_data));
    if (auto* area = getControl("hitarea"))
        area->setTouchable(false);
    reset(); // an empty tile has no countdown and no animation
    if (!_data)
        return;
    setShown("frame", !_data->isBJ);
    if (auto* clip = getControl<display::Container>("animatedIconHolderClip"))
        clip->setClipRect(_data->isBJ ? std::nullopt : _iconClip);
    build();
}

void LobbyButton2::reset()
{
    for (Call* call : {&_infoTexts, &_jackpotSetUp, &_countdown})
        call->cancel();
    processManager().tweens.kill(infoTextTween);
    _infoText = 0;
    _countdownText = nullptr;
    if (_jackpot)
        ignore(*_jackpot, EventType::EnterFrame);
    _jackpot = nullptr;
    for (const char* id : {"animatedIconHolder", "lockedBar", "socialSpins", "icon", "dateBar"})
        setShown(id, false);
    if (auto* texts = getLayoutGroup(infoTexts))
        texts->removeChildren(0, -1, true);
}

void LobbyButton2::build()
{
    const Data& data = *_data;
    const bool awaitsTutorial = _player->isBJTheme(data.themeId()) && !_player->completedBlackjackTutorial();
    bool isLocked = data.locked;
    _isTimeLocked = false;
    const bool isEnding = data.isActive && data.endDate.isSet();
    if (isEnding || data.startDate.isSet()) {
        if (LocLabel* text = addInfoText(isEnding ? "{Lobby.lobby_ends}" : "{Lobby.lobby_start}"))
            countDown(*text, isEnding ? data.endDate : data.startDate);
        setShown("dateBar", true);
        _isTimeLocked = !isEnding;
        isLocked = isLocked || _isTimeLocked;
    }
    const bool showsLock = !data.comingSoon && (isLocked || awaitsTutorial);
    setShown("lockedBar", showsLock);
    if (showsLock && awaitsTutorial && _player->level() >= data.minLevel)
        addInfoText("{Lobby.lobby_lesson}");
    else if (showsLock && (data.locked || awaitsTutorial)) // not if it only waits for its hour
        addInfoText("{Lobby.lobby_level}", {data.minLevel});
    updateSocialSpins();
    showName();
    setContextValue("freeEntryVisible", false);
    if (data.isTournament && _player->tournamentEntryTokens() > 0)
        tournamentTokensChanged();
    setContextValues(Value::map({{"isTournament", data.isTournament}, {"comingSoon", data.comingSoon},
        {"featuredGame", data.featuredGame}, {"newRelease", data.newRelease && !data.featuredGame},
        {"updatedRelease", data.updatedRelease && !data.featuredGame}}));

    // From this level on, locked machines can be bought.
    constexpr int32_t firstOfferLevel = 5;
    const bool canBuy = _experiments->variant(enums::ActiveExperiments::UNLOCK_THEME_PRICE) != "disable" && !awaitsTutorial
        && _player->level() >= firstOfferLevel && !_isTimeLocked;
    if (auto* area = getControl("hitarea"))
        area->setTouchable(!data.comingSoon && (!isLocked || canBuy));
    if (canBuy && isLocked && !data.comingSoon)
        addInfoText("{Lobby.lobby_unlock}");

    followJackpot();
    if (auto* bar = getControl("progressiveBar"); bar && _jackpot && !isLocked && !awaitsTutorial && isSet(data.jackpotAmount)) {
        bar->setVisible(true);
        bar->setAlpha(0.7);
    }
    for (const char* id : {"slotsCommonSpine", "blackjackCommonSpine"}) {
        if (auto* state = getControl<VAVIvade>(id)) {
            state->setSkin(skinFor(data, _isTimeLocked));
            state->setVisible(data.isBJ == (id[0] == 'b'));
        }
    }
    const auto* texts = getLayoutGroup(infoTexts);
    setContextValue("isOpen", !isLocked && !data.comingSoon && texts && texts->numChildren() == 0);
    startInfoTexts();
    showIcon();
}

// At the foot of the picture, on one or two lines. Long words make the letters smaller, so that none is broken.
void LobbyButton2::showName()
{
    constexpr double margin = 4;
    auto* name = getControl<LocLabel>("machineName");
    if (!name)
        return;
    const std::string text = _data->name.get();
    const auto measure = make<display::TextField>();
    display::TextSettings format = name->textFormat();
    format.size = _nameSize = isSet(_nameSize) ? _nameSize : format.size;
    measure->setFormat(format);
    double widest = 0;
    for (const std::string_view word : util::StringUtil::split(text, ' ')) {
        for (size_t begin = 0, end; begin < word.size(); begin = end) { // a line can also end with a hyphen
            end = std::min(word.find('-', begin), word.size() - 1) + 1;
            measure->setText(word.substr(begin, end - begin));
            widest = std::max(widest, measure->textWidth());
        }
    }
    format.size *= std::min(1., name->width() / widest);
    name->textRenderer().setTextFormat(make<display::TextFormat>(format));
    name->setPlainText(text);
    name->validate();
    name->setY(name->parent()->height() - margin - name->height());
}

const char* LobbyButton2::skinFor(const Data& data, bool isTimeLocked)
{
    static constexpr const char* skins[3][4] = {{"ComingLimitedTime", "ComingSoonHappyHour", "ComingSoonHighLimit", "ComingSoon"},
        {"LockedLimited", "LockedHappy", "LockedHi", "Locked"}, {"LimitedTime", "HappyHour", "HighLimit", "LowLimit"}};
    const int state = data.comingSoon ? 0 : data.locked || isTimeLocked ? 1 : 2;
    const int kind = data.isActive && data.endDate.isSet() ? 0 : data.levelHappyHour ? 1 : data.highLimit ? 2 : 3;
    return skins[state][kind];
}

void LobbyButton2::showIcon()
{
    auto* icon = getZAZImage("icon");
    if (!icon)
        return;
    if (icon->imageUrl() == _data->lobbyIcon && icon->texture() != ZAZImage::dummyTexture())
        return icon->setVisible(true);
    icon->setImageUrl(_data->lobbyIcon, bind([this, data = _data] {
        if (data == _data)
            setShown("icon", true);
    }));
}

// Texts at the bottom

LocLabel* LobbyButton2::addInfoText(const char* text, std::vector<Value> data)
{
    auto* label = dynamic_cast<LocLabel*>(instantiateStyle("infoBarText", getLayoutGroup(infoTexts), false, false).get());
    if (!label)
        return nullptr;
    label->setText(text);
    if (!data.empty())
        label->setData(std::move(data));
    return label;
}

void LobbyButton2::startInfoTexts()
{
    constexpr double apart = 0.2; // seconds between neighbours
    auto* texts = getLayoutGroup(infoTexts);
    if (!texts || texts->numChildren() == 0)
        return;
    if (texts->numChildren() == 1)
        texts->childAt(0)->setAlpha(1);
    else
        _infoTexts = later(_data->buttonIndex * apart, &LobbyButton2::showNextInfoText);
}

void LobbyButton2::showNextInfoText()
{
    auto* texts = getLayoutGroup(infoTexts);
    if (!texts || texts->numChildren() == 0)
        return;
    auto* text = texts->childAt(_infoText % texts->numChildren());
    _infoText = (_infoText + 1) % texts->numChildren();
    if (Ref<Animation> showing
        = playAnimation(infoTextTween, *text, bind([this] { _infoTexts = later(0, &LobbyButton2::showNextInfoText); })))
        processManager().tweens.add(infoTextTween, showing);
}

// Time

std::string LobbyButton2::timeLeft(double seconds)
{
    constexpr double day = 86400;
    if (seconds >= day)
        return util::i18n::Translation::get("Lobby", "lobby_day_select", {std::floor(seconds / day)});
    char text[16];
    const int left = int(std::max(0., seconds));
    std::snprintf(text, sizeof text, "%02d:%02d:%02d", left / 3600, left / 60 % 60, left % 60);
    return text;
}

void LobbyButton2::countDown(LocLabel& text, Date to)
{
    _countdownText = &text;
    _countdownEnd = to;
    text.setData({timeLeft((to.milliseconds - _time->serverNow().milliseconds) / 1000)});
    _countdown = every(1, &LobbyButton2::updateCountdown);
}

// Compares with the server's clock, because the application may have been suspended when the time was over.
void LobbyButton2::updateCountdown()
{
    const double left = (_countdownEnd.milliseconds - _time->serverNow().milliseconds) / 1000;
    if (left >= 1) {
        if (_countdownText)
            _countdownText->setData({timeLeft(left)});
        return;
    }
    _countdown.cancel();
    const auto refresh = [this] { _refreshLobby->dispatch(); };
    if (_isTimeLocked) {
        _isTimeLocked = false;
        if (_countdownText)
            _countdownText->setData({timeLeft(0)});
        later(2, refresh);
        return;
    }
    if (_countdownText)
        _countdownText->setText("{Lobby.lobby_expired}");
    if (auto* area = getControl("hitarea"))
        area->setTouchable(false);
    later(5, refresh);
}

// The jackpot

void LobbyButton2::followJackpot()
{
    if (auto* bar = getControl("progressiveBar")) {
        bar->setVisible(false);
        bar->setAlpha(0);
    }
    if (_data->comingSoon || !hasAmount(_data->contributionRatio) || _data->endDate.isSet() || _data->startDate.isSet())
        return;
    _jackpot
        = dynamic_cast<AnimatedLabel*>(instantiateStyle("progressiveBarText", getLayoutGroup(infoTexts), false, false).get());
    if (!_jackpot)
        return;
    _shownJackpot = unset;
    _lastFrame = now();
    listen(*_jackpot, EventType::EnterFrame, &LobbyButton2::showJackpot);
    _jackpotSetUp = later(1, &LobbyButton2::showJackpot);
}

void LobbyButton2::showJackpot()
{
    if (!_data || !_jackpot)
        return;
    const double passed = now() - std::exchange(_lastFrame, now()), known = _jackpots->amount(_data->specId());
    if (!isSet(known) && !_data->hasServerJackpot)
        return;
    _data->jackpotAmount += _data->incrementAmount * passed;
    const double amount = isSet(known) ? known : std::floor(_data->jackpotAmount);
    if (!hasAmount(amount))
        return;
    if (std::exchange(_shownJackpot, amount) != amount)
        _jackpot->setText(util::LocUtil::numberToCurrency(amount, false, false));
}

// Free spins and tokens

void LobbyButton2::updateSocialSpins()
{
    if (!_data)
        return;
    const int32_t count = _bank ? _bank->getSocialSpinCount(_data->themeId()) : 0;
    setShown("socialSpins", !_data->comingSoon && count > 0);
    write("socialSpinsCount", std::to_string(count));
}

void LobbyButton2::tournamentTokensChanged()
{
    if (!_data || !_data->isTournament)
        return;
    const int32_t count = _player->tournamentEntryTokens();
    setContextValue("entryTokens", count);
    setContextValue("freeEntryVisible", count > 0);
}

// Touches

void LobbyButton2::onTouch(const display::TouchEvent& event)
{
    const auto* area = getControl("hitarea");
    if (!_data)
        return;
    if (_login->platform == model::LoginModel::PLATFORM_WEB)
        hover(event);
    const display::Touch* touch = event.touch(area, display::TouchPhase::Ended);
    if (!touch || !_data->onClick || _data->comingSoon)
        return;
    const display::DisplayObject* hit = stage()->hitTest(touch->position());
    if (hit && hit->isInside(*this)) // the finger was lifted over this tile
        tapped();
}

void LobbyButton2::tapped()
{
    const Ref<Data> data = _data; // the action may change _data
    sparkle();
    _soundLists->playSoundFromList(sounds::clickSound);
    const bool hasSpins = (_bank && _bank->getSocialSpinCount(data->themeId()) > 0)
        || (_player->slotsPlayer && _player->slotsPlayer->getFreeSpinCount(data->themeId()) > 0);
    const bool canPlay = _player->chips > 0 || data->isTournament || hasSpins;
    if (canPlay)
        data->onClick(*data);
    else
        _insufficientFunds->dispatch(enums::CurrencyType::CHIPS);
}

void LobbyButton2::hover(const display::TouchEvent& event)
{
    const display::Touch* touch = event.touch(getControl("hitarea"), display::TouchPhase::Hover);
    const int id = touch ? touch->id() : -1;
    if (std::exchange(_hoveringTouch, id) == id || id < 0)
        return;
    if (!_data->hoverSound.empty())
        _soundLists->playSoundFromList(_data->hoverSound);
    sparkle();
}

void LobbyButton2::sparkle() const
{
    auto* sparks = getControl<ZAZParticleSystem>("particleEffect");
    if (sparks && !_data->comingSoon && !_data->locked && !_data->isBJ)
        sparks->start();
}

void LobbyButton2::describe(Describe<LobbyButton2>& c)
{
    c.base<BaseView>();
}

}
