#include "worldmap/core/WorldMapSpec.h"

#include "app/KelSystemManager.h"
#include "login/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"

std::span<const RapidVector2Int> WorldMapSpec::GetTileOffsetBySize(int32_t size) {
    static constexpr RapidVector2Int one[] = {{0, 0}};
    static constexpr RapidVector2Int two[] = {{0, 0}, {-1, 0}, {0, -1}, {-1, -1}};
    static constexpr RapidVector2Int three[] = {{-1, -1}, {-1, 0}, {-1, 1}, {0, -1}, {0, 0},
                                                {0, 1},   {1, -1}, {1, 0},  {1, 1}};
    if (size == 2) return two;
    if (size == 3) return three;
    return one;
}

int64_t WorldMapSpec::LogicPositionToLocationId(RapidVector2Int logicPosition) {
    Ptr<SessionSystem> session = Systems().Session();
    const int64_t room = session.WasSet() && session->User().IsInRoom() ? session->User().RoomId : 1;
    return int64_t{logicPosition.x} | int64_t{logicPosition.y} << 12 | room << 24;
}

std::string WorldMapSpec::GetFormattedPlayerNameFlat(const std::string& allianceAbbr, const std::string& playerName,
                                                     int32_t serverId) {
    const bool isForeign = serverId > 0 && serverId != Systems().Player()->PlayerInfo.ServerId;
    return (isForeign ? "#" + std::to_string(serverId) : "") + GetFormattedPlayerNameFlat(allianceAbbr, playerName);
}
