#pragma once
// The levels that he can fight now, and the server's new ones.

#include "battle/campaign/RTSGameLevelData.h"
#include "battle/campaign/ZoneContainer.h"
#include "battle/flow/BattleGameTypes.h"

// Mainline: the campaign's own levels. Dynamic: those that the server adds from time to time.
enum class EnumRtsGameLevelType { None = 0, Mainline = 1, Dynamic = 2 };

class GameLevelDataContainer : public ZoneContainer {
public:
    RefList<RTSMainlineGameLevelData> MainlineGameLevelDataList;
    RefList<RTSDynamicGameLevelData> DynamicGameLevelDataList;
    std::vector<int32_t> PassGameLevels;  // by their places on the map

    // The levels replace all earlier ones of their type.
    void Parse(EnumRtsGameLevelType type, const SFSArray& levels);
    // Of two with the same id, the one that the server has sent last.
    EnumRtsGameLevelType TryGetGameLevelDataById(int32_t id, Ref<IRTSGameLevelData>& data) const;
    Ptr<RTSMainlineGameLevelData> GetMainlineGameLevelDataById(int32_t id) const;
    Ptr<RTSDynamicGameLevelData> GetDynamicGameLevelDataByIndex(int32_t index) const;
    ItemPresenterInfoList RewardsOf(int32_t id) const;
    bool IsPassByGameLevelId(int32_t index) const;  // by its place on the map, not by its Id
    bool IsShowBubble() const;
    void ClearOnLeave() override;

private:
    EnumRtsGameLevelType mLatest = EnumRtsGameLevelType::None;
};

// When the server puts new levels on the map.
struct RTSUserSession {
    int32_t PreTime = 0, GapTime = 0;  // when the last ones came, in seconds of the world, and how long the next take
    void ParsePushInit(const SFSObject& data);
    void TryParsePreTime(const SFSObject& data);
};

class RTSRefreshContainer : public ZoneContainer {
public:
    RTSUserSession RTSUser;
    float RefreshP = 0;  // the refresh's progress, a fraction
    int32_t MaxLevels = 0, CurLevels = 0;
    bool IsUseRefreshGoods = false;  // he chose the item for new levels in his bag: the map uses it once it opens
    void Parse(const SFSObject& zone);
    void SendRefreshGameLevels();
};

class RTSBossGameLevelsContainer : public ZoneContainer {
public:
    static constexpr int32_t BOSS_GAME_LEVEL_ID_MIN = 10001, BOSS_GAME_LEVEL_ID_MAX = 10050;
    static constexpr int32_t BOSS_ROOM_ID = 12;  // the boss's area: ClimbRoomDefines::RTS_BOSS_AREA
    Ref<RTSDynamicGameLevelData> Data;           // none: beaten
    void Parse(const SFSObject& boss);
    bool IsShowBubble() const;
    static bool IsBossGameLevel(int32_t gameLevelId) {
        return gameLevelId >= BOSS_GAME_LEVEL_ID_MIN && gameLevelId <= BOSS_GAME_LEVEL_ID_MAX;
    }
    void ClearOnLeave() override;
};
