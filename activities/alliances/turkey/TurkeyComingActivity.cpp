/*
 * Holds what the client knows of the turkey event: the alliance's choice, the points with their
 * stages, and two rankings. Login data, renewals, pushes and replies are parsed into these
 * members, and then Changed tells the page to draw them again, so the page never reads a reply
 * itself. The free functions at the end give the watchtower the same data, and cope with there
 * being no event at all.
 */
#include "activities/alliances/turkey/TurkeyComingActivity.h"

#include "activities/alliances/turkey/TurkeyComingMainView.h"
#include "activities/framework/ActivitySystem.h"
#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "foundation/utils/time/TimeHelper.h"

namespace TurkeyComing {

ACTIVITY_MAKER(TurkeyComingActivity, TurkeyComingMainView)

// ---- what the server tells ----

void TurkeyComingDataCom::ParseFrom(const SFSObject& data) {
    ActivityInfo::ParseFrom(data);
    if (data.ContainsKey("sra")) mShowReward.Receive(data.GetSFSArray("sra"));
    // A text such as "1:5|2:10" means that difficulty 1 needs level 5 and difficulty 2 needs level
    // 10.
    for (const auto& [type, level] : ParsePairs(data.EnsureGetUtfString("dlul"), '|', ':')) TypeList[type] = level;
}

// The last wave has come when both counts are equal, but the event runs on until NextAttackTime
// has passed. With 10 waves, 9 are never over, and 10 are over one second after that time. A model
// without any data also counts as over, since 0 equals 0 and time 0 is long past.
bool ChooseModel::IsOver() const {
    return AttackTimes > MaxWave || (AttackTimes == MaxWave && NextAttackTime < TimeHelper::GetWorldTimestampInSec());
}

void ChooseModel::ParseData(const SFSObject& data) {
    // "tmw" is the same number under another name, and wins when both are sent.
    data.Take("op", IsOpen).Take("dl", DifficultyLevel).Take("maxWave", MaxWave).Take("tmw", MaxWave);
    data.Take("attt", AttackTimes).Take("pi", LocationId);
    data.TakeSeconds("nt", NextAttackTime);
}

void SelfPointModel::ParseData(const SFSObject& data) {
    data.Take("ms", SelfScore).Take("as", AllianceScore);
    // The reply brings the whole list of stages; without this, each request would add them once
    // more.
    SelfPointWaveRewardModels.clear();
    for (const SFSObject& stage : data.GetSFSArray("sr").Objects())
        SelfPointWaveRewardModels.push_back({stage.EnsureGetInt("sst"), stage.EnsureGetInt("ast"),
                                             RewardItemFactory::CreateRewardItems(stage.GetSFSArray("rd"))});
}

// ---- its requests ----

void TurkeyComingActivity::TakeChoice(const SFSObject& data) {
    // The data must be in place before Changed is raised, because the listeners read the member
    // and get no data with the signal.
    ChooseModel.ParseData(data);
    Changed.OnNext();
}

// The callback runs last, so whoever waits for it finds the new choice stored and the listeners
// already told.
Callback<SFSObject> TurkeyComingActivity::TakeChoiceThen(Callback<> callback) {
    return {this, [this, callback](const SFSObject& reply) {
                TakeChoice(reply);
                callback();
            }};
}

void TurkeyComingActivity::SendOpenCommand(int32_t difficulty, Callback<> callback) {
    Request("turkey.coming.open").PutInt("dl", difficulty).Waiting().Send(TakeChoiceThen(std::move(callback)));
}

void TurkeyComingActivity::SendInfoCommand(Callback<> callback) {
    Request("turkey.coming.info").Loading().Send(TakeChoiceThen(std::move(callback)));
}

void TurkeyComingActivity::SendSelfPointCommand() {
    const auto onPoints = [this](const SFSObject& reply) {
        SelfPointModel.ParseData(reply);
        Changed.OnNext();
    };
    Request("turkey.coming.self.score").Loading().Send({this, onPoints});
}

template <class Ranks>
void TurkeyComingActivity::RequestRanks(const char* command, Ranks& ranks) {
    // The ranking is captured by reference and used when the reply comes, so it must live as long
    // as the activity: pass its own members, never a local.
    const auto onRanks = [this, &ranks](const SFSObject& reply) {
        ranks.ParseFrom(reply);
        ranks.InitSelf(reply.EnsureGetInt("rank"), reply.EnsureGetLong("score"));
        Changed.OnNext();
    };
    Request(command).Loading().Send({this, onRanks});
}

void TurkeyComingActivity::SendSelfRankCommand() { RequestRanks("turkey.coming.self.rank", PlayerDayModels); }
void TurkeyComingActivity::SendAlRankCommand() { RequestRanks("turkey.coming.al.rank", AllianceWeekModels); }

// ---- the framework's hooks ----

// "An officer of your alliance lets the turkeys out at a difficulty..."
std::string TurkeyComingActivity::GetTipStr() { return Lang::GetString("164243_morvane"); }

void TurkeyComingActivity::OnParseActivityInfoData(const SFSObject& data) {
    GameActivity::OnParseActivityInfoData(data);
    TakeChoice(data);
}

void TurkeyComingActivity::OnAddPushCommandHandler() {
    AddPushHandler("push.turkey.coming.start", {this, &TurkeyComingActivity::TakeChoice});
}

// Type 3 gives the text of "turkey_mode_3", while 0 or 6 gives an empty one. The choice of
// difficulties relies on that to leave out unknown types.
std::string TurkeyComingSpec::GetModeNameByType(int32_t type) {
    constexpr int32_t count = 5;
    return type >= 1 && type <= count ? Lang::GetString(Format("turkey_mode_{0}", type)) : "";
}

ChooseModel CurrentChoice() {
    const Ptr<TurkeyComingActivity> event = GetActivity<TurkeyComingActivity>();
    // Works on a copy: closing it for the watchtower leaves the activity's own record as the
    // server sent it. Without an event the copy is a default one, whose false IsOpen also keeps
    // the next line from touching the null pointer.
    ChooseModel choice = event ? event->ChooseModel : ChooseModel();
    choice.IsOpen = choice.IsOpen && event->State() == EnumActivityState::Open;
    return choice;
}

void SendInfoCommand() {
    const Ptr<TurkeyComingActivity> event = GetActivity<TurkeyComingActivity>();
    const bool isOpen = event && event->State() == EnumActivityState::Open;
    if (isOpen && event->RequestsUnderWay.Value() == 0) event->SendInfoCommand();
}

}  // namespace TurkeyComing
