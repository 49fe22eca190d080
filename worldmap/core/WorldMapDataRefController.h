#pragma once
// What the world map asks of other systems, and which of their views it opens.

#include "worldmap/core/WorldMapSystem.h"

class AllianceModel;
class CurrentPlayerModel;
class UserSession;
struct CurPlayerWorldInfo;

class WorldMapDataRefController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    static constexpr int32_t FirstLevelWithWorld = 4;  // the level of his Command Centre that opens the map

    // While their system doesn't exist, these return null, 0 or false.
    Ptr<UserSession> CurrentUserSession() const;
    Ptr<CurPlayerWorldInfo> CurrentPlayerWorldInfo() const;
    int64_t SelfLocationId() const;
    void SetSelfLocationId(int64_t locationId);
    bool WorldGetSwitch() const;  // the server sends tiles in the newer format

    // ---- the player ----
    CurrentPlayerModel& PlayerModel() const;
    std::string MyName() const;  // unique: tiles and marches name their owners by it
    std::string MyUid() const;
    int32_t GetMainCityLevel() const;
    int32_t MainCityLvl() const;  // the same number, from the property that views follow
    int32_t WatchTowerLevel() const;
    bool IsGiftMonsterChangeOpen() const;          // stamina is counted in hundredths
    bool IsSelfPassGoToWorldMapLimit() const;      // his Command Centre is high enough for the map
    bool IsSelfPassCrossServerLevelLimit() const;  // and for moves to other servers
    bool IsCrossServer() const;                    // his city stands on another server than his own
    bool IsCrossArena() const;
    bool IsCrossArenaServer(int32_t serverId) const;
    int32_t GetCrusadeLevel() const;  // the level of the monsters to which quests lead him

    // ---- his alliance ----
    bool IsSelfInAlliance() const;
    Ptr<AllianceModel> CurrentPlayerAllianceModel() const;  // none outside of one
    bool IsAllianceLeader() const;
    bool CanInviteTeleport() const;
    bool IsFriend(const std::string& allianceId) const;
    void SyncFriendData(const SFSObject& data);  // the alliances that are friends with his

    // ---- his shield ----
    double SelfProtectEndTime() const;  // world seconds
    bool IsSelfInProtected() const;
    void CancelProtectedShieldBuff();
};

class WorldMapRefOperator : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    void GoActiveVip();  // nothing calls it
    void ShowScienceListView(int32_t scienceID);
    void ShowPlayerProfileView(const std::string& playerUid, const std::string& titleStr);
    void ShowPlayerProfileViewByLocationId(int64_t locationId, const std::string& titleStr);
    void ShowBuffView();
};
