#pragma once
#include "reels/DropReel.h"
#include "underTheLighthouse/DungeonMap.h"

namespace util {

class DungeonReels;

// A room, which falls into the window like a symbol. Floors and items overlap the walls of the neighbouring rooms, so they are
// separate layers beside the symbol, and follow its movement.
class DungeonSymbol : public DropSymbol {
public:
    DungeonSymbol(const dataModel::spec::DungeonMap&, int tileColumn, int tileRow, const DungeonReels&);
    void setX(double) override;
    void setY(double) override;
    const Ref<display::Container>& floors() const { return _floors; }
    const Ref<display::Container>& items() const { return _items; }

private:
    void disposing() override;
    Ref<display::Container> makeLayer(const char* name) const; // a layer as large as the room
    void makeWalls(const dataModel::spec::DungeonMap&);
    void makeFloors(const dataModel::spec::DungeonMap&);
    void drawShadows(const dataModel::spec::DungeonMap&);
    void drawItems(const std::vector<dataModel::spec::DungeonItem>&);
    struct Look {
        double scale = 1, turn = 0, alpha = 1;
    };
    void addSquare(display::Container& layer, const char* name, int column, int row, const char* texture, const Look&);
    void follow(display::Container* layer) const;

    const DungeonReels& _reels;
    const int _column, _row, _endColumn, _endRow; // in squares of the map
    Ref<display::Container> _walls, _floors, _items;
};

// Reels that show the rooms of a map instead of a result.
class DungeonReels : public DropReel {
public:
    using DungeonMap = dataModel::spec::DungeonMap;
    int32_t squareWidth = 32, squareHeight = 32;
    double shadowAlpha = 0.5, glowAlpha = 0.33, glowScale = 2;
    uint32_t glowColor = 0xFFDDBB;
    double itemScale = 2, noiseAlpha = 0.25;

    void setDungeon(DungeonMap); // shows the map without motion
    void dungeonEnter(DungeonMap, bool quickStop = false); // the rooms fall in from above
    void hurry(); // ends the fall at once
    const dataModel::spec::Symbol* symbolNamed(std::string_view name) const { return DropReel::symbolNamed(name); }
    viewLayout::ViewLayout& layout() const;
    static void describe(Describe<DungeonReels>&);

private:
    ReelStop::Window firstWindow() const override { return {}; }
    void setReels(const ReelStop::Window&) override { } // there is no result
    void positionSymbols(DropSymbol::State, bool isQuick) override;
    void giveBack(const Ref<DropSymbol>&) override;
    display::DisplayObject& noise(); // a texture over walls and floors

    DungeonMap _map;
    Ref<display::DisplayObject> _noise;
};

}
