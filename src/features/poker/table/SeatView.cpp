#include "poker/table/SeatView.h"
#include "animations/AnimationUtil.h"
#include "base/Text.h"
#include "display/Image.h"
#include "display/Touch.h"
#include "poker/table/PeekHolder.h"
#include "poker/table/PocketCards.h"
#include "poker/table/PokerTableView.h"
#include "poker/table/TurnClock.h"
#include "texts/LocUtil.h"
#include "texts/Translation.h"
#include "ui/controls/AnimatedDisplayObjectContainer.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ProfilePic.h"
#include "ui/controls/ZAZImage.h"
#include "ui/controls/ZAZQuad.h"
#include "wiring/Injector.h"

namespace view {

using animations::AnimationUtil;
using display::DisplayObject;
using display::EventType;
using display::TouchPhase;
using namespace constants::poker::PokerEnums;

namespace {

constexpr Color lightTitle = 0xFFFFFF, darkTitle = 0x000000, nameTop = 0x481C72, nameBottom = 0x2F0E46;

const struct {
    uint32_t action;
    const char *text, *look;
} seatActions[]
    = {{SEATACT_CHECK, "SEATACT_CHECK", "check"}, {SEATACT_FOLD, "SEATACT_FOLD", "fold"}, {SEATACT_CALL, "SEATACT_CALL", "call"},
        {SEATACT_BET, "SEATACT_BET", "raise"}, {SEATACT_BLINDBIG, "SEATACT_BLINDBIG", "blinds"},
        {SEATACT_BLINDSMALL, "SEATACT_BLINDSMALL", "blinds"}, {SEATACT_RAISE, "SEATACT_RAISE", "raise"},
        {SEATACT_ALLIN, "SEATACT_ALLIN", "allIn"}, {SEATACT_JUSTJOINED, "SEATACT_JUSTJOINED", "inactive"}};

}

std::string tableAmount(double amount)
{
    return util::LocUtil::numberToCurrency(amount, false, false, 5, 1);
}

SeatView::SeatView(PokerTableView& table)
    : _table(table)
{
}

SeatView::~SeatView() = default;

template <class T> T* SeatView::inFlat(std::string_view name) const
{
    return _flat ? dynamic_cast<T*>(BaseView::findChildByNameR(name, *_flat)) : nullptr;
}

template <class T> T* SeatView::inSpace(std::string_view name) const
{
    return _space ? dynamic_cast<T*>(BaseView::findChildByNameR(name, *_space)) : nullptr;
}

void SeatView::postConstruct()
{
    auto make = [this](const char* style, const char* parent) {
        return Ref(dynamic_cast<display::Container*>(
            _table.instantiateStyle(style, _table.getControl<display::Container>(parent), false).get()));
    };
    _flat = make("seatView2D", "seats2D");
    _space = make("seatView3D", "seats3D");
    _betChips = inSpace<display::Container>("playerBetChips");
    _betMarker = inSpace("dummyBet");
    _chipStack = inFlat<display::Container>("playerChipStack");
    _chipsAside = _chipStack ? std::abs(_chipStack->x()) : 0;
    _cards = ::make<PocketCards>(
        _table, inSpace<Animated>("playerCards"), inFlat<Animated>("playerImageContainer"), inSpace("hitArea"));
    _cards->setState(POCKETCARDS_NONE);
    if (auto* place = inFlat<display::Container>("timerContainer"))
        _clock = ::make<TurnClock>(*place, _table.processManager());
    for (size_t i = 0; i < _peekHolders.size(); ++i)
        _peekHolders[i] = ::make<PeekHolder>(_table, inFlat("peekHolder" + std::to_string(i)));
    if (auto* picture = inFlat("playerImage"))
        ui::controls::roundOff(*picture);
    setAction(SEATACT_NONE);
    listen(inFlat("playerBalancePeek"), EventType::Touch, &SeatView::peekAtChips);
    if (const auto* makePanel = _injector->find<MakeSeatPanel>("SeatPanel"))
        _panel = (*makePanel)(_table, *this);
}

void SeatView::disposing()
{
    for (Ref<Scoped> part : {Ref<Scoped>(_panel), Ref<Scoped>(_clock), Ref<Scoped>(_cards)}) {
        if (part)
            part->dispose();
    }
    for (const auto& holder : _peekHolders) {
        if (holder)
            holder->dispose();
    }
    for (const auto& part : {_flat, _space}) {
        if (part)
            part->removeFromParent(true);
    }
}

// Positions

// Converts through the stage, because the placeholder may be on the tilted table and the object above it, or the reverse.
void SeatView::put(DisplayObject* object, const char* group) const
{
    const DisplayObject* place = _table.getPlaceholder(group + std::to_string(_numSeats), _seat);
    if (!object || !object->parent() || !place)
        return;
    const Point point = object->parent()->fromStage(place->toStage({}));
    object->setX(point.x);
    object->setY(point.y);
    object->setRotation(place->rotation());
}

// The remaining chips are beside the player, on the side without cards, and never leave the screen.
void SeatView::putChips()
{
    const std::string places = std::to_string(_numSeats);
    const DisplayObject* own = _table.getPlaceholder("seatPlaceholders" + places, _seat);
    const DisplayObject* cards = _table.getPlaceholder("holeCardPlaceholders" + places, _seat);
    if (!_chipStack || !own || !cards || !_flat->parent())
        return;
    const double side = cards->x() > own->x() ? -1 : 1;
    const double x = _flat->x() + side * _chipsAside;
    const double margin = std::max(32., _chipStack->width() / 2 + 4);
    _chipStack->setX(std::clamp(x, margin, std::max(margin, _flat->parent()->width() - margin)) - _flat->x());
}

void SeatView::positionSeatElements(int seat, int numSeats, bool onlyPicture)
{
    _seat = seat;
    _numSeats = numSeats;
    put(_flat.get(), "seatPlaceholders");
    putChips();
    if (onlyPicture)
        return;
    put(_space.get(), "seatPlaceholders");
    put(inSpace("playerBetContainer3D"), "playerBetPlaceholders");
    put(inSpace("playerCards"), "holeCardPlaceholders");
    put(inSpace("playerDealerButton"), "dealerPlaceholders");
    _cards->position = cardPositionOf(seat, numSeats, _table.centerPhysicalSeatIndex(), _isLocal);
    _cards->showAgain();
}

void SeatView::setVisible(bool isVisible)
{
    _flat->setVisible(isVisible);
    _space->setVisible(isVisible);
}

void SeatView::setLocalPlayer(bool isLocal)
{
    _isLocal = isLocal;
    setShown(inFlat("playerInfo"), !isLocal);
    _cards->position = cardPositionOf(_seat, _numSeats, _table.centerPhysicalSeatIndex(), isLocal);
    _cards->setLocal(isLocal);
}

// Name, last action and picture

void SeatView::setPlayerName(const std::string& name)
{
    _name = name;
    write(inFlat<ui::controls::LocLabel>("playerActionLabel"), name);
}

void SeatView::setHighlight(bool isHighlighted)
{
    AnimationUtil::animate(inFlat("playerImageContainer"), isHighlighted ? "highlight" : "idle");
}

void SeatView::setBalance(double balance)
{
    write(inFlat<kit::Label>("playerBalanceLabel"), tableAmount(balance));
}

void SeatView::showTitle(Color ofText, bool isName, bool isAllIn)
{
    if (auto* label = inFlat<ui::controls::LocLabel>("playerActionLabel"))
        label->setColor(ofText);
    if (auto* plate = inFlat<ui::controls::ZAZQuad>("titleBarQuad")) {
        for (int corner = 0; corner < 4; ++corner) {
            plate->setCornerColor(corner, corner < 2 ? nameTop : nameBottom);
            plate->setCornerAlpha(corner, isName ? 1 : 0);
        }
    }
    setShown(inFlat("allinTitleBar"), isAllIn);
}

void SeatView::setAction(int action)
{
    if (action == int(SEATACT_NONE)) {
        showTitle(lightTitle, true, false);
        return setPlayerName(_name);
    }
    const auto* known = std::ranges::find_if(seatActions, [&](const auto& each) { return int(each.action) == action; });
    if (known == std::end(seatActions))
        return;
    const bool isAllIn = action == int(SEATACT_ALLIN);
    showTitle(isAllIn ? darkTitle : lightTitle, false, isAllIn);
    write(inFlat<ui::controls::LocLabel>("playerActionLabel"), util::i18n::Translation::get("Poker", known->text));
    AnimationUtil::animate(inFlat("titleBar"), known->look);
    if (action == int(SEATACT_FOLD))
        _cards->setState(POCKETCARDS_FOLD);
}

void SeatView::setDealer(bool isDealer)
{
    setShown(inSpace("playerDealerButton"), isDealer);
}

void SeatView::setSeatProfilePic(Ref<display::Texture> texture)
{
    if (auto* picture = inFlat<display::Image>("playerImage"))
        picture->setTexture(std::move(texture));
}

Ref<display::Texture> SeatView::getSeatProfilePic() const
{
    const auto* picture = inFlat<display::Image>("playerImage");
    return picture ? picture->texture() : nullptr;
}

void SeatView::startTimer(double seconds)
{
    if (_clock)
        _clock->start(seconds);
}

void SeatView::hideTimer()
{
    if (_clock)
        _clock->hide();
}

// Peeking at a player's chips shows their balance for a moment.
void SeatView::peekAtChips(const display::TouchEvent& event)
{
    const auto* area = event.currentTarget();
    if (_showsBalance || !(event.touch(area, TouchPhase::Hover) || event.touch(area, TouchPhase::Ended)))
        return;
    _showsBalance = true;
    AnimationUtil::animate(inFlat("playerBalanceAnim"), "reveal", bind([this] { _showsBalance = false; }));
    _table.talk.stackPeekButtonSignal.dispatch(_seat);
}

// Bets

void SeatView::setBet(double bet)
{
    constexpr double margin = 55, ofLetter = 10, middle = 57;
    auto* label = inSpace<kit::Label>("playerBetLabel");
    auto* plate = inSpace("betInsetDisplay");
    if (label && plate) {
        label->setVisible(true);
        plate->setVisible(true);
        label->setPlainText(tableAmount(bet));
        plate->setWidth(margin + ofLetter * double(utf16Length(label->text())));
        AnimationUtil::setPivotPoint(*plate, 0.5, 0);
        plate->setX(middle);
    }
    setShown(inSpace("playerBetContainer3D"), bet > 0);
}

void SeatView::hideBetAmount()
{
    for (const char* part : {"playerBetLabel", "betInsetDisplay"})
        setShown(inSpace(part), false);
}

void SeatView::collectBets(const DisplayObject* pot, double seconds)
{
    hideBetAmount();
    if (!pot || !_betChips)
        return;
    _table.processManager().tweens.addUntracked(AnimationUtil::arcToOther(
        *_betChips, *pot, seconds, {}, {.curvePercent = 0, .curvePercentVariance = 0, .easeType = ease::quadIn}));
}

// The stacks of different chips leave one after the other.
void SeatView::takeFrom(const DisplayObject& pot)
{
    constexpr double slide = 0.6, apart = 0.04, rest = 0.5, fade = 0.3;
    hideBetAmount();
    auto* row
        = _betChips && _betChips->numChildren() > 0 ? dynamic_cast<ui::controls::LayoutGroup*>(_betChips->childAt(0)) : nullptr;
    if (!row)
        return;
    row->validate();
    const Point way = row->fromStage(pot.toStage({}));
    auto& tweens = _table.processManager().tweens;
    for (int i = 0; i < row->numChildren(); ++i) {
        DisplayObject& stack = *row->childAt(i);
        const Point place{stack.x(), stack.y()};
        stack.setX(place.x + way.x);
        stack.setY(place.y + way.y);
        tweens.addUntracked(
            Tween::to(stack, slide, {{"x", place.x}, {"y", place.y}}, {.delay = i * apart, .ease = ease::quadInOut}));
    }
    tweens.addUntracked(Tween::to(*row, fade, {{"alpha", 0.}}, {.delay = slide + rest}));
}

// Drinks, chat and emoji

void SeatView::updateDrinks(const std::vector<std::string>& icons)
{
    size_t number = 0;
    for (const char* side : {"profileDrinkLeft", "profileDrinkRight"}) {
        const bool hasDrink = number < icons.size();
        if (auto* glass = inFlat<display::Container>(side)) {
            glass->setVisible(hasDrink);
            if (auto* picture = dynamic_cast<ui::controls::ZAZImage*>(BaseView::findChildByNameR("drinkImage", *glass)))
                picture->setImageUrl(hasDrink ? icons[number] : "");
        }
        ++number;
    }
}

void SeatView::addChatBubble(Ref<DisplayObject> bubble)
{
    auto* place = inFlat<display::Container>("chatBubbleParent");
    if (!place || !bubble)
        return;
    place->removeChildren(0, -1, true);
    place->addChild(bubble);
}

void SeatView::setEmojiStatus(const std::string& icon)
{
    auto* status = inFlat<display::Container>("profileEmoji");
    if (!status)
        return;
    _table.layout().skinDisplayObject(BaseView::findChildByNameR("peekerImage", *status), emojiTexture(icon));
    AnimationUtil::animate(status, "flash");
}

void SeatView::streamAction(Ref<display::Texture> who, const std::string& icon, bool isEmoji)
{
    const auto& [first, second] = _peekHolders;
    PeekHolder* free = !first->isShowing() ? first.get() : !second->isShowing() ? second.get() : nullptr;
    if (!free) // the higher one has been there longer
        free = second->height() > first->height() ? second.get() : first.get();
    for (const auto& other : _peekHolders) {
        if (other != free && other->isShowing())
            other->shiftUp();
    }
    free->show(std::move(who), icon, isEmoji);
}

}
