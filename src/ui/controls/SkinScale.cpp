#include "ui/controls/SkinScale.h"
#include "reflect/PropertyRef.h"

namespace ui::controls {

double SkinScale::shown(const display::DisplayObject* skin) const
{
    if (isSet(_scale))
        return _scale;
    const PropertyRef own = skin ? PropertyRef(skin->exactClass(), "textureScale") : PropertyRef();
    return own.kind() == PropertyRef::None ? 1 : own.number(*skin);
}

bool SkinScale::set(double scale)
{
    if (scale == _scale || (!isSet(scale) && !isSet(_scale)))
        return false;
    _scale = scale;
    return isSet(scale);
}

void SkinScale::applyTo(display::DisplayObject* skin) const
{
    if (skin && isSet(_scale))
        PropertyRef(skin->exactClass(), "textureScale").setNumber(*skin, _scale);
}

}
