/*
 * Keeps the plane researches and active skills, which LoadDataFromConfig creates from the tables
 * and the server's replies then fill. It has to run before a reply is parsed, as ids without a
 * model are skipped. ParseFrom clears the maps that a reply brings anew, has UpdateData apply it,
 * and adds the skills that are still locked. The conditions for an upgrade are worked out on
 * demand from the stored texts, levels and points.
 */
#include "airforce/core/fittings/AfScience.h"

#include "airforce/core/AirforceSystem.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/conditions/UpgradeConditionBuilding.h"
#include "city/research/ScienceConditions.h"
#include "city/resources/ResourceConditions.h"
#include "effects/BuffComputationSystem.h"
#include "engine/core/Sort.h"
#include "engine/text/Parse.h"
#include "engine/time/Timer.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/Command.h"
#include "player/PlayerSystem.h"
#include "player/bigbook/BigBookDataProvider.h"
#include "player/config/DataConfigModel.h"
#include "player/switches/SwitchModel.h"

namespace {

// A condition packs an id and a level into one number. With a step of 100, 12305 is research 12300
// at level 5; with 1000, 401012 is building type 401000 at level 12. A level must therefore stay
// below its step.
constexpr int32_t scienceIdStep = 100, buildingTypeStep = 1000;

// The researches or buildings that are needed first, each as its id or type and its level.
std::vector<std::pair<int32_t, int32_t>> NeededLevels(const std::string& conditions, int32_t idStep) {
    std::vector<std::pair<int32_t, int32_t>> levels;
    for (int32_t each : ParseNumbers(conditions, ';')) levels.emplace_back(each / idStep * idStep, each % idStep);
    return levels;
}

// The end is sent in milliseconds; -1 means that there is none.
void TakeEnd(const SFSObject& data, std::string_view key, int32_t& seconds) {
    data.TakeSeconds(key, seconds);
    // Has to follow the conversion: -1 millisecond in whole seconds would be 0 and lose its
    // meaning.
    if (data.EnsureGetLong(key) == -1) seconds = -1;
}

}  // namespace

// ---- one research ----

void AfScienceModel::ParseNormalFrom(const SFSObject& data) {
    data.Take("level", Level)
        .Take("para1", Para1)
        .Take("max_lv", MaxLv)
        .Take("para2", Para2)
        .Take("nextPara2", NextPara2);
    data.Take("science_condition", ScienceCondition).Take("building_condition", BuildCondition);
    data.Take("need_resource", BigBookNeedResCount);
    // A text that isn't a number keeps the former effect, and the same goes for the base value
    // below.
    if (const auto effect = ParseNumber<int32_t>(Para1)) Effect = GameEffect{*effect};
    BaseEffectValue = ParseNumber<int32_t>(Para2).value_or(BaseEffectValue);
    // After the new values and before the notification, so that subscribers who sum the effects
    // again get the new ones.
    PlaneEffects::Outdate();
    RefreshModel.SetValueAndForceNotify(true);
}

void AfScienceModel::ParseActiveScienceFrom(const SFSObject& data) {
    data.Take("cd", Cd).Take("e_left_num", ELeftNum).Take("lv", Lv).Take("pid", Pid);
    TakeEnd(data, "cd_end_time", CdEndTime);
    TakeEnd(data, "e_end_time", EEndTime);
    // Derived from the skill's own level Lv, not from Level, which ParseNormalFrom reads.
    Unlock = Lv > 0;
}

// Reads other keys than the live data, and neither outdates the plane effects nor notifies anyone.
void AfScienceModel::ParseFromMailData(const SFSObject& data) {
    data.Take("lv", Level).Take("p2", Para2);
    BaseEffectValue = ParseNumber<int32_t>(Para2).value_or(BaseEffectValue);
}

// The server ends it after a time, some uses or both: -1 is no such limit. Without either, it isn't in use.
bool AfScienceModel::IsTakingEffect() const {
    const bool isRunning = TimeHelper::GetWorldTimestampInSec() < EEndTime;
    // An end of -1 never counts as running, so it needs its own test. With 3 uses left, an end of
    // -1 is in use but a past end isn't; with 0 uses left it is over, whatever the end.
    return ELeftNum == -1 ? isRunning : ELeftNum > 0 && (isRunning || EEndTime == -1);
}

int32_t AfScienceModel::GetCondition() const {
    int32_t missing = 0;
    // Each comparison adds 0 or 1. If levels 5 and 3 are needed and 4 and 3 are reached, the
    // result is 1. A research that isn't known counts as met.
    for (const auto& [id, level] : NeededLevels(ScienceCondition, scienceIdStep))
        if (const auto earlier = Systems().Airforce()->AfScienceDataProvider.GetAfScienceModelById(id))
            missing += earlier->Level < level;
    return missing;
}

bool AfScienceModel::CanResearch() const {
    // Points aren't looked at here; they are only part of GetScienceUpConditionList.
    return GetCondition() == 0 &&
           std::ranges::all_of(NeededLevels(BuildCondition, buildingTypeStep), [](const auto& needed) {
               return City().IsExistBuildByTypeLv(EnumBuildingType{needed.first}, needed.second);
           });
}

// ---- all of them ----

// Called again after a short loss of the line: the known ones stay then, with their levels.
void AfScienceDataProvider::LoadDataFromConfig() {
    // Researches and the book's skills share one map, so their ids must differ: a second row with
    // the same id would be ignored.
    for (const auto* rows : {&Air_Force_ScienceConfig::DataList(), &Bigbook_SkillConfig::DataList()})
        for (const Air_Force_ScienceConfigLine& row : *rows)
            if (!AllSciences.Has(row.Id)) AllSciences[row.Id] = Make<AfScienceModel>(row);
}

void AfScienceDataProvider::ParserAirforceTrainTime(const SFSObject& data) {
    data.Take("airForceTrainTime", mAirforceTrainTimestamp);
    // Updates the time left at once instead of waiting for the next tick.
    TickAirforceTrainTime();
}

void AfScienceDataProvider::TickAirforceTrainTime() {
    const auto now = static_cast<double>(TimeHelper::GetWorldTimestampInSec());
    // The timestamp is in milliseconds: 90000 at second 60 leaves 30, and a past one gives 0. The
    // former value is kept to notice the step to 0, so the request below is made once and not on
    // each later tick.
    const double before = AirforceTrainTime.Value(), left = std::max(mAirforceTrainTimestamp / 1000 - now, 0.0);
    AirforceTrainTime.SetValue(left);
    // There are more trainings now, but only the server knows how many. Its clock may be a bit behind.
    if (before > 0 && left == 0)
        Timer::After(2, {this, &AfScienceDataProvider::RequestAirForceScience}).AddTo(Disposables());
}

void AfScienceDataProvider::RequestAirForceScience() {
    Command("airforce.science.data.init").Send({this, &AfScienceDataProvider::ParseFrom});
}

void AfScienceDataProvider::RequestBigBookSkillData() {
    if (Tuning().Switch.BigBookModel.IsUnlock())
        City().BigBook->SendSkillDataInitCmd({this, &AfScienceDataProvider::ParseFrom});
}

void AfScienceDataProvider::ParseFrom(const SFSObject& data) {
    // One number from the server fills two fields, which therefore match after each reply that has
    // it.
    data.Take("collect_times", CollectTimes)
        .Take("collect_times", AirforceChance)
        .Take("airForceScienceNeed", AirForceScienceNeed);
    // Both requests end here, and a reply may bring only some of the keys. A map is emptied only
    // if its new content is there, so that old entries go without losing what wasn't sent.
    if (data.ContainsKey("air_active_skills")) EffectToSkillMap.Clear();
    if (data.ContainsKey("airScienceNeeds")) AirScienceNeeds.Clear();
    UpdateData(data);
    AddLockedActiveSkills();  // even if the reply lists no skills
}

void AfScienceDataProvider::UpdateData(const SFSObject& data) {
    // Merges by plane: the planes listed get new numbers and the others keep theirs, unless
    // ParseFrom has cleared the map.
    for (const SFSObject& need : data.GetSFSArray("airScienceNeeds").Objects())
        AirScienceNeeds[need.EnsureGetInt("plane_id")] = need.EnsureGetInt("num");
    if (const SFSArray sciences = data.GetSFSArray("airForceScience")) {
        for (const SFSObject& each : sciences.Objects())
            if (const auto science = GetAfScienceModelById(each.EnsureGetInt("itemId"))) science->ParseNormalFrom(each);
        // Once, after all the researches are read, so that the planes don't work with a mix of old
        // and new levels.
        mParentSystem.AirplaneCtl().RefreshAllPlaneScience();
    }
    if (const SFSArray skills = data.GetSFSArray("air_active_skills")) ReadActiveSkills(skills);
}

void AfScienceDataProvider::ReadActiveSkills(const SFSArray& skills) {
    ListActiveSkills.clear();
    for (const SFSObject& skill : skills.Objects()) UpdateEffectSkill(skill);
    // Before the locked skills are added, so those stay behind the sorted ones, in the order of
    // the plane table.
    std::ranges::sort(ListActiveSkills);
    AddLockedActiveSkills();
}

void AfScienceDataProvider::UpdateEffectSkill(const SFSObject& skill) {
    const auto science = GetAfScienceModelById(skill.EnsureGetInt("id"));
    if (!science) return;
    science->ParseActiveScienceFrom(skill);
    // The key is the effect that ParseNormalFrom sets, so UpdateData has to read the researches
    // before the skills. If two skills share an effect, the later one is kept.
    EffectToSkillMap[science->Effect] = science->ItemId;
    // Keeps the list free of duplicates when a known skill is updated.
    if (!std::ranges::count(ListActiveSkills, science->ItemId)) ListActiveSkills.push_back(science->ItemId);
}

void AfScienceDataProvider::AddLockedActiveSkills() {
    for (const Air_Force_PlaneConfigLine& plane : Air_Force_PlaneConfig::DataList())
        for (int32_t id : plane.Active_Skills) {
            const auto skill = GetAfScienceModelById(id);
            // Skills already listed are passed over, which keeps the Pid that the server sent and
            // makes repeated calls harmless.
            if (!skill || std::ranges::count(ListActiveSkills, id)) continue;
            // A locked skill has no server data to name its plane, so the table's plane is used.
            skill->Pid = std::to_string(plane.Id);
            ListActiveSkills.push_back(id);
        }
}

// ---- conditions ----

Ref<IUpgradeCondition> AfScienceDataProvider::PointsCondition(const AfScienceModel& science) const {
    const int32_t planeId = science.Config->Plane_Id;  // for the book's skills, one of its resources
    if (BigBookDataProvider::IsBigBookResType(planeId))
        return Make<UpgradeConditionRes>(BigBookDataProvider::PlaneIdToWorldResType(planeId),
                                         science.BigBookNeedResCount);
    const int32_t* points = AirScienceNeeds.Find(planeId);
    // Without a number for this plane there is no condition, and the caller leaves it out instead
    // of showing a need of 0.
    if (!points) return nullptr;
    // Only live servers have effects that lower it.
    return Make<UpgradeConditionRes>(
        EnumWorldResourceType::SkyPoint,
        Systems().BuffComputation()->GetAttributeValue(AttributeType::TACTICAL_EXERCISE_POINT_REDUCE, *points));
}

RefList<IUpgradeCondition> AfScienceDataProvider::GetScienceUpConditionList(const AfScienceModel& science) const {
    RefList<IUpgradeCondition> conditions;
    // Other researches are only required for the first level.
    for (const auto& [id, level] : NeededLevels(science.ScienceCondition, scienceIdStep))
        if (const auto earlier = GetAfScienceModelById(id); earlier && science.Level < 1)
            conditions.push_back(
                Make<ScienceUpgradeCondition>(id, level, earlier->Level, Lang::GetString(earlier->Config->Name)));
    // Unlike the researches, buildings are asked for at each level.
    for (const auto& [type, level] : NeededLevels(science.BuildCondition, buildingTypeStep))
        conditions.push_back(Make<UpgradeConditionBuilding>(EnumBuildingType{type}, level));
    if (const Ref<IUpgradeCondition> points = PointsCondition(science)) conditions.push_back(points);
    // False sorts before true, so the conditions that aren't met yet come first.
    SortByKey(conditions, [](const Ref<IUpgradeCondition>& each) { return each->IsConditionOk; });
    return conditions;
}
