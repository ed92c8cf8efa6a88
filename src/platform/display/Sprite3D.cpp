#include "display/Sprite3D.h"
#include "display/Stage.h"
#include <glm/gtc/matrix_transform.hpp>

namespace display {

namespace {

glm::dmat4 flat(const Transform& t)
{
    return {{t.a, t.b, 0, 0}, {t.c, t.d, 0, 0}, {0, 0, 1, 0}, {t.tx, t.ty, 0, 1}};
}

// From the own plane of an object to the picture on the stage.
Transform seen(const glm::dmat4& model, const Stage* stage)
{
    if (!stage)
        return {model[0].x, model[0].y, model[1].x, model[1].y, model[3].x, model[3].y};
    Size size = stage->size();
    double distance = size.width / (2 * std::tan(stage->fieldOfView() / 2));
    double x = (size.width / 2 + stage->projectionOffset().x) / distance,
           y = (size.height / 2 + stage->projectionOffset().y) / distance;
    auto column = [&](const glm::dvec4& from) {
        return std::array{from.x + x * from.z, from.y + y * from.z, from.z / distance + from.w};
    };
    auto [a, b, px] = column(model[0]);
    auto [c, d, py] = column(model[1]);
    auto [tx, ty, pw] = column(model[3]);
    return {a, b, c, d, tx, ty, px, py, pw};
}

}

void Sprite3D::setSpace(double& member, double value)
{
    if (!std::isfinite(value) || member == value)
        return;
    member = value;
    changed();
}

glm::dmat4 Sprite3D::modelMatrix() const
{
    return modelOf(*this);
}

glm::dmat4 Sprite3D::modelOf(const DisplayObject& object)
{
    glm::dmat4 model = object.parent() ? modelOf(*object.parent()) : glm::dmat4(1);
    auto sprite = dynamic_cast<const Sprite3D*>(&object);
    if (!sprite)
        return model * flat(object.placement());
    model = glm::translate(model, {sprite->x(), sprite->y(), sprite->_z});
    model = glm::rotate(model, sprite->rotation(), {0, 0, 1});
    model = glm::rotate(model, sprite->rotationY(), {0, 1, 0});
    model = glm::rotate(model, sprite->rotationX(), {1, 0, 0});
    model = glm::scale(model, {sprite->scaleX(), sprite->scaleY(), sprite->_scaleZ});
    return glm::translate(model, {-sprite->pivotX(), -sprite->pivotY(), -sprite->_pivotZ});
}

Transform Sprite3D::placement() const
{
    Transform own = seen(modelMatrix(), stage());
    Transform below = parent() ? seen(modelOf(*parent()), stage()) : Transform();
    return own * below.inverse().value_or(Transform::scaled(0, 0));
}

void Sprite3D::describe(Describe<Sprite3D>&) { }

}
