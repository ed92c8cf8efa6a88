#include "viewLayout/BaseViewUtil.h"

namespace util {

Point ControlsUtil::getTotalScale(const display::DisplayObject& object, Point scale)
{
    for (const display::DisplayObject* each = &object; each; each = each->parent())
        scale = {scale.x * each->scaleX(), scale.y * each->scaleY()};
    return scale;
}

}
