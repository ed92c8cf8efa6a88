#pragma once
#include "core/Pattern.h"
#include "records/BaseSpec.h"
#include "wiring/Inject.h"
#include <optional>
#include <vector>

namespace model {
class IGameSpecs;
}
namespace dataModel::spec {

// What players should not have to read, as regular expressions. There is one, with the id 1.
struct ProfanityFilterSpec : BaseSpec {
    std::vector<std::string> filter;
    static void describe(Describe<ProfanityFilterSpec>&);
};

}

namespace util {

// Masks offensive words in what other players have written.
class ProfanityFilter : public Object {
public:
    std::string filter(std::string_view message); // letters with accents come out plain

private:
    struct Rule {
        Pattern pattern;
        std::string mask; // as long as the expression
    };
    void read(const dataModel::spec::ProfanityFilterSpec&);

    Inject<model::IGameSpecs> _gameSpecs;
    std::optional<std::vector<Rule>> _rules; // once the server's specs have told them
};

}
