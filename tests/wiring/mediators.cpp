#include "support/TestKernel.h"
#include <gtest/gtest.h>

namespace {

std::vector<std::string> events;

class View : public Scoped {
public:
    Signal<> loaded;
};
class SmallView : public View { };
class OtherView : public View { };

class ViewMediator : public Mediator {
protected:
    void postConstruct() override
    {
        listen(static_cast<View&>(mediated()).loaded, [] { events.push_back("loaded"); });
    }
    void onRegister() override { events.push_back("register"); }
    void onRemove() override { events.push_back("remove"); }
};

class ShyMediator : public ViewMediator {
    void postConstruct() override { kernel->mediators.leave(mediated()); }
    Inject<Kernel> kernel;
};

class LostMediator : public Mediator {
    Inject<View> nobody;
};

}

TEST(Mediators, LiveAsLongAsTheirViewIsOnTheStage)
{
    events.clear();
    TestKernel kernel;
    kernel.injector.share<Kernel>(kernel);
    MediatorMap& mediators = kernel.mediators;
    mediators.map<View, ViewMediator>();
    mediators.map<View, ViewMediator>();
    mediators.map<OtherView, ShyMediator>();
    EXPECT_THROW((mediators.map<View, ShyMediator>()), std::logic_error);

    Ref<View> view = make<View>(), small = make<SmallView>(), other = make<OtherView>();
    for (const Ref<View>& each : {view, small, other})
        mediators.enter(*each);
    EXPECT_TRUE(mediators.find(*view));
    EXPECT_FALSE(mediators.find(*small)) << "the exact class decides";
    EXPECT_FALSE(mediators.find(*other)) << "its view has left before it was ready";
    view->loaded.dispatch();
    mediators.leave(*view);
    view->loaded.dispatch();
    EXPECT_EQ(events, (std::vector<std::string>{"register", "loaded", "remove"}));
}

TEST(Mediators, ThatCannotBeMadeAreReported)
{
    TestKernel kernel;
    kernel.mediators.map<View, LostMediator>();
    Ref<View> view = make<View>();
    kernel.mediators.enter(*view);
    EXPECT_FALSE(kernel.mediators.find(*view));
    std::vector<std::string> reported = kernel.takeReported();
    ASSERT_EQ(reported.size(), 1u);
    EXPECT_NE(reported[0].find("LostMediator wants"), std::string::npos);
}
