#include "player/switches/SwitchModel.h"

#include "engine/core/Unbuilt.h"

void ItemSwitchModel::ParseFrom(const SFSObject& data) { TakeKeys(data); }
void ItemSwitchModel::ParseFromInitItems(const SFSObject& data) { TakeKeysOfItems(data); }
void ClientSwitchesModel::ParseFrom(const SFSObject& data) { ReadKeys(data); }
void CreateAllianceCfgModel::ParseFrom(const SFSObject& data) { Unbuilt(); }
bool BigBookSwithModel::IsUnlock() { return Unbuilt(); }
void SwitchModel::ParseSwitch(const SFSObject& data) { Unbuilt(); }
void SwitchModel::ParseSwitches(const SFSObject& data) { Unbuilt(); }
void MixedInfo::ParseFrom(const SFSObject& data) { Unbuilt(); }
