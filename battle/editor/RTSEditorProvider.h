#pragma once
// The battle editor: a battle in which records of the config are changed and units are placed on the map. Nothing of it goes
// to the server. Texts that stand in its code are Chinese, and aren't translated.
//
//   RTSEditorProvider::Open();

#include "battle/combat/RTSCfgFile.h"

NAMED_ENUM(EnumEditorViewType, None, Unit, Weapon, Effect, Upgrade, CloseAll, Export, EditorMap, PreBattle)

namespace RTSEditorProvider {

void Open();

// The records as they are edited. They last until the program ends; battles know them once they are applied.
RTSCfgFile& InitCfgFile();
void ApplyCfgFile();
void SaveRTSCfgFile();  // only says that this can't be done here

// ---- the map: its ground and who stands on it, as the server sends it ----
std::string GetMapJson();
std::string& MapCfgFileName();      // under which it is saved
std::string& ReadMapCfgFileName();  // and from which it is loaded
void SaveMapCfgFile();              // both ask first
void ReLoadMapCfgFile();

void StartPreBattle();  // a fight on this map, with these records

}  // namespace RTSEditorProvider
