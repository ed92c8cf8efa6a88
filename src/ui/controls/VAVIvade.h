#pragma once
#include "animations/Animated.h"
#include "animations/ManagerChoice.h"
#include "media/Skeleton.h"

namespace ui::controls {

// A skeleton animation, from a skeleton in the layout store and an atlas. It appears when both are loaded; settings made before
// are applied then.
class VAVIvade : public media::SkeletonView, public animations::Animated {
public:
    static constexpr const char* NOTHING = "BAADF00D"; // no animation was chosen
    VAVIvade();

    const Ref<display::TextureAtlas>& textureAtlas() const { return _atlas; }
    void setTextureAtlas(Ref<display::TextureAtlas>);
    const std::string& layoutName() const { return _layoutName; } // of the skeleton; or:
    void setLayoutName(std::string);
    const Value& layoutData() const { return _layoutData; } // see support::SkeletonChoice
    void setLayoutData(Value);
    void setData(const Value& skeleton); // itself
    std::string theme; // for the texts of layoutData
    void init(); // anew

    void setSkin(const std::string&); // unknown names select "default"
    bool hasAnimation(const std::string& name) const; // an empty name means the first one
    std::vector<std::string> animationNames() const;
    const std::string& play() const { return _play; } // the selected animation; empty after a stop
    void setPlay(const std::string& name) { playAnimation(name); }
    bool loop = true;
    bool skipRestAnim = false; // don't restart the selected animation
    void playAnimation(const std::string& name = {}, std::optional<bool> loops = {});
    void playTimedAnimation(const std::string& name, double seconds, Callback<> ended = {}); // once, stretched to that time
    void stop();

    std::string processManagerName() const { return _manager.name(); }
    void setProcessManagerName(const std::string&); // changes the clock immediately
    static void clearCache();

    Started startAnimation(const std::string& name, const Callback<>& onComplete) override;
    void stopAnimations() override { stop(); }
    static void describe(Describe<VAVIvade>&);

protected:
    void disposing() override;

private:
    struct Timed : Record {
        double timeScaleBefore = 1;
        Callback<> ended;
    };
    void show(Ref<media::SkeletonData>);
    void start(const std::string& name, std::optional<bool> loops);
    void begin();
    void joinClock();
    void endTimed();
    void timedCompleted();

    Ref<display::TextureAtlas> _atlas;
    std::string _layoutName;
    Value _layoutData;
    std::string _skin;
    std::string _play = NOTHING;
    std::string _awaited = NOTHING; // the animation to start when its pictures are loaded
    Ref<Timed> _timed;
    animations::ManagerChoice _manager;
};

}
