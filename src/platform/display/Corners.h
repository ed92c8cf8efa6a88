#pragma once
#include "display/DrawList.h"

namespace display {

// The bounding box of transformed corners. Without corners it is a point at the transformed origin.
Rect boundsOf(std::span<const Vertex>, const Transform&);
// Corners 0 top left, 1 top right, 2 bottom left, 3 bottom right; any quadrilateral.
bool isInQuad(std::span<const Vertex, 4>, Point);

// The triangles that fill a simple polygon, with three indices each. The polygon may be given in either direction.
std::vector<uint16_t> triangulate(std::span<const Point>);

}
