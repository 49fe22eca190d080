#pragma once
// Hands what the server tells after a login to every system. Each category calls its receivers, each under a guard,
// with the whole object; they read their own keys.

#include <map>

#include "app/KelBaseSystem.h"
#include "net/data/SFSObject.h"

class LoginSystem;

// In the order in which they are told. Categories that nobody listens to have no name here.
enum class EnumPushInitDataCategory {
    InitSession = 2,
    InitHero = 3,
    InitGaid = 5,  // how many strong rallies and early starts he has left
    InitBuff = 6,
    InitPlayerInfo = 8,
    InitAlliance = 9,
    InitWorld = 10,
    InitPushSetting = 13,  // for the rankings: his preferences come with InitPlayerInfo
    InitMails = 16,
    InitResource = 18,
    InitActivity = 21,
    InitExtActivity = 22,
    InitQueue = 23,
    InitArmy = 24,
    InitBuilding = 25,
    InitVip = 26,
    InitExchange = 29,  // the shop's packs
    InitItems = 31,
    InitScience = 32,
    InitChat = 34,
    InitExtChat = 35,
    InitTask = 37,
    InitMixInfo = 39,  // the rewards of his alliance
    InitFBShare = 40,
    InitTestSwitches = 41,
    InitNewPlayerReward = 42,
    InitAirplane = 50,
    InitCrazyRobot = 57,
    InitRTSPlug = 58,
    InitSomeOtherInfo2 = 59,  // switches, formations, hunts on the map
    InitCrossArena = 62
};

class PushInitDataHandler : public KelSystemController<LoginSystem> {
public:
    using KelSystemController::KelSystemController;

    void Initialize();
    void RegisterPushInitHandler(EnumPushInitDataCategory category, Callback<SFSObject> handler);
    void StartMonitorPushInit();    // forgets what an earlier login has told
    void DelayHanldePushInitExt();  // handles what came during the login's scene

protected:
    void OnUnloaded() override;

private:
    template <class System>  // what a system reads besides its Initialize
    void RegisterPart(EnumPushInitDataCategory category, Ptr<System> (KelSystemManager::*getter)() const,
                      void (System::*parse)(const SFSObject&));
    template <class System>
    void RegisterSystem(EnumPushInitDataCategory category, Ptr<System> (KelSystemManager::*getter)() const);
    void RegisterPushInitHandlers();
    void Tell(EnumPushInitDataCategory category, const SFSObject& data);

    void OnFirstData(const SFSObject& data);
    void OnFurtherData(const SFSObject& data);
    void OnInitError(const SFSObject& data);
    void TellFurtherData(const SFSObject& data);

    std::map<EnumPushInitDataCategory, std::vector<Callback<SFSObject>>> mHandlers;
    std::vector<SFSObject> mPendingData;
    Disposable mFinishing;
};
