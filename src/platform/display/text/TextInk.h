#pragma once
#include "display/text/GlyphQuads.h"
#include "display/text/TextPictures.h"

namespace display {

class Fonts;

// Draws a text: without effects as quads of shared glyphs, with effects as a picture of its own. Both are made for the text's
// size on the screen, but not again for each step of a movement.
class TextInk {
public:
    // False if the text isn't perfectly sharp because its scale is changing. It should be drawn again when the scale is stable.
    bool paint(Painter&, const TextLayout&, Size box, const TextEffects&, Fonts&);
    void dry(); // call this when the text has changed

private:
    void paintPicture(Painter&, const TextLayout&, Size box, const TextEffects&, TextPictures&);
    void chooseResolution(double scale, bool isPicture);

    double _resolution = 0; // pixels per point for which it was made; 0: not made yet
    double _lastScale = 0; // the scale of the last drawing
    GlyphQuads _quads;
    Ref<TextPictures::Picture> _picture; // null if the GPU refused it
    double _pictureResolution = 0; // the resolution for which _picture was requested; 0: not yet
    uint32_t _pictures = 0; // the version of TextPictures
};

// Moves everything that follows by less than a pixel, so that it begins on a whole one. No effect if it is rotated.
void snapToPixels(Painter&, Point corner = {});

}
