#pragma once
#include "view/BaseDialog2View.h"
#include "view/BaseViewMediator.h"

namespace mediator {

// Gives every dialog its ways out: the "closeButton" of its layout and a tap with three fingers.
class BaseDialog2ViewMediator : public BaseViewMediator {
public:
    view::BaseDialog2View& view() const { return static_cast<view::BaseDialog2View&>(BaseViewMediator::view()); }

protected:
    void postConstruct() override;
    void internalRegisterListeners() override;
    void onAddedToStage() final { onDialogAddedToStage(); }
    void onRemoveFromStage() final { onDialogRemoveFromStage(); }

    virtual void onDialogAddedToStage() { }
    virtual void onDialogRemoveFromStage() { }
    // Who wants to do something first overrides it and ends with the base's.
    virtual void onCloseClick();
    void closeDialog(); // that, without asking anybody
    void playSound(const char* id) const;

private:
    bool _hasTap = false;
    InjectOptional<sounds::ISoundManager> _sounds;
};

// For mediators of one kind of dialog.
template <class V> class DialogMediatorOf : public BaseDialog2ViewMediator {
public:
    V& view() const { return static_cast<V&>(BaseViewMediator::view()); }
};

}
