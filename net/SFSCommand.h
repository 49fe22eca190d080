#pragma once
// A request to the game server. Most are one line (Command.h); one that has rules, or that others name, is a class:
//
//   struct MailDeleteCommand : SFSCommand {
//       std::string Uid;
//       explicit MailDeleteCommand(std::string uid) : SFSCommand("mail.delete"), Uid(std::move(uid)) {}
//       void OnConstructBody(SFSObject& body) override { body.PutUtfString("uid", Uid); }
//   };
//
//   Make<MailDeleteCommand>(uid)->Send({this, &MailSystem::OnDeleted});        void OnDeleted(const SFSObject& reply)
//
// A reply with "errorCode" goes to OnErrorResponseDetail or OnErrorResponse; where neither is set, the player sees the
// code's text. Callbacks whose receiver is gone are skipped, here as everywhere.

#include "engine/core/Callback.h"
#include "net/data/SFSObject.h"

enum class EnumTimeoutBehavior : int32_t {
    None = 0,    // OnTimeout, and a report at the next heartbeat
    ReSend = 1,  // the same, and the command is sent once more
    Alert = 2,   // the same, sooner, and the line is cut: the player logs in again
    Ingore = 3   // OnTimeout alone
};

enum class EnumCommandState : int32_t { None, Idle, Sending, Response, Timeout, Clear };

class SFSCommand : public Counted {
public:
    explicit SFSCommand(std::string name, EnumTimeoutBehavior behavior = EnumTimeoutBehavior::None);
    SFSCommand(std::string name, float timeoutInSec, EnumTimeoutBehavior behavior);

    virtual void OnConstructBody(SFSObject& body) = 0;  // the command's own keys
    virtual void Send();
    void Send(Callback<SFSObject> onResponse);

    Callback<SFSObject> OnResponse;             // a reply without "errorCode"
    Callback<SFSObject> OnErrorResponseDetail;  // a reply with "errorCode", whole
    Callback<std::string> OnErrorResponse;      // only its code
    Callback<float> OnTimeout;                  // seconds waited
    Callback<EnumCommandState> CommandStateListener;
    Function<bool> AliveChecker;               // false: OnResponse to OnTimeout are skipped
    bool ShowWaitingInterface = false;         // from Send until it ends, however it ends
    bool ShowWaitingInterfaceWhenLag = false;  // after a second

    const std::string CommandName;
    EnumTimeoutBehavior TimeoutBehavior;
    float TimeoutInSec = -1;    // not above 0: the default for its behaviour
    const int32_t CommandSeed;  // "_sib": the same when it is sent again
    std::string CommandID;      // of the body built last
    int64_t CmdbaseTime = 0;    // the server's time then
    int32_t CmdSendSize = 0;    // keys of that body
    int32_t RetryCount = 0;
    bool LeadsOn = false;  // he waits only to go on, so a reply after the time-out is dropped. All others count
    EnumCommandState CommandState = EnumCommandState::None;

    // Shows the text of an error code that nobody handles, one alert for each code at a time.
    static void HanlePopDuplicateMsg(const std::string& code);
    static constexpr const char* IgnoreErrorCode = "E000002";  // a refusal of which nobody is told

    // ---- for the command layer ----
    SFSObject ConstructBody(int64_t serverTime, int64_t clientTime);
    void AddDelayCmd(std::vector<SFSObject> delays) { mTelemetry = std::move(delays); }  // in place of earlier ones
    void HandleResponse(const SFSObject& reply);
    void StartWaiting();           // its time-out counts from now
    bool CheckTimeoutAndNotify();  // true at the one check in which its time is up
    void MarkAsResend();
    bool IsTimeOut() const { return mHasTimedOut; }
    double SecondsSinceSend() const;
    int64_t TimeSendInMilliSec() const { return mSendTime; }
    void ChangeState(EnumCommandState state);

private:
    bool CanNotify() const { return !AliveChecker || AliveChecker(); }
    void HandleError(const std::string& code, const SFSObject& reply);

    std::vector<SFSObject> mTelemetry;  // sent with the command, mostly about earlier ones
    int64_t mSendTime = -1;             // by the device's calendar, in milliseconds, for telemetry
    double mWaitsSince = -1;            // in seconds of Clock::RealTime, which the player can't set
    bool mHasTimedOut = false;
};
