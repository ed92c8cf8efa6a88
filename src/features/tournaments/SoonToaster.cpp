#include "Kernel.h"
#include "base/Random.h"
#include "core/IStatsController.h"
#include "display/Touch.h"
#include "doors/Celebrations.h"
#include "doors/MakeView.h"
#include "records/GameType.h"
#include "records/IGameSpecs.h"
#include "time/Tween.h"
#include "tournaments/TournamentManager.h"
#include "ui/controls/ZAZButton.h"
#include "view/BaseViewMediator.h"

// A note that the next tournament begins soon.
namespace {

using enums::GameType;

class TournamentManagerView : public view::BaseView {
public:
    static constexpr const char* NAME = "TournamentManagerView"; // other code finds the view by this name
    TournamentManagerView()
        : BaseView("tournamentSoonToasterView.json")
    {
        _showActivity = false;
        setName(NAME);
    }
};

class TournamentManagerViewMediator : public mediator::ViewMediatorOf<TournamentManagerView> {
    // This view exists before any table or machine, so it also starts the tournament clocks.
    void layoutComplete() override
    {
        listen(*_startIsKnown, [this](const Value& time) { _manager->startTournamentStartingTimer(time.date()); });
        listen(*_endIsKnown, [this](const Value& time) { _manager->startSlotsTournamentEndingTimer(time.date()); });
        listen(*_show, &TournamentManagerViewMediator::announce);
        listen(_celebrations->makeWay, [this] {
            if (_stage)
                hideAfter(0);
        });
        addButtonListeners("playButton", [this] { play(); });
        if (auto* box = getControl("containerBox"))
            listen(*box, display::EventType::Touch, [this, box](const display::TouchEvent& event) { touched(event, *box); });
        if (!_specs->hasTournamentSpecs())
            return;
        _manager->startTournamentToasterTimer();
        for (const auto& [name, type] : {std::pair("blackjack", &GameType::BLACKJACK), {"slots", &GameType::SLOTS}}) {
            if (std::ranges::find(*_games, name) != _games->end())
                _types.push_back(*type);
        }
        pickGame();
    }

    void pickGame()
    {
        if (_types.empty())
            return;
        _type = _types[std::min(_types.size() - 1, size_t(random().uniform() * double(_types.size())))];
        for (const auto& [id, type] : {std::pair("bjMarquee", &GameType::BLACKJACK), {"slotsMarquee", &GameType::SLOTS}})
            setShown(id, _type == *type);
    }

    void announce()
    {
        if (_types.empty() || _isDue || _stage)
            return;
        _isDue = true; // it must not cover turning reels or a bonus game
        _celebrations->ask(view::ICelebrations::Offer, bind(&TournamentManagerViewMediator::show));
    }
    void show(view::Stage stage)
    {
        _isDue = false;
        _stage = std::move(stage);
        hideAfter(TOASTER_VISIBLE_DURATION);
        fade(1);
        view().ignoreTaps(getControl("containerBox"));
    }
    void hideAfter(double seconds)
    {
        _hiding = later(seconds, [this] { fade(0); });
    }
    void fade(double alpha)
    {
        auto* box = getControl("containerBox");
        if (!box)
            return;
        if (_fading)
            _fading->kill();
        if (alpha > 0)
            box->setVisible(true);
        _fading = Tween::to(*box, fadeTime, {{"alpha", alpha}}, {.onComplete = bind([this, alpha] {
            if (alpha == 0)
                hidden();
        })});
    }
    void hidden()
    {
        _hiding.cancel();
        _stage = nullptr;
        if (_fading)
            _fading->kill();
        _fading = nullptr;
        if (auto* box = getControl("containerBox")) {
            box->setAlpha(0);
            box->setVisible(false);
        }
        pickGame();
    }

    void touched(const display::TouchEvent& event, display::DisplayObject& box)
    {
        constexpr double whileHovered = 10'000; // seconds
        if (!_hiding.isPending())
            return;
        if (!event.touch(&box))
            hideAfter(TOASTER_VISIBLE_DURATION);
        else if (event.touch(&box, display::TouchPhase::Ended))
            hideAfter(0);
        else if (event.touch(&box, display::TouchPhase::Hover)) {
            hideAfter(whileHovered);
            count("hover");
        }
    }
    void play()
    {
        count("clicked");
        _manager->offerBuyIn(_type);
        hidden();
    }
    void count(const std::string& what) const
    {
        _stats->event({"UI", "tournament_starting_toaster", what + (_type == GameType::SLOTS ? "_slots" : "_bj")});
    }

    static constexpr double TOASTER_VISIBLE_DURATION = 10, fadeTime = 0.5; // seconds
    std::vector<std::string> _types; // games that have tournaments
    std::string _type; // the game that is announced
    bool _isDue = false; // waits in the queue of celebrations
    view::Stage _stage; // held while it is visible
    Call _hiding;
    Ref<Animation> _fading;

    Inject<std::vector<std::string>> _games{"availableGames"};
    Inject<model::IGameSpecs> _specs;
    Inject<model::TournamentManager> _manager;
    Inject<view::ICelebrations> _celebrations;
    Inject<service::IStatsController> _stats;
    Inject<BaseSignal> _startIsKnown{"TournamentStartingCountdownSignal"}, _endIsKnown{"SlotsTournamentEndingCountdownSignal"},
        _show{"ShowTournamentSoonToasterSignal"};
};

}

namespace features {

void installSoonToaster(Kernel& k)
{
    k.mediators.map<TournamentManagerView, TournamentManagerViewMediator>();
    k.injector.value(view::MakeView([] { return make<TournamentManagerView>(); }), TournamentManagerView::NAME);
}

}
