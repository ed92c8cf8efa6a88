#include "bingo/BingoTemplateView.h"
#include "base/Log.h"
#include "base/Text.h"
#include "records/IGameSpecs.h"
#include "reflect/Describe.h"
#include "resources/ResourceManager.h"
#include "resources/resourceTypes/SoundResource.h"
#include "texts/Translation.h"
#include "time/Tween.h"
#include "ui/controls/VAVIvade.h"
#include <numbers>

namespace view {

using resources::resourceTypes::SoundBundleResource;

namespace {

constexpr const char *intro = "intro", *dial = "dial";

// The translated name of a hall, for example of "Ferry Hall".
std::string titleOf(std::string hall)
{
    std::string key = hall;
    std::ranges::transform(key, key.begin(), [](char c) { return c == ' ' ? '_' : lowerCase(c); });
    return util::i18n::Translation::forceGet("Bingo", key).value_or(std::move(hall));
}

}

BingoTemplateView::BingoTemplateView(int32_t specId, const std::string& layout)
    : BaseView(layout)
    , _specId(specId)
    , _loadStartTime(now())
{
    _showActivity = _addIndividualSounds = false;
    trackProgress = trackLoaderProgress = true;
    _waitsForPictures = true;
}

void BingoTemplateView::postConstruct()
{
    _spec = _specs->getSpec<dataModel::spec::BingoLocationSpec>(_specId);
    if (_spec) {
        _themeName = _spec->themeName();
        _viewContext = _spec->plainFields();
        _viewContext.set("themeTitle", titleOf(_spec->theme));
    }
    _viewContext.set("theme", _themeName);
    _viewContext.set("controlsName", "phoneControls");
    for (const char* text : {"bingosLeft", "playerCards", "minigamePrice"}) // unknown until the player has a place
        _viewContext.set(text, "");
    BaseView::postConstruct();
}

void BingoTemplateView::addedToStage()
{
    _clock = _processes->createMiniProcessManager("BingoWindow");
    _particleClock = _processes->createMiniProcessManager("BingoWindow_Particles");
}

void BingoTemplateView::registerResources(resources::ResourceBundle&)
{
    if (!localSoundManager())
        return;
    localSoundManager()->silenced = true; // until the theme's sounds are loaded
    _themeSounds = _resources->loadResource<SoundBundleResource>(
        "sounds/bundles/" + _themeName + ".amf", bind([this](SoundBundleResource& sounds) {
            if (!localSoundManager())
                return;
            localSoundManager()->addSoundBundleResource(sounds);
            localSoundManager()->silenced = false;
            if (isLoaded())
                localSoundManager()->playMusicFromList("mainMusic");
            soundBundleLoadedSignal.dispatch();
        }));
}

void BingoTemplateView::layoutComplete()
{
    _hideLobby->dispatch(true); // stops all music
    if (localSoundManager())
        localSoundManager()->playMusicFromList("mainMusic");
    if (_spec) {
        const std::string& currency = _spec->catchUpCurrency;
        const char* icon = currency == "ZOLTS" || currency == "ZOL_TS" ? "catchUpZolts"
            : currency == "CHIPS"                                      ? "catchUpChips"
            : currency == "BINGO_BEANS"                                ? "catchUpBingoBeans"
                                                                       : nullptr;
        if (auto* control = icon ? getControl(icon) : nullptr)
            control->setVisible(true);
        write("catchUpButton", std::to_string(_spec->catchUpCost));
    }
    for (int i = 0; i < getControlGroupLength("calledNumbers"); ++i) {
        auto* place = dynamic_cast<display::Container*>(getControlFromGroup("calledNumbers", i));
        for (int display = 0; place && display < 2; ++display) { // each number exists twice: not called yet, and called
            write(findChildByNameR("numberText", *place, display), std::to_string(i + 1));
        }
    }
    setPercent(0, 0);
}

void BingoTemplateView::removeFromStage()
{
    for (auto* clock : {&_clock, &_particleClock})
        std::exchange(*clock, nullptr)->dispose();
    ui::controls::VAVIvade::clearCache();
}

void BingoTemplateView::setPercent(double fraction, double seconds)
{
    auto* turning = getControl("rotateMe");
    if (!turning)
        return;
    processManager().tweens.kill(dial);
    const double angle = fraction * 2 * std::numbers::pi;
    if (seconds > 0)
        processManager().tweens.add(dial, Tween::to(*turning, seconds, {{"rotation", angle}}, {.ease = ease::linear}));
    else
        turning->setRotation(angle);
}

void BingoTemplateView::doIntro()
{
    processManager().tweens.kill(intro);
    if (const auto animation = playAnimation(intro))
        processManager().tweens.add(intro, animation);
}

void BingoTemplateView::finishIntro()
{
    processManager().tweens.complete(intro);
}

void BingoTemplateView::describe(Describe<BingoTemplateView>& c)
{
    c.base<BaseView>();
    c.operation<&BingoTemplateView::setPercent>();
    c.operation<&BingoTemplateView::doIntro>();
    c.operation<&BingoTemplateView::finishIntro>();
}

}
