#pragma once
#include "display/Container.h"
#include <glm/mat4x4.hpp>

namespace display {

// A container in 3D space: x points right, y down, z away from the viewer. Children are drawn in their order, not by their depth.
class Sprite3D : public Container {
public:
    double z() const { return _z; }
    void setZ(double);
    virtual double rotationX() const { return _rotationX; } // a positive angle moves the lower edge away
    virtual void setRotationX(double);
    virtual double rotationY() const { return _rotationY; }
    virtual void setRotationY(double);
    double rotationZ() const { return rotation(); }
    void setRotationZ(double angle) { setRotation(angle); }
    double pivotZ() const { return _pivotZ; }
    void setPivotZ(double);
    double scaleZ() const { return _scaleZ; }
    void setScaleZ(double);

    glm::dmat4 modelMatrix() const { return modelMatrixOf(*this); } // the placement on the stage
    Transform placement() const override; // as the stage's camera sees it; without a stage there is no perspective
    Point fromParent(Point point) const override { return placement().inverse().value_or(Transform::nowhere()).find(point); }
    static void describe(Describe<Sprite3D>&);

    static glm::dmat4 modelMatrixOf(const DisplayObject&);

private:
    void change(double& member, double value, const char* property);

    double _z = 0, _rotationX = 0, _rotationY = 0, _pivotZ = 0, _scaleZ = 1;
};

}
