#include "Shown.h"
#include "model/GenericFloaterModel.h"
#include "model/PlayerModel.h"
#include "view/GenericFloater.h"

using namespace dataModel;

namespace {

Ref<SocialGiftPendingReward> giftOf(const char* userId, double sentAt = 5)
{
    auto sender = make<PlayerIdentity>();
    sender->userId = userId;
    auto gift = make<social::SocialGift>();
    gift->timestamp = {sentAt};
    auto reward = make<SocialGiftPendingReward>();
    reward->created = {sentAt};
    reward->sender = sender;
    reward->gift = gift;
    return reward;
}

struct Sky : Shown {
    Sky()
        : floaters(get<model::GenericFloaterModel>())
        , player(get<model::PlayerModel>())
    {
        player.showingTutorial = true; // no help
        get<view::ViewLayerManager>().layerAddChild(view::Layer::FLOATER, container);
        seconds(1);
    }
    view::GenericFloater* floater()
    {
        auto* group = container->getLayoutGroup("floaterGroup");
        return group && group->numChildren() ? dynamic_cast<view::GenericFloater*>(group->childAt(0)) : nullptr;
    }
    Ref<view::GenericFloaterView> container = make<view::GenericFloaterView>();
    model::GenericFloaterModel& floaters;
    model::PlayerModel& player;
};

}

TEST(Floaters, Fly)
{
    Sky sky;
    sky.player.showingTutorial = false;
    sky.floaters.queueFloater(giftOf("7")->getFloaterData());
    sky.seconds(31);
    ASSERT_TRUE(sky.floater());
    sky.seconds(4);
    sky.keepPicture("floater0");
    { const Rect b = sky.floater()->getControl("floater")->bounds(&sky.stage()); auto* hit = sky.stage().hitTest({b.x + b.width/2, b.y+b.height/2}); for (auto* o = hit; o; o = o->parent()) fprintf(stderr, "%s %s\n", o->exactClass().name().data(), o->name().c_str()); fprintf(stderr, "%g %g %g %g\n", b.x,b.y,b.width,b.height);}
    sky.tap(sky.floater()->getControl("floater"));
    sky.seconds(0.5);
    sky.keepPicture("floater1");
    sky.seconds(2);
    EXPECT_FALSE(sky.floater());
}
