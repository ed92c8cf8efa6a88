#include "viewLayout/LayoutDataModel.h"
#include "base/Error.h"
#include "base/Log.h"
#include "core/Pattern.h"
#include "data/Amf.h"
#include "viewLayout/LayoutLibrary.h"

namespace model {

namespace {

std::string inDialogs(std::string_view name)
{
    return "dialogs/" + std::string(name);
}

}

void LayoutDataModel::init(const Bytes& pack)
{
    if (!pack.isEmpty())
        listenOnce(*_initialDataBarrier, [this] { _isBarrierHit = true; });
    _layouts.clear();
    _waiting.clear();
    if (!pack.isEmpty())
        addLayouts(pack);
    _isReady = true;
}

void LayoutDataModel::addLayouts(const Bytes& pack)
{
    ByteReader reader(pack);
    const int64_t begin = reader.i32();
    const int32_t count = reader.i32();
    for (int32_t i = 0; i < count; ++i) {
        const std::string name = reader.text16();
        const int64_t at = begin + reader.i32();
        reader.i32(); // the length isn't needed
        if (at < 0 || at >= int64_t(pack.size()))
            throw DataError("The layout " + name + " lies outside its pack");
        _waiting[name] = {pack, size_t(at)};
    }
}

void LayoutDataModel::read(std::string_view name)
{
    LayoutIndex* index = _waiting.find(name);
    if (!index)
        return;
    ByteReader reader(index->pack, index->at);
    _layouts[name] = amf::read(reader);
    _waiting.remove(name);
}

Value LayoutDataModel::getLayoutData(std::string_view name)
{
    const std::string dialog = inDialogs(name);
    for (std::string_view each : {std::string_view(dialog), name}) {
        if (const Value* layout = _layouts.find(each))
            return *layout;
    }
    for (std::string_view each : {std::string_view(dialog), name}) {
        read(each);
        if (const Value* layout = _layouts.find(each))
            return *layout;
    }
    log(Level::WARNING, "Layout Data '" + std::string(name) + "' not found.");
    return {};
}

bool LayoutDataModel::hasLayoutData(std::string_view name) const
{
    const std::string dialog = inDialogs(name);
    return _layouts.has(name) || _layouts.has(dialog) || _waiting.has(name) || _waiting.has(dialog);
}

Value LayoutDataModel::getAllLayoutData()
{
    std::vector<std::string> names;
    for (const auto& [name, index] : _waiting)
        names.push_back(name);
    for (const std::string& name : names)
        read(name);
    Value all = Value::map();
    for (const auto& [name, layout] : _layouts)
        all.set(name, layout);
    return all;
}

void LayoutDataModel::deleteLayoutsByFilter(std::string_view expression)
{
    if (disableDeleteLayout)
        return;
    const util::Pattern pattern(expression);
    std::vector<std::string> names;
    for (const auto& [name, layout] : _layouts) {
        if (pattern.isFoundIn(name))
            names.push_back(name);
    }
    for (const std::string& name : names) {
        _layouts.remove(name);
        viewLayout::LayoutLibrary::current().forget(name);
    }
}

}
