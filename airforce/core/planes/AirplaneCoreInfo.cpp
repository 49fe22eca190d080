/*
 * Fills a core from its id and level with the effects that the configuration gives for that level,
 * and works out what it takes to raise it. ParseFrom goes through SetData, and the experience
 * queries then walk the rows of the same core, starting from its present level and experience.
 */
#include "airforce/core/planes/AirplaneCoreInfo.h"

#include "engine/text/Parse.h"
#include "net/data/SFSObject.h"

namespace {

auto LevelsOfCore(int32_t coreId) { return Air_Force_CoreConfig::AllBy<&Air_Force_CoreConfigLine::Core_Id>(coreId); }

}  // namespace

void AirplaneCoreInfo::SetData(int32_t coreId, int32_t coreLv) {
    CoreId = coreId;
    CoreLv = coreLv;
    IsActive = coreLv > 0;
    for (const auto* row : LevelsOfCore(coreId)) {
        MaxLv = std::max(MaxLv, row->Core_Lv);
        if (row->Core_Lv == std::max(coreLv, 1)) ConfigLine = row;
    }
    if (!ConfigLine) return;
    const std::vector<std::string_view> parts = Split(ConfigLine->Effect, '|');
    for (size_t i = 0; i < std::min(parts.size(), GameEffects.size()); ++i) {
        const auto pair = ParsePairs<float>(parts[i], '|', ':');
        if (pair.empty()) continue;  // it can't be read
        GameEffects[i] = static_cast<GameEffect>(pair[0].first);
        GameValues[i] = IsActive ? pair[0].second : 0;
    }
}

void AirplaneCoreInfo::ParseFrom(const SFSObject& data) {
    SetData(data.EnsureGetInt("id"), data.EnsureGetInt("lv"));
    Exp = data.EnsureGetInt("exp");
}

int32_t AirplaneCoreInfo::GetNeedExpFromLv(int32_t coreLv) const {
    constexpr int32_t forUnknownLevels = 100'000;
    for (const auto* row : LevelsOfCore(CoreId))
        if (row->Core_Lv == coreLv) return row->Next_Exp;
    return forUnknownLevels;
}

int64_t AirplaneCoreInfo::GetUpgradeExpFromLv(int32_t coreLv) const {
    // With 30 experience on level 2 and steps of 100 and 150, level 4 still needs 100 + 150 - 30 =
    // 220. A target at or below the present level gives 0.
    int64_t missing = -int64_t{Exp};
    for (const auto* row : LevelsOfCore(CoreId))
        if (row->Core_Lv >= CoreLv && row->Core_Lv < coreLv) missing += row->Next_Exp;
    return std::max<int64_t>(missing, 0);
}

AirplaneCoreInfo::Rise AirplaneCoreInfo::GetUpgradeLevelWithAddExp(int64_t addExp) const {
    Rise rise{.MaxNeedExp = GetNeedExpFromLv(CoreLv)};
    // Both bounds count from the start of the present level, so Exp belongs in the comparison.
    // With 30 there, steps of 100 and 150 and 100 more, 130 reaches 100 but not 250: one level.
    while (CoreLv + rise.Levels < MaxLv && rise.MaxNeedExp <= Exp + addExp) {
        rise.MinNeedExp = rise.MaxNeedExp;
        ++rise.Levels;
        rise.MaxNeedExp += GetNeedExpFromLv(CoreLv + rise.Levels);
    }
    return rise;
}
