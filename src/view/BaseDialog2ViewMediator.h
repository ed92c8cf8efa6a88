#pragma once
#include "view/BaseDialog2View.h"
#include "view/BaseViewMediator.h"

namespace mediator {

// Lets the player close a dialog with the "closeButton" of its layout or a tap with three fingers.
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
    // To do something before the dialog closes, override this and call the base version at the end.
    virtual void onCloseClick();
    void closeDialog(); // closes the dialog without calling onCloseClick()
    void playSound(const char* id) const;

private:
    bool _hasTap = false, _hasClicked = false;
    Inject<sounds::ISoundManager> _sounds;
};

// For mediators of one class of dialogs.
template <class V> class DialogMediatorOf : public BaseDialog2ViewMediator {
public:
    V& view() const { return static_cast<V&>(BaseViewMediator::view()); }
};

}
