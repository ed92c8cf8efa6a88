#pragma once
#include "animations/Animated.h"
#include "animations/ManagerChoice.h"
#include "media/ParticleSystem.h"

namespace ui::controls {

// A particle system placed by a layout, such as coins, sparks or mist. It pauses while it isn't visible.
class ZAZParticleSystem : public media::ParticleSystem, public animations::Animated {
public:
    double duration = -1; // default duration of start(), in seconds; 0 or less: until stop()
    bool oneShot = false; // disposes of itself at the end
    bool autoStart = false; // starts as soon as its picture is loaded
    bool prePopulate = false; // starts with the particles of a whole lifespan
    bool moveEmitter = false; // x and y move the emitter, but not the existing particles

    void start(double seconds = unset); // if the picture isn't loaded yet, it starts later, with the default duration
    double x() const override { return moveEmitter ? emitterX : ParticleSystem::x(); }
    void setX(double) override;
    double y() const override { return moveEmitter ? emitterY : ParticleSystem::y(); }
    void setY(double) override;

    // A new manager is used from the next start on.
    std::string processManagerName() const { return _manager.name(); }
    void setProcessManagerName(const std::string&);
    void advanceTime(double seconds) override;
    Started startAnimation(const std::string& name, const Callback<>& onComplete) override;
    void stopAnimations() override { stop(); }
    static void describe(Describe<ZAZParticleSystem>&);

protected:
    void picturesChanged() override;

private:
    bool isSeen() const;

    animations::ManagerChoice _manager;
    bool _isStarted = false;
};

}
