#pragma once
#include "bingo/BingoData.h"
#include "resources/ResourceRef.h"
#include "view/BaseView.h"

namespace model {
class IGameSpecs;
}

namespace view {

// A bingo hall. Layout and sounds depend on its theme.
class BingoTemplateView : public BaseView {
public:
    BingoTemplateView(int32_t specId, const std::string& layout);
    int32_t specId() const { return _specId; }
    const std::string& themeName() const { return _themeName; }
    double secondsSinceLoadStart() const { return now() - _loadStartTime; }
    Signal<> soundBundleLoadedSignal; // the theme's sounds can be played

    void setPercent(double fraction, double seconds); // turns the dial of the powerup meter
    void doIntro();
    void finishIntro();
    static void describe(Describe<BingoTemplateView>&);

protected:
    void postConstruct() override;
    void addedToStage() override;
    void registerResources(resources::ResourceBundle&) override;
    void layoutComplete() override;
    void removeFromStage() override;

private:
    const int32_t _specId;
    const double _loadStartTime;
    std::string _themeName;
    Ref<const dataModel::spec::BingoLocationSpec> _spec;
    Ref<processes::MiniProcessManager> _clock, _particleClock; // named clocks for the layout's animations and particles
    resources::ResourceRef<resources::resourceTypes::SoundBundleResource> _themeSounds;
    Inject<model::IGameSpecs> _specs;
    Inject<processes::ProcessManager> _processes;
    Inject<resources::ResourceManager> _resources;
    Inject<BaseSignal> _hideLobby{"HideLobbySignal"};
};

}
