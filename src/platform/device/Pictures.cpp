#include "device/Pictures.h"
#include "base/Log.h"
#include "base/Text.h"
#include "device/Files.h"
#include "device/Script.h"
#include "time/MainLoop.h"
#include <filesystem>
#include <fstream>

namespace device {

namespace {

namespace fs = std::filesystem;

constexpr const char *samples = "sandbox/pictures", *camera = "pictures.camera";
constexpr size_t largestPicture = 32 << 20, longestList = 200;

bool isPicture(const fs::path& path)
{
    const std::string ending = lowerCase(path.extension().string());
    return ending == ".png" || ending == ".jpg" || ending == ".jpeg" || ending == ".webp";
}

// Reads a line like XDG_PICTURES_DIR="$HOME/Bilder" from the user's settings.
fs::path pictureFolder()
{
    const char* home = std::getenv("HOME");
    if (!home)
        return {};
    std::ifstream settings(std::string(home) + "/.config/user-dirs.dirs");
    constexpr std::string_view name = "XDG_PICTURES_DIR=\"", variable = "$HOME";
    for (std::string line; std::getline(settings, line);) {
        if (!line.starts_with(name) || !line.ends_with('"'))
            continue;
        std::string folder = line.substr(name.size(), line.size() - name.size() - 1);
        return folder.starts_with(variable) ? home + folder.substr(variable.size()) : folder;
    }
    return std::string(home) + "/Pictures";
}

}

std::vector<Pictures::Found> Pictures::find() const
{
    std::vector<Found> found;
    for (const std::string& path : _files->list(Place::App, samples)) {
        if (isPicture(path))
            found.push_back({fs::path(path).filename().string(), path, true});
    }
    size_t own = found.size();
    std::error_code error;
    for (fs::directory_iterator at(pictureFolder(), error), end; !error && at != end && found.size() < longestList;
         at.increment(error)) {
        std::error_code unknown;
        if (isPicture(at->path()) && at->is_regular_file(unknown) && at->file_size(unknown) <= largestPicture && !unknown)
            found.push_back({at->path().filename().string(), at->path().string(), false});
    }
    std::sort(found.begin() + own, found.end(), [](const Found& one, const Found& other) { return one.name < other.name; });
    return found;
}

Bytes Pictures::read(const Found& picture) const
{
    if (picture.isSample)
        return _files->read(Place::App, picture.path, largestPicture).value_or(Bytes());
    std::ifstream file(picture.path, std::ios::binary);
    std::string content(largestPicture + 1, '\0');
    file.read(content.data(), std::streamsize(content.size()));
    content.resize(file.gcount());
    return content.size() > largestPicture ? Bytes() : Bytes(std::move(content));
}

bool Pictures::hasCamera() const
{
    return _script->knows(camera) || (_script->hasPlayer() && !_files->list(Place::App, samples).empty());
}

void Pictures::takePhoto(Callback<std::string, Bytes> done)
{
    if (_script->knows(camera))
        return ask(camera, std::move(done));
    if (hasCamera())
        return look(0, std::move(done));
    log(Level::ERROR, "Mobile Camera is not available!");
    mainLoop().post([done] { done("NOT_SUPPORTED", Bytes()); });
}

void Pictures::look(size_t at, Callback<std::string, Bytes> done)
{
    const std::vector<std::string> sitters = _files->list(Place::App, samples);
    const Bytes seen = _files->read(Place::App, sitters[at % sitters.size()], largestPicture).value_or(Bytes());
    Act act{.name = camera};
    act.panel = {.title = "Camera", .picture = seen, .buttons = {"Take", "Again", "Cancel"}};
    act.answers = {outcome("OK"), outcome("AGAIN"), outcome("CANCELED")};
    _script->ask(std::move(act), bind([this, at, seen, done](const Value& answer) {
        const std::string status = answer["answer"].toText();
        if (status == "AGAIN")
            return look(at + 1, done);
        done(status == "OK" && seen.isEmpty() ? "FAILED" : status, status == "OK" ? seen : Bytes());
    }));
}

// The sample pictures stand before the camera one after the other.
Bytes Pictures::sight()
{
    constexpr double forEach = 5; // seconds
    const size_t turn = size_t(now() / forEach);
    if (std::exchange(_turn, turn) == turn)
        return _sight;
    const std::vector<std::string> sitters = _files->list(Place::App, samples);
    _sight
        = sitters.empty() ? Bytes() : _files->read(Place::App, sitters[turn % sitters.size()], largestPicture).value_or(Bytes());
    return _sight;
}

void Pictures::pickFromLibrary(Callback<std::string, Bytes> done)
{
    ask("pictures.pick", std::move(done));
}

void Pictures::ask(const char* name, Callback<std::string, Bytes> done)
{
    std::vector<Found> found = find();
    Act act{.name = name, .usual = Value::map({{"answer", "OK"}, {"choice", 0}})};
    act.panel = {.title = "Pictures", .text = found.empty() ? "There are none." : "", .buttons = {"Take it", "Cancel"}};
    for (const Found& picture : found)
        act.panel.choices.push_back(picture.name);
    act.answers = {outcome("OK"), outcome("CANCELED")};
    _script->ask(std::move(act), bind([this, found, done](const Value& answer) {
        std::string status = answer["answer"].textOr("FAILED");
        size_t choice = answer["choice"].toUint32();
        Bytes picture = status == "OK" && choice < found.size() ? read(found[choice]) : Bytes();
        done(status == "OK" && picture.isEmpty() ? "FAILED" : status, picture);
    }));
}

}
