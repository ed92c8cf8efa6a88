#pragma once
#include "Task.h"
#include "data/Xml.h"
#include "display/Bitmap.h"

// Draws SVG files together with the materials and figures that all of them share.
namespace pack {

// art/palette.svg and art/parts/. Name them among the sources of each drawing.
std::vector<std::string> sharedArt(const Files&);

// Adds the shared drawings among the bench's sources to an SVG.
std::string withSharedArt(Bench&, const std::string& svg);

// Draws a source file, with the shared drawings.
display::Bitmap draw(Bench&, const std::string& drawing, double zoom);
// Draws an SVG text, with the shared drawings.
display::Bitmap drawText(Bench&, const std::string& svg, double zoom);

// The longest side of an atlas, in pixels.
inline constexpr int pageSide = 2048;
// Pixels for each point of a layout.
inline constexpr double artScale = 2;

}
