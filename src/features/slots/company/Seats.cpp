#include "slots/company/Seats.h"
#include "base/Random.h"
#include "display/Quad.h"
#include "display/Stage.h"
#include "display/Touch.h"
#include "doors/Drinks.h"
#include "doors/Friends.h"
#include "doors/Offers.h"
#include "doors/Profiles.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/GameType.h"
#include "records/HouseSuit.h"
#include "records/IGameSpecs.h"
#include "records/PlayerSettingsData.h"
#include "records/VIPUtil.h"
#include "records/ViralSpecs.h"
#include "slots/SlotsBankModel.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZImage.h"
#include "ui/controls/ZAZParticleTouch.h"
#include "ui/controls/showFace.h"
#include "viewLayout/LayoutGroup.h"

namespace mediator {

using dataModel::action::SpinAction;

namespace {

constexpr int inviteRequest = 1;
constexpr Color pictureGround = 0x24478F;

// Only some machines have these controls: the player's house and club tier, and a frame for invitations.
constexpr const char *house = "socialPlayerHouseSuitPic", *tier = "socialPlayerPCLevel", *frame = "socialPlayerInviteFrame";

}

Seats::Seats(SlotMachineMediator& machine)
    : MachinePart(machine)
{
}

void Seats::setUp()
{
    view().setContextValue("isTournament", spec().tournament, true);
    _isBarHidden = _isBarClosed = view().getContextValue("hiddenSocialBar").truth();
    if (_isBarHidden)
        view().play("toggleSocialBar", "hideSocialBar");
    for (int seat = 0; seat < MAX_SEATS; ++seat) {
        const Player* player = _bank->playerAt(seat);
        if (player)
            fill(*player, seat);
        show(seat, player);
        view().whenTouched(
            view().getControlFromGroup(view().seatNames().player, seat, true), bind([this, seat] { touched(seat); }));
    }
    view().whenTouched(view().getControl("socialBarToggle", true), bind([this] { toggleBar(); }));
    listen(_bank->addPlayerSignal, &Seats::arrive);
    listen(_bank->removePlayerSignal, &Seats::leave);
    listen(_bank->spinOutcomeSignal, &Seats::showOutcome);
    if (_drinks)
        _drinks->onDrinkAdd.dispatch(_player->seatNumber());
    setUpTouchParticles();
}

void Seats::setUpTouchParticles()
{
    _particles = make<ui::controls::ZAZParticleTouch>(&view().layout(), "touchEffect");
    _particles->pause = true; // until the intro is over
    if (!_particles->isEnabled())
        return;
    view().addChild(_particles);
    listen(*view().stage(), display::EventType::Touch,
        [this](const display::TouchEvent& event) { _particles->onTouchEvent(event); });
}

void Seats::introEnds(bool wasSeen)
{
    _particles->pause = false;
    if (wasSeen && !spec().tournament && !_isBarClosed && *_product == enums::Product::VESPEROLL)
        toggleBar(); // closes the bar, which the player has seen during the intro
}

void Seats::greatWinShows(bool isShown)
{
    _particles->pause = isShown;
}

// Seats

void Seats::show(int seat, bool isShown)
{
    auto* group = view().getControlFromGroup(view().seatNames().player, seat, true);
    if (!group)
        return;
    const bool isOwn = _bank->playerAt(seat) && _bank->playerAt(seat)->playerId == _player->playerId;
    group->setVisible(isShown && (spec().tournament || !isOwn)); // the player's own seat is only shown in tournaments
    if (auto* bar = view().getLayoutGroup(view().seatNames().bar, true))
        bar->invalidate();
}

void Seats::toggleBar()
{
    if (_isBarHidden)
        return;
    _isBarClosed = !_isBarClosed;
    view().machineClock().tweens.kill("toggleSocialBar");
    view().play("toggleSocialBar", _isBarClosed ? "closeSocialBar" : "openSocialBar");
    view().setContextValue("socialBarClosed", _isBarClosed);
}

void Seats::arrive(const Player& player)
{
    if (player.seatNumber < 0 || player.seatNumber >= MAX_SEATS)
        return;
    fill(player, player.seatNumber);
    show(player.seatNumber, true);
}

void Seats::leave(int32_t seat)
{
    if (seat == _friendSeat)
        _friendSeat = noMore;
    show(seat, false);
    showFrame(seat, false);
}

void Seats::fill(const Player& player, int seat)
{
    if (auto* balance = view().getLocLabelFromGroup(view().seatNames().balance, seat, true)) {
        balance->setTranslation(util::i18n::Translation("{UI.ShortNumber}"));
        balance->setData({player.chips});
        balance->setVisible(spec().tournament); // outside tournaments it shows wins
    }
    if (player.isBot() && _friendSeat == none && !spec().tournament && showFriend(seat))
        return;
    name(player, seat);
    showTier(player, seat);
    if (player.playerId == _player->playerId)
        _player->setSeatNumber(seat);
}

void Seats::name(const dataModel::PlayerIdentity& player, int seat)
{
    view::write(view().getFromGroup<kit::Label>(view().seatNames().name, seat, true), player.abbreviatedName());
    ui::controls::showFace(view().layout(), view().getControlFromGroup(view().seatNames().picture, seat, true), player.imageUrl);
    const auto* suit = dataModel::HouseSuit::find(player.getHouseSuit());
    skin(house, seat, "MysteryChestPopup/Houseof" + std::string(suit ? suit->house : "Spades"));
}

void Seats::skin(const char* group, int seat, const std::string& texture)
{
    auto* picture = view().getControlFromGroup(group, seat, true);
    if (!picture)
        return;
    view().layout().skinControl(group, texture, "texture", seat);
    picture->setVisible(true);
}

void Seats::showTier(const Player& player, int seat)
{
    skin(tier, seat,
        "Vip/PC_Icon_"
            + util::VIPUtil::getVIPLevelFriendlyNameByPoints(_specs->getSpecs<dataModel::spec::VIPSpec>(), player.vipPoints));
}

void Seats::showFrame(int seat, bool invites)
{
    view::setShown(view().getControlFromGroup(view().seatNames().invitation, seat, true), invites);
    if (view().getControlFromGroup(frame, seat, true))
        view().layout().skinControl(
            frame, invites ? "SlotsCommon/InvitePicFrame_General" : "Common/ProfilePicFrame_General", "textures", seat);
}

// Friends to invite

bool Seats::showFriend(int seat)
{
    const auto invitation = _specs->getSpec<dataModel::spec::ViralRequestSpec>(inviteRequest);
    if (!_friends || !invitation || (_player->settings && !_player->settings->tableInvitesEnabled))
        return false;
    const auto friends = _friends->nonAppFriends();
    if (friends.empty() || _friends->getFriendListForRequest(*invitation).empty())
        return false;
    _friendSeat = seat;
    name(*friends[size_t(random().uniform() * double(friends.size()))], seat);
    showFrame(seat, true);
    _friendTimer = later(friendTime, [this, seat] { changeFriend(seat); });
    return true;
}

void Seats::changeFriend(int seat)
{
    if (_friendSeat == noMore)
        return;
    leave(seat);
    _friendSeat = none;
    if (const Player* player = _bank->playerAt(seat))
        arrive(*player);
}

void Seats::touched(int seat)
{
    const Player* player = _bank->playerAt(seat);
    if (seat == _friendSeat) {
        if (view().getControlFromGroup(frame, seat, true))
            showWhoSitsThere();
        if (_interstitials)
            _interstitials->showSpecificInterstitial("inviteFriends", true);
    } else if (player && _profiles) {
        _profiles->getPlayerProfile(player->userId);
    }
}

// Shows the bot again until the next friend is shown.
void Seats::showWhoSitsThere()
{
    const Player* player = _bank->playerAt(_friendSeat);
    const int seat = std::exchange(_friendSeat, player ? none : noMore);
    if (!player)
        return;
    name(*player, seat);
    showTier(*player, seat);
    showFrame(seat, false);
}

// Results of the other players

void Seats::showOutcome(int32_t seat, double payout, const std::string& symbol, uint32_t result)
{
    if (seat < 0 || seat >= MAX_SEATS)
        return;
    const Player* player = _bank->playerAt(seat);
    if (auto* balance = view().getLocLabelFromGroup(view().seatNames().balance, seat, true)) {
        if (spec().tournament && player)
            balance->setData({player->chips});
        else if (!spec().tournament)
            balance->setData({payout});
        balance->setVisible(spec().tournament ? bool(player) : payout > 0);
    }
    if (result > SpinAction::RESULT_LOSE || payout > 0)
        showPicture(seat, result, symbol);
}

void Seats::showPicture(int seat, uint32_t result, const std::string& symbol)
{
    const std::string id = "socialOutcome" + std::to_string(seat);
    view().machineClock().tweens.complete(id, Animation::Fire); // removes the last picture
    auto* place = view().getFromGroup<display::Container>(view().seatNames().result, seat, true);
    const Ref<display::DisplayObject> picture = place ? makePicture(result, symbol, *place) : nullptr;
    if (!picture)
        return;
    const double width = place->width() / place->scaleX(), height = place->height() / place->scaleY();
    auto holder = make<display::Container>(); // the animation scales it
    auto ground = make<display::Quad>(width, height, pictureGround); // covers the player's picture
    ground->setX(-width / 2);
    ground->setY(-height / 2);
    holder->addChild(ground);
    holder->addChild(picture);
    holder->setX(width / 2);
    holder->setY(height / 2);
    place->addChild(holder);
    const auto take = [holder] { holder->removeFromParent(true); };
    if (Ref<Animation> shown = view().layout().animation.playAnimation("socialOutcome", *holder, bind(take), view().layout()))
        view().machineClock().tweens.add(id, shown);
    else
        take();
}

Ref<display::DisplayObject> Seats::makePicture(uint32_t result, const std::string& symbol, display::DisplayObject& place) const
{
    const double width = place.width() / place.scaleX(), height = place.height() / place.scaleY();
    if (result == SpinAction::RESULT_LOSE) {
        Ref<util::BaseSymbol> picture = symbol.empty() ? nullptr : view().reelEngine().makeSymbolDisplayObject(symbol);
        if (picture && picture->numChildren() > 0) {
            const display::DisplayObject& art = *picture->childAt(0);
            const double scale = height / std::min(art.width(), art.height());
            picture->setScaleX(scale);
            picture->setScaleY(scale);
        }
        return picture;
    }
    const auto& pictures = view().seatNames().resultPictures;
    if (result >= std::size(pictures))
        return nullptr;
    const Ref<display::Texture> texture = view().layout().getTexture(pictures[result]);
    if (!texture)
        return nullptr;
    auto picture = make<ui::controls::ZAZImage>(texture);
    picture->setPivotX(picture->width() / 2);
    picture->setPivotY(picture->height() / 2);
    const double scale = picture->width() > picture->height() ? width / picture->width() : height / picture->height();
    picture->setScaleX(scale);
    picture->setScaleY(scale);
    return picture;
}

}
