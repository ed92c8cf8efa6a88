#pragma once
#include "base/Numbers.h"
#include "display/DisplayObject.h"
#include "display/TextureAtlas.h"
#include "time/FrameClock.h"

namespace xml {
class Element;
}

namespace media {

// From 0 to 1 each.
struct ParticleColor {
    float red = 0, green = 0, blue = 0, alpha = 0;
};

// Sprays small pictures: coins, sparks, mist. Angles count clockwise from the right. A setting with a variance is drawn at the
// birth of each particle, up to that much more or less. Sends "complete" once a start, when the spray is over and its last
// particle is gone.
class ParticleSystem : public display::DisplayObject, public Animatable {
public:
    static constexpr double endless = std::numeric_limits<double>::max();

    int maxNumParticles = 50; // live at once, at most 2000; births wait meanwhile
    double lifespan = 1, lifespanVariance = 0;
    bool particlesDie = true; // false: the old ones stay, still moving, as long as new ones come
    double emitterX = 0, emitterY = 0, emitterXVariance = 10, emitterYVariance = 10;
    // With a most above 0 particles are born at least and at most this far from the emitter, on either side.
    double minEmitterXVariance = 0, maxEmitterXVariance = 0, minEmitterYVariance = 0, maxEmitterYVariance = 0;
    double startSize = 80, startSizeVariance = 0, endSize = 10, endSizeVariance = 0; // widths
    double startRotation = 0, startRotationVariance = 0, endRotation = 0, endRotationVariance = 0;
    double facing = unset; // turned this much from the direction of movement, instead
    ParticleColor startColor{1, 1, 1, 1}, startColorVariance, endColor{1, 1, 1, 1}, endColorVariance;
    double argbDelay = 0; // seconds before the colour begins to change
    double emitAngle = 0, emitAngleVariance = 0, speed = 0, speedVariance = 0;
    double gravityX = 0, gravityY = 0;
    // Away from the place of birth, and clockwise around it.
    double radialAcceleration = 0, radialAccelerationVariance = 0;
    double tangentialAcceleration = 0, tangentialAccelerationVariance = 0;
    // With a largest radius particles circle their place of birth, from that one to the smallest; nothing else moves them.
    double maxRadius = 0, maxRadiusVariance = 0, minRadius = 0, minRadiusVariance = 0;
    double rotatePerSecond = 0, rotatePerSecondVariance = 0;
    // Our textures hold multiplied colours whatever their files did, so both look the same.
    bool premultipliedAlpha = true;

    double emissionRate() const { return _emissionRate; } // births a second; unset: as many as live at once
    void setEmissionRate(double);

    // The pictures: one, or all of an atlas whose names begin so. Each particle gets any of them.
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
    void advanceTime(double seconds) override; // a whole lifespan in one call fills the picture
    void setEmitterXY(double x, double y); // particles stay where they are
    int numParticles() const { return int(_particles.size()); }
    double emissionTimeLeft() const { return _timeLeft; }

    Rect boundsThrough(const display::Transform&) const override; // a point: layouts don't measure sparks
    void paint(display::Painter&) override;
    static void describe(Describe<ParticleSystem>&);

protected:
    void disposing() override;
    virtual void picturesChanged() { } // others, or none

private:
    struct Particle {
        float age, life;
        float x, y, bornX, bornY;
        float speedX, speedY, radial, tangential; // when it flies
        float angle, turning, radius, radiusChange; // when it circles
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
    Ref<const display::Texture> _anyPicture; // all are parts of the same whole
    Ref<display::TextureAtlas> _atlas;
    std::string _prefix;
    std::vector<Picture> _pictures;
    std::vector<Particle> _particles;
    std::vector<display::Vertex> _vertices; // as they were drawn last
    double _emissionRate = unset;
    double _untilNext = 0; // birth
    double _timeLeft = 0;
    bool _owesComplete = false;
};

}
