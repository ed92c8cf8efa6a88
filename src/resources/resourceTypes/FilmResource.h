#pragma once
#include "media/Video.h"
#include "resources/resourceTypes/BaseResource.h"

namespace resources::resourceTypes {

// A film. It can be played as soon as its first bytes have come; whoever plays it keeps it until the end, so that the rest comes
// too. When the line breaks, the players wait for the next attempt.
class FilmResource : public BaseResource {
public:
    Ref<media::VideoPlayer> play();

protected:
    void initContent(const Contents&) override;
    void watch(net::Load&) override;
    bool makeUpForFailure() override;
    void disposing() override;

private:
    void take(media::MediaFile);

    std::optional<media::MediaFile> _file;
    std::vector<Weak<media::VideoPlayer>> _players;
    Inject<media::Mixer> _mixer;
};

}
