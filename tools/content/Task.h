#pragma once
#include "base/Bytes.h"
#include "base/Error.h"
#include "base/Value.h"
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

// Packing is a row of steps. Each step looks at the files that are there and names tasks; tasks of one step run side by side,
// and a task whose sources have not changed is left out.
//
// Paths: "app/...", "served/..." and "parts/..." are made by tasks: what ships with the game, what its server gives, and what
// only later steps need. All others lie below content/.
namespace pack {

// What is wrong with one file of the content, and where in it.
class SourceError : public Error {
public:
    SourceError(std::string_view path, std::string_view what)
        : Error(std::string(path) + ": " + std::string(what))
    {
    }
};

struct File {
    std::string place; // on this machine
    std::string hash;
};

// All that is there: the content and what earlier steps have made.
class Files {
public:
    std::vector<std::string> list(std::string_view folder, std::string_view ending = {}) const; // sorted, with all below it
    bool has(std::string_view path) const { return _files.contains(path); }
    const File& at(std::string_view path) const; // SourceError when it is missing
    Bytes read(std::string_view path) const;
    Value json(std::string_view path) const;

    void set(std::string path, File file) { _files.insert_or_assign(std::move(path), std::move(file)); }

private:
    std::map<std::string, File, std::less<>> _files;
};

// Where one task works. Values stay on its thread.
class Bench {
public:
    Bench(const Files&, const std::vector<std::string>& sources, std::string made, std::string scratch);
    ~Bench();

    // Only what the task has named as its sources.
    const std::vector<std::string>& sources() const { return _sources; }
    const File& at(std::string_view source) const;
    Bytes read(std::string_view source) const;
    Value json(std::string_view source) const;

    void write(const std::string& path, const Bytes&); // "app/...", "served/..." or "parts/..."
    void write(const std::string& path, std::string text) { write(path, Bytes(std::move(text))); }
    const std::vector<std::string>& written() const { return _written; }

    // A file for the programs that the task runs; gone with the task.
    std::string scratch(std::string_view name);

private:
    const Files& _files;
    const std::vector<std::string>& _sources;
    const std::string _made, _scratch;
    std::vector<std::string> _written;
};

struct Task {
    std::string name; // unique in its step, and what errors begin with: the file that the task is about
    std::vector<std::string> sources;
    std::function<void(Bench&)> make;
    std::string settings = {}; // whatever else the result depends on
};

struct Step {
    std::string_view name;
    std::string_view code; // __FILE__: when it changes, the step's files are made anew
    std::vector<Task> (*tasks)(const Files&);
};

// Runs a program and gives what it prints. Error with its complaints when it fails.
Bytes run(const std::vector<std::string>& command);

Bytes readFile(const std::string& place); // Error when that fails
void writeFile(const std::string& place, std::string_view content); // whole or not at all; makes its folders

}
