#include "Packer.h"
#include "data/Hash.h"
#include "data/Json.h"
#include <atomic>
#include <chrono>
#include <cstdio>
#include <fcntl.h>
#include <filesystem>
#include <mutex>
#include <set>
#include <sys/file.h>
#include <thread>
#include <unistd.h>

namespace fs = std::filesystem;

namespace pack {

namespace {

// Lets only one packer work in a folder at a time.
class Lock {
public:
    explicit Lock(const std::string& place)
        : _file(open(place.c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0644))
    {
        if (_file < 0 || flock(_file, LOCK_EX) != 0)
            throw Error("cannot lock " + place);
    }
    ~Lock() { close(_file); }

private:
    const int _file;
};

// Prints a line every five seconds, because drawing and playing everything takes minutes.
class Progress {
public:
    bool tell(std::string_view step, size_t done, size_t all)
    {
        constexpr std::chrono::seconds pause(5);
        const auto now = std::chrono::steady_clock::now();
        if (now - _told < pause)
            return false;
        _told = now;
        const char* what = step == "sounds" ? "Playing music"
            : step == "fonts"               ? "Drawing letters"
            : step == "sheets"              ? "Drawing pictures"
                                            : "Packing";
        std::printf("%s: %zu of %zu\n", what, done, all);
        std::fflush(stdout);
        return true;
    }

private:
    std::chrono::steady_clock::time_point _told = std::chrono::steady_clock::now();
};

// Remembers which files each task has made, and from which sources. It is stored beside the made files.
class Ledger {
public:
    struct Made {
        std::string key; // hash of everything that the result depends on
        std::vector<std::pair<std::string, std::string>> files; // path and hash
    };

    explicit Ledger(std::string place)
        : _place(std::move(place))
    {
        if (!fs::exists(_place))
            return;
        Value content;
        try {
            content = json::read(readFile(_place).text());
        } catch (const Error&) {
            return; // make everything again
        }
        for (const auto& [path, file] : content["read"].entries())
            _read[std::string(path)] = {file[0].textOr(""), file[1].textOr("")};
        for (const auto& [task, made] : content["made"].entries()) {
            Made& row = tasks[std::string(task)];
            row.key = made["key"].textOr("");
            for (const auto& [path, hash] : made["files"].entries())
                row.files.emplace_back(std::string(path), hash.textOr(""));
        }
    }

    // Only reads the file if its time or size has changed.
    std::string hashOf(const fs::directory_entry& file)
    {
        const std::string place = file.path().string();
        const std::string stamp
            = std::to_string(file.last_write_time().time_since_epoch().count()) + "/" + std::to_string(file.file_size());
        Read& read = _read[place];
        if (read.stamp != stamp)
            read = {stamp, hash::md5(readFile(place))};
        return read.hash;
    }

    void save() const
    {
        Value read = Value::map(), made = Value::map();
        for (const auto& [path, file] : _read) {
            if (fs::exists(path))
                read.set(path, Value::list({file.stamp, file.hash}));
        }
        for (const auto& [task, row] : tasks) {
            if (row.files.empty())
                continue; // not made yet
            Value files = Value::map();
            for (const auto& [path, hash] : row.files)
                files.set(path, hash);
            made.set(task, Value::map({{"key", row.key}, {"files", files}}));
        }
        writeFile(_place, json::write(Value::map({{"read", read}, {"made", made}}), 1));
    }

    std::map<std::string, Made> tasks; // by step and name

private:
    struct Read {
        std::string stamp, hash;
    };
    const std::string _place;
    std::map<std::string, Read> _read;
};

class Packing {
public:
    Packing(std::string content, std::string made)
        : _content(std::move(content))
        , _made(std::move(made))
        , _ledger(_made + "/ledger.json")
    {
        for (const auto& file : fs::recursive_directory_iterator(_content)) {
            const std::string path = file.path().lexically_relative(_content).generic_string();
            if (file.is_regular_file() && !path.starts_with('.') && path.find("/.") == path.npos)
                _files.set(path, {file.path().string(), _ledger.hashOf(file)});
        }
    }

    void run(const Step& step)
    {
        const std::string code = codeOf(step);
        std::vector<Task> due;
        std::vector<Ledger::Made*> rows;
        std::vector<Task> tasks;
        try {
            tasks = step.tasks(_files);
        } catch (const std::exception& error) {
            // The step's files are unknown: keep those of the last run.
            fail(error.what());
            for (const auto& [name, row] : _ledger.tasks) {
                if (name.starts_with(std::string(step.name) + ": "))
                    keep(name, row);
            }
            return;
        }
        for (Task& task : tasks) {
            const std::string name = std::string(step.name) + ": " + task.name;
            std::string key;
            try {
                key = keyOf(code, task);
            } catch (const std::exception& error) {
                fail(task.name + ": " + error.what());
                continue;
            }
            Ledger::Made& row = _ledger.tasks[name];
            if (!_seen.insert(name).second)
                throw std::logic_error("two tasks are called \"" + name + "\"");
            if (row.key == key && isThere(row)) {
                ++outcome.kept;
                keep(name, row);
                continue;
            }
            row = {key, {}};
            due.push_back(std::move(task));
            rows.push_back(&row);
        }
        make(step, due, rows);
        for (const Ledger::Made* row : rows)
            announce(*row);
    }

    // Removes files that no task makes any more.
    void finish()
    {
        std::erase_if(_ledger.tasks, [&](const auto& task) { return !_seen.contains(task.first) || task.second.key.empty(); });
        for (const char* folder : {"app", "served", "parts"}) {
            if (!fs::exists(_made + "/" + folder))
                continue;
            std::vector<fs::path> stale;
            for (const auto& file : fs::recursive_directory_iterator(_made + "/" + folder)) {
                if (file.is_regular_file() && !_owners.contains(file.path().lexically_relative(_made).generic_string()))
                    stale.push_back(file.path());
            }
            for (const fs::path& file : stale)
                fs::remove(file);
        }
        fs::remove_all(_made + "/.scratch"); // stopped tasks have left large files there
        _ledger.save();
    }

    Outcome outcome;

private:
    std::string codeOf(const Step& step) const
    {
        std::string all;
        for (const char* ending : {".cpp", ".h"}) {
            const fs::path name = fs::path(step.code).filename().replace_extension(ending);
            const fs::path place = _content.parent_path() / "tools/content" / name;
            if (fs::exists(place))
                all += hash::md5(readFile(place.string()));
        }
        return all;
    }

    std::string keyOf(const std::string& code, const Task& task) const
    {
        std::string all = code + "\n" + task.settings;
        for (const std::string& source : task.sources)
            all += "\n" + source + " " + _files.at(source).hash;
        return hash::md5(all);
    }

    bool isThere(const Ledger::Made& row) const
    {
        return std::ranges::all_of(row.files, [&](const auto& file) { return fs::exists(_made + "/" + file.first); });
    }

    void keep(const std::string& name, const Ledger::Made& row)
    {
        _seen.insert(name);
        announce(row);
    }

    void announce(const Ledger::Made& row)
    {
        for (const auto& [path, hash] : row.files) {
            if (!_owners.insert(path).second)
                fail(path + ": two sources give this file");
            _files.set(path, {_made + "/" + path, hash});
        }
    }

    void make(const Step& step, const std::vector<Task>& tasks, const std::vector<Ledger::Made*>& rows)
    {
        if (!tasks.empty())
            remember(); // no old entry may vouch for a file that is written from now on
        std::atomic<size_t> next = 0;
        size_t done = 0;
        auto work = [&] {
            for (size_t at; (at = next++) < tasks.size();) {
                make(tasks[at], *rows[at], _made + "/.scratch/" + std::to_string(at));
                std::lock_guard lock(_mutex);
                const bool isTold = _progress.tell(step.name, ++done, tasks.size());
                if (isTold || done == tasks.size())
                    remember();
            }
        };
        std::vector<std::thread> threads;
        for (size_t count = std::min<size_t>(tasks.size(), std::thread::hardware_concurrency()); threads.size() + 1 < count;)
            threads.emplace_back(work);
        work();
        for (std::thread& thread : threads)
            thread.join();
    }

    void make(const Task& task, Ledger::Made& row, std::string scratch)
    {
        try {
            Bench bench(_files, task.sources, _made, std::move(scratch));
            task.make(bench);
            std::vector<std::pair<std::string, std::string>> files;
            for (const std::string& path : bench.written())
                files.emplace_back(path, hash::md5(readFile(_made + "/" + path)));
            std::lock_guard lock(_mutex);
            row.files = std::move(files);
            ++outcome.made;
        } catch (const std::exception& error) {
            const bool isNamed = dynamic_cast<const SourceError*>(&error);
            std::lock_guard lock(_mutex);
            row = {};
            fail(isNamed ? error.what() : task.name + ": " + error.what());
        }
    }

    // Whoever stops the packer now goes on from here the next time.
    void remember() const
    {
        try {
            _ledger.save();
        } catch (const std::exception&) {
            // finish() reports it
        }
    }

    void fail(std::string error) { outcome.errors.push_back(std::move(error)); }

    const fs::path _content;
    const std::string _made;
    Ledger _ledger;
    Files _files;
    std::set<std::string> _seen; // tasks
    std::set<std::string> _owners; // made files
    std::mutex _mutex; // guards the outcome, the progress and what was made while tasks run
    Progress _progress;
};

}

Outcome pack(const std::string& content, const std::string& made, std::span<const Step> steps)
{
    if (!fs::is_directory(content))
        throw Error("there is no folder " + content);
    fs::create_directories(made);
    Lock lock(made + "/.lock");
    Packing packing(fs::path(content).lexically_normal().string(), made);
    for (const Step& step : steps)
        packing.run(step);
    packing.finish();
    return packing.outcome;
}

}
