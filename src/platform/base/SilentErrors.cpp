#include "base/SilentErrors.h"
#include <cstdio>
#include <fcntl.h>
#include <unistd.h>

SilentErrors::SilentErrors()
    : _output(fcntl(STDERR_FILENO, F_DUPFD_CLOEXEC, 0))
{
    std::fflush(stderr);
    if (const int nowhere = open("/dev/null", O_WRONLY | O_CLOEXEC); nowhere >= 0) {
        dup2(nowhere, STDERR_FILENO);
        close(nowhere);
    }
}

SilentErrors::~SilentErrors()
{
    if (_output < 0)
        return;
    std::fflush(stderr);
    dup2(_output, STDERR_FILENO);
    close(_output);
}
