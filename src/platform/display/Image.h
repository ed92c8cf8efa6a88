#pragma once
#include "display/Quad.h"
#include "display/Texture.h"

namespace display {

// A quad with a texture, which is multiplied by the quad's colours. Without a texture it is empty.
class Image : public Quad {
public:
    explicit Image(Ref<Texture> = nullptr); // as large as the texture

    const Ref<Texture>& texture() const { return _texture; }
    virtual void setTexture(Ref<Texture>); // keeps the corners; the first one gives an empty image its size
    Smoothing smoothing() const { return _smoothing; }
    void setSmoothing(Smoothing);
    void setCornerTexture(int, double u, double v); // from 0 to 1 within the texture

    Rect boundsThrough(const Transform&) const override;
    void paint(Painter&) override;
    static void describe(Describe<Image>&);

protected:
    void disposing() override;

private:
    Ref<Texture> _texture;
    Smoothing _smoothing = Smoothing::Bilinear;
};

}
