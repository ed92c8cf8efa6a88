#pragma once
#include "display/Bitmap.h"
#include "player/BasePlayerService.h"

namespace display {
class Display;
}
namespace model {
class ConsoleModel;
class ExperimentModel;
}

namespace service {

// These services upload a screenshot or the console's log for the developers. They keep the server's id of the last upload.
class CaptureScreenshotService : public BasePlayerService {
public:
    void uploadScreenshot(const Bytes& png);
    const std::string& screenshotId() const { return _screenshotId; }

private:
    std::string _screenshotId;
};

class CaptureConsoleService : public BasePlayerService {
public:
    void uploadConsole(const std::vector<std::string>& lines);
    const std::string& consoleId() const { return _consoleId; }

private:
    std::string _consoleId;
};

// Sends screenshots and logs. Only developers and players of an experiment may do that.
class Captures : public Object {
public:
    bool areAllowed() const;
    void sendScreen();
    void sendConsole();

private:
    Inject<CaptureConsoleService> _consoles;
    Inject<CaptureScreenshotService> _screenshots;
    Inject<display::Display> _display;
    Inject<model::ConsoleModel> _console;
    Inject<model::ExperimentModel> _experiments;
    InjectOptional<bool> _isDeveloper{"developerTools"};
};

}
