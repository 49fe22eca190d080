#pragma once
// The alliance's log: its announcement, then what has happened, the newest first.

#include <set>

#include "app/KelBaseSystem.h"
#include "engine/reactive/ReactiveCollection.h"
#include "net/data/SFSObject.h"

class AllianceSystem;

enum class EnumAllianceEvent : int32_t {
    Occupy = 0,
    Plunder,
    Science,
    Join,
    Quit,
    Notice,
    Instead,
    MonsterSiegeDefWin,
    MonsterSiegeDefFail,
    PlaceBuilding,
    RecycleBuilding,
    TerritoryUpgrade,
    TerritoryResourceSelfCrash,
    TurkeyComingCrash,
    BattleTeam
};

class AllianceEventInfo : public ISFSModel {
public:
    EnumAllianceEvent EventType = EnumAllianceEvent::Notice;
    int64_t EventTimeMilisecond = 0;  // also identifies the entry
    std::vector<std::string> Params;
    std::string DisplayContent;
    Callback<> OnClickCallback;  // may be none

    static bool IsKnownType(int32_t type);
    void ParseFrom(const SFSObject& data) override;
    void MakeDisplayContent();
    std::string GetParam(size_t index) const { return index < Params.size() ? Params[index] : "0"; }
    const char* Icon() const;
};

class AllianceEventDataProvider : public KelSystemController<AllianceSystem> {
public:
    using KelSystemController::KelSystemController;

    const Ref<AllianceEventInfo> DefaultEventInfo = Make<AllianceEventInfo>();  // the announcement
    ReactiveCollection<Ref<AllianceEventInfo>> EventList;                       // notifies only of its count

    void MakeAnnounceInfoAfterInit();
    void RequestAllianceEvents(int64_t lastEventTimestamp);  // those before it; 0: the newest
    void HandleNewAllianceEvent(const SFSObject& event) { Take({event}); }
    void Clear();  // the player has left his alliance

private:
    void Take(const std::vector<SFSObject>& events);

    std::set<int64_t> mKnownEvents;  // by their times
    bool mHasStarted = false;
};
