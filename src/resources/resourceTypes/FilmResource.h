#pragma once
#include "media/Video.h"
#include "resources/resourceTypes/BaseResource.h"

namespace resources::resourceTypes {

// A film that can be played as soon as its first bytes have arrived. Keep the ResourceRef until the end, so that the rest is
// loaded too. If the connection breaks, the players wait for the next attempt.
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
