#pragma once
#include "display/Filters.h"
#include "display/ImageFiles.h"
#include "display/Texture.h"
#include <vector>

namespace display {

class DisplayObject;
class Painter;

// Draws an object into a texture of its own. With a filter, it is kept until the object or its size on the screen changes.
class FilterPicture {
public:
    static void draw(Painter&, DisplayObject&, const Filter&);
    static void drawOnce(Painter&, DisplayObject&);

private:
    struct Place { // the texture's area in the object's coordinates
        Rect area;
        PixelSize size;
        double scale = 0; // pixels per unit of the object; 0 if nothing is visible
    };
    static Place placeFor(const Painter&, const DisplayObject&, const Filter*);
    static void show(Painter&, const Rect& area, const Texture&);
    Bitmap take(DisplayObject&, const Place&, bool isMasked);
    bool isFresh(const DisplayObject&, const Place&) const;
    void update(DisplayObject&, const Place&, const Filter&);

    Place _place;
    Margins _margins;
    Ref<Texture> _texture;
    Bitmap _content; // the object without the effect; kept while only the effect changes
    uint32_t _takenIn = 0, _filterVersion = 0, _textureVersion = 0;
    Weak<const Filter> _filter;
    std::vector<std::pair<Weak<const Texture>, uint32_t>> _textures; // the textures that the object uses, with their versions
};

}
