#pragma once
#include <optional>
#include <string>

namespace service {

// Knows which campaign has brought the player.
class IAdjustService {
public:
    virtual ~IAdjustService() = default;
    virtual std::optional<std::string> campaignName() const = 0;
    virtual void trackSocialInteraction() = 0;
};

}
