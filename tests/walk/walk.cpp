#include "walk/Walk.h"

// After random events of sessions, screens and the network, there is exactly one lobby with one bar, and the player can play.
// SEED=7 runs one case, SEEDS=100 so many.
TEST(Walk, AlwaysFindsTheWayBack)
{
    const char *one = getenv("SEED"), *many = getenv("SEEDS");
    const int first = one ? atoi(one) : 1, last = one ? first : many ? atoi(many) : 4;
    for (int seed = first; seed <= last; ++seed) {
        Walk game(static_cast<unsigned>(seed));
        for (int i = 0; i < 24; ++i) {
            game.next();
            if (i % 8 == 7 && !game.comeToRest()) {
                ADD_FAILURE() << "seed " << seed << ": " << game.path << "\n" << game.where();
                break;
            }
        }
        game.takeReported(); // broken answers are reported, also to the server
        game.takeFaults();
        game.takeAlerts();
    }
}
