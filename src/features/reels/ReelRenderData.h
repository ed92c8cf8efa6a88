#pragma once
#include "machines/SlotMachineSpec.h"

class Random;

namespace util {

// The strip and the motion of one reel, without any drawing. The strip is a ring and a copy of the machine's: each result is
// written into it above the window, before it comes into view. The offset falls while the symbols move down.
class ReelRenderData {
public:
    using Symbol = dataModel::spec::Symbol;
    using Column = std::vector<const Symbol*>; // the symbols of a result, from the top
    static constexpr int MAX_SYMBOL_HEIGHT = 3; // rows

    enum State : uint8_t { STOPPED, SPINNING, ANTICIPATE_PRIMER, STOP_REQUESTED, STOPPING };

    ReelRenderData(const dataModel::spec::SlotMachineSpec&, const dataModel::spec::Reel&, int rows, int reel);

    State state() const { return _state; }
    bool isTurning() const { return _state != STOPPED && _state != STOPPING; }
    double offset() const { return _offset; } // index in the strip of the window's top row
    double speed() const { return _speed; } // rows a second, downwards
    int length() const { return int(_symbols.size()); }
    int wrapped(int index) const;
    int indexAt(int row) const { return wrapped(int(std::floor(_offset)) + row); }
    const Symbol* symbolAt(int index) const { return _symbols[size_t(index)]; } // null: nothing is drawn there
    int segmentAt(int index) const { return dataModel::spec::Reel::getTallSymbolSegmentIndex(_symbols, index); }
    bool shows(const Symbol&) const; // anywhere on the strip

    bool anticipating() const { return _anticipating; }
    void setAnticipating(bool);
    bool anticipationWon = false;
    void anticipate(); // only while spinning
    void endAnticipation();

    void placeAt(int index); // without motion; a tall symbol that the window would cut moves in or out, as its spec says
    void spin(double initialSpeed, double maxSpeed);
    struct Gain {
        double acceleration, deceleration; // change of the speed (rows a second) in a sixtieth of a second
    };
    bool advance(double seconds, const Gain&); // true: the reel has come to rest

    // Writes the column into the strip just above the visible rows and stops there; a quick stop writes it into the window.
    void stopOn(const Column&, bool isQuick, const Symbol* blank, Random&);
    void writeRow(int row, const Symbol* symbol); // relative to the result's top row
    void write(int index, const Symbol* symbol);
    bool isRewritten = true; // the strip has changed since the last drawing

private:
    const Symbol* next(const Symbol*) const; // the following part of a symbol that is drawn in parts; null after the last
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
    const int _rows, _reel; // _reel: for the log
    std::vector<const Symbol*> _symbols;
    State _state = STOPPED;
    double _offset = 0, _speed = 0, _maxSpeed = 0;
    int _stop = 0, _tics = 0;
    bool _isRestored = true, _anticipating = false;
};

}
