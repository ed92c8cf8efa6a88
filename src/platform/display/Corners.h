#pragma once
#include "display/DrawList.h"

namespace display {

// The upright box around corners seen through a placement; a point at the origin when there are none.
Rect boundsOf(std::span<const Vertex>, const Transform&);
// Corners 0 top left, 1 top right, 2 bottom left, 3 bottom right; any quadrilateral.
bool isInQuad(std::span<const Vertex, 4>, Point);

// Three indices for each triangle of a simple polygon of any shape, given in either direction.
std::vector<uint16_t> triangulate(std::span<const Point>);

}
