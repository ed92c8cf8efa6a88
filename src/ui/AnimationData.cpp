#include "ui/AnimationData.h"
#include "reflect/Describe.h"

namespace dataModel::view {

void AnimationData::describe(Describe<AnimationData>& c)
{
    using T = AnimationData;
    c.fields<&T::inFrame, &T::outFrame, &T::start_position_x, &T::start_position_y, &T::start_scale_x, &T::start_scale_y,
        &T::start_rotation, &T::start_opacity, &T::start_anchorPoint_x, &T::start_anchorPoint_y>();
    c.fields<&T::position_x, &T::position_y, &T::scale_x, &T::scale_y, &T::rotation, &T::opacity, &T::anchorPoint_x,
        &T::anchorPoint_y, &T::visible>();
}

}
