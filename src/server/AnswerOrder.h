#pragma once
#include <optional>

namespace service {

// Answers may arrive in another order than their requests were sent. If several answers contain the same number, such as the chip
// balance, the answer to the latest request is right; models use this to ignore older ones.
struct AnswerOrder {
    double lastRequest = 0; // number of the latest request
    double lastAnswered = 0; // number of the latest request that was answered
    std::optional<double> answering; // number of the request whose answer is being handled
};

}
