/*
 * Asks for the list of kingdoms, lays them out on a square board for display and tells its
 * listeners. ParseModelInfo sizes the board by the number of kingdoms, then walks a spiral from
 * the middle and gives each one a cell and an icon. The lookups between server and position at the
 * end don't use that board but a configured table.
 */
#include "worldmap/kingdom/WorldMapServerListController.h"

#include <cmath>

#include "app/specs/SmallSpecs.h"
#include "config/general/KingdomTables.h"
#include "engine/core/Log.h"
#include "engine/draw/Sprite.h"
#include "net/Command.h"

void ServerListModelInfo::ParseFrom(const SFSObject& data) {
    data.Take("kingdomName", KingdomName).Take("kingName", KingName).Take("kingAllianceAbbr", KingAllianceAbbr);
    data.Take("name", Name).Take("banner", Banner).Take("id", Id).Take("hot", Hot).Take("type", Type);
    data.Take("icon", TotemIcon);
}

std::string ServerListInfo::KingdomName() const {
    const std::string& ownName = ServerListModelInfo.KingdomName;
    // A kingdom without a name is shown by its id, for example Kingdom#7.
    return ownName.empty() ? Format("Kingdom#{0}", ServerListModelInfo.Id) : ownName;
}

Ref<Sprite> ServerListInfo::GetBannerSprite() const { return FlagSpec::GetBannerSprite(ServerListModelInfo.Banner); }

void WorldMapServerListController::SendGetServerListCommand() {
    Command("cross.server.ls").Send({this, &WorldMapServerListController::ParseModelInfo});
}

// The kingdoms lie along a square spiral: down, left, up, right.
void WorldMapServerListController::ParseModelInfo(const SFSObject& reply) {
    constexpr int32_t sCityNumberPerUnit = 9;              // cells of a block, which is three by three
    constexpr int32_t sNumberPerUnit = 4, sAddNumber = 2;  // quarters of a block; the margin in half blocks
    constexpr RapidVector2Int steps[] = {{0, -1}, {-1, 0}, {0, 1}, {1, 0}};
    std::vector<ServerListModelInfo> kingdoms;
    reply.Take("list", kingdoms);
    // With 20 kingdoms there are 3 blocks, the root of 12 rounds up to 4 half blocks, and (4 + 4 +
    // 1) / 2 gives 4 whole blocks: a board of 12 cells a side with its middle at 6.
    const double blocks = std::ceil(static_cast<double>(kingdoms.size()) / sCityNumberPerUnit);
    const int32_t halfBlocks = static_cast<int32_t>(std::ceil(std::sqrt(sNumberPerUnit * blocks)));  // on each side
    mBoardCells = (halfBlocks + 2 * sAddNumber + 1) / 2 * 3;                                         // in whole blocks
    const int32_t middle = mBoardCells / 2;

    ServerListInfos.Clear();
    RapidVector2Int cell{middle - 1, middle};
    int32_t turns = 0, stepsOfRun = 0;
    for (ServerListModelInfo& kingdom : kingdoms) {
        const auto placed = Make<ServerListInfo>();
        placed->CityIconIndex = GetCityIconIndex({middle, middle}, cell);
        placed->X = cell.x;
        placed->Y = cell.y;
        placed->ServerListModelInfo = std::move(kingdom);
        // The id is read from `placed`, since `kingdom` has just been moved from.
        ServerListInfos.Set(placed->ServerListModelInfo.Id, placed);

        cell = {cell.x + steps[turns % 4].x, cell.y + steps[turns % 4].y};
        // A run has turns / 2 + 1 steps, so the lengths go 1, 1, 2, 2, 3, 3. From (5, 6) the walk
        // goes to (5, 5), (4, 5), (4, 6), (4, 7).
        if (++stepsOfRun <= turns / 2) continue;
        stepsOfRun = 0;
        ++turns;
    }
    // Sent after the loop, so listeners find the list complete.
    ServersChanged.OnNext();
}

// Neighbours look different.
int32_t WorldMapServerListController::GetCityIconIndex(RapidVector2Int centre, RapidVector2Int cell) {
    // A step in x changes the sum by 1 and one in y by 2, so the eight cells around differ from
    // this one. The second + 6 lifts negative remainders, which keeps the result within 1 to 6.
    // For centre (6, 6), cell (5, 6) gives 5 and cell (5, 5) gives 1.
    return ((centre.x + 3 - cell.x + 2 * (centre.y - cell.y)) % 6 + 6) % 6 + 1;
}

RapidVector2Int WorldMapServerListController::GetServerPosById(int32_t serverId) {
    if (const auto row = ServerposConfig::GetDataById(serverId)) return {row->X, row->Y};
    Log::Error("No place of server {0} is known", serverId);
    return {0, 0};
}

// If two servers have one place, the later one counts.
int32_t WorldMapServerListController::GetServerIdByPos(RapidVector2Int position) {
    // Stays 0 if no row has this position.
    int32_t id = 0;
    for (const ServerposConfigLine& row : ServerposConfig::DataList())
        if (row.X == position.x && row.Y == position.y) id = row.Id;
    return id;
}
