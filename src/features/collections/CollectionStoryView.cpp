#include "collections/CollectionStoryView.h"
#include "animations/AnimationUtil.h"
#include "base/Log.h"
#include "collections/Collected.h"
#include "machines/SlotMachineSpec.h"
#include "records/IGameSpecs.h"
#include "reflect/Describe.h"
#include "slots/machine/SlotMachineView.h"
#include "texts/Translation.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZImage.h"
#include "view/PopupManager.h"

namespace view {

using animations::AnimationUtil;
using dataModel::spec::CollectibleSpec;
using util::i18n::Translation;

namespace {

constexpr const char *bundle = "StorySlots", *running = "playStory";
constexpr double betweenSteps = 1, untilPopupsClose = 3; // seconds

}

CollectionStoryView::CollectionStoryView(const std::string& layout, SlotMachineView& machine)
    : BaseView(layout)
    , _machine(&machine)
{
    _showActivity = false;
    _viewContext.set("theme", machine.themeName());
}

void CollectionStoryView::addedToStage()
{
    _clock = _processes->createMiniProcessManager("CollectionStory");
}

void CollectionStoryView::removeFromStage()
{
    _next.cancel();
    _clock->tweens.completeAll();
    _clock = nullptr;
}

void CollectionStoryView::layoutComplete()
{
    listen(getButton("closeStoryButton", true), display::EventType::Triggered, [this] { closeStory(); });
    if (!_steps.empty() || !_found.empty())
        startStep();
}

void CollectionStoryView::initStoryAndPlay(const dataModel::spec::SlotMachineSpec& machine, int32_t collectible)
{
    const auto set = _specs->getSpec<model::Collected::Spec>(machine.collectionSpecId);
    if (!set) {
        log(Level::WARNING, "asked to show story with no collection set");
        return storyAnimationComplete.dispatch();
    }
    _theme = machine.theme();
    const std::string chapter = "Story_" + std::to_string(_collected->numFound(*set));
    const auto isTold
        = [this](const std::string& step) { return Translation::forceGet(bundle, _theme + "_" + step).has_value(); };
    if (isTold(chapter)) {
        _steps.push_back(chapter);
    } else {
        int part = 0;
        for (; isTold(chapter + "_" + std::to_string(part)); ++part)
            _steps.push_back(chapter + "_" + std::to_string(part));
        if (part == 0)
            log(Level::WARNING, "Can not find " + _theme + "_" + chapter + "text.");
    }
    _found.push_back(_specs->getSpec<CollectibleSpec>(collectible));
    if (isLoaded() && !_isPlaying)
        startStep();
}

void CollectionStoryView::startStep()
{
    _isPlaying = true;
    if (_popups->isModalShown())
        return (void)(_next = _clock->clock().after(untilPopupsClose, bind([this] { startStep(); })));
    setShownIfThere("closeStoryButton", true);
    setShownIfThere("dimmedBg", true);
    Ref<const CollectibleSpec> found;
    if (!_found.empty()) {
        found = _found.front();
        _found.pop_front();
    }
    if (found) {
        if (auto* picture = getZAZImage("collectibleImage", true))
            picture->setImageUrl(found->imageUrl());
        AnimationUtil::animate(getControl("collectionShineContainer", true), "shineCollectible");
    }
    std::string step;
    if (!_steps.empty()) {
        step = _steps.front();
        _steps.pop_front();
    }
    const std::string text = Translation::forceGet(bundle, _theme + "_" + step).value_or("");
    auto *left = getLocLabel("storyText_left", true), *right = getLocLabel("storyText_right", true);
    for (auto* label : {left, right}) {
        if (label)
            label->setPlainText(text);
    }
    layout().invalidateControls(); // a long text begins higher
    if (!left && !right)
        log(Level::WARNING, "Could not find control called StoryText");
    _clock->tweens.complete(running);
    if (const Ref<Animation> told
        = layout().animation.playAnimation(step, animations::Targets(*this), bind([this] { endStep(); }), layout())) {
        _clock->tweens.add(running, told);
        return incrementThemeMusicSignal.dispatch();
    }
    log(Level::WARNING, "Could not find Animation called " + step);
    if (!hasControl("closeStoryButton")) // without that button the player could not end the story
        finish();
}

void CollectionStoryView::endStep()
{
    if (_steps.empty())
        finish();
    else
        _next = _clock->clock().after(betweenSteps, bind([this] { startStep(); }));
}

void CollectionStoryView::finish()
{
    setShownIfThere("dimmedBg", false);
    setShownIfThere("closeStoryButton", false);
    _isPlaying = false;
    storyAnimationComplete.dispatch();
}

void CollectionStoryView::closeStory()
{
    _steps.clear();
    _next.cancel();
    _clock->tweens.complete(running);
    if (auto* figures = getControl("StoryElements", true)) {
        AnimationUtil::stop(figures);
        AnimationUtil::animate(figures, "resetAnims");
    }
    finish();
}

void CollectionStoryView::playSlotAnimation(const std::string& animation, const std::string& target, const Value& vars)
{
    if (!_machine)
        return;
    auto* control = target.empty() ? nullptr : _machine->getControl(target, true);
    if (!control)
        _machine->playAnimation(animation, vars);
    else if (!AnimationUtil::animate(control, animation))
        _machine->playAnimation(animation, *control, vars);
}

void CollectionStoryView::describe(Describe<CollectionStoryView>& c)
{
    c.base<BaseView>();
    c.operation<&CollectionStoryView::playSlotAnimation>();
}

}
