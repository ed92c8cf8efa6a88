#pragma once
#include "resources/resourceTypes/SoundResource.h"
#include "view/BaseView.h"

namespace view {

// Covers a hand-built machine while a bonus game is played: the game itself, or the way there and back. Whoever opens one gives
// it to BonusSession::show(). It leaves with "RemoveBonusGameSignal" wherever it stands.
class BonusScreen : public BaseView {
protected:
    BonusScreen(std::string theme, std::string layout); // whose sounds it has, blanks left out
    void postConstruct() override;
    void layoutComplete() override;
    void removeFromStage() override;

private:
    const std::string _theme;
    resources::ResourceRef<resources::resourceTypes::SoundBundleResource> _themeSounds;
    Inject<resources::ResourceManager> _resources;
    Inject<BaseSignal> _remove{"RemoveBonusGameSignal"};
};

}
