#include "display/QuadBatch.h"
#include "display/Corners.h"
#include "display/Image.h"
#include "reflect/Describe.h"

namespace display {

void QuadBatch::reset()
{
    if (_vertices.empty())
        return;
    _vertices.clear();
    _runs.clear();
    changed();
}

void QuadBatch::add(const Quad& quad, double alpha, BlendMode mode)
{
    auto image = dynamic_cast<const Image*>(&quad);
    if (image && !image->texture())
        return;
    append({image ? image->texture() : nullptr, image ? image->smoothing() : Smoothing::Bilinear,
               mode == BlendMode::Auto ? quad.blendMode() : mode, 0},
        quad._vertices, quad.placement(), alpha * quad.alpha());
}

void QuadBatch::add(const QuadBatch& batch, double alpha)
{
    size_t begin = 0;
    for (size_t i = 0, count = batch._runs.size(); i < count; ++i) { // copies everything, because `batch` may be this object
        Run run = batch._runs[i];
        std::vector<Vertex> copy(batch._vertices.begin() + begin, batch._vertices.begin() + run.end);
        begin = run.end;
        append(run, copy, batch.placement(), alpha * batch.alpha());
    }
}

void QuadBatch::append(const Run& run, std::span<const Vertex> vertices, const Transform& transform, double alpha)
{
    size_t begin = _vertices.size();
    _vertices.insert(_vertices.end(), vertices.begin(), vertices.end());
    std::span added = std::span(_vertices).subspan(begin);
    for (Vertex& vertex : added) {
        Point shown = transform.apply({vertex.x, vertex.y});
        vertex.x = float(shown.x);
        vertex.y = float(shown.y);
    }
    if (alpha < 1)
        for (Vertex& vertex : added)
            vertex.color = vertex.color.faded(alpha);
    if (_runs.empty() || _runs.back().texture != run.texture || _runs.back().smoothing != run.smoothing
        || _runs.back().blendMode != run.blendMode)
        _runs.push_back(run);
    _runs.back().end = _vertices.size();
    changed();
}

Rect QuadBatch::boundsThrough(const Transform& transform) const
{
    return boundsOf(_vertices, transform);
}

bool QuadBatch::covers(Point at) const
{
    for (size_t i = 0; i < _vertices.size(); i += 4)
        if (isInQuad(std::span(_vertices).subspan(i).first<4>(), at))
            return true;
    return false;
}

void QuadBatch::paint(Painter& painter)
{
    size_t begin = 0;
    for (const Run& run : _runs) {
        Painter::Saved saved(painter);
        painter.setBlendMode(run.blendMode);
        painter.quads(std::span(_vertices).subspan(begin, run.end - begin), run.texture.get(), run.smoothing);
        begin = run.end;
    }
}

void QuadBatch::disposing()
{
    _runs.clear();
    _vertices.clear();
    DisplayObject::disposing();
}

void QuadBatch::describe(Describe<QuadBatch>& c)
{
    c.base<DisplayObject>();
}

}
