#pragma once
// Shows a hero's photo in an image.

#include "engine/core/Ref.h"
#include "engine/core/Unbuilt.h"
#include "engine/math/Vector.h"

class Image;

class HeroPhotoItem : public Counted {
public:
    HeroPhotoItem(Ptr<Image> image, bool isFull) {}

    void Load(const std::string& heroIconId, bool isGray, const std::string& name, Vector3 smallRect) { Unbuilt(); }
    void Dispose() { Unbuilt(); }
};
