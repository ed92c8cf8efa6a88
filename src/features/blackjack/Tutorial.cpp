#include "blackjack/Tutorial.h"
#include "blackjack/TableModel.h"
#include "display/Stage.h"
#include "games/ActionModel.h"
#include "kit/Label.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "server/LoginModel.h"
#include "texts/Translation.h"
#include "time/Timeline.h"
#include "view/ViewLayerManager.h"

namespace view {

namespace {

constexpr double above = 22, beside = 20; // from the target's centre to the arrow, and from the arrow's top to the text
constexpr double bobHeight = 25, bobTime = 0.8;

int half(double length)
{
    return int(std::floor(std::trunc(length) / 2));
}

}

TutorialView::TutorialView()
    : BaseView("tutorialViewLayout.json")
{
    _showActivity = false;
}

void TutorialView::show(const display::DisplayObject& target, const std::string& text, Side side)
{
    _target = const_cast<display::DisplayObject*>(&target); // a weak reference needs a mutable object
    _text = text;
    _side = side;
    if (isLoaded())
        pointAt(target);
}

void TutorialView::layoutComplete()
{
    if (_target)
        pointAt(*_target);
}

void TutorialView::pointAt(const display::DisplayObject& target)
{
    auto* arrow = getControl("tutorialArrow");
    auto* group = getControl("tooltipGroup");
    const auto* paper = getControl("tutorialArrowTooltipBackground");
    auto* label = getLabel("tutorialArrowTooltip");
    if (!arrow || !group || !paper || !label)
        return;
    stopBobbing();
    const display::Container& space = *arrow->parent(); // which the layout may scale
    const Rect place = target.bounds(&space);
    arrow->setX(place.x + half(place.width - arrow->width()));
    const double y = place.y + half(place.height - arrow->height()) - (half(arrow->height()) + above);
    arrow->setVisible(true);
    arrow->setY(y);

    // The text changes sides if there is no room for it.
    const double left = arrow->x() - group->width(), right = arrow->x() + arrow->width();
    const double edge = stage() ? space.fromStage({stage()->width(), 0}).x : left;
    const bool isLeft = _side == Left ? left >= 0 : right + group->width() > edge;
    group->setX(isLeft ? left : right);
    group->setY(y - beside);
    group->setVisible(true);
    label->setText(_text);
    label->setWidth(paper->width());
    label->validate();
    label->setY((paper->height() - label->height()) / 2);
    bob(*arrow, y);
}

void TutorialView::bob(display::DisplayObject& arrow, double restY)
{
    _restY = restY;
    _bobbing = Timeline::make({.repeat = -1});
    _bobbing->append(Tween::to(arrow, bobTime, {{"y", restY - bobHeight}}, {.ease = ease::linear}))
        .append(Tween::to(arrow, bobTime, {{"y", restY}}, {.ease = ease::expoInOut}));
    processManager().tweens.addUntracked(_bobbing);
}

void TutorialView::stopBobbing()
{
    if (!_bobbing)
        return;
    std::exchange(_bobbing, nullptr)->kill();
    if (auto* arrow = getControl("tutorialArrow", true))
        arrow->setY(_restY);
}

void TutorialView::hide()
{
    _target = nullptr;
    if (!isLoaded())
        return;
    stopBobbing();
    for (const char* id : {"tutorialArrow", "tooltipGroup"})
        setShownIfThere(id, false);
}

}

namespace model {

using dataModel::HandData;
using util::i18n::Translation;

void TutorialModel::postConstruct()
{
    listen(_login->onPlayerReplaced, [this] {
        _given.clear();
        _hasBlackjack = false;
    });
}

void TutorialModel::activateTutorial()
{
    if (_view && _view->parent())
        return;
    _view = make<view::TutorialView>();
    _layers->layerAddChild(view::Layer::HUD, _view);
}

void TutorialModel::deactivateTutorial()
{
    clearCurrentTutorialArrow();
    if (auto view = std::exchange(_view, nullptr))
        view->removeFromParent(true);
    unregisterAllTutorialControls();
}

bool TutorialModel::isNewBlackjackPlayer() const
{
    return !_player->completedBlackjackTutorial() && _actions->lastActionRound == 1
        && !_table->isInTournament(); // tournaments have no tutorial
}

// The arrow

void TutorialModel::registerTutorialControl(std::string id, display::DisplayObject& control)
{
    _controls[std::move(id)] = &control;
}

void TutorialModel::recommend(const std::string& id)
{
    if (_player->showingBlackjackTutorial && !id.empty())
        showTutorialArrowOnControl(id);
}

void TutorialModel::showTutorialArrowOnControl(const std::string& id)
{
    const auto found = _controls.find(id);
    if (found == _controls.end() || !found->second || !_view)
        return;
    _current = id;
    const bool isLeft = id == TableModel::BET_BUTTON || id == TableModel::STAND_BUTTON || id == TableModel::HIT_BUTTON;
    const display::DisplayObject& control = *found->second;
    const std::string text = createTooltip(id);
    _view->show(control, text, isLeft ? view::TutorialView::Left : view::TutorialView::Right);
    const Rect place = control.bounds(control.stage());
    onShowTutorialArrowSignal.dispatch({place.x, place.y}, place.width, place.height, text, !isLeft);
}

// If the player's time is over, the buttons have gone, and the arrow goes with them.
void TutorialModel::refreshCurrentTutorialArrow()
{
    const auto found = _controls.find(_current);
    if (found == _controls.end() || !found->second)
        return;
    if (found->second->visible())
        showTutorialArrowOnControl(std::string(_current));
    else
        clearCurrentTutorialArrow();
}

void TutorialModel::clearCurrentTutorialArrow()
{
    if (_current == TableModel::BET_BUTTON)
        _hasBlackjack = false; // its explanation has been shown
    if (std::exchange(_current, {}).empty())
        return;
    if (_view)
        _view->hide();
    onHideTutorialArrowSignal.dispatch();
}

bool TutorialModel::isCurrentTutorialArrowControl(const display::DisplayObject& control) const
{
    const auto found = _controls.find(_current);
    return found != _controls.end() && found->second == &control;
}

// Texts

std::string TutorialModel::createTooltip(const std::string& id)
{
    const bool knowsAll = id == TableModel::BET_BUTTON && _given.size() >= mostAdvice;
    if (knowsAll || !_player->showingBlackjackTutorial) {
        _player->showingBlackjackTutorial = false;
        return Translation::get("UI", "TutorialFinished");
    }
    if (!_player->completedBlackjackTutorial())
        _player->playedTutorials.push_back(ZAZSlotsPlayerModel::blackjackTutorial);
    const Advice advice = adviceFor(id);
    if (!advice.key)
        return {};
    _given.insert(advice.key);
    return Translation::get("UI", advice.key, {advice.first, advice.second});
}

TutorialModel::Advice TutorialModel::adviceForBet() const
{
    const auto* spec = _table->tableSpec();
    const bool isFirst = _actions->lastActionRound == 1 || _player->firstRoundBet == 0; // the player may have joined friends
    return {_hasBlackjack                            ? "TutorialModel_11"
            : isFirst                                ? "TutorialModel_1"
            : _actions->lastActionRound == 2         ? "TutorialModel_2"
            : spec && _player->chips >= spec->maxBet ? "TutorialModel_3"
                                                     : "TutorialModel_4"};
}

TutorialModel::Advice TutorialModel::adviceFor(const std::string& id) const
{
    if (id == TableModel::BET_BUTTON)
        return adviceForBet();
    if (id == TableModel::INSURE_BUTTON)
        return {"TutorialModel_12"};
    if (id == TableModel::QUICK_PLAY_BUTTON)
        return {"TutorialModel_5"};
    if (id == TableModel::TUTORIAL_PLAY_BUTTON)
        return {"TutorialModel_10"};
    const int32_t seat = _player->seatNumber();
    const HandData* own = _table->getHand(seat, _table->activeSeatNumber == seat ? _table->activeHandNumber : 0);
    const int32_t value = own && !own->handValues.empty() ? own->handValues[0] : 0;
    const HandData* dealer = _table->getHand(TableModel::DEALER_SEAT_NUMBER, 0);
    const char rank = dealer && dealer->cards.size() > 1 ? dealer->cards[1][0] : 'X'; // the first card is face down
    const int shown = rank >= '0' && rank <= '9' ? rank - '0' : rank == 'A' ? 11 : 10;
    if (id == TableModel::STAND_BUTTON)
        return {"TutorialModel_6", value};
    if (id == TableModel::HIT_BUTTON)
        return {"TutorialModel_7", value};
    if (id == TableModel::DOUBLE_DOWN_BUTTON)
        return {"TutorialModel_8", value, shown};
    if (id == TableModel::SPLIT_BUTTON)
        return {"TutorialModel_9", value / 2};
    return {};
}

}
