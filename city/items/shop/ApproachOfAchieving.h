#pragma once
// Where the player can get what he lacks: places in the game, and packs in the shop. So far the window with
// both opens only for talent points.

#include <optional>

#include "app/KelBaseSystem.h"
#include "city/items/ItemTypes.h"
#include "config/general/GoodsTables.h"

class ItemSystem;

// The column Type of a place's row. LimitStore and CallBack lead nowhere, and no row has them.
enum class ApproachOfAchievingGotoType {
    None = 0,
    WorldMap,
    MainCity,
    RTS,
    DailyQuest,
    MonthCard,
    HeroRecruit,
    LimitStore,
    ActivityList,
    CallBack
};

struct ApproachOfAchievingInfo {
    explicit ApproachOfAchievingInfo(const Approach_Of_AchievingConfigLine& row);

    Ptr<const Approach_Of_AchievingConfigLine> Config;
    ApproachOfAchievingType Type1;
    std::vector<int32_t> ListGoodsId;
    std::vector<std::string> ListGiftName;
    std::vector<int32_t> ListGoTo;  // ids of the places' rows
};

namespace ApproachOfAchievingDataProvider {
// `type2` can be the kind of resource, for example; -1: any.
std::optional<ApproachOfAchievingInfo> GetInfoByType(ApproachOfAchievingType type1, int32_t type2);
}  // namespace ApproachOfAchievingDataProvider

class ApproachOfAchievingController : public KelSystemController<ItemSystem> {
public:
    using KelSystemController::KelSystemController;

    int32_t CurrentGoToId = 0;  // the place that he was led to last

    void OpenPackageListView(const ApproachOfAchievingInfo& info, const std::string& itemId);
    void GotoJump(Ptr<const Approach_Of_Achieving_GotoConfigLine> place, int32_t type2);
    void GotoJump(int32_t placeId, int32_t type2);

private:
    void GoToWorldMap(int32_t target);
    void FindWorldMapTarget(int32_t targetType, int32_t type);  // `type`: the kind of resource, if that is the target
};
