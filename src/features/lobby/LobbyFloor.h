#pragma once
#include "lobby/LobbyView.h"
#include "resources/ResourceRef.h"

namespace ui::controls {

// A slice of the scrolling background behind the lobbies.
class LobbyBackgroundSlice : public view::BaseView {
public:
    LobbyBackgroundSlice();
    void setData(const std::string& textureUrl);
    bool isPainted() const; // its picture is loaded
    static void describe(Describe<LobbyBackgroundSlice>&);
};

// An animated figure on that background.
class LobbyAnimationSlice : public view::BaseView {
public:
    LobbyAnimationSlice();
    void setData(const std::string& skeletonUrl);
    static void describe(Describe<LobbyAnimationSlice>&);

protected:
    void removeFromStage() override { _skeleton.reset(); }

private:
    std::string _url;
    resources::ResourceRef<resources::resourceTypes::JSONResource> _skeleton;
    Inject<resources::ResourceManager> _resources;
};

}

namespace mediator {

// The scrolling background. Slices that leave on the left come back on the right with another picture. It stops while the
// application is in the background.
class LobbyFloor : public Scoped {
public:
    explicit LobbyFloor(view::LobbyView&);
    void start();
    bool isPainted() const; // the background has no black slices
    static constexpr int numPictures = 25;

protected:
    void postConstruct() override;
    void disposing() override;

private:
    template <class Slice> struct Row {
        const char *container, *group, *beginning, *ending;
        int next = 0; // picture
        double apart = 0; // from one slice to the next
    };
    template <class Slice> void start(Row<Slice>&);
    template <class Slice> Ref<Animation> move(Row<Slice>&, int index, const std::string& animation);
    template <class Slice> void recycle(Row<Slice>&, int index);
    template <class Slice> void queue(Row<Slice>&, int index, Animation&);

    const Weak<view::LobbyView> _view;
    Row<ui::controls::LobbyBackgroundSlice> _pictures;
    Row<ui::controls::LobbyAnimationSlice> _figures;
    Ref<processes::MiniProcessManager> _clock;
    Inject<processes::ProcessManager> _processes;
    Inject<BaseSignal> _backgrounded{"AppBackgroundedSignal"}, _foregrounded{"AppForegroundedSignal"};
};

}
