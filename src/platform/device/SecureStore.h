#pragma once
#include "base/Bytes.h"
#include "device/Forward.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include <map>
#include <optional>
#include <string>

namespace device {

// Credentials and whatever else only this player's game may read: one encrypted file, whose key lies in a file of its own. A
// store that can't be read is moved aside as it is. What can't be written is there until the game ends.
class SecureStore : public Scoped {
public:
    std::optional<Bytes> get(std::string_view key) const;
    bool set(std::string_view key, const Bytes&); // on disk when it returns; false when it is too long or can't be written
    bool isKept() const { return _isKept; } // all of it is on disk
    void remove(std::string_view key);
    void clear();

protected:
    void postConstruct() override;

private:
    using Entries = std::map<std::string, Bytes, std::less<>>;
    void readKey();
    void readEntries();
    static Bytes packed(const Entries&);
    void write(const Bytes& packed);

    Inject<Files> _files;
    Bytes _key; // none: nothing can be kept
    Entries _entries;
    bool _isKept = true;
};

}
