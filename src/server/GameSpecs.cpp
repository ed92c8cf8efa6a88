#include "server/GameSpecs.h"
#include "base/Error.h"
#include "core/MathUtil.h"
#include "data/Amf.h"
#include "records/GameSettings.h"
#include "reflect/Registry.h"
#include "server/StartupData.h"

namespace model {

using dataModel::spec::GameSettings;

namespace {

constexpr const char* package = "dataModel.spec";
constexpr size_t entrySize = 16;

std::string_view simpleName(std::string_view name)
{
    return name.substr(name.rfind('.') + 1); // the whole name if it has no dot
}

}

GameSpecs::GameSpecs()
    : _defaults(make<GameSettings>())
{
}

void GameSpecs::initialize(const Bytes& packed)
{
    _shelves = readIndex(packed);
    _data = packed;
    _isReady = true;
}

GameSpecs::Shelves GameSpecs::readIndex(const Bytes& packed)
{
    ByteReader start(packed);
    const int32_t objects = start.i32();
    if (objects < 8 || size_t(objects) > packed.size())
        throw DataError("the packed specs are cut short");
    const size_t room = packed.size() - size_t(objects);

    Shelves shelves;
    ByteReader index(packed.slice(0, size_t(objects)), start.position());
    for (int32_t types = index.i32(); types > 0; --types) {
        Shelf& shelf = shelves[std::string(simpleName(index.text16()))] = {};
        const int32_t count = index.i32();
        if (count < 0 || size_t(count) > index.remaining() / entrySize)
            throw DataError("the index of the packed specs is broken");
        for (int32_t i = 0; i < count; ++i) {
            index.u32(); // upper half of the id, which is written with 64 bits
            const int32_t id = index.i32(), offset = index.i32();
            index.i32(); // the length isn't needed, because values mark their own end
            if (offset < 0 || size_t(offset) >= room)
                throw DataError("a packed spec lies outside of its file");
            shelf.packed[id] = size_t(objects) + size_t(offset);
        }
    }
    return shelves;
}

Ref<const GameSpecs::BaseSpec> GameSpecs::typed(std::string_view type, size_t position)
{
    const Class* found = _classes->find<BaseSpec>(type, package);
    if (!found)
        return nullptr;
    ByteReader reader(_data, position);
    Value plain = amf::read(reader);
    plain.remove("_type"); // the index has already given the class
    Ref<const BaseSpec> spec = static_cast<const BaseSpec*>(_serializer.fromObject(plain, *found).get());
    const bool isTooNew = spec && !spec->minimumClientVersion.empty() && !_appVersion->empty()
        && util::VersionUtil::compare(*_appVersion, spec->minimumClientVersion) < 0;
    return isTooNew ? nullptr : spec;
}

void GameSpecs::unpack(Shelf& shelf, std::string_view type, int32_t id)
{
    const size_t* position = shelf.packed.find(id);
    if (!position)
        return;
    try {
        if (auto spec = typed(type, *position)) {
            shelf.read[id] = std::move(spec);
            return;
        }
    } catch (const DataError&) {
        report(std::current_exception(), std::string(type) + " " + std::to_string(id));
    }
    shelf.packed.remove(id); // don't try again: its class is unknown, or it is broken or needs a newer client
}

Ref<const GameSpecs::BaseSpec> GameSpecs::getSpec(std::string_view type, int32_t id)
{
    auto shelf = _shelves.find(type);
    if (shelf == _shelves.end())
        return nullptr;
    if (!shelf->second.read.has(id))
        unpack(shelf->second, type, id);
    const auto* spec = shelf->second.read.find(id);
    return spec ? *spec : nullptr;
}

std::vector<Ref<const GameSpecs::BaseSpec>> GameSpecs::getSpecs(std::string_view type)
{
    auto found = _shelves.find(type);
    if (found == _shelves.end())
        return {};
    Shelf& shelf = found->second;
    // Keep the server's order, whichever specs were read before. `packed` is emptied, so that specs removed later don't come
    // back.
    const auto before = std::exchange(shelf.read, {});
    const auto packed = shelf.packed;
    for (const auto& [id, position] : packed) {
        if (const auto* spec = before.find(id))
            shelf.read[id] = *spec;
        else
            unpack(shelf, type, id);
    }
    for (const auto& [id, spec] : before)
        shelf.read[id] = spec;
    shelf.packed.clear();

    std::vector<Ref<const BaseSpec>> specs;
    for (const auto& [id, spec] : shelf.read)
        specs.push_back(spec);
    return specs;
}

void GameSpecs::addSpec(Ref<const BaseSpec> spec)
{
    if (!spec || &spec->exactClass() == &Class::of<BaseSpec>())
        return;
    _shelves[std::string(spec->exactClass().simpleName())].read[spec->id] = spec;
}

int32_t GameSpecs::generateId(std::string_view type)
{
    int32_t id;
    do
        id = random().whole(0, 9999);
    while (getSpec(type, id));
    return id;
}

void GameSpecs::removeSpec(const BaseSpec& spec)
{
    auto shelf = _shelves.find(spec.exactClass().simpleName());
    if (shelf != _shelves.end() && !disableRemoveSpec)
        shelf->second.read.remove(spec.id);
}

const GameSettings& GameSpecs::settings()
{
    auto settings = getSpec<GameSettings>(1);
    return settings ? *settings : *_defaults; // the reference stays valid, because the store also holds the spec
}

void GameSpecs::setStartupData(Ref<const dataModel::StartupData> data)
{
    _startupData = std::move(data);
    _hasTournamentSpecs = _startupData && _startupData->isTournamentsEnabled;
    if (_startupData)
        startupDataStored.dispatch(*_startupData);
}

int32_t GameSpecs::getLiveConfigInt(std::string_view key, int32_t fallback) const
{
    const Value& settings = getLiveConfigDictionary();
    if (!settings.has(key))
        return fallback;
    const double number = settings[key].numberOr(0);
    return double(toInt32(number)) == number ? toInt32(number) : 0;
}

double GameSpecs::getLiveConfigNumber(std::string_view key, double fallback) const
{
    const Value& settings = getLiveConfigDictionary();
    return settings.has(key) ? settings[key].numberOr(0) : fallback;
}

const Value& GameSpecs::getLiveConfigDictionary() const
{
    static const Value none;
    return _startupData ? _startupData->liveConfigData : none;
}

bool GameSpecs::allowFeedPublish() const
{
    return !_startupData || _startupData->allowFeedPublish;
}

bool GameSpecs::allowOpenGraphPublish() const
{
    return !_startupData || _startupData->allowOpenGraphPublish;
}

}
