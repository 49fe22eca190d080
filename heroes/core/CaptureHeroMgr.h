#pragma once
// The heroes of other players that sit in the player's prison, and the revival of his own.

#include "engine/reactive/Subject.h"
#include "heroes/core/HeroCardInfo.h"

// How a hero came into captivity, and what comes next.
class HeroCapture : public Counted {
public:
    int32_t ProtectCount = 0;                                            // no page shows it yet
    int32_t DeathTime = 0;                                               // world seconds: then the hero may be executed
    int32_t FreedomTime = 0, RebirthTime = 0, BackTime = 0;              // likewise; 0: never
    std::string CapturedID, CapturedName, CapturedAlliance, CapturedAn;  // the owner; An: the alliance's tag
    std::string CaptureID, CaptureName, CaptureAlliance, CaptureMailUid;  // the captor
    int32_t CapturePos = 0, CaptureSid = 0;                               // where the hero is held
    int32_t RebornAdvanceCount = 0, RebornNormalCount = 0;                // the items that each way of revival takes
    bool NotCaptured = true, OwnHero = true;  // nothing changes them, and only OwnHero is read

    void ParseInit(const SFSObject& hero);
};

class CaptureHeroMgr {
public:
    HeroCards CaptureList;  // each has its CaptureData
    Subject<> CaptureInfoChangedObserver;
    Subject<std::string> HeroRebornObserver;  // the hero's uuid
    int32_t MaxCapturedNum = 0;
    int32_t CityLimit = 0;        // the level of the main building that capturing needs; on our server the loser's, too
    int32_t HeroNumsLimit = 0;    // how many heroes the other must have
    int32_t BeheadLimitMain = 0;  // the level of the main building that executions need

    bool ParsePushInit(const SFSObject& data);
    void UpdateHeroCapturedState(const SFSObject& data);
    void CorrectCaptureHeroStatus();  // from the current time
    void DelCaptureHero(const std::string& uuid);
    void NotifyHeroReborn(const std::string& uuid);  // one of his own is back

    Ptr<HeroCardInfo> Prisoner(const std::string& uuid) const;
    bool HaveCaptureHero() const { return !CaptureList.empty(); }
    std::string NewestPrisonerUuid() const { return CaptureList.empty() ? "" : CaptureList.back()->UUID; }
    bool CanBeHead() const;                 // his main building's level allows executions
    static bool CheckExecutionCondition();  // he is in his own kingdom; freeing needs that, too

    void SendHeroJailBeheadCmd(const std::string& uuid);
    void SendHeroHailRepatriateCmd(const std::string& uuid);  // sets the hero free
    enum class Rebirth { Normal = 1, Advanced };              // the second keeps the hero as he was
    void SendHeroRebornCommand(const std::string& uuid, Rebirth type);

private:
    void OnVerdict(const SFSObject& reply);
    void OnReborn(const SFSObject& reply);
};
