#pragma once
#include "popups/GenericToasterData.h"
#include "view/BaseView.h"

namespace display {
class TouchEvent;
}
namespace model {
class GenericToasterModel;
class LoginModel;
}
namespace view {

// The layer in which toasters appear.
class GenericToasterView : public BaseView {
public:
    static constexpr const char* NAME = "GenericToasterView";
    GenericToasterView()
        : BaseView("genericToasterViewLayout.json")
    {
        setName(NAME);
        _showActivity = false;
    }

    // Dispatched by the toasters
    BaseSignal onToasterLoaded{"GenericToasterView_onToasterLoaded"}, onToasterRemoved{"GenericToasterView_onToasterRemoved"};
};

// A card that slides in, stays for some seconds, and slides out.
class GenericToaster : public BaseView {
public:
    GenericToaster(dataModel::GenericToasterData, Stage);

protected:
    void registerResources(resources::ResourceBundle&) override;
    void viewLoaded(resources::ResourceBundle&) override;
    void layoutComplete() override;
    void layoutFailed() override;
    void removeFromStage() override;
    bool ownsItsArea() const override { return true; } // a tap anywhere closes it

private:
    void fillPictures();
    void fillLabels();
    void fillButtons();
    void slideIn();
    void stand();
    void makeWay();
    void hide();
    void remove();
    void touchedItself(const display::TouchEvent&);

    const dataModel::GenericToasterData _data;
    Stage _stage;
    enum class Phase { Coming, Standing, Going } _phase = Phase::Coming;
    bool _isInTheWay = false; // must leave as soon as it was read
    double _standsSince = 0; // seconds
    Call _hiding;
    Inject<sounds::ISoundManager> _allSounds;
    Inject<ICelebrations> _celebrations;
    Inject<model::GenericToasterModel> _toasters;
    Inject<model::LoginModel> _login;
};

}
