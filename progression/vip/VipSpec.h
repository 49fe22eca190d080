#pragma once
// The rules of VIP levels: the points that each needs, and what it grants. They stand in two tables; a switch of the
// server says which one holds.

#include "config/general/VipTables.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Ref.h"

using VipConfigPackLine = VipConfigLine;

// The VIP table in use: the old or the new one.
namespace VipConfigPack {

constexpr int32_t FirstId = 7000;  // of level 1

bool IsNew();
const std::vector<VipConfigPackLine>& DataList();
Ptr<const VipConfigPackLine> GetDataById(int32_t id);

}  // namespace VipConfigPack

// A privilege that a level grants.
struct VipActiveInfo {
    Ptr<const VipconfigConfigLine> Config;
    int32_t Value = 0;
};

namespace VipSpec {

int32_t GetVipLevel(int64_t vipPoints, const std::vector<VipConfigPackLine>& levels = VipConfigPack::DataList());
int32_t GetVipNextLevel(int32_t level);
int64_t GetVipLevelPoints(int32_t level);  // 1 for the first, and where there is none

// By their keys. Index 0 is level 1.
OrderedMap<std::string, VipActiveInfo> GetVipActiveInfoDict(int32_t levelIndex);
int32_t GetVipItemValue(int32_t id, std::string_view key);
std::string GetFirstUpper(std::string_view key);  // the column of a key: "tech_speedup" is Tech_Speedup
std::string GetVipItemValueStr(std::string_view key, int32_t value);

}  // namespace VipSpec
