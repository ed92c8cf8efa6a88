#include "profiles/ProfileView.h"
#include "doors/Accounts.h"
#include "doors/Chat.h"
#include "doors/Friends.h"
#include "doors/Gifts.h"
#include "doors/Offers.h"
#include "doors/Profiles.h"
#include "kit/TextEditor.h"
#include "kit/TextInput.h"
#include "languages/ProfanityFilter.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "profiles/ProfileContainerView.h"
#include "profiles/StatsService.h"
#include "records/ActiveExperiments.h"
#include "records/IGameSpecs.h"
#include "records/LevelSpec.h"
#include "records/MessagePopupContent.h"
#include "records/VIPUtil.h"
#include "reflect/Describe.h"
#include "server/ExperimentModel.h"
#include "sounds/ISoundManager.h"
#include "texts/LocUtil.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/showFace.h"
#include "view/PopupManager.h"

namespace view {

using display::EventType;
using util::i18n::Translation;

namespace {

std::string ui(std::string_view key, std::initializer_list<Value> arguments = {})
{
    return Translation::get("UI", key, arguments);
}

}

void ProfileView::fill()
{
    ui::controls::showFace(layout(), getControl("profileImage"), summary().imageUrl);
    getLocLabel("playerNameLabel")->setPlainText(summary().fullName());
    fillBalances();
    fillLevel();
    fillTexts();
    fillButtons();
    setContextValue("isPlayer", isOwn());
    layout().invalidateControls();
}

// Balances and level

void ProfileView::fillBalances()
{
    auto whole = [](double amount) { return amount > 0 ? util::LocUtil::numberToCurrency(amount, false, false) : "0"; };
    auto balance = [&](const char* currency) {
        const double* amount = summary().balances.find(currency);
        return whole(amount ? *amount : 0);
    };
    setContextText("chipsAmount", whole(summary().chips));
    setContextText("zoltsAmount", balance("ZOLTS"));
    setContextText("victoryTokensAmount", balance("VICTORY_TOKENS"));
    setContextText("mysteryChestKeyAmount", std::to_string(profile().mysteryChestKeyCount));
    const std::string tier
        = util::VIPUtil::getVIPLevelFriendlyNameByPoints(_specs->getSpecs<dataModel::spec::VIPSpec>(), summary().vipPoints);
    if (!tier.empty())
        layout().skinControl("playersClubImage", "Vip/PC_Badge_" + tier);
    if (!isOwn())
        return;
    // The player can buy more from here, and comes back.
    for (const auto& [name, purse] : {std::pair("chipsAmount", &_player->chips), {"zoltsAmount", &_player->zolts}})
        listen(purse->changed, [this, whole, name = name, purse = purse] { setContextText(name, whole(*purse)); });
}

void ProfileView::fillLevel()
{
    const auto levels = _specs->getSpec<dataModel::spec::LevelSpec>(1);
    if (!levels)
        return;
    const auto xp = uint32_t(std::max(0., summary().xp));
    const int32_t level = std::max(levels->getLevelByXp(xp), int32_t(summary().level));
    const double floor = levels->getLevelXpFloor(level), next = levels->getXpToNextLevel(level);
    setContextText("levelText", ui("hudLevelLabel", {level}));
    const double progress = next > floor ? std::clamp((xp - floor) / (next - floor), 0., 1.) : 0;
    setContextValue("levelProgress", progress);
    if (auto* bar = getControlFromGroup("levelBarLayoutGroup", 0, true)) // a plain bar, which doesn't read that value
        bar->setScaleX(progress);
}

// Texts

void ProfileView::fillTexts()
{
    const std::string said[] = {summary().locationText(), summary().birthdayText(), summary().statusText()};
    setTabFocus(true);
    for (size_t i = 0; i < std::size(inputs); ++i) {
        _texts[i] = isOwn() ? said[i] : _profanities->readable(said[i]); // own texts are saved again, so they stay as written
        auto* input = getTextInput(inputs[i]);
        if (!input)
            continue;
        // Nobody can scroll what others have written. A label has room for all of it.
        auto* label = isOwn() ? nullptr : getLocLabel(std::string(inputs[i]) + "ReadOnly", true);
        label ? label->setPlainText(_texts[i]) : input->setText(_texts[i]);
        input->setIsEditable(isOwn());
        input->setIsFocusEnabled(isOwn());
        if (!isOwn())
            continue;
        input->setPrompt(ui("profile_prompt" + std::to_string(i + 1)));
        if (inputs[i] != std::string_view("statusInput"))
            input->editor().setAutoCapitalize("word");
        listen(*input, EventType::FocusIn, [this] { _keys = _player->enteringChatText.hold(); });
    }
}

void ProfileView::saveStatus()
{
    if (!isOwn() || !isLoaded())
        return;
    std::string now[std::size(inputs)];
    for (size_t i = 0; i < std::size(inputs); ++i)
        now[i] = getTextInput(inputs[i])->text();
    if (std::ranges::equal(now, _texts))
        return;
    if (const std::string& status = now[2];
        !status.empty() && status != _texts[2] && _experiments->has(enums::ActiveExperiments::TEMP_PROFILESHARE_ON))
        _popups->open<MakeProfileShareView>("ProfileShareView", {}, status);
    std::ranges::copy(now, _texts);
    _players->updateCustomProfileFields(now[0], now[1], now[2]);
}

void ProfileView::removeFromStage()
{
    _keys = {};
}

// Buttons

void ProfileView::fillButtons()
{
    if (_interstitials) {
        listen(getButton("currencyGrp_chips_rightButton", true), EventType::Triggered,
            [this] { _interstitials->showSpecificInterstitial("buyChips", true); });
        listen(getButton("currencyGrp_zolts_rightButton", true), EventType::Triggered,
            [this] { _interstitials->showSpecificInterstitial("buyZolts", true); });
    }
    for (const char* id : {"victoryTokensIcon", "victoryTokensLabel"})
        whenTouched(id, [this] { explain("VictoryTokens"); });
    for (const char* id : {"mysteryChestKeysIcon", "mysteryChestKeysLabel"})
        whenTouched(id, [this] { explain("MysteryChestKeys"); });
    listen(getButton("followButton", true), EventType::Triggered, [this] { toggleFollowed(); });
    listen(getButton("sendGiftButton", true), EventType::Triggered, [this] { sendGift(); });
    if (auto* gift = getButton("sendGiftButton", true))
        gift->setEnabled(!summary().isBot());
    listen(getButton("playButton", true), EventType::Triggered, [this] {
        _visits->play(_place);
        closeAll.dispatch();
    });
    if (isOwn()) {
        whenTouched("pcCardClickArea", [this] {
            if (_experiments->has(enums::ActiveExperiments::ALLOW_MOBILE_ENV_CHANGE_ON))
                _popups->open("EnvSelectView"); // opens after this dialog was closed
            else
                _popups->open("PlayersClubDialogView", {.queueable = false});
        });
        return showLastGame();
    }
    listen(getButton("joinButton", true), EventType::Triggered, [this] { joinPlayer(); });
    listen(getButton("muteButton", true), EventType::Triggered, [this] { setMuted(true); });
    listen(getButton("unmuteButton", true), EventType::Triggered, [this] { setMuted(false); });
    if (_muted)
        listen(_muted->changed, &ProfileView::showMuted);
    showMuted();
    listen(getButton("reportButton", true), EventType::Triggered,
        [this] { _popups->open<MakeTablePlayersView>("ReportPlayerView", {.queueable = false}, &summary()); });

    showFollowed(false);
    listen(*_socialState, [this](const dataModel::SocialStateResponse& answer) {
        if (!answer.socialState || answer.socialState->kesId != _player->playerId || std::exchange(_isFollowedKnown, true))
            return;
        const auto* relationship = answer.socialState->relationshipTo(summary().userId);
        showFollowed(relationship && relationship->followed);
    });
    showWhereabouts();
    listenOnce(_player->concurrentsUpdatedSignal, &ProfileView::showWhereabouts);
    _friends->getConcurrents();
}

void ProfileView::explain(const char* what)
{
    _showPopup->tell(
        {.title = ui(std::string("tooltip_") + what + "_Title"), .message = ui(std::string("tooltip_") + what + "_Desc")});
}

void ProfileView::showFollowed(bool isFollowed)
{
    _isFollowed = isFollowed;
    setShownIfThere("followingFlag", isFollowed);
    setShownIfThere("notFollowingFlag", !isFollowed);
    if (auto* button = getButton("followButton", true)) {
        button->setSelected(isFollowed);
        button->setLabel(isFollowed ? "{UI.following}" : "{UI.follow}");
    }
}

void ProfileView::toggleFollowed()
{
    _isFollowedKnown = true;
    showFollowed(!_isFollowed);
    _players->followUser(summary().userId, _isFollowed);
    listenOnce(*_playerDataLoaded, [this] { // the record is requested after a refusal
        _isFollowedKnown = false;
        _profiles->getSocialState();
    });
}

void ProfileView::setMuted(bool isMuted)
{
    if (isMuted)
        _muted->mute(summary().userId, summary().abbreviatedName());
    else
        _muted->unmute(summary().userId);
}

void ProfileView::showMuted()
{
    const bool isMuted = _muted && _muted->isMuted(summary().userId);
    setShownIfThere("muteButton", _muted && !isMuted);
    setShownIfThere("unmuteButton", isMuted);
}

void ProfileView::sendGift()
{
    if (!isOwn()) {
        _popups->open<MakeGiftShopView>("GiftShopDialogView", {.queueable = false}, summary());
        _sounds->playSoundFromList("UI_Global_Gift_Give");
    } else if (_interstitials)
        _interstitials->showSpecificInterstitial("sendGifts", true);
}

// Current game

template <class F> void ProfileView::whenTouched(const char* id, F function)
{
    auto* control = getControl(id, true);
    if (!control)
        return;
    control->setTouchable(true);
    BaseView::whenTouched(control, bind(function));
}

void ProfileView::showWhereabouts()
{
    const bool isOnline = profile().online;
    const bool isAtOwnTable = summary().isBot() && _player->inGame; // bots play at the player's own table
    const double game = isAtOwnTable ? double(_player->inGame->gameSpecId) : summary().gameSpecId;
    _place = isOnline ? _visits->placeOf(game, summary().gameId) : model::FriendVisit::Place();
    setShownIfThere("friendOffline", !isOnline);
    setShownIfThere("friendInLobby", isOnline && _place.name.empty());
    setShownIfThere("friendJoinText", isOnline && !_place.name.empty());
    setShownIfThere("playedText", false);
    writeIfThere("friendJoinText", _place.text);
    setShownIfThere("joinButton", _visits->isOffered(_place));
    if (auto* button = getButton("joinButton", true)) {
        button->setEnabled(_visits->isOpen(_place));
        if (_place.kind == model::FriendVisit::Place::Machine && _place.isTournament)
            button->setLabel("{UI.Play}"); // the player pays for a separate place
    }
    setShownIfThere("joinPlayer", true);
    if (auto* group = getLayoutGroup("othersButtons", true))
        group->invalidate();
}

void ProfileView::joinPlayer()
{
    _visits->join(_place, summary().userId);
    closeAll.dispatch();
}

void ProfileView::showLastGame()
{
    _place = _player->lastGame ? _visits->placeOf(_player->lastGame->gameSpecId) : model::FriendVisit::Place();
    const bool isKnown = _visits->isInHouse(_place);
    setShownIfThere("joinPlayer", isKnown);
    setShownIfThere("playedText", isKnown);
    for (const char* id : {"friendJoinText", "friendInLobby", "friendOffline"})
        setShownIfThere(id, false);
    if (auto* played = getLocLabel("playedText", true)) {
        played->setTranslation(Translation("{UI.profile_last_played}"));
        played->setData({_place.name});
    }
    setShownIfThere("playButton", isKnown);
    if (auto* play = getButton("playButton", true))
        play->setEnabled(!(_place.kind == model::FriendVisit::Place::Machine && _place.isTournament) && !_player->inGame);
}

void ProfileView::describe(Describe<ProfileView>& c)
{
    c.base<BaseView>();
    c.alias("ui.controls.ProfileView"); // the name in layouts
}

}
