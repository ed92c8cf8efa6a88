#pragma once
#include "Task.h"
#include <functional>
#include <span>

namespace pack {

// Brings `made` up to date with `content`. Returns what went wrong, a line for each file; the rest is made all the same.
struct Outcome {
    int made = 0, kept = 0; // tasks
    std::vector<std::string> errors;
};
using Progress = std::function<void(std::string_view step, size_t done, size_t all)>; // from several threads, one at a time
Outcome pack(const std::string& content, const std::string& made, std::span<const Step> steps, const Progress& = {});

// With all steps of the game's own content.
Outcome packContent(const std::string& content, const std::string& made, const Progress& = {});

}
