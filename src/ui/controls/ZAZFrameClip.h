#pragma once
#include "animations/Animated.h"
#include "animations/FramePlayer.h"
#include "display/TextureAtlas.h"
#include "media/Sound.h"
#include "ui/controls/ZAZImage.h"

namespace ui::controls {

// Shows the pictures of an atlas whose names begin with the same text, one after the other. Starts as soon as they are loaded,
// unless it is paused.
class ZAZFrameClip : public ZAZImage, public animations::FramePlayer, public animations::Animated {
public:
    ZAZFrameClip();

    const Ref<display::TextureAtlas>& textureAtlas() const { return _atlas; }
    void setTextureAtlas(Ref<display::TextureAtlas>);
    const std::string& texturePrefix() const { return _prefix; }
    void setTexturePrefix(const std::string&); // no effect after the frames were found
    double fps() const { return _fps; }
    void setFps(double); // frames with their own durations keep their proportions; throws std::invalid_argument for 0 and below
    bool reverse() const { return _isReverse; }
    void setReverse(bool);
    int currentFrame() const { return _frames.frame(); }
    void setCurrentFrame(int);
    int numFrames() const { return int(_book.size()); }

    void play() override; // continues at the current frame
    void playReverse(); // starts at the last frame
    void stop(); // returns to the first frame and leaves all clocks

    // These functions take the index of a frame, and throw std::invalid_argument if it doesn't exist. A frame may have a sound,
    // which is played when the clip comes to it.
    using Sound = Ref<media::SoundClip>;
    void addFrame(Ref<display::Texture> texture, Sound sound = nullptr, double seconds = unset)
    {
        addFrameAt(numFrames(), std::move(texture), std::move(sound), seconds);
    }
    void addFrameAt(int frame, Ref<display::Texture>, Sound = nullptr, double seconds = unset); // unset: as the rate says
    const Ref<display::Texture>& getFrameTexture(int frame) const { return at(frame).texture; }
    void setFrameTexture(int frame, Ref<display::Texture>);
    const Sound& getFrameSound(int frame) const { return at(frame).sound; }
    void setFrameSound(int frame, Sound);
    double getFrameDuration(int frame) const { return at(frame).seconds; }
    void setFrameDuration(int frame, double seconds);
    void removeFrameAt(int frame);

    void setTexture(Ref<display::Texture>) override; // replaces the picture until the next frame
    Started startAnimation(const std::string& name, const Callback<>& onComplete) override;
    void stopAnimations() override { stop(); }
    static void describe(Describe<ZAZFrameClip>&);

protected:
    void disposing() override;

private:
    struct Frame {
        Ref<display::Texture> texture;
        Sound sound;
        double seconds;
    };
    bool isReady() const override { return !_book.empty(); }
    void prepare() override;
    void showFrame(int frame) override;
    void enteredFrame(int frame) override;
    const Frame& at(int frame) const;
    Frame& at(int frame) { return const_cast<Frame&>(std::as_const(*this).at(frame)); }
    void measure(double time);

    Ref<display::TextureAtlas> _atlas;
    std::string _prefix;
    double _fps = 12;
    bool _isReverse = false;
    std::vector<Frame> _book;
};

}
