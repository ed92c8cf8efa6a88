#pragma once
#include "base/Inflow.h"

namespace media {

// A sound or video file that is complete or still arriving.
class MediaFile {
public:
    MediaFile(Bytes whole)
        : _bytes(std::move(whole))
    {
    }
    MediaFile(std::shared_ptr<const Inflow> inflow)
        : _bytes(inflow, {inflow->data(), inflow->size()})
        , _inflow(std::move(inflow))
    {
    }

    const uint8_t* data() const { return _bytes.data(); }
    size_t size() const { return _bytes.size(); } // of the complete file
    size_t come() const { return _inflow ? _inflow->come() : size(); }
    bool isComing() const { return _inflow && !_inflow->isOver(); }
    bool has(size_t bytes) const { return !isComing() || come() >= std::min(bytes, size()); } // also true if no more will come

private:
    Bytes _bytes;
    std::shared_ptr<const Inflow> _inflow;
};

}
