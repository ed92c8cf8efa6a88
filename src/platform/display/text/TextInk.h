#pragma once
#include "display/text/GlyphQuads.h"
#include "display/text/TextPictures.h"

namespace display {

class Fonts;

// How a text gets onto the screen: plain ones as quads of shared glyphs, those with effects as a picture. Both are made for the
// size at which the text shows, and not anew for each step of a movement.
class TextInk {
public:
    // False when the text is not as sharp as it can be: it is moving, and should be drawn again when it stands still.
    bool paint(Painter&, const TextLayout&, Size box, const TextEffects&, Fonts&);
    void dry(); // the text is another one and must be drawn anew

private:
    void paintPicture(Painter&, const TextLayout&, Size box, const TextEffects&, TextPictures&);
    void chooseResolution(double scale, bool isPicture);

    double _resolution = 0; // the pixels per point that it is made for; 0: not made yet
    double _lastScale = 0; // at which it was drawn last
    GlyphQuads _quads;
    Ref<TextPictures::Picture> _picture; // none when the GPU refused it
    double _pictureResolution = 0; // that it was asked for; 0: not yet
    uint32_t _pictures = 0; // their version
};

// Moves what follows by less than a pixel, so that it begins at a whole one. Does nothing in a plane that is turned or tilted.
void snapToPixels(Painter&, Point corner = {});

}
