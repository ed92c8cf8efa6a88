#include "videoPoker/Card.h"
#include "display/Stage.h"
#include "reflect/Describe.h"
#include "ui/controls/ZAZImage.h"

namespace ui::controls {

// Sides

BaseCardSide::BaseCardSide(std::string viewLayoutUrl)
    : BaseView(std::move(viewLayoutUrl))
{
    _showActivity = false;
}

void BaseCardSide::setData(const Value& data)
{
    if (isLoaded())
        show(data);
    else
        _waiting = data;
}

// The card turns around its centre.
void BaseCardSide::layoutComplete()
{
    validate();
    setPivotX(std::abs(width() / scaleX()) / 2);
    setPivotY(std::abs(height() / scaleY()) / 2);
    if (const Value data = std::exchange(_waiting, {}); !data.isNone())
        show(data);
}

void BaseCardSide::skin(const char* control, const Value& textureId, const char* property)
{
    if (!textureId.isNone())
        layout().skinDisplayObject(getControl(control, true), textureId.toText(), property);
}

void BaseCardSide::describe(Describe<BaseCardSide>& c)
{
    c.base<BaseView>();
}

CardBackVP::CardBackVP()
    : BaseCardSide("videoPoker/cardBackVPLayout.json")
{
}

void CardBackVP::show(const Value& data)
{
    skin("cardBack", data["textureId"]);
}

void CardBackVP::describe(Describe<CardBackVP>& c)
{
    c.base<BaseCardSide>();
}

CardFrontVP::CardFrontVP()
    : BaseCardSide("videoPoker/cardFrontVPLayout.json")
{
}

void CardFrontVP::show(const Value& data)
{
    skin("cardFace", data["cardFaceTextureId"], "textures");
    skin("cardJoker", data["cardJokerTextureId"]);
    const bool isJoker = data["isJoker"].truth();
    setShownIfThere("cardJoker", isJoker);
    for (const char* control : {"cardValue", "cardSuitSmall", "cardSuitLarge"})
        setShownIfThere(control, !isJoker);
    setShownIfThere("cardCharacter", !isJoker && data.has("cardCharacterTextureId"));
    if (isJoker)
        return;
    for (const char* control : {"cardSuitSmall", "cardSuitLarge"})
        skin(control, data["suitTextureId"]);
    if (data.has("cardValueTextureId") && data.has("cardValueColor")) {
        skin("cardValue", data["cardValueTextureId"]);
        if (auto* value = getImage("cardValue", true))
            value->setColor(Color(data["cardValueColor"].toUint32()));
    }
    skin("cardCharacter", data["cardCharacterTextureId"]);
}

void CardFrontVP::describe(Describe<CardFrontVP>& c)
{
    c.base<BaseCardSide>();
}

// The card

Card::Card()
{
    listen(*this, display::EventType::AddedToStage, &Card::addSides);
}

void Card::addSides()
{
    for (const Ref<BaseCardSide>& side : {_front, _back}) {
        if (!side || side->parent() == this)
            continue;
        addChild(side);
        // Views become visible when they have loaded, so hide the wrong side again.
        listen(side->layoutCompleteSignal, &Card::updateVisibility);
    }
    updateVisibility();
}

void Card::setFront(Ref<BaseCardSide> side)
{
    if (!_front)
        _front = std::move(side);
    updateVisibility();
}

void Card::setBack(Ref<BaseCardSide> side)
{
    if (!_back && side) {
        _back = std::move(side);
        _back->setScaleX(-1);
    }
    updateVisibility();
}

void Card::setFrontData(const Value& data)
{
    if (_front)
        _front->setData(data);
}

void Card::setBackData(const Value& data)
{
    if (_back)
        _back->setData(data);
}

void Card::setRotationX(double angle)
{
    ZAZSprite3D::setRotationX(angle);
    updateVisibility();
}

void Card::setRotationY(double angle)
{
    ZAZSprite3D::setRotationY(angle);
    updateVisibility();
}

void Card::swapSides()
{
    if (!_front || !_back)
        return;
    std::swap(_front, _back);
    for (const Ref<BaseCardSide>& side : {_front, _back})
        side->setScaleX(-side->scaleX());
    updateVisibility();
}

void Card::updateVisibility()
{
    if (!stage())
        return;
    const bool facesViewer = stage()->cameraPosition(this).z < 0;
    if (_front)
        _front->setVisible(facesViewer);
    if (_back)
        _back->setVisible(!facesViewer);
}

void Card::describe(Describe<Card>& c)
{
    c.base<ZAZSprite3D>();
    c.property<&Card::front, &Card::setFront>();
    c.property<&Card::back, &Card::setBack>();
    c.writeOnly<&Card::setFrontData>("frontData");
    c.writeOnly<&Card::setBackData>("backData");
    c.operation<&Card::swapSides>();
    c.operation<&Card::updateVisibility>();
}

}
