#include "Casino.h"
#include "base/Numbers.h"
#include "slots/FlowerBed.h"
#include <sstream>

// Bonus games of skill.
namespace house {

namespace {

// Replays the player's moves to calculate the award; the award that the client sends is ignored.
Answer plant(Turn& turn)
{
    Guest& guest = turn.guest;
    const auto bed = guest.slots.flowerBeds.find(guest.slots.machine);
    if (bed == guest.slots.flowerBeds.end() || bed->second.isNone() || turn.request.form.number("specId") != guest.slots.machine)
        return turn.fail("There is no game to finish");
    std::vector<int> columns;
    std::istringstream choices{std::string(turn.request.form.text("columnChoices"))};
    for (std::string column; std::getline(choices, column, ',');)
        columns.push_back(Value(column).toInt32());
    const double award = awardOf(bed->second, columns);
    guest.slots.flowerBeds.erase(bed);
    guest.chips += award;
    ++guest.slots.revision;
    return Value::map({{"awardAmount", award}, {"ogRewardSignedData", ""}});
}

}

void serveSkillGames(Routes& routes)
{
    routes.post("slots/skillGame", plant);
}

}
