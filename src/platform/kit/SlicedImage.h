#pragma once
#include "kit/Direction.h"
#include "kit/FillingImage.h"
#include <array>

namespace kit {

// A texture whose middle is stretched while its borders keep their size. It never changes, so many images can share it.
class SlicedTextures : public Object {
public:
    const Ref<display::Texture>& whole() const { return _whole; }
    const Rect& grid() const { return _grid; } // the part that is stretched, in the texture's points
    Ref<display::Texture> region(int column, int row) const; // column and row are from 0 to 2; returns the same object each time

protected:
    SlicedTextures(Ref<display::Texture>, const Rect& grid); // what lies outside the texture is cut off
    void disposing() override;

private:
    Ref<display::Texture> _whole;
    Rect _grid;
    mutable std::array<Ref<display::Texture>, 9> _regions;
};

class Scale9Textures : public SlicedTextures {
public:
    Scale9Textures(Ref<display::Texture>, const Rect& grid);
};

// Sliced in one direction: the first part keeps its size, the second one is stretched, the rest keeps its size. In the other
// direction all is stretched.
class Scale3Textures : public SlicedTextures {
public:
    Scale3Textures(Ref<display::Texture>, double first, double second, Direction = Direction::Horizontal);
};

// If there is no room for both borders, they are shrunk equally.
class SlicedImage : public FillingImage {
public:
    Size borders() const; // the size that the borders need

protected:
    using FillingImage::FillingImage;
    void disposing() override;
    void setTextures(Ref<SlicedTextures>);
    void fill() override;
    Ref<SlicedTextures> _textures;
};

class Scale9Image : public SlicedImage {
public:
    explicit Scale9Image(Ref<Scale9Textures> = nullptr, double textureScale = 1);
    Ref<Scale9Textures> textures() const { return static_cast<Scale9Textures*>(_textures.get()); }
    void setTextures(Ref<Scale9Textures> textures) { SlicedImage::setTextures(std::move(textures)); }
    static void describe(Describe<Scale9Image>&);
};

class Scale3Image : public SlicedImage {
public:
    explicit Scale3Image(Ref<Scale3Textures> = nullptr, double textureScale = 1);
    Ref<Scale3Textures> textures() const { return static_cast<Scale3Textures*>(_textures.get()); }
    void setTextures(Ref<Scale3Textures> textures) { SlicedImage::setTextures(std::move(textures)); }
    static void describe(Describe<Scale3Image>&);
};

}
