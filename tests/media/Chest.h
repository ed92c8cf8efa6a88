#pragma once
#include "media/Skeleton.h"

// A treasure chest that opens: its lid turns about a hinge, and a coin comes out. Its skins differ in colour.
namespace chest {

display::Bitmap picture();
Ref<display::TextureAtlas> atlas();
Value description();
Ref<media::SkeletonData> make();

}
