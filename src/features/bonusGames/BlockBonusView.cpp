#include "bonusGames/BlockBonusView.h"
#include "core/ObjectWriter.h"
#include "display/Image.h"
#include "display/Touch.h"
#include "doors/Accounts.h"
#include "doors/Slots.h"
#include "player/PlayerModel.h"
#include "time/Tween.h"
#include "ui/controls/OdometerLabel.h"
#include "ui/controls/ZAZButton.h"

namespace mediator {

using dataModel::bonus::BlockOutcome;

namespace {

constexpr int rowsAboveBoard = 4; // the current piece waits there
constexpr double fallSpeed = 8; // cells a second
constexpr double rowTime = 1.5; // seconds for the removal of each full row
constexpr double tileShare = 0.94; // size of a tile within its cell
constexpr double tapSize = 0.4, flickSize = 1.5; // in cells: shorter movements are taps, longer ones downwards drop the piece

constexpr const char* tilePictures[] = {"BonusGame/Box", "BonusGame/Pipe", "BonusGame/Jay", "BonusGame/Ell", "BonusGame/Tee"};

}

const BlockOutcome& BlockBonusMediator::rules() const
{
    return static_cast<const BlockOutcome&>(game().outcome());
}

void BlockBonusMediator::layoutComplete()
{
    _playfield = getControl<display::Container>("playfield");
    _currentArea = getControl<display::Container>("currentArea");
    _cell = std::floor(_playfield->height() / BlockOutcome::boardSize);
    _rows.resize(size_t(BlockOutcome::boardSize));
    setContextText("piececount", "0/" + std::to_string(rules().boardConfig->numMoves));
    setContextValue("totalScore", 0);
    addButtonListeners("leftArrowButton", [this] { moveTo(_column - 1); });
    addButtonListeners("rightArrowButton", [this] { moveTo(_column + 1); });
    addButtonListeners("dropButton", &BlockBonusMediator::drop);
    listen(view(), display::EventType::Touch, &BlockBonusMediator::onTouch);
    SlotsTemplateBonusGameMediator::layoutComplete();
}

void BlockBonusMediator::onIntroEnd()
{
    game().playSound("bonusUIStart");
    _isActive = true;
    showPiece();
}

// Input

void BlockBonusMediator::onKeyUp(const display::KeyEvent& key)
{
    using device::Key;
    if (_player->enteringChatText)
        return;
    if (key.code == Key::Left)
        moveTo(_column - 1);
    else if (key.code == Key::Right)
        moveTo(_column + 1);
    else if (key.code == Key::Space || key.code == Key::Down)
        drop();
}

void BlockBonusMediator::onTouch(const display::TouchEvent& event)
{
    using display::TouchPhase;
    const display::Touch* touch = event.touch(&view());
    if (!touch || touch->phase() == TouchPhase::Hover || !_isActive || _isDropping)
        return;
    for (const char* button : {"leftArrowButton", "rightArrowButton", "dropButton"}) {
        if (touch->target() && touch->target()->isInside(*getControl(button)))
            return;
    }
    const Point at = touch->position(_playfield);
    if (touch->phase() == TouchPhase::Began || !_grip)
        _grip = {.start = at, .column = _column, .hasMoved = touch->phase() != TouchPhase::Began};
    const Point way = at - _grip->start;
    _grip->hasMoved |= std::max(std::abs(way.x), std::abs(way.y)) > tapSize * _cell;
    if (touch->isOver()) {
        const bool isOnBoard = at.x >= 0 && at.x < BlockOutcome::boardSize * _cell;
        if (touch->phase() == TouchPhase::Ended && !_grip->hasMoved && isOnBoard)
            moveTo(int(std::round(at.x / _cell - piece().width() / 2.)));
        _grip.reset();
        return;
    }
    const int before = _column;
    moveTo(_grip->column + int(std::round(way.x / _cell)));
    if (_column != before)
        _grip->start.y = at.y; // a sideways drag that sinks a little must not drop the piece
    else if (way.y > flickSize * _cell)
        drop();
}

// The piece

void BlockBonusMediator::arrangePiece(display::Container& shown, const Piece& piece, double cell, Point offset) const
{
    Rect grid;
    const Ref<display::Texture> texture = view().layoutBundle()->texture(tilePictures[piece.color()], grid);
    const auto tiles = piece.tileset();
    auto tile = tiles.begin();
    for (int i = 0; i < shown.numChildren() && tile != tiles.end(); ++i) {
        auto* image = dynamic_cast<display::Image*>(shown.childAt(i));
        if (!image)
            continue;
        image->setTexture(texture);
        image->setWidth(cell * tileShare);
        image->setHeight(cell * tileShare);
        image->setX((tile->dx + offset.x + (1 - tileShare) / 2) * cell);
        image->setY((piece.height() - 1 - tile->dy + offset.y + (1 - tileShare) / 2) * cell);
        ++tile;
    }
}

Ref<display::Container> BlockBonusMediator::addPiece(const Piece& piece, display::Container& parent, double cell)
{
    auto* shown = dynamic_cast<display::Container*>(view().instantiateStyle("BonusGame/Piece", &parent, false, false).get());
    if (shown)
        arrangePiece(*shown, piece, cell);
    return shown;
}

void BlockBonusMediator::showPiece()
{
    showNextPiece();
    _landing = addPiece(piece(), *_playfield, _cell);
    _landing->setAlpha(0.3);
    _piece = addPiece(piece(), *_currentArea, _cell);
    _piece->setY((rowsAboveBoard - piece().height()) * _cell);
    Tween::from(*_piece, 0.15, {{"alpha", 0}});
    setContextText("piececount", std::to_string(_pieceIndex + 1) + "/" + std::to_string(rules().boardConfig->numMoves));
    _column = (BlockOutcome::boardSize - piece().width()) / 2;
    _isDropping = false;
    _grip.reset();
    showLanding();
}

void BlockBonusMediator::showNextPiece()
{
    const auto& pieces = rules().params->pieces;
    const bool hasNext = _pieceIndex + 1 < pieces.size();
    auto* box = getControl<display::Container>("nextPiece", true);
    for (display::DisplayObject* control : {static_cast<display::DisplayObject*>(box), getControl("nextPieceLabel", true)})
        setShown(control, hasNext);
    if (!hasNext || !box)
        return;
    const Piece& next = *pieces[_pieceIndex + 1];
    constexpr int boxSize = 4; // cells each way
    arrangePiece(*box, next, box->height() / boxSize, {(boxSize - next.width()) / 2., (boxSize - next.height()) / 2.});
}

void BlockBonusMediator::moveTo(int column)
{
    if (!_isActive || _isDropping)
        return;
    column = std::clamp(column, 0, BlockOutcome::boardSize - piece().width());
    if (column == _column)
        return;
    _column = column;
    game().playSound("bonusSpecial2");
    showLanding();
}

void BlockBonusMediator::showLanding()
{
    _piece->setX(_column * _cell);
    _landing->setX(_column * _cell);
    _landing->setY((_board.fallDepth(piece(), _column) - piece().height()) * _cell);
    _landing->setVisible(!_board.isFailure(piece(), _column));
    getControl<kit::Control>("leftArrowButton")->setEnabled(_column > 0);
    getControl<kit::Control>("rightArrowButton")->setEnabled(_column + piece().width() < BlockOutcome::boardSize);
}

void BlockBonusMediator::drop()
{
    if (!_isActive || _isDropping)
        return;
    game().playSound("bonusSpecial2");
    _isDropping = true;
    _isActive = _pieceIndex + 1 < rules().params->pieces.size();
    const int depth = _board.fallDepth(piece(), _column);
    localProcessManager().tweens.add("DropAnim",
        Tween::to(*_piece, depth / fallSpeed, {{"y", (depth - piece().height() + rowsAboveBoard) * _cell}},
            {.ease = ease::linear, .onComplete = bind([this, depth] { land(depth); })}));
}

void BlockBonusMediator::land(int depth)
{
    game().playSound("bonusSpecial1");
    std::exchange(_landing, nullptr)->removeFromParent(true);
    if (_board.isFailure(piece(), _column)) {
        _isActive = false;
        game().playSound("bonusPick3");
        return end();
    }
    _moves->columnChoices.push_back(_column);
    _board.dropBy(piece(), _column, depth);
    for (const auto& tile : piece().tileset()) {
        const int row = depth - tile.dy - 1;
        const Ref<display::DisplayObject> shown
            = view().instantiateStyle(tilePictures[piece().color()], _playfield, false, false);
        shown->setWidth(_cell * tileShare);
        shown->setHeight(_cell * tileShare);
        shown->setX((_column + tile.dx + (1 - tileShare) / 2) * _cell);
        shown->setY((row + (1 - tileShare) / 2) * _cell);
        _rows[size_t(row)].push_back(shown);
        Tween::from(*shown, 0.3, {{"y", shown->y() + _cell * 0.14}}, {.ease = ease::quadOut});
    }
    std::exchange(_piece, nullptr)->removeFromParent(true);

    const std::vector<int> rows = _board.findFullRows();
    ++_tally->bonusDroppedPiece;
    _tally->countLines(rows.size());
    if (int(_pieceIndex) == rules().boardConfig->numMoves - 1)
        ++_tally->bonusAllPieces;
    tellScore({(_column + piece().width() / 2.) * _cell, (depth - piece().height()) * _cell});
    if (rows.empty())
        return nextPiece();
    clearRows(rows);
}

void BlockBonusMediator::tellScore(Point from)
{
    const double before = std::exchange(_totalScore, rules().scoring->points(*_tally) * game().bet());
    setContextValue("totalScore", _totalScore);
    if (auto* counter = getControl<ui::controls::OdometerLabel>("bedScore", true))
        counter->setTargetValue(_totalScore);
    game().showAmount(_totalScore - before, *_playfield, from);
}

void BlockBonusMediator::clearRows(std::vector<int> rows)
{
    if (_explosion)
        std::exchange(_explosion, nullptr)->removeFromParent(true);
    if (rows.empty())
        return nextPiece();
    const int row = rows.front();
    rows.erase(rows.begin());
    game().playSound("bonusPick1");
    _board.dropRow(row);
    double delay = 0;
    for (const auto& tile : _rows[size_t(row)]) { // the tiles fly off one after the other
        tile->parent()->addChild(tile);
        Tween::to(*tile, 0.5, {{"y", tile->y() - 1.5 * _cell}, {"alpha", 0}, {"rotation", random().uniform() - 0.5}},
            {.delay = delay += 0.03, .onComplete = bind([tile] { tile->removeFromParent(true); })});
    }
    _rows.erase(_rows.begin() + row);
    _rows.emplace(_rows.begin());
    for (int above = 0; above <= row; ++above) {
        for (const auto& tile : _rows[size_t(above)])
            Tween::to(*tile, 0.4, {{"y", (above + (1 - tileShare) / 2) * _cell}}, {.delay = 0.4, .ease = ease::bounceOut});
    }
    _explosion = view().instantiateStyle("Explosion", _currentArea, false, false);
    _explosion->setY((row + rowsAboveBoard) * _cell);
    later(rowTime, [this, rows] { clearRows(rows); });
}

void BlockBonusMediator::nextPiece()
{
    if (_pieceIndex + 1 < rules().params->pieces.size()) {
        ++_pieceIndex;
        return showPiece();
    }
    game().playSound("bonusPick2");
    end();
}

void BlockBonusMediator::end()
{
    listenOnce(_service->skillGameSignal, [this](const Value& answer) {
        double score = _totalScore;
        if (answer.has("awardAmount"))
            score = std::trunc(answer["awardAmount"].toNumber());
        else if (answer["status"].text() != "OK") { // refused: nothing is paid
            score = 0;
            _players->updatePlayerDataWhenReady();
        }
        game().finish(Value::map(
            {{"score", score}, {"signedData", answer["ogRewardSignedData"].isNone() ? "" : answer["ogRewardSignedData"]}}));
    });
    Value played = util::toObject(_moves);
    played.set("totalScore", _totalScore);
    played.set("specId", game().spec().id);
    _service->skillGameRequest(played);
}

}
