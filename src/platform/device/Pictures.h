#pragma once
#include "base/Bytes.h"
#include "device/Forward.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include <string>
#include <vector>

namespace device {

// The player's own pictures. For a desktop's camera one of the samples sits still, and the player decides when; without him
// there is a camera only when the script says what "pictures.camera" brings.
class Pictures : public Scoped {
public:
    bool hasLibrary() const { return true; }
    // "OK" with a picture file (PNG, JPEG or WebP, up to 32 MiB), "CANCELED" or "FAILED".
    void pickFromLibrary(Callback<std::string, Bytes> done);
    bool hasCamera() const;
    void takePhoto(Callback<std::string, Bytes> done); // the same; without a camera it is "NOT_SUPPORTED"

private:
    struct Found {
        std::string name, path;
        bool isSample;
    };
    void ask(const char* act, Callback<std::string, Bytes> done);
    void look(size_t at, Callback<std::string, Bytes> done); // through the camera
    std::vector<Found> find() const;
    Bytes read(const Found&) const;

    Inject<Files> _files;
    Inject<Script> _script;
};

}
