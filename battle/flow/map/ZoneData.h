#pragma once
// What the server says of the campaign's map, in parts that come alone or together. The map's containers read it, and its
// views are told once they stand.

#include <deque>

#include "engine/core/Disposable.h"
#include "net/data/SFSObject.h"

class ItemPresenterInfo;

enum EnumRTSZoneViewType : int32_t { LEVEL_NORMAL = 1, LEVEL_EX = 2, ACTIVITY = 4, REWARD = 8, OTHER = 16, ALL = 31 };

// Asks what the server knows of the campaign's map, and hands it to the campaign's layer.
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

// The campaign's events and its further places (LEVEL_EX), which the short campaign's reply brings, too.
void ParseEventsOfZone(const SFSObject& data);

// Who has attacked one of the player's resource levels.
class RTSBattleRecordModel : public ISFSModel {
public:
    enum class EnumClimbBattle { CBE_RES = 0, CBE_JOINT = 1 };
    struct Hero {
        Ref<ItemPresenterInfo> Info;  // none when he isn't known
        int32_t AllTroops = 0, DeathTroops = 0;
    };

    int32_t Pos = 0;
    int32_t ResType = 0;     // the resource; of a joint attack, which text tells it
    std::string AttackName;  // begins with the alliance's abbreviation
    std::string AllianceName;
    int64_t AttackTime = 0;  // milliseconds
    bool AttackWin = false;
    EnumClimbBattle BattleType = EnumClimbBattle::CBE_RES;
    std::vector<Hero> Heroes;

    void ParseFrom(const SFSObject& data) override;
};
