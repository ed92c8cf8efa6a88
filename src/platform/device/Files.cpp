#include "device/Files.h"
#include "base/Log.h"
#include "base/Text.h"
#include "time/MainLoop.h"
#include <fcntl.h>
#include <filesystem>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

namespace device {

namespace {

namespace fs = std::filesystem;

constexpr size_t longestPath = 1024, longestName = 255;
// Half-written and removed files are kept in this folder until they are deleted. The colon keeps the game's paths out of it.
constexpr std::string_view asideFolder = "/:aside", lockFile = "/:lock";

void warn(std::string_view what, std::string_view path, std::string_view why)
{
    log(Level::WARNING, std::string(what) + " \"" + std::string(path) + "\": " + std::string(why));
}

class Descriptor {
public:
    Descriptor(const std::string& path, int flags, mode_t mode = 0)
        : _number(::open(path.c_str(), flags | O_CLOEXEC, mode))
    {
    }
    ~Descriptor() { close(); }
    Descriptor(const Descriptor&) = delete;
    Descriptor& operator=(const Descriptor&) = delete;
    explicit operator bool() const { return _number >= 0; }
    operator int() const { return _number; }
    bool close() { return _number >= 0 && ::close(std::exchange(_number, -1)) == 0; }

private:
    int _number;
};

// `trouble` gets the reason of a failure, except for an absent file.
std::optional<Bytes> readWhole(const std::string& path, size_t limit, std::string& trouble)
{
    Descriptor file(path, O_RDONLY | O_NOFOLLOW | O_NONBLOCK);
    if (!file) {
        if (errno != ENOENT && errno != ENOTDIR)
            trouble = strerror(errno);
        return {};
    }
    struct stat facts;
    if (fstat(file, &facts) != 0 || !S_ISREG(facts.st_mode) || size_t(facts.st_size) > limit) {
        trouble = S_ISREG(facts.st_mode) ? "larger than it may be" : "not a file";
        return {};
    }
    std::vector<uint8_t> content(facts.st_size);
    for (size_t done = 0; done < content.size();) {
        ssize_t count = ::read(file, content.data() + done, content.size() - done);
        if (count < 0 && errno == EINTR)
            continue;
        if (count <= 0) {
            trouble = "it became shorter meanwhile";
            return {};
        }
        done += count;
    }
    return Bytes(std::move(content));
}

bool writeAll(int file, const Bytes& content)
{
    for (size_t done = 0; done < content.size();) {
        ssize_t written = ::write(file, content.data() + done, content.size() - done);
        if (written < 0 && errno == EINTR)
            continue;
        if (written <= 0)
            return false;
        done += written;
    }
    return true;
}

void deleteAll(const std::vector<std::string>& paths)
{
    std::error_code ignored;
    for (const std::string& path : paths)
        fs::remove_all(path, ignored);
}

}

Files::Files(Folders folders)
    : _folders(std::move(folders))
{
    std::vector<std::string> leftOver; // from a run that crashed
    std::error_code error;
    for (std::string* root : {&_folders.cache, &_folders.data}) {
        std::string aside = *root + std::string(asideFolder);
        fs::create_directories(aside, error);
        for (const auto& entry : fs::directory_iterator(aside, error))
            leftOver.push_back(entry.path().string());
    }
    fs::permissions(_folders.data, fs::perms::owner_all, error);
    _lock = ::open((_folders.data + std::string(lockFile)).c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (_lock < 0)
        throw std::runtime_error("The game can't keep its files in " + _folders.data + ": " + strerror(errno));
    if (flock(_lock, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {
        ::close(_lock);
        throw std::runtime_error("The game is already running with the files in " + _folders.data + ".");
    }
    // locate() compares paths after resolving links, so resolve links in the folders' own paths too.
    for (std::string* root : {&_folders.app, &_folders.cache, &_folders.data})
        *root = fs::weakly_canonical(*root, error).string();
    if (!leftOver.empty())
        mainLoop().work([leftOver] { deleteAll(leftOver); }, {});
}

void Files::disposing()
{
    if (_lock >= 0)
        ::close(std::exchange(_lock, -1));
    Scoped::disposing();
}

std::optional<std::string> Files::cleanPath(std::string_view path)
{
    if (path.size() > longestPath || !isUtf8(path))
        return {};
    for (char character : path) {
        if (uint8_t(character) < 0x20 || character == 0x7F || character == '\\' || character == ':')
            return {};
    }
    for (size_t at = 0; at <= path.size();) {
        size_t end = std::min(path.find('/', at), path.size());
        std::string_view name = path.substr(at, end - at);
        if (name.empty() || name == "." || name == ".." || name.size() > longestName)
            return {};
        at = end + 1;
    }
    return std::string(path);
}

const std::string& Files::root(Place place) const
{
    return place == Place::App ? _folders.app : place == Place::Cache ? _folders.cache : _folders.data;
}

// The path on disk with all links resolved. Empty if the path isn't clean or leads out of its folder.
std::string Files::locate(Place place, std::string_view path) const
{
    std::optional<std::string> clean = cleanPath(path);
    std::error_code error;
    fs::path real = clean ? fs::weakly_canonical(root(place) + "/" + *clean, error) : fs::path();
    if (!clean || error || !real.string().starts_with(root(place) + "/")) {
        warn("No file of the game:", path, clean ? "it leads elsewhere" : "not a clean path");
        return {};
    }
    return real.string();
}

std::string Files::locateForWriting(Place place, std::string_view path) const
{
    if (place != Place::App)
        return locate(place, path);
    warn("Not changed:", path, "what ships with the game is read-only");
    return {};
}

std::string Files::newAside(Place place)
{
    const std::string folder = root(place) + std::string(asideFolder), name = folder + "/" + std::to_string(getpid()) + "-";
    std::error_code error;
    fs::create_directories(folder, error); // the cache may have been deleted
    while (fs::exists(name + std::to_string(++_lastAside), error)) { } // left by a run that crashed, with the same process id
    return name + std::to_string(_lastAside);
}

bool Files::exists(Place place, std::string_view path) const
{
    std::string located = locate(place, path);
    std::error_code error;
    return !located.empty() && fs::is_regular_file(located, error);
}

std::optional<Bytes> Files::read(Place place, std::string_view path, size_t limit) const
{
    std::string located = locate(place, path), trouble;
    std::optional<Bytes> content = located.empty() ? std::nullopt : readWhole(located, limit, trouble);
    if (!trouble.empty())
        warn("Not read:", path, trouble);
    return content;
}

std::function<std::optional<Bytes>()> Files::reader(Place place, std::string_view path, size_t limit) const
{
    return [located = locate(place, path), limit]() -> std::optional<Bytes> {
        std::string trouble;
        return located.empty() ? std::nullopt : readWhole(located, limit, trouble);
    };
}

bool Files::write(Place place, std::string_view path, const Bytes& content)
{
    std::string located = locateForWriting(place, path);
    if (located.empty())
        return false;
    std::error_code error;
    fs::create_directories(fs::path(located).parent_path(), error);
    std::string part = newAside(place);
    Descriptor file(part, O_WRONLY | O_CREAT | O_EXCL, 0600);
    bool written = file && writeAll(file, content);
    // Wait for the disk only with data. Cache files that a power cut destroys are downloaded again.
    bool isLasting = place == Place::Data;
    written = written && (!isLasting || fdatasync(file) == 0) && file.close() && rename(part.c_str(), located.c_str()) == 0;
    if (!written) {
        warn("Not written:", path, strerror(errno));
        unlink(part.c_str());
    } else if (isLasting) {
        fsync(Descriptor(fs::path(located).parent_path(), O_RDONLY | O_DIRECTORY)); // writes the new name to disk too
    }
    return written;
}

bool Files::move(Place place, std::string_view from, std::string_view to)
{
    const std::string source = locateForWriting(place, from), target = locateForWriting(place, to);
    if (source.empty() || target.empty())
        return false;
    const bool isMoved = rename(source.c_str(), target.c_str()) == 0;
    if (!isMoved)
        warn("Not moved:", from, strerror(errno));
    return isMoved;
}

void Files::remove(Place place, std::string_view path)
{
    std::string located = locateForWriting(place, path);
    if (located.empty())
        return;
    std::string aside = newAside(place);
    if (rename(located.c_str(), aside.c_str()) == 0)
        mainLoop().work([aside] { deleteAll({aside}); }, {});
    else if (errno != ENOENT && errno != ENOTDIR)
        warn("Not removed:", path, strerror(errno));
}

std::vector<std::string> Files::list(Place place, std::string_view path) const
{
    std::string located = locate(place, path);
    std::vector<std::string> found;
    if (located.empty())
        return found;
    std::error_code error;
    for (fs::recursive_directory_iterator at(located, error), end; !error && at != end; at.increment(error)) {
        if (at->is_regular_file(error) && !at->is_symlink(error))
            found.push_back(std::string(path) + at->path().string().substr(located.size()));
    }
    std::sort(found.begin(), found.end());
    return found;
}

}
