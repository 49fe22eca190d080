/*
 * Stands between the research screens and the rest of the city: it checks whether a screen may
 * open, opens it, and sends the player to what is missing. The checks show their own notice when
 * they refuse, so callers just stop on false. Two things are remembered between calls without
 * being kept alive: the institute whose page was opened, for the upgrade button, and the last
 * list, for selecting a research in it. Research state itself stays in the parent system and the
 * queues.
 */
#include "city/research/ScienceController.h"

#include "alliance/core/AllianceSystem.h"
#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/BuildingUtils.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/operations/BuildOperationSystem.h"
#include "city/queues/QueueSystem.h"
#include "city/research/CommonScienceDataProvider.h"
#include "city/research/PrecisionScienceDataProvider.h"
#include "city/research/ScienceRootCfg.h"
#include "city/research/views/PrecisionScienceView.h"
#include "city/research/views/ScienceListView.h"
#include "city/research/views/ScienceMainView.h"
#include "city/research/views/ScienceTipViews.h"
#include "heroes/core/HeroDataHandler.h"
#include "player/PlayerSystem.h"
#include "player/config/UnlockDataProvider.h"
#include "player/models/GoldConvertions.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "ui/ViewParts.h"
#include "ui/windows/SmallMoreDetail.h"

namespace {

// Its false is the result of the check, so a refusal with its notice fits in one return statement.
bool RefuseResearch(const std::string& why) {
    UIManager::CreateToast(why);
    return false;
}

}  // namespace

// ---- the institute ----

Ptr<BuildingModel> ScienceController::Institute() { return City().getMaxLvBuildByType(EnumBuildingType::SCIENCE); }

Ptr<BuildingLogic> ScienceController::InstituteLogic() {
    return Systems().Building()->LogicCtrl().GetBuildingLogicByBuildingType(EnumBuildingType::SCIENCE);
}

int32_t ScienceController::InstituteLevel() { return City().GetMaxLvOfBuildByType(EnumBuildingType::SCIENCE); }

// Rows at 20 and 15 give 15. If no class has a row the result is INT32_MAX, a level that no
// institute exceeds.
int32_t ScienceController::GetPrecisionScienceUnlockLevel() const {
    int32_t lowest = INT32_MAX;
    for (int32_t id : mParentSystem.PrecisionDataProvider().PrecisionScienceIDList)
        if (const auto row = ScienceRootCfg_V2::GetDataById(id)) lowest = std::min(lowest, row->Building_Lv);
    return lowest;
}

// ---- paying and speeding up ----

// Also for finishing at once, but not `isInstant`: within the free time that costs nothing.
int32_t ScienceController::GetGoldByTime(int32_t seconds) {
    return Systems().Player()->TimeToGoldConvertion.getGoldByTime(seconds, /*isInstant=*/false);
}

int32_t ScienceController::GetResGlodByType(EnumWorldResourceType type, int64_t amount) {
    return Systems().Player()->ResToGoldConvertion.getResGlodByType(type, amount);
}

// True means that the entrance is to be hidden: the switch is on and the unlock hasn't been
// reached.
bool ScienceController::CheckSciencePointsStatus() {
    const UnlockDataProvider& unlocks = Unlocks();
    return unlocks.HideLockedEntranceSwitch && !unlocks.IsNewUnlockLevelUnlocked(EnumUnlockType::KJD);
}

// Either kind will do, those for research alone or those for any queue.
bool ScienceController::CheckHasSpeedcard() {
    const BagItemMgr& bag = Bag();
    return bag.HasSpeedUpItems(SpeedUpUsingGroup::Science) || bag.HasSpeedUpItems(SpeedUpUsingGroup::Common);
}

void ScienceController::DoScienceResearchSpeedUp(int32_t scienceID) {
    Ptr<QueueInfo> queue = CommonScienceDataProvider::GetQueueInfoByScienceID(scienceID);
    // Whole seconds are compared: an end at 10'999 ms counts as second 10 and is already over when
    // the world's clock shows 10. Nothing may be spent on a queue that has just ended.
    if (!queue || queue->FinishTimeMillSeconds / 1000 <= TimeHelper::GetWorldTimestampInSec()) return;
    Ptr<AllianceSystem> alliance = Systems().Alliance();
    // The cheapest way comes first: free, then the alliance's help, then items. When help can't be
    // asked for, or he has no alliance, the same button leads on to the items.
    if (queue->CanFreeSpeedup())
        Queues().SpeedUpFree(queue->Uuid);
    else if (queue->CanHelp.Value() && alliance)
        alliance->AllianceMgr.CallHelp(queue);
    else
        Systems().Item()->ShowUseSpeedCardToolViewQueue(SpeedUpUsingGroup::Science, queue->Uuid);
}

// ---- checks ----

bool ScienceController::CheckCanOpenScienceView() {
    // An upgrade is also "not NORMAL", so it has to be tested before the general case, or he would
    // only read that the institute is busy.
    Ptr<BuildingModel> institute = Institute();
    if (!institute) return RefuseResearch(Lang::GetString(Lang::BuildAnInstitute));
    // "Your Research Institute is being upgraded."
    if (institute->OperationType == EnumServerOpType::UPGRADE) return RefuseResearch(Lang::GetString(1219881));
    // "Your Research Institute is busy."
    if (institute->OperationType != EnumServerOpType::NORMAL) return RefuseResearch(Lang::GetString(121988));
    return true;
}

// Asks whether the class before this one is finished. A class without a row is refused with no
// notice, while one whose Pre has no row has nothing before it and passes.
bool ScienceController::CheckPreScience(const ScienceStageCellData& cell) const {
    const auto row = ScienceRootCfg_V2::GetDataById(cell.CellClassID);
    if (!row) return false;
    const auto before = ScienceRootCfg_V2::GetDataById(row->Pre);
    if (!before || mParentSystem.CommonDataProvider().IsClassFinished(row->Pre)) return true;
    // "Unlock", "Finish {0}"
    return RefuseResearch(Lang::Labelled(Lang::GetString("TradingLine_Sell6"),
                                         Lang::GetString(119454, CommonScienceDataProvider::ClassName(*before))));
}

bool ScienceController::CheckPrecisionScienceUnlock(const PrecisionScienceClassData& data) {
    // The level is read now, whereas the data may be older; that is why their own flag is checked
    // separately below.
    if (InstituteLevel() < data.UnlockLevel)
        return RefuseResearch(Lang::GetString(102003) + " " +  // "Research Institute"
                              Lang::GetString(Lang::Needed, BuildingUtils::GetBuildLevelDisplayText(data.UnlockLevel)));
    // Only data from before the institute reached the level are still locked here. No caller keeps them that long.
    if (!data.IsUnlock)  // "Opens at Command Centre level {0}"
        return RefuseResearch(Lang::GetString("artsmonster_levels_open_desc5",
                                              BuildingUtils::GetEntireBuildLevelDisplayText(data.UnlockLevel)));
    return true;
}

// ---- screens ----

void ScienceController::ShowScienceMainView(Ptr<BuildingLogic> logic, int32_t classId) {
    // Jumps may come without a building; then the institute of the highest level is shown.
    const Ptr<BuildingModel> institute = logic ? logic->BModel() : Institute();
    if (!institute) return;
    // Stored anew at each opening, even when there is no logic, so that the upgrade button doesn't
    // use the building of an earlier visit.
    mOpenedInstitute = Ref<BuildingLogic>(logic);
    ScienceMainView::Open(institute->DisplayName(), institute->Level, classId);
}

bool ScienceController::OpenScienceListView(const std::optional<ScienceStageCellData>& cell) {
    // The order matters: CheckPreScience reads the cell, and stopping at the first refusal leaves
    // him with one notice at most. True is returned only if the list was really opened.
    if (!cell || !CheckCanOpenScienceView() || !CheckPreScience(*cell)) return false;
    mScienceListView = ScienceListView::Open(*cell);
    return true;
}

// The result is dropped, as a refusal has already been told. Callers that must know whether the
// list opened use OpenScienceListView.
void ScienceController::ProcessOpenScienceListView(int32_t classId) {
    OpenScienceListView(mParentSystem.CommonDataProvider().GetScienceClassCellData(classId));
}

void ScienceController::GoToTargetScience(int32_t scienceID) {
    // Works on the list opened last. If that has been closed and is gone, nothing happens, so the
    // list must be opened first.
    if (Ptr<ScienceListView> list = mScienceListView.Lock()) list->SelectScienceItem(scienceID);
}

void ScienceController::OpenPrecisionScienceListView(const std::optional<PrecisionScienceClassData>& data) {
    if (data && CheckCanOpenScienceView() && CheckPrecisionScienceUnlock(*data)) PrecisionScienceView::Open(*data);
}

// Only explains what the class needs; whether it is met isn't checked here.
void ScienceController::OpenScienceUnlockTipView(int32_t classId) {
    if (const auto row = ScienceRootCfg_V2::GetDataById(classId))
        ScienceUnlockTipView::Open(row->Building_Lv, row->Pre);
}

void ScienceController::ProcessOpenBuildingUpgradeView() {
    // The remembered building can be gone, or the page may have been opened without one. The jump
    // then finds an institute by its type.
    if (const Ref<BuildingLogic> institute = mOpenedInstitute.Lock())
        Systems().BuildOperation()->UpgradeHandler.ShowUpgradeDetail(institute);
    else
        BuildJumper(EnumBuildingType::SCIENCE, EnumQuestType2::UPGRADE).Goto();
}

void ScienceController::OpenScienceMoreInfoView(int32_t scienceID) {
    Ptr<ScienceModel> model = GetScienceModelByID(scienceID);
    // A research can be in the collection without a row of its own, and both the title and the
    // kind of display come from that row.
    if (!model || !model->Config) return;
    ScienceSmallMoreDetailViewAnalyzor levels(model->GetName(), model->Config->Upgradeinfotitle);
    levels.DisplayType = static_cast<decltype(levels.DisplayType)>(model->Config->Show);
    OpenAlert<SmallMoreDetailView>({ViewLayer::Tips})->SetAnalyzor(levels);
}

// The text is a pattern that takes the name of the research. No alert appears if the slot's
// research isn't known.
void ScienceController::ShowHeroScienceResearchAlert(const std::string& text, EnumHeroGuradArea area) {
    Ptr<ScienceModel> model = GetScienceModelByID(HeroDataHandler::GetUnlockSlotNeedScienceId(area));
    if (!model) return;
    // The alert is answered after this call has returned, so the ID is copied instead of a
    // reference to the model.
    const auto goThere = [this, id = model->ItemId] { mParentSystem.ShowContainsTargetScienceListView(id); };
    UIManager::CreateConfirmAlert(Format(text, model->GetName()), {this, goThere}, Lang::GetString(Lang::Research));
}
