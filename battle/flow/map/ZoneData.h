#pragma once
// The server's data about the campaign's map, whose parts arrive alone or together. The map's containers read them, and
// its views are notified once they exist.

#include <deque>

#include "engine/core/Disposable.h"
#include "net/data/SFSObject.h"

class ItemPresenterInfo;
enum class EnumActivityEventType : int32_t;

// LEVEL_EX: resource levels, the boss and the alliance's bases. OTHER: when new levels come.
enum EnumRTSZoneViewType : int32_t { LEVEL_NORMAL = 1, LEVEL_EX = 2, ACTIVITY = 4, REWARD = 8, OTHER = 16, ALL = 31 };

// Requests all data of the campaign's map and passes them to its layer.
class ClimbTowerGetInfoParser : public Counted {
public:
    void OnMade() override;
    void SendGetInfoCMD(int32_t viewTypes = ALL);
    void HandleData(const SFSObject& data);

    std::string GetHistoryLog() const;  // the latest readings, for developers
    void ClearHistory() { mHistory.clear(); }

private:
    std::deque<std::string> mHistory;
    Disposable mPush;
};

// An event against a boss: its times, and its place among the campaign's events.
void ParseBossEvent(EnumActivityEventType type, const SFSObject& data);

// The campaign's events and its extra places (LEVEL_EX). The short campaign's reply also contains them.
void ParseEventsOfZone(const SFSObject& data);

// An attack on one of the player's resource levels.
class RTSBattleRecordModel : public ISFSModel {
public:
    enum class EnumClimbBattle { CBE_RES = 0, CBE_JOINT = 1 };
    struct Hero {
        Ref<ItemPresenterInfo> Info;  // none if the hero is unknown
        int32_t AllTroops = 0, DeathTroops = 0;
    };

    int32_t Pos = 0;
    int32_t ResType = 0;     // the resource; for a joint attack it selects the text
    std::string AttackName;  // begins with the alliance's abbreviation
    std::string AllianceName;
    int64_t AttackTime = 0;  // milliseconds
    bool AttackWin = false;
    EnumClimbBattle BattleType = EnumClimbBattle::CBE_RES;  // live servers may send the other
    std::vector<Hero> Heroes;

    void ParseFrom(const SFSObject& data) override;
};
