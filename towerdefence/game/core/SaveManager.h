#pragma once
// Gives the battle access to the save, which belongs to TDSystem and is stored on the server.

#include "towerdefence/system/SaveData.h"

namespace TD::SaveManager {

SaveData& GetSaveData();  // without the system an empty one, which keeps nothing
inline Save_BattleData& GetBattleData() { return GetSaveData().m_BattleData; }

// The functions that the stages up to this one have opened.
void InitFuncData(int32_t lastStage);
OrderedMap<int32_t, bool>& GetFuncOpen();

}  // namespace TD::SaveManager
