#include "bingo/HallBoard.h"
#include "animations/AnimationUtil.h"
#include "base/Random.h"
#include "kit/Label.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "sounds/SoundManager.h"
#include "texts/LocUtil.h"
#include "texts/Translation.h"
#include "ui/controls/ProfilePic.h"
#include "ui/controls/ZAZImage.h"

namespace mediator {

using animations::AnimationUtil;
using util::i18n::Translation;

namespace {

constexpr struct {
    int last; // highest number of the column
    const char *letter, *texture;
} columns[] = {{15, "B", "Bingo/BlueBall"}, {30, "I", "Bingo/GreenBall"}, {45, "N", "Bingo/OrangeBall"},
    {60, "G", "Bingo/RedBall"}, {INT32_MAX, "O", "Bingo/PurpleBall"}};

const auto& columnOf(int32_t ball)
{
    return *std::ranges::find_if(columns, [ball](const auto& column) { return ball <= column.last; });
}

}

bool HallPart::playSound(std::string_view id) const
{
    const auto& sounds = _view.localSoundManager();
    const bool isThere = sounds && sounds->lists().soundList.has(id);
    if (isThere)
        sounds->playSoundFromList(id);
    return isThere;
}

bool HallPart::canPay(const std::string& currency, double price) const
{
    if (_player->canPay(currency, price))
        return true;
    _insufficientFunds->dispatch(currency);
    return false;
}

void HallBoard::showBalls(bool isCalled)
{
    const auto& balls = _room->ballsCalled();
    for (int i = 0; i < getControlGroupLength("calledBallsDisplay") && size_t(i) < balls.size(); ++i) {
        const int32_t ball = balls[balls.size() - 1 - size_t(i)];
        const auto& column = columnOf(ball);
        getControlFromGroup("calledBallsDisplay", i)->setVisible(true);
        write(getLabelFromGroup("calledBallText", i), std::to_string(ball));
        write(getLabelFromGroup("calledBallLetter", i), column.letter);
        layout().skinDisplayObject(getControlFromGroup("calledBallColor", i), column.texture + std::string(i ? "_Small" : ""));
        if (i == 0 && isCalled) {
            AnimationUtil::animate(getControlFromGroup("calledBallsDisplay", 0), "call");
            // After a while in the background many balls come at once. Only the last one is called out.
            constexpr double untilCalled = 0.1; // seconds
            _call = later(untilCalled, [this, ball, letter = column.letter] {
                playSound(letter + ("_" + std::to_string(ball)) + "_" + std::to_string(random().whole(1, 4)));
            });
        }
    }
    for (const int32_t ball : balls) {
        auto* place = dynamic_cast<display::Container*>(getControlFromGroup("calledNumbers", ball - 1, true));
        if (auto* called = place ? view::BaseView::findChildByNameR("calledNumbersDisplay", *place) : nullptr)
            called->setVisible(true);
    }
}

// Bingos

void HallBoard::showBingosLeft()
{
    if (!spec())
        return;
    const int32_t left = spec()->bingoLimit(_room->totalCardCount) - int32_t(_room->bingosCalled().size());
    view().setContextText("bingosLeft", Translation::get("Bingo", "bingos_left", {std::max(left, 0)}));
}

void HallBoard::showPurchase()
{
    showBingosLeft();
    view().setContextText("playerCards", Translation::get("Bingo", "player_cards", {_room->totalPlayers, _room->totalCardCount}));
    setShown("bingosLeft", true);
    setShown("playerCards", true);
}

// The first bingos fill the slots in order. When all are taken, the last two slots show the newest two bingos.
void HallBoard::showBingo()
{
    const size_t count = _room->bingosCalled().size();
    const int slots = getControlGroupLength("bingoContainer");
    if (count == 0 || slots == 0)
        return;
    if (int(count) <= slots)
        place(count, int(count));
    else {
        place(count - 1, slots - 1);
        place(count, slots);
    }
    showBingosLeft();
    view().playAnimation("bingoCalled");
}

void HallBoard::place(size_t bingo, int slot)
{
    constexpr size_t ribbons = 3;
    auto* container = getControlFromGroup("bingoContainer", slot - 1, true);
    if (!container)
        return;
    AnimationUtil::animate(container, "outro");
    if (const auto* player = _room->getPlayerByID(_room->bingosCalled()[bingo - 1]->playerId)) {
        if (auto* picture = getFromGroup<ui::controls::ProfilePicBase>("bingoProfilePic", slot - 1))
            picture->setPlayerId(player);
        else if (auto* image = getImageFromGroup("bingoProfilePic", slot - 1, true)) // a picture without frame and name
            image->setImageUrl(player->imageUrl);
        write(getLabelFromGroup("profileName", slot - 1), player->firstName());
    }
    if (bingo <= ribbons)
        layout().skinDisplayObject(
            getControlFromGroup("bingoPlaceRibbon", int(bingo) - 1, true), "Common/TourneyRibbon" + std::to_string(bingo));
    else
        write(getLabelFromGroup("placeNum", slot - 1), util::LocUtil::numberToOrdinal(int32_t(bingo)));
    AnimationUtil::animate(container, "intro");
}

void HallBoard::clearBingos()
{
    for (int i = 0; i < getControlGroupLength("bingoContainer"); ++i)
        AnimationUtil::animate(getControlFromGroup("bingoContainer", i), "outro");
}

void HallBoard::reset()
{
    for (int i = 0; i < getControlGroupLength("calledBallsDisplay"); ++i)
        getControlFromGroup("calledBallsDisplay", i)->setVisible(false);
    for (int i = 0; i < getControlGroupLength("calledNumbers"); ++i) {
        auto* place = dynamic_cast<display::Container*>(getControlFromGroup("calledNumbers", i));
        if (auto* called = place ? view::BaseView::findChildByNameR("calledNumbersDisplay", *place) : nullptr)
            called->setVisible(false);
    }
}

}
