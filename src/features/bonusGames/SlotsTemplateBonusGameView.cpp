#include "bonusGames/SlotsTemplateBonusGameView.h"
#include "animations/AnimationUtil.h"
#include "device/Input.h"
#include "display/Touch.h"
#include "doors/Slots.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "texts/LocUtil.h"
#include "ui/controls/AnimatedDisplayObjectContainer.h"
#include "ui/controls/VAVIvade.h"

namespace view {

SlotsTemplateBonusGameView::SlotsTemplateBonusGameView(
    const SlotMachineSpec& spec, const std::string& layout, const SlotsOutcome& outcome, Finished finished)
    : BaseView(layout)
    , _spec(&spec)
    , _outcome(&outcome)
    , _finished(std::move(finished))
{
    _addIndividualSounds = false;
    _viewContext.set("theme", spec.theme());
}

void SlotsTemplateBonusGameView::addedToStage()
{
    _gameClock = _processes->createMiniProcessManager("BonusGame");
}

void SlotsTemplateBonusGameView::layoutComplete()
{
    if (_input)
        _input->multiTouch = false; // only one item can be picked at a time
    // Usually the machine has loaded them already; if not, the game starts without them.
    _themeSounds = _resources->loadResource<resources::resourceTypes::SoundBundleResource>(
        "sounds/bundles/" + _spec->theme() + ".amf", bind([this](resources::resourceTypes::SoundBundleResource& sounds) {
            if (localSoundManager())
                localSoundManager()->addSoundBundleResource(sounds);
        }));
}

void SlotsTemplateBonusGameView::removeFromStage()
{
    if (_input)
        _input->multiTouch = true;
    _themeSounds = {};
    _gameClock = nullptr;
    ui::controls::VAVIvade::clearCache();
}

std::string SlotsTemplateBonusGameView::amountText(double chips)
{
    return isSet(chips) ? util::LocUtil::numberToCurrency(std::round(chips), false, false) : ""; // some prizes have no amount
}

void SlotsTemplateBonusGameView::playSound(std::string_view id) const
{
    if (localSoundManager())
        localSoundManager()->play(id, "game");
}

void SlotsTemplateBonusGameView::stopSound(std::string_view id) const
{
    if (localSoundManager())
        localSoundManager()->stopSoundBySoundId(id);
}

void SlotsTemplateBonusGameView::playWinVoiceDialog(std::string_view collection, double odds) const
{
    if (random().uniform() * odds < 1)
        playSound(collection);
}

void SlotsTemplateBonusGameView::play(const std::string& animation, Callback<> complete)
{
    if (!playAnimation(animation, complete))
        clock().after(0, complete);
}

void SlotsTemplateBonusGameView::showAmount(double chips, display::Container& where, Point at, double scale)
{
    if (!layout().hasStyle("pickItemValue"))
        return;
    const Ref<display::DisplayObject> shown = instantiateStyle("pickItemValue", &where, false, false);
    auto* sum = findChildByNameR("sum", dynamic_cast<display::Container&>(*shown));
    write(sum ? sum : shown.get(), amountText(chips));
    shown->setScaleX(scale);
    shown->setScaleY(scale);
    shown->setX(at.x);
    shown->setY(at.y);

    // The animation belongs to the style or to the layout.
    constexpr const char* fade = "killLabelFadeOut";
    const auto remove = bind([shown] { shown->removeFromParent(true); });
    const auto* animated = dynamic_cast<const ui::controls::AnimatedDisplayObjectContainer*>(shown.get());
    if ((animated && animated->hasAnimation(fade)) || !playAnimation(fade, animations::Targets(*shown), remove))
        animations::AnimationUtil::animate(shown.get(), fade, remove);
}

void SlotsTemplateBonusGameView::finish(const Value& result)
{
    std::exchange(_finished, {})(result);
}

}

namespace mediator {

using animations::AnimationUtil;
using display::EventType;
using display::TouchPhase;

void SlotsTemplateBonusGameMediator::onMediatorRegister()
{
    listen(*_remove, [this] { view().removeFromParent(true); });
    _service->startAutoKeepAlive();
}

void SlotsTemplateBonusGameMediator::onMediatorRemove()
{
    _service->stopAutoKeepAlive();
}

Ref<display::DisplayObject> SlotsTemplateBonusGameMediator::showPicture(const char* style, Callback<> complete)
{
    Ref<display::DisplayObject> picture;
    if (layout().hasStyle(style))
        picture = view().instantiateStyle(style, &view(), false, false);
    if (picture)
        picture->setVisible(true);
    AnimationUtil::animate(picture.get(), style, complete);
    return picture;
}

void SlotsTemplateBonusGameMediator::layoutComplete()
{
    setContextValue("totalCredits", std::floor(_player->chips));
    setContextValue("betAmount", game().bet());
    onShowBonusGameInternalIntro();
}

void SlotsTemplateBonusGameMediator::onShowBonusGameInternalIntro()
{
    if (layout().hasStyle("gameIntroStart"))
        game().playSound("game_intro_start");
    _introStart = showPicture("gameIntroStart", bind([this] { showClickToContinue(); }));
}

void SlotsTemplateBonusGameMediator::showClickToContinue()
{
    _isWaitingForTap = true;
    if (layout().hasStyle("continuePage"))
        _continuePage = view().instantiateStyle("continuePage", &view(), false, false);
    else
        _continuePage = getControl("continueButton", true);
    if (!_continuePage)
        return goOn();
    _continuePage->setVisible(true);
    listen(*_continuePage, EventType::Touch, [this](const display::TouchEvent& event) {
        if (event.touch(_continuePage.get(), TouchPhase::Began))
            goOn();
    });
}

void SlotsTemplateBonusGameMediator::goOn()
{
    if (!std::exchange(_isWaitingForTap, false))
        return;
    if (_continuePage)
        _continuePage->setVisible(false);
    game().playSound("bonusStartButton");
    onShowBonusGameInternalIntroEnd();
}

void SlotsTemplateBonusGameMediator::onShowBonusGameInternalIntroEnd()
{
    _introEnd = showPicture("gameIntroEnd", bind([this] {
        if (_introEnd)
            _introEnd->setVisible(false);
        onIntroEnd();
        showStartGameIntro();
    }));
    if (_introStart && _introEnd)
        _introStart->setVisible(false);
}

void SlotsTemplateBonusGameMediator::showStartGameIntro()
{
    game().play("startGameAnimation", bind([this] { onStartGame(); }));
}

void SlotsTemplateBonusGameMediator::playOn(display::DisplayObject& item, const char* animation)
{
    auto* animated = dynamic_cast<ui::controls::AnimatedDisplayObjectContainer*>(&item);
    if (animated && animated->hasAnimation(animation))
        animated->play(animation, false);
}

void SlotsTemplateBonusGameMediator::hover(display::DisplayObject* item)
{
    if (_hovered == item)
        return;
    if (_hovered)
        playOn(*_hovered, "mouseOut");
    if (item)
        playOn(*item, "mouseOver");
    _hovered = item;
}

void SlotsTemplateBonusGameMediator::onShowBonusGameInternalOutro()
{
    if (std::exchange(_isOver, true))
        return;
    showPicture("gameOutro", bind([this] { game().finish(); }));
}

}
