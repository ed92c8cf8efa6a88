#pragma once
#include "machines/SlotMachineSpec.h"

class Random;

namespace util {

// One drum: how it turns, and the strip on it. The strip is a copy, into which each result is written before the drum comes to
// it, so that nothing ever jumps. Up on the screen is down in the strip's count, and the strip is a ring.
class ReelRenderData {
public:
    using Symbol = dataModel::spec::Symbol;
    using Column = std::vector<const Symbol*>; // from the top
    static constexpr int MAX_SYMBOL_HEIGHT = 3; // rows

    enum State : uint8_t { STOPPED, SPINNING, ANTICIPATE_PRIMER, STOP_REQUESTED, STOPPING };

    ReelRenderData(const dataModel::spec::SlotMachineSpec&, const dataModel::spec::Reel&, int rows);

    State state() const { return _state; }
    bool isTurning() const { return _state != STOPPED && _state != STOPPING; }
    double offset() const { return _offset; } // where the window's top row is in the strip
    double speed() const { return _speed; } // rows a second, downwards
    int length() const { return int(_symbols.size()); }
    int wrapped(int index) const;
    int indexAt(int row) const { return wrapped(int(std::floor(_offset)) + row); }
    const Symbol* symbolAt(int index) const { return _symbols[size_t(index)]; } // none: nothing is drawn there
    int segmentAt(int index) const; // of a tall symbol, from its top
    bool shows(const Symbol&) const; // anywhere on the strip

    bool anticipating = false, anticipationWon = false;
    void anticipate(); // a turning drum only
    void endAnticipation();

    void placeAt(int index); // at rest; tall symbols that the window cuts are moved as they wish
    void spin(double initialSpeed, double maxSpeed);
    struct Gain {
        double acceleration, deceleration; // rows a second, in a sixtieth of a second
    };
    bool advance(double seconds, const Gain&); // true: it came to rest

    // Lets the drum come to rest on the column: just above what is in view now, or at once.
    void stopOn(const Column&, bool isQuick, const Symbol* blank, Random&);
    void writeRow(int row, const Symbol* symbol); // around the result
    void write(int index, const Symbol* symbol);
    bool isRewritten = true; // until somebody has drawn it

private:
    using Links = std::vector<const Symbol*>;
    const Symbol* next(const Symbol*) const; // part of one drawn in parts; none behind the last
    const Symbol* previous(const Symbol*) const;
    bool isCutAbove(int index) const;
    bool continuesBelow(int index) const;
    void restore();
    void move(double rows);
    void settle(bool isQuick);
    void makeRoomForParts(const Column&);
    void writeColumn(const Column&, const Symbol* blank, Random&);
    void cleanAbove(const Symbol& top, Random&);
    int completeTall(const Column&, int row);
    void keepBlanksApart(const Symbol& top, const Symbol& blank);
    const Symbol* anySingle(Random&) const;

    const dataModel::spec::SlotMachineSpec& _machine;
    const dataModel::spec::Reel& _strip;
    const int _rows;
    std::vector<const Symbol*> _symbols;
    State _state = STOPPED;
    double _offset = 0, _speed = 0, _maxSpeed = 0;
    int _stop = 0, _tics = 0;
    bool _isRestored = true;
};

}
