#include "tournaments/TournamentResults.h"
#include "Kernel.h"
#include "core/TimeUtil.h"
#include "doors/Accounts.h"
#include "doors/Profiles.h"
#include "doors/Rating.h"
#include "doors/Tournaments.h"
#include "games/MasterControlProgram.h"
#include "player/CTRLimiterModel.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/GameSettings.h"
#include "records/IDelayedEvent.h"
#include "records/IGameSpecs.h"
#include "records/PublishFeedData.h"
#include "server/DelayedEventsModel.h"
#include "sounds/AnnouncerModel.h"
#include "sounds/SoundManager.h"
#include "texts/LocUtil.h"
#include "texts/LocaleFormats.h"
#include "tournaments/Payouts.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/VAVIvade.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZImage.h"
#include "view/BaseDialog2ViewMediator.h"
#include "view/PopupManager.h"
#include "viewLayout/LayoutGroup.h"

namespace {

using dataModel::TournamentResult;
using dataModel::settings::BlackjackTournamentPayouts;
using util::LocUtil;

constexpr int paidPlaces = 3;

class TournamentResultsDialogViewMediator : public mediator::DialogMediatorOf<view::TournamentResultsDialogView> {
    void registerListeners() override
    {
        listen(*_countdown, &TournamentResultsDialogViewMediator::countDown);
        listen(*_ended, [this] { closeDialog(); });
        listen(*_started, [this] { countDown(0); }); // the next tournament begins, and the player hasn't joined it
        listenOnce(*_collectible, [this] { view().setVisible(true); });
        addButtonListeners("backToLobbyButton", [this] { leave(); });
        for (const auto& [id, shares] : {std::pair("shareOnFacebook", true), std::pair("dismissButton", false)}) {
            addButtonListeners(id, [this, shares] {
                _isShared = shares;
                leave();
            });
        }
        if (auto* choice = getControl("sendFeedTextGroup", true)) {
            const auto* mark = getControl("checkMark", true);
            _isShared = mark && mark->visible();
            view().whenTouched(choice, bind([this] { toggleSharing(); }));
        }
    }

    void layoutComplete() override
    {
        setContextValue("ownPlace", -1);
        readPayouts();
        const size_t rows = std::min(size_t(std::max(0, getControlGroupLength("playerNameGroup"))), view().results.size());
        for (size_t row = 0; row < rows; ++row) {
            if (const TournamentResult* result = view().results[row].get(); result && view().results.size() >= leastResults)
                fill(int(row), *result);
        }
        if (_players)
            _players->forceUpdatePlayerData(); // the player has won a prize
        _events = later(untilEvents, &TournamentResultsDialogViewMediator::showEvents);
    }
    void onDialogRemoveFromStage() override
    {
        if (_events.isPending())
            showEvents();
    }
    void showEvents()
    {
        _events.cancel();
        _delayedEvents->processDelayedEvents(dataModel::event::FLAG_ONTOURNAMENTWIN);
    }

    // Reads the prizes of the player's entry.
    void readPayouts()
    {
        for (const char* id : {"backToLobbyButton", "dismissButton"}) {
            if (auto* button = getButton(id, true);
                button && view().isTable) // only tournaments at slot machines return to the map
                button->setLabel("{UI.hudViewLayout_6}");
        }
        if (const auto& entry = view().entry) {
            _class = entry->tournamentClass;
            _payouts = tournaments::payoutsOf(tournaments::sectionOf(_specs->settings(), view().isTable), *entry);
        }
        setContextValue("tournamentType", _class);
    }

    // Rows

    void fill(int row, const TournamentResult& result)
    {
        write(getLocLabelFromGroup("playerNameGroup", row), result.abbreviatedName());
        if (result.hasImageUrl())
            showPicture(row, result);
        const bool isOwn = result.userId == _player->playerId;
        if (isOwn)
            celebrate(result);
        if (_rating && isOwn)
            _rating->onTournamentWin(result.place);
        for (const char* id : {"shareOnFacebook", "FB"})
            setShownIfThere(id, !(_own && _own->place <= 0));
        showPayout(row, result, isOwn);
        for (const char* group : {"winnings", "resultDataGroup", "rewardLine"})
            arrange(group, row);
        showPlace(row, result);
        if (isToken()) {
            for (int i = 0; i < getControlGroupLength("origFrame"); ++i)
                setShown(getControlFromGroup("origFrame", i), false);
        }
    }

    void showPicture(int row, const TournamentResult& result)
    {
        if (auto* picture = getFromGroup<ui::controls::ZAZImage>("profileImage", row)) {
            picture->setImageUrl(result.imageUrl);
            picture->setTouchable(true);
            view().whenTouched(picture, bind([this, id = result.userId] {
                if (_profiles)
                    _profiles->getPlayerProfile(id, true);
            }));
        }
        if (auto* copy = getZAZImage("profileImages" + std::to_string(row), true))
            copy->setImageUrl(result.imageUrl);
    }

    void celebrate(const TournamentResult& result)
    {
        const int place = result.place;
        _own = &result;
        if (place == 1 || place == 2)
            _announcer->playAnnouncerSound(place == 1 ? model::AnnouncerModel::OUTSTANDING : model::AnnouncerModel::EXCELLENT);
        playSound("tournamentEnd");
        const bool hasWon = place >= 1 && place <= paidPlaces;
        setContextValue("ownPlace", std::max(0, place));
        if (auto* figure = getControl<ui::controls::VAVIvade>(hasWon ? "winSkeleton" : "loseSkeleton", true)) {
            constexpr const char* skins[] = {"firstplace", "secondplace", "thirdplace"};
            if (hasWon)
                figure->setSkin(skins[place - 1]);
            figure->setVisible(true);
            figure->playAnimation();
        }
        later(untilSound, [this, hasWon] { playSound(hasWon ? "tournamentWin" : "tournamentLose"); });
        offerSharing(result);
        if (place >= 1)
            highlight(place);
    }

    void highlight(int place)
    {
        const std::string number = std::to_string(place), frame = isToken() ? "frameSBG" : "frameBG";
        auto* plain = getControl(frame + "1" + number, true);
        auto* bright = getControl(frame + "2" + number, true);
        if (!plain && !bright)
            return;
        setShown(plain, false);
        setShown(bright, true);
        for (char text = '0'; text <= '3'; ++text) {
            if (auto* label = getControl(std::string("resultsText") + text + number, true))
                label->setAlpha(1);
        }
    }

    // Premium entries pay by row, all others by place.
    void showPayout(int row, const TournamentResult& result, bool isOwn)
    {
        if (!_payouts || result.place <= 0)
            return;
        using tournaments::at;
        const auto& pays = *_payouts;
        const size_t place = size_t(result.place - 1);
        auto times = [](double factor) { return factor != 0 ? numberText(factor) + "x" : "0"; };
        double xp = at(pays.xp, place), worth = 0;
        std::string tokens = numberText(at(pays.victoryTokens, place));
        auto* chips = getLocLabelFromGroup("placeChipAmount", row);
        auto showChips = [&](const Value& amount) {
            if (chips)
                amount.kind() == Value::Kind::Text ? chips->setPlainText(amount.text()) : chips->setData({amount});
        };
        if (_class == enums::TournamentClass::PREMIUM) {
            xp = at(pays.xp, size_t(row));
            worth = at(pays.chipReward, size_t(row));
            showChips(worth);
            tokens = numberText(at(pays.victoryTokens, size_t(row)));
        } else if (isToken()) {
            const double factor = at(pays.tokenToVTMultipliers, place);
            showChips(isOwn ? Value(won(result)) : Value("0"));
            tokens = isOwn   ? std::to_string(result.victoryTokensWon)
                : factor > 0 ? util::i18n::formatDecimal(factor, 2) + "x"
                             : "0";
        } else {
            worth = at(pays.chipMultiplier, place);
            showChips(isOwn ? Value(won(result)) : Value(times(worth)));
        }
        setShown(getControlFromGroup("placeRedCoinPlus", row, true), worth > 0);
        if (auto* coin = getControlFromGroup("placeRedCoin", row, true); coin && worth > 0)
            coin->setAlpha(1);
        if (auto* label = getLocLabelFromGroup("placeXPAmount", row, true)) {
            label->setData({xp});
            label->setVisible(xp > 0);
        }
        if (auto* label = getLocLabelFromGroup("placeVictoryTokenAmount", row, true)) {
            label->setUnlocalizedWarning(false);
            label->setPlainText(tokens);
        }
        arrange("rewardLine", row);
    }
    static double won(const TournamentResult& result) { return isSet(result.chipsWon) ? result.chipsWon : 0; }

    void showPlace(int row, const TournamentResult& result)
    {
        constexpr int lastBadge = 5;
        setShown(getControlFromGroup("placeIcon", row, true), false);
        if (result.place <= 0) {
            setShown(getControlFromGroup("winnings", row, true), false);
            setShown(getControlFromGroup("disqualifiedLabel", row, true), true);
            arrange("resultDataGroup", row);
            arrange("rewardLine", row);
            if (&result == _own)
                setShownIfThere("shareOnFacebook", false);
            return;
        }
        if (auto* icon = getControlFromGroup("placeIcon", row, true); icon && result.place <= lastBadge) {
            layout().skinControl(
                "placeIcon", "TournamentCommon/Place_" + std::to_string(result.place) + "_Premium", "texture", row);
            icon->setVisible(true);
        }
        if (auto* score = getLocLabelFromGroup("playerScoreLabel", row, true)) {
            const bool isShown = isSet(result.balance) && result.balance != 0;
            if (isShown)
                score->setData({result.balance});
            score->setVisible(isShown);
        }
    }

    // Sharing

    void offerSharing(const TournamentResult& result)
    {
        const bool isOffered = result.place <= paidPlaces && !result.signedData.empty() && _limiter->allowOGPublish();
        setShown("openGraphButtonGroup", isOffered);
        setShown("backToLobbyButtonGroup", !isOffered);
        measureInfo();
    }

    void toggleSharing()
    {
        auto* mark = getControl("checkMark", true);
        if (!mark)
            return;
        mark->setVisible(!mark->visible());
        _isShared = mark->visible();
        view().localSoundManager()->playSoundFromList("buttonClick");
    }

    void publish()
    {
        if (!_own || _own->place > paidPlaces || !_limiter->allowOGPublish())
            return;
        constexpr const char* places[] = {"1st", "2nd", "3rd"};
        const bool hasPlace = _own->place >= 1;
        constexpr int tableStories = 52, machineStories = 55; // one for each place
        const auto story = make<dataModel::PublishFeedData>();
        story->feedSpecId = hasPlace ? (view().isTable ? tableStories : machineStories) + _own->place - 1 : 0;
        story->appData = toInt32(won(*_own));
        story->explicitlyShared = _isShared;
        story->customData = Value::map(
            {{"amount", LocUtil::numberToCurrency(won(*_own))}, {"place", hasPlace ? places[_own->place - 1] : "a Top"}});
        story->customData.set("tournamentname",
            util::i18n::Translation::get(
                "Virals", view().isTable ? "tournamentFriendlyName_bj" : "tournamentFriendlyName_slots"));
        if (!_own->signedData.empty())
            story->customData.set("signeddata", _own->signedData);
        _publish->dispatch(*story);
    }

    // Next tournament and leaving

    void countDown(double milliseconds)
    {
        constexpr double lastMoment = 2050;
        if (milliseconds <= lastMoment) {
            _player->forceLeaveTable = !_mcp->isCurrentStateLobby();
            return _isCounting ? leave() : leaveGame(); // whoever was away until now still sees the results
        }
        auto* text = getLocLabel("rematchText");
        if (!text)
            return;
        if (!std::exchange(_isCounting, true)) {
            text->setTranslation(util::i18n::Translation("{UI.bjTournamentRematch_2}"));
            setContextValue("hasRematch", true);
            measureInfo();
        }
        text->setData({util::TimeUtil::clockFormat(milliseconds)});
        showPrice();
    }

    // Called each second, since the last chips may not have been counted yet.
    void showPrice()
    {
        const dataModel::CurrentBJTournamentTheme* next
            = view().isTable ? _player->currentBJTournamentTheme.get() : _player->currentSlotsTournamentTheme.get();
        if (!next || !isSet(next->buyIn))
            return;
        _isTooDear = _player->chips < next->buyIn;
        setContextText("rematchPrice",
            util::i18n::Translation::get(
                "UI", _isTooDear ? "tournament_rematch_too_dear" : "tournament_rematch_price", {next->buyIn}));
        if (auto* playAgain = getButton("closeButton", true))
            playAgain->setEnabled(!_isTooDear);
    }

    void onCloseClick() override { _isTooDear ? leave() : closeDialog(); }

    void leaveGame()
    {
        if (_mcp->isCurrentStateLobby())
            return;
        _leaveRequested->dispatch();
        _mcp->executeAction(model::MasterControlProgram::ACTION_BACK);
    }

    void leave()
    {
        if (std::exchange(_isLeaving, true))
            return;
        publish();
        const bool wantsShop = _own && _own->victoryTokensWon > 0 && _player->victoryTokens > 2;
        BaseSignal& shop = *_tokenShop;
        leaveGame();
        _popups->withdraw("TournamentCountdownDialogView"); // of the next tournament: it waits until the results close
        for (const char* sound : {"tournamentWin", "tournamentLose"})
            _sounds->stopSoundBySoundId(sound);
        closeDialog();
        if (wantsShop)
            shop.dispatch();
    }

    bool isToken() const { return _class == enums::TournamentClass::TOKEN; }
    void arrange(const char* group, int row)
    {
        if (auto* members = getFromGroup<ui::controls::LayoutGroup>(group, row, true))
            members->invalidate();
    }
    void measureInfo()
    {
        if (auto* info = getLayoutGroup("nextTournamentInfo", true))
            info->invalidate();
    }

    static constexpr size_t leastResults = 5; // with fewer, the rows stay empty
    static constexpr double untilSound = 4, untilEvents = 3; // seconds
    std::string _class; // of the player's entry
    Ref<const BlackjackTournamentPayouts> _payouts;
    const TournamentResult* _own = nullptr;
    Call _events; // shows delayed events of the tournament
    bool _isShared = false; // the player wants to share
    bool _isCounting = false, _isLeaving = false;
    bool _isTooDear = false; // the player can't afford the next tournament

    Inject<model::AnnouncerModel> _announcer;
    Inject<model::CTRLimiterModel> _limiter;
    Inject<model::DelayedEventsModel> _delayedEvents;
    Inject<model::IGameSpecs> _specs;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::ZAZSlotsPlayerModel> _player;
    InjectOptional<service::IAppRatingService> _rating;
    InjectOptional<service::IPlayerService> _players;
    InjectOptional<service::IStatsService> _profiles;
    Inject<sounds::SoundManager> _sounds;
    Inject<signals::PublishFeedSignal> _publish;
    Inject<view::PopupManager> _popups;
    Inject<BaseSignal> _countdown{"TournamentCountdownSignal"}, _ended{"TournamentEndedSignal"},
        _started{"TournamentStartedSignal"}, _collectible{"DelayedCollectibleEvent"},
        _leaveRequested{"LeaveTableRequestedSignal"}, _tokenShop{"DisplayBuyVictoryTokenDrinksCommand"};
};

}

namespace features {

void installTournamentResults(Kernel& k)
{
    k.mediators.map<view::TournamentResultsDialogView, TournamentResultsDialogViewMediator>();
}

}
