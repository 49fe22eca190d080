#pragma once
// All kingdoms, as they were at the login, and where each one lies: on the map of kingdoms, and among its neighbours.

#include "app/KelBaseSystem.h"
#include "engine/core/OrderedMap.h"
#include "engine/math/RapidVector2Int.h"
#include "engine/reactive/Subject.h"
#include "net/data/SFSObject.h"

class Sprite;
class WorldMapSystem;

struct ServerListModelInfo {
    void ParseFrom(const SFSObject& data);

    int32_t Id = 0;
    std::string Name;                                     // players see KingdomName
    std::string KingdomName, KingName, KingAllianceAbbr;  // empty without a king
    std::string Banner, TotemIcon;
    // Live servers may send a mark for the list, and war kingdoms; ours sends neither.
    bool Hot = false;
    int32_t Type = 0;  // 0: a standard kingdom, 1: a war kingdom
};

struct ServerListInfo : Counted {
    std::string KingdomName() const;  // Kingdom#12 without one
    Ref<Sprite> GetBannerSprite() const;

    ::ServerListModelInfo ServerListModelInfo;
    int32_t CityIconIndex = 1;  // 1 to 6
    int32_t X = 0, Y = 0;       // its cell on the map of kingdoms
};

class WorldMapServerListController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    OrderedMap<int32_t, Ref<ServerListInfo>> ServerListInfos;
    Subject<> ServersChanged;

    int32_t BoardCells() const { return mBoardCells; }  // on each side of the map

    void SendGetServerListCommand();
    void ParseModelInfo(const SFSObject& reply);
    Ptr<ServerListInfo> GetServerInfoById(int32_t serverId) const { return ServerListInfos.Get(serverId); }
    bool CheckServerIdValid(int32_t serverId) const { return ServerListInfos.Has(serverId); }
    static int32_t GetCityIconIndex(RapidVector2Int centre, RapidVector2Int cell);

    // ---- among its neighbours, by the table ----
    static RapidVector2Int GetServerPosById(int32_t serverId);
    static int32_t GetServerIdByPos(RapidVector2Int position);  // 0: none lies there

private:
    int32_t mBoardCells = 0;
};
