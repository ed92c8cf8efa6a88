#include "support/TestDevice.h"
#include <filesystem>
#include <fstream>

namespace fs = std::filesystem;

namespace {

// A signal ends the program. SDL would turn it into a click on the window's close button: the running test would fail without a
// visible reason, and the next ones would go on.
const int signalsEndTests = setenv("SDL_NO_SIGNAL_HANDLERS", "1", 1);

// The game speaks English in the tests, whatever the language of this computer.
const int testsAreInEnglish = setenv("LANG", "C.UTF-8", 1) + unsetenv("LANGUAGE");

}

TestHome::TestHome()
{
    path = (fs::temp_directory_path() / "home-XXXXXX").string();
    if (!mkdtemp(path.data()))
        throw std::runtime_error("no folder for a test: " + path);
    fs::create_directory(path + "/app");
}

TestHome::~TestHome()
{
    std::error_code ignored;
    fs::remove_all(path, ignored);
}

void TestHome::write(const std::string& file, std::string_view content) const
{
    fs::create_directories(fs::path(path + "/" + file).parent_path());
    std::ofstream(path + "/" + file) << content;
}

TestDevice::TestDevice()
{
    options.offscreen = true;
    options.panels = false;
    options.home = home.path;
    options.content = home.path + "/app";
    device::installDevice(kernel, options);
}

void TestDevice::restart()
{
    _kernel.emplace();
    device::installDevice(kernel, options);
}
