#include "ui/effects/NeutralPicture.h"

#include <algorithm>

bool NeutralPicture::Is(Ptr<const Sprite> sprite) { return sprite && sprite->Name() == Name; }

bool NeutralPicture::IsOutOfPlace(const Image& image) {
    constexpr float largestIcon = 200, longestShape = 1.4f;
    if (!Is(image.ShownSprite())) return false;
    // 100 by 150 is too long, since 150 exceeds 140.
    const auto [shorter, longer] = std::minmax({image.GetNode()->Size().x, image.GetNode()->Size().y});
    return image.Type() != ImageType::Simple || longer > largestIcon || longer > shorter * longestShape;
}
