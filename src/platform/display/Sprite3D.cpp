#include "display/Sprite3D.h"
#include "display/Stage.h"
#include "reflect/Describe.h"
#include <glm/gtc/matrix_transform.hpp>

namespace display {

namespace {

// The transform from an object's plane to the picture that the stage's camera sees.
Transform seen(const glm::dmat4& model, const Stage* stage)
{
    if (!stage)
        return {model[0].x, model[0].y, model[1].x, model[1].y, model[3].x, model[3].y};
    const glm::dvec3 eye = stage->cameraPosition();
    auto column = [&](const glm::dvec4& from) {
        double farther = from.z / -eye.z;
        return std::array{from.x + eye.x * farther, from.y + eye.y * farther, from.w + farther};
    };
    auto [a, b, px] = column(model[0]);
    auto [c, d, py] = column(model[1]);
    auto [tx, ty, pw] = column(model[3]);
    if (px != 0 || py != 0 || pw <= 0)
        return {a, b, c, d, tx, ty, px, py, pw};
    return {a / pw, b / pw, c / pw, d / pw, tx / pw, ty / pw};
}

}

void Sprite3D::change(double& member, double value, const char* property)
{
    if (Container::change(member, value, property))
        moved();
}

void Sprite3D::setZ(double z)
{
    change(_z, z, "z");
}

void Sprite3D::setRotationX(double angle)
{
    change(_rotationX, angle, "rotationX");
}

void Sprite3D::setRotationY(double angle)
{
    change(_rotationY, angle, "rotationY");
}

void Sprite3D::setPivotZ(double z)
{
    change(_pivotZ, z, "pivotZ");
}

void Sprite3D::setScaleZ(double scale)
{
    change(_scaleZ, scale, "scaleZ");
}

glm::dmat4 Sprite3D::modelMatrixOf(const DisplayObject& object)
{
    glm::dmat4 model = object.parent() ? modelMatrixOf(*object.parent()) : glm::dmat4(1);
    auto* sprite = dynamic_cast<const Sprite3D*>(&object);
    if (!sprite) {
        Transform flat = object.placement();
        return model * glm::dmat4{{flat.a, flat.b, 0, 0}, {flat.c, flat.d, 0, 0}, {0, 0, 1, 0}, {flat.tx, flat.ty, 0, 1}};
    }
    model = glm::translate(model, {sprite->x(), sprite->y(), sprite->_z});
    model = glm::rotate(model, sprite->rotation(), {0, 0, 1});
    model = glm::rotate(model, sprite->_rotationY, {0, 1, 0});
    model = glm::rotate(model, sprite->_rotationX, {1, 0, 0});
    model = glm::scale(model, {sprite->scaleX(), sprite->scaleY(), sprite->_scaleZ});
    return glm::translate(model, {-sprite->pivotX(), -sprite->pivotY(), -sprite->_pivotZ});
}

Transform Sprite3D::placement() const
{
    bool isInParentsPlane = _z == 0 && _pivotZ == 0 && _rotationX == 0 && _rotationY == 0;
    if (isInParentsPlane)
        return Container::placement();
    const Stage* stage = this->stage();
    Transform own = seen(modelMatrix(), stage);
    if (!parent())
        return own;
    auto below = seen(modelMatrixOf(*parent()), stage).inverse();
    return below ? own * *below : Transform::nowhere();
}

void Sprite3D::describe(Describe<Sprite3D>& c)
{
    using T = Sprite3D;
    c.base<Container>();
    c.property<&T::z, &T::setZ>();
    c.property<&T::rotationX, &T::setRotationX>();
    c.property<&T::rotationY, &T::setRotationY>();
    c.property<&T::rotationZ, &T::setRotationZ>();
    c.property<&T::pivotZ, &T::setPivotZ>();
    c.property<&T::scaleZ, &T::setScaleZ>();
}

}
