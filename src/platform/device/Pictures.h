#pragma once
#include "base/Bytes.h"
#include "device/Forward.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include <string>
#include <vector>

namespace device {

// The player's pictures and camera. A desktop's camera shows sample pictures, and the player chooses when to take one. If there
// is no player to ask, a camera exists only if the script answers "pictures.camera".
class Pictures : public Scoped {
public:
    bool hasLibrary() const { return true; }
    // "OK" with a picture file (PNG, JPEG or WebP, up to 32 MiB), "CANCELED" or "FAILED".
    void pickFromLibrary(Callback<std::string, Bytes> done);
    bool hasCamera() const;
    void takePhoto(Callback<std::string, Bytes> done); // the same results; "NOT_SUPPORTED" without a camera
    Bytes sight(); // what the camera sees now, as a picture file; the same block until that changes

private:
    struct Found {
        std::string name, path;
        bool isSample;
    };
    void ask(const char* act, Callback<std::string, Bytes> done);
    void look(size_t at, Callback<std::string, Bytes> done); // shows the camera's view with sample picture number `at`
    std::vector<Found> find() const;
    Bytes read(const Found&) const;

    size_t _turn = SIZE_MAX; // the number of the sample picture that is in sight, from 0 on
    Bytes _sight;

    Inject<Files> _files;
    Inject<Script> _script;
};

}
