#pragma once
#include "ui/controls/ZAZSprite3D.h"
#include "view/BaseView.h"

namespace ui::controls {

// One side of a card. Its data contain the names of the textures to show.
class BaseCardSide : public view::BaseView {
public:
    explicit BaseCardSide(std::string viewLayoutUrl);
    void setData(const Value&); // can be called before the layout has loaded
    static void describe(Describe<BaseCardSide>&);

protected:
    void layoutComplete() override;
    virtual void show(const Value& /*data*/) { }
    void skin(const char* control, const Value& textureId, const char* property = "texture");

private:
    Value _waiting;
};

class CardBackVP : public BaseCardSide {
public:
    CardBackVP();
    static void describe(Describe<CardBackVP>&);

private:
    void show(const Value&) override;
};

class CardFrontVP : public BaseCardSide {
public:
    CardFrontVP();
    static void describe(Describe<CardFrontVP>&);

private:
    void show(const Value&) override;
};

// A card that can be turned in 3D. Only the side that faces the viewer is visible.
class Card : public ZAZSprite3D {
public:
    Card();
    const Ref<BaseCardSide>& front() const { return _front; }
    void setFront(Ref<BaseCardSide>); // can only be set once
    const Ref<BaseCardSide>& back() const { return _back; }
    void setBack(Ref<BaseCardSide>);
    void setFrontData(const Value&);
    void setBackData(const Value&);
    void setRotationX(double) override;
    void setRotationY(double) override;
    void swapSides(); // what was the back is then the front
    void updateVisibility();
    static void describe(Describe<Card>&);

private:
    void addSides();
    Ref<BaseCardSide> _front, _back;
};

}
