#pragma once
#include "media/Skeleton.h"

// A treasure chest that opens: the lid rotates around its hinge, and a coin comes out. Its skins have different colours.
namespace chest {

display::Bitmap picture();
Ref<display::TextureAtlas> atlas();
Value description();
Ref<media::SkeletonData> make();

}
