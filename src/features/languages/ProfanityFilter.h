#pragma once
#include "core/Pattern.h"
#include "records/BaseSpec.h"
#include "wiring/Inject.h"
#include <optional>
#include <vector>

namespace model {
class IGameSpecs;
class PlayerModel;
}
namespace dataModel::spec {

// Regular expressions that match offensive words. There is only one such spec, with the id 1.
struct ProfanityFilterSpec : BaseSpec {
    std::vector<std::string> filter;
    static void describe(Describe<ProfanityFilterSpec>&);
};

}

namespace util {

// Masks offensive words in what other players have written.
class ProfanityFilter : public Object {
public:
    std::string filter(std::string_view message); // also removes accents from letters
    // For the player's eyes: unchanged if the filter is switched off. Harmless messages keep their accents.
    std::string readable(std::string_view message);

private:
    struct Rule {
        Pattern pattern;
        std::string mask; // one "*" for each character of the expression
    };
    void read(const dataModel::spec::ProfanityFilterSpec&);

    Inject<model::IGameSpecs> _gameSpecs;
    Inject<model::PlayerModel> _player;
    std::optional<std::vector<Rule>> _rules; // unset until the game specs are loaded
};

}
