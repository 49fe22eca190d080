#include "net/NetSystem.h"

#include "engine/core/Sort.h"
#include "login/LoginCommand.h"
#include "login/LoginSystem.h"
#include "net/line/ConnectionCommands.h"

NetSystem::NetSystem(KelSystemManager& manager)
    : KelBaseSystem(manager), mPendingActions(AddController<PendingActionMgr>(this)) {}

Ptr<GameServerInfo> NetSystem::GameServer() {
    const Ptr<LoginSystem> login = HasSystems() ? Systems().Login() : nullptr;
    return login ? login->Session.ServerInfo : nullptr;
}

void NetSystem::SFS_Join(const Ref<LoginCommand>& command) { mAgent->join(*GameServer(), command); }

void NetSystem::OnUpdate(float) { mAgent->Update(); }

void NetSystem::OnAllSystemsInitialized() { mPendingActions->PostSendCommands(); }

void NetSystem::OnUnloaded() {
    Manager().UnRegisterAllPushHandler();
    mAgent->disconnect("NetSystem.OnUnloaded");
}

void NetSystem::SendClientDebugCommand(const OrderedMap<std::string, std::string>& dictParams) {
    const auto command = Make<ClientReportCommand>("client.debug");
    for (const auto& [key, value] : dictParams) command->Report.PutUtfString(key, value);
    command->Send();
}

void NetSystem::SendClientLogToGmCommand(const std::string& key, const std::string& value) {
    const auto command = Make<ClientReportCommand>("client.log", EnumTimeoutBehavior::None);
    command->Report.PutUtfString("key", key);
    command->Report.PutUtfString("value", value);
    command->Send();
}

void NetSystem::HandleMeragePushCommand(const SFSObject& param) {
    struct MergePushCommandInfo {
        std::string Cmd;
        SFSObject Response;
        int64_t TimeStamp;
    };
    std::vector<MergePushCommandInfo> pushes;
    for (const SFSObject& entry : param.GetSFSArray("a").Objects()) {
        if (SFSObject response = entry.GetSFSObject("i"))
            pushes.push_back({entry.EnsureGetUtfString("c"), response, entry.EnsureGetLong("t")});
    }
    SortByKey(pushes, [](const MergePushCommandInfo& each) { return each.TimeStamp; });
    for (const MergePushCommandInfo& each : pushes) mAgent->HandleMeragePushCommand(each.Cmd, each.Response);
}
