#include "bingo/HallCards.h"
#include "animations/AnimationUtil.h"
#include "kit/Label.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "sounds/SoundManager.h"
#include "ui/controls/AnimatedDisplayObjectContainer.h"
#include "ui/controls/ZAZButton.h"

namespace mediator {

using model::BingoRoomModel;
using ui::controls::ZAZButton;

// Controls

void HallCards::Square::play(const std::string& animation) const
{
    if (box->hasAnimation(animation))
        box->play(animation, false);
}

display::DisplayObject* HallCards::Square::part(const std::string& name) const
{
    return box->childByName(name);
}

display::DisplayObject* HallCards::Place::find(const char* name) const
{
    return view::BaseView::findChildByNameR(name, *group);
}

ZAZButton* HallCards::Place::button(const char* name) const
{
    return dynamic_cast<ZAZButton*>(find(name));
}

void HallCards::postConstruct()
{
    listen(_service->daubRefused, &HallCards::daubRefused);
    listen(_service->catchUpRefused, &HallCards::catchUpRefused);
    listen(_service->bingoRefused, [this](int32_t cardNumber) {
        const Card* card = _room->card(cardNumber);
        if (Place* place = card && card->isLive() ? placeOf(*card) : nullptr)
            offerClaim(*place, true);
    });
}

void HallCards::build()
{
    clear();
    auto* holder = getControl<display::Container>("cardHolder");
    const int count = _room->cards.empty() ? _room->cardsToPurchase : int(_room->cards.size());
    if (!holder || count < 1)
        return;
    const std::string style = "cardDisplay" + std::to_string(std::min(count + count % 2, 6));
    _display = view().instantiateStyle(style, holder, false);
    auto* rows = dynamic_cast<display::Container*>(_display.get());
    for (int i = 0; rows && i < count; ++i) {
        auto* row = i / 2 < rows->numChildren() ? dynamic_cast<display::Container*>(rows->childAt(i / 2)) : nullptr;
        auto* group = row ? dynamic_cast<display::Container*>(row->childByName(std::to_string(i))) : nullptr;
        if (!group || !addPlace(*group))
            break;
    }
    if (offered() && count % 2 == 0 && _places.size() == size_t(count))
        sell(_places.back());
    view().doIntro();
}

bool HallCards::addPlace(display::Container& group)
{
    const size_t card = _places.size();
    Place place{.group = &group};
    place.container = dynamic_cast<display::Container*>(place.find("cardContainer"));
    if (!place.container)
        return false;
    for (int square = 0; square < Card::squareCount; ++square) {
        auto* column
            = dynamic_cast<display::Container*>(place.container->childByName("col" + std::to_string(square / Card::rows)));
        auto* box = column
            ? dynamic_cast<ui::controls::AnimatedDisplayObjectContainer*>(column->childByName(std::to_string(square)))
            : nullptr;
        if (!box)
            return false;
        Square& made = place.squares.emplace_back(Square{.box = box});
        made.number = dynamic_cast<kit::Label*>(made.part("numberText"));
        made.daub = made.part("daub");
        made.freeDaub = made.part("freeDaub");
        made.touchQuad = made.part("touchQuad");
        if (square != Card::centre)
            view().whenTouched(made.touchQuad, bind([this, card, square] { tapped(card, square); }));
    }
    if (auto* button = place.button("bingoButton")) {
        button->setEnabled(false); // until enableClaims()
        listen(*button, display::EventType::Triggered, [this, card] { claim(int32_t(card) + 1); });
    }
    _places.push_back(std::move(place));
    return true;
}

void HallCards::sell(const Place& place)
{
    place.find("upsellBlocker")->setVisible(true);
    auto* buy = place.button("buyButton");
    if (!buy)
        return;
    listen(*buy, display::EventType::Triggered, [this] {
        const double price = view().getContextValue("upsellPrice").toNumber();
        if (canPay("BINGO_BEANS", price))
            _service->buyUpsellCard(int32_t(_room->cards.size()));
    });
}

void HallCards::clear()
{
    _places.clear();
    _offeredMarks.clear();
    if (auto* holder = getControl<display::Container>("cardHolder"))
        holder->removeChildren(0, -1, true);
    _display = nullptr;
}

HallCards::Place* HallCards::placeOf(const Card& card)
{
    const size_t index = size_t(card.cardNumber) - 1;
    return index < _places.size() ? &_places[index] : nullptr;
}

HallCards::Square* HallCards::squareOf(const Card& card, int square)
{
    Place* place = placeOf(card);
    return place && square >= 0 && square < Card::squareCount ? &place->squares[size_t(square)] : nullptr;
}

const HallCards::Card* HallCards::offered() const
{
    return _room->cards.empty() || _room->cards.back()->purchased ? nullptr : _room->cards.back().get();
}

// Numbers and marks

void HallCards::fill()
{
    markCalled(true);
    for (const auto& card : _room->cards) {
        for (int i = 0; i < Card::squareCount; ++i) {
            Square* square = squareOf(*card, i);
            if (!square)
                continue;
            if (i == Card::centre) {
                square->freeDaub->setVisible(true);
                square->freeDaub->setAlpha(1);
            } else if (square->number && size_t(i) < card->squares.size())
                square->number->setPlainText(std::to_string(card->squares[size_t(i)]));
        }
        placeSpecials(*card, false);
    }
}

void HallCards::placeSpecials(const Card& card, bool isRefresh)
{
    for (const auto& [index, kinds] : card.specialSquares) {
        const Square* square = squareOf(card, index);
        const auto* first = square && !kinds.empty() ? square->part(kinds.front()) : nullptr;
        if (!first || (first->alpha() > 0 && (kinds.size() == 1 || !isRefresh)))
            continue;
        if (kinds.size() == 1)
            square->play("place" + kinds.front());
        else if (isRefresh) {
            square->play("place" + kinds.back());
            square->play("showMulti");
        } else
            square->play("placeMulti");
    }
}

void HallCards::mark(const Card& card, int index)
{
    Square* square = squareOf(card, index);
    if (!square || square->daub->visible() || square->freeDaub->visible())
        return;
    square->play("daubReset");
    square->daub->setVisible(true);
    square->touchQuad->setTouchable(false);
}

void HallCards::markCalled(bool isNew)
{
    const Card* free = offered();
    for (const auto& card : _room->cards) {
        const std::vector<int> given = card->daubedSquares();
        for (const int32_t ball : _room->ballsCalled()) {
            const int square = card->squareOf(ball);
            if (square < 0 || (isNew && card.get() != free && std::ranges::find(given, square) == given.end()))
                continue;
            mark(*card, square);
            if (card.get() == free)
                _offeredMarks.push_back(square);
        }
    }
}

bool HallCards::isAnythingMissing()
{
    return std::ranges::any_of(_room->cards, [this](const auto& card) {
        return card->isLive() && std::ranges::any_of(_room->ballsCalled(), [&](int32_t ball) {
            const Square* square = squareOf(*card, card->squareOf(ball));
            return square && !square->daub->visible() && !square->freeDaub->visible();
        });
    });
}

double HallCards::offeredShare() const
{
    return dataModel::bingo::BingoPatterns::share(_offeredMarks);
}

// Input of the player

void HallCards::tapped(size_t index, int i)
{
    if (index >= _room->cards.size())
        return;
    Card& card = *_room->cards[index];
    Square* square = squareOf(card, i);
    if (!square || size_t(i) >= card.squares.size())
        return;
    const int32_t number = card.squares[size_t(i)];
    if (std::ranges::find(_room->ballsCalled(), number) == _room->ballsCalled().end()) {
        if (square->daub->alpha() != 1)
            square->play("daubReset");
        else
            square->daub->setVisible(!square->daub->visible());
        card.daubMap[number] = square->daub->visible() ? Card::DAUB_NO_CALL : Card::NO_DAUB_NO_CALL;
        return;
    }
    card.daubMap[number] = Card::DAUB_CALL;
    square->touchQuad->setTouchable(false);
    _service->daub(card.cardNumber, number);
    square->daub->setVisible(true);
    if (const auto* kinds = card.specialSquares.find(i); kinds && !kinds->empty()) {
        std::string sound = "UI_";
        for (const std::string& kind : *kinds)
            sound += (sound.size() > 3 ? "," : "") + kind;
        square->play("daubSpecial");
        if (!playSound(sound)) {
            for (const std::string& kind : *kinds)
                playSound("UI_" + kind);
        }
    } else {
        square->play("awardXP");
        playSound("bingoDaub" + std::to_string(_arpeggio));
    }
}

void HallCards::daubRefused(int32_t cardNumber, int32_t number)
{
    Card* card = _room->card(cardNumber);
    Square* square = card ? squareOf(*card, card->squareOf(number)) : nullptr;
    if (!square)
        return;
    card->daubMap[number] = Card::NO_DAUB_CALL;
    unmark(*square);
}

void HallCards::unmark(Square& square)
{
    square.daub->setVisible(false);
    square.daub->setAlpha(1);
    square.touchQuad->setTouchable(true);
}

void HallCards::catchUpRefused()
{
    for (const auto& card : _room->cards) {
        const std::vector<int> daubed = card->daubedSquares();
        for (const int32_t ball : _room->ballsCalled()) {
            const int index = card->squareOf(ball);
            const auto* own = card->daubMap.find(ball);
            Square* square = squareOf(*card, index);
            if (square && card->purchased && (!own || *own != Card::DAUB_CALL)
                && std::ranges::find(daubed, index) == daubed.end())
                unmark(*square);
        }
    }
}

void HallCards::daubAccepted()
{
    constexpr int highest = 6;
    constexpr double pause = 5; // seconds
    _arpeggio = std::min(_arpeggio + 1, highest);
    _arpeggioEnd = later(pause, [this] { _arpeggio = 0; });
}

void HallCards::enableClaims()
{
    for (const auto& card : _room->cards) {
        const Place* place = placeOf(*card);
        if (place && card->isLive())
            offerClaim(*place, true);
        else if (auto* button = place ? place->button("bingoButton") : nullptr)
            button->setEnabled(false);
    }
}

// After a wrong claim the button is disabled, and the server calls bingo for this card by itself.
void HallCards::offerClaim(const Place& place, bool isOpen)
{
    if (auto* button = place.button("bingoButton")) {
        button->setLabel(isOpen ? "{Bingo.bingo}" : "{Bingo.watched}");
        button->setEnabled(isOpen);
    }
}

void HallCards::claim(int32_t cardNumber)
{
    const Card* card = _room->card(cardNumber);
    if (!card || !card->isLive())
        return;
    if (const Place* place = placeOf(*card))
        offerClaim(*place, false);
    _service->bingo(cardNumber);
}

void HallCards::upsellBought()
{
    if (_places.empty())
        return;
    setShown(_places.back().find("upsellBlocker"), false);
    _offeredMarks.clear();
    offerClaim(_places.back(), true);
}

// Called balls

void HallCards::ballCalled()
{
    if (_room->cards.empty() || _room->ballsCalled().empty())
        return;
    const int32_t ball = _room->ballsCalled().back();
    const Card* free = offered();
    const bool isTutorial = spec() && spec()->tutorial;
    for (const auto& card : _room->cards) {
        const int index = card->squareOf(ball);
        Square* square = squareOf(*card, index);
        if (const auto* daub = card->daubMap.find(ball)) {
            if (*daub == Card::DAUB_NO_CALL && square) {
                card->daubMap[ball] = Card::DAUB_CALL;
                square->touchQuad->setTouchable(false);
                _service->daub(card->cardNumber, ball);
            } else if (*daub == Card::NO_DAUB_NO_CALL)
                card->daubMap[ball] = Card::NO_DAUB_CALL;
        }
        if (!square)
            continue;
        if (card.get() == free) {
            mark(*card, index);
            _offeredMarks.push_back(index);
            card->daubMap[ball] = Card::DAUB_CALL;
        } else if (const auto given = card->daubedSquares(); std::ranges::find(given, index) != given.end())
            mark(*card, index); // it was called while the card was bought: a tap would bring nothing
        else if (isTutorial && (!square->daub->visible() || square->daub->alpha() < 1))
            square->play("daubAlert");
    }
}

// Changes by the server

void HallCards::refresh()
{
    for (const auto& card : _room->cards) {
        for (const int index : card->daubedSquares()) {
            Square* square = squareOf(*card, index);
            if (!square || index == Card::centre)
                continue;
            if (!square->daub->visible()) {
                if (!square->freeDaub->visible() && !_room->explosionReady)
                    square->play("daubAnim");
                square->freeDaub->setVisible(true);
                square->freeDaub->setAlpha(1);
                if (square->number)
                    square->number->setVisible(false);
                for (const char* kind : {"CHIPS", "XP", "HONEYPOT", "COLLECTION", "INSTANTBINGO", "more"}) {
                    if (auto* special = square->part(kind)) // the daub replaces the number and its bonus
                        special->setAlpha(0);
                }
            }
            square->touchQuad->setTouchable(false);
            if (size_t(index) < card->squares.size())
                card->daubMap[card->squares[size_t(index)]] = Card::DAUB_CALL;
        }
        if (_room->explosionReady && squareOf(*card, card->explosionCenter)) {
            auto* box = squareOf(*card, card->explosionCenter)->box;
            for (display::DisplayObject* each :
                {static_cast<display::DisplayObject*>(box->parent()), static_cast<display::DisplayObject*>(box)})
                each->parent()->setChildIndex(*each, each->parent()->numChildren() - 1);
            squareOf(*card, card->explosionCenter)->play("explode");
            card->explosionCenter = -1;
        }
        placeSpecials(*card, true);
    }
    _room->explosionReady = false;
}

void HallCards::showOverlays()
{
    for (const auto& card : _room->cards) {
        const Place* place = placeOf(*card);
        const char* overlay = card->bingoed ? "bingoedOverlay" : card->disqualified ? "dqOverlay" : nullptr;
        auto* shown = place && overlay ? place->find(overlay) : nullptr;
        if (!shown || shown->visible())
            continue;
        shown->setVisible(true);
        if (auto* button = place->button("bingoButton")) { // nothing is left to claim, or to watch
            button->setLabel("{Bingo.bingo}");
            button->setEnabled(false);
        }
        if (card->bingoed) {
            animations::AnimationUtil::animate(shown, "ring");
            playSound("wonBingo");
        }
    }
}

}
