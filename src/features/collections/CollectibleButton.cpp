#include "collections/CollectibleButton.h"
#include "base/Random.h"
#include "collections/Collected.h"
#include "display/Touch.h"
#include "reflect/Describe.h"
#include "time/Tween.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZImage.h"
#include "ui/controls/ZAZParticleSystem.h"

namespace ui::controls {

namespace {

// The holder may be wider or higher than the picture.
void fitIntoHolder(ZAZImage& picture)
{
    const double width = picture.parent()->width(), height = picture.parent()->height();
    picture.fillParent();
    const double excess = std::max(picture.width() / width, picture.height() / height);
    if (excess > 1)
        picture.fillParent(1 / excess, 1 / excess);
}

}

CollectibleButton::CollectibleButton()
    : BaseView("collectibleButtonLayout.json")
    , _skins{"Gifts/ItemContainer_Disable", "Gifts/ItemContainer_Enable", "Gifts/ItemContainer_Disable",
          "Gifts/ItemContainer_Collected", "Gifts/ItemContainer_Purchase"}
{
    _showActivity = false;
}

ZAZButton* CollectibleButton::frame() const
{
    return getButton("iconButton", true);
}

void CollectibleButton::layoutComplete()
{
    chooseVariant();
    if (auto* area = getControl("hitarea", true)) {
        area->setTouchable(true);
        listen(*area, display::EventType::Touch, &CollectibleButton::tapped);
    }
    show();
    if (std::exchange(_isLarge, false))
        incSize();
}

void CollectibleButton::removeFromStage()
{
    _group = nullptr;
}

// The layout has another group for each place in which the button is used.
void CollectibleButton::chooseVariant()
{
    auto* button = frame();
    auto skin = [&](Skin which, const char* property) { layout().skinDisplayObject(button, _skins[which], property); };
    if ((_group = getControl("LIR_5", true))) {
        skin(Enabled, "defaultSkin");
        skin(Disabled, "disabledSkin");
    } else if ((_group = getControl("LIR_4", true))) {
        const auto any = Skin(std::min(int(random().uniform() * int(std::size(_skins))), int(std::size(_skins)) - 1));
        for (const char* property : {"defaultSkin", "defaultSelectedSkin", "disabledSkin"})
            skin(any, property);
    } else if ((_group = getControl("LIR_Custom", true))) {
        if (button)
            for (const auto& [which, name] : {std::pair{Disabled, "_Disable"}, {Enabled, "_Enable"}, {Reset, "_Disable"}})
                _skins[which] = button->name() + "/ItemContainer" + name;
        skin(Enabled, "defaultSkin");
        skin(Disabled, "disabledSkin");
    }
    if (_group)
        _start = {_group->x(), _group->y()};
}

void CollectibleButton::setData(Ref<const Piece> piece, bool force)
{
    if (piece == _piece && !force)
        return;
    _piece = std::move(piece);
    if (isLoaded())
        show();
}

void CollectibleButton::fill(const BaseView& view, const std::vector<Ref<const Piece>>& pieces, int32_t found)
{
    for (int i = 0; i < view.getControlGroupLength("collectibleButton"); ++i) {
        auto* place = view.getFromGroup<CollectibleButton>("collectibleButton", i);
        if (!place)
            continue;
        place->setData(size_t(i) < pieces.size() ? pieces[size_t(i)] : nullptr, true);
        if (found && place->collectible() && place->collectible()->id == found)
            place->playParticleEffect();
    }
}

void CollectibleButton::show()
{
    setAlpha(_piece ? 1 : 0);
    if (!_piece) {
        showLook(false, false, Disabled);
        return;
    }
    const bool isFound = _collected->has(*_piece);
    setContextValue("hasEarned", isFound);
    setContextText("collectibleTitle", _piece->title());
    showLook(isFound, isFound, isFound ? Collected : Purchase);
    if (auto* picture = getZAZImage("icon"); picture && picture->imageUrl() != _piece->imageUrl()) {
        picture->setVisible(false);
        picture->setImageUrl(_piece->imageUrl(), bind([picture] {
            fitIntoHolder(*picture);
            picture->setVisible(true);
        }));
    }
}

void CollectibleButton::showLook(bool isBright, bool isEnabled, Skin selected)
{
    if (auto* button = frame()) {
        button->setEnabled(isEnabled);
        layout().skinDisplayObject(button, _skins[selected], "defaultSelectedSkin");
    }
    if (auto* picture = getControl("icon", true))
        picture->setAlpha(isBright ? 1 : 0.5);
}

void CollectibleButton::onPurchased()
{
    layout().skinDisplayObject(frame(), _skins[Enabled], "defaultSkin"); // a restart has changed it
    showLook(true, true, Collected);
}

void CollectibleButton::doCollectionReset()
{
    layout().skinDisplayObject(frame(), _skins[Disabled], "defaultSkin");
    showLook(false, true, Purchase);
}

void CollectibleButton::playParticleEffect()
{
    constexpr double seconds = 1.2;
    if (auto* sparks = getControl<ZAZParticleSystem>("particleEffect", true))
        sparks->start(seconds);
    if (auto* button = frame())
        button->setEnabled(true);
}

void CollectibleButton::tapped(const display::TouchEvent& event)
{
    const display::Touch* touch = _piece ? event.touch(getControl("hitarea"), display::TouchPhase::Ended) : nullptr;
    if (!touch)
        return;
    if (auto* button = frame())
        button->setSelected(true);
    if (hitTest(touch->position(this)))
        onClick.dispatch(*_piece);
}

// The selected button grows about its centre, in front of its neighbours.
void CollectibleButton::resize(bool isLarge)
{
    if (auto* button = frame())
        button->setSelected(isLarge);
    if (std::exchange(_isLarge, isLarge) == isLarge || !_group)
        return;
    if (!isLarge) {
        Tween::to(*_group, 0.1, {{"x", _start.x}, {"y", _start.y}, {"scaleX", 1}, {"scaleY", 1}}, {.delay = 0.01});
        return;
    }
    constexpr double growth = 1.5;
    for (display::DisplayObject* each :
        {static_cast<display::DisplayObject*>(parent()), static_cast<display::DisplayObject*>(this)}) {
        if (each && each->parent())
            each->parent()->setChildIndex(*each, each->parent()->numChildren() - 1);
    }
    Tween::to(*_group, 0.2,
        {{"x", _start.x - _group->width() * (growth - 1) / 2}, {"y", _start.y - _group->height() * (growth - 1) / 2},
            {"scaleX", growth}, {"scaleY", growth}},
        {.delay = 0.01});
}

void CollectibleButton::incSize()
{
    resize(true);
}

void CollectibleButton::resetSize()
{
    resize(false);
}

void CollectibleButton::describe(Describe<CollectibleButton>& c)
{
    c.base<BaseView>();
}

}
