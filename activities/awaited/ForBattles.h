#pragma once
// What real-time battles ask of the events for which they are fought.

#include "engine/core/Unbuilt.h"
#include "net/data/SFSObject.h"
#include "ui/items/ItemPresenterInfo.h"

class RTSSaveBloodInterface;

namespace NewYearRTSActivityInfo {  // empty without that event
inline std::string AttackUuid() { return Unbuilt(); }
inline int32_t AttackFlyBoxNum() { return Unbuilt(); }
inline void SetAttackFlyBoxNum(int32_t count) { Unbuilt(); }  // dropped in this attack
inline constexpr int32_t RTS_ID_1 = 71001, RTS_ID_2 = 71002;  // its levels
struct Cell : Counted {
    int32_t At = 0;  // attacks left
    bool Open = false;
    int32_t MaxItemNum = 0, Prob = 0, ItemId = 0;  // so many of it fall at the most, each with that chance in percent
    std::string Building_id;                       // from these buildings: 1201;1202
    ItemPresenterInfoList Pra;                     // rewards
};
inline Ptr<Cell> CurrentCell() { return Unbuilt(); }  // of AttackId
}  // namespace NewYearRTSActivityInfo

namespace MazeMapRTSController {  // of the maze that is open
inline Ptr<RTSSaveBloodInterface> OfActivity() { return Unbuilt(); }
inline void ResetTroopData() { Unbuilt(); }
inline void SendBattleOverInfo(int32_t pos) { Unbuilt(); }
inline SFSObject CreateAttackerConfigData(bool initMorale, bool isWin) { return Unbuilt(); }
}  // namespace MazeMapRTSController
