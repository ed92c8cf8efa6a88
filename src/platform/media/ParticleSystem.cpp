#include "media/ParticleSystem.h"
#include "base/Random.h"
#include "data/Xml.h"
#include "reflect/Describe.h"
#include "time/Moment.h"

namespace media {

using display::Texture;
using display::Vertex;

namespace {

constexpr double longestStep = 1. / 30;
constexpr double mostSteps = 2000; // in one call; with more, the steps get longer

double vary(Random& random, double value, double variance)
{
    const double drawn = variance == 0 ? value : value + variance * (random.uniform() * 2 - 1);
    return std::isfinite(drawn) ? drawn : 0;
}
double offset(Random& random, double variance, double least, double most)
{
    if (!(most > 0))
        return vary(random, 0, variance);
    const double size = vary(random, (least + most) / 2, (most - least) / 2);
    return random.uniform() < 0.5 ? -size : size;
}

float varied(Random& random, float value, float variance)
{
    return std::clamp(value + variance * float(random.uniform() * 2 - 1), 0.f, 1.f);
}
ParticleColor varied(Random& random, const ParticleColor& color, const ParticleColor& variance)
{
    return {varied(random, color.red, variance.red), varied(random, color.green, variance.green),
        varied(random, color.blue, variance.blue), varied(random, color.alpha, variance.alpha)};
}

uint8_t channel(float value)
{
    return uint8_t(value * 255 + 0.5f);
}

Value toValue(const ParticleColor& color)
{
    return Value::map({{"red", color.red}, {"green", color.green}, {"blue", color.blue}, {"alpha", color.alpha}});
}
void read(ParticleColor& color, const Value& value) // absent channels stay as they are
{
    auto take = [&](float& channel, std::string_view name) {
        double number = value[name].isNone() ? unset : value[name].toNumber();
        if (isSet(number))
            channel = float(std::clamp(number, 0., 1.));
    };
    take(color.red, "red");
    take(color.green, "green");
    take(color.blue, "blue");
    take(color.alpha, "alpha");
}

}

void ParticleSystem::setEmissionRate(double rate)
{
    _emissionRate = rate;
    _untilNext = 0;
}

void ParticleSystem::setTexture(Ref<Texture> texture)
{
    if (texture == _texture)
        return;
    _texture = std::move(texture);
    choosePictures();
}

void ParticleSystem::setTextureAtlas(Ref<display::TextureAtlas> atlas)
{
    if (atlas == _atlas)
        return;
    _atlas = std::move(atlas);
    choosePictures();
}

void ParticleSystem::setTexturePrefix(std::string prefix)
{
    if (prefix == _prefix)
        return;
    _prefix = std::move(prefix);
    choosePictures();
}

void ParticleSystem::choosePictures()
{
    if (_texture)
        takePictures({_texture});
    else if (_atlas)
        takePictures(_atlas->textures(_prefix));
    else
        takePictures({});
}

void ParticleSystem::takePictures(const std::vector<Ref<Texture>>& textures)
{
    _pictures.clear();
    _anyPicture = textures.empty() ? nullptr : textures[0];
    for (const Ref<Texture>& texture : textures)
        if (texture->width() > 0)
            _pictures.push_back({texture->region(), float(texture->height() / texture->width() / 2)});
    for (Particle& particle : _particles)
        particle.picture = _pictures.empty() ? 0 : particle.picture % uint32_t(_pictures.size());
    changed();
    picturesChanged();
}

void ParticleSystem::configure(const xml::Element& emitter)
{
    const Class& settings = classOf<ParticleSystem>();
    Typing typing;
    for (const xml::Element& element : emitter.children()) {
        const Field* field = settings.field(element.name());
        if (!field || (classOf<DisplayObject>().field(element.name()) && element.name() != "blendMode"))
            continue;
        Value value = element.attribute("value");
        if (element.attribute("value").empty()) {
            value = Value::map();
            for (const auto& [name, text] : element.attributes())
                value.set(name, text);
        }
        field->set(*this, value, typing);
    }
}

void ParticleSystem::start(double seconds)
{
    if (isDisposed())
        return;
    _timeLeft = seconds >= endless ? endless : seconds > 0 ? seconds : 0;
    _untilNext = 0;
    _owesComplete = true;
    _particles.reserve(size_t(mostParticles()));
    _vertices.reserve(size_t(mostParticles()) * 4);
}

void ParticleSystem::stop(bool clear)
{
    _timeLeft = 0;
    if (!clear || _particles.empty())
        return;
    _particles.clear();
    changed();
}

void ParticleSystem::setEmitterXY(double x, double y)
{
    emitterX = x;
    emitterY = y;
}

void ParticleSystem::advanceTime(double seconds)
{
    if (!_owesComplete || !(seconds >= 0) || !std::isfinite(seconds))
        return;
    const double steps = std::clamp(std::ceil(seconds / longestStep - 1e-6), 1., mostSteps);
    for (int i = 0; i < int(steps) && (_timeLeft > 0 || !_particles.empty()); ++i)
        step(float(seconds / steps));
    changed();
    if (_timeLeft > 0 || !_particles.empty())
        return;
    _owesComplete = false;
    dispatch(display::EventType::Complete);
}

void ParticleSystem::step(float seconds)
{
    const bool oldStay = !particlesDie && _timeLeft > 0;
    size_t kept = 0;
    for (size_t i = 0; i < _particles.size(); ++i) {
        Particle& particle = _particles[i];
        particle.age += seconds;
        if (particle.age >= particle.life && !oldStay)
            continue;
        move(particle, seconds);
        if (kept != i)
            _particles[kept] = particle;
        ++kept;
    }
    _particles.resize(kept);
    if (_timeLeft > 0)
        emit(seconds);
}

void ParticleSystem::emit(float seconds)
{
    const double during = std::min<double>(seconds, _timeLeft);
    const size_t most = size_t(mostParticles());
    const double rate = isSet(_emissionRate) ? _emissionRate : double(most) / std::max(lifespan, 0.01);
    if (rate > 0) {
        for (; _untilNext < during && _particles.size() < most; _untilNext += 1 / rate) {
            Particle particle = born();
            const float since = seconds - float(_untilNext);
            particle.age = since;
            move(particle, since);
            _particles.push_back(particle);
        }
        _untilNext = std::max(_untilNext - during, 0.);
    }
    if (_timeLeft < endless)
        _timeLeft = _timeLeft - during < sameMoment ? 0 : _timeLeft - during;
}

ParticleSystem::Particle ParticleSystem::born() const
{
    Random& random = this->random();
    Particle p{};
    p.life = float(std::max(vary(random, lifespan, lifespanVariance), 0.01));
    p.x = p.bornX = float(emitterX + offset(random, emitterXVariance, minEmitterXVariance, maxEmitterXVariance));
    p.y = p.bornY = float(emitterY + offset(random, emitterYVariance, minEmitterYVariance, maxEmitterYVariance));
    p.angle = float(vary(random, emitAngle, emitAngleVariance));
    if (maxRadius != 0) {
        p.radius = float(vary(random, maxRadius, maxRadiusVariance));
        p.radiusChange = float(vary(random, minRadius, minRadiusVariance)) - p.radius;
        p.turning = float(vary(random, rotatePerSecond, rotatePerSecondVariance));
    } else {
        const float swift = float(vary(random, speed, speedVariance));
        p.speedX = swift * std::cos(p.angle);
        p.speedY = swift * std::sin(p.angle);
        p.radial = float(vary(random, radialAcceleration, radialAccelerationVariance));
        p.tangential = float(vary(random, tangentialAcceleration, tangentialAccelerationVariance));
    }
    p.size = float(std::max(vary(random, startSize, startSizeVariance), 0.));
    p.sizeChange = float(std::max(vary(random, endSize, endSizeVariance), 0.)) - p.size;
    p.rotation = float(vary(random, startRotation, startRotationVariance));
    p.rotationChange = float(vary(random, endRotation, endRotationVariance)) - p.rotation;
    p.color = varied(random, startColor, startColorVariance);
    const ParticleColor end = varied(random, endColor, endColorVariance);
    p.colorChange = {end.red - p.color.red, end.green - p.color.green, end.blue - p.color.blue, end.alpha - p.color.alpha};
    if (_pictures.size() > 1)
        p.picture = uint32_t(random.uniform() * double(_pictures.size()));
    return p;
}

void ParticleSystem::move(Particle& p, float seconds) const
{
    if (maxRadius != 0) {
        p.angle += p.turning * seconds;
        const float radius = p.radius + p.radiusChange * std::min(p.age / p.life, 1.f);
        const float cosine = std::cos(p.angle), sine = std::sin(p.angle);
        const float outwards = p.radiusChange / p.life, around = radius * p.turning;
        p.x = p.bornX + radius * cosine;
        p.y = p.bornY + radius * sine;
        p.speedX = cosine * outwards - sine * around;
        p.speedY = sine * outwards + cosine * around;
        return;
    }
    float pullX = float(gravityX), pullY = float(gravityY);
    if (p.radial != 0 || p.tangential != 0) {
        const bool isNew = p.x == p.bornX && p.y == p.bornY; // it has no distance yet: take its direction of movement
        const float x = isNew ? p.speedX : p.x - p.bornX, y = isNew ? p.speedY : p.y - p.bornY;
        const float distance = std::sqrt(x * x + y * y);
        if (distance > 0.01f) {
            pullX += (x * p.radial - y * p.tangential) / distance;
            pullY += (y * p.radial + x * p.tangential) / distance;
        }
    }
    p.x += (p.speedX + pullX * seconds / 2) * seconds;
    p.y += (p.speedY + pullY * seconds / 2) * seconds;
    p.speedX += pullX * seconds;
    p.speedY += pullY * seconds;
}

Rect ParticleSystem::boundsThrough(const display::Transform& transform) const
{
    return transform.boundsOf({});
}

void ParticleSystem::paint(display::Painter& painter)
{
    if (_particles.empty() || _pictures.empty())
        return;
    _vertices.resize(_particles.size() * 4);
    Vertex* corner = _vertices.data();
    const bool faces = isSet(facing);
    for (const Particle& p : _particles) {
        const float share = std::min(p.age / p.life, 1.f), delay = float(argbDelay);
        const float faded = delay > 0 ? std::clamp((p.age - delay) / std::max(p.life - delay, 0.001f), 0.f, 1.f) : share;
        const float alpha = p.color.alpha + p.colorChange.alpha * faded;
        const display::Pixel color{channel((p.color.red + p.colorChange.red * faded) * alpha),
            channel((p.color.green + p.colorChange.green * faded) * alpha),
            channel((p.color.blue + p.colorChange.blue * faded) * alpha), channel(alpha)};

        const Picture& picture = _pictures[p.picture];
        const float size = p.size + p.sizeChange * share, halfWidth = size / 2, halfHeight = size * picture.halfHeight;
        const float rotation = faces ? std::atan2(p.speedY, p.speedX) + float(facing) : p.rotation + p.rotationChange * share;
        float cosine = 1, sine = 0;
        if (rotation != 0)
            cosine = std::cos(rotation), sine = std::sin(rotation);
        const float wideX = halfWidth * cosine, wideY = halfWidth * sine, highX = -halfHeight * sine, highY = halfHeight * cosine;

        const float left = float(picture.region.x), top = float(picture.region.y);
        const float right = float(picture.region.right()), bottom = float(picture.region.bottom());
        *corner++ = {p.x - wideX - highX, p.y - wideY - highY, left, top, color};
        *corner++ = {p.x + wideX - highX, p.y + wideY - highY, right, top, color};
        *corner++ = {p.x - wideX + highX, p.y - wideY + highY, left, bottom, color};
        *corner++ = {p.x + wideX + highX, p.y + wideY + highY, right, bottom, color};
    }
    painter.quads(_vertices, &_anyPicture->whole());
}

void ParticleSystem::disposing()
{
    leaveClocks();
    _particles.clear();
    _pictures.clear();
    _texture = nullptr;
    _anyPicture = nullptr;
    _atlas = nullptr;
    _owesComplete = false;
    DisplayObject::disposing();
}

void ParticleSystem::describe(Describe<ParticleSystem>& c)
{
    using T = ParticleSystem;
    c.base<DisplayObject>();
    c.fields<&T::maxNumParticles, &T::lifespan, &T::lifespanVariance, &T::particlesDie>();
    c.fields<&T::emitterX, &T::emitterY, &T::emitterXVariance, &T::emitterYVariance, &T::minEmitterXVariance,
        &T::maxEmitterXVariance, &T::minEmitterYVariance, &T::maxEmitterYVariance>();
    c.fields<&T::startSize, &T::startSizeVariance, &T::endSize, &T::endSizeVariance, &T::startRotation, &T::startRotationVariance,
        &T::endRotation, &T::endRotationVariance, &T::facing, &T::argbDelay>();
    c.fields<&T::emitAngle, &T::emitAngleVariance, &T::speed, &T::speedVariance, &T::gravityX, &T::gravityY,
        &T::radialAcceleration, &T::radialAccelerationVariance, &T::tangentialAcceleration, &T::tangentialAccelerationVariance>();
    c.fields<&T::maxRadius, &T::maxRadiusVariance, &T::minRadius, &T::minRadiusVariance, &T::rotatePerSecond,
        &T::rotatePerSecondVariance, &T::premultipliedAlpha>();
    c.property(
        "startColor", [](const T& t) { return toValue(t.startColor); }, [](T& t, const Value& v) { read(t.startColor, v); });
    c.property(
        "startColorVariance", [](const T& t) { return toValue(t.startColorVariance); },
        [](T& t, const Value& v) { read(t.startColorVariance, v); });
    c.property(
        "endColor", [](const T& t) { return toValue(t.endColor); }, [](T& t, const Value& v) { read(t.endColor, v); });
    c.property(
        "endColorVariance", [](const T& t) { return toValue(t.endColorVariance); },
        [](T& t, const Value& v) { read(t.endColorVariance, v); });
    c.property<&T::emissionRate, &T::setEmissionRate>();
    c.property<&T::texture, &T::setTexture>();
    c.property<&T::textureAtlas, &T::setTextureAtlas>();
    c.property<&T::texturePrefix, &T::setTexturePrefix>();
    c.operation<&T::stop>();
}

}
