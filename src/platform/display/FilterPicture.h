#pragma once
#include "display/Filters.h"
#include "display/ImageFiles.h"
#include "display/Texture.h"
#include <vector>

namespace display {

class DisplayObject;
class Painter;

// An object drawn into a picture of its own. With a filter it is kept until something in it, or its size on the screen, changes.
class FilterPicture {
public:
    static void draw(Painter&, DisplayObject&, const Filter&);
    static void drawOnce(Painter&, DisplayObject&);

private:
    struct Place { // of the picture in the object
        Rect area;
        PixelSize size;
        double scale = 0; // pixels for one unit of the object; 0 when there is nothing to see
    };
    static Place placeFor(const Painter&, const DisplayObject&, const Filter*);
    static void show(Painter&, const Rect& area, const Texture&);
    Bitmap take(DisplayObject&, const Place&, bool isMasked);
    bool isFresh(const DisplayObject&, const Place&) const;
    void update(DisplayObject&, const Place&, const Filter&);

    Place _place;
    Margins _margins;
    Ref<Texture> _texture;
    Bitmap _content; // without the effect, once only the effect changes
    uint32_t _takenIn = 0, _filterVersion = 0, _textureVersion = 0;
    Weak<const Filter> _filter;
    std::vector<std::pair<Weak<const Texture>, uint32_t>> _textures; // that it shows, and their versions
};

}
