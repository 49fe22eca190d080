#pragma once
// The player's moves between the worlds of different servers. Each ends with a new login there.

#include "engine/core/Callback.h"
#include "net/data/SFSObject.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/kingdom/CrossServerSpec.h"

enum class EnumActivityEventType : int32_t;

struct CrossServerInfo {
    EnumCrossServerType CrossServerType{};  // none: he can't go there, and was told why
    bool IsBack = false;                    // to where he came from
};

class WorldMapCrossServerController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    int64_t CrossServerVanishTime = 0;  // until when a new player may choose another kingdom: world seconds

    // A stored flag, set when he starts a move and cleared once the new server knows that he has arrived.
    static constexpr const char* CrossKingdom = "CrossKingdom";
    void SendCrossCompleteCommand();
    static bool& IsJustNowCrossedServer();  // kept for a greeting: no crossing sets it so far
    bool IsCrossServerActivityOpen(EnumActivityEventType type) const;
    bool IsInCrossServerState() const;
    int32_t CrossServerEndDurationInSec() const;  // until he is taken back

    CrossServerInfo AutoDetectCrossServerType(int32_t targetServerId, RapidVector2Int logicPosition) const;
    // On the shown battle field.
    CrossServerInfo AutoDetectCrossServerTypeForServerLookAt(RapidVector2Int logicPosition) const;
    void MoveCityToOtherBattleField(int32_t serverId, RapidVector2Int logicPosition);  // asks first
    // In the given way. For an event's own battlefield only the type counts; the callback runs if its server refuses
    // him.
    void MoveCityToOtherBattleField(int32_t serverId, RapidVector2Int logicPosition, EnumCrossServerType type,
                                    int32_t itemId = 0, int32_t itemCount = 1, Callback<> onRefused = nullptr);
    void LeaveCsa();             // the arena
    void SendCsaLeaveCommand();  // without asking him

    void ParsePushInit(const SFSObject& data);
    void ReceivePushUserCrossNotice(const SFSObject& push);
    // Logs in to the server named in `data`, and then calls back. The caller will no longer exist then.
    void OnResponseCrossServer(const SFSObject& data, Callback<> callback = nullptr,
                               EnumCrossServerType type = EnumCrossServerType::None);

private:
    struct Move {
        EnumCrossServerType Type;
        int32_t ServerId;
        RapidVector2Int Place;
        int32_t ItemId;       // what it takes
        bool IsFree = false;  // it takes nothing

        Move To(RapidVector2Int place) const { return {Type, ServerId, place, ItemId, IsFree}; }
    };

    void EnterBattleField(EnumCrossServerType type, const Callback<>& onRefused);

    // ---- for a while ----
    void ChoosePlace(Move move);
    void AskToCross(const Move& move);
    void SendMove(const Move& move);

    // ---- for good ----
    void ChooseNewHome(const Move& move, int32_t itemCount);
    void AskToMigrate(const Move& move);
    void SendMigration(const Move& move);
    void OnMigrationRefused(const SFSObject& reply, RapidVector2Int place);
};
