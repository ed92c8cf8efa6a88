#pragma once

// While it lives, nothing reaches the standard error output: libraries tell whole pages there about a screen or a sound card that
// is missing, and whoever has called them says it in a line.
class SilentErrors {
public:
    SilentErrors();
    ~SilentErrors();
    SilentErrors(const SilentErrors&) = delete;
    SilentErrors& operator=(const SilentErrors&) = delete;

private:
    int _output;
};
