#pragma once
// The game's way to its server: commands, pushes, and what waits until the player is in the game.
//
//   Systems().Net()->SFS().AddPushCommandHandler(...)

#include "app/KelSystemManager.h"
#include "net/line/PendingActionMgr.h"
#include "net/line/SFSClientAgent.h"

class NetSystem : public KelBaseSystem {
public:
    explicit NetSystem(KelSystemManager& manager);

    SFSClientAgent& SFS() { return *mAgent; }
    PendingActionMgr& GetPendingActionMgr() { return *mPendingActions; }
    static Ptr<GameServerInfo> GameServer();  // of this login

    void SFS_Join(const Ref<LoginCommand>& command);
    void Logout() { mAgent->Logout(); }
    void OnResume() { mAgent->OnResume(); }
    void HandleMeragePushCommand(const SFSObject& param);  // takes "push.merge.cmd" apart
    void SendClientDebugCommand(const OrderedMap<std::string, std::string>& dictParams);
    void SendClientDebugCommand(const std::string& key, const std::string& value) {
        SendClientDebugCommand({{key, value}});
    }
    void SendClientLogToGmCommand(const std::string& key, const std::string& value);

    void OnLoaded() override { Initialize(nullptr); }  // it works before there is any data
    void OnAllSystemsInitialized() override;
    void OnUnloaded() override;
    void OnUpdate(float delta) override;

private:
    Ref<SFSClientAgent> mAgent = Make<SFSClientAgent>();
    Ref<PendingActionMgr> mPendingActions;
};
