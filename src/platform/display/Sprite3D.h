#pragma once
#include "display/Container.h"
#include <glm/mat4x4.hpp>

namespace display {

// A container in space: x runs right, y down, z away from the viewer. Child order decides what covers what.
class Sprite3D : public Container {
public:
    double z() const { return _z; }
    void setZ(double value) { setSpace(_z, value); }
    virtual double rotationX() const { return _rotationX; } // a positive turn moves the lower edge away
    virtual void setRotationX(double value) { setSpace(_rotationX, value); }
    virtual double rotationY() const { return _rotationY; }
    virtual void setRotationY(double value) { setSpace(_rotationY, value); }
    double rotationZ() const { return rotation(); }
    void setRotationZ(double angle) { setRotation(angle); }
    double pivotZ() const { return _pivotZ; }
    void setPivotZ(double value) { setSpace(_pivotZ, value); }
    double scaleZ() const { return _scaleZ; }
    void setScaleZ(double value) { setSpace(_scaleZ, value); }

    glm::dmat4 modelMatrix() const; // the placement on the stage
    Transform placement() const override; // seen through the stage's camera
    static void describe(Describe<Sprite3D>&);

private:
    void setSpace(double& member, double value);
    static glm::dmat4 modelOf(const DisplayObject&);

    double _z = 0, _rotationX = 0, _rotationY = 0, _pivotZ = 0, _scaleZ = 1;
};

}
