#pragma once
// The heroes of other players that sit in the player's prison.

#include "engine/core/Unbuilt.h"
#include "engine/reactive/Subject.h"
#include "net/SFSObject.h"
#include "ui/items/ItemPresenterInfo.h"

// How a hero came into captivity, and what awaits him.
class HeroCapture : public Counted {
public:
    void ParseInit(const SFSObject& hero) { Unbuilt(); }  // a new one is the player's own, and not captured
};

struct PrisonItemData {
    Ref<ItemPresenterInfo> Info;  // the hero's card
    std::string UUID;
    std::string CapturedName, CapturedAlliance;  // of his owner
    int32_t DeathTime = 0;                       // world seconds: after that he may be executed
    int32_t FreedomTime = 0;                     // 0: he can't be set free
};

class CaptureHeroMgr {
public:
    std::vector<PrisonItemData> CaptureList;
    Subject<> CaptureInfoChangedObserver;
    int32_t MaxCapturedNum = 0, CityLimit = 0, HeroNumsLimit = 0;
    int32_t BeheadLimitMain = 0;  // the level of the main building that executions need

    bool ParsePushInit(const SFSObject& data) { return Unbuilt(), data.ContainsKey("herolist_capture"); }
    void UpdateHeroCapturedState(const SFSObject& hero) { Unbuilt(); }
    bool HaveCaptureHero() const { return !CaptureList.empty(); }
    std::string NewestPrisonerUuid() const { return CaptureList.empty() ? "" : CaptureList.back().UUID; }
    void SendHeroJailBeheadCmd(const std::string& uuid) { Unbuilt(); }
    void SendHeroHailRepatriateCmd(const std::string& uuid) { Unbuilt(); }
};
