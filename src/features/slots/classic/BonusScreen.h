#pragma once
#include "resources/resourceTypes/SoundResource.h"
#include "view/BaseView.h"

namespace view {

// Covers a hand-built machine during a bonus game: either the game itself or a transition. Show it with BonusSession::show().
// "RemoveBonusGameSignal" removes it.
class BonusScreen : public BaseView {
protected:
    BonusScreen(std::string theme, std::string layout); // theme: its name without blanks, which selects the sounds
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
