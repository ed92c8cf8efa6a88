#pragma once
#include "base/Numbers.h"
#include "base/Object.h"
#include <vector>

namespace dataModel::view {

// The movement of one child of a keyframe animation: each list has a value per frame, or a single one for the beginning.
struct AnimationData : Record {
    uint32_t inFrame = 0, outFrame = 0;
    double start_position_x = unset, start_position_y = unset, start_scale_x = unset, start_scale_y = unset,
           start_rotation = unset, start_opacity = unset, start_anchorPoint_x = unset, start_anchorPoint_y = unset;
    std::vector<double> position_x, position_y, scale_x, scale_y, rotation, opacity, anchorPoint_x, anchorPoint_y;
    std::vector<double> visible; // counts as opacity, and before it

    static void describe(Describe<AnimationData>&);
};

}
