#include "login/session/SessionSystem.h"

#include "app/localization/Lang.h"
#include "app/specs/GameSpecMgr.h"
#include "engine/time/Timer.h"
#include "login/LoginSystem.h"
#include "net/NetSystem.h"
#include "net/data/SFSDataHelper.h"
#include "ui/core/UIManager.h"
#include "ui/richtext/AsTyped.h"

// ---- what the server says while the player is in the game ----

// Handles two pushes: the account was signed in elsewhere, and notices for everybody.
class SessionDataHandler : public KelSystemController<SessionSystem> {
public:
    using KelSystemController::KelSystemController;

    void AddPushCommandHandler() {
        SFSClientAgent& sfs = Systems().Net()->SFS();
        sfs.AddPushCommandHandler("push.user.off", {this, &SessionDataHandler::OnKicked}).AddTo(Disposables());
        for (const char* notice : {"push.common.notice", "push.carousel.notice"})
            sfs.AddPushCommandHandler(notice, {this, &SessionDataHandler::OnNotice}).AddTo(Disposables());
    }

private:
    void OnKicked() {
        mParentSystem.LoginSessioner().IsBeKickedByPushUserOff = true;
        constexpr double secondsForLogout = 2;  // its message still needs the line
        Systems().Net()->Logout();
        mDisconnects = Timer::After(secondsForLogout, [] { Systems().Net()->SFS().disconnect("kick"); });
        Systems().Login()->ShowKicked();
    }

    void OnNotice(const SFSObject& data) {
        const std::string notice = SFSDataTypeHelper::CombineStringWithParams(data, "msgId", "para", &AsTyped);
        if (!notice.empty()) UIManager::CreateAnnounceToast(notice);
    }

    Disposable mDisconnects;
};

// Counts down to a stop of the server.
class PushServerStopHandler : public KelSystemController<SessionSystem> {
public:
    using KelSystemController::KelSystemController;

    void InitServerStopTime(const SFSObject& data) {
        if (SFSValue time = data.GetData("serverStoptime")) ShowServerStopNotice(time.ToLong() / 1000);
    }
    void EndCountdown() { mCountdown.Dispose(); }

protected:
    void OnLoaded() override {  // before the first data: the server may stop while they are awaited
        SFSClientAgent& sfs = Systems().Net()->SFS();
        sfs.AddPushCommandHandler("push.server.tostop", {this, &PushServerStopHandler::OnReceiveServerWillStop})
            .AddTo(Disposables());
        sfs.AddPushCommandHandler("push.server.stop", {this, &PushServerStopHandler::OnReceiveServerStop})
            .AddTo(Disposables());
    }

private:
    static int64_t SecondsUntil(int64_t time) { return time - TimeHelper::GetWorldTimestampInSec(); }
    static void Announce(int64_t seconds, bool inSeconds) {
        // "The server will be stopped in {0} {0:second|seconds}."
        // "The server will be stopped in {0} {0:minute|minutes}."
        UIManager::CreateAnnounceToast(inSeconds ? Lang::GetString("105325", seconds)
                                                 : Lang::GetString("105324", seconds / 60));
    }

    void OnReceiveServerWillStop(const SFSObject& data) {
        int64_t time = data.EnsureGetLong("time") / 1000, left = SecondsUntil(time);
        if (left <= 0) return;
        Announce(left, left < 60);
        ShowServerStopNotice(time);
    }

    void ShowServerStopNotice(int64_t time) {
        constexpr double secondsBetweenNotices = 10;
        mCountdown.Dispose();
        if (SecondsUntil(time) <= 0) return;
        const auto announceAgain = [this, time] {
            const int64_t left = SecondsUntil(time);
            if (left <= 0) return mCountdown.Dispose();
            Announce(left, left <= 60);
        };
        mCountdown = Timer::Every(secondsBetweenNotices, {this, announceAgain});
    }

    void OnReceiveServerStop() { Systems().Login()->ShowServerMaintenance(); }

    Disposable mCountdown;
};

// ---- the system ----

SessionSystem::SessionSystem(KelSystemManager& manager) : KelBaseSystem(manager) {
    TimeHelper::SetWorldClock(mUser);
    mDataHandler = AddController<SessionDataHandler>(this);
    mServerStopHandler = AddController<PushServerStopHandler>(this);
}

void SessionSystem::ParseLoginData(const SFSObject& data) {
    if (SFSValue time = data.GetData("server_time")) mUser->SetWorldTimestamp(time.ToLong());
    mLoginSession.ParseLoginData(data);
}

void SessionSystem::OnAddPushCommandHandler() {
    mDataHandler->AddPushCommandHandler();
    // This call also begins the next day when the old one has ended.
    Timer::Every(1, {this, [this] { mUser->GetTomorrowTimeInSec(); }}).AddTo(Disposables());
}

bool SessionSystem::OnInitialize(const SFSObject* data) {
    const int32_t kingdom = mUser->CurrentServerId;
    UpadteCriticalData(data);
    // The line was lost while he moved to another kingdom. The map, events and chats that are loaded are the old one's.
    if (kingdom != 0 && mUser->CurrentServerId != kingdom)
        LoginSystem::Relogin(ReloadServerConfig, EnumLoginJumpTarget::WorldMap, "Session.OtherKingdom");
    GameSpecMgr::Instance().Fire(GameSpecEvent::SessionInit);
    return true;
}

void SessionSystem::UpadteCriticalData(const SFSObject* data) {
    if (!data) return;
    const int32_t server = mUser->CurrentServerId;
    if (mUser->ParseOnInit(*data) && !mUser->GameUid.empty())
        if (Ptr<LoginSystem> login = Manager().Login(); login != nullptr)
            login->Session.ServerInfo->UpdateUserId(mUser->GameUid, mUser->UUID);
    // This system stays when he crosses quickly: then it was the other server that stops.
    if (mUser->CurrentServerId != server) mServerStopHandler->EndCountdown();
    mServerStopHandler->InitServerStopTime(*data);
}

void LoginSession::ParseLoginData(const SFSObject& data) {
    IsBeKickedByPushUserOff = false;
    AppUpdateCode = EnumAppUpdateCode::DONT_UPGRADE;
    if (data.ContainsKey("downloadurl")) data.Take("downloadurl", DownloadUrl).Read("updateType", AppUpdateCode);
    data.Take("downloadapk_cn", DownloadUrlCn).Take("migrate_status", MigrateStatus).Take("migrate_code", MigrateCode);
    data.Take("check_string_value", CheckCommandStringValue).Read("serverVersion", ServerVersion);
    SFSObject stop = data.GetSFSObject("server_stop");
    ServerStop = bool(stop);
    if (!ServerStop) return;
    if (SFSValue end = stop.GetData("et")) ServerStopEndTime = end.ToLong() / 1000;
    stop.Take("msg", ServerStopMsg);
}

UserSession& User() { return Systems().Session()->User(); }
