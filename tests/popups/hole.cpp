#include "display/Quad.h"
#include "popups/HelpHole.h"
#include "support/game/Shown.h"

TEST(HelpHole, IsAsLargeAsWhatThePlayerSees)
{
    Shown game;
    auto zoomed = make<display::Container>();
    zoomed->setScaleX(3);
    zoomed->setScaleY(3);
    game.stage().addChild(zoomed);
    auto control = make<display::Quad>(100, 50);
    control->setScaleX(0.5);
    control->setScaleY(0.5);
    zoomed->addChild(control);
    const Rect hole = mediator::HelpHole(*control).area;
    EXPECT_EQ(hole.width, 150 + 25);
    EXPECT_EQ(hole.height, 75 + 25);
}

TEST(HelpHole, HasRoomForTheMessageSomewhere)
{
    const Size stage{1000, 600}, box{300, 200};
    const struct {
        Rect hole;
        Point place;
    } cases[] = {
        {{600, 400, 100, 100}, {300, 200}}, // to the left and above
        {{10, 10, 100, 100}, {110, 110}}, // to the right and below
        {{250, 150, 500, 300}, {700, 400}}, // it fits nowhere: the side with more space is used
        {{290, 190, 600, 390}, {0, 0}},
        {{-900, 900, 100, 100}, {0, 400}}, // the control has left the screen, but not the message with its buttons
    };
    for (const auto& [hole, place] : cases) {
        EXPECT_EQ(mediator::HelpHole(hole).placeFor(box, stage).x, place.x);
        EXPECT_EQ(mediator::HelpHole(hole).placeFor(box, stage).y, place.y);
        double covered = 0; // the covers don't overlap
        for (const Rect& cover : mediator::HelpHole(hole).covers(stage))
            covered += cover.width * cover.height;
        EXPECT_GE(covered, stage.width * stage.height - hole.width * hole.height);
    }
}
