#pragma once
// Rules of how items are shown.

#include <cstdint>

class ItemPresenterInfo;

namespace ItemSpec {

const char* GetItemQualityBg(int32_t color);  // the sprite behind an item
bool IsDisplayItemNumber(const ItemPresenterInfo& info);

}  // namespace ItemSpec
