#pragma once
#include "Task.h"
#include <span>

namespace pack {

// Updates the packed content in `made` from its sources in `content`. If a task fails, the others still run.
struct Outcome {
    int made = 0, kept = 0; // tasks
    std::vector<std::string> errors;
};
Outcome pack(const std::string& content, const std::string& made, std::span<const Step> steps);

// Packs the game's own content.
Outcome packContent(const std::string& content, const std::string& made);

}
