#include "underTheLighthouse/DungeonReels.h"
#include "display/Image.h"
#include "display/Painter.h"
#include "machines/SlotsBetResponse.h"
#include "reflect/Describe.h"
#include "view/BaseView.h"
#include <numbers>

namespace util {

using dataModel::spec::DungeonItem;
using dataModel::spec::DungeonMap;
using dataModel::spec::DungeonMapTile;
using display::Container;
using display::Image;

namespace {

constexpr double quarter = std::numbers::pi / 2;

const dataModel::spec::Symbol& room() // DropReel needs a Symbol for each cell: all rooms share this one
{
    static const auto symbol = [] {
        auto room = make<dataModel::spec::Symbol>();
        room->name = "Room";
        return room;
    }();
    return *symbol;
}

Ref<Image> picture(Ref<display::Texture> texture, const std::string& name)
{
    auto image = make<Image>(std::move(texture));
    image->setName(name);
    image->setPivotX(image->width() / 2);
    image->setPivotY(image->height() / 2);
    return image;
}

}

// A room

DungeonSymbol::DungeonSymbol(const DungeonMap& map, int tileColumn, int tileRow, const DungeonReels& reels)
    : _reels(reels)
    , _column(tileColumn * map.tile(tileColumn, tileRow).size())
    , _row(tileRow * map.tile(tileColumn, tileRow).size())
    , _endColumn(_column + map.tile(tileColumn, tileRow).size())
    , _endRow(_row + map.tile(tileColumn, tileRow).size())
{
    spec = &room();
    setName(spec->name);
    setPivotX(reels.symbolWidth / 2.);
    setPivotY(reels.symbolHeight / 2.);
    makeWalls(map);
    makeFloors(map);
    drawShadows(map);
    drawItems(map.tile(tileColumn, tileRow).items);
    for (Container* layer : {_walls.get(), _floors.get(), _items.get()})
        layer->flatten();
}

void DungeonSymbol::disposing()
{
    for (auto* layer : {&_floors, &_items}) {
        if (const Ref<Container> gone = std::exchange(*layer, nullptr))
            gone->removeFromParent(true);
    }
    DropSymbol::disposing();
}

void DungeonSymbol::follow(Container* layer) const
{
    if (!layer)
        return;
    layer->setX(x());
    layer->setY(y());
    layer->setRotation(rotation());
}

void DungeonSymbol::setX(double x)
{
    DropSymbol::setX(x);
    follow(_floors.get());
    follow(_items.get());
}

void DungeonSymbol::setY(double y)
{
    DropSymbol::setY(y);
    follow(_floors.get());
    follow(_items.get());
}

Ref<Container> DungeonSymbol::makeLayer(const char* name) const
{
    auto layer = make<Container>();
    layer->setName(name);
    layer->setPivotX(pivotX());
    layer->setPivotY(pivotY());
    return layer;
}

void DungeonSymbol::addSquare(Container& layer, const char* name, int column, int row, const char* texture, const Look& look)
{
    auto square = picture(_reels.layout().getTexture(texture), name);
    square->setWidth(_reels.squareWidth);
    square->setHeight(_reels.squareHeight);
    square->setScaleX(square->scaleX() * look.scale);
    square->setScaleY(square->scaleY() * look.scale);
    square->setX((column - _column + 0.5) * _reels.squareWidth);
    square->setY((row - _row + 0.5) * _reels.squareHeight);
    square->setRotation(look.turn);
    square->setAlpha(look.alpha);
    layer.addChild(square);
}

void DungeonSymbol::makeWalls(const DungeonMap& map)
{
    _walls = make<Container>();
    _walls->setName("walls");
    for (int row = _row; row < _endRow; ++row) {
        for (int column = _column; column < _endColumn; ++column) {
            if (map.getSquare(column, row) == DungeonMapTile::WALL)
                addSquare(*_walls, "wall", column, row, "Dungeon/wall", {});
        }
    }
    addChild(_walls);
}

void DungeonSymbol::makeFloors(const DungeonMap& map)
{
    constexpr double overlap = 1.5;
    _floors = makeLayer("floors");
    for (int row = _row; row < _endRow; ++row) {
        for (int column = _column; column < _endColumn; ++column) {
            if (map.getSquare(column, row) == DungeonMapTile::FLOOR)
                addSquare(*_floors, "floor", column, row, "Dungeon/floor_soft_2", {.scale = overlap});
        }
    }
}

// Draws the soft edges of the floors, which reach over the walls.
void DungeonSymbol::drawShadows(const DungeonMap& map)
{
    for (int row = _row; row < _endRow; ++row) {
        for (int column = _column; column < _endColumn; ++column) {
            if (map.getSquare(column, row) != DungeonMapTile::WALL)
                continue;
            auto isFloor = [&](int x, int y) { return map.getSquare(column + x, row + y) == DungeonMapTile::FLOOR; };
            auto add = [&](const char* texture, double turn) {
                addSquare(*_floors, "shadow", column, row, texture, {.turn = turn, .alpha = _reels.shadowAlpha});
            };
            const bool above = isFloor(0, -1), below = isFloor(0, 1), left = isFloor(-1, 0), right = isFloor(1, 0);
            for (const auto& [isOpen, turns] :
                {std::pair(above, 1), std::pair(below, 3), std::pair(left, 0), std::pair(right, 2)}) {
                if (isOpen)
                    add("Dungeon/shadow_edge_soft", turns * quarter);
            }
            for (const auto& [isOpen, turns] :
                {std::pair(!above && !left && isFloor(-1, -1), 0), std::pair(!above && !right && isFloor(1, -1), 1),
                    std::pair(!below && !left && isFloor(-1, 1), 3), std::pair(!below && !right && isFloor(1, 1), 2)}) {
                if (isOpen)
                    add("Dungeon/shadow_corner_soft", turns * quarter);
            }
        }
    }
}

void DungeonSymbol::drawItems(const std::vector<DungeonItem>& items)
{
    _items = makeLayer("items");
    for (const DungeonItem& item : items) {
        const auto* symbol = _reels.symbolNamed(item.symbolName);
        if (!symbol)
            continue;
        auto add = [&](const Ref<Image>& image, double scale) {
            image->setX((item.x + 0.5) * _reels.squareWidth);
            image->setY((item.y + 0.5) * _reels.squareHeight);
            image->setScaleX(scale);
            image->setScaleY(scale);
            _items->addChild(image);
        };
        const auto glow = picture(_reels.layout().getTexture("Dungeon/glow"), "glow");
        glow->setBlendMode(display::BlendMode::Add);
        glow->setColor(Color(_reels.glowColor));
        glow->setAlpha(_reels.glowAlpha);
        add(glow, _reels.glowScale);
        add(picture(_reels.layout().getTexture(symbol->image), symbol->image), _reels.itemScale);
    }
}

// All rooms

viewLayout::ViewLayout& DungeonReels::layout() const
{
    return _view->layout();
}

display::DisplayObject& DungeonReels::noise()
{
    if (!_noise) {
        constexpr double beyond = 2;
        _noise = make<Image>(layout().getTexture("Dungeon/border"));
        const auto* window = layout().getControl("window");
        _noise->setX(-beyond);
        _noise->setY(-beyond);
        _noise->setWidth((window ? window->width() : 0) + 2 * beyond);
        _noise->setHeight((window ? window->height() : 0) + 2 * beyond);
        _noise->setAlpha(noiseAlpha);
        _noise->setBlendMode(display::BlendMode::Multiply);
    }
    return *_noise;
}

void DungeonReels::positionSymbols(DropSymbol::State state, bool isQuick)
{
    Container& clip = getClipContainer(_reelSet, 0);
    std::vector<DungeonSymbol*> rooms;
    for (int row = 0; row < _map.tileHeight(); ++row) {
        for (int column = 0; column < _map.tileWidth(); ++column) {
            auto room = make<DungeonSymbol>(_map, column, row, *this);
            positionSymbol(*room, column, row, state, isQuick);
            clip.addChild(room);
            _added.push_back(room);
            rooms.push_back(room.get());
        }
    }
    for (DungeonSymbol* room : rooms)
        clip.addChild(room->floors());
    clip.addChild(Ref(&noise()));
    for (DungeonSymbol* room : rooms)
        clip.addChild(room->items());
}

void DungeonReels::giveBack(const Ref<DropSymbol>& symbol)
{
    symbol->removeFromParent(true);
}

void DungeonReels::setDungeon(DungeonMap map)
{
    _map = std::move(map);
    DropReel::setReels({});
}

void DungeonReels::dungeonEnter(DungeonMap map, bool quickStop)
{
    _map = std::move(map);
    stop({.spin = *make<data::betable::SlotsBetResponse>(), .isQuick = quickStop, .allowAnticipation = false});
}

void DungeonReels::hurry()
{
    dungeonEnter(DungeonMap(_map), true);
}

void DungeonReels::describe(Describe<DungeonReels>& c)
{
    using T = DungeonReels;
    c.base<DropReel>();
    c.fields<&T::squareWidth, &T::squareHeight, &T::shadowAlpha, &T::glowAlpha, &T::glowScale, &T::glowColor, &T::itemScale,
        &T::noiseAlpha>();
}

}
