#pragma once
#include "base/Bytes.h"
#include "wiring/Scoped.h"
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace device {

enum class Place { App, Cache, Data }; // app:/..., cache:/..., data:/...

struct Folders {
    std::string app; // what ships with the game; read-only
    std::string cache; // may be deleted at any time
    std::string data; // this player's files, not readable for other users
};

// The game's files. A bad path, a file above its limit or a full disk logs a warning and returns false or nothing. An absent file
// returns nothing without a warning.
class Files : public Scoped {
public:
    explicit Files(Folders); // throws std::runtime_error if another game is using the same data

    // The rule for all paths of the program: names separated by single slashes, without "..", ":" and "\". Others return nothing.
    static std::optional<std::string> cleanPath(std::string_view);

    bool exists(Place, std::string_view path) const;
    std::optional<Bytes> read(Place, std::string_view path, size_t limit = 256 << 20) const;
    // Returns a function that reads the file within a job of MainLoop::work(). It returns nothing on errors and doesn't log.
    std::function<std::optional<Bytes>()> reader(Place, std::string_view path, size_t limit = 256 << 20) const;
    bool write(Place, std::string_view path, const Bytes&); // writes the whole file or nothing, and creates its folders
    bool move(Place, std::string_view from, std::string_view to); // replaces an existing file
    void remove(Place, std::string_view path); // a file or a folder; its disk space is freed a little later
    std::vector<std::string> list(Place, std::string_view path) const; // all files below a folder, sorted

    // For libraries that open files themselves, like fonts.
    std::string appFile(std::string_view path) const { return locate(Place::App, path); }

protected:
    void disposing() override;

private:
    const std::string& root(Place) const;
    std::string locate(Place, std::string_view path) const;
    std::string locateForWriting(Place, std::string_view path) const;
    std::string newAside(Place);

    Folders _folders;
    int _lock = -1;
    int _lastAside = 0;
};

}
