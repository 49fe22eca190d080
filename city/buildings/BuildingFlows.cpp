// How the city changes when a building's job starts, ends or is cancelled.

#include "app/audio/AudioSystem.h"
#include "app/platform/PublishHelper.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/BuildingUtils.h"
#include "city/buildings/conditions/BuildUpgradeConditionGroupChecker.h"
#include "city/buildings/control/BuildController.h"
#include "city/queues/QueueSystem.h"
#include "city/research/ScienceSystem.h"
#include "login/channels/ThirdChannelLogin.h"
#include "player/PlayerSystem.h"
#include "player/power/PlayerPowerCtrl.h"
#include "progression/tutorial/GuideProvider.h"
#include "scene/home/HomeLayer.h"
#include "settings/SettingSystem.h"
#include "settings/account/AccountBindDataProvider.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"

namespace {

// Levels up to and including ExpandBaseLv are ordinary ones. Above it GetExpandReConstructLv
// decides: 0 means that a rebuilding is complete, any other value that it is still between two
// steps.
int32_t TipAtLevel(int32_t level) {
    if (level <= BuildingConstDefines::ExpandBaseLv) return 137480;        // "{0} has reached{1}"
    if (BuildingUtils::GetExpandReConstructLv(level) == 0) return 163140;  // "The {0} has been rebuilt!"
    return 163139;  // "The rebuilding of the {0} has gone a step..."
}

// The name and the level go along with each text, though that of a finished rebuilding has no
// place for the level.
void ShowUpgradeTip(const BuildingModel& model) {
    ToastOf(TipAtLevel(model.Level), model.DisplayName(), Format(" Lv{0} ", model.Level));
}

}  // namespace

// ---- building and upgrading ----

void BuildingDataProvider::HandleLevelUpBuilding(const Ref<BuildingModel>& model) {
    BuildingLogicCtrl& logics = mParentSystem.LogicCtrl();
    // While QueueUUid is empty, IsUpgrading and IsQueueRunning go by this type alone, so the job
    // counts as running even before its queue is known.
    model->OperationType = EnumServerOpType::UPGRADE;
    UpdateBuildMaxLevelDictWhenAddBuild(*model);
    Ptr<HomeLayer> home = logics.Home();
    if (!home || home->EntityMgr().Count() == 0 || logics.GetBuildingLogicByPos(model->Pos)) return;
    // Only a place that the table of seats lacks gets here: each seat got its object with the city.
    Ptr<BuildingLogic> logic = logics.CreateNormalBuilding(model);
    logic->PModel = GetPosModel(model->Pos);
    if (home->EntityParent) home->TryRenderLogic(*logic);
}

// The part that both ways of finishing share. The model must already hold its new level, because
// every step here reads it from there.
void BuildingDataProvider::ApplyLevel(const Ref<BuildingModel>& model) {
    UpdateBuildMaxLevelDictWhenAddBuild(*model);
    mParentSystem.BuildController().OnBuildingLevelUpEnd(model);
    // The main building's level is also the base level. It is set before the building's object
    // refreshes, so that whatever reads it there gets the new value.
    if (model->Type == EnumBuildingType::MAIN) BaseLevel.SetValue(model->Level);
    // There may be no object for the model. Then only the data changes and the tip is shown.
    if (Ptr<BuildingLogic> logic = mParentSystem.LogicCtrl().GetBuildingLogicByUuid(model->UUID)) {
        logic->RefreshHud();
        logic->UpgradeConditionChecker().Refresh();
    }
    ShowUpgradeTip(*model);
}

void BuildingDataProvider::InstantUpgradeFinish(const Ref<BuildingModel>& model, bool reloadHud) {
    Systems().Audio()->PlayUIAudio("building_levelup_done");
    ApplyLevel(model);
    if (Ptr<BuildingLogic> logic = mParentSystem.LogicCtrl().GetBuildingLogicByUuid(model->UUID)) {
        logic->SwitchDisplayState(EnumBuildingDisplayState::Normal);
        // ApplyLevel has only refreshed the huds that were there. This builds them anew, and false
        // keeps the building selected because its 3D model stays the same.
        if (reloadHud) logic->ReloadHud(/*assetBundleUpdate=*/false);
    }
}

// Ends the job of a queue, for a new building as well as for an upgrade. The level is settled
// first, since the tip, the guide and the choice at the end all depend on it.
void BuildingDataProvider::UpgradeQueueFinish(const Ref<BuildingModel>& model) {
    model->Level = std::max(model->Level, 1);  // the job's last record may have lacked the new level
    ApplyLevel(model);
    if (model->Type == EnumBuildingType::MAIN) {
        // Tests for equality, so that the guide comes on reaching this level and not again at each
        // higher one.
        if (model->Level == BindAccountLevel) GuideToBindAccountWhenFree();
        if (PublishHelper::IsKEL_ThirdChannel_Android_CN())
            if (auto channel = ThirdChannelLoginHelper::ChannelLogin()) channel->DoChannelSDKReportPlayerInfo({});
    }
    // A new building ends its job at level 1 and an upgrade above it, so the level tells them
    // apart. Each branch adds the power once: OnBuildingCreateFinished does so itself.
    if (model->Level == 1)
        OnBuildingCreateFinished(*model);
    else
        AddPowerOf(*model);
}

void BuildingDataProvider::OnBuildingCreateFinished(const BuildingModel& model) {
    Systems().Audio()->PlayUIAudio("building_complete");
    if (model.Type == EnumBuildingType::SCIENCE) Systems().Science()->StartGuideScienceResearch();
    AddPowerOf(model);
}

void BuildingDataProvider::AddPowerOf(const BuildingModel& model) {
    Systems().Player()->PowerCtrl.HandleBuildingUpgradePowerAdd(model);
}

// A guide would collide with an open popup, so in that case it waits until a view closes.
void BuildingDataProvider::GuideToBindAccountWhenFree() {
    if (!UIManager::IsShowingPopupView()) return TriggerGuideBindAccount();
    UIManager::OnViewClose().AddListener({this, &BuildingDataProvider::OnViewClosedForGuide});
}

// Runs once: it takes itself off the event before it starts the guides, or each later closing
// would start them again. RemoveListener needs the same pair of object and method as AddListener
// got.
void BuildingDataProvider::OnViewClosedForGuide(UIView*) {
    UIManager::OnViewClose().RemoveListener({this, &BuildingDataProvider::OnViewClosedForGuide});
    TriggerGuideBindAccount();
}

// Starts two lessons: about the daily tasks, and about binding the account.
void BuildingDataProvider::TriggerGuideBindAccount() {
    Systems().Guide()->GuideExecutive.StartSpecificSection(Section_Index_Enum::Section_Daily_Task);
    BoundAccounts().StartGuideBindAccount();
}

// The level needs no change, as it rises only when the job ends. Id and type must be reset
// together: with an empty id, a remaining UPGRADE would still count as a running job.
void BuildingDataProvider::UpgradeQueueCancel(BuildingModel& model) {
    model.QueueUUid.clear();
    model.OperationType = EnumServerOpType::NORMAL;
}

// Unlike a cancelled upgrade, a cancelled construction leaves no building behind, so the model
// leaves the provider and its place is cleared.
void BuildingDataProvider::HandleCreateQueueCancel(const Ref<BuildingModel>& model) {
    RemoveBuilding(model->BuildingKey);
    UpdateBuildMaxLevelDictWhenRemoveBuild(model->Type);
    mParentSystem.LogicCtrl().ClearPlaceOf(*model);
    model->Level = 0;  // for whoever still holds it
}

// ---- packing and unpacking ----

void BuildingDataProvider::PackStart(BuildingModel& model, const QueueInfo& queue) {
    model.QueueUUid = queue.Uuid;
    model.OperationType = EnumServerOpType::PACKING;
}

void BuildingDataProvider::PackingFinish(const Ref<BuildingModel>& model) {
    // Comes first, while the model is still as it was on its seat.
    Systems().Player()->PowerCtrl.HandleBuildingPackPowerReduce(*model);
    MoveToStorage(model);
}

// Used for finished packing and for cancelled unpacking, which both end with the building in
// storage and without a job.
void BuildingDataProvider::MoveToStorage(const Ref<BuildingModel>& model) {
    mParentSystem.LogicCtrl().ClearPlaceOf(*model);
    model->Pack();
    model->OperationType = EnumServerOpType::PACKED;
    model->QueueUUid.clear();
    // Stored by UUID, because the building key is made from type and place, and a stored building
    // has no place.
    PackedBuildingModels.Set(model->UUID, model);
    // Its key may be that of another building by now.
    if (TryGetModelWithBuildingKey(model->BuildingKey) == model) RemoveBuilding(model->BuildingKey);
    UpdateBuildMaxLevelDictWhenRemoveBuild(model->Type);
}

void BuildingDataProvider::UnPackStart(const Ref<BuildingModel>& model, const QueueInfo& queue) {
    const int32_t key = BuildingModel::GetBuildingKey(model->Type, model->Pos);
    // Goes on only if the building is in storage, has been given a seat and finds its new key
    // free. A repeated start is ignored too, as the first one took the model out of storage.
    if (!PackedBuildingModels.Has(model->UUID) || model->Pos <= 0 || AllBuildingModel.Has(key)) return;
    model->OperationType = EnumServerOpType::UNPACKING;
    model->BuildingKey = key;
    model->QueueUUid = queue.Uuid;
    AddBuildingModel(model);
    PackedBuildingModels.Remove(model->UUID);
    // AttachModel asks IsOwn, which looks the model up by its key. So the key must be set and the
    // model added before this, or the upgrade conditions would get no model.
    if (Ptr<BuildingLogic> seat = mParentSystem.LogicCtrl().GetBuildingLogicByPos(model->Pos)) seat->AttachModel(model);
}

// No power has to be taken back, since unpacking adds it only at its end.
void BuildingDataProvider::OnUnPackCancel(const Ref<BuildingModel>& model) { MoveToStorage(model); }

void BuildingDataProvider::OnUnPackingFinish(const Ref<BuildingModel>& model) {
    model->UnPack();
    UpdateBuildMaxLevelDictWhenAddBuild(*model);
    // Called directly and not through ApplyLevel, which would also announce a level that hasn't
    // changed.
    mParentSystem.BuildController().OnBuildingLevelUpEnd(model);
    // Gives back what PackingFinish took away.
    Systems().Player()->PowerCtrl.HandleBuildingUnPackPowerAdd(*model);
}
