#include "viewLayout/LayoutPlacer.h"
#include "core/DeviceProfile.h"
#include "core/LayoutUtil.h"
#include "display/Container.h"
#include "kit/Scroller.h"
#include "reflect/PropertyRef.h"
#include "viewLayout/LayoutContext.h"

namespace viewLayout {

using display::DisplayObject;
using ui::controls::GroupDirection;
using ui::controls::LayoutGroup;

namespace {

void setMember(DisplayObject& control, std::string_view name, double value)
{
    if (isSet(value))
        PropertyRef(control.exactClass(), name).setNumber(control, value);
}

// Height divided by width, from "16x9" or a number.
double ratioFrom(const Value& value)
{
    if (value.isNone())
        return unset;
    if (value.kind() != Value::Kind::Text)
        return value.toNumber();
    const std::string_view text = value.text();
    const size_t x = text.find('x');
    if (x == text.npos)
        throw DataError("aspectRatio string values must be of the form \"WxH\" where W and H are numbers representing width and "
                        "height.");
    return readNumber(text.substr(x + 1)) / readNumber(text.substr(0, x));
}

// The binding of such a setting has already set the property, and does so again after each change.
bool isBound(const Setting& setting)
{
    return setting.value.text().starts_with("@(");
}

void complete(double (&size)[2], double ratio)
{
    if (!isSet(ratio) || isSet(size[0]) == isSet(size[1]))
        return;
    if (isSet(size[0]))
        size[1] = size[0] * ratio;
    else
        size[0] = size[1] / ratio;
}

}

// The members for one axis, so that the same code places controls horizontally and vertically.
struct LayoutPlacer::Axis {
    bool isWidth;
    Key at, before, after, middle, size, listSize, least, most, scale, pivot, paddingBefore, paddingAfter;
    double (DisplayObject::*place)() const;
    void (DisplayObject::*setPlace)(double);
    double (DisplayObject::*length)() const;
    void (DisplayObject::*setLength)(double);
    double (DisplayObject::*scaled)() const;
    void (DisplayObject::*setScale)(double);
    double (DisplayObject::*pivotAt)() const;
    void (DisplayObject::*setPivot)(double);
};

const LayoutPlacer::Axis LayoutPlacer::axes[2] = {
    {true, Key::X, Key::Left, Key::Right, Key::HorizontalCenter, Key::Width, Key::ListWidth, Key::MinWidth, Key::MaxWidth,
        Key::ScaleX, Key::PivotX, Key::PaddingLeft, Key::PaddingRight, &DisplayObject::x, &DisplayObject::setX,
        &DisplayObject::width, &DisplayObject::setWidth, &DisplayObject::scaleX, &DisplayObject::setScaleX,
        &DisplayObject::pivotX, &DisplayObject::setPivotX},
    {false, Key::Y, Key::Top, Key::Bottom, Key::VerticalCenter, Key::Height, Key::ListHeight, Key::MinHeight, Key::MaxHeight,
        Key::ScaleY, Key::PivotY, Key::PaddingTop, Key::PaddingBottom, &DisplayObject::y, &DisplayObject::setY,
        &DisplayObject::height, &DisplayObject::setHeight, &DisplayObject::scaleY, &DisplayObject::setScaleY,
        &DisplayObject::pivotY, &DisplayObject::setPivotY},
};

// The space to which a control's size refers, in the coordinates of its container.
struct LayoutPlacer::Room {
    double begin[2] = {}, length[2] = {};
    LayoutGroup* group = nullptr; // null if the container isn't a group
};

void LayoutPlacer::forget(ConfigurableControl& record) const
{
    record.width = record.height = {};
}

LayoutPlacer::Room LayoutPlacer::roomFor(const ConfigurableControl& record) const
{
    display::Container* container = record.control->parent();
    if (kit::Scroller* scroller = container ? kit::Scroller::ownerOf(*container) : nullptr)
        container = scroller;
    Room room{.group = dynamic_cast<LayoutGroup*>(container)};
    if (!record.parent || !container) {
        room.length[0] = util::ViewportUtil::layoutWidth;
        room.length[1] = util::ViewportUtil::layoutHeight;
        return room;
    }
    const Rect bounds = container->bounds(container);
    room = {{bounds.x, bounds.y}, {bounds.width, bounds.height}, room.group};
    if (!room.group)
        return room;
    const kit::Padding& padding = room.group->padding();
    room.length[0] -= record.parent->width.length + padding.width();
    room.length[1] -= record.parent->height.length + padding.height();
    const double gaps = std::max(0, container->numChildren() - 1) * room.group->gap();
    if (room.group->direction() != GroupDirection::None)
        room.length[room.group->direction() == GroupDirection::Vertical] -= gaps;
    return room;
}

double LayoutPlacer::length(const Axis& axis, Key key, bool isSize, const Room& room, ConfigurableControl& record, Pass pass)
{
    const Setting& setting = record.config[key];
    ConfigurableControl* parent = pass == First && isSize ? record.parent : nullptr; // the parent that counts the length
    double length = setting.number;
    switch (setting.form) {
    case Setting::Absent:
        return unset;
    case Setting::Percent: {
        const double total = record.parent ? record.parent->taken(axis.isWidth).share : 1;
        length = room.length[!axis.isWidth] * setting.number / std::max(1., total);
        if (parent && parent->group && parent->direction != GroupDirection::None)
            parent->take(axis.isWidth, &ConfigurableControl::Taken::share, setting.number);
        return std::isfinite(length) ? length : 0;
    }
    case Setting::Inches:
        length *= util::LayoutUtil::deviceDpi();
        break;
    case Setting::Reference:
        length = _context.reference(*setting.name, record.control.get()).toNumber();
        break;
    case Setting::Calculated:
        length = _context.numberOf(setting);
        break;
    default:
        break;
    }
    if (parent)
        parent->take(axis.isWidth, &ConfigurableControl::Taken::length, length);
    return length;
}

double LayoutPlacer::aspectRatio(const LayoutEntry& entry)
{
    const Setting& setting = entry[Key::AspectRatio];
    return setting.form == Setting::Absent ? unset : ratioFrom(_context.valueOf(setting));
}

void LayoutPlacer::scale(const Room& room, ConfigurableControl& record, double share)
{
    DisplayObject& control = *record.control;
    if (!isSet(share) || control.width() == 0 || control.height() == 0)
        return;
    const double fitX = room.length[0] / (control.width() / control.scaleX()) * share;
    const double fitY = room.length[1] / (control.height() / control.scaleY()) * share;
    const std::string mode = record.config[Key::ScaleMode].value.textOr("");
    const double fitted = mode == "vertical" ? fitY : mode == "horizontal" ? fitX : std::min(fitX, fitY);
    control.setScaleX(fitted);
    control.setScaleY(fitted);
}

void LayoutPlacer::limit(const Room& room, ConfigurableControl& record, Pass pass)
{
    DisplayObject& control = *record.control;
    for (const Axis& axis : axes) {
        for (Key key : {axis.least, axis.most, axis.paddingBefore, axis.paddingAfter}) {
            if (record.config[key].form != Setting::Absent)
                setMember(control, nameOf(key), length(axis, key, false, room, record, pass));
        }
    }
    if (record.group && record.group->direction() != GroupDirection::None) {
        const Axis& along = axes[record.group->direction() == GroupDirection::Vertical];
        if (double gap = length(along, Key::Gap, false, room, record, pass); isSet(gap))
            record.group->setGap(gap);
    }
}

void LayoutPlacer::place(ConfigurableControl& record, Pass pass)
{
    DisplayObject& control = *record.control;
    if (control.isDisposed())
        return;
    const LayoutEntry& entry = record.config;
    LayoutContext::Speaking speaking(_context, &control);
    for (const auto& [name, value] : entry.context.entries())
        _context.store(name, value);

    double share = unset; // of the available space, for scaling
    if (const Setting& scale = entry[Key::Scale]) {
        share = util::getAsPercent(_context.valueOf(scale));
        const double both = isSet(share) ? unset : _context.numberOf(scale);
        control.setScaleX(both); // setting an unset scale has no effect
        control.setScaleY(both);
    }
    for (const Axis& axis : axes) {
        if (const Setting& own = entry[axis.scale])
            (control.*axis.setScale)(_context.numberOf(own));
    }

    const Room room = roomFor(record);
    const double turned = control.rotation();
    control.setRotation(0); // measure without rotation
    const double ratio = aspectRatio(entry);
    double size[2], listSize[2];
    for (const Axis& axis : axes)
        listSize[!axis.isWidth] = length(axis, axis.listSize, true, room, record, pass);
    complete(listSize, ratio);
    setMember(control, "listHeight", listSize[1]);
    setMember(control, "listWidth", listSize[0]);
    for (const Axis& axis : axes)
        size[!axis.isWidth] = length(axis, axis.size, true, room, record, pass);
    complete(size, ratio);
    for (const Axis& axis : axes) {
        if (isSet(size[!axis.isWidth]))
            (control.*axis.setLength)(size[!axis.isWidth]);
    }
    scale(room, record, share);
    if (pass == First && record.parent && room.group) {
        for (const Axis& axis : axes) {
            if (!isSet(size[!axis.isWidth]) && !isSet(listSize[!axis.isWidth]))
                record.parent->take(axis.isWidth, &ConfigurableControl::Taken::length, (control.*axis.length)());
        }
    }
    limit(room, record, pass);

    for (const Axis& axis : axes)
        placeAlong(axis, room, record, pass);
    if (const Setting& rotation = entry[Key::Rotation])
        control.setRotation(isBound(rotation) ? turned : _context.numberOf(rotation));
    if (const Setting& texture = entry[Key::TextureScale]; texture && pass == Second)
        setMember(control, "textureScale", _context.numberOf(texture));
    if (record.kitControl)
        record.kitControl->invalidate(pass == Second ? kit::Dirty::Size | kit::Dirty::Styles : kit::Dirty::Size);
}

void LayoutPlacer::placeAlong(const Axis& axis, const Room& room, ConfigurableControl& record, Pass pass)
{
    DisplayObject& control = *record.control;
    const LayoutEntry& entry = record.config;
    auto lengthOf = [&](Key key) { return length(axis, key, false, room, record, pass); };
    const double scale = (control.*axis.scaled)();
    const double mirror = record.kitControl && scale < 0 ? -1 : 1; // the size of kit controls has the sign of their scale
    const double measured = (control.*axis.length)() * mirror;

    double pivot = unset;
    for (Key key : {Key::Pivot, axis.pivot}) {
        if (pass == First || !entry[key])
            continue;
        (control.*axis.setPivot)(measured * _context.numberOf(entry[key]) / std::abs(scale));
        pivot = (control.*axis.pivotAt)() * mirror;
    }
    const double offset = isSet(pivot) ? pivot : 0;
    const double begin = room.begin[!axis.isWidth], available = room.length[!axis.isWidth];

    double place = unset;
    if (isBound(entry[axis.at]))
        return;
    if (entry[axis.at])
        place = begin + lengthOf(axis.at);
    else if (entry[axis.before]) {
        place = begin + lengthOf(axis.before) + offset;
        if (entry[axis.after])
            (control.*axis.setLength)(available - lengthOf(axis.after) - place);
    } else if (entry[axis.after])
        place = available - lengthOf(axis.after) - measured + offset;
    else if (entry[axis.middle])
        place = pass == First ? 0 : begin + available / 2 + lengthOf(axis.middle) - (isSet(pivot) ? 0 : measured / 2);
    else {
        const LayoutGroup* group = room.group;
        const bool isLeftAlone = group
            && (group->direction() == GroupDirection::None
                || (axis.isWidth ? group->horizontalAlign() == ui::controls::HAlign::None
                                 : group->verticalAlign() == ui::controls::VAlign::None));
        if (!group || isLeftAlone)
            place = begin;
    }

    if (room.group && room.group->direction() == GroupDirection::None) {
        const double padding = axis.isWidth ? room.group->padding().left : room.group->padding().top;
        place = isSet(place) ? place + padding : padding;
    }
    if (isSet(place))
        (control.*axis.setPlace)(place);
}

}
