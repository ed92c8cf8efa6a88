#include "Kernel.h"
#include "base/Log.h"
#include "core/ConsoleModel.h"
#include "core/ErrorManager.h"
#include "core/FPSTracker.h"
#include "core/IStatsController.h"
#include "diagnostics/Captures.h"
#include "diagnostics/LowFPSSignal.h"
#include "display/Display.h"
#include "display/Gestures.h"
#include "display/ImageFiles.h"
#include "display/Quad.h"
#include "doors/HostPage.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/ActiveExperiments.h"
#include "server/ExperimentModel.h"
#include "slots/machine/MachinePart.h"
#include "time/Tween.h"

namespace service {

void CaptureScreenshotService::uploadScreenshot(const Bytes& png)
{
    post("capture/screenshot", Fields(png),
        [this](const Value& answer) {
            log(Level::DEBUG, "CAPTURE_SCREENSHOT. request complete");
            _screenshotId = answer["captureId"].textOr(_screenshotId);
        },
        {.mayFail = true});
}

void CaptureConsoleService::uploadConsole(const std::vector<std::string>& lines)
{
    std::string all;
    for (const std::string& line : lines)
        all += line + "\n";
    post("capture/console", {{"consoleLog", all}},
        [this](const Value& answer) {
            log(Level::DEBUG, "CAPTURE_CONSOLE. request complete");
            _consoleId = answer["captureId"].textOr(_consoleId);
        },
        {.mayFail = true});
}

bool Captures::areAllowed() const
{
    return *_isDeveloper || _experiments->variant(enums::ActiveExperiments::FOUR_FINGER_ERROR_LOGGER) == "on";
}

void Captures::sendScreen()
{
    _screenshots->uploadScreenshot(display::writePng(_display->picture()));
}

void Captures::sendConsole()
{
    std::vector<std::string> lines;
    for (const auto& line : _console->consoleHistory())
        lines.push_back(line.text);
    _consoles->uploadConsole(lines);
}

}

namespace {

// A tap with four fingers sends a screenshot and the log to the developers.
class MobileTapErrorReporter : public Scoped {
public:
    void start()
    {
        if (!_tap.isConnected())
            _tap = _display->stage().gestures().tap(_display->stage(), 4, bind(&MobileTapErrorReporter::report));
    }
    void kill() { _tap.disconnect(); }

private:
    void report()
    {
        if (!_captures->areAllowed())
            return;
        _captures->sendScreen();
        _errors->reportClientError({.name = "Reporting Console Log", .forceLog = true, .consoleLines = 100});
        flash();
    }

    void flash()
    {
        display::Stage& stage = _display->stage();
        if (_flash)
            _flash->removeFromParent(true);
        _flash = make<display::Quad>(stage.size().width, stage.size().height, 0x8F6464);
        _flash->setAlpha(0.5);
        _flash->setTouchable(false);
        stage.addChild(_flash);
        Tween::to(*_flash, 1, {{"alpha", 0}}, {.onComplete = bind([flash = _flash] { flash->removeFromParent(true); })});
    }

    Connection _tap;
    Ref<display::Quad> _flash;
    Inject<display::Display> _display;
    Inject<service::Captures> _captures;
    Inject<util::ErrorManager> _errors;
};

// Reports the frame rate to the server once a minute.
class FrameRateReport : public Scoped {
public:
    void start()
    {
        if (!_clock.isPending())
            _clock = every(period, &FrameRateReport::sample);
    }

private:
    static constexpr double period = 15, lowest = 10; // seconds; frames per second
    static constexpr int periods = 4;

    void sample()
    {
        const double rate = std::round(_tracker->averageFps());
        _lowOnes += rate < lowest;
        if (++_samples < periods)
            return;
        log(Level::INFO, "Reporting FPS Stat to Server: " + std::to_string(toInt32(rate)));
        if (rate > 0)
            _stats->event({"Player", "fps"}, toUint32(rate));
        if (_lowOnes == periods)
            _low->dispatch(toInt32(rate));
        _samples = _lowOnes = 0;
    }

    int _samples = 0, _lowOnes = 0;
    Call _clock;
    Inject<util::FPSTracker> _tracker;
    Inject<signals::LowFPSSignal> _low;
    Inject<service::IStatsController> _stats;
};

// A web page around the game can offer a simpler one.
class LowFPSCommand : public Command {
public:
    void execute()
    {
        if (_page)
            _page->call("onLowFPS", {});
    }

private:
    InjectOptional<service::IHostPage> _page;
};

class StartDiagnosticsCommand : public Command {
public:
    void execute()
    {
        _taps->start();
        _frames->start();
    }

private:
    Inject<MobileTapErrorReporter> _taps;
    Inject<FrameRateReport> _frames;
};

// At a slot machine, two keys send the screenshot and the log.
class CaptureKeys : public mediator::MachinePart {
public:
    explicit CaptureKeys(mediator::SlotMachineMediator& machine)
        : MachinePart(machine)
    {
    }
    void setUp() override { listen(*view().stage(), display::EventType::KeyUp, &CaptureKeys::keyUp); }

private:
    void keyUp(const display::KeyEvent& key)
    {
        if (!_player->usesShortcuts() || !_captures->areAllowed())
            return;
        if (key.code == device::Key::Slash)
            _captures->sendScreen();
        else if (key.code == device::Key::Backslash)
            _captures->sendConsole();
    }

    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::Captures> _captures;
};

}

namespace features {

void installDiagnostics(Kernel& k)
{
    k.injector.singleton<service::CaptureConsoleService>();
    k.injector.singleton<service::CaptureScreenshotService>();
    k.injector.singleton<service::Captures>();
    k.commands.map<signals::LowFPSSignal, LowFPSCommand>();
    k.injector.singleton<MobileTapErrorReporter>();
    k.injector.singleton<FrameRateReport>();
    k.commands.map<BaseSignal, StartDiagnosticsCommand>("GameInteractiveSignal");
    mediator::addMachinePart<CaptureKeys>(k.injector);
}

}
