#include "Kernel.h"
#include "resources/AssetManifestService.h"
#include "resources/AssetUrlBuilder.h"
#include "resources/AssetUrlService.h"
#include "resources/MobileResourceCache.h"
#include "resources/ResourceManager.h"
#include "resources/URLPreloader.h"
#include "resources/resourceTypes/BitmapDataResource.h"
#include "resources/resourceTypes/BitmapFontResource.h"
#include "resources/resourceTypes/DataResource.h"
#include "resources/resourceTypes/FilmResource.h"
#include "resources/resourceTypes/SoundResource.h"
#include "resources/resourceTypes/TextureAtlasResource.h"

namespace features {

void installResources(Kernel& k)
{
    using namespace resources;
    using namespace resourceTypes;
    k.classes.add<TextureResource, TextureAtlasResource, BitmapFontResource, BitmapDataResource>();
    k.classes.add<DataResource, BinaryDataResource, JSONResource, XMLResource>();
    k.classes.add<DataBundleResource, SoundResource, SoundBundleResource, FilmResource>();

    k.injector.bind<IResourceCache, MobileResourceCache>();
    k.injector.bind<IUrlBuilder, AssetUrlBuilder>("assetUrlBuilder");
    k.injector.singleton<ResourceManager>();
    k.injector.singleton<URLPreloader>();
    k.injector.bind<service::IAssetManifestService, service::AssetManifestService>();
    k.injector.bind<service::IAssetUrlService, service::AssetUrlService>();
    for (const char* name : {"AssetManifestLoadedSignal", "TextureManifestLoadedSignal", "AssetUrlsLoadedSignal"})
        k.injector.singleton<BaseSignal>(name);
}

}
