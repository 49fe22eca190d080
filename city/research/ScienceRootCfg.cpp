#include "city/research/ScienceRootCfg.h"

#include "app/KelSystemManager.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"

Ptr<const Science_RootConfigLine> ScienceRootCfg_V2::GetDataById(int32_t id) {
    const bool isNew = Systems().Player()->DataConfig.Switch.ItemSwitch.TowerDefence_HideScienceSwitch == 1;
    return isNew ? Science_Root_NewConfig::GetDataById(id) : Science_RootConfig::GetDataById(id);
}
