#pragma once
#include "base/Bytes.h"
#include "base/Error.h"
#include "base/Value.h"
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

// The packer runs steps one after the other. A step looks at the existing files and returns tasks, which run in parallel. A task
// is skipped if its sources haven't changed.
//
// Tasks write to "app/..." (shipped with the game), "served/..." (for the server) and "parts/..." (for later steps). All other
// paths are below content/.
namespace pack {

// An error in a file of the content. The message begins with the file's path.
class SourceError : public Error {
public:
    SourceError(std::string_view path, std::string_view what)
        : Error(std::string(path) + ": " + std::string(what))
    {
    }
};

struct File {
    std::string place; // its full path
    std::string hash;
};

// All files of the content and those that earlier steps have made.
class Files {
public:
    std::vector<std::string> list(std::string_view folder, std::string_view ending = {}) const; // sorted, including subfolders
    bool has(std::string_view path) const { return _files.contains(path); }
    const File& at(std::string_view path) const; // throws SourceError if it is missing
    Bytes read(std::string_view path) const;
    Value json(std::string_view path) const;

    void set(std::string path, File file) { _files.insert_or_assign(std::move(path), std::move(file)); }

private:
    std::map<std::string, File, std::less<>> _files;
};

// Gives a task access to its sources, and writes its results. Each task has its own, because a Value must stay on one thread.
class Bench {
public:
    Bench(const Files&, const std::vector<std::string>& sources, std::string made, std::string scratch);
    ~Bench();

    // Only sources that the task has named can be read.
    const std::vector<std::string>& sources() const { return _sources; }
    const File& at(std::string_view source) const;
    Bytes read(std::string_view source) const;
    Value json(std::string_view source) const;

    void write(const std::string& path, const Bytes&); // "app/...", "served/..." or "parts/..."
    void write(const std::string& path, std::string text) { write(path, Bytes(std::move(text))); }
    const std::vector<std::string>& written() const { return _written; }

    // The path of a temporary file, which is deleted after the task.
    std::string scratch(std::string_view name);

private:
    const Files& _files;
    const std::vector<std::string>& _sources;
    const std::string _made, _scratch;
    std::vector<std::string> _written;
};

struct Task {
    std::string name; // unique in its step; errors begin with it, so it should be the source file
    std::vector<std::string> sources;
    std::function<void(Bench&)> make;
    std::string settings = {}; // anything else that the result depends on
};

struct Step {
    std::string_view name;
    std::string_view code; // __FILE__: if this file changes, all tasks of the step run again
    std::vector<Task> (*tasks)(const Files&);
};

// Runs a program and returns its output. Throws Error with its error output if it fails.
Bytes run(const std::vector<std::string>& command);

Bytes readFile(const std::string& place); // throws Error if it can't be read
// Replaces the file as a whole or not at all; creates missing folders.
void writeFile(const std::string& place, std::string_view content);

}
