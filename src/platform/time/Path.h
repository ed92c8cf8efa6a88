#pragma once
#include "base/Geometry.h"
#include "time/Ease.h"
#include <optional>
#include <vector>

class Value;

// A curve along which a tween moves its target. Positions are measured by length, so that a linear ease gives a constant speed.
class Path {
public:
    static Path quadratic(Point start, Point control, Point end);
    static Path through(std::vector<Point> points, double curviness = 1); // 0: straight lines from point to point
    // {"values": [{"x", "y"}...], "type": "quadratic" | "thru", "curviness", "autoRotate", "ease"}; nothing without points.
    // "quadratic" needs exactly three, otherwise the path leads through all of them.
    static std::optional<Path> read(const Value&);

    bool turnsTarget = false; // the target's rotation follows the direction
    std::optional<Ease> ease; // only for the path; if unset, the tween's ease

    // Below 0 and above 1 the path goes on in a straight line.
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
        double beyond; // length by which the path is overshot
    };

    void add(Piece);
    Place find(double progress) const;

    std::vector<Piece> _pieces;
    std::vector<double> _lengths; // from the start to each sample
};
