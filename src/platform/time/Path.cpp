#include "time/Path.h"
#include "base/Numbers.h"
#include "base/Value.h"

namespace {

constexpr int samples = 24; // of each piece

double lengthOf(Point way)
{
    return std::hypot(way.x, way.y);
}

}

Point Path::Piece::at(double t) const
{
    double u = 1 - t;
    return start * (u * u * u) + startControl * (3 * u * u * t) + endControl * (3 * u * t * t) + end * (t * t * t);
}

Point Path::Piece::direction(double t) const
{
    double u = 1 - t;
    Point way = (startControl - start) * (u * u) + (endControl - startControl) * (2 * u * t) + (end - endControl) * (t * t);
    double length = lengthOf(way);
    return length > 0 ? way * (1 / length) : Point();
}

void Path::add(Piece piece)
{
    // A piece without tangents is a straight line: evenly spread control points give a constant speed.
    if (piece.startControl == piece.start && piece.endControl == piece.end) {
        Point third = (piece.end - piece.start) * (1. / 3);
        piece.startControl = piece.start + third;
        piece.endControl = piece.end - third;
    }
    _pieces.push_back(piece);
    if (_lengths.empty())
        _lengths.push_back(0);
    Point last = piece.start;
    for (int i = 1; i <= samples; ++i) {
        Point next = piece.at(double(i) / samples);
        _lengths.push_back(_lengths.back() + lengthOf(next - last));
        last = next;
    }
}

Path Path::quadratic(Point start, Point control, Point end)
{
    Path path;
    path.add({start, start + (control - start) * (2. / 3), end + (control - end) * (2. / 3), end});
    return path;
}

Path Path::through(std::vector<Point> points, double curviness)
{
    Path path;
    if (points.size() == 1)
        points.push_back(points[0]);
    auto tangent = [&](size_t i) {
        if (i == 0)
            return (points[1] - points[0]) * curviness;
        if (i + 1 == points.size())
            return (points[i] - points[i - 1]) * curviness;
        return (points[i + 1] - points[i - 1]) * (curviness / 2);
    };
    for (size_t i = 0; i + 1 < points.size(); ++i)
        path.add({points[i], points[i] + tangent(i) * (1. / 3), points[i + 1] - tangent(i + 1) * (1. / 3), points[i + 1]});
    return path;
}

std::optional<Path> Path::read(const Value& data)
{
    std::vector<Point> points;
    for (const Value& point : data["values"].items()) {
        Point place{point["x"].toNumber(), point["y"].toNumber()};
        if (std::isfinite(place.x) && std::isfinite(place.y))
            points.push_back(place);
    }
    if (points.empty())
        return {};
    double curviness = data["curviness"].numberOr(1);
    bool isQuadratic = data["type"].textOr("thru") == "quadratic" && points.size() == 3;
    Path path = isQuadratic ? quadratic(points[0], points[1], points[2])
                            : through(std::move(points), std::isfinite(curviness) ? curviness : 1);
    path.turnsTarget = data["autoRotate"].truth();
    if (data.has("ease"))
        path.ease = Ease::named(data["ease"].textOr(""));
    return path;
}

Path::Place Path::find(double progress) const
{
    double total = _lengths.back();
    double wanted = progress * total;
    if (!(wanted > 0))
        return {&_pieces.front(), 0, std::min(wanted, 0.)};
    if (wanted >= total)
        return {&_pieces.back(), 1, wanted - total};
    size_t next = std::upper_bound(_lengths.begin(), _lengths.end(), wanted) - _lengths.begin();
    double part = (wanted - _lengths[next - 1]) / (_lengths[next] - _lengths[next - 1]);
    size_t sample = next - 1;
    return {&_pieces[sample / samples], (sample % samples + part) / samples, 0};
}

Point Path::at(double progress) const
{
    if (_pieces.empty())
        return {};
    Place place = find(progress);
    Point point = place.piece->at(place.at);
    return place.beyond == 0 ? point : point + place.piece->direction(place.at) * place.beyond;
}

double Path::angleAt(double progress) const
{
    if (_pieces.empty())
        return 0;
    Place place = find(progress);
    Point direction = place.piece->direction(place.at);
    // A curve can have no direction at its very end: take the one just before.
    if (direction == Point())
        direction = place.piece->direction(std::clamp(place.at, 0.001, 0.999));
    return std::atan2(direction.y, direction.x);
}
