#include "activities/alliances/battleleague/ActivityBattleLeague.h"

#include "activities/alliances/alliancebattle/AllianceBattleActivity.h"
#include "activities/alliances/battleleague/BattleLeagueSignInViews.h"
#include "activities/alliances/battleleague/BattleLeagueViews.h"
#include "alliance/core/AllianceMemberCtrl.h"
#include "alliance/core/AllianceModel.h"
#include "alliance/core/AllianceSystem.h"
#include "app/localization/Lang.h"
#include "city/queues/QueueSystem.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/models/PlayerModel.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/kingdom/WorldMapCrossServerController.h"

namespace BattleLeagues {

ACTIVITY_MAKER(ActivityBattleLeague, ActivityBattleLeagueMainView)

// ---- the event ----

void ActivityBattleLeague::OnAddPushCommandHandler() {
    AddPushHandler("battle.league.start.fight.alert",
                   {this, [](const SFSObject& push) {
                        const int32_t left = push.EnsureGetInt("t") - TimeHelper::GetWorldTimestampInSec();
                        // "The league's battle begins in {0} {0:minute|minutes}!"
                        UIManager::CreateAnnounceToast(Lang::GetString("166036", left / 60));
                    }});
}

std::string ActivityBattleLeague::GetTipStr() {
    // "Alliances of all kingdoms fight for the bunkers of a map of their..."
    return Lang::GetString("season_pvp_1", MinSignInCount, MinSignInPower, MaxSignInCount, mP1, mP2, mP3, P4);
}

// ---- requests ----

void ActivityBattleLeague::Ask(const char* command, Callback<SFSObject> onReply,
                               const std::function<void(Command&)>& fill) {
    if (!Me().IsInAlliance()) return;
    Command request = Request(command).Loading();
    if (fill) fill(request);
    request.Send(std::move(onReply));
}

void ActivityBattleLeague::GetStageInfo(Callback<> callback) {
    const auto onReply = [this, callback](const SFSObject& reply) {
        CurStage = Stage{reply.EnsureGetInt("i")};
        StageEndTime = reply.EnsureGetLong("end_time") / 1000;
        MinSignInCount = reply.EnsureGetInt("l_m_c");
        MaxSignInCount = reply.EnsureGetInt("max_c");
        MinSignInPower = reply.EnsureGetLong("l_p");
        mP1 = reply.EnsureGetUtfString("p1");
        mP2 = reply.EnsureGetUtfString("p2");
        mP3 = reply.EnsureGetUtfString("p3");
        P4 = reply.EnsureGetUtfString("j_l_c");
        callback();
    };
    Ask("battle.league.stage.info.get", {this, onReply});
}

void ActivityBattleLeague::GetSignInMemberList(Callback<> callback) {
    const auto onReply = [this, callback](const SFSObject& reply) {
        SignInUids.clear();
        for (const SFSObject& member : reply.GetSFSArray("s_u").Objects())
            SignInUids.push_back(member.EnsureGetUtfString("uid"));
        callback();
    };
    Ask("battle.league.sign.up.user.get", {this, onReply});
}

void ActivityBattleLeague::SignIn(const std::vector<std::string>& uids, Callback<> callback) {
    const auto onSignedUp = [this, uids, callback] {
        SignInUids = uids;
        SignInChanged.OnNext();
        callback();
    };
    Request("battle.league.sign.up").PutSFSArray("u_s", uids).Waiting().Send({this, onSignedUp});
}

void ActivityBattleLeague::GetBattleInfo(Callback<SFSObject> callback) {
    Ask("battle.league.fight.detail", {this, [this, callback](const SFSObject& reply) {
                                           IsInBattleList = reply.EnsureGetBool("is_s");
                                           callback(reply);
                                       }});
}

void ActivityBattleLeague::GetBattleHistoryData(Callback<> callback) {
    const auto onReply = [this, callback](const SFSObject& reply) {
        reply.Take("h", BattleHistoryList);
        callback();
    };
    Ask("battle.league.history.battle", {this, onReply});
}

void ActivityBattleLeague::GetBattleRankData() {
    Ask("battle.league.league.rank", {this, [this](const SFSObject& reply) {
                                          reply.Take("a_rank", BattleRankList);
                                          WinCount = reply.EnsureGetInt("m_c");
                                          BattleCount = reply.EnsureGetInt("m_a");
                                          RewardsChanged.OnNext();
                                      }});
}

// ---- the alliances that have signed up, page by page ----

void ActivityBattleLeague::ForgetSignInList() {
    SignInData->RankingList.clear();
    mCurAllianceRankPage = 0;
    mIsLastPage = false;
}

void ActivityBattleLeague::GetSignInList(Callback<> callback) {
    if (mIsLastPage) return;
    Ask("battle.league.sign.up.rank",
        {this, [this, callback](const SFSObject& reply) { OnSignInList(reply, callback); }},
        [this](Command& request) { request.PutInt("page", mCurAllianceRankPage); });
}

void ActivityBattleLeague::OnSignInList(const SFSObject& reply, const Callback<>& callback) {
    constexpr size_t countPerPage = 50;
    constexpr EnumRankType type = EnumRankType::AllianceBattleLeagueRanking;
    const SFSArray page = reply.GetSFSArray("allianceRankReward");
    const std::string own = Me().AllianceId.Value();
    size_t told = 0;
    SignInData->RankType = type;
    SignInData->MyRanking = 0;
    for (const SFSObject& element : page.Objects()) {
        const Ref<RankingInfoModel> alliance = Make<RankingInfoModel>();
        alliance->ParseFrom(element);
        alliance->AllianceName = alliance->Name;  // which the rows of alliances show
        alliance->RankType = type;
        if (alliance->Uid.empty()) continue;  // ours tells none like that; its page would count as the last
        SignInData->RankingList.push_back(alliance);
        ++told;
    }
    for (const Ref<RankingInfoModel>& alliance : SignInData->RankingList)
        if (alliance->Uid == own) SignInData->MyRanking = alliance->Ranking;
    reply.Take("m_r", SignInData->MyRanking);  // his alliance may be on a later page
    mIsLastPage = told < countPerPage;
    mCurAllianceRankPage = static_cast<int32_t>(SignInData->RankingList.size() / countPerPage);
    callback();
}

// ---- tasks ----

void ActivityBattleLeague::GetTaskList(bool ofAchivements) {
    if (!Me().IsInAlliance()) return;
    const auto onTasks = [this, ofAchivements](const SFSObject& reply) {
        auto& list = ofAchivements ? AchivementList : SingleTaskList;
        reply.Take("l", list);
        for (const auto& task : list) task->IsAchivement = ofAchivements;
        if (ofAchivements) SortByKey(list, [](const auto& task) { return task->Received; });
        if (ofAchivements) RefreshBulb();
        RewardsChanged.OnNext();
    };
    Request("battle.league.task.info.get").PutInt("t", ofAchivements ? 0 : 1).Loading().Send({this, onTasks});
}

void ActivityBattleLeague::GetTaskRwd(int32_t id) {
    const auto onClaimed = [this, id] {
        for (const auto& task : AchivementList)
            if (task->Id == id) task->Received = true;
        RefreshBulb();
        RewardsChanged.OnNext();
    };
    Request("battle.league.task.rwd.get").PutInt("id", id).Waiting().Send(Rewarding("rwd", {this, onClaimed}));
}

void ActivityBattleLeague::RefreshBulb() {
    Info.Bulb.SetValue(std::ranges::any_of(AchivementList, [](const auto& task) { return task->CanReceive(); }));
}

// ---- what he does ----

void ActivityBattleLeague::GotoBattle() {
    if (!Me().IsInAlliance()) return;
    // "Heal your wounded troops first."
    if (AllianceBattles::AllianceBattleActivity::HasWounded()) return ToastOf("season_pvp_46");
    // "Call your troops home first."
    if (Queues().IsQueueRunning(EnumQueueType::WORLD_MARCH)) return ToastOf("season_pvp_53");
    Systems().WorldMap()->CrossServerController().MoveCityToOtherBattleField(0, {}, EnumCrossServerType::BattleLeague);
}

void ActivityBattleLeague::ShowSignInPopup(bool wantSignin) {
    const std::string alliance = AllianceMemberCtrl::GetOwnAllianceID();
    if (alliance.empty()) return;
    const bool isLeader = Me().AllianceRank == AllianceRankType::Rank_5;
    if (wantSignin && !isLeader) return ToastOf("season_pvp_2");  // "Only the leader of your..."
    const auto onMembers = [this, wantSignin](const auto& members) {
        if (Page()) OnGetAllianceDataCallback(wantSignin, *members);
    };
    UIManager::ShowWaitInterface();
    Systems().Alliance()->MemberCtrl.RequestAllMemberList(alliance, {this, onMembers}, "",
                                                          {this, [] { UIManager::HideWaitInterface(); }});
}

void ActivityBattleLeague::OnGetAllianceDataCallback(bool wantSignin, const AllianceMemberListData& data) {
    RefList<AllianceMemberModel> members = data.AllianceMemberList;
    const int64_t power = Systems().Alliance()->AllianceMgr.MyAlliance->Fightpower;
    // "Your alliance needs at least {0} {0:member|members}."
    if (wantSignin && std::ssize(members) < MinSignInCount)
        return void(UIManager::CreateConfirmAlert(Lang::GetString("season_pvp_3", MinSignInCount)));
    // "Your alliance needs a power of {0:N0}."
    if (wantSignin && power < MinSignInPower)
        return void(UIManager::CreateConfirmAlert(Lang::GetString("season_pvp_4", MinSignInPower)));
    SortByKey(members, [](const auto& member) { return -member->Power; });
    RefList<AllianceBattles::AllianceBattleMemberInfoModel> shown;
    for (const Ref<AllianceMemberModel>& member : members) {
        const bool isIn = std::ranges::count(SignInUids, member->Uid) > 0;
        if (IsSignIn() && !isIn) continue;
        const auto info = shown.emplace_back(Make<AllianceBattles::AllianceBattleMemberInfoModel>());
        info->Uid = member->Uid;
        info->Name = member->Name;
        info->PicVer = member->PicVer;
        info->P = member->Power;
        info->S = isIn;
    }
    OpenAlert<ActivityBattleLeagueSignInDialog>()->SetData(shown);
}

}  // namespace BattleLeagues
