#include "poker/controls/EmojiPanel.h"
#include "animations/AnimationUtil.h"
#include "doors/Store.h"
#include "kit/Label.h"
#include "kit/ListSource.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "poker/PokerService.h"
#include "poker/PokerTableModel.h"
#include "poker/controls/HudCurtain.h"
#include "poker/table/PeekHolder.h"
#include "poker/table/PocketCards.h"
#include "poker/table/PokerTableView.h"
#include "poker/table/SeatView.h"
#include "records/ChatSpecs.h"
#include "records/IGameSpecs.h"
#include "sounds/Presses.h"
#include "texts/LocUtil.h"
#include "texts/Translation.h"
#include "ui/controls/AnimatedDisplayObjectContainer.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZList.h"

namespace mediator {

using dataModel::spec::EmojisSpec;
using display::EventType;
using ui::controls::AnimatedDisplayObjectContainer;
using ui::controls::ZAZButton;
using view::BaseView;

namespace {

constexpr std::pair<const char*, const char*> sides[] = {{"top", "Down"}, {"topReverse", "DownRight"}, {"topLeft", "Left"},
    {"bottomLeft", "LeftUp"}, {"bottomRight", "RightUp"}, {"topRight", "Right"}, {"local", "Up"}};
constexpr const char *recentGrid = "emojiHolder", *packageGrid = "currentPackageEmojis", *button = "buttonEmoji";

}

EmojiPanel::EmojiPanel(view::PokerTableView& table, view::SeatView& seat)
    : _table(table)
    , _seat(seat)
{
}

FrameClock& EmojiPanel::clock()
{
    return _table.clock();
}

template <class T> T* EmojiPanel::find(std::string_view name, int index) const
{
    return _panel ? dynamic_cast<T*>(BaseView::findChildByNameR(name, *_panel, index)) : nullptr;
}

void EmojiPanel::postConstruct()
{
    Scoped::postConstruct();
    display::Container* flat = _seat.seatsView2D();
    _panel = dynamic_cast<AnimatedDisplayObjectContainer*>(flat ? BaseView::findChildByNameR("sendEmoji", *flat) : nullptr);
    if (!_panel)
        return;
    listen(find<ZAZButton>("moreButton"), EventType::Triggered, &EmojiPanel::expand);
    listen(find<ZAZButton>("buyPackButton"), EventType::Triggered, &EmojiPanel::buyPackage);
    listen(find<ZAZButton>("profileButton"), EventType::Triggered, [this] {
        _table.talk.showProfileSignal.dispatch(_seat.seatNumber());
        close();
    });
    listen(find<ZAZButton>("giftButton"), EventType::Triggered, [this] {
        _table.talk.sendGiftSignal.dispatch(_seat.seatNumber());
        close();
    });
    for (int i = 0; auto* emoji = find<ZAZButton>(button, i); ++i)
        listen(*emoji, EventType::Triggered, [this, emoji] { onEmojiClick(_emojis[emoji]); });
    _table.whenTouched(BaseView::findChildByNameR("playerImage", *flat), bind([this] {
        sounds::Presses::pressed();
        toggleSideBar();
    }));
    _table.whenTouched(_table.getControl("emojiQuad", true), bind([this] { close(); }));
    listen(_service->onPokerRefusedSignal, &EmojiPanel::refused);
    listen(_table.talk.actionControlsUpdateSignal, [this](int state) {
        if (state == constants::poker::PokerEnums::ACTSTATE_ACTION)
            close(); // the panel covers bets and cards, and now the player's time runs
    });
    setCooling(false);
}

void EmojiPanel::disposing()
{
    close();
}

// Opening

void EmojiPanel::play(const std::string& movement)
{
    if (_panel && _panel->hasAnimation(movement))
        _panel->play(movement, movement != "close"); // a panel that is still closing would vanish after it has opened again
}

// While the player watches, the screen ends below the picture of the nearest seat.
bool EmojiPanel::isAtLowerEdge() const
{
    return _seat.seatNumber() == _table.centerPhysicalSeatIndex() && !_seat.isLocalPlayer();
}

void EmojiPanel::toggleSideBar()
{
    if (_isOpen)
        return close();
    const std::string position = isAtLowerEdge() ? "bottomRight"
                                                 : view::cardPositionOf(_seat.seatNumber(), _table.tableSpec->maxPlayers,
                                                     _table.centerPhysicalSeatIndex(), _seat.isLocalPlayer());
    const auto* known = std::ranges::find(sides, position, [](const auto& each) { return std::string_view(each.first); });
    open(known == std::end(sides) ? "Down" : known->second);
}

void EmojiPanel::toggleVertBar()
{
    _isOpen ? close() : open("Up");
}

void EmojiPanel::open(std::string side)
{
    auto* seats = _table.getControl<display::Container>("seats2D");
    auto* catcher = _table.getControl("emojiQuad", true);
    if (!_panel || !seats)
        return;
    for (int seat = 1; seat <= view::PokerTableView::MAX_SEATS; ++seat) {
        const view::SeatView* other = _table.seatView(seat);
        if (other && other->panel() && other->panel()->isOpen())
            other->panel()->toggleSideBar();
    }
    _isOpen = true;
    _side = std::move(side);
    constexpr double higher = -45;
    _panel->setY(isAtLowerEdge() ? higher : 0);
    view::setShown(find("giftButton"), !_seat.isLocalPlayer());
    fill(recentGrid, _player->recentEmojisSpecId, true);
    if (catcher) {
        catcher->setVisible(true);
        if (auto* whole = _table.getControl("emojiQuadContainer", true))
            seats->setChildIndex(*whole, seats->numChildren());
    }
    seats->setChildIndex(*_seat.seatsView2D(), seats->numChildren());
    play("open" + _side);
    _hud->hide(*this, {"barContent"});
}

void EmojiPanel::close()
{
    if (!std::exchange(_isOpen, false))
        return;
    _table.setShownIfThere("emojiQuad", false);
    play("close");
    _hud->show(*this);
}

// Emoji

void EmojiPanel::fill(const char* grid, const std::vector<int32_t>& emojis, bool isOpen)
{
    auto* cells = find<display::Container>(grid);
    if (!cells)
        return;
    for (int i = 0; auto* cell = dynamic_cast<ZAZButton*>(BaseView::findChildByNameR(button, *cells, i)); ++i) {
        const auto spec = size_t(i) < emojis.size() ? _specs->getSpec<EmojisSpec>(emojis[size_t(i)]) : nullptr;
        _emojis[cell] = spec && isOpen ? spec->id : 0;
        cell->setEnabled(spec && isOpen);
        auto* picture = BaseView::findChildByNameR("emojiImage", *cells, i);
        if (!picture)
            continue;
        picture->setVisible(bool(spec));
        if (spec)
            _table.layout().skinDisplayObject(picture, view::emojiTexture(spec->iconURL));
    }
}

void EmojiPanel::onEmojiClick(int32_t id)
{
    const auto spec = id > 0 ? _specs->getSpec<EmojisSpec>(id) : nullptr;
    if (!spec || !_model->getPlayer(_player->playerId))
        return;
    auto& recent = _player->recentEmojisSpecId;
    if (std::ranges::find(recent, id) == recent.end() && !recent.empty()) {
        recent.insert(recent.begin(), id);
        recent.pop_back();
    }
    _secondsLeft = EMOJI_COOLDOWN;
    _cooling = every(1, &EmojiPanel::cool);
    setCooling(true);
    _table.talk.sendEmojiButtonSignal.dispatch(_seat.seatNumber(), spec->iconURL, id);
}

void EmojiPanel::setCooling(bool isCooling)
{
    for (const char* overlay : {"coolDownOverlaySmall", "coolDownOverlayMore"})
        view::setShown(find(overlay), isCooling);
    for (const char* label : {"cooldownMessageSmall", "cooldownMessageMore"})
        view::write(find<kit::Label>(label), util::i18n::Translation::get("Poker", "emoji_cooldown", {_secondsLeft}));
}

void EmojiPanel::cool()
{
    setCooling(--_secondsLeft > 0);
    if (_secondsLeft <= 0)
        _cooling.cancel();
}

// Packages

void EmojiPanel::expand()
{
    std::vector<Value> packages;
    for (const auto& each : _specs->getSpecs<EmojisPackage>()) {
        each->onClick = bind(&EmojiPanel::choosePackage);
        packages.push_back(each);
    }
    std::ranges::sort(packages, {}, [](const Value& each) { return each.as<const EmojisPackage>()->id; });
    if (auto* list = find<ui::controls::ZAZList>("packageList"))
        list->setDataProvider(make<kit::ListCollection>(std::move(packages)));
    play("expand" + _side);
    choosePackage(1);
}

void EmojiPanel::choosePackage(int32_t id)
{
    _package = id;
    updateEmojisOnBuy();
}

void EmojiPanel::updateEmojisOnBuy()
{
    if (const auto package = _specs->getSpec<EmojisPackage>(_package))
        setNewEmojiButtons(*package);
}

bool EmojiPanel::owns(const EmojisPackage& package) const
{
    const auto& owned = _player->unlockedEmojiPacks;
    return package.isFree() || std::ranges::find(owned, package.id) != owned.end();
}

void EmojiPanel::setNewEmojiButtons(const EmojisPackage& package)
{
    const bool isOwned = owns(package);
    fill(packageGrid, package.packageIds, isOwned);
    view::setShown(find("lockedOverlay"), !isOwned);
    if (isOwned)
        return;
    const std::string price = util::LocUtil::numberToCurrency(package.purchasePrice, false, false);
    _table.setContextText("emojiPackageCost", price);
    view::write(find<ZAZButton>("buyPackButton"), price);
}

void EmojiPanel::buyPackage()
{
    const auto package = _specs->getSpec<EmojisPackage>(_package), pending = _specs->getSpec<EmojisPackage>(_pendingPackage);
    const bool isBuying = pending && !owns(*pending);
    if (!package || isBuying || owns(*package) || !_model->getPlayer(_player->playerId))
        return;
    const double price = package->purchasePrice;
    if (price > _player->zolts)
        return _insufficientFunds->dispatch("ZOL_TS");
    _pendingPackage = package->id;
    _player->spend("ZOL_TS", price);
    _service->unlockEmojiPackage(_seat.seatNumber(), toInt32(price), package->id);
}

void EmojiPanel::refused(const std::string& path)
{
    if (path == "poker/unlockEmojiPackage")
        _pendingPackage = 0;
}

}
