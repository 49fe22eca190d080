#pragma once
// The requests about heroes: raising, getting and giving them away. The sender handles the reply:
//
//   HeroComposeCommand(piece.UUID, 1).OnError(ToastErrorThen(whenDone)).Send({this, &Handler::OnComposed});

#include "engine/core/OrderedMap.h"
#include "net/Command.h"
#include "ui/items/ItemPresenterInfo.h"

using HeroCardCounts = OrderedMap<int32_t, int32_t>;  // how many of each id

SFSArray CountRecords(const HeroCardCounts& counts, const char* idKey = "i");  // with "c"

Command HeroUpgradeCommand(const std::string& heroUuid, const HeroCardCounts& expCards);
Command HeroStarUpgradeCommand(const std::string& heroUuid, const ItemPresenterInfoList& consumeMaterials);
Command HeroRankUpgradeCommand(const std::string& heroUuid, const HeroCardCounts& rankCards,
                               const std::vector<std::string>& heroUuids, const HeroCardCounts& pieces);
Command HeroComposeCommand(const std::string& pieceUuid, int32_t num);
Command HeroRebornCommand(const std::string& uuid, int32_t type);  // a CaptureHeroMgr::Rebirth
Command HeroDonateCmd(const std::vector<std::string>& heroUuids);  // recycles them
Command HeroDonateViewCmd();                                       // asks for the RecycleRate
Command HeroJailBeheadCmd(const std::string& uuid);
Command HeroJailRepatriateCmd(const std::string& uuid);
