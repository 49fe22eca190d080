#include "worldmap/core/WorldMapSpec.h"

#include "app/KelSystemManager.h"
#include "login/SessionSystem.h"

int64_t WorldMapSpec::LogicPositionToLocationId(RapidVector2Int logicPosition) {
    Ptr<SessionSystem> session = Systems().Session();
    const int64_t room = session.WasSet() && session->User().IsInRoom() ? session->User().RoomId : 1;
    return int64_t{logicPosition.x} | int64_t{logicPosition.y} << 12 | room << 24;
}
