#include "city/research/PrecisionScienceDataProvider.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/research/CommonScienceDataProvider.h"
#include "city/research/ScienceController.h"
#include "city/research/ScienceRootCfg.h"
#include "engine/core/Log.h"
#include "engine/core/Sort.h"
#include "engine/text/Parse.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"

void PrecisionScienceDataProvider::InitPrecisionDataProvider() {
    for (const Science_RootConfigLine* row : ScienceRootCfg_V2::DataList())
        if (row->Tab == ScienceRootCfg_V2::PrecisionTab && !mParentSystem.IsRetiredClass(row->Id))
            PrecisionScienceIDList.push_back(row->Id);
}

int32_t PrecisionScienceDataProvider::GetGroupIdByScienceId(int32_t scienceID) const {
    for (int32_t id : PrecisionScienceIDList)
        if (const auto row = ScienceRootCfg_V2::GetDataById(id);
            row && std::ranges::count(ParseNumbers(row->Base_Id), scienceID))
            return id;
    return -1;
}

namespace {

// Two groups were added later, each with its own switch. Our tables don't have them yet.
bool IsSwitchedOffGroup(int32_t type) {
    constexpr int32_t ofFirstExpansion = 17, ofSecond = 25;
    const SwitchModel& switches = Tuning().Switch;
    if (type == ofFirstExpansion) return !switches.ItemSwitch.ScienceExpandLvSwitch;
    return type == ofSecond && !switches.ClientSwitches.ScienceExpandLvSwitch_V2;
}

}  // namespace

std::optional<PrecisionScienceClassData> PrecisionScienceDataProvider::GetPrecisionScienceDataByGroupId(
    int32_t groupId) const {
    const auto row = ScienceRootCfg_V2::GetDataById(groupId);
    if (!row || IsSwitchedOffGroup(row->Type)) return {};
    return PrecisionScienceClassData{
        .Type = row->Type,
        .ClassID = groupId,
        .Name = Lang::GetString(Format("science_type_{0}", row->Type)),
        .IconRes = CommonScienceDataProvider::ClassIcon(*row),
        .UnlockLevel = row->Building_Lv,
        .IsUnlock = ScienceController::InstituteLevel() >= row->Building_Lv,
        .CellProgress = mParentSystem.CommonDataProvider().CalculateScienceClassProgressPercent(groupId)};
}

std::vector<PrecisionScienceClassData> PrecisionScienceDataProvider::GetPrecisionScienceDataList() const {
    std::vector<PrecisionScienceClassData> groups;
    for (int32_t id : PrecisionScienceIDList)
        if (const auto group = GetPrecisionScienceDataByGroupId(id)) groups.push_back(*group);
    SortByKey(groups, [](const PrecisionScienceClassData& group) { return group.Type; });
    return groups;
}

std::vector<PrecisionScienceListItemData> PrecisionScienceDataProvider::GetPrecisionScienceListItemDataList(
    int32_t groupId) const {
    std::vector<PrecisionScienceListItemData> rows;
    const auto group = ScienceRootCfg_V2::GetDataById(groupId);
    if (!group) return rows;
    // Researches 876400 to 878000 were added later, too. Of them our tables have only the last.
    const bool showsNewOnes = Tuning().Switch.ItemSwitch.NewScience_Switch;
    for (int32_t id : ParseNumbers(group->Base_Id)) {
        Ptr<ScienceModel> model = mParentSystem.ScienceCollectionData.Find(id);
        if (!model || (!showsNewOnes && id >= 876400 && id <= 878000)) continue;
        if (!model->Config) {
            Log::Error("Cannot found {0} in science group", id);
            continue;
        }
        const std::vector<float> place = ParseNumbers<float>(model->Config->Position, ';');  // row, column
        if (place.size() != 2) continue;
        auto row = std::ranges::find(rows, place[0], &PrecisionScienceListItemData::PosY);
        if (row == rows.end()) row = rows.insert(row, {place[0]});
        PrecisionScienceData cell{id,           model->GetName(), std::string(model->Config->Icon),
                                  model->Level, model->MaxLv,     place[1]};
        for (std::string_view relation : Split(model->Config->Relation, '|'))
            if (const std::vector<float> relatedPlace = ParseNumbers<float>(relation, ';'); relatedPlace.size() == 2)
                cell.Relation.push_back(relatedPlace[1]);
        row->ScienceList.push_back(std::move(cell));
    }
    SortByKey(rows, [](const PrecisionScienceListItemData& row) { return row.PosY; });
    for (PrecisionScienceListItemData& row : rows)
        SortByKey(row.ScienceList, [](const PrecisionScienceData& cell) { return cell.PosX; });
    return rows;
}

ScienceConditionList PrecisionScienceDataProvider::GetPrecisionScienceUpCondition(int32_t scienceID) const {
    using enum EnumWorldResourceType;
    Ptr<ScienceModel> model = mParentSystem.ScienceCollectionData.Find(scienceID);
    if (!model) return {};
    ScienceConditionList conditions;
    for (auto [type, points] :
         {std::pair(SciencePoint1, model->Points1Research), {SciencePoint2, model->Points2Research}})
        if (points > 0)
            conditions.push_back({.ItemID = std::to_string(static_cast<int32_t>(type)),
                                  .ItemNeed = CommonScienceDataProvider::PointCost(type, points),
                                  .ItemHas = Resources().GetCurResourceByType(type)});
    for (ScienceConditionData& level : ScienceConditions::LevelsNeeded(*model)) conditions.push_back(std::move(level));
    SortByKey(conditions, [](const ScienceConditionData& each) { return each.IsReady(); });
    return conditions;
}
