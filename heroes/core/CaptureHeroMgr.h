#pragma once
// The heroes of other players that sit in the player's prison.

#include "engine/core/Unbuilt.h"
#include "engine/reactive/Subject.h"
#include "net/SFSObject.h"
#include "ui/items/ItemPresenterInfo.h"

// How a hero came into captivity, and what awaits him.
class HeroCapture : public Counted {
public:
    int32_t DeathTime = 0, FreedomTime = 0, RebirthTime = 0;  // world seconds
    std::string CapturedName;                                 // of his owner
    std::string CaptureName, CaptureAlliance, CaptureMailUid;
    int32_t CapturePos = 0, CaptureSid = 0;
    int32_t RebornAdvanceCount = 0, RebornNormalCount = 0;
    bool OwnHero = true;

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
    Subject<std::string> HeroRebornObserver;
    int32_t MaxCapturedNum = 0, CityLimit = 0, HeroNumsLimit = 0;
    int32_t BeheadLimitMain = 0;  // the level of the main building that executions need

    bool ParsePushInit(const SFSObject& data) { return Unbuilt(), data.ContainsKey("herolist_capture"); }
    void UpdateHeroCapturedState(const SFSObject& hero) { Unbuilt(); }
    bool HaveCaptureHero() const { return !CaptureList.empty(); }
    std::string NewestPrisonerUuid() const { return CaptureList.empty() ? "" : CaptureList.back().UUID; }
    void SendHeroRebornCommand(const std::string& uuid, int32_t type) { Unbuilt(); }
    void SendHeroJailBeheadCmd(const std::string& uuid) { Unbuilt(); }
    void SendHeroHailRepatriateCmd(const std::string& uuid) { Unbuilt(); }
};
