#include "records/CollectionSpecs.h"
#include "reflect/Describe.h"

namespace dataModel::spec {

namespace {

// If the spec has a name, it is the key of the text or a complete reference; otherwise the key is made from the id.
std::string titleOf(const util::i18n::Translation& name, const util::i18n::ITranslationBundleProvider& spec)
{
    if (name.hasBundle())
        return name.get();
    return util::i18n::Translation::get(spec.bundleName(), name.isEmpty() ? spec.generateKey("name") : name.source());
}

}

double CollectibleSpec::price() const
{
    const double* price = purchaseOptions.find(preferredCurrency);
    return price && isSet(*price) ? *price : 0;
}

std::string CollectibleSpec::title() const
{
    return titleOf(name, *this);
}

std::string CollectibleSpec::imageUrl() const
{
    constexpr std::string_view ofWords = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_";
    std::string word = name.source(), file = image;
    std::erase(word, ' ');
    for (size_t begin = 0; (begin = file.find('{', begin)) != file.npos;) {
        const size_t end = file.find_first_not_of(ofWords, begin + 1);
        const bool isPlace = end != file.npos && file[end] == '}' && end > begin + 1;
        if (isPlace)
            file.replace(begin, end + 1 - begin, word);
        begin += isPlace ? word.size() : 1;
    }
    return "images2/Collections/" + file;
}

void CollectibleSpec::describe(Describe<CollectibleSpec>& c)
{
    using T = CollectibleSpec;
    c.base<BaseSpec>();
    c.fields<&T::name, &T::image, &T::tags, &T::preferredCurrency, &T::purchaseOptions>();
    c.readOnly<&T::imageUrl>();
    c.readOnly<&T::canBePurchased>();
}

std::string CompleteCollectionSpec::title() const
{
    return titleOf(name, *this);
}

std::string CompleteCollectionSpec::logo() const
{
    const std::string& source = name.source();
    const size_t end = source.find("Collection", 1);
    return end == source.npos ? "" : "images2/Collections/ThemeLogos/CollectionsLogo_" + source.substr(0, end) + ".png";
}

void CompleteCollectionSpec::describe(Describe<CompleteCollectionSpec>& c)
{
    using T = CompleteCollectionSpec;
    c.base<BaseSpec>();
    c.fields<&T::name, &T::collection, &T::initalRewardSpecId, &T::repeatRewardSpecId, &T::dailyRewardSpecId,
        &T::collectibleRewardedSpecId, &T::mainImage, &T::iconImage, &T::highlimit, &T::isBingo, &T::sortOrder, &T::feedId>();
}

}

namespace dataModel {

Ref<Collectible> Collectible::clone() const
{
    auto copy = make<Collectible>();
    copy->id = id;
    copy->hits = hits;
    if (specReference) {
        copy->specReference = make<spec::SpecReference>();
        copy->specReference->specClass = specReference->specClass;
        copy->specReference->specId = specReference->specId;
    }
    return copy;
}

void Collectible::describe(Describe<Collectible>& c)
{
    c.base<InventoryInstance>();
    c.fields<&Collectible::specReference, &Collectible::hits>();
}

}
