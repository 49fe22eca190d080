/*
 * Combines the config tables with the live research models into the stages, classes and list cells
 * of the common tree. InitCommonDataProvider has to run first: it groups class ids by stage, and
 * the other steps walk that map. UpdateScienceClassProgressPercent then stores a percent for each
 * of those classes. Whether a class is finished, or a stage open or active, is read from the
 * stored percents, so these answers follow a change of the models only after the next update.
 * Cells of single researches read the model directly.
 */
#include "city/research/CommonScienceDataProvider.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/queues/QueueSystem.h"
#include "city/research/ScienceController.h"
#include "city/research/ScienceRootCfg.h"
#include "effects/GameEffectGeneralProvider.h"
#include "engine/core/Sort.h"
#include "engine/text/Parse.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"

namespace {

constexpr float finished = 100;

const SwitchModel& ResearchSwitches() { return Tuning().Switch; }

// Base researches come first, then final ones. Both kinds weigh the same in a class's progress and
// both lead back to the class in GetScienceClassCellDataByScienceID.
std::vector<int32_t> ResearchesOf(const Science_RootConfigLine& row) {
    std::vector<int32_t> ids = ParseNumbers(row.Base_Id);
    for (int32_t id : ParseNumbers(row.Final_Id)) ids.push_back(id);
    return ids;
}

// Some types of classes were added later, and need the server's switches. Our tables have none of them yet.
bool IsSwitchedOff(const Science_RootConfigLine& row) {
    constexpr int32_t ofFirstExpansion = 16, firstOfSecond = 22, lastOfSecond = 24;
    // Type 16 depends on this switch alone, types 22 to 24 (both ends included) on the other. For
    // the remaining types the result is false, whatever the switches say.
    if (row.Type == ofFirstExpansion) return !ResearchSwitches().ItemSwitch.ScienceExpandLvSwitch;
    return row.Type >= firstOfSecond && row.Type <= lastOfSecond &&
           !ResearchSwitches().ClientSwitches.ScienceExpandLvSwitch_V2;
}

// Show picks the form of the value: 1 is a percentage, 0 a plain number. With another Show the
// text is just the effect's name and a space.
std::string StageEffectText(const Science_Root_EffectConfigLine& row) {
    const GameEffect effect{row.Effect_Id};
    std::string text = GameEffects().GetGameEffectName(effect) + " ";
    if (row.Show == 1) text += Lang::GetString(102261, row.Effect_Value);  // "+{0}%"
    if (row.Show == 0) text += Lang::GetString(119445, row.Effect_Value);  // "+{0}"
    if (row.Show == 0 && effect == GameEffect::SCIENCE_RESEARCH_TIME_REDUCE) text += Lang::GetString(Lang::Minutes);
    return text;
}

// The first of the values. If it is the id of an unlocked troop, 1 is shown. One research has values as large as such
// ids; our tables don't have it yet.
std::string ShownValue(const ScienceModel& model, const std::string& values) {
    constexpr int32_t firstTroop = 107000, hasLargeValues = 772800;
    // "12|30" gives "12". Without a '|', find returns npos and substr takes the whole text.
    const std::string value = values.substr(0, values.find('|'));
    // Must come before the percent case, or an empty value would be shown as a lone "%".
    if (value.empty()) return value;
    if (model.Config->Show == 1) return value + "%";
    // The comparison is strict: "107001" becomes "1", while "107000" stays as it is. Percentages
    // have already returned above, so they are never replaced.
    return NumberOrZero(value) > firstTroop && model.ItemId != hasLargeValues ? "1" : value;
}

}  // namespace

// Call it once: class ids are appended without clearing, so a second call would list each class
// twice and distort the counts per stage.
void CommonScienceDataProvider::InitCommonDataProvider() {
    constexpr int32_t firstNewClass = 831005, lastNewClass = 831008;  // added later, too, and not in our tables yet
    const bool hidesNewOnes = !ResearchSwitches().ItemSwitch.NewScience_Switch;
    for (const Science_RootConfigLine* row : ScienceRootCfg_V2::DataList()) {
        const bool isTooNew = hidesNewOnes && row->Id >= firstNewClass && row->Id <= lastNewClass;
        // A stage gets its key with its first accepted class. One whose classes are all filtered
        // out has no key, and so isn't counted among the stages that can open.
        if (row->Tab == ScienceRootCfg_V2::CommonTab && !isTooNew && !mParentSystem.IsRetiredClass(row->Id))
            mClassesOfStage[row->Lv].push_back(row->Id);
    }
    // One effect per stage: if two rows have the same Lv, the later one replaces the earlier.
    for (const Science_Root_EffectConfigLine* row : ScienceRootEffectCfg_V2::DataList())
        mEffectOfStage[row->Lv] = row->Id;
}

// ---- progress ----

const std::vector<int32_t>& CommonScienceDataProvider::ClassesOf(int32_t stageLevel) const {
    // The method returns a reference, so the empty list for an unknown stage must outlive the
    // call. Looking up with find also avoids adding that stage to the map, whose size limits how
    // many stages open.
    static const std::vector<int32_t> none;
    const auto found = mClassesOfStage.find(stageLevel);
    return found == mClassesOfStage.end() ? none : found->second;
}

void CommonScienceDataProvider::UpdateScienceClassProgressPercent() {
    for (const auto& [stage, classes] : mClassesOfStage)
        for (int32_t id : classes) mProgressOfClass[id] = CalculateScienceClassProgressPercent(id);
}

// Weighs researches by their number of levels instead of averaging their percents: one at 10 of 10
// and one at 0 of 30 give 10 * 100 / 40 = 25, not 50. A research without a model is left out of
// both sums.
float CommonScienceDataProvider::CalculateScienceClassProgressPercent(int32_t classId) const {
    const auto row = ScienceRootCfg_V2::GetDataById(classId);
    if (!row) return 0;
    int64_t levels = 0, most = 0;
    for (int32_t id : ResearchesOf(*row))
        if (Ptr<ScienceModel> model = mParentSystem.ScienceCollectionData.Find(id)) {
            levels += model->Level;
            most += model->MaxLv;
        }
    // Without any model the sum is 0, and the check avoids dividing by it; such a class counts as
    // not begun. When all levels are reached, as in 20 * 100 / 20, the result is exactly 100,
    // which IsClassFinished compares without a tolerance.
    return most > 0 ? static_cast<float>(levels) * finished / static_cast<float>(most) : 0;
}

// An id without a stored percent gives 0, the same as a class not begun. Precision groups have no
// entry here, so their percent has to be calculated directly.
float CommonScienceDataProvider::GetScienceClassProgressPercent(int32_t classId) const {
    const auto found = mProgressOfClass.find(classId);
    return found == mProgressOfClass.end() ? 0 : found->second;
}

bool CommonScienceDataProvider::IsClassFinished(int32_t classId) const {
    return GetScienceClassProgressPercent(classId) >= finished;
}

int32_t CommonScienceDataProvider::GetStageCellFullLevelNum(int32_t stageLevel) const {
    return static_cast<int32_t>(
        std::ranges::count_if(ClassesOf(stageLevel), [this](int32_t id) { return IsClassFinished(id); }));
}

bool CommonScienceDataProvider::IsStageActive(int32_t stageLevel) const {
    const std::vector<int32_t>& classes = ClassesOf(stageLevel);
    // Without the check for empty, an unknown stage would count as active, because 0 finished
    // classes equal 0 classes.
    return !classes.empty() && GetStageCellFullLevelNum(stageLevel) == std::ssize(classes);
}

bool CommonScienceDataProvider::IsRequirementBegun(int32_t classId) const {
    const auto row = ScienceRootCfg_V2::GetDataById(classId);
    return row && GetScienceClassProgressPercent(row->Pre) > 0;
}

// A missing row counts as finished here but as not begun in IsRequirementBegun, so in neither case
// does it change the result for its stage. A Pre of 0 isn't treated as met: no percent is stored
// for it unless a class has that id.
bool CommonScienceDataProvider::IsRequirementFinished(int32_t classId) const {
    const auto row = ScienceRootCfg_V2::GetDataById(classId);
    return !row || IsClassFinished(row->Pre);
}

// A stage is open when the player has begun a class that it requires. At least two more stages are shown than those
// whose required classes are all finished.
int32_t CommonScienceDataProvider::CalculateScienceStageOpenCount() const {
    // The first stage is counted from the start, since classes without a required class add to
    // neither number. A new player has opened = 1 and ready = 0, so max(1, 2) shows two stages.
    // Once everything the second stage requires is finished, opened is at least 2 and ready is 1,
    // so three are shown.
    int32_t opened = 1, ready = 0;
    for (const auto& [stage, classes] : mClassesOfStage) {
        if (std::ranges::any_of(classes, [this](int32_t id) { return IsRequirementBegun(id); })) ++opened;
        if (std::ranges::all_of(classes, [this](int32_t id) { return IsRequirementFinished(id); })) ++ready;
    }
    // The cap keeps ready + 2 from going past the last stage, and gives 0 when there are no
    // stages.
    return std::min(std::max(opened, ready + 2), static_cast<int32_t>(mClassesOfStage.size()));
}

// ---- stages and classes ----

std::string CommonScienceDataProvider::StageName(int32_t stageLevel) {
    return Lang::GetString(Format("science_stage_name_{0}", stageLevel));
}

// The name depends on stage and type, so the same type can be called differently in two stages.
// The icon depends on the type alone.
std::string CommonScienceDataProvider::ClassName(const Science_RootConfigLine& row) {
    return Lang::GetString(Format("science_lv_type_{0}_{1}", row.Lv, row.Type));
}

std::string CommonScienceDataProvider::ClassIcon(const Science_RootConfigLine& row) {
    return Format("icon_science_class_{0}", row.Type);
}

std::vector<ScienceStageData> CommonScienceDataProvider::GetMainTableStageDataList() const {
    std::vector<ScienceStageData> stages;
    // The count serves as the last level, so stages have to be numbered from 1 without gaps: with
    // levels 1, 2 and 4 and a count of 3, only 1 and 2 would be returned.
    for (int32_t level = 1, count = CalculateScienceStageOpenCount(); level <= count; ++level)
        if (mClassesOfStage.contains(level)) stages.push_back(StageData(level));
    return stages;
}

ScienceStageData CommonScienceDataProvider::StageData(int32_t level) const {
    ScienceStageData stage{level, StageName(level), Format("title_bg_science_class_stage_{0}", level)};
    for (int32_t id : ClassesOf(level))
        if (const auto cell = GetScienceClassCellData(id)) stage.StageCellList.push_back(*cell);
    SortByKey(stage.StageCellList, [](const ScienceStageCellData& cell) { return cell.CellClassID; });

    const auto effectId = mEffectOfStage.find(level);
    // A stage without an effect row leaves with StageEffectInfoActive false and its effect texts
    // empty.
    if (effectId == mEffectOfStage.end()) return stage;
    stage.StageEffectInfoActive = true;
    stage.StageEffectIcon = Format("icon_science_stage_effect_{0}", level);
    if (const auto effect = ScienceRootEffectCfg_V2::GetDataById(effectId->second)) {
        // A stage without Need_Light needs all its classes.
        const int32_t needed = effect->Need_Light ? effect->Need_Light : static_cast<int32_t>(ClassesOf(level).size());
        stage.StageEffect = StageEffectText(*effect);
        stage.StageTips = Lang::GetString(119427, stage.Title, needed);  // "{1} finished {1:class|classes} of..."
        // Not the same as the method IsStageActive: with Need_Light 3 in a stage of five classes,
        // three finished ones set this flag while the method still returns false.
        stage.IsStageActive = GetStageCellFullLevelNum(level) >= needed;
    }
    return stage;
}

std::optional<ScienceStageCellData> CommonScienceDataProvider::GetScienceClassCellData(int32_t classId) const {
    const auto row = ScienceRootCfg_V2::GetDataById(classId);
    // Looking in ClassesOf applies the filters of InitCommonDataProvider again: a precision group,
    // a retired class or one that is too new has a row but gets no cell.
    if (!row || !std::ranges::count(ClassesOf(row->Lv), classId) || IsSwitchedOff(*row)) return {};
    const float progress = GetScienceClassProgressPercent(classId);
    // Pre 0 means that nothing is required. It needs its own test, because IsClassFinished finds
    // no percent for 0 and would keep the class locked.
    const bool follows = row->Pre == 0 || IsClassFinished(row->Pre);
    return ScienceStageCellData{
        .CellClassID = classId,
        .CellName = ClassName(*row),
        .CellIconRes = ClassIcon(*row),
        .CellBackground = Format(
            progress >= finished ? "icon_bg_science_class_stage_{0}" : "icon_bg_science_class_stageUn_{0}", row->Lv),
        .CellProgress = progress,
        .IsCellUnlocked = follows && ScienceController::InstituteLevel() >= row->Building_Lv,
        .CostType = row->Type};
}

std::optional<ScienceStageCellData> CommonScienceDataProvider::GetScienceClassCellDataByScienceID(
    int32_t scienceID) const {
    // The first class that contains the research decides. If that class is switched off the result
    // is empty, and the search doesn't go on.
    for (const auto& [stage, classes] : mClassesOfStage)
        for (int32_t id : classes)
            if (const auto row = ScienceRootCfg_V2::GetDataById(id);
                row && std::ranges::count(ResearchesOf(*row), scienceID))
                return GetScienceClassCellData(id);
    return {};
}

// ---- researches ----

std::vector<ScienceListCellData> CommonScienceDataProvider::GetScienceListDataByStageCellID(int32_t classId) const {
    std::vector<ScienceListCellData> cells;
    const auto row = ScienceRootCfg_V2::GetDataById(classId);
    if (!row) return cells;
    const auto add = [&](std::string_view ids, bool areFinal) {
        for (int32_t id : ParseNumbers(ids))
            if (auto cell = GetScienceListCellDataByID(id))
                cells.emplace_back(std::move(*cell)).IsFinalScience = areFinal;
    };
    add(row->Base_Id, /*areFinal=*/false);
    // The heading is an element of the same list, with ID 0. Its levels are both 0, so
    // IsMaxLevel() is true for it; check IsTitle before treating an element as a research.
    if (!row->Final_Id.empty()) cells.push_back({.IsTitle = true});
    add(row->Final_Id, /*areFinal=*/true);
    return cells;
}

std::optional<ScienceListCellData> CommonScienceDataProvider::GetScienceListCellDataByID(int32_t scienceId) const {
    Ptr<ScienceModel> model = mParentSystem.ScienceCollectionData.Find(scienceId);
    // A model can lack its config row, and nearly all that follows reads Config.
    if (!model || !model->Config) return {};
    ScienceListCellData cell{.ID = scienceId,
                             .Name = model->GetName(),
                             .Desc = Lang::GetString(model->Config->Description, model->DescParam),
                             .IconRes = std::string(model->Config->Icon),
                             .Level = model->Level,
                             .MaxLevel = model->MaxLv,
                             .CurrentLevelDesc = Lang::GetString(Lang::NowBefore),
                             .CurrentLevelValue = ShownValue(*model, model->Para2),
                             .TimeResearch = model->TimeResearch,
                             .Pre_Class_Id = std::string(model->Config->Pre_Class_Id),
                             .Pre_Class_P = model->Config->Pre_Class_P};
    cell.NextLevelDesc = Lang::GetString(cell.IsMaxLevel() ? 121987 : 115804);  // "Highest level", "Next:"
    // At the highest level the fields of the next level keep their defaults, so the price is 0 and
    // IsSoldForPoints() is false.
    if (!cell.IsMaxLevel()) AddNextLevel(*model, cell);
    return cell;
}

// Its price isn't shown while it runs or ends.
void CommonScienceDataProvider::AddNextLevel(const ScienceModel& model, ScienceListCellData& cell) {
    cell.NextLevelValue = ShownValue(model, model.NextPara2);
    cell.IsEnding = model.IsEnding;
    if (cell.IsEnding) return;
    // Reached only when the research isn't ending. If its finish time has passed, it is treated as
    // idle and gets a price again.
    if (TimeHelper::GetWorldTimestampInSec() < model.FinishTime) {
        Ptr<QueueInfo> queue = GetQueueInfoByScienceID(model.ItemId);
        // The queue's time is preferred and is in milliseconds. It is divided before the cast,
        // since milliseconds since the epoch don't fit into 32 bits; the model's time is already
        // in seconds.
        cell.FinishTime = static_cast<int32_t>(queue ? queue->FinishTimeMillSeconds / 1000 : model.FinishTime);
        return;
    }
    cell.IsFlagUnlock = ScienceController::CheckSciencePointsStatus();
    // Only one price is filled in. If a model has both, the first kind wins, just as in Points()
    // and PointType() of the cell.
    if (model.Points1Research > 0)
        cell.Points1Research = PointCost(EnumWorldResourceType::SciencePoint1, model.Points1Research);
    else if (model.Points2Research > 0)
        cell.Points2Research = PointCost(EnumWorldResourceType::SciencePoint2, model.Points2Research);
    cell.IsCanResearch = CanResearch(model);
}
