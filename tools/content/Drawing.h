#pragma once
#include "Task.h"
#include "data/Xml.h"
#include "display/Bitmap.h"

// Drawn files: SVG, each with the materials and figures that all of them share.
namespace pack {

// art/palette.svg and art/parts/: to be named among the sources of whatever is drawn.
std::vector<std::string> sharedArt(const Files&);

// The drawing, with those of the bench's sources that are shared.
std::string withSharedArt(Bench&, const std::string& svg);

// One picture of the whole drawing. `art` are the sources among which the shared ones are found.
display::Bitmap draw(Bench&, const std::string& drawing, double zoom);
// The same for a text that no file holds.
display::Bitmap drawText(Bench&, const std::string& svg, double zoom);

// The longest side that a page of pictures may have.
inline constexpr int pageSide = 2048;
// All art is drawn at twice its size in the layouts.
inline constexpr double artScale = 2;

}
