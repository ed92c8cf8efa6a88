#include "promotion/AdButtons.h"
#include "base/Random.h"
#include "core/TimeUtil.h"
#include "doors/Ads.h"
#include "doors/Challenges.h"
#include "doors/Friends.h"
#include "doors/Offers.h"
#include "doors/Store.h"
#include "doors/Tournaments.h"
#include "games/MasterControlProgram.h"
#include "offers/MOTDModel.h"
#include "player/OneProductSale.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "profiles/PlayerProfileResponse.h"
#include "profiles/StatsService.h"
#include "records/ActiveExperiments.h"
#include "records/CurrencyType.h"
#include "records/GameSettings.h"
#include "records/GameType.h"
#include "records/IGameSpecs.h"
#include "records/MessagePopupContent.h"
#include "records/VIPSpec.h"
#include "records/VIPUtil.h"
#include "records/ViralSpecs.h"
#include "reflect/Describe.h"
#include "server/ExperimentModel.h"
#include "server/LoginModel.h"
#include "texts/Translation.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZImage.h"
#include "view/PopupManager.h"
#include "wiring/Injector.h"

namespace ui::controls::lobbyAdButtons {

namespace {

void showMessages(model::MOTDModel& messages, view::PopupManager& popups)
{
    messages.loadMOTDs(false);
    if (!messages.motds().empty())
        popups.open("MOTDDialogView");
}

}

void OfferAdButton::show(const char* offer)
{
    if (_offers)
        _offers->showSpecificInterstitial(offer, true);
}

// Friends

bool FriendsAdButton::mayInvite() const
{
    constexpr int32_t invitation = 1;
    if (_login->sn() == model::LoginModel::SN_FACEBOOK)
        return true;
    const auto kind = _specs->getSpec<dataModel::spec::ViralRequestSpec>(invitation);
    return _friends && kind && !_friends->getFriendListForRequest(*kind).empty();
}

bool FriendsAdButton::hasGiftableFriends() const
{
    return _friends && !_friends->getGiftableFriends().empty();
}

bool FriendsAdButton::hasRequestableFriends() const
{
    return _friends && !_friends->getRequestableFriends("requestChips").empty();
}

// Dialogs

bool CrossPromoAdButton::canBeDisplayed()
{
    return (_campaigns && _campaigns->elligible()) || (_wall && _wall->available());
}

void CrossPromoAdButton::onClickMainButton()
{
    _popups->open<view::MakeOfferwallView>("OfferwallView", {}, enums::CurrencyType::CHIPS);
}

void MOTDAdButton::onClickMainButton()
{
    showMessages(*_messages, *_popups);
}

// Tournaments

void TournamentAdButton::postConstruct()
{
    _viewLayoutUrl = _mcp->getCurrentGameType() == enums::GameType::BLACKJACK ? "lobby/bjTournamentAdButtonLayout.json"
                                                                              : "lobby/slotsTournamentAdButtonLayout.json";
    LobbyAdButton::postConstruct();
}

bool TournamentAdButton::canBeDisplayed()
{
    return _injector->has<view::MakeTournamentBuyInView>("TournamentBuyInDialogView");
}

void TournamentAdButton::setUp()
{
    const auto& settings = _specs->settings();
    const int32_t minLevel = _mcp->getCurrentGameType() == enums::GameType::BLACKJACK ? settings.blackJackTournamentMinLevel
                                                                                      : settings.slotsTournamentMinLevel;
    setContextText("levelLock", util::i18n::Translation("{UI.hudLevelLabel}").get({minLevel}));
    setContextValue("freeEntryVisible", false);
    const bool isOpen = !_player->isEmpty() && _player->level() >= minLevel;
    setContextValue("lockVisible", !isOpen);
    if (isOpen) {
        showTokens();
        listen(_player->onTournamentTokensChanged, &TournamentAdButton::showTokens);
    } else if (!_player->isEmpty())
        listenOnce(_player->onXpChanged, &TournamentAdButton::setUp); // the player may reach the level
    else if (_playerLoaded)
        listenOnce(*_playerLoaded, &TournamentAdButton::setUp);
}

void TournamentAdButton::showTokens()
{
    const int32_t tokens = _player->tournamentEntryTokens();
    setContextValue("entryTokens", tokens);
    setContextValue("freeEntryVisible", tokens > 0);
}

void TournamentAdButton::onClickMainButton()
{
    _popups->open<view::MakeTournamentBuyInView>("TournamentBuyInDialogView", {}, _mcp->getCurrentGameType());
}

// Challenges

bool DailyChallengeAdButton::canBeDisplayed()
{
    return _challenge && _experiments->has(enums::ActiveExperiments::DAILY_CHALLENGES_ON);
}

void DailyChallengeAdButton::displayButton()
{
    OfferAdButton::displayButton();
    showProgress();
}

void DailyChallengeAdButton::showProgress()
{
    setContextText("progress",
        std::to_string(_challenge->numCompleted()) + " / " + std::to_string(model::IDailyChallenge::TOTAL_MISSIONS_REQUIRED));
}

// Free chips

bool FreeChipsCollectAdButton::canBeDisplayed()
{
    return !_player->isEmpty() && _player->msLeftForFreeChips() <= 0;
}

void FreeChipsCollectAdButton::onClickMainButton()
{
    _claim->dispatch(false);
}

bool CountdownAdButton::hasPlayer() const
{
    return !_player->isEmpty();
}

void CountdownAdButton::addCustomLayoutComplete()
{
    if (hasPlayer())
        update();
    else if (_playerLoaded)
        listenOnce(*_playerLoaded, &CountdownAdButton::update);
}

void CountdownAdButton::displayButton()
{
    update();
    LobbyAdButton::displayButton();
}

void CountdownAdButton::update()
{
    constexpr double longest = 1000 * 3'600'000.; // milliseconds; longer countdowns are hidden
    const std::optional<double> left = hasPlayer() ? timeLeft() : std::nullopt;
    if (left && *left > shortest) {
        _isRunning = true;
        writeIfThere(_label, *left < longest ? util::TimeUtil::clockFormat(*left) : "");
        if (!_clock.isPending())
            _clock = every(1, &CountdownAdButton::update);
        return;
    }
    _clock.cancel();
    if (!std::exchange(_isRunning, false)) // ended() was called already
        return;
    ended();
    later(0, [this] { leaveStrip(); });
}

bool FreeChipsCountdownAdButton::canBeDisplayed()
{
    return hasPlayer() && _player->msLeftForFreeChips() >= shortest;
}

std::optional<double> FreeChipsCountdownAdButton::timeLeft() const
{
    return _player->msLeftForFreeChips();
}

void FreeChipsCountdownAdButton::onClickMainButton()
{
    if (const double left = _player->msLeftForFreeChips(); left > 0)
        _showPopup->tell({.title = util::i18n::Translation::get("UI", "promo_free_chips"),
            .message = util::i18n::Translation::get("UI", "promo_free_chips_wait", {util::TimeUtil::clockFormat(left)})});
}

// Sales

void SaleAdButton::hold(Date expiration)
{
    if (!(expiration.milliseconds <= _discountExpiration.milliseconds))
        _discountExpiration = expiration;
}

std::optional<double> SaleAdButton::timeLeft() const
{
    if (!_discountExpiration.isSet())
        return {};
    return _discountExpiration.milliseconds - _time->serverNow().milliseconds;
}

bool SaleAdButton::isLive() const
{
    constexpr double worthIt = 1000; // milliseconds
    return timeLeft().value_or(0) > worthIt;
}

void SaleAdButton::openDialog()
{
    if (auto* signal = _injector->find<BaseSignal>(_dialog))
        signal->dispatch();
}

// When the sale is offered for the first time, its dialog opens by itself.
bool OneProductSaleAdButton::canBeDisplayed()
{
    if (!hasPlayer() || !_store || (_offers && _offers->holidaySaleAvailable()))
        return false;
    for (const auto& sale : model::OneProductSale::all(*_player, _store->getProductsList()))
        hold(sale->expiration);
    if (!isLive())
        return false;
    if (!std::exchange(_player->showedProductUpsell, true))
        openDialog();
    return true;
}

void OneProductSaleAdButton::ended()
{
    model::OneProductSale::end(*_player);
    _player->showedProductUpsell = false;
}

}

namespace ui::controls {

using dataModel::PackageBonus;

bool BustOutSaleAdButton::canBeDisplayed()
{
    if (!hasPlayer())
        return false;
    for (const auto& bonus : _player->getPackageBonusesBySource(PackageBonus::SOURCE_BUST_OUT))
        hold(bonus->expiration);
    return isLive();
}

void BustOutSaleAdButton::ended()
{
    _player->removePackageBonusesBySource(PackageBonus::SOURCE_BUST_OUT);
}

bool HotDealAdButton::canBeDisplayed()
{
    return _offers && _offers->holidaySaleAvailable();
}

// Players club

// A purchase may have brought the player to another tier.
void PlayersClubAdButton::displayButton()
{
    showBadge();
    LobbyAdButton::displayButton();
}

void PlayersClubAdButton::showBadge()
{
    layout().skinControl("pcImage",
        "Vip/PC_Badge_"
            + util::VIPUtil::getVIPLevelFriendlyNameByPoints(_specs->getSpecs<dataModel::spec::VIPSpec>(), _player->vipPoints));
    setShown("pcImage", true);
}

void PlayersClubAdButton::onClickMainButton()
{
    _popups->open("PlayersClubDialogView");
}

// Leaderboard

// The board that a tap on the button opens. The map uses the one of the slot machines.
std::string LeaderBoardAdButton::gameType() const
{
    using model::MasterControlProgram;
    const std::string& state = _mcp->currentState();
    const bool isAtSlots
        = state == MasterControlProgram::STATE_SLOTS_LOBBY || state == MasterControlProgram::STATE_MAP_SLOTS_LOBBY;
    return state == MasterControlProgram::STATE_BLACKJACK_LOBBY ? enums::GameType::BLACKJACK
        : isAtSlots                                             ? enums::GameType::SLOTS
                                                                : enums::GameType::ALL;
}

bool LeaderBoardAdButton::canBeDisplayed()
{
    const auto& movers = _profiles->boardOf(gameType()).movers;
    return !_player->isEmpty() && movers && !movers->players.empty();
}

// The leaderboard may have been loaded since.
void LeaderBoardAdButton::displayButton()
{
    showMover();
    LobbyAdButton::displayButton();
}

void LeaderBoardAdButton::showMover()
{
    constexpr size_t numPlaces = 3;
    constexpr double rim = 3;
    const auto& movers = _profiles->boardOf(gameType()).movers;
    if (_isFilled || !movers || movers->players.empty())
        return;
    _isFilled = true;
    const size_t place = size_t(double(std::min(movers->players.size(), numPlaces)) * random().uniform());
    const auto& mover = movers->players[place];
    if (!mover)
        return;
    auto show = [this](const std::string& control) { setShownIfThere(control, true); };
    show("place" + std::to_string(place));
    show(gameType() == enums::GameType::BLACKJACK ? "titleImageBlackjack" : "titleImageSlots");
    write("moverName", mover->firstName());
    if (auto* amount = getLocLabel("amountLabel"))
        amount->setData({mover->chips});
    auto* picture = getZAZImage("profileImage", true);
    if (!picture || mover->imageUrl.empty())
        return;
    picture->setImageUrl(mover->imageUrl);
    if (const auto* frame = getControl("profileFrame", true)) {
        picture->setWidth(frame->width() - rim);
        picture->setHeight(frame->height() - rim);
    }
}

void LeaderBoardAdButton::onClickMainButton()
{
    _profiles->getMovers({});
}

// BasicLobbyAdButton

namespace {

struct BasicKind {
    const char *type, *layout, *offer; // offer is null for types that open something else
};
constexpr BasicKind basicKinds[] = {
    {BasicLobbyAdButton::SEND_GIFTS_BUTTON, "lobby/sendGiftsAdButtonLayout.json", "sendGifts"},
    {BasicLobbyAdButton::INVITE_FRIENDS_BUTTON, "lobby/inviteFriendsAdButtonLayout.json", "inviteFriends"},
    {BasicLobbyAdButton::BUY_DRINKS_BUTTON, "lobby/buyDrinksAdButtonLayout.json", "buyDrinks"},
    {BasicLobbyAdButton::MOTD_BUTTON, "lobby/motdsAdButtonLayout.json", nullptr},
    {BasicLobbyAdButton::BUY_CHIPS_BUTTON, "lobby/buyChipsAdButtonLayout.json", "buyChips"},
    {BasicLobbyAdButton::ONE_PRODUCT_SALE_BUTTON, "lobby/OneProductSaleAdButtonLayout.json", nullptr},
};

const BasicKind* basicKind(std::string_view type)
{
    const auto* kind = std::ranges::find(basicKinds, type, &BasicKind::type);
    return kind == std::end(basicKinds) ? nullptr : kind;
}

}

void BasicLobbyAdButton::setButtonType(const std::string& type)
{
    _buttonType = type;
    if (const BasicKind* kind = basicKind(type))
        _viewLayoutUrl = kind->layout;
}

bool BasicLobbyAdButton::canBeDisplayed()
{
    if (_buttonType == SEND_GIFTS_BUTTON)
        return hasGiftableFriends();
    return _buttonType != INVITE_FRIENDS_BUTTON || mayInvite();
}

void BasicLobbyAdButton::onClickMainButton()
{
    if (_buttonType == MOTD_BUTTON)
        lobbyAdButtons::showMessages(*_messages, *_popups);
    else if (_buttonType == ONE_PRODUCT_SALE_BUTTON)
        _popups->open("OneProductSaleDialogView");
    else if (const BasicKind* kind = basicKind(_buttonType))
        show(kind->offer);
}

void BasicLobbyAdButton::describe(Describe<BasicLobbyAdButton>& c)
{
    c.base<LobbyAdButton>();
    c.property<&BasicLobbyAdButton::buttonType, &BasicLobbyAdButton::setButtonType>();
}

}
