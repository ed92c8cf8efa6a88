#include "poker/table/PocketCards.h"
#include "animations/AnimationUtil.h"
#include "display/Image.h"
#include "display/Touch.h"
#include "poker/table/PokerTableView.h"
#include "ui/controls/AnimatedDisplayObjectContainer.h"

namespace view {

using animations::AnimationUtil;
using display::TouchPhase;
using namespace constants::poker::PokerEnums;

namespace {

constexpr int peekable = POCKETCARDS_INSTANT_DEALT_NOPEEK | POCKETCARDS_DEAL | POCKETCARDS_PEEKED | POCKETCARDS_FOLD;

}

std::string cardPositionOf(int seat, int numSeats, int centerSeat, bool isLocal)
{
    static constexpr const char *six[] = {"top", "bottomLeft", "top", "top", "topReverse", "bottomRight"},
                                *nine[]
        = {"top", "bottomLeft", "topLeft", "top", "top", "topReverse", "topReverse", "topRight", "bottomRight"};
    if (isLocal)
        return "local";
    int place = seat - centerSeat;
    if (place < 0)
        place += numSeats;
    const std::span<const char* const> names = numSeats <= 6 ? std::span<const char* const>(six) : nine;
    return place >= 0 && size_t(place) < names.size() ? names[size_t(place)] : "top";
}

PocketCards::PocketCards(PokerTableView& table, Container* cards, Container* picture, display::DisplayObject* hitArea)
    : _table(table)
    , _container(cards)
    , _picture(picture)
    , _hitArea(hitArea)
{
    for (int i = 0; cards && i < cards->numChildren(); ++i) {
        if (auto* card = dynamic_cast<Container*>(cards->childAt(i)))
            _cards.push_back(card);
    }
    for (size_t i = 0; i < _cards.size(); ++i)
        setCard(int(i), table.cardTexture("xx"), table.cardTexture("xx"));
}

// Movements

// Prefers the animation for this position over the one for all positions.
void PocketCards::play(const std::string& movement, const std::string& ending, const Callback<>& done)
{
    const std::string ofPlace = movement + "_" + position + ending;
    AnimationUtil::animate(_container.get(), _container && _container->hasAnimation(ofPlace) ? ofPlace : movement + ending, done);
}

void PocketCards::playEach(const std::string& movement)
{
    const std::string ofPlace = movement + "_" + position;
    for (const auto& card : _cards) {
        if (card)
            AnimationUtil::animate(card.get(), card->hasAnimation(ofPlace) ? ofPlace : movement);
    }
}

void PocketCards::playPicture(const char* movement)
{
    AnimationUtil::animate(_picture.get(), movement);
}

void PocketCards::tellStrength(bool isShown) const
{
    if (_isLocal)
        _table.talk.showHandStrengthSignal.dispatch(isShown);
}

void PocketCards::setState(int asked)
{
    const bool hasCards = _state > POCKETCARDS_NONE && _state != POCKETCARDS_CLEANUP; // not for a fold before they are dealt
    if (!_container || (asked == _state && asked != POCKETCARDS_PEEK) || (asked == POCKETCARDS_FOLD && !hasCards))
        return;
    const int before = std::exchange(_state, asked);
    const bool wasVisible = _container->visible();
    _container->setVisible(asked != POCKETCARDS_NONE);
    _isDealing = asked == POCKETCARDS_DEAL;
    switch (asked) {
    case POCKETCARDS_NONE:
    case POCKETCARDS_INSTANT_DEALT_NOPEEK:
    case POCKETCARDS_INSTANT_DEALT_PEEKED:
        playEach("resetCard");
        play("inHand");
        playPicture("inHand");
        break;
    case POCKETCARDS_INSTANT_REVEALED:
        play("inHand");
        playEach("instant_reveal");
        tellStrength(true);
        break;
    case POCKETCARDS_INSTANT_FOLD:
        playEach("fold");
        playPicture("fold");
        break;
    case POCKETCARDS_DEAL:
        _staysOpen = _staysDown = false;
        _shown.clear();
        playEach("resetCard");
        play("deal", {}, bind([this] { _isDealing = false; }));
        playPicture("inHand");
        _state = POCKETCARDS_INSTANT_DEALT_NOPEEK;
        break;
    case POCKETCARDS_PEEK:
        if (before == POCKETCARDS_INSTANT_DEALT_NOPEEK)
            play("hasPeeked");
        if (!_isLocal) {
            play("pulse");
            _state = POCKETCARDS_INSTANT_DEALT_PEEKED;
        } else if (before & peekable) {
            play("peek");
            tellStrength(true);
            _table.talk.pocketCardsPeekSignal.dispatch();
        }
        break;
    case POCKETCARDS_PEEKED:
        if (before == POCKETCARDS_PEEK) {
            play("unpeek");
            tellStrength(false);
        }
        break;
    case POCKETCARDS_REVEAL_BOTH:
    case POCKETCARDS_REVEAL_LEFT:
    case POCKETCARDS_REVEAL_RIGHT:
    case POCKETCARDS_REVEAL_NONE:
        _state = POCKETCARDS_INSTANT_REVEALED;
        tellStrength(false);
        play("reveal",
            asked == POCKETCARDS_REVEAL_LEFT        ? "_left"
                : asked == POCKETCARDS_REVEAL_RIGHT ? "_right"
                : asked == POCKETCARDS_REVEAL_NONE  ? "_none"
                                                    : "",
            bind(&PocketCards::revealed));
        break;
    case POCKETCARDS_FOLD:
        playEach("fold");
        playPicture("fold");
        tellStrength(false);
        if (before == POCKETCARDS_PEEK)
            _state = POCKETCARDS_FOLD_PEEKED;
        break;
    case POCKETCARDS_CLEANUP:
        if (!wasVisible) {
            _container->setVisible(false);
            _state = POCKETCARDS_NONE;
            break;
        }
        tellStrength(false);
        play("cleanUp", {}, bind(&PocketCards::cleanedUp));
        break;
    default:
        break;
    }
}

void PocketCards::showAgain()
{
    const int now = std::exchange(_state, POCKETCARDS_NONE);
    if (now == POCKETCARDS_CLEANUP)
        cleanedUp();
    else if (now != -1)
        setState(now);
}

void PocketCards::revealed()
{
    _table.talk.showMuckSignal.dispatch();
}

void PocketCards::cleanedUp()
{
    if (_container)
        _container->setVisible(false);
    playPicture("inHand"); // players who folded take part again
    _state = POCKETCARDS_NONE;
}

// Faces

void PocketCards::setCard(int number, const std::string& frontTexture, const std::string& backTexture)
{
    if (number < 0 || size_t(number) >= _cards.size() || !_cards[size_t(number)] || frontTexture.empty() || backTexture.empty())
        return;
    Container& card = *_cards[size_t(number)];
    _table.layout().skinDisplayObject(card.getChildByNameR("front"), frontTexture);
    _table.layout().skinDisplayObject(card.getChildByNameR("back"), backTexture);
    if (auto* front = face(size_t(number)))
        front->setColor(cardAsItIs);
}

display::Image* PocketCards::face(size_t number) const
{
    return number < _cards.size() && _cards[number] ? dynamic_cast<display::Image*>(_cards[number]->getChildByNameR("front"))
                                                    : nullptr;
}

void PocketCards::reveal(const Cards& cards, int showCardsType)
{
    if (!cards.empty()) {
        _shown = cards;
        for (size_t i = 0; i < cards.size(); ++i)
            setCard(int(i), _table.cardTexture(cards[i]), _table.cardTexture("xx"));
    }
    setState(showCardsType);
}

void PocketCards::highlight(const Cards& winning)
{
    if (_shown.size() > 2)
        return;
    for (size_t i = 0; i < _shown.size(); ++i) {
        if (auto* front = face(i))
            front->setColor(std::ranges::find(winning, _shown[i]) == winning.end() ? cardThatLoses : cardAsItIs);
    }
}

// Only the player's own cards can be peeked at, even after a fold.

void PocketCards::setLocal(bool isLocal)
{
    _isLocal = isLocal;
    if (!_hitArea)
        return;
    ignore(*_hitArea, display::EventType::Touch);
    _hitArea->setTouchable(isLocal);
    if (isLocal)
        listen(*_hitArea, display::EventType::Touch, &PocketCards::touched);
}

void PocketCards::touched(const display::TouchEvent& event)
{
    // A pointer that rests where the cards will lie doesn't turn them over in flight.
    if (!(_state & (peekable | POCKETCARDS_PEEK)) || _state < 0 || _isDealing)
        return;
    const auto* area = _hitArea.get();
    if (event.touch(area, TouchPhase::Ended) || event.touch(area, TouchPhase::Hover)) {
        const bool isTap = event.touch(area, TouchPhase::Ended), isOpen = _state == POCKETCARDS_PEEK;
        if (!isOpen && (isTap || !_staysDown))
            look();
        else if (isTap && _staysOpen)
            stopLooking();
        if (isTap) {
            _staysDown = isOpen && _staysOpen;
            _staysOpen = !_staysDown;
        }
    } else if (!event.touch(area, TouchPhase::Began)) {
        _staysDown = false;
        if (!_staysOpen)
            stopLooking();
    }
}

void PocketCards::look()
{
    setState(POCKETCARDS_PEEK);
    _table.talk.pocketCardsPeekSignal.dispatch();
}

void PocketCards::stopLooking()
{
    if (_state == POCKETCARDS_PEEK)
        setState(POCKETCARDS_PEEKED);
    else if (_state == POCKETCARDS_FOLD)
        _state = POCKETCARDS_FOLD_PEEKED;
}

}
