#pragma once
// The battle editor: a battle in which config records are changed and units are placed on the map. It sends nothing to
// the server. The texts in its code are Chinese and aren't translated.
//
//   RTSEditorProvider::Open();

#include "battle/combat/RTSCfgFile.h"

// The entries of its menu.
NAMED_ENUM(EnumEditorViewType, None, Unit, Weapon, Effect, Upgrade, CloseAll, Export, EditorMap, PreBattle)

namespace RTSEditorProvider {

void Open();

// The edited records. They last until the program ends; battles use them only after they have been applied.
RTSCfgFile& InitCfgFile();
void ApplyCfgFile();
void SaveRTSCfgFile();  // not available here: only shows a message

// ---- the map: its ground and who stands on it, as the server sends it ----
std::string GetMapJson();
std::string& MapCfgFileName();      // for saving
std::string& ReadMapCfgFileName();  // for loading
void SaveMapCfgFile();              // these two ask for confirmation
void ReLoadMapCfgFile();

void StartPreBattle();  // a fight on this map, with these records

}  // namespace RTSEditorProvider
