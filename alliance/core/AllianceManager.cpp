/*
 * Keeps the record of the player's own alliance and the list of those he has applied to, and sends
 * the requests for finding, founding, joining and leaving one. However he gets in, the data end in
 * UpdateMyAlliance, which fills the record, copies id and rank to the player and drops the
 * applications; ClearMyAlliance is the way back. Where a command also moves him to another page,
 * Send brings the data up to date and LeadsTo turns the pages. mExpectsToJoin links his own
 * request to the push that may follow, so that he isn't welcomed twice.
 */
#include "alliance/core/AllianceManager.h"

#include "alliance/core/AllianceCommon.h"
#include "app/localization/LocalizationService.h"
#include "app/specs/GameHelpSpec.h"
#include "config/general/LanguageTables.h"
#include "engine/core/Log.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/text/Parse.h"
#include "engine/time/Timer.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "net/Command.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "progression/tutorial/GuideProvider.h"
#include "scene/core/SceneSystem.h"
#include "social/chat/ChatSystem.h"
#include "ui/core/UIManager.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/kingdom/throne/WorldMapThroneController.h"
#include "worldmap/marches/control/WorldMapMarchController.h"

namespace {

// KeyForUserId makes the full key from this, so that each user has a list of his own.
constexpr const char* appliedAllianceKey = "APPLIED_ALLIANCE_KEY_";
constexpr const char* farewellText = "115186";  // "I am leaving the alliance. Farewell!"

void RequestTextCheck(const char* command, const char* key, const std::string& text,
                      const AllianceManager::OnChecked& callback) {
    if (text.empty()) Log::Error("Alliance name can not be null or empty!");
    Command(command).PutUtfString(key, text).Send([text, callback](const SFSObject& reply) {
        // The server says whether the text is taken, the callback wants to know whether it is
        // free, so a "result" of true is passed on as false. Without "result" the callback isn't
        // called.
        if (SFSValue isTaken = reply.GetData("result")) callback(text, !isTaken.ToBool());
    });
}

void ShowApplyError(const SFSObject& reply) {
    const std::string code = reply.EnsureGetUtfString("errorCode");
    if (code.empty() || code == "E000000") return;
    std::string text = Lang::TextOrKey(code);
    // Live servers may name the alliance, under either key. Ours never refuses with this code.
    const SFSValue named = reply.GetData(reply.ContainsKey("name") ? "name" : "o");
    if (code == "115463" && named) text = Format(text, AsTyped(named.ToUtfString()));  // "{0} has no room for you..."
    UIManager::CreateConfirmAlert(text);
}

void ShowSystemJoinError(const std::string& code) {
    if (code == "E100001") return UIManager::ShowGoldRechargeShopView();  // "Not enough gold"
    // "Your Command Centre must be at level {0} first."
    UIManager::CreateCommonIconToast(code == "115506" ? Lang::GetString(115506, Alliances::Costs().K8)
                                                      : Lang::TextOrKey(code));
}

}  // namespace

Command AllianceQuery::ToCommand() const {
    Command command("al.search");
    command.PutUtfString("key", Key).PutInt("page", Page).PutInt("type", Type).PutInt("system", System);
    if (!AllianceUid.empty()) command.PutUtfString("a_uid", AllianceUid);
    // The default type sends the language whether or not IsLanguage is set, the other types only
    // when it is.
    if (Type == Default || IsLanguage)
        command.PutUtfString("language", LanguageConfig::GetLanguageIdByCurrentLanguage());
    return command;
}

// ---- his own ----

void AllianceManager::OnLoaded() {
    // The player and this manager share one record, so what is changed through one shows in the
    // other.
    Me().Alliance = MyAlliance;
    // If he leaves or is removed while the line is lost, only his own data tell it.
    auto onAlliance = [this](const std::string& id) {
        // The test of the record also prevents a loop: ClearMyAlliance empties AllianceId itself,
        // which leads back here, but it has cleared the record before that.
        if (id.empty() && !MyAlliance->UId.empty()) ClearMyAlliance();
    };
    Me().AllianceId.Subscribe({this, onAlliance}).AddTo(Disposables());
}

// The record and the rank are set before AllianceId, because its subscribers may read both as soon
// as it changes.
void AllianceManager::UpdateMyAlliance(const SFSObject& alliance) {
    MyAlliance->ParseFrom(alliance);
    Me().Alliance = MyAlliance;
    SetMyRank(MyAlliance->Rank);
    Me().AllianceId.SetValue(MyAlliance->UId);
    if (Ptr<WorldMapSystem> map = Systems().WorldMap())
        alliance.Take("pd", map->ThroneController().SmallThroneIndex);  // pushes tell it, too
    // Once he is in an alliance, his other applications no longer matter.
    if (!MyAlliance->UId.empty()) ClearAppliedCache();
    if (SFSValue ranks = alliance.GetData("sa"))
        mParentSystem.Setting.OnReceiveNoticeAuthorityChanged(ranks.Elements());
}

// The rank is held twice, as a number in the record and as an enum on the player. Setting both
// here keeps them equal.
void AllianceManager::SetMyRank(int32_t rank) {
    MyAlliance->Rank = rank;
    Me().AllianceRank = static_cast<AllianceRankType>(rank);
}

// Events, friend and members are emptied before AllianceId changes, so that its subscribers don't
// meet what is left of the old alliance.
void AllianceManager::ClearMyAlliance() {
    MyAlliance->Clear();
    ClearAppliedCache();
    SetMyRank(0);
    mParentSystem.Events.Clear();
    mParentSystem.Friend.Clear();
    mParentSystem.MemberCtrl.ResetData();
    Me().AllianceId.SetValue("");
    // From now on he has been in an alliance before, so IsAllianceLimitMember can hold for his
    // next one.
    Me().IsFirstJoin.SetValue(false);
    if (Ptr<WorldMapSystem> map = Systems().WorldMap()) map->ThroneController().SmallThroneIndex = 0;
}

void AllianceManager::OnApplyApproved(const SFSObject& data) {
    if (!data.GetSFSObject("alliance")) return;
    UpdateMyAlliance(data.GetSFSObject("alliance"));
    // The welcome below is for players who were let in without having just asked to join at once,
    // and only in these two scenes, outside the tutorial. What follows it, the requests and the
    // greeting, happens in either case.
    const SceneType scene = Scenes().CurrentSceneType();
    // Whoever has seen the guide to an alliance's home (AllianceInfoView.cpp) needs no welcome.
    if (!mExpectsToJoin && !GuideProvider::IsInTutorial() && (scene == SceneType::Home || scene == SceneType::BigMap) &&
        !UserDefaultSecured::GetBoolForKey("has_join_alliance_" + Me().Uid))
        UIManager::CreateConfirmAlert(Lang::GetString(115024,  // "{0} has accepted you. Welcome!"
                                                      AsTyped(MyAlliance->Name)),
                                      {this, [this] { ShowMyAlliance(/*needGuide=*/false); }});
    mParentSystem.AskForMembersData(/*atLogin=*/false);
    mParentSystem.HelpCtrl.RequestHelpsListData();
    // "Hello, everyone! Glad to be in this alliance."
    Alliances::PostNotice(Lang::GetString(115188), "115188");
    // Cleared last, as the welcome above depends on it.
    mExpectsToJoin = false;
}

void AllianceManager::ExpectToJoin(Command& command) {
    // To be called before sending. If the request fails he is in no alliance, so the flag falls
    // and a later acceptance is welcomed as usual.
    mExpectsToJoin = true;
    // Once he has joined, it stays for the push that says so, too (OnApplyApproved).
    command.Finally({this, [this] { mExpectsToJoin = mExpectsToJoin && Me().IsInAlliance(); }});
}

void AllianceManager::ShowMyAlliance(bool needGuide) {
    UIManager::BackToUIMain();
    mParentSystem.ShowAllianceListIfNoAlliance(needGuide);
}

// True only for players who have been in another alliance before. In his first alliance a player sees the chests, but
// can't carry any yet (AllianceTreasureChestCtrl::IsTooNew).
bool AllianceManager::IsAllianceLimitMember() const {
    // With a limit of 86400 seconds, someone who joined 3600 seconds ago is still limited; at
    // exactly 86400 he no longer is.
    return !Me().IsFirstJoin.Value() && TimeHelper::GetWorldTimestampInSec() - MyAlliance->JoinTime <
                                            mParentSystem.TreasureChestCtrl.JoinAllianceTimeLimit;
}

void AllianceManager::ShowAllianceLivenessTips() const {
    // "A lively alliance: {1} or more of its members have earned {0:N0}..."
    GameHelpSpec::ShowHelpTips(
        Lang::GetString("alliance_invite_03", MyAlliance->AllianceLivelyScore, MyAlliance->AllianceLivelyPersonCount));
}

// ---- finding and founding ----

void AllianceManager::RequestAllianceListData(Callback<Page> callback, const AllianceQuery& query) {
    Command command = query.ToCommand();
    // The search key goes back with the page, so that a caller who has searched again can tell
    // which answer this is. A reply without a list doesn't reach him.
    command.Loading().Send([callback, key = query.Key](const SFSObject& reply) {
        if (!reply.ContainsKey("list")) return;
        Page page{.SearchKey = key};
        reply.Read("list", page.ResultList).Read("page", page.Page).Read("total", page.Total);
        callback(page);
    });
}

void AllianceManager::InitCreateCondData() {
    using enum EnumCreateAllianceCondition;
    mCreationConditions = {{ChapterQuest}, {MainCityLevel}, {Gold}};
}

const AllianceCreateCondition* AllianceManager::TryGetCreateConditionByType(EnumCreateAllianceCondition type) const {
    // The pointer leads into the list itself, so it holds only until InitCreateCondData fills that
    // anew. Before the first filling, or for a type not listed, the answer is null.
    const auto found = std::ranges::find(mCreationConditions, type, &AllianceCreateCondition::Type);
    return found == mCreationConditions.end() ? nullptr : &*found;
}

void AllianceManager::RequestCheckAllianceName(const std::string& name, OnChecked callback) {
    RequestTextCheck("al.name", "name", name, callback);
}

void AllianceManager::RequestCheckAllianceAbbrName(const std::string& name, OnChecked callback) {
    RequestTextCheck("al.abbr", "abbr", name, callback);
}

void AllianceManager::CreateAlliance(const std::string& name, const std::string& intro) {
    Command command("al.create");
    // Set before sending, so that a push which overtakes the reply finds the flag.
    ExpectToJoin(command);
    command.PutUtfString("name", name).PutUtfString("intro", intro);
    for (const char* leftToTheServer : {"abbr", "icon", "language"}) command.PutUtfString(leftToTheServer, "");
    const auto onReply = [this](const SFSObject& reply) {
        OnFounded(reply);
        reply.Take("al_check_in", Systems().Chat()->UserManager.CurrentUser->AllianceSignInToday);
    };
    command.Waiting().LeadsTo(WelcomeTo(name)).Send({this, onReply});
}

void AllianceManager::OnFounded(const SFSObject& reply) {
    // Shared by founding an alliance and joining a system one. The gold is updated even if no
    // alliance comes back.
    Me().UpdateGold(reply);
    if (const SFSObject alliance = reply.GetSFSObject("alliance")) UpdateMyAlliance(alliance);
}

Callback<SFSObject> AllianceManager::WelcomeTo(const std::string& name) {
    return {this, [this, name](const SFSObject& reply) {
                if (reply.ContainsKey("alliance")) ShowWelcomeTo(name);
            }};
}

void AllianceManager::ShowWelcomeTo(const std::string& name) {
    UIManager::BackToUIMain();                                             // closes the page that suggests alliances
    UIManager::CreateConfirmAlert(Lang::GetString(115012, AsTyped(name)),  // "Welcome to {0}! Your alliance..."
                                  {this, [this] { ShowMyAlliance(/*needGuide=*/true); }});
}

// ---- joining and leaving ----

void AllianceManager::ApplyJoinAlliance(const std::string& allianceId, bool needSendInfo, Callback<bool> onApply) {
    Command command("al.apply");
    // needSendInfo tells the two ways in apart. Without it he expects to be a member at once; with
    // it he applies and waits, and the approval that comes later should be welcomed.
    if (!needSendInfo) ExpectToJoin(command);
    command.PutUtfString("allianceId", allianceId)
        .OnErrorDetail(&ShowApplyError)
        .Waiting()
        .LeadsTo({this, [=, this](const SFSObject& reply) { GoOnAfterApply(reply, allianceId, needSendInfo); }})
        .Send({this, [=, this](const SFSObject& reply) { OnApplied(reply, allianceId, needSendInfo, onApply); }});
}

void AllianceManager::OnApplied(const SFSObject& reply, const std::string& allianceId, bool needSendInfo,
                                Callback<bool> onApply) {
    // The application is noted before the alliance is updated. If he was let in at once,
    // UpdateMyAlliance clears the list; in the reverse order this entry would stay behind.
    if (needSendInfo) {
        mApplications[allianceId] = TimeHelper::GetWorldTimestampInSec();
        StoreAppliedAlliances();
    }
    if (SFSObject alliance = reply.GetSFSObject("alliance")) UpdateMyAlliance(alliance);
    onApply(reply.EnsureGetBool("join"));
}

void AllianceManager::GoOnAfterApply(const SFSObject& reply, const std::string& allianceId, bool needSendInfo) {
    // Once let in, he sees his alliance. If he has only applied, the page for joining opens, and
    // without needSendInfo he stays where he is.
    if (reply.EnsureGetBool("join"))
        ShowMyAlliance(/*needGuide=*/true);
    else if (needSendInfo)
        mParentSystem.ShowJoinAllianceInfoView(allianceId);
}

void AllianceManager::SendApplyMessage(const std::string& allianceId, const std::string& message, Callback<> callback) {
    Command("al.apply.message")
        .PutUtfString("allianceId", allianceId)
        .PutUtfString("message", message)
        .Waiting()
        .Send([callback] { callback(); });
}

void AllianceManager::CancelAllianceApply(const std::string& allianceId, Callback<> callback) {
    // The application is forgotten only after the reply, so it stays known if the request fails.
    const auto onCancelled = [=, this] {
        mApplications.erase(allianceId);
        StoreAppliedAlliances();
        callback();
    };
    Command("al.cancelapply").PutUtfString("allianceId", allianceId).Waiting().Send({this, onCancelled});
}

void AllianceManager::SendSystemAllianceCommand(const std::string& allianceName, const std::string& language) {
    Command("al.system.apply")
        .PutUtfString("name", allianceName)
        .PutUtfString("language", language)
        .OnError(&ShowSystemJoinError)
        .Waiting()
        .LeadsTo(WelcomeTo(allianceName))
        .Send({this, &AllianceManager::OnFounded});
}

void AllianceManager::LeaveAlliance() {
    const auto ownMarches = Systems().WorldMap()->MarchController().MyRunningMarches.Items().Values();
    const auto isOfRally = [](const Ref<MarchQueueEntry>& march) { return march->IsOfRally(); };
    // While one of his marches belongs to a rally, no farewell is posted to the chat. The request
    // to leave goes out all the same.
    if (std::ranges::none_of(ownMarches, isOfRally)) Alliances::PostNotice(Lang::GetString(farewellText), farewellText);
    // The farewell must be sent before he leaves.
    Timer::After(0.3, {this, &AllianceManager::DoLeaveAlliance}).AddTo(Disposables());
}

// The server wants the farewell with the request, whatever stands in the chat.
void AllianceManager::DoLeaveAlliance() {
    const auto leaveItsPages = [] {  // after a late answer: he may be elsewhere
        if (AllianceSystem::IsAllianceInfoViewOpen()) UIManager::BackToUIMain();
    };
    MemberCommand("al.leave.v2")
        .PutUtfString("msg", Alliances::NoticeOf(Lang::GetString(farewellText)))
        .PutUtfString("lang", LocalizationService::Instance().CurrentLanguageAbbr())
        .PutInt("post", Chat::POST_TYPE_ALLIANCE)
        .PutUtfString("dialog", farewellText)
        .Waiting()
        .LeadsTo([] { UIManager::BackToUIMain(); }, leaveItsPages)
        .Send({this, &AllianceManager::ClearMyAlliance});
}

void AllianceManager::RequestDismissAlliance() {
    // The message is published when the record is already cleared, so listeners find him without
    // an alliance.
    const auto onReply = [this] {
        ClearMyAlliance();
        MessageBroker::Publish(MsgAllianceDismissed());
    };
    Command("al.dismiss").Waiting().Send({this, onReply});
}

// ---- where he has applied: "id_time,id_time," ----

bool AllianceManager::IsAllianceAppliedIn2Days(const std::string& allianceId) const {
    const auto found = mApplications.find(allianceId);
    // At a time of 1000000, with a day of 86400 seconds, the border is 827200: an application made
    // at 827201 still counts, one made at 827200 doesn't.
    return found != mApplications.end() &&
           found->second > int64_t{TimeHelper::GetWorldTimestampInSec()} - 2 * TimeHelper::ONE_DAY;
}

void AllianceManager::LoadAppliedPrefs2Memry() {
    const std::string stored =
        UserDefaultSecured::GetStringForKey(UserDefaultSecured::KeyForUserId(appliedAllianceKey));
    // "a_100,b_200," gives two entries. A piece that doesn't split into exactly two parts is
    // skipped, such as an empty one after the last comma, and so is a time that is no number. An
    // id already in memory keeps its time, as emplace doesn't overwrite.
    for (std::string_view entry : Split(stored, ',')) {
        const auto idAndTime = Split(entry, '_');
        if (idAndTime.size() != 2) continue;
        if (const auto time = ParseNumber<int64_t>(idAndTime[1])) mApplications.emplace(idAndTime[0], *time);
    }
}

void AllianceManager::StoreAppliedAlliances() {
    std::string stored;
    for (const auto& [id, time] : mApplications) stored += Format("{0}_{1},", id, time);
    UserDefaultSecured::SetStringForKey(UserDefaultSecured::KeyForUserId(appliedAllianceKey), stored);
    UserDefaultSecured::Flush();
    // The counter is a mere signal. As its value differs after each store, subscribers are told
    // even if the list is the same.
    AppliedAllianceChanged.SetValue(AppliedAllianceChanged.Value() + 1);
}

void AllianceManager::ClearAppliedCache() {
    // The empty list is stored, too, or the old applications would come back with the next
    // LoadAppliedPrefs2Memry.
    mApplications.clear();
    StoreAppliedAlliances();
}
