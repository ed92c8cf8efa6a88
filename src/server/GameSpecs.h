#pragma once
#include "base/Bytes.h"
#include "base/Dictionary.h"
#include "core/Serialization.h"
#include "records/IGameSpecs.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include <map>

class Registry;

namespace model {

class GameSpecs : public Scoped, public IGameSpecs {
public:
    GameSpecs();

    // Replaces all specs by the server's packed ones (see core/PackedSpecs.h). Only the index is read here; each spec is read
    // when it is first used. Throws DataError if the index is broken, and keeps the old specs then.
    void initialize(const Bytes& packed);

    void setStartupData(Ref<const dataModel::StartupData>);

    using IGameSpecs::getSpec, IGameSpecs::getSpecs;
    Ref<const BaseSpec> getSpec(std::string_view type, int32_t id) override;
    std::vector<Ref<const BaseSpec>> getSpecs(std::string_view type) override;
    bool isReady() const override { return _isReady; }
    const dataModel::spec::GameSettings& settings() override;
    void addSpec(Ref<const BaseSpec>) override;
    void removeSpec(const BaseSpec&) override;
    bool disableRemoveSpec = false; // true: removeSpec() does nothing
    int32_t generateId(std::string_view type); // a random id that no spec of that class has
    int32_t getLiveConfigInt(std::string_view key, int32_t fallback) const override;
    double getLiveConfigNumber(std::string_view key, double fallback) const override;
    const Value& getLiveConfigDictionary() const override;
    const dataModel::StartupData* startupData() const override { return _startupData.get(); }
    bool hasTournamentSpecs() const override { return _hasTournamentSpecs; }
    void setHasTournamentSpecs() override { _hasTournamentSpecs = true; }
    bool allowFeedPublish() const override;
    bool allowOpenGraphPublish() const override;

private:
    // The specs of one class.
    struct Shelf {
        Dictionary<int32_t, size_t> packed; // positions in _data, by id
        Dictionary<int32_t, Ref<const BaseSpec>> read;
    };
    using Shelves = std::map<std::string, Shelf, std::less<>>;

    static Shelves readIndex(const Bytes&);
    void unpack(Shelf&, std::string_view type, int32_t id);
    Ref<const BaseSpec> typed(std::string_view type, size_t position);

    Inject<std::string> _appVersion{"appVersion"};
    Inject<Registry> _classes;
    util::Serialization _serializer{util::Serialization::Lenient, &random()};
    Bytes _data;
    Shelves _shelves;
    Ref<const dataModel::StartupData> _startupData;
    Ref<const dataModel::spec::GameSettings> _defaults;
    bool _isReady = false, _hasTournamentSpecs = false;
};

}
