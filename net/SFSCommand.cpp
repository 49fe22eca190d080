/*
 * Builds a request's body, watches how long the reply takes and hands the outcome to the
 * callbacks. Send passes the command to the net system; ConstructBody starts its clock, lets the
 * subclass add keys and then puts the digest on top. A command ends in HandleResponse or in
 * CheckTimeoutAndNotify, and the listener learns of its states through ChangeState. The prompts
 * and the set of open error alerts are shared by all commands.
 */
#include "net/SFSCommand.h"

#include <set>

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Slot.h"
#include "engine/time/Clock.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/CommandPrompts.h"
#include "net/NetSystem.h"
#include "net/data/SFSDataDigest.h"

namespace {

constexpr float defaultTimeout = 15, alertTimeout = 10;  // seconds

Slot<CommandPrompts> prompts;
Slot<std::set<std::string>> openErrorAlerts;  // their codes

}  // namespace

CommandPrompts& CommandPrompts::Instance() { return prompts.Get(); }

// The -1 leaves the choice to StartWaiting, which fills in the default for the behaviour.
SFSCommand::SFSCommand(std::string name, EnumTimeoutBehavior behavior) : SFSCommand(std::move(name), -1, behavior) {}

SFSCommand::SFSCommand(std::string name, float timeoutInSec, EnumTimeoutBehavior behavior)
    : CommandName(std::move(name)),
      TimeoutBehavior(behavior),
      TimeoutInSec(timeoutInSec),
      CommandSeed(Random::Range(1, 99999)) {}

void SFSCommand::Send() {
    if (HasSystems() && Systems().Net()) Systems().Net()->SFS().SendCommand(this);
    ChangeState(EnumCommandState::Sending);
}

void SFSCommand::Send(Callback<SFSObject> onResponse) {
    OnResponse = std::move(onResponse);
    Send();
}

// ---- the body ----

SFSObject SFSCommand::ConstructBody(int64_t serverTime, int64_t clientTime) {
    StartWaiting();
    CmdbaseTime = serverTime;
    CommandState = EnumCommandState::Idle;  // listeners aren't told: they wait for its end
    // With a server time of 5000, a seed of 42 and frame 7 this gives "5000_42_7".
    CommandID = Format("{0}_{1}_{2}", serverTime, CommandSeed, Clock::FrameNumber());

    SFSObject body;
    body.PutUtfString("COMMAND_ID", CommandID);
    body.PutLong("clientTime", clientTime);
    OnConstructBody(body);  // may also set the next two
    if (!body.ContainsKey("_sib")) body.PutInt("_sib", CommandSeed);
    // The digest covers what the body holds by now, so a key that must count has to be put in
    // above this line.
    if (!body.ContainsKey("crc")) body.PutUtfString("crc", SFSDataDigest::GetCommandDigest(CommandName, body));
    if (!mTelemetry.empty()) {  // added after the digest, which leaves it out
        SFSArray delays;
        for (const SFSObject& each : mTelemetry) delays.AddSFSObject(each);
        body.PutSFSArray(SFSDataDigest::SKIP_SFS_KEY, delays);
    }
    CmdSendSize = body.Size();
    return body;
}

// ---- time-outs ----

void SFSCommand::StartWaiting() {
    mSendTime = TimeHelper::GetLocalTimestampInMilliSec();
    mWaitsSince = Clock::RealTime();
    // The default is written back to the field, so changing TimeoutBehavior later no longer picks
    // another one.
    if (TimeoutInSec <= 0) TimeoutInSec = TimeoutBehavior == EnumTimeoutBehavior::Alert ? alertTimeout : defaultTimeout;
}

double SFSCommand::SecondsSinceSend() const { return Clock::RealTime() - mWaitsSince; }

bool SFSCommand::CheckTimeoutAndNotify() {
    // Below 0 means that no wait has begun. With a limit of 15, a check after 14.9 seconds gives
    // false, the first one from 15 on gives true, and later ones give false again.
    if (mHasTimedOut || mWaitsSince < 0 || SecondsSinceSend() < TimeoutInSec) return false;
    // Set before the callbacks run, so a check made from within one of them finds nothing left to
    // do.
    mHasTimedOut = true;
    if (!CanNotify()) return true;
    Guard("the time-out of " + CommandName, [&] { OnTimeout(static_cast<float>(SecondsSinceSend())); });
    Guard("the end of " + CommandName, [&] { ChangeState(EnumCommandState::Timeout); });  // whatever that did
    return true;
}

// It doesn't time out a second time.
void SFSCommand::MarkAsResend() {
    StartWaiting();
    ++RetryCount;
}

void SFSCommand::ChangeState(EnumCommandState state) {
    CommandState = state;  // only tests read it; everybody else listens
    CommandStateListener(state);
}

// ---- the reply ----

void SFSCommand::HandleResponse(const SFSObject& reply) {
    try {
        if (reply.ContainsKey("errorCode"))
            HandleError(reply.EnsureGetUtfString("errorCode"), reply);
        else if (CanNotify())
            OnResponse(reply);
    } catch (...) {
        ChangeState(EnumCommandState::Response);  // it has ended all the same
        throw;
    }
    ChangeState(EnumCommandState::Response);
}

void SFSCommand::HandleError(const std::string& code, const SFSObject& reply) {
    // HandleResponse still reports the end of the command, so its listener isn't left waiting.
    if (code == IgnoreErrorCode) return;
    // Told at once, whoever handles the error.
    // "That isn't possible right now..."
    if (code == "165145") prompts->CreateToast.Invoke(Lang::GetString(code));
    // If both handlers are set, the one for the whole reply wins. A handler that is set but may
    // not be told still counts, so no alert appears in its place.
    if (OnErrorResponseDetail) {
        if (CanNotify()) OnErrorResponseDetail(reply);
    } else if (OnErrorResponse) {
        if (CanNotify()) OnErrorResponse(code);
    } else {
        HanlePopDuplicateMsg(code);
    }
}

void SFSCommand::HanlePopDuplicateMsg(const std::string& code) {
    if (code == "E100001") return prompts->OfferGold.Invoke();  // "Not enough gold"
    // The insert marks the code as shown and tells at the same time whether it was marked before.
    if (code == IgnoreErrorCode || !openErrorAlerts->insert(code).second) return;
    std::string text = Lang::TextOrKey(code);
    if (const auto found = prompts->ErrorTexts.find(code); found != prompts->ErrorTexts.end() && found->second.IsLive())
        text = found->second(text);
    // Until this callback runs, further errors with the same code stay silent.
    prompts->CreateConfirmAlert.Invoke(text, Callback<>([code] { openErrorAlerts->erase(code); }));
}
