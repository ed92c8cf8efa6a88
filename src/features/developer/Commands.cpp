#include "Kernel.h"
#include "base/Log.h"
#include "core/ConsoleModel.h"
#include "core/ErrorManager.h"
#include "core/Expression.h"
#include "core/ProcessManager.h"
#include "developer/Cheats.h"
#include "developer/DebugUtils.h"
#include "display/Display.h"
#include "doors/Bingo.h"
#include "doors/Blackjack.h"
#include "doors/Friends.h"
#include "games/ActionModel.h"
#include "net/Http.h"
#include "resources/ResourceManager.h"
#include "ui/controls/ZAZStageVideo.h"
#include "view/PopupManager.h"

namespace {

// The commands of the console, except those that its window registers itself.
class ConsoleCommands : public Scoped {
public:
    void registerTools();
    void registerCheats();

private:
    // Registers commands that do nothing yet.
    void announce(const char* name, const char* docs)
    {
        _console->registerCommand(name, bind([] {}), docs);
    }
    void announceFor(const char* name, const char* docs)
    {
        _console->registerCommand(name, bind([](const std::string&) {}), docs);
    }
    template <class F> void add(const char* name, F function, const char* docs)
    {
        _console->registerCommand(name, bind(std::move(function)), docs);
    }

    void filter(const std::optional<std::string>& pattern);
    void unfilter();
    void reportError();
    void playVideo();
    void openSandbox(const std::string& what);
    void show(const Bytes& video);
    int32_t tableId() const { return _table ? _table->tableId() : 0; }

    Ref<ui::controls::ZAZStageVideo> _video;
    net::HttpCall _download;

    Inject<display::Display> _display;
    Inject<media::Mixer> _mixer;
    Inject<model::ActionModel> _actions;
    Inject<model::ConsoleModel> _console;
    Inject<net::HttpClient> _http;
    Inject<processes::ProcessManager> _processes;
    Inject<resources::ResourceManager> _resources;
    Inject<service::CheatService> _cheats;
    Inject<service::SlotCheats> _slots;
    InjectOptional<service::IBingoCheats> _bingo;
    Inject<util::ErrorManager> _errors;
    Inject<view::PopupManager> _popups;
    InjectOptional<model::ITableModel> _table;
    InjectOptional<service::IFriendService> _friends;
    InjectOptional<std::string> _videoAddress{"testVideoURL"};
    Inject<BaseSignal> _showStats{"ShowStatsSignal"}, _hideStats{"HideStatsSignal"}, _resetTable{"ResetTableCommandSignal"};
};

void ConsoleCommands::registerTools()
{
    add(
        "showStats", [this] { _showStats->dispatch(); }, "Show the stats view.");
    add(
        "hideStats", [this] { _hideStats->dispatch(); }, "Hide the stats view.");
    add(
        "setfriends",
        [this] {
            if (_friends)
                _friends->getFriends();
        },
        "Resend Facebook friends and initialize friend bar.");
    add(
        "nextAction", [this] { _actions->doneCurrentAction(); }, "Force processing of the next action in the qeueue.");
    add(
        "currentAction",
        [this] {
            const auto& action = _actions->currentAction();
            _console->logDebug(action ? action->text() : "(none)");
        },
        "Print the current action, if any.");
    announce("signals", "Print out all active signals and their listeners.");
    add(
        "profileProcessManager", [this] { _console->logDebug(_processes->profile()); }, "Profiles the process manager.");
    add(
        "profileResourceManager", [this] { _console->logDebug(_resources->profile()); }, "Profiles the resource manager.");
    announce("dumpSignals", "Dump info about signals and listeners.");
    announce("dumpAudio", "Dump all Sound and Sound Bundle Resources.");
    announce("dumpResources", "Dump info about current resources.");
    announce("dumpTextFields", "Dump info about TextField resources.");
    announce("dumpLayers", "Dump info about layers and their children.");
    add(
        "filter", [this](const std::optional<std::string>& pattern) { filter(pattern); },
        "Show current filter, or set a filter (regular expression)");
    add(
        "unfilter", [this] { unfilter(); }, "Clear filter.");
    announce("purchaseComplete", "Dispatch a FacebookServicePurchaseSignal.");
    add(
        "testStageVideo", [this] { playVideo(); }, "Test the stage video tech.");
    announceFor("hide", "[hud, controls, social, jackpot, or collections] Hides a control from view.");
    announceFor("show", "[hud, controls, social, jackpot, or collections] Shows a control to view.");
    announce("exception", "Throw and Error."); // handled by the console itself
    add(
        "error", [this] { reportError(); }, "Report a client error.");
    add(
        "try", [this](const std::string& what) { openSandbox(what); },
        "[colors, chips, pictures, words, scripts, or lookups] A place to try out how they look or work.");
    add(
        "eval", [this](const std::string& text) { _console->logDebug(validator::ExpressionEvaluator::eval(text).toText()); },
        "[expression] What a layout would make of it.");
    _console->untrackLogLabel("/get");
    _console->untrackLogType("trace");
}

void ConsoleCommands::filter(const std::optional<std::string>& pattern)
{
    if (pattern) {
        _console->unfilter();
        _console->logDebug("Setting log filter: " + *pattern);
        _console->filter(*pattern);
    } else
        _console->logDebug(_console->getFilter() ? "Current log filter: " + *_console->getFilter() : "No filter active.");
}

void ConsoleCommands::unfilter()
{
    const auto before = _console->getFilter();
    _console->unfilter();
    _console->logDebug(before ? "Removed log filter: " + *before : "No filter active.");
}

void ConsoleCommands::reportError()
{
    _errors->reportClientError({.name = "Testing",
        .message = "This is an error report test.",
        .stackTrace = "ConsoleCommands::reportError",
        .details = Value::map({{"field1", 1}, {"field2", 2}})});
}

void ConsoleCommands::playVideo()
{
    constexpr size_t largest = 32 << 20;
    if (_videoAddress->empty())
        return _console->logWarning("The configuration names no \"testVideoURL\".");
    _download = _http->send({.address = *_videoAddress, .maxBytes = largest}, {.end = bind([this](const net::HttpAnswer& answer) {
        if (answer.end == net::HttpAnswer::Complete)
            show(answer.body);
        else
            _console->logError("The video did not come.");
    })});
}

void ConsoleCommands::show(const Bytes& video)
{
    if (_video)
        _video->removeFromParent(true);
    _video = make<ui::controls::ZAZStageVideo>(*_mixer);
    listen(_video->videoCompleteSignal, [this] {
        if (auto video = std::exchange(_video, nullptr))
            video->removeFromParent(true);
    });
    _display->topStage().addChild(_video);
    _video->playVideoFromBytes(video);
}

void ConsoleCommands::openSandbox(const std::string& what)
{
    if (what == "scripts")
        return util::ScriptUtil::test();
    if (what == "lookups")
        return util::HiddenStringAllocTest::test();
    _popups->open(what == "colors" ? "ColorTestDialogView"
            : what == "chips"      ? "ChipStackView"
            : what == "pictures"   ? "MovingPicturesView"
                                   : "PokerChatWordWrapSandboxView",
        {.queueable = false});
}

void ConsoleCommands::registerCheats()
{
    announceFor("xp", "[number] Add this amount of xp to your current amount");
    announceFor("reup",
        "[chips, zl, vt, tet, sng]x[number] Adds or subtracts that amount of the currency type, for example (chipsx10000)");
    add(
        "freespins", [this] { _slots->freeSpins(); }, "Slots spin to get Free Spins.");
    add(
        "bonus", [this] { _slots->bonusGame(); }, "Slots spin to get Bonus Game.");
    add(
        "slotsWin", [this](int32_t multiplier) { _slots->win(multiplier); },
        "[multiplier] Slots spin to get at least the desired multiplier on one line.");
    add(
        "symbols", [this](const std::string& code) { _cheats->setReels(code); },
        "[nxSymbol] Slots spin to land on specific symbols, for example \"3xWolf\".");
    add(
        "cards", [this](const std::string& cards) { _cheats->stackShoe(cards, tableId()); },
        "[cards] - Add cards to the shoe, for example \"Ah,Td\" would add an Ace of Hearts and Ten of Diamonds.");
    constexpr struct {
        const char *name, *scenario, *docs;
    } scenarios[] = {
        {"blackjack", "blackjack", "Add cards to deal you a blackjack"},
        {"dealerbj", "dealerblackjack", "Add cards to give the dealer blackjack"},
        {"insurance", "insurance", "Add cards to give the dealer an Ace up"},
        {"split", "split", "Add cards to deal you two identical cards"},
        {"doubledown", "doubledown", "Add cards to deal you an 11"},
        {"dealerbust", "dealerbust", "Add cards to give the dealer a 16."},
    };
    for (const auto& [name, scenario, docs] : scenarios)
        add(
            name, [this, scenario = scenario] { _cheats->scenario(scenario, tableId()); }, docs);
    announceFor("socialspins", "[number] Add/Subtract social spins from the current amount");
    announce("mystery", "Slots spin with random/mystery occurence");
    _console->registerCommand("spinAttribute", bind([](const std::string&, const std::string&) {}),
        "[key] [value] Slots spin with attribute specified");
    announceFor("vip", "[number] Add this amount to your current VIP points");
    announceFor("pokercards",
        "[TableCards]-[YourCards] Both table cards and your cards should be in csv format(ex. As,2h,3d,4c,5s-As,2h  where "
        "s=SPADE, "
        "h= HEART, c=CLUB, d= DIAMOND and A-ACE, 2-9-numbers, T-TEN, J-JACK, Q-QUEEN, K-KING)");
    add(
        "reset", [this] { _resetTable->dispatch(); }, "Force a table ui reset.");
    add(
        "shuffle", [this] { _cheats->shuffle(tableId()); }, "Cause deck to be shuffled");
    add(
        "bingoPowerup",
        [this](const std::string& word) {
            constexpr std::pair<std::string_view, int32_t> powerups[]
                = {{"freedaub", 9001}, {"freedoubledaub", 9002}, {"daubdynamite", 9003}, {"chipsquare", 9004}, {"xpsquare", 9005},
                    {"instantbingo", 9006}, {"honeypotsquare", 9007}};
            const auto* named = std::ranges::find(powerups, word, &std::pair<std::string_view, int32_t>::first);
            if (_bingo)
                _bingo->powerupCheat(named == std::end(powerups) ? 9008 : named->second);
        },
        "Clear powerup inventory of everything but one powerup type");
    add(
        "leaveTable", [] { log(Level::TRACE, "[POKER] leaveTable()"); }, "Leave table");
}

using ActivateConsoleCommand = CallCommand<&ConsoleCommands::registerTools>;
using ActivateZAZSlotsConsoleCommand = CallCommand<&ConsoleCommands::registerCheats>;

}

namespace features {

void installConsoleCommands(Kernel& k)
{
    k.injector.singleton<ConsoleCommands>();
    k.commands.mapOnce<BaseSignal, ActivateConsoleCommand>("ShowConsoleSignal");
    k.commands.mapOnce<BaseSignal, ActivateZAZSlotsConsoleCommand>("ShowConsoleSignal");
}

}
