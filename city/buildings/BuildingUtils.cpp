#include "city/buildings/BuildingUtils.h"

#include "config/BuildingViewTables.h"
#include "config/PlaneTables.h"
#include "engine/core/Log.h"
#include "engine/text/Parse.h"

using namespace BuildingConstDefines;

int32_t BuildingUtils::GetExpandReBuildLv(int32_t level) {
    return level > ExpandBaseLv ? (level - ExpandBaseLv) / ExpandReconstructionLv : 0;
}

int32_t BuildingUtils::GetExpandReConstructLv(int32_t level) {
    return level > ExpandBaseLv ? (level - ExpandBaseLv) % ExpandReconstructionLv : 0;
}

int32_t BuildingUtils::GetBuildRenderLevelKey(int32_t level) { return level - GetExpandReConstructLv(level); }

int32_t BuildingUtils::GetBuildLevelDisplayNumber(int32_t level) {
    return level < ExpandBaseLv + ExpandReconstructionLv ? std::min(level, ExpandBaseLv) : GetExpandReBuildLv(level);
}

int32_t BuildingUtils::GetNormalBuildingDisplayLevel(int32_t buildingId, int32_t level) {
    const auto& lines = Buildleveldisplay::GetLineGroupData_Buildid(buildingId);
    if (lines.empty()) return 1;
    const std::vector<int32_t>&from = lines[0]->Displaylevel, &models = lines[0]->Artconfiglevel;
    // Each model serves from its level up to the next one's; the last one serves its own level only.
    auto modelOf = [&](int32_t wanted) -> std::optional<int32_t> {
        int32_t model = 1;
        for (size_t i = 0; i < from.size(); ++i) {
            if (i < models.size()) model = models[i];
            if (wanted >= from[i] && (i + 1 < from.size() ? wanted < from[i + 1] : wanted == from[i])) return model;
        }
        return {};
    };
    if (std::optional<int32_t> model = modelOf(level)) return *model;
    return level > ExpandBaseLv ? modelOf(ExpandBaseLv).value_or(0) : 1;
}

std::string BuildingUtils::GetPlaneSkin(int32_t planeType) {
    constexpr const char* skins[] = {"Vampire",       "F117",        "S-Wing",    "StormWind",
                                     "ShadowAirship", "Pegasus",     "Conqueror", "ZhanZhengZhiShengJi",
                                     "BingLong",      "ZhuQueFeiJi", "UFO",       "XueQiaoQuan"};
    return planeType >= 0 && planeType < static_cast<int32_t>(std::size(skins)) ? skins[planeType] : "";
}

std::string BuildingUtils::GetPlaneSkinPrefab(int32_t planeType) {
    return "HomeBuilding_9990025_1_" + GetPlaneSkin(planeType);
}

std::string Air_Force_PlaneConfigLine::GetSkinName() const { return BuildingUtils::GetPlaneSkin(Id); }
std::string Air_Force_PlaneConfigLine::GetSkinPrefabName() const { return BuildingUtils::GetPlaneSkinPrefab(Id); }

OrderedMap<int32_t, int32_t> BuildingUtils::GetBuildingConditions(std::string_view configString) {
    OrderedMap<int32_t, int32_t> conditions;
    for (std::string_view piece : Split(configString, '|')) {
        std::vector<int32_t> pair = ParseNumbers(piece, ';');
        if (pair.size() < 2)
            Log::Error("{0} is no kind of building with its level", piece);
        else
            conditions.Set(pair[0], pair[1]);
    }
    return conditions;
}
