#pragma once
#include "desktop/Device.h"
#include "support/TestKernel.h"
#include <gtest/gtest.h>
#include <optional>

// A temporary folder, deleted at the end.
struct TestHome {
    TestHome();
    ~TestHome();
    void write(const std::string& file, std::string_view content) const; // below the folder
    std::string path;
};

// A device with files of its own. Dialogs and services outside of the game give their default answers.
class TestDevice : public testing::Test {
protected:
    TestDevice();
    template <class T> T& get() { return kernel.injector.get<T>(); }
    void restart(); // the game ends and starts again on the same device

    TestHome home;
    device::StartOptions options;

private:
    std::optional<TestKernel> _kernel;

protected:
    TestKernel& kernel = _kernel.emplace();
};
