/*
 * Keeps the robots and the progress that the server reports, and decides from them whether the
 * needs of a robot's next step are met. ParseInitExtData fills the two maps that the other methods
 * read. Both isOneItemUnlock and getItemUnlockTips split a need's text into a Condition and branch
 * on its type, so a new type needs a case in each. Three types are measured by the server's
 * numbers, the others by the player's own city, research, troops and heroes.
 */
#include "activities/heroes/crazyrobot/CrazyRobotDataProvider.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/control/BaseLevelReactiveCtrl.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/research/CommonScienceDataProvider.h"
#include "city/research/ScienceRootCfg.h"
#include "city/research/ScienceSystem.h"
#include "city/troops/ArmyController.h"
#include "city/troops/TroopsSystem.h"
#include "config/types/BuildingType.h"
#include "engine/text/Parse.h"
#include "foundation/utils/extensions/TypeExtension.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/HeroListMgr.h"
#include "heroes/core/HeroSystem.h"
#include "heroes/core/posts/HeroOfficerEffectProvider.h"
#include "player/config/DataConfigModel.h"
#include "player/models/PlayerModel.h"
#include "progression/vip/VipDataProvider.h"

namespace CrazyRobot {

using TypeExtension::ToInt;
using TypeExtension::ToLong;
using Type = EnumCrazyRobotActiveConditionType;

// ---- what the server tells ----

void CrazyRobotDataProvider::ParseInitExtData(const SFSObject& data) {
    // Robots and condition values are replaced only if the data contain them, so a message without
    // one of them leaves what was known before.
    if (data.ContainsKey("robots")) {
        RemoveAllRobots();
        for (const SFSObject& robot : data.GetSFSArray("robots").Objects()) AddRobot(robot);
        // Has to follow the loop, because the level is worked out from the robots just added.
        SetUnlockLevel(LevelOfFirstRobot());
    }
    if (const SFSObject values = data.GetSFSObject("ac")) {
        // A value that the server no longer sends must not linger; CurrentValue then reports 0 for
        // it.
        mConditionValues.clear();
        for (const SFSValue& each : values) mConditionValues[ToInt(each.Key())] = each.ToLong();
    }
    data.Take("crcs", Crcs).Take("crdr", Crdr).Take("crrs", Crrs);
}

// 0 once he has a robot.
int32_t CrazyRobotDataProvider::LevelOfFirstRobot() const {
    // Here 0 means "none seen yet", so the first robot's level is taken as it is. Levels 12, 8 and
    // 15 give 8, unless one of the robots is owned. Without any robots the result is 0 as well.
    int32_t lowestLevel = 0;
    for (const auto& [id, robot] : mRobots) {
        if (robot->IsOwned()) return 0;
        if (lowestLevel == 0 || robot->Mlv < lowestLevel) lowestLevel = robot->Mlv;
    }
    return lowestLevel;
}

// The robots' building opens at that level, too.
void CrazyRobotDataProvider::SetUnlockLevel(int32_t cityLevel) {
    // Stored first, so the level is known even if the city or the building isn't there yet and the
    // rest is skipped.
    UnlockMainCityLv = cityLevel;
    const Ptr<BuildingSystem> city = Systems().Building();
    const auto building =
        city ? Cast<SpeBuildingModel>(city->DataProvider().SpeBuildings.Get(EnumBuildingType::CrazyRobot)) : nullptr;
    if (!building) return;
    building->UnlockLevelProperty = cityLevel;
    city->BaseLevelReactiveCtrl().RegisterLevelUpHandle(BaseLevelUpHandlers::CrazyRobotUnlock, cityLevel);
}

// ---- robots ----

Ref<CrazyRobotModel> CrazyRobotDataProvider::AddRobot(const SFSObject& data) {
    const Ref<CrazyRobotModel> robot = Make<CrazyRobotModel>();
    robot->ParseFrom(data);
    // A robot without a configuration is dropped, and the caller gets null. Otherwise it replaces
    // an earlier one with the same id.
    if (!robot->Config) return nullptr;
    mRobots[robot->Config->Id] = robot;
    return robot;
}

Ref<CrazyRobotModel> CrazyRobotDataProvider::GetRobot(const std::string& id) const {
    const auto found = mRobots.find(NumberOrZero(id));
    return found == mRobots.end() ? nullptr : found->second;
}

RefList<CrazyRobotModel> CrazyRobotDataProvider::GetAllRobot() const {
    RefList<CrazyRobotModel> robots;
    for (const auto& [id, robot] : mRobots) robots.push_back(robot);
    return robots;
}

float CrazyRobotDataProvider::GetEffectDisplayValue(GameEffect effect) const {
    // Returns the first match and adds nothing up: if two robots have the effect, only one value
    // is shown.
    for (const auto& [id, robot] : mRobots)
        for (const Ref<CrazyRobotEfModel>& robotEffect : robot->Efs)
            if (robotEffect->I == effect) return robotEffect->V;
    return 0;
}

// ---- what the next step needs ----

namespace {

// A need's condition, written as type and value with a semicolon between them: "2;10" is type 2
// with the value 10. Without a second part the value is 0, and further parts are ignored.
struct Condition {
    explicit Condition(const std::string& text) {
        const std::vector<std::string_view> parts = Split(text, ';');
        if (!parts.empty()) type = Type{ToInt(parts[0])};
        if (parts.size() > 1) value = parts[1];
    }
    int64_t Value() const { return value.empty() ? 0 : ToLong(value); }
    // The same number, for types whose value names a row in a table instead of an amount.
    int32_t Id() const { return static_cast<int32_t>(Value()); }

    Type type{};
    // Points into the string given to the constructor, so a Condition must not outlive that
    // string.
    std::string_view value;  // of the text
};

// Looks for exactly this level among the troops that aren't locked; a higher level alone doesn't
// meet it.
bool HasSoldiersOf(int64_t level) {
    return std::ranges::any_of(OwnTroops().ArmyData(), [level](const auto& each) {
        return each.second->Level == level && !each.second->IsLock();
    });
}

// Counts only heroes of classes A and S that have reached their highest rank.
int64_t CountOfFinishedHeroes() {
    return std::ranges::count_if(OwnHeroes().GetAllHero(), [](const Ref<HeroCardInfo>& hero) {
        return hero->IsMaxRankLevel() && (hero->Config.IsHeroA() || hero->Config.IsHeroS());
    });
}

bool IsResearched(int32_t classId) {
    CommonScienceDataProvider& research = Systems().Science()->CommonDataProvider();
    // The percentages are brought up to date before one is read, or research finished since the
    // last update could be missed.
    research.UpdateScienceClassProgressPercent();
    return research.GetScienceClassProgressPercent(classId) >= 100;
}

int64_t LevelOfChief() {
    const Ptr<HeroOfficer> chief = Systems().Hero()->OfficerEffectProvider.GetOfficer(EnumOfficer::ARMY_CHIEF);
    // Without a chief the level is -1, so even a required level of 0 isn't met.
    return chief ? chief->Level : -1;
}

std::string ClassName(const Condition& condition) {
    const auto row = ScienceRootCfg_V2::GetDataById(condition.Id());
    return row ? CommonScienceDataProvider::ClassName(*row) : "";
}

}  // namespace

// A type that the server hasn't reported counts as no progress.
int64_t CrazyRobotDataProvider::CurrentValue(Type type) const {
    const auto found = mConditionValues.find(static_cast<int32_t>(type));
    return found == mConditionValues.end() ? 0 : found->second;
}

bool CrazyRobotDataProvider::isAllItemUnlock(const RefList<CrazyRobotNiModel>& needs) const {
    // An empty list of needs counts as met.
    return std::ranges::all_of(needs, [this](const Ref<CrazyRobotNiModel>& need) { return isOneItemUnlock(*need); });
}

bool CrazyRobotDataProvider::isOneItemUnlock(const CrazyRobotNiModel& need) const {
    // Enough of the item settles the need, whatever its condition says. The condition is a second
    // way to meet it, and an item without one fails here if there are too few.
    if (!need.I.empty() && Bag().IsEnoughItemCount(ToInt(need.I), need.C)) return true;
    if (need.AC.empty()) return false;

    const Condition condition(need.AC);
    const int64_t value = condition.Value();
    const BuildingDataProvider& city = City();
    switch (condition.type) {
        case Type::MAIN_BUILDING_LEVEL: return BaseLevel() >= value;
        case Type::VIP_LEVEL: return VipData().VipLevel.Value() >= value;
        case Type::SOLDIER_LEVEL: return HasSoldiersOf(value);
        // Despite the name of the type, what counts is the highest level among the player's
        // buildings of type SMITHY.
        case Type::ALLIANCE_BUILDING_LEVEL: return city.GetMaxLvOfBuildByType(EnumBuildingType::SMITHY) >= value;
        case Type::SCIENCE_ROOT_ID: return IsResearched(condition.Id());
        case Type::SCIENCE_EFFECT_lv: return Systems().Science()->CommonDataProvider().IsStageActive(condition.Id());
        // Measured by the officer in the ARMY_CHIEF post, whatever the type's name suggests.
        case Type::OFFICER_STRATEGIST_LEVEL: return LevelOfChief() >= value;
        case Type::HERO_A_FULL_RANK_NUM: return CountOfFinishedHeroes() >= value;
        // These three are running totals that only the server keeps, so they are compared with its
        // last report.
        case Type::ARMY_ADD:
        case Type::ARMY_CURE:
        case Type::GOLD_COST: return CurrentValue(condition.type) >= value;
        case Type::USER_LEVEL: return Me().Level.Value() >= value;
        // A type that isn't known here stays unmet, so its part remains locked instead of opening
        // by mistake.
        default: return false;
    }
}

std::string CrazyRobotDataProvider::getItemUnlockTips(const CrazyRobotNiModel& need) const {
    // A need that asks only for an item has no condition to explain.
    if (need.AC.empty()) return "";
    const Condition condition(need.AC);
    const auto text = [](const char* key, const auto&... values) { return Lang::GetString(key, values...); };
    const int64_t value = condition.Value(), current = CurrentValue(condition.type);
    switch (condition.type) {
        case Type::MAIN_BUILDING_LEVEL: return text("crazy_robot_task1", value);  // "Upgrade your Command Centre..."
        case Type::VIP_LEVEL: return text("crazy_robot_task2", value);  // "Reach VIP level {0} for this part."
        case Type::SOLDIER_LEVEL:
            return text("crazy_robot_task3", value);  // "Unlock troops of level {0} for this part."
        case Type::ALLIANCE_BUILDING_LEVEL: return text("crazy_robot_task4", value);  // "Upgrade your Joint..."
        case Type::SCIENCE_ROOT_ID: {
            const std::string name = ClassName(condition);  // empty for a class that this version doesn't know
            return name.empty() ? "" : text("crazy_2robot_task2", name);  // "Finish the research class..."
        }
        case Type::SCIENCE_EFFECT_lv:
            // "Finish all research of {0} for this part."
            return text("crazy_2robot_task1", CommonScienceDataProvider::StageName(condition.Id()));
        case Type::OFFICER_STRATEGIST_LEVEL: return text("crazy_2robot_task3", value);  // "Raise your Chief of..."
        case Type::HERO_A_FULL_RANK_NUM: return text("crazy_2robot_task4", value);  // "Raise {0} {0:hero|heroes} of..."
        // These texts take the progress first and the goal second: 40 of 100 reads "40/100". The
        // progress is the last reported value and isn't capped at the goal.
        case Type::ARMY_ADD: return text("crazy_3robot_task1", current, value);     // "Train soldiers for this part..."
        case Type::ARMY_CURE: return text("crazy_3robot_task2", current, value);    // "Heal soldiers for this part..."
        case Type::GOLD_COST: return text("crazy_3robot_task3", current, value);  // "Spend gold for this part: {0}/{1}"
        case Type::USER_LEVEL: return text("crazy_3robot_task4", value);  // "Reach commander level {0} for this part."
        default: return "";
    }
}

}  // namespace CrazyRobot
