#include "city/buildings/control/RaiseBuilding.h"

#include "app/KelSystemManager.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/BuildingUtils.h"
#include "city/buildings/control/BuildingDataParser.h"
#include "city/buildings/control/ModelQueueAttacher.h"
#include "city/queues/QueueSystem.h"
#include "player/PlayerSystem.h"
#include "player/power/PlayerPowerCtrl.h"
#include "ui/core/UIManager.h"

namespace {

// What is trained or researched in the building goes on. Call it before the new level is read: a job that ends sets the
// building to the level that the job was for.
void EndBuildersJobOn(const BuildingModel& model) {
    const Ref<QueueInfo> queue = ModelQueueAttacher::UpgradeQueueOf(model);
    if (!queue) return;
    queue->Handler->OnNetBackFinish(/*isSpeedUpFinish=*/true);
    queue->UpdateFinishTimeAndDecideState(/*finishTime=*/0, /*isHelp=*/false);
}

}  // namespace

bool RaiseBuilding(const Ref<BuildingModel>& model, const SFSObject& building, int32_t level) {
    BuildingSystem& city = *Systems().Building();
    EndBuildersJobOn(*model);
    const int64_t powerBefore = BuildingUtils::GetBuildingPower(*model);
    city.DataParser().ParseNextLevel(*model, building);
    if (level > 0) model->Level = level;
    // Packing or unpacking goes on.
    if (model->OperationType == EnumServerOpType::UPGRADE) model->OperationType = EnumServerOpType::NORMAL;
    city.DataProvider().InstantUpgradeFinish(model, /*reloadHud=*/true);
    // While it is unpacked it gives no power yet: all of it comes at the end.
    if (model->OperationType != EnumServerOpType::UNPACKING)
        Systems().Player()->PowerCtrl.AddBuildingPower(BuildingUtils::GetBuildingPower(*model) - powerBefore);
    if (model->Type != EnumBuildingType::MAIN) return true;
    if (model->Level == BuildingDataProvider::BindAccountLevel) {
        UIManager::BackToUIMain();
        BuildingDataProvider::TriggerGuideBindAccount();
        return false;
    }
    city.BaseLevelObservable.OnNext(model->Level);
    return true;
}
