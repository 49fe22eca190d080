#pragma once
// Towers cost the city's food; in an elite battle they cost that battle's own money.

#include <optional>
#include <string>
#include <vector>

#include "config/types/ResourceType.h"
#include "engine/core/Ref.h"

class Text;

namespace TD {

namespace MoneyManager {
int64_t GetResCount(EnumWorldResourceType type);
void SetResCountByType(EnumWorldResourceType type, int64_t value);
void SetResChangeCountByType(EnumWorldResourceType type, int64_t changeCount);  // adds it
int64_t TowerMoney();  // what he can buy towers with in this battle
bool HasEnoughCopperToGetTower();
void PayForTower();
}  // namespace MoneyManager

// From ParseAttrNameValues; nobody reads it yet.
struct AttrNameValue {
    std::string m_AttrName, m_AttrValue;
    std::optional<std::string> m_NextAttrValue;
};

// The game calls only GetBuildDuration so far.
namespace HomeTool {
std::vector<AttrNameValue> ParseAttrNameValues(std::string_view attrs);  // text+value+next|...
int32_t GetTime2CoinNum(int32_t time_sec);  // coins for that time: 2.4 a minute, at least 1
// The game has no home of its own to build, so two of these are 0.
inline int32_t GetMat2CoinNum(int32_t type, int32_t count) { return 0; }  // coins for material
inline int32_t GetLevelUpCfgId(int32_t buildId, int32_t level) { return buildId * 100 + level; }
inline int32_t GetBuildingMaxLevel(int32_t cfgId) { return 0; }
int32_t GetBuildDuration(int32_t buidId);  // in seconds; in battle, how long a skill lasts
void SetItemValue(Ptr<Text> text, bool checkEnough, int32_t hasCount, int32_t need_count);
}  // namespace HomeTool

}  // namespace TD
