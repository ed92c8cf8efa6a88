#include "walk/Walk.h"

// Whatever happens to sessions, screens and the network in whatever order: in the end there is one lobby with one bar, and the
// player can play. SEED=7 walks one way only, SEEDS=100 so many.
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
        game.takeReported(); // broken answers are, to the house too
        game.takeFaults();
        game.takeAlerts();
    }
}
