#pragma once
// The player's moves between the worlds of different servers.

#include "activities/framework/ActivityTypes.h"
#include "engine/core/Unbuilt.h"
#include "worldmap/core/WorldMapSystem.h"

enum class EnumCrossServerType {
    None = 0,
    CrossKingdom,
    ArcadeGame,
    NewPlayer,
    FourKing,
    AllianceBattle,
    BigSmash,
    SinglePVP,
    BattleLeague,
    FreeMigration,
    ToySoldierHq,
    MergeEvent,
    NationWar
};

struct CrossServerInfo {
    EnumCrossServerType CrossServerType{};
    bool IsBack = false;
};

class WorldMapCrossServerController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    // Whoever moves sets this flag of the player; it stays until the new server knows that he has arrived.
    static constexpr const char* CrossKingdom = "CrossKingdom";
    void SendCrossCompleteCommand();
    static bool& IsJustNowCrossedServer();
    bool IsCrossServerActivityOpen(EnumActivityEventType type) const;

    bool IsInCrossServerState() const { return Unbuilt(); }
    int32_t CrossServerEndDurationInSec() const { return Unbuilt(); }  // until his fight ends
    CrossServerInfo AutoDetectCrossServerTypeForServerLookAt(RapidVector2Int logicPosition) const { return Unbuilt(); }
    void MoveCityToOtherBattleField(int32_t serverId, RapidVector2Int logicPosition) { Unbuilt(); }
    void ParsePushInit(const SFSObject& data) { Unbuilt(); }
    void ReceivePushUserCrossNotice(const SFSObject& push) { Unbuilt(); }
    // Logs in to the server that the data name, and then calls back.
    void OnResponseCrossServer(const SFSObject& data, Callback<> callback, EnumCrossServerType type) { Unbuilt(); }
};
