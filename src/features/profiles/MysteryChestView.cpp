#include "profiles/MysteryChestView.h"
#include "base/Random.h"
#include "core/TimeUtil.h"
#include "doors/Accounts.h"
#include "doors/KeyPlea.h"
#include "doors/Sharing.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/DrinkSpec.h"
#include "records/HouseSuit.h"
#include "records/IGameSpecs.h"
#include "records/MessagePopupContent.h"
#include "records/Quest.h"
#include "reflect/Describe.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ProfilePic.h"
#include "ui/controls/VAVIvade.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZImage.h"

namespace view {

using dataModel::HouseSuit;
using dataModel::spec::MysteryBox2Key;
using display::EventType;

namespace {

constexpr const char* suits[] = {"SPADES", "DIAMONDS", "CLUBS", "HEARTS"}; // from left to right
constexpr const char* stateNames[] = {"NONE", "INCOMPLETE", "COMPLETE", "OPENED"};

}

int MysteryChestView::numGivers(const Chest* chest)
{
    return chest ? int(std::ranges::count_if(chest->keyGivers, [](const auto& giver) { return bool(giver); })) : 0;
}

MysteryChestView::State MysteryChestView::stateOf(const Chest* chest, double serverTime)
{
    if (!chest)
        return None;
    const int givers = numGivers(chest);
    if (givers < numKeys && chest->expireTime.milliseconds >= serverTime)
        return Incomplete;
    return !chest->claimedRewards.empty() ? Opened : givers == numKeys ? Complete : None;
}

void MysteryChestView::fill()
{
    const State states[] = {isOwn() ? Complete : Incomplete, isOwn() ? Incomplete : Complete, Opened, None};
    for (int i = 0; i < numChests; ++i) {
        const auto* chest = profile().mysteryChests.find(suits[i]);
        _slots[size_t(i)].chest = chest ? *chest : nullptr;
        _slots[size_t(i)].state = stateOf(chest ? chest->get() : nullptr, serverNow());
        if (auto* figure = getFromGroup<ui::controls::VAVIvade>("chestSkeleton", i))
            figure->setSkin(std::string(HouseSuit::find(suits[i])->chestSkin));
        whenTouched(getControlFromGroup("chestContainer", i), bind([this, i] {
            _sounds->playSoundFromList(sounds::clickSound);
            select(i);
        }));
    }
    for (int key = 0; key < numKeys; ++key) {
        listen(getButtonFromGroup("keySlotButton", key), EventType::Triggered, [this, key] { useKeySlot(key); });
        whenTouched(getControlFromGroup("locked", key), bind([this, key] { useKeySlot(key); }));
    }
    listen(getButton("openChestButton"), EventType::Triggered, &MysteryChestView::open);
    whenTouched(getControl("completeChestHitArea", true), bind([this] {
        if (isOwn())
            open();
    }));
    if (const auto& player = _player->identity()) {
        writeIfThere("yourName", player->abbreviatedName());
        if (auto* picture = getControl<ui::controls::ProfilePicBase>("yourProfilePic", true))
            picture->setPlayerId(player);
    }
    listen(*_keySuccess, [this] { keyGiven(true); });
    listen(*_keyFailed, [this] { keyGiven(false); });
    setContextValue("isOwner", isOwn());
    const State* most
        = std::ranges::find_if(states, [this](State state) { return std::ranges::count(_slots, state, &Slot::state) > 0; });
    select(int(std::ranges::find(_slots, *most, &Slot::state) - _slots.begin())); // the chest where the player has most to do
    every(1, &MysteryChestView::tick);
}

double MysteryChestView::serverNow() const
{
    return _time->clientToServerTime(epochNow());
}

int32_t MysteryChestView::ownKeys() const
{
    return _player->inventory.count<MysteryBox2Key>(MysteryBox2Key::KEY_SPEC_ID);
}

// Drawing

void MysteryChestView::select(int chest)
{
    _selected = chest;
    redraw();
}

void MysteryChestView::redraw()
{
    for (int i = 0; i < numChests; ++i)
        drawChest(i);
    writeIfThere("yourKeyCount", std::to_string(ownKeys()));
    drawPanel();
    tick();
}

void MysteryChestView::drawChest(int chest)
{
    constexpr const char* animations[] = {"idle", "shakeNoPinWheel", "shake", "open"};
    const Slot& slot = _slots[size_t(chest)];
    constexpr double chosen = 1.25;
    if (auto* container = getControlFromGroup("chestContainer", chest)) {
        container->setScaleX(chest == _selected ? chosen : 1);
        container->setScaleY(chest == _selected ? chosen : 1);
        if (display::Container* row = container->parent(); row && chest == _selected)
            row->setChildIndex(*container, row->numChildren() - 1);
    }
    if (getControlFromGroup("chestBackground", chest))
        layout().skinControl("chestBackground",
            chest == _selected       ? "HUD/Row_Selected"
                : slot.state == None ? "HUD/Row_Disable"
                                     : "HUD/Row_NonFocus",
            "textures", chest);
    if (auto* figure = getFromGroup<ui::controls::VAVIvade>("chestSkeleton", chest)) {
        figure->setAlpha(slot.state == None ? 0.8 : 1);
        playSoon(chest, animations[slot.state], slot.state == Incomplete || slot.state == Complete);
    }
    const bool hasKeys = slot.state == Incomplete || slot.state == Complete;
    if (auto* keys = getLocLabelFromGroup("keyCount", chest)) {
        keys->setVisible(hasKeys);
        keys->setData({numGivers(slot.chest.get())});
    }
    for (const auto& [part, isShown] :
        {std::pair{"chestTopBar", slot.state != None}, {"chestCompleteText", slot.state == Complete},
            {"chestOpentedText", slot.state == Opened}, {"keyContainer", hasKeys}}) {
        setShown(getControlFromGroup(part, chest, true), isShown);
    }
}

// Starts the animation after a random delay, so that the chests don't move in step.
void MysteryChestView::playSoon(int chest, const char* animation, bool loops)
{
    constexpr int longest = 2000; // milliseconds
    Slot& slot = _slots[size_t(chest)];
    if (slot.animation == animation)
        return;
    slot.animation = animation;
    slot.start = later(double(random().whole(0, longest)) / 1000, [this, chest, animation, loops] {
        if (auto* figure = getFromGroup<ui::controls::VAVIvade>("chestSkeleton", chest))
            figure->playAnimation(animation, loops);
    });
}

void MysteryChestView::drawPanel()
{
    const Slot& slot = _slots[size_t(_selected)];
    setContextText("state", (isOwn() ? "" : "VISITOR_") + std::string(stateNames[slot.state]));
    setContextValue("isEmptied", false);
    if (auto* name = getLocLabel("chestName"))
        name->setText("{UI.mystery_chest_suit" + std::to_string(HouseSuit::find(suits[_selected])->number) + "}");
    if (slot.state == None)
        return;
    const bool hasGiven = std::ranges::any_of(slot.chest->keyGivers,
        [this](const auto& each) { return each && _player->identity() && (*each)->userId == _player->identity()->userId; });
    const std::string hint = util::i18n::Translation::get("UI",
        isOwn()        ? "mystery_chest_own_help"
            : hasGiven ? "mystery_chest_profile_limit"
                       : "mystery_chest_profile_help");
    setContextText("keyHint", hint);
    if (auto* count = getLocLabel("selectedKeyCount", true))
        count->setData({numGivers(slot.chest.get())});
    if (auto* timer = getLocLabel("selectedChestTimer", true); timer && slot.state == Complete)
        timer->setText("{UI.mystery_chest_profile_complete}");
    for (int key = 0; key < numKeys; ++key) {
        drawKey(key, *slot.chest, isOwn() ? _plea->isAllowed() : !hasGiven);
        auto* lock = getControlFromGroup("locked", key);
        if (lock)
            lock->setTouchable(slot.state == Incomplete && (isOwn() || !hasGiven));
        if (auto* text = getLocLabelFromGroup("keySlotText", key, true)) {
            text->setVisible(!lock || lock->visible());
            text->setPlainText(hint);
        }
    }
    if (auto* award = getLocLabel("awardAmount", true); award && slot.state == Opened && !slot.chest->claimedRewards.empty())
        award->setData({double(slot.chest->claimedRewards.front()->amount)});
    drawGifts(*slot.chest);
    if (slot.state != Complete)
        return;
    if (auto* text = getLocLabel("completeText1"); text && !isOwn()) {
        text->setText("{UI.mystery_chest_profile_open_info_visitor}");
        text->setData({summary().abbreviatedName()});
    }
    getButton("openChestButton")->setEnabled(true);
    if (auto* figure = getControl<ui::controls::VAVIvade>("completeChest", true)) {
        figure->setSkin(std::string(HouseSuit::find(suits[_selected])->chestSkin));
        figure->playAnimation("shake", true);
    }
}

void MysteryChestView::drawGifts(const Chest& chest)
{
    const auto drink = chest.giftBackRewards.empty()
        ? nullptr
        : _specs->getSpec<dataModel::spec::DrinkSpec>(int32_t(chest.giftBackRewards.front()->specId));
    const bool isOpened = _slots[size_t(_selected)].state == Opened;
    for (int key = 0; key < numKeys; ++key) {
        auto* place = getFromGroup<display::Container>("friendReward", key, true);
        if (!place)
            continue;
        place->removeChildren(0, -1, true);
        if (!isOpened || !drink || size_t(key) >= chest.keyGivers.size() || !chest.keyGivers[size_t(key)])
            continue;
        const auto gift = make<ui::controls::ZAZImage>();
        place->addChild(gift);
        gift->setImageUrl(drink->iconName, bind([gift = Weak(gift.get())] {
            if (gift)
                gift->fillParent();
        }));
    }
}

void MysteryChestView::drawKey(int key, const Chest& chest, bool canFill)
{
    const Ref<const dataModel::PlayerIdentity> giver
        = size_t(key) < chest.keyGivers.size() ? chest.keyGivers[size_t(key)].value_or(nullptr) : nullptr;
    if (auto* picture = getFromGroup<ui::controls::ProfilePicBase>("profilePic", key)) {
        picture->setPlayerId(giver);
        picture->setVisible(bool(giver));
    }
    setShown(getControlFromGroup("locked", key), !giver);
    setShown(getControlFromGroup("unlocked", key, true), bool(giver));
    if (auto* button = getButtonFromGroup("keySlotButton", key)) {
        button->setVisible(!giver && _slots[size_t(_selected)].state == Incomplete);
        button->setLabel(isOwn() ? "{UI.mystery_chest_ask_short}" : "{UI.mystery_chest_profile_unlock}");
        button->setEnabled(canFill);
    }
}

// Called every second: shows the remaining time and removes expired chests.
void MysteryChestView::tick()
{
    const double now = serverNow();
    bool isGone = false;
    for (int i = 0; i < numChests; ++i) {
        Slot& slot = _slots[size_t(i)];
        auto* timer = getFromGroup<kit::Label>("chestTimer", i, true);
        if (slot.state != Incomplete) {
            if (timer)
                timer->setVisible(false);
            continue;
        }
        const double left = slot.chest->expireTime.milliseconds - now;
        if (left < 0) {
            slot.chest = nullptr;
            slot.state = None;
            isGone = true;
        } else {
            const std::string clock = util::TimeUtil::clockFormat(left);
            if (timer) {
                timer->setVisible(true);
                timer->setText(clock);
            }
            if (auto* selected = i == _selected ? getLocLabel("selectedChestTimer", true) : nullptr)
                selected->setPlainText(clock);
        }
    }
    if (isGone)
        redraw();
}

// Keys

void MysteryChestView::useKeySlot(int key)
{
    if (!isOwn()) {
        if (!_pending)
            giveKey(key);
    } else if (_plea->publish())
        listenOnce(*_playerLoaded, [this] { // the player may not ask again for some hours
            if (_slots[size_t(_selected)].state == Incomplete)
                drawPanel();
        });
}

void MysteryChestView::giveKey(int key)
{
    const Slot& slot = _slots[size_t(_selected)];
    if (slot.state != Incomplete)
        return;
    if (ownKeys() < 1)
        return say("mystery_chest_no_key_title", "mystery_chest_no_key_message");
    _pending = {slot.chest, key, ownKeys()};
    _players->useMysteryChestKey(summary().userId, suits[_selected], uint32_t(key));
}

// Applies to the chest for which the key was sent, even if another one is selected now.
void MysteryChestView::keyGiven(bool isTaken)
{
    if (!_pending)
        return;
    const Pending given = std::move(*_pending);
    _pending.reset();
    if (isTaken) {
        _sounds->playSoundFromList("UI_Global_Gift_Give");
        auto& givers = given.chest->keyGivers;
        givers.resize(std::max(givers.size(), size_t(numKeys)));
        givers[size_t(given.key)] = _player->identity();
        if (ownKeys() == given.before) // the answer may have reduced the number already
            _player->inventory.removeSpec("MysteryBox2Key", MysteryBox2Key::KEY_SPEC_ID);
        for (Slot& slot : _slots) {
            if (slot.chest == given.chest)
                slot.state = stateOf(slot.chest.get(), serverNow());
        }
    } else
        say("generic_alert", "mystery_chest_already_complete");
    redraw();
}

void MysteryChestView::open()
{
    Slot& slot = _slots[size_t(_selected)];
    if (slot.state == Opened)
        return; // the reward is visible already
    Ref<const dataModel::MysteryBoxPendingReward> reward;
    for (const auto& each : _player->pendingRewards) {
        const auto* box = dynamic_cast<const dataModel::MysteryBoxPendingReward*>(each.get());
        if (box && slot.chest && box->suit == suits[_selected]) {
            reward = box;
            break;
        }
    }
    if (!reward)
        return say("generic_alert", "mystery_chest_cant_open_message", true);
    slot.chest->claimedRewards = reward->rewards;
    slot.state = Opened;
    _viral->acceptPendingRewardClaims({dataModel::PendingRewardClaim(*reward, "mysteryChestOpen")});
    _player->removePendingReward(*reward);
    _sounds->playSoundFromList("UI_Global_Buy");
    drawChest(_selected); // no redraw(): the panel shows the opened chest
    getButton("openChestButton")->setEnabled(false);
    if (auto* figure = getControl<ui::controls::VAVIvade>("completeChest", true))
        figure->playAnimation("open", false);
    if (auto* amount = getLocLabel("yourReward", true); amount && !reward->rewards.empty())
        amount->setData({double(reward->rewards.front()->amount)});
    setContextValue("isEmptied", true);
    playAnimation("showReward");
}

void MysteryChestView::say(const char* title, const char* message, bool useKes)
{
    _showPopup->tell({.title = util::i18n::Translation::get("UI", title),
        .message = util::i18n::Translation::get("UI", message),
        .useKes = useKes});
}

void MysteryChestView::describe(Describe<MysteryChestView>& c)
{
    c.base<BaseView>();
    c.alias("ui.controls.MysteryChestView"); // the name in layouts
}

}
