/*
 * Fills in the heartbeat and the debug report that the connection sends about itself. The
 * heartbeat's reply sets the player's world time, while a report stores its facts on construction
 * and OnConstructBody only writes them out.
 */
#include "net/line/ConnectionCommands.h"

#include "app/AppBase.h"
#include "app/platform/PlatformHelper.h"
#include "foundation/utils/time/TimeHelper.h"
#include "login/session/SessionSystem.h"

IdleTickCommand::IdleTickCommand() : SFSCommand("client.heartbeat", EnumTimeoutBehavior::Ingore) {
    LeadsOn = true;  // the time in a late answer is old
    OnResponse = [](const SFSObject& reply) {
        // Without a time in the reply, or once the session is gone, the world time stays as it
        // was.
        if (!reply.ContainsKey("server_time") || !Systems().Session()) return;
        User().SetWorldTimestamp(reply.EnsureGetLong("server_time"));
    };
}

// The state is captured here and not in OnConstructBody, so a report that had to wait still
// describes the moment it was made.
SFSDebugConnectCommand::SFSDebugConnectCommand(std::string key, std::string value, int64_t time,
                                               int32_t pendingCommands)
    : SFSCommand("client.debug", EnumTimeoutBehavior::Ingore),
      mKey(std::move(key)),
      mValue(std::move(value)),
      mIdle(time),
      mCreatedAt(TimeHelper::GetWorldTimestampInMilliSec()),
      mPendingCommands(pendingCommands),
      mNetworkName(PlatformHelper::GetNetWorkName()),
      mMemoryInfo(PlatformHelper::GetMemoryInfo()),
      mFPS(AppBase::FPS()) {}

// The key "disconnect" also makes OnConstructBody add the time of creation.
SFSDebugConnectCommand::SFSDebugConnectCommand(std::string reason, int64_t idleMs)
    : SFSDebugConnectCommand("disconnect", std::move(reason), idleMs, 0) {}

void SFSDebugConnectCommand::OnConstructBody(SFSObject& body) {
    body.PutUtfString(mKey, mValue);
    if (mIdle > 0) body.PutLong("idle", mIdle);
    body.PutInt("r", mPendingCommands);
    body.PutUtfString("net", mNetworkName);
    body.PutUtfString("m", mMemoryInfo);
    body.PutInt("fps", mFPS);
    if (mKey == "disconnect") body.PutLong("t", mCreatedAt);  // the other reports have a point in time as "idle"
}
