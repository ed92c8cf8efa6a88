#pragma once
#include "base/Bytes.h"
#include "device/Forward.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include <map>
#include <optional>
#include <string>

namespace device {

// Encrypted storage for credentials and other private data: one file, with its key in a second file. A store that can't be read
// is moved aside unchanged. Values that can't be written are kept until the game ends, and written as soon as there is room.
class SecureStore : public Scoped {
public:
    std::optional<Bytes> get(std::string_view key) const;
    bool set(std::string_view key, const Bytes&); // writes to disk at once; false if the value is too long or can't be written
    bool isKept() const { return _isKept; } // true if all values are on disk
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
    Inject<LifeCycle> _life;
    Bytes _key; // empty: nothing can be written
    Entries _entries;
    bool _isKept = true;
};

}
