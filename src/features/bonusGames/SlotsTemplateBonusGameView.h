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

// Base class of the bonus games of template machines: has the machine's theme sounds and a clock of its own, and reports the
// end.
class SlotsTemplateBonusGameView : public BaseView {
public:
    using SlotMachineSpec = dataModel::spec::SlotMachineSpec;
    using BonusOutcome = dataModel::bonus::BonusOutcome;
    using SlotsOutcome = data::betable::SlotsOutcome; // the outcome that contains the bonus result
    using Finished = Callback<const Value&>;
    SlotsTemplateBonusGameView(const SlotMachineSpec&, const std::string& layout, const SlotsOutcome&, Finished);

    const SlotMachineSpec& spec() const { return *_spec; }
    const BonusOutcome& outcome() const { return *_outcome->bonusResult; }
    const std::string& pteName() const { return _outcome->pteName; }
    static std::string amountText(double chips); // rounded to whole chips; empty if not set
    double bet() const { return isSet(outcome().bet) ? outcome().bet : 0; }

    void playSound(std::string_view id) const; // the id of a sound or of a collection
    void stopSound(std::string_view id) const;
    void playWinVoiceDialog(std::string_view collection, double odds) const; // plays it in one of `odds` calls, at random
    // Plays an animation of the layout. Without it, `complete` is called in the next frame.
    void play(const std::string& animation, Callback<> complete);
    // Shows an amount that rises from the place where it was won.
    void showAmount(double chips, display::Container& where, Point at, double scale = 1);
    void finish(const Value& result = {}); // call it once: the machine continues

private:
    void addedToStage() override;
    void layoutComplete() override;
    void removeFromStage() override;

    const Ref<const SlotMachineSpec> _spec;
    const Ref<const SlotsOutcome> _outcome;
    Finished _finished;
    Ref<processes::MiniProcessManager> _gameClock; // called "BonusGame" in layouts
    resources::ResourceRef<resources::resourceTypes::SoundBundleResource> _themeSounds;
    Inject<processes::ProcessManager> _processes;
    Inject<resources::ResourceManager> _resources;
    InjectOptional<device::Input> _input;
};

}

namespace mediator {

// Runs the phases of a bonus game: "gameIntroStart", a page that waits for a tap, "gameIntroEnd", the game itself, and
// "gameOutro". Layouts may leave out any of them. The session is kept alive, since the player may take any time.
class SlotsTemplateBonusGameMediator : public BaseViewMediator {
protected:
    view::SlotsTemplateBonusGameView& game() const { return static_cast<view::SlotsTemplateBonusGameView&>(view()); }

    void onMediatorRegister() override;
    void onMediatorRemove() override;
    void layoutComplete() override;

    // The phases. Each version here starts the next one, so an override either calls it or does that itself.
    virtual void onShowBonusGameInternalIntro();
    virtual void showClickToContinue();
    virtual void onShowBonusGameInternalIntroEnd();
    virtual void onIntroEnd() { } // the board is about to appear
    virtual void showStartGameIntro();
    virtual void onStartGame() = 0;
    virtual void onShowBonusGameInternalOutro(); // call it when the game is over

    static std::string amountText(double chips) { return view::SlotsTemplateBonusGameView::amountText(chips); }
    // Plays it if the item has it, without stopping its other animations.
    static void playOn(display::DisplayObject&, const char* animation);
    void hover(display::DisplayObject*); // the item under the pointer; null: none

private:
    Ref<display::DisplayObject> showPicture(const char* style, Callback<> complete);
    void goOn(); // the player has tapped

    Ref<display::DisplayObject> _introStart, _introEnd, _continuePage;
    Weak<display::DisplayObject> _hovered;
    bool _isWaitingForTap = false, _isOver = false;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::ISlotsService> _service;
    Inject<BaseSignal> _remove{"RemoveBonusGameSignal"}; // the player leaves the machine
};

}
