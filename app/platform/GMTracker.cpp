/*
 * Sends reports about the player's way through the game to the tracking servers and opens the help
 * desk on the phone. Each report gathers its parameters inside Send(), which does nothing when the
 * target is the Dev server, and then goes out through NetworkHelper. Events and missing guides
 * share one session token and a running number, while reports of slow logins and crashes carry
 * neither. The help desk's functions turn a Context into JSON and pass it over the phone's bridge.
 */
#include "app/platform/GMTracker.h"

#include <algorithm>

#include "app/DebugToggles.h"
#include "app/KelSystemManager.h"
#include "app/localization/LocalizationService.h"
#include "app/platform/PlatformHelper.h"
#include "app/platform/PublishHelper.h"
#include "engine/core/Random.h"
#include "engine/core/Slot.h"
#include "engine/device/Device.h"
#include "engine/device/PhoneBridge.h"
#include "engine/text/Utf.h"
#include "foundation/basic/logging/CriticalEvent.h"
#include "foundation/utils/time/TimeHelper.h"
#include "login/session/AccountConfig.h"
#include "login/session/DeviceInfoSystem.h"
#include "login/session/SessionSystem.h"
#include "net/NetConfig.h"
#include "net/NetworkHelper.h"

namespace {

using Params = NetworkHelper::Params;

struct Session {
    // Drawn once for each Session object, so that reports with the same token belong together.
    std::string token = std::to_string(Random::Range(1000, 9999));
    int32_t sequence = 0;
};
Slot<Session> session;

// As the game server knows it. The "did" of some reports is the machine's own id.
std::string DeviceId() {
    // Reports can be sent before the systems exist, for example the one of the start; the device's
    // own id stands in then.
    Ptr<DeviceInfoSystem> device = HasSystems() ? Systems().DeviceInfo() : nullptr;
    return device != nullptr ? device->DeviceID() : Device::Facts().id;
}
// Empty until there is a session. WithPlayer() takes the stored id instead.
std::string PlayerUid() {
    Ptr<SessionSystem> user = HasSystems() ? Systems().Session() : nullptr;
    return user != nullptr ? user->User().GameUid : "";
}

void AddDefaultParams(Params& params) {
    params.Set("v", Device::Facts().appVersion);
    params.Set("pf", PublishHelper::ChannelId());
    params.Set("did", Device::Facts().id);
    params.Set("model", Device::Facts().model);
    params.Set("ac", "3d");  // the program's category
    params.Set("os_ver", PlatformHelper::GetSimpleOSVersion());
}

// The caller picks the clock, because the server's time isn't known at every point where a report
// is made.
Params WithPlayer(const char* category, int64_t time) {
    return {{"c", category},
            {"d", DeviceId()},
            {"u", AccountConfig::GameUid()},  // stored, so known before the login
            {"v", Device::Facts().appVersion},
            {"t", std::to_string(time)}};
}

// A failed report must not disturb the game.
template <class Report>
void Send(const char* what, Report&& report) {
    // The report is a function, so on the Dev server not even its parameters are gathered.
    // Elsewhere the gathering runs under Guard too, and not just the sending.
    if (NetConfig::Instance().TargetServer() != EnumTargetServer::Dev) Guard(what, report);
}

void SendEvent(const Params& params) {
    // Raised before sending, so the first report has number 1. TrackNotFoundGuide() raises the
    // same counter.
    ++session->sequence;
    NetworkHelper::HTTP_SendGMTracker(session->token, session->sequence, params);
}
// Takes its own copy, as the defaults are added to it.
void SendEventWithDefaults(Params params) {
    AddDefaultParams(params);
    SendEvent(params);
}

}  // namespace

void GMTrackerUtils::TrackActived() {
    Send("reporting the start", [] { SendEventWithDefaults({{"c", "activate"}}); });
}

void GMTrackerUtils::TrackSession(bool isSucess, const std::string& errMsg) {
    Send("reporting the server list", [&] {
        Params params{{"c", "session"}, {"sucess", isSucess ? "True" : "False"}};
        // The parameter is left out when there is no message, and isn't sent empty.
        if (!errMsg.empty()) params.Set("error", errMsg);
        SendEventWithDefaults(params);
    });
}

void GMTrackerUtils::TrackPlatformLogin() {
    Send("reporting a store's login", [] { SendEventWithDefaults({{"c", "platform_login"}}); });
}

void GMTrackerUtils::TrackLoginError(const std::string& eventId, const std::string& value) {
    // The event's id is the name of the parameter and not its value: ("timeout", "3") is sent as
    // timeout=3. No defaults are added, so the report has just these two parameters.
    Send("reporting a failed login", [&] { SendEvent({{"c", "login_error"}, {eventId, value}}); });
}

void GMTrackerUtils::TrackLogined() {
    Send("reporting the login", [] {
        Params params{{"c", "login"}};
        AddDefaultParams(params);
        // Taken from the session, which has to be filled by the time this is called.
        params.Set("uid", PlayerUid());
        SendEvent(params);
    });
}

void GMTrackerUtils::TrackNotFoundGuide(int32_t guideId) {
    Send("reporting a missing guide", [&] {
        Params params{{"c", "guidenotfound"}, {"tid", std::to_string(guideId)}, {"uid", PlayerUid()}};
        params.Set("sid", std::to_string(User().CurrentServerId));
        AddDefaultParams(params);
        // Counted by hand, because this report has its own address and doesn't pass through
        // SendEvent().
        ++session->sequence;
        NetworkHelper::HTTP_SendGMTrackerGuideError(session->token, session->sequence, params);
    });
}

void GMTrackerUtils::TrackLoadingLog() {
    Send("reporting a slow login", [] {
        // The server's time may not be known yet.
        Params params = WithPlayer("loading", TimeHelper::GetLocalTimestampInSec());
        // The log of the loading steps is read at this moment, so later steps are missing from the
        // report.
        params.Set("Loading", LoadingEvent::DumpLoadingLog());
        NetworkHelper::HTTP_SendGMTrackerLoading(params);
    });
}

// The key becomes a parameter beside those of WithPlayer(), so it must differ from c, d, u, v and
// t.
void GMTrackerUtils::TrackEvent(const std::string& key, const std::string& value) {
    Send("reporting an event", [&] {
        Params params = WithPlayer("event", TimeHelper::GetWorldTimestampInSec());
        params.Set(key, value);
        SendEvent(params);
    });
}

void GMTrackerUtils::TrackCrash(const std::string& crashInfo) {
    Send("reporting a crash", [&] {
        Params params = WithPlayer("crash", TimeHelper::GetWorldTimestampInSec());
        params.Set("crash", crashInfo);
        params.Set("c", PublishHelper::ChannelId());
        NetworkHelper::HTTP_SendGMTrackerCrash(params);
    });
}

// ---- help desk ----

namespace {

void CallHelpDesk(const char* method, const BridgeArguments& arguments) {
    // The one gate for the help desk: with the toggle off, nothing below reaches the phone.
    if (DebugToggles::HelpShiftEnabled) PhoneBridge::Call("Helpshift", method, arguments);
}

// Tags and fields appear only if there are some. The tag "vip" gives "hs-custom-metadata":
// {"hs-tags": ["vip"]}, and a field "note" with the text "hi" gives "hs-custom-issue-field":
// {"note": ["ml", "hi"]}. An empty context leaves the two settings about name and email.
JsonValue ToJson(const HelpShiftHelper::Context& context) {
    JsonValue json(JsonValue::Kind::Object), tags(JsonValue::Kind::List), fields(JsonValue::Kind::Object);
    for (const std::string& tag : context.tags) tags.Add(tag);
    if (!context.tags.empty()) json.Set("hs-custom-metadata", JsonValue().Set("hs-tags", tags));
    json.Set("hideNameAndEmail", "yes").Set("requireEmail", "no");
    constexpr const char* severalLines = "ml";
    for (const auto& [key, text] : context.fields) fields.Set(key, JsonValue().Add(severalLines).Add(text));
    if (!context.fields.IsEmpty()) json.Set("hs-custom-issue-field", fields);
    return json;
}

// The bridge takes the context as text. Screens that need no id pass an empty one, so the
// arguments have the same form for every method.
void Show(const char* method, const std::string& id, const HelpShiftHelper::Context& context) {
    CallHelpDesk(method, {id, ToJson(context).Text()});
}

}  // namespace

// Compares after lowering the case: adding "VIP" and then "vip" keeps one "vip". Returns itself,
// so calls can be chained.
HelpShiftHelper::Context& HelpShiftHelper::Context::AddTag(const std::string& tag) {
    std::string lower = LowerAscii(tag);
    if (std::find(tags.begin(), tags.end(), lower) == tags.end()) tags.push_back(lower);
    return *this;
}

// Installs first, since setting the language and logging in are calls to the installed help desk.
void HelpShiftHelper::Init() {
    const auto& keys = NetConfig::Instance().Secrets;
    CallHelpDesk("install", {keys.HELPSHIFT_API_KEY, keys.HELPSHIFT_DOMAIN_NAME, keys.HELPSHIFT_APP_ID});
    UpdateSDKLanguage(LocalizationService::Instance().CurrentLanguageAbbr());
}

// Without a name the id takes its place, so the help desk always has something to show.
void HelpShiftHelper::SetUserInfo(const std::string& userId, const std::string& userName) {
    // "--": the game knows no addresses.
    CallHelpDesk("login", {userId, userName.empty() ? userId : userName, /*email=*/"--"});
}
// Also logs the user in again. Init() relies on this for its first login.
void HelpShiftHelper::UpdateSDKLanguage(const std::string& language) {
    CallHelpDesk("setLanguage", {language});
    // His name follows when he asks for help (GameHelpSpec).
    const std::string uid = AccountConfig::GameUid();
    // Before the first login no player's id is stored, so the device's id identifies him.
    SetUserInfo(uid.empty() ? DeviceId() : uid, "");
}
void HelpShiftHelper::ShowFAQ(const Context& context) { Show("showFAQs", "", context); }
void HelpShiftHelper::ShowFAQSection(const std::string& id, const Context& context) {
    Show("showFAQSection", id, context);
}
void HelpShiftHelper::ShowSingleFAQ(const std::string& id, const Context& context) {
    Show("showSingleFAQ", id, context);
}
void HelpShiftHelper::ShowConversationWithTag(const Context& context) { Show("showConversation", "", context); }
