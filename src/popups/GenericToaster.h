#pragma once
#include "popups/GenericToasterData.h"
#include "view/BaseView.h"

namespace display {
class TouchEvent;
}
namespace view {

// Where toasters come up while the lobby runs.
class GenericToasterView : public BaseView {
public:
    static constexpr const char* NAME = "GenericToasterView";
    GenericToasterView()
        : BaseView("genericToasterViewLayout.json")
    {
        setName(NAME);
        _showActivity = false;
    }

    // From its toasters.
    BaseSignal onToasterLoaded{"GenericToasterView_onToasterLoaded"}, onToasterRemoved{"GenericToasterView_onToasterRemoved"};
};

// One of them.
class GenericToaster : public BaseView {
public:
    GenericToaster(dataModel::GenericToasterData, Stage);

protected:
    void registerResources(resources::ResourceBundle&) override;
    void viewLoaded(resources::ResourceBundle&) override;
    void layoutComplete() override;

private:
    void fillPictures();
    void fillLabels();
    void fillButtons();
    void slideIn();
    void stand();
    void hide();
    void remove();
    void touchedItself(const display::TouchEvent&);

    const dataModel::GenericToasterData _data;
    Stage _stage;
    enum class Phase { Coming, Standing, Going } _phase = Phase::Coming;
    bool _isInTheWay = false; // it goes as soon as it has come
    Call _hiding;
    InjectOptional<sounds::ISoundManager> _allSounds;
    Inject<ICelebrations> _celebrations;
};

}
