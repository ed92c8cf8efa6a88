#pragma once
#include "base/Numbers.h"
#include "display/DisplayObject.h"
#include "display/TextureAtlas.h"
#include "time/FrameClock.h"

namespace xml {
class Element;
}

namespace media {

// Each from 0 to 1.
struct ParticleColor {
    float red = 0, green = 0, blue = 0, alpha = 0;
};

// Emits small pictures: coins, sparks, mist. Angles are clockwise from the right. A setting with a variance gets a random value
// for each particle, up to the variance more or less. Sends "complete" once per start, after the last particle.
class ParticleSystem : public display::DisplayObject, public Animatable {
public:
    static constexpr double endless = std::numeric_limits<double>::max();

    int maxNumParticles = 50; // at the same time, at most 2000; while there are so many, no new ones are born
    double lifespan = 1, lifespanVariance = 0;
    bool particlesDie = true; // false: as long as new ones come, the old ones stay and keep moving
    double emitterX = 0, emitterY = 0, emitterXVariance = 10, emitterYVariance = 10;
    // With a maximum above 0, particles are born between these two distances from the emitter, on both sides.
    double minEmitterXVariance = 0, maxEmitterXVariance = 0, minEmitterYVariance = 0, maxEmitterYVariance = 0;
    double startSize = 80, startSizeVariance = 0, endSize = 10, endSizeVariance = 0; // widths
    double startRotation = 0, startRotationVariance = 0, endRotation = 0, endRotationVariance = 0;
    double facing = unset; // if set: the angle to the direction of movement, instead of the rotations above
    ParticleColor startColor{1, 1, 1, 1}, startColorVariance, endColor{1, 1, 1, 1}, endColorVariance;
    double argbDelay = 0; // seconds before the colour begins to change
    double emitAngle = 0, emitAngleVariance = 0, speed = 0, speedVariance = 0;
    double gravityX = 0, gravityY = 0;
    // Away from the place of birth, and clockwise around it.
    double radialAcceleration = 0, radialAccelerationVariance = 0;
    double tangentialAcceleration = 0, tangentialAccelerationVariance = 0;
    // If maxRadius is set, particles circle around their place of birth, and the radius changes from maxRadius to minRadius.
    // Speed, gravity and accelerations have no effect then.
    double maxRadius = 0, maxRadiusVariance = 0, minRadius = 0, minRadiusVariance = 0;
    double rotatePerSecond = 0, rotatePerSecondVariance = 0;
    // Has no effect: all textures are premultiplied by alpha, whatever their files are.
    bool premultipliedAlpha = true;

    double emissionRate() const { return _emissionRate; } // particles per second; unset: maxNumParticles in each lifespan
    void setEmissionRate(double);

    // The pictures: one texture, or all of an atlas whose names begin with the prefix. Each particle gets a random one.
    const Ref<display::Texture>& texture() const { return _texture; }
    void setTexture(Ref<display::Texture>);
    const Ref<display::TextureAtlas>& textureAtlas() const { return _atlas; }
    void setTextureAtlas(Ref<display::TextureAtlas>);
    const std::string& texturePrefix() const { return _prefix; }
    void setTexturePrefix(std::string);
    bool hasPictures() const { return !_pictures.empty(); }

    void configure(const xml::Element& emitter); // <speed value="140"/>, <startColor red="0.6" .../>

    void start(double seconds = endless);
    void stop(bool clear = false); // clear: the particles go at once
    void advanceTime(double seconds) override; // a whole lifespan in one call shows the emission at its fullest
    void setEmitterXY(double x, double y); // existing particles stay where they are
    int numParticles() const { return int(_particles.size()); }
    double emissionTimeLeft() const { return _timeLeft; }

    Rect boundsThrough(const display::Transform&) const override; // a point, so that layouts ignore the particles
    void paint(display::Painter&) override;
    static void describe(Describe<ParticleSystem>&);

protected:
    void disposing() override;
    virtual void picturesChanged() { } // the textures have changed

private:
    struct Particle {
        float age, life;
        float x, y, bornX, bornY;
        float speedX, speedY, radial, tangential; // without maxRadius
        float angle, turning, radius, radiusChange; // with maxRadius
        float size, sizeChange, rotation, rotationChange; // changes are for the whole life
        ParticleColor color, colorChange;
        uint32_t picture;
    };
    struct Picture {
        Rect region; // in the whole texture
        float halfHeight; // for a width of 1
    };

    void takePictures(const std::vector<Ref<display::Texture>>&);
    void choosePictures();
    int mostParticles() const { return std::clamp(maxNumParticles, 1, 2000); }
    void emit(float seconds);
    Particle born() const;
    void move(Particle&, float seconds) const;
    void step(float seconds);

    Ref<display::Texture> _texture;
    Ref<const display::Texture> _anyPicture; // all are parts of the same texture
    Ref<display::TextureAtlas> _atlas;
    std::string _prefix;
    std::vector<Picture> _pictures;
    std::vector<Particle> _particles;
    std::vector<display::Vertex> _vertices; // of the last drawing
    double _emissionRate = unset;
    double _untilNext = 0; // seconds until the next particle is born
    double _timeLeft = 0;
    bool _owesComplete = false;
};

}
