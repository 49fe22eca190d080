#pragma once
// Several pictures in one.

#include "engine/draw/Texture.h"

struct TextureAtlas {
    Ref<Texture> Picture;
    std::vector<Rect> Places;  // of each, as fractions of it
};

// No side is longer than the largest: what doesn't fit makes all of them smaller. A missing one is a white place.
TextureAtlas PackTextures(RefList<Texture> textures, int largestSide);
