/*
 * Keeps the player's preferences, which are of two kinds: those whose spec has a Key are stored on
 * this device, the others belong to the server and get their values from the login data. A change
 * on the device is stored, published and applied at once. A change on the server's side is shown
 * first, then sent, and in the end confirmed by the reply or taken back. The remaining actions
 * change the language, ask for a rating and redeem codes.
 */
#include "settings/SettingController.h"

#include <algorithm>

#include "app/localization/Lang.h"
#include "app/localization/LocalizationService.h"
#include "app/localization/TimeTexts.h"
#include "app/platform/GMTracker.h"
#include "app/platform/PublishHelper.h"
#include "city/items/ItemSystem.h"
#include "city/rewards/RewardController.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/text/Format.h"
#include "foundation/utils/preferences/OnceADay.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "foundation/utils/time/TimeHelper.h"
#include "login/LoginSystem.h"
#include "login/session/AccountCommands.h"
#include "net/Command.h"
#include "player/config/DataConfigModel.h"
#include "player/models/PlayerModel.h"
#include "settings/SettingSystem.h"
#include "settings/rating/RateAppTipView.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"

namespace {

using Kind = EnumUserPreference;

MixedInfo& ServerSwitches() { return Tuning().MixedInfo; }
void PublishChange(const UserPreference& changed) {
    MessageBroker::Publish(SettingNotify{changed.Spec.PreferType, changed.GetIntValue()});
}

// Switches that have a command of their own. The reply says how it is now.
struct SwitchCommand {
    Kind Type;
    const char *Name, *Key, *ReplyKey;
    int32_t OnValue;  // which value means on, in both directions
    bool MixedInfo::* Field;
};
constexpr SwitchCommand switchCommands[] = {
    {Kind::DaltonStyle, "colorblind.set", "set", "show", 1, &MixedInfo::Colorblind},
    {Kind::DestroyShieldTips, "destroy.shield.tip.set", "set", "shield", 1, &MixedInfo::DestroyShieldTip},
    {Kind::AllianceMonsterRally, "shieldAssembleMsg.set", "set", "shield", 0, &MixedInfo::AllianceMonsterRallySwitch},
};

// Null means that the kind has no command of its own; RequestFor and OnAccepted both branch on
// that.
const SwitchCommand* CommandOf(Kind type) {
    const auto found = std::ranges::find(switchCommands, type, &SwitchCommand::Type);
    return found == std::end(switchCommands) ? nullptr : found;
}

Command RequestFor(const UserPreferenceSpec& preference, const PushSettingPreferValue& value) {
    if (const SwitchCommand* switchCommand = CommandOf(preference.PreferType)) {
        Command command(switchCommand->Name);
        // With an OnValue of 0 the numbers are swapped: Status 1 goes out as 0, and Status 0 as 1
        // - 0 = 1. With an OnValue of 1 they go out unchanged.
        command.PutInt(switchCommand->Key, value.Status == 1 ? switchCommand->OnValue : 1 - switchCommand->OnValue);
        return command;
    }
    if (preference.PreferType == Kind::VisitBuilding)
        return std::move(Command("visit.building.state.set").PutInt("state", value.Status));
    Command command("parse.push.set");
    command.PutInt("status", value.Status);
    // The quiet hours are known by their two times, so they carry neither a type nor an audio
    // value.
    if (preference.PreferType == Kind::DoNotDisturb) {
        command.PutUtfString("st", value.StartTime).PutUtfString("et", value.EndTime);
    } else {
        command.PutInt("type", preference.RemotePreferType);
        if (value.Audio != -1) command.PutInt("audio", value.Audio);
    }
    return command;
}

// Merges three sources by kind, and their order matters: the quiet hours replace whatever the list
// had for DoNotDisturb, and the switches overwrite the Status of their kinds. Without
// "pushSettingQuiet" the quiet hours get a default value.
std::map<Kind, PushSettingPreferValue> ServerValues(const SFSObject& data) {
    std::map<Kind, PushSettingPreferValue> values;
    for (const SFSObject& each : data.GetSFSArray("pushSetting").Objects()) {
        const Kind type = PreferencesSpec::GetPreferType(each.EnsureGetInt("type"));
        const PushSettingPreferValue value{each.EnsureGetInt("status"), each.EnsureGetInt("audio")};
        values.try_emplace(type, value);  // the first of each type counts
    }
    PushSettingPreferValue quietHours;
    if (const SFSObject hours = data.GetSFSObject("pushSettingQuiet"))
        quietHours = {hours.EnsureGetInt("status"), 0, hours.EnsureGetUtfString("st"), hours.EnsureGetUtfString("et")};
    values[Kind::DoNotDisturb] = quietHours;
    // These come from the tuning data and not from this reply, so the tuning data must be up to
    // date before this runs.
    for (const SwitchCommand& own : switchCommands) values[own.Type].Status = ServerSwitches().*own.Field ? 1 : 0;
    values[Kind::VisitBuilding].Status = ServerSwitches().VisitBuildingState;
    return values;
}

// In UTC. The text says so, and what time it is there.
void ShowQuietHours(const PushSettingPreferValue& value) {
    using namespace PreferencesSpec;
    // The added day keeps the length from going below zero when the hours pass midnight: 22:30 to
    // 07:00 is (420 - 1350 + 1440) % 1440 = 510 minutes. Equal times give 0.
    const int32_t length = (MinutesOf(value.EndTime) - MinutesOf(value.StartTime) + MinutesPerDay) % MinutesPerDay;
    const auto clock = [](const std::string& time) {
        return Format("{0:00}:{1:00}", MinutesOf(time) / 60, MinutesOf(time) % 60);
    };
    UIManager::CreateConfirmAlert(
        Lang::GetString("no_push_tips", clock(value.StartTime), clock(value.EndTime),
                        TimeHelper::GetGameSampleTimeString(TimeHelper::GetWorldTimestampInSec()),
                        TimeHelper::GetTimeDescriptionBySeconds(length * 60)));
}

// Shows what a code brought, or why it was refused. The results of refusals are numbered from `success` + 1.
void ShowCodeResult(const SFSObject& reply, const char* rewards, int32_t success,
                    std::initializer_list<const char*> refusals) {
    // From here on 0 is success and n is the n-th refusal. With a `success` of 1, a result of 3
    // becomes 2 and shows the second text.
    const int32_t result = reply.EnsureGetInt("result") - success;
    // A reply without a result, or with a number outside the list, shows nothing. The upper bound
    // is inclusive because refusals count from 1.
    if (!reply.ContainsKey("result") || result < 0 || result > std::ssize(refusals)) return;
    if (result > 0) return ToastOf(refusals.begin()[result - 1]);
    if (const SFSArray records = reply.GetSFSArray(rewards))
        Systems().Item()->GetRewardController().HandleMyRewardSFSAry(records, EnumRewardAlertType::ShowRewardList);
    ToastOf("exchange_code_result_1");  // "It worked. Here is your gift!"
}

}  // namespace

// Can be asked while there are no systems, so callers needn't check for that.
bool GetPreferValue(EnumUserPreference type) {
    const Ptr<SettingSystem> settings = HasSystems() ? Systems().Setting() : nullptr;
    // Without settings all is on, which means that the silence is off.
    return settings ? settings->Controller.GetPreferValue(type) : type != Kind::CloseAll;
}

void SettingController::OnLoaded() {
    mPreferences = PreferencesSpec::Catalogue();
    // Not the full screen: KelGame applies that when the program starts.
    for (const Kind type : {Kind::FrameRate, Kind::BackgroundMusic, Kind::SoundEffect}) {
        // Relies on the catalogue having these three kinds, each with an Apply function.
        const Ptr<UserPreference> preference = GetPrefer(type);
        preference->Spec.Apply(preference->GetIntValue());
    }
}

void SettingController::ParseInitData(const SFSObject& data) {
    // Data without this key leave all values as they were.
    if (!data.ContainsKey("pushSetting")) return;
    const std::map<Kind, PushSettingPreferValue> values = ServerValues(data);
    for (const Ref<UserPreference>& preference : mPreferences) {
        if (preference->Spec.Key) continue;  // this device has its value
        const auto value = values.find(preference->Spec.PreferType);
        // A preference that has never got a value stays empty, and SetValue then ignores it.
        if (value == values.end()) continue;
        preference->Value = value->second;
        // Both are set together, as a difference between them means a change that the server
        // hasn't confirmed.
        preference->ServerValue = value->second;
    }
    // The data can come again after a reconnect, so GetPrefer keeps the old events from being
    // added twice.
    if (Tuning().Switch.ClientSwitches.OldEventsPopUps && !GetPrefer(Kind::ActivityEventDialog))
        mPreferences.push_back(PreferencesSpec::OldEvents());
}

// ---- preferences ----

Ptr<UserPreference> SettingController::GetPrefer(EnumUserPreference type) const {
    for (const Ref<UserPreference>& preference : mPreferences)
        if (preference->Spec.PreferType == type) return preference;
    return nullptr;
}

bool SettingController::GetPreferValue(EnumUserPreference type) const {
    const Ptr<UserPreference> preference = GetPrefer(type);
    return !preference || preference->IsEnable();
}

RefList<UserPreference> SettingController::GetPreferIfEqualGroup(EnumUserPreferGroup group) const {
    RefList<UserPreference> found;
    for (const Ref<UserPreference>& preference : mPreferences)
        if (preference->Spec.GroupFlag == group) found.push_back(preference);
    return found;
}

RefList<UserPreference> SettingController::GetMessageNoticePrefer() const {
    using enum EnumUserPreferGroup;
    RefList<UserPreference> found;
    // The result follows the order of these groups, and within a group the order of mPreferences.
    for (const EnumUserPreferGroup group : {UnAlliance, Alliance, Personal, CloseAll})
        for (const Ref<UserPreference>& preference : GetPreferIfEqualGroup(group)) found.push_back(preference);
    return found;
}

// Reads the server's switch and not the preference, so a change counts here only after OnAccepted
// has run.
bool SettingController::IsDaltonModeOn() const { return ServerSwitches().Colorblind; }

void SettingController::SetValue(const Ref<UserPreference>& preference, int32_t value) {
    const UserPreferenceSpec& spec = preference->Spec;
    if (spec.Key) {
        UserDefaultSecured::SetIntForKey(preference->StoreKey(), value);
        UserDefaultSecured::Flush();
        PublishChange(*preference);
        if (spec.Apply) spec.Apply(value);
    } else if (preference->Value) {
        // A copy with only the status changed, so that audio and times go out as they were.
        PushSettingPreferValue changed = *preference->Value;
        changed.Status = value;
        SendValue(preference, changed);
    }
}

void SettingController::SetQuietHours(const std::string& startTime, const std::string& endTime) {
    const Ptr<UserPreference> preference = GetPrefer(Kind::DoNotDisturb);
    // The status stays, so new hours don't switch the quiet time on or off. The audio is 0 as in
    // ServerValues, and isn't sent for this kind.
    if (preference->Value) SendValue(preference, {preference->Value->Status, 0, startTime, endTime});
}

// Shows the new value before the server has answered. PendingChanges counts the requests that
// haven't ended, so that after several quick changes only the last end may take a value back.
void SettingController::SendValue(const Ref<UserPreference>& preference, const PushSettingPreferValue& value) {
    preference->Value = value;
    ++preference->PendingChanges;
    const auto onEnd = [preference] {
        --preference->PendingChanges;
        // If the reply came first, OnAccepted has already made the two values equal, and there is
        // nothing to undo. After two quick taps the first end finds a count of 1 and leaves the
        // newer value on show.
        if (preference->PendingChanges > 0 || preference->Value == preference->ServerValue) return;
        preference->Value = preference->ServerValue;  // the change was refused, or lost
        PublishChange(*preference);
    };
    // The value is captured as it was sent: the reply confirms that one, even if another has been
    // chosen since.
    const auto onReply = [this, preference, value](const SFSObject& reply) { OnAccepted(*preference, value, reply); };
    RequestFor(preference->Spec, value).AtFirstEnd({this, onEnd}).Send({this, onReply});
    PublishChange(*preference);
}

void SettingController::OnAccepted(UserPreference& preference, PushSettingPreferValue value, const SFSObject& reply) {
    if (const SwitchCommand* switchCommand = CommandOf(preference.Spec.PreferType);
        switchCommand && reply.ContainsKey(switchCommand->ReplyKey)) {
        // The reply uses the same numbers as the request: for AllianceMonsterRally a 0 equals its
        // OnValue, so it is on and Status becomes 1. The reply wins over what was asked for.
        const bool isOn = reply.EnsureGetInt(switchCommand->ReplyKey) == switchCommand->OnValue;
        ServerSwitches().*switchCommand->Field = isOn;
        value.Status = isOn ? 1 : 0;
    }
    preference.ServerValue = value;
    // While other changes are under way, Value stays, because it already shows a newer choice.
    if (preference.PendingChanges == 0) {  // the answer is late, and the old value has been shown again
        preference.Value = value;
        PublishChange(preference);
    }
    // Shown only once the server has accepted the hours, and not when they are off.
    if (preference.Spec.PreferType == Kind::DoNotDisturb && value.Status == 1) ShowQuietHours(value);
}

// ---- actions ----

void SettingController::DoChangeLanguage(const std::string& language) {
    // Stored before the new login starts, as that login has LoadLanguage among its steps.
    UserDefaultSecured::SetStringForKey(LocalizationServiceSpec::SAVED_LANGUAGE_ABBR, language);
    // For other versions that share this store: nothing here reads it.
    UserDefaultSecured::SetStringForKey("current-version-code", "");
    UserDefaultSecured::Flush();
    HelpShiftHelper::UpdateSDKLanguage(language);
    LoginSystem::Relogin(LoadLanguage | ShowLoadingView | WithoutTestUi, EnumLoginJumpTarget::Home,
                         "SettingController.DoChangeLanguage");
}

void SettingController::ShowRateAppView(const std::string& scoreKey, EnumScoreType scoreType,
                                        Callback<SFSObject> ratedBlock) {
    if (!PublishHelper::IsGooglePlay() && !PublishHelper::IsKEL_IOS() && !PublishHelper::IsJapanChannel()) return;
    // The player's id is part of the key, so another account on this device has its own daily
    // limit.
    const std::string key = scoreKey + Me().Uid;
    if (!ServerSwitches().ScoreSwitch || WasToday(key)) return;
    // Kept before the window opens, so closing it without a rating also counts for today.
    KeepAsToday(key);
    RateAppTipView::Open(scoreType, std::move(ratedBlock));
}

void SettingController::SendRating(EnumScoreType reason, Callback<SFSObject> onRated) {
    constexpr int32_t rateButton = 1;  // the server wants the number of the pressed button, and there is only this one
    Make<EvaluationCmd>(static_cast<int32_t>(reason), rateButton)->Send(std::move(onRated));
}

void SettingController::RequestExchangeCode(const std::string& code) {
    const auto onReply = [](const SFSObject& reply) {
        // Here 1 is success, and 2, 3 and 4 are the refusals in this order.
        ShowCodeResult(reply, "reward", 1,
                       {"exchange_code_result_2", "exchange_code_result_3", "exchange_code_result_4"});
    };
    const auto redeem = Make<ExchangeCodeCommand>(code);
    redeem->ShowWaitingInterface = true;
    redeem->Send({this, onReply});
}

void SettingController::RequestRegionalSpreadingCode(const std::string& code) {
    const auto onReply = [](const SFSObject& reply) {
        // Here 0 is success, and 1 to 6 pick a text: a result of 4 shows "161035".
        ShowCodeResult(reply, "ra", 0, {"161032", "161033", "161034", "161035", "161036", "161037"});
    };
    const auto redeem = Make<RegionalSpreadingCodeCommand>(code);
    redeem->ShowWaitingInterface = true;
    redeem->Send({this, onReply});
}
