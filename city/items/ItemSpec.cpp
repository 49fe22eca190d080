#include "city/items/ItemSpec.h"

#include "ui/items/ItemPresenterInfo.h"

const char* ItemSpec::GetItemQualityBg(int32_t color) {
    constexpr const char* sprites[] = {"tool_1", "tool_2", "tool_3", "tool_4", "tool_5", "tool_6", "tool_6"};
    return color >= 0 && color < static_cast<int32_t>(std::size(sprites)) ? sprites[color] : sprites[0];
}

bool ItemSpec::IsDisplayItemNumber(const ItemPresenterInfo& info) {
    return info.Count.Value() > (info.Category == EnumItemPresenterCategory::Hero ? 1 : 0);
}
