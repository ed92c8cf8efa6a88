#pragma once
#include "base/Geometry.h"
#include "time/Ease.h"
#include <optional>
#include <vector>

class Value;

// A curve that a tween moves its target along. Places on it are told by length, so a linear ease is a constant speed.
class Path {
public:
    static Path quadratic(Point start, Point control, Point end);
    static Path through(std::vector<Point> points, double curviness = 1); // 0: straight lines from point to point
    // {"values": [{"x", "y"}...], "type": "quadratic" | "thru", "curviness", "autoRotate", "ease"}; none without points
    static std::optional<Path> read(const Value&);

    bool turnsTarget = false; // the target's rotation follows the direction
    std::optional<Ease> ease; // for the path alone; else the tween's

    // Before 0 and after 1 the way goes straight on.
    Point at(double progress) const;
    double angleAt(double progress) const; // radians

private:
    struct Piece {
        Point start, startControl, endControl, end;
        Point at(double) const;
        Point direction(double) const;
    };
    struct Place {
        const Piece* piece;
        double at;
        double beyond; // the length by which the path is overshot
    };

    void add(Piece);
    Place find(double progress) const;

    std::vector<Piece> _pieces;
    std::vector<double> _lengths; // from the start to each sample
};
