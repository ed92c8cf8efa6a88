#include "display/Flattened.h"
#include "display/Container.h"
#include "display/Texture.h"

namespace display {

std::unique_ptr<Flattened> Flattened::of(Container& container)
{
    auto result = std::make_unique<Flattened>();
    // Record it for its present size on the screen.
    if (double scale = container.transformTo(nullptr).scaleAt(); scale > 1 && std::isfinite(scale))
        result->scale = scale;
    constexpr double everywhere = 1e6;
    Painter painter(result->list, {-everywhere, -everywhere, 2 * everywhere, 2 * everywhere},
        Transform::scaled(result->scale, result->scale));
    DrawList::Pen plain;
    plain.clip = PixelBox::of({-everywhere, -everywhere, 2 * everywhere, 2 * everywhere});
    container.paint(painter);
    for (const DrawList::Call& call : result->list.calls()) {
        const DrawList::Pen& pen = call.pen;
        if (pen.clip != plain.clip || pen.matrix >= 0 || pen.plane >= 0 || pen.masks || pen.use != DrawList::Use::Draw)
            return nullptr;
        if (pen.texture && (result->textures.empty() || result->textures.back() != pen.texture))
            result->textures.emplace_back(pen.texture);
    }
    return result;
}

}
