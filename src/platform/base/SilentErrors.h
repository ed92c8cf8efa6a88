#pragma once

// Discards all standard error output while it exists: some libraries print pages about a missing screen or sound card, which the
// game reports in one line.
class SilentErrors {
public:
    SilentErrors();
    ~SilentErrors();
    SilentErrors(const SilentErrors&) = delete;
    SilentErrors& operator=(const SilentErrors&) = delete;

private:
    int _output;
};
