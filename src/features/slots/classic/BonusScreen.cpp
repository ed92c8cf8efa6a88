#include "slots/classic/BonusScreen.h"
#include "ui/controls/VAVIvade.h"

namespace view {

BonusScreen::BonusScreen(std::string theme, std::string layout)
    : BaseView(std::move(layout))
    , _theme(std::move(theme))
{
    _addIndividualSounds = false;
    _waitsForPictures = true;
    _viewContext.set("theme", _theme); // for the layout
}

void BonusScreen::postConstruct()
{
    BaseView::postConstruct();
    listen(*_remove, [this] { removeFromParent(true); });
}

// The machine has loaded the sounds already. If they are late, the game doesn't wait for them.
void BonusScreen::layoutComplete()
{
    _themeSounds = _resources->loadResource<resources::resourceTypes::SoundBundleResource>(
        "sounds/bundles/" + _theme + ".amf", bind([this](resources::resourceTypes::SoundBundleResource& sounds) {
            if (localSoundManager())
                localSoundManager()->addSoundBundleResource(sounds);
        }));
}

void BonusScreen::removeFromStage()
{
    _themeSounds = {};
    ui::controls::VAVIvade::clearCache();
}

}
