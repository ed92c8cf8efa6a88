#include "Task.h"
#include "data/Json.h"
#include <algorithm>
#include <array>
#include <cerrno>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <spawn.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

namespace pack {

namespace {

Value readJson(std::string_view path, const Bytes& bytes)
{
    try {
        return json::read(bytes.text(), json::Repeated::Refused);
    } catch (const JsonError& error) {
        throw SourceError(std::string(path) + ":" + std::to_string(error.line()), error.message());
    }
}

std::string takeAll(int pipe)
{
    std::string all;
    std::array<char, 1 << 16> part;
    for (ssize_t count; (count = read(pipe, part.data(), part.size())) > 0 || (count < 0 && errno == EINTR);)
        all.append(part.data(), size_t(std::max<ssize_t>(count, 0)));
    close(pipe);
    return all;
}

}

std::vector<std::string> Files::list(std::string_view folder, std::string_view ending) const
{
    const std::string start = std::string(folder) + "/";
    std::vector<std::string> found;
    for (auto file = _files.lower_bound(start); file != _files.end() && file->first.starts_with(start); ++file) {
        if (file->first.ends_with(ending))
            found.push_back(file->first);
    }
    return found;
}

const File& Files::at(std::string_view path) const
{
    auto file = _files.find(path);
    if (file == _files.end())
        throw SourceError(path, "there is no such file");
    return file->second;
}

Bytes Files::read(std::string_view path) const
{
    return readFile(at(path).place);
}

Value Files::json(std::string_view path) const
{
    return readJson(path, read(path));
}

Bench::Bench(const Files& files, const std::vector<std::string>& sources, std::string made, std::string scratch)
    : _files(files)
    , _sources(sources)
    , _made(std::move(made))
    , _scratch(std::move(scratch))
{
}

Bench::~Bench()
{
    std::error_code ignored;
    std::filesystem::remove_all(_scratch, ignored);
}

const File& Bench::at(std::string_view source) const
{
    if (std::ranges::find(_sources, source) == _sources.end())
        throw std::logic_error("a task reads \"" + std::string(source) + "\", which is not among its sources");
    return _files.at(source);
}

Bytes Bench::read(std::string_view source) const
{
    return readFile(at(source).place);
}

Value Bench::json(std::string_view source) const
{
    return readJson(source, read(source));
}

void Bench::write(const std::string& path, const Bytes& content)
{
    writeFile(_made + "/" + path, content.text());
    _written.push_back(path);
}

std::string Bench::scratch(std::string_view name)
{
    std::filesystem::create_directories(_scratch);
    return _scratch + "/" + std::string(name);
}

Bytes run(const std::vector<std::string>& command)
{
    std::vector<char*> arguments;
    for (const std::string& argument : command)
        arguments.push_back(const_cast<char*>(argument.c_str()));
    arguments.push_back(nullptr);

    int output[2], complaints[2];
    if (pipe2(output, O_CLOEXEC) != 0)
        throw Error("no pipe for " + command.at(0));
    if (pipe2(complaints, O_CLOEXEC) != 0) {
        close(output[0]);
        close(output[1]);
        throw Error("no pipe for " + command.at(0));
    }
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_addopen(&actions, 0, "/dev/null", O_RDONLY, 0);
    posix_spawn_file_actions_adddup2(&actions, output[1], 1);
    posix_spawn_file_actions_adddup2(&actions, complaints[1], 2);
    pid_t process = 0;
    const int failure = posix_spawnp(&process, arguments[0], &actions, nullptr, arguments.data(), environ);
    posix_spawn_file_actions_destroy(&actions);
    close(output[1]);
    close(complaints[1]);

    std::string said;
    std::thread listener([&] { said = takeAll(complaints[0]); });
    std::string printed = takeAll(output[0]);
    listener.join();
    if (failure)
        throw Error(command[0] + " does not start (tools/setup installs what is missing)");
    int status = 0;
    while (waitpid(process, &status, 0) < 0 && errno == EINTR) { }
    const bool isFull = said.find(std::strerror(ENOSPC)) != said.npos; // fluidsynth and sox then still report success
    if (!WIFEXITED(status) || WEXITSTATUS(status) != 0 || isFull)
        throw Error(command[0] + " failed: " + said.substr(0, 2000));
    return Bytes(std::move(printed));
}

Bytes readFile(const std::string& place)
{
    std::ifstream file(place, std::ios::binary);
    std::string content{std::istreambuf_iterator<char>(file), {}};
    if (!file)
        throw Error("cannot read " + place);
    return Bytes(std::move(content));
}

void writeFile(const std::string& place, std::string_view content)
{
    const std::string aside = place + ".new";
    std::filesystem::create_directories(std::filesystem::path(place).parent_path());
    std::ofstream file(aside, std::ios::binary | std::ios::trunc);
    file.write(content.data(), std::streamsize(content.size()));
    file.close();
    if (!file)
        throw Error("cannot write " + aside);
    std::filesystem::rename(aside, place);
}

}
