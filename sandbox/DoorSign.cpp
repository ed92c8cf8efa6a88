#include "DoorSign.h"
#include "base/Error.h"
#include <cerrno>
#include <chrono>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <httplib.h>
#include <sys/file.h>
#include <thread>
#include <unistd.h>

namespace house {

namespace {

[[noreturn]] void refuse(const std::string& path)
{
    throw Error(path + " can't be written: " + std::strerror(errno));
}

int openSign(const std::string& path)
{
    std::error_code error;
    std::filesystem::create_directories(std::filesystem::path(path).parent_path(), error);
    const int file = ::open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (file < 0)
        refuse(path);
    return file;
}

bool hold(int file)
{
    return flock(file, LOCK_EX | LOCK_NB) == 0;
}

// The address may be left over from a server that has crashed.
bool isOpen(std::string_view address)
{
    return !address.empty() && httplib::Client(std::string(address.substr(0, address.rfind('/')))).Get("/");
}

}

DoorSign::DoorSign(const std::string& book)
    : _path(book + ".door")
    , _file(openSign(_path))
{
    while (!hold(_file)) {
        char address[100];
        const ssize_t length = pread(_file, address, sizeof address, 0);
        if (const std::string_view sign(address, size_t(std::max<ssize_t>(length, 0))); isOpen(sign)) {
            _other = sign;
            return;
        }
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
    }
    takeDown();
}

DoorSign::~DoorSign()
{
    ::close(_file);
}

void DoorSign::hang(const std::string& address) const
{
    if (pwrite(_file, address.data(), address.size(), 0) != ssize_t(address.size()))
        refuse(_path);
}

void DoorSign::takeDown() const
{
    if (ftruncate(_file, 0) != 0)
        refuse(_path);
}

Players::Players(const std::string& file)
    : _file(file.empty() ? -1 : openSign(file))
{
}

Players::~Players()
{
    if (_file >= 0)
        ::close(_file);
}

bool Players::haveLeft() const
{
    return _file >= 0 && hold(_file);
}

}
