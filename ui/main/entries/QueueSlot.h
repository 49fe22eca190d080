#pragma once
// A queue of the city as the main screen lists it: what it is for, when its line is shown, and where a tap leads.

#include <optional>
#include <vector>

#include "config/ConfigEnums.h"
#include "engine/core/Ref.h"

class QueueInfo;
enum class EnumBuildingType : int32_t;
enum class EnumQueueType : int32_t;

struct QueueSlot {
    std::vector<EnumQueueType> Types;  // of several, the one that ends first
    int32_t Index;                     // 1, or 2 for a second queue, which he rents
    const char* Icon;
    std::vector<EnumBuildingType> Buildings;  // it needs one of these; while it is idle, a tap leads there
    EnumQuestType2 Purpose;
    bool HasBar = true;  // also in the column, not only in the list of cells

    static const std::vector<QueueSlot>& All();

    bool Is(EnumQuestType2 purpose) const { return Purpose == purpose; }
    bool IsRented() const { return Index == 2; }
    std::optional<EnumBuildingType> OwnedBuilding() const;
    Ptr<QueueInfo> ShownQueue() const;  // none while the line isn't shown

private:
    Ptr<QueueInfo> Queue() const;
};
