#include "poker/table/PokerCamera.h"
#include "display/Stage.h"
#include "ui/controls/ZAZSprite3D.h"

namespace view {

PokerCamera::PokerCamera(PokerTableView& table, Callback<bool> placeSeats)
    : _table(table)
    , _placeSeats(std::move(placeSeats))
{
}

void PokerCamera::setUp()
{
    _space = _table.getControl<ui::controls::ZAZSprite3D>("container3D");
    using Data = dataModel::poker::PokerTableViewData;
    const Ref<Data> told = _table.layout().getDataModel<Data>("tableViewData"), data = told ? told : make<Data>();
    if (!_space)
        return;
    _above = {_space->x(), _space->y(), 0, 0};
    _chair = {_space->x(), data->y, data->z, data->rotationX};
    if (display::Stage* stage = _table.stage()) {
        stage->setFieldOfView(data->fieldOfView);
        stage->setProjectionOffset({data->projectionOffsetX, data->projectionOffsetY});
    }
    _table.validate();
}

void PokerCamera::moveTo(const Stand& stand, bool isImmediate)
{
    constexpr const char* name = "camera";
    constexpr double seconds = 1;
    if (!_space)
        return;
    AnimationSet& running = _table.processManager().tweens;
    running.kill(name); // the new movement starts at the current position
    if (isImmediate) {
        _space->setX(stand.x);
        _space->setY(stand.y);
        _space->setZ(stand.z);
        _space->setRotationX(stand.rotationX);
        return _placeSeats(false);
    }
    running.add(name,
        Tween::to(*_space, seconds, {{"x", stand.x}, {"y", stand.y}, {"z", stand.z}, {"rotationX", stand.rotationX}},
            {.ease = ease::quadOut, .onUpdate = bind([this] { _placeSeats(true); }), .onComplete = bind([this] {
                 _placeSeats(true);
             })}));
}

void PokerCamera::toPerspective(bool isImmediate)
{
    moveTo(_chair, isImmediate);
}

void PokerCamera::toOrthographic(bool isImmediate)
{
    moveTo(_above, isImmediate);
}

}
