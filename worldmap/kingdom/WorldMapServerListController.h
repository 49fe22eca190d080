#pragma once
// The kingdoms that there are.

#include "engine/core/OrderedMap.h"
#include "engine/core/Unbuilt.h"
#include "worldmap/core/WorldMapSystem.h"

class WorldMapServerInfo : public Counted {
public:
    std::string KingdomName;
};

class WorldMapServerListController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    OrderedMap<int32_t, Ref<WorldMapServerInfo>> ServerListInfos;  // by server id
    bool CheckServerIdValid(int32_t serverId) const { return ServerListInfos.Has(serverId); }
    Ref<WorldMapServerInfo> GetServerInfoById(int32_t serverId) const { return ServerListInfos.Get(serverId); }
    void SendGetServerListCommand() { Unbuilt(); }
};

struct ServerListView {
    static void Open() { Unbuilt(); }
};
