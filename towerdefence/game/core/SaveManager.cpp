/*
 * Hands out the save that TDSystem holds, and works out from the map table which functions are
 * open.
 */
#include "towerdefence/game/core/SaveManager.h"

#include "app/KelSystemManager.h"
#include "towerdefence/TDSystem.h"
#include "towerdefence/tables/BattleBeans.h"

namespace TD::SaveManager {
namespace {
Slot<OrderedMap<int32_t, bool>> openFunctions;
Slot<SaveData> unkeptData;
}  // namespace

SaveData& GetSaveData() {
    // Without the system, each call empties the same spare object again, so even references from
    // earlier calls lose what was written to them.
    if (Ptr<TDSystem> system = HasSystems() ? Systems().TDSys() : nullptr)
        return system->BattleDataManager->GetBattleDataFromKel();
    *unkeptData = {};
    return *unkeptData;
}

void InitFuncData(int32_t lastStage) {
    openFunctions->Clear();
    for (int32_t stage : t_mapBeanHF::GetKeys()) {
        // With a lastStage of 5, rows 1 to 5 count.
        if (stage < 1 || stage > lastStage) continue;
        if (Ptr<const t_mapBeanHF> row = t_mapBeanHF::GetConfig(stage); row && row->t_active_func > 0)
            openFunctions->Set(row->t_active_func, true);
    }
}

OrderedMap<int32_t, bool>& GetFuncOpen() { return *openFunctions; }

}  // namespace TD::SaveManager
