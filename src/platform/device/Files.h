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
    std::string data; // this player's, closed to others
};

// The game's files. A bad path, a file above its limit or a full disk gives false or nothing, with one warning; a file that is
// not there just gives nothing.
class Files : public Scoped {
public:
    explicit Files(Folders); // throws std::runtime_error while another game uses the same data

    // The one path rule of the program: names with single slashes between them, and nothing that leads elsewhere.
    static std::optional<std::string> cleanPath(std::string_view);

    bool exists(Place, std::string_view path) const;
    std::optional<Bytes> read(Place, std::string_view path, size_t limit = 256 << 20) const;
    // The same for a job of MainLoop::work, which must not touch the game: it may read nothing, and says nothing.
    std::function<std::optional<Bytes>()> reader(Place, std::string_view path, size_t limit = 256 << 20) const;
    bool write(Place, std::string_view path, const Bytes&); // the whole file or nothing; makes its folders
    bool move(Place, std::string_view from, std::string_view to); // in the place of what is there
    void remove(Place, std::string_view path); // a file or a folder: gone at once, its space a little later
    std::vector<std::string> list(Place, std::string_view path) const; // all files below a folder, sorted
    std::string appFile(std::string_view path) const
    {
        return locate(Place::App, path);
    } // for libraries that open fonts themselves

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
