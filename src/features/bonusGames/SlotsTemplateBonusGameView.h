#pragma once
#include "machines/PickBonus.h"
#include "machines/SlotMachineSpec.h"
#include "resources/resourceTypes/SoundResource.h"
#include "view/BaseViewMediator.h"

namespace device {
class Input;
}
namespace model {
class ZAZSlotsPlayerModel;
}
namespace service {
class ISlotsService;
}

namespace view {

// What all games within slot machines have in common: the machine's theme, a clock of their own, and an end.
class SlotsTemplateBonusGameView : public BaseView {
public:
    using SlotMachineSpec = dataModel::spec::SlotMachineSpec;
    using BonusOutcome = dataModel::bonus::BonusOutcome;
    using SlotsOutcome = data::betable::SlotsOutcome; // that has a bonus result
    using Finished = Callback<const Value&>;
    SlotsTemplateBonusGameView(const SlotMachineSpec&, const std::string& layout, const SlotsOutcome&, Finished);

    const SlotMachineSpec& spec() const { return *_spec; }
    const BonusOutcome& outcome() const { return *_outcome->bonusResult; }
    const std::string& pteName() const { return _outcome->pteName; }
    static std::string amountText(double chips); // whole ones
    double bet() const { return isSet(outcome().bet) ? outcome().bet : 0; }

    void playSound(std::string_view id) const; // or one of a collection
    void stopSound(std::string_view id) const;
    // One of the layout's animations. Without it, `complete` comes with the next frame.
    void play(const std::string& animation, Callback<> complete);
    // A sum that rises from where it was won.
    void showAmount(double chips, display::Container& where, Point at, double scale = 1);
    void finish(const Value& result = {}); // the machine goes on; once

private:
    void addedToStage() override;
    void layoutComplete() override;
    void removeFromStage() override;

    const Ref<const SlotMachineSpec> _spec;
    const Ref<const SlotsOutcome> _outcome;
    Finished _finished;
    Ref<processes::MiniProcessManager> _gameClock; // "BonusGame" in layouts
    resources::ResourceRef<resources::resourceTypes::SoundBundleResource> _themeSounds;
    Inject<processes::ProcessManager> _processes;
    Inject<resources::ResourceManager> _resources;
    InjectOptional<device::Input> _input;
};

}

namespace mediator {

// Leads through a game: a picture, a page that waits for a tap, another picture, the play itself, and its end. The layout has
// what it wants of these. It waits for the player, however long he is away.
class SlotsTemplateBonusGameMediator : public BaseViewMediator {
protected:
    view::SlotsTemplateBonusGameView& game() const { return static_cast<view::SlotsTemplateBonusGameView&>(view()); }

    void onMediatorRegister() override;
    void onMediatorRemove() override;
    void layoutComplete() override;

    virtual void onIntroEnd() { } // the board is about to show
    virtual void onStartGame() = 0;
    void showOutro(); // the game is over

    static std::string amountText(double chips) { return view::SlotsTemplateBonusGameView::amountText(chips); }
    static void playOn(display::DisplayObject&, const char* animation); // beside what runs on it, if it has that one
    void hover(display::DisplayObject*); // the pointer is over this thing, or over none

private:
    Ref<display::DisplayObject> showPicture(const char* style, Callback<> complete);
    void showContinuePage();
    void goOn();

    Ref<display::DisplayObject> _introStart, _introEnd, _continuePage;
    Weak<display::DisplayObject> _hovered;
    bool _isWaitingForTap = false, _isOver = false;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::ISlotsService> _service;
};

}
