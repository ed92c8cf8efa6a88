#pragma once

namespace resources {

class AssetManifest;
class Claim;
class DataBundle;
class IResourceCache;
class IUrlBuilder;
class ResourceBundle;
class ResourceManager;
template <class T> class ResourceRef;

namespace resourceTypes {

class BaseResource;
class BinaryDataResource;
class BitmapDataResource;
class BitmapFontResource;
class DataBundleResource;
class DataResource;
class JSONResource;
class SoundBundleResource;
class SoundResource;
class TextureAtlasResource;
class TextureResource;
class XMLResource;

}

}
