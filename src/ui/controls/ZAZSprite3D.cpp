#include "ui/controls/ZAZSprite3D.h"
#include "display/Stage.h"
#include "reflect/Describe.h"
#include <glm/geometric.hpp>
#include <glm/matrix.hpp>

namespace ui::controls {

void ZAZSprite3D::describe(Describe<ZAZSprite3D>& c)
{
    c.base<display::Sprite3D>();
    c.readOnly<&ZAZSprite3D::projectedX>();
    c.readOnly<&ZAZSprite3D::projectedY>();
}

display::Transform ZAZBillboard::placement() const
{
    if (parent()) {
        glm::dmat3 turned(modelMatrixOf(*parent()));
        for (int i = 0; i < 3; ++i)
            turned[i] = glm::length(turned[i]) > 0 ? glm::normalize(turned[i]) : glm::dvec3();
        const glm::dmat3 back = glm::transpose(turned); // undoes the rotation of all parents
        auto& self = const_cast<ZAZBillboard&>(*this);
        self.setRotationX(std::atan2(back[1][2], back[2][2]));
        self.setRotationY(std::asin(std::clamp(-back[0][2], -1., 1.)));
    }
    return ZAZSprite3D::placement();
}

void ZAZSprite3Dos::setOneSided(bool isOneSided)
{
    if (std::exchange(_isOneSided, isOneSided) == isOneSided)
        return;
    if (isOneSided)
        listen(*this, display::EventType::EnterFrame, &ZAZSprite3Dos::updateVisibility);
    else
        ignore(*this, display::EventType::EnterFrame);
}

void ZAZSprite3Dos::updateVisibility()
{
    if (const display::Stage* stage = this->stage())
        setVisible(stage->cameraPosition(this).z < 0);
}

void ZAZSprite3Dos::describe(Describe<ZAZSprite3Dos>& c)
{
    c.base<ZAZSprite3D>();
    c.property<&ZAZSprite3Dos::oneSided, &ZAZSprite3Dos::setOneSided>();
    c.operation<&ZAZSprite3Dos::updateVisibility>();
}

}
