#pragma once
// The levels on the campaign's map.

#include "battle/campaign/map/RTSZoneNodeEntity.h"

struct RTSResGameLevelData;

bool ShowsOnlyFirstLevel();  // in the tutorial, where a click on it begins the beginner's battle

// One of the campaign's 54 levels. It is fought once until its room is completed; then the server puts new levels in
// its place.
class GameLevelEntity : public RTSZoneNodeEntity {
public:
    explicit GameLevelEntity(int32_t index) : RTSZoneNodeEntity(Format("GameLevelEntity_{0}", index - 1)) {}

    bool AreaUnlock = false;
    bool IsNext = false;                     // to be fought: he has won the one before
    bool IsBorn() const { return mIsBorn; }  // its area has been opened while he looked
    void PlayBorn() { PlayAnim("born"); }
    void OnClick() override;

protected:
    void Refresh() override;

private:
    enum class GameLevelState { None, Lock, UnPass, Pass };
    // Each reads the level that is there now, and returns its model; empty for none.
    std::string TakeLevel();
    std::string TakeMainlineLevel();
    std::string TakeNewLevel();

    GameLevelState mState = GameLevelState::None;
    int32_t mId = 0, mPos = 0, mLevel = 0;  // of the level, as the server knows it
    bool mIsFirstLaunch = true, mWasUnlocked = false, mIsBorn = false;
};

// The first try, with the hero of the first recharge, who is lent. So it stands there only during that event.
class LvBuGameLevelEntity : public RTSZoneNodeEntity {
public:
    LvBuGameLevelEntity() : RTSZoneNodeEntity("LvBuGameLevelEntity") {}
    void OnClick() override;

protected:
    void Refresh() override;
};

class BossGameLevelEntity : public RTSZoneNodeEntity {
public:
    BossGameLevelEntity() : RTSZoneNodeEntity("BossGameLevelEntity") {}
    bool AreaUnlock = false;
    void OnClick() override;

protected:
    void Refresh() override;
};

class ResGameLevelEntity : public RTSZoneNodeEntity {
public:
    explicit ResGameLevelEntity(int32_t index) : RTSZoneNodeEntity(Format("ResGameLevelEntity_{0}", index - 1)) {}
    void OpenReportBubble(const class RTSBattleRecordModel& record);
    void OnClick() override;

protected:
    void Refresh() override;

private:
    void ShowPlate(const RTSResGameLevelData& data);
    void Collect();
    void ShowTip();
    Ptr<RTSResGameLevelData> Data() const;
};
