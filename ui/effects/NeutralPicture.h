#pragma once
// What stands in for a picture that is missing, such as one that a live server names and hasn't brought yet: a sign in
// an icon's place. Frames, grounds and posters stay empty then.
//
// SpriteCollectionManager::GetSprite hands it out, so views needn't know of it. Only those ask that would rather keep
// the picture of their template, or show none.

#include "engine/ui/Image.h"

namespace NeutralPicture {

constexpr const char* Name = "no_iconFlag";

bool Is(Ptr<const Sprite> sprite);
bool IsOutOfPlace(const Image& image);  // it shows the sign, and is no icon

}  // namespace NeutralPicture
