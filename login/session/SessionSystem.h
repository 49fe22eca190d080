#pragma once
// What the client knows of the signed-in user and of the line to his game server. Each login starts a new one, except
// the quick one when he crosses to another kingdom.

#include "app/KelSystemManager.h"
#include "engine/reactive/ReactiveProperty.h"
#include "foundation/utils/time/TimeHelper.h"
#include "login/LoginError.h"
#include "net/data/SFSObject.h"

class PushServerStopHandler;
class SessionDataHandler;

// The server's time goes on by itself, whatever happens to the device's calendar.
class UserSession : public Counted, public IWorldClock {
public:
    enum class EnumCrossServerState {
        None = 0,
        Arena = 1,
        CrossFight = 2,  // a kingdom raid, or the war of the camps
        AllianceArena = 3,
        BigSmash = 4,
        SinglePVP = 5,
        BattleLeague = 6,
        ToySoldierHq = 7,
        NationWar = 8
    };

    std::string UUID, GameUid, RegClientVersion, RegCountry, InviteCode;
    std::string Officer;  // his office in the kingdom
    // World seconds. The last two are for the monthly calendar: this month's end, and the next one's.
    int64_t RegisterTimeInSec = 0, MonthEndTime = 0, NextMonthEndTime = 0;
    bool IsEO = false;        // he is European: the notice about privacy has texts of its own
    bool IsBindFlag = false;  // nobody reads it

    // ---- servers ----
    int32_t SelfServerId = 0, CurrentServerId = 0;  // his home, and where he is
    int32_t CrossServerSrcServerId = -1;            // his home while he is away, else -1
    int32_t RoomId = 1;                             // on which of an event's battlefields he is
    // When his visit ends. Some callers ask for the state, too: our game server always tells both, live ones may not.
    int32_t CrossServerEndTimestampInSec = -1;
    EnumCrossServerState CrossServerState{};
    bool IsInAnyCrossServerState() const { return CrossServerState != EnumCrossServerState::None; }
    bool IsInRoom() const { return CrossServerState >= EnumCrossServerState::AllianceArena; }
    bool IsInSelfServer() const { return SelfServerId == CurrentServerId; }
    bool IsCrossingArena() const { return CrossServerState == EnumCrossServerState::Arena; }
    bool IsAllianceArena() const { return CrossServerState == EnumCrossServerState::AllianceArena; }
    bool IsBigSmash() const { return CrossServerState == EnumCrossServerState::BigSmash; }
    bool IsSinglePVP() const { return CrossServerState == EnumCrossServerState::SinglePVP; }
    bool IsBattleLeague() const { return CrossServerState == EnumCrossServerState::BattleLeague; }
    bool IsToySoldierHq() const { return CrossServerState == EnumCrossServerState::ToySoldierHq; }
    bool IsNationWar() const { return CrossServerState == EnumCrossServerState::NationWar; }
    bool IsOfficerKing() const { return Officer == "216000"; }  // "King"
    bool CheckCrossServerState(bool showTip) const;  // true while he is away; AwayRefusals.h tells it in an alert
    // Whether the account began with a client of at least this version: "2.17.0".
    bool CheckRegVersion(const std::string& version) const;

    // ---- time ----
    void SetWorldTimestamp(int64_t ms);
    int64_t GetWorldTimestampInMilliSec() override;
    int32_t GetWorldTimeInSec() override { return static_cast<int32_t>(GetWorldTimestampInMilliSec() / 1000); }
    int32_t GetTomorrowTimeInSec() override;  // the first call on a new day notifies, and still returns the old end
    ReactiveProperty<bool> Tomorrow;

    bool ParseOnInit(const SFSObject& data);  // false without a "user"

private:
    void ParseVisit(const SFSObject& user);  // to another kingdom

    int64_t mWorldTimestamp = 0;   // milliseconds: the last time that the server told
    double mTimestampTakenAt = 0;  // and when, in seconds of Clock::RealTime
    int32_t mNextDayStart = 0;
};

UserSession& User();

enum class EnumAppUpdateCode { DONT_UPGRADE = 0, SUGGEST_UPGRADE = 1, FORCE_VERSION = 2 };
enum class MigrateStatusCode { None = 0, Migrating = 1, Migrated = 2, HadMigrated = 3 };

// What the server said in its login reply.
struct LoginSession {
    KELLoginError LoginError;
    bool IsBeKickedByPushUserOff = false;
    bool CheckCommandStringValue = false;  // texts count in a command's digest
    // Nothing reads ServerVersion and DownloadUrlCn.
    std::string ServerVersion, DownloadUrl, DownloadUrlCn, MigrateCode, ServerStopMsg;
    EnumAppUpdateCode AppUpdateCode{};
    MigrateStatusCode MigrateStatus{};
    bool ServerStop = false;
    int64_t ServerStopEndTime = 0;

    void ParseLoginData(const SFSObject& data);
};

class SessionSystem : public KelBaseSystem {
public:
    explicit SessionSystem(KelSystemManager& manager);

    UserSession& User() { return *mUser; }
    LoginSession& LoginSessioner() { return mLoginSession; }
    void ParseLoginData(const SFSObject& data);  // of the server's login reply

    void OnAddPushCommandHandler() override;
    void UpadteCriticalData(const SFSObject* data) override;
    bool OnInitialize(const SFSObject* data) override;

private:
    Ref<UserSession> mUser = Make<UserSession>();
    LoginSession mLoginSession;
    Ref<SessionDataHandler> mDataHandler;
    Ref<PushServerStopHandler> mServerStopHandler;
};
