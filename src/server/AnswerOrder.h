#pragma once
#include <optional>

namespace service {

// Answers overtake each other on their way. What was asked for later says the latest, whichever comes first; so who keeps a
// number that several of them tell looks here whose word it hears.
struct AnswerOrder {
    double lastRequest = 0; // they are counted
    std::optional<double> answering; // the request whose answer is being read
};

}
