#pragma once
#include "Task.h"
#include <span>

namespace pack {

// Brings `made` up to date with `content`. Returns what went wrong, a line for each file; the rest is made all the same.
struct Outcome {
    int made = 0, kept = 0; // tasks
    std::vector<std::string> errors;
};
Outcome pack(const std::string& content, const std::string& made, std::span<const Step> steps);

// With all steps of the game's own content.
Outcome packContent(const std::string& content, const std::string& made);

}
