#include "popups/GenericFloater.h"
#include "display/Quad.h"
#include "display/Touch.h"
#include "doors/Sharing.h"
#include "games/BaseGameModel.h"
#include "games/IMasterControlProgram.h"
#include "kit/Label.h"
#include "machines/SlotMachineSpec.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "popups/BaseHelpView.h"
#include "popups/GenericFloaterModel.h"
#include "records/ActiveExperiments.h"
#include "records/CurrencyType.h"
#include "records/IGameSpecs.h"
#include "reflect/PropertyRef.h"
#include "server/ExperimentModel.h"
#include "server/StatsController.h"
#include "ui/controls/ZAZImage.h"
#include "ui/controls/ZAZParticleSystem.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"
#include "wiring/Injector.h"

namespace view {

using display::EventType;

namespace {

constexpr const char *star = "floater", *drifting = "floaterAnimation", *additional = "additionalAnimation", *help = "floater";

}

GenericFloater::GenericFloater(Ref<dataModel::GenericFloaterData> data)
    : BaseView(data->viewLayoutUrl)
    , _data(std::move(data))
{
    setTouchable(false);
    _showActivity = false;
}

void GenericFloater::viewLoaded(resources::ResourceBundle&)
{
    _counters->setupControlCounters(*this, "GenericFloater", "stage");
    listen(*this, EventType::Touch, &GenericFloater::playerTouches);
    if (auto* picture = getZAZImage("profilePic"); picture && !_data->senderImageUrl().empty())
        picture->setImageUrl(_data->senderImageUrl());
}

// Drifting

void GenericFloater::layoutComplete()
{
    if (!_mcp->isCurrentStateTournament() && opensAtOnce()) {
        open();
        return;
    }
    if (_isTooLate)
        return takeToInbox();
    setTouchable(true);
    if (!_player->hasSeenHelp(help) && !_player->showingTutorial && !_mcp->isCurrentStateTournament())
        play(drifting, "tutorial", star, bind(&GenericFloater::showHelp));
    else
        play(drifting, "default", star, bind(&GenericFloater::takeToInbox));
    if (layout().animation.hasAnimation(additional))
        play(additional, additional, star);
}

bool GenericFloater::opensAtOnce() const
{
    return _tags->has(enums::ActiveExperiments::FLOATER_NONE)
        || (_tags->has(enums::ActiveExperiments::FLOATER_BEG) && _data->isBeg())
        || (_tags->has(enums::ActiveExperiments::FLOATER_FRIEND) && !isFromFriend());
}

bool GenericFloater::isFromFriend() const
{
    const dataModel::PlayerIdentity* other = nullptr;
    if (_data->isBeg() && !_data->giftOffer->recipients.empty())
        other = _data->giftOffer->recipients[0].get();
    else if (_data->socialGift())
        other = _data->socialGift()->sender.get();
    return other && _player->getFriendById(other->userId);
}

// The help stays until the player touches the star or closes it. So it never comes in a tournament, where each second counts.
void GenericFloater::showHelp()
{
    constexpr double untilGone = 8; // seconds in which a star can still be caught when its help was closed
    if (!touchable())
        return; // touched in the meantime
    if (_popups->isModalShown()) { // wait until no dialog is open
        // one frame later, because the next dialog may open at once
        listenOnce(_popups->onHideModalPopup, [this] { later(0, &GenericFloater::showHelp); });
        return;
    }
    processManager().tweens.kill(additional); // the star stays in the frame around it
    auto overlay = make<BaseHelpView>("baseHelpLayout.json", std::vector{HelpPage("floaterStar", star)}, layout());
    overlay->showButtons = false;
    listenOnce(overlay->loadedSignal, [this] {
        _isHelpOpening = true;
        _player->sawHelp(help);
    });
    listenOnce(*overlay, EventType::RemovedFromStage, [this] { later(untilGone, &GenericFloater::makeWay); });
    _help = overlay;
    parent()->addChild(overlay);
}

void GenericFloater::takeToInbox()
{
    if (_data->pendingReward && !_data->isCaredFor()) {
        if (!_player->hasPendingReward(*_data->pendingReward))
            _player->pendingRewards.push_back(_data->pendingReward);
        _inboxChanged->dispatch();
    }
    leave();
}

// Touch

void GenericFloater::playerTouches(const display::TouchEvent& event)
{
    if (!touchable() || !event.touch(this, display::TouchPhase::Ended))
        return;
    catchIt();
    coverItsPlace();
    const auto prize = _mcp->isCurrentStateTournament() && !_mcp->isCurrentStatePoker() ? bounty() : std::nullopt;
    if (!prize)
        flyOff(bind(&GenericFloater::open));
    else if (*prize > 0)
        payBounty(*prize);
    else
        flyOff(bind(&GenericFloater::leave));
}

void GenericFloater::fakeTouch()
{
    if (!touchable())
        return;
    catchIt();
    flyOff(bind(&GenericFloater::leave));
}

void GenericFloater::makeWay()
{
    _isTooLate = true;
    if (!touchable())
        return;
    if (std::exchange(_isHelpOpening, false)) // its own help asks, not that of a screen
        return;
    stopDrifting();
    flyOff(bind(&GenericFloater::takeToInbox));
}

void GenericFloater::catchIt()
{
    playSound("Floater_Click");
    stopDrifting();
}

// Who taps again while the star flies off means the star, not a door that lay behind it.
void GenericFloater::coverItsPlace()
{
    const Rect place = getControl(star)->bounds(parent());
    _cover = make<display::Quad>(place.width, place.height);
    _cover->setX(place.x);
    _cover->setY(place.y);
    _cover->setAlpha(0);
    parent()->addChild(_cover);
}

// Without this, the running animation would still take the reward to the inbox at its end.
void GenericFloater::stopDrifting()
{
    processManager().tweens.kill(drifting);
    processManager().tweens.kill(additional);
    setTouchable(false);
}

void GenericFloater::flyOff(Callback<> arrived)
{
    playSound("Floater_Whoosh");
    if (const Ref overlay = _help.get())
        overlay->removeFromParent(true);
    auto leaveTrail = [this] {
        auto* sparks = trail();
        const auto* control = getControl(star);
        if (sparks && control)
            sparks->setEmitterXY(control->x() - sparks->x(), control->y() - sparks->y());
    };
    leaveTrail();
    if (auto* sparks = trail())
        sparks->start();
    if (const auto flight = play("arcTo", "arcTo", star, std::move(arrived)))
        flight->onUpdate = bind(leaveTrail);
}

void GenericFloater::open()
{
    if (auto* sparks = trail())
        sparks->stop();
    if (const auto* make = _injector->find<MakeFloaterDialog>("FloaterPopupDialogView")) {
        _hasOpened = true;
        _layers->layerAddChild(Layer::FLOATER, (*make)(_data));
        removeFromParent(true);
        return;
    }
    // Without the dialog, a touch takes the gift at once.
    if (_viral && _data->pendingReward && !_data->isCaredFor()) {
        _viral->acceptPendingReward(*_data->pendingReward);
        _player->removePendingReward(*_data->pendingReward);
        _inboxChanged->dispatch();
    }
    leave();
}

// Bounties

std::optional<double> GenericFloater::bounty() const
{
    const auto* room = _injector->find<model::BaseGameModel>(_mcp->getCurrentGameType());
    const std::string state = room ? room->state() : "";
    if (_mcp->isCurrentStateSlots() && state == "TOURNAMENT_IN_PROGRESS") {
        const auto* theme = _player->currentSlotsTournamentTheme.get();
        const auto machine = theme ? _specs->getSpec<dataModel::spec::SlotMachineSpec>(int32_t(theme->specId)) : nullptr;
        return machine ? double(machine->getMaxBet()) * double(machine->paylines().size()) : 0;
    }
    if (_mcp->isCurrentStateBlackjack() && room && state != "WAIT_TOURNAMENT_START" && state != "TOURNAMENT_ENDED") {
        const auto* theme = _player->currentBJTournamentTheme.get();
        const auto table = theme ? _specs->getSpec("TableSpec", int32_t(theme->specId)) : nullptr;
        return table ? PropertyRef(table->exactClass(), "minBet").get(*table).numberOr(0) : 0;
    }
    return std::nullopt;
}

// Tournament chips aren't in the player's record, but each answer to a bet contains their total. So the bounty is added when the
// server is asked for it. Added after the flight, it could be counted twice: an answer may contain it already.
void GenericFloater::payBounty(double amount)
{
    _player->tournamentChips.spend(-amount);
    if (_viral && _data->pendingReward) {
        _viral->claimTournamentBounty(*_data->pendingReward);
        _player->removePendingReward(*_data->pendingReward); // its contents are gone, so it mustn't float again
        _inboxChanged->dispatch();
    } else if (_viral && _data->isBeg())
        _viral->claimTournamentBountyGiftOffer(_data->giftOffer->id);

    const auto paid = bind([this] {
        if (auto* sparks = trail())
            sparks->stop();
        leave();
    });
    auto* label = getLabel("bountyChipsLabel", true);
    if (!label || !hasControl("bounty")) {
        flyOff(paid);
        return;
    }
    label->setPlainText(numberText(amount));
    flyOff({});
    play("arcBountyTo", "arcBountyTo", "bounty", paid);
}

void GenericFloater::leave()
{
    removeFromParent(true);
    _floaters->onFloaterRemoved.dispatch();
    _data->finish();
}

// If the layout fails to load, there is no other event that frees the place for the next floater.
void GenericFloater::removeFromStage()
{
    if (_cover)
        _cover->removeFromParent(true);
    if (!_hasOpened)
        _floaters->currentFloater = nullptr;
}

// Helpers

// Without that animation in the layout, `done` is called in the next frame.
Ref<Animation> GenericFloater::play(const char* tween, const char* animation, const char* control, Callback<> done)
{
    auto* moved = getControl(control);
    Ref<Animation> playing = moved ? playAnimation(animation, *moved, done) : nullptr;
    if (playing)
        processManager().tweens.add(tween, playing);
    else
        afterFrames(1, [done] { done(); });
    return playing;
}

void GenericFloater::playSound(const char* id)
{
    _allSounds->playSoundFromList(id);
}

ui::controls::ZAZParticleSystem* GenericFloater::trail() const
{
    return getControl<ui::controls::ZAZParticleSystem>("moveParticles", true);
}

}
