#include "city/buildings/control/RaiseBuilding.h"

#include "app/KelSystemManager.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/control/BuildingDataParser.h"
#include "city/queues/QueueSystem.h"
#include "ui/core/UIManager.h"

namespace {

// Call it before the new level is read: a job that ends sets the building to the level that the job was for.
void EndJobOn(const BuildingModel& model) {
    const Ptr<QueueSystem> queues = Systems().Queue();
    const Ref<QueueInfo> queue = queues ? queues->Controller().GetQueue(model.QueueUUid) : nullptr;
    if (!queue) return;
    if (queue->Handler) queue->Handler->OnNetBackFinish(/*isSpeedUpFinish=*/true);
    queue->Clear();
}

}  // namespace

bool RaiseBuilding(const Ref<BuildingModel>& model, const SFSObject& building) {
    BuildingSystem& city = *Systems().Building();
    EndJobOn(*model);
    city.DataParser().ParseNextLevel(*model, building);
    model->OperationType = EnumServerOpType::NORMAL;
    city.DataProvider().InstantUpgradeFinish(model, /*reloadHud=*/true);
    if (model->Type != EnumBuildingType::MAIN) return true;
    if (model->Level == BuildingDataProvider::BindAccountLevel) {
        UIManager::Instance().BackToUIMain();
        BuildingDataProvider::TriggerGuideBindAccount();
        return false;
    }
    city.BaseLevelObservable.OnNext(model->Level);  // nobody listens at present
    return true;
}
