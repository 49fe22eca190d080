#pragma once
// Currencies that price tags show by their kind: their picture, their name, and how much the player has.

#include <string>

#include "engine/core/Ref.h"
#include "ui/controls/IconType.h"

class Sprite;

// All three throw for a value outside the type.
struct IconInfo {
    std::string iconSpriteName;
    Ref<Sprite> sprite;

    static IconInfo GetIconInfoByType(IconType type);     // nobody calls it yet
    static int64_t GetIconValueByType(IconType type);     // 0 for those that nobody counts here
    static std::string GetItemNameByType(IconType type);  // empty for most; throws for None
};
