#include "activities/alliances/battleleague/ActivityBattleLeague.h"

#include "activities/alliances/alliancebattle/AllianceBattleActivity.h"
#include "activities/alliances/battleleague/BattleLeagueSignUpViews.h"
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
    return Lang::GetString("season_pvp_1", MinSignInCount, MinSignInPower, MaxSignInCount, mHoursOfBattle, mMostMarches,
                           mRounds, P4);
}

// ---- requests ----

void ActivityBattleLeague::SendRequest(const char* command, Callback<SFSObject> onReply,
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
        mHoursOfBattle = reply.EnsureGetUtfString("p1");
        mMostMarches = reply.EnsureGetUtfString("p2");
        mRounds = reply.EnsureGetUtfString("p3");
        P4 = reply.EnsureGetUtfString("j_l_c");
        callback();
    };
    SendRequest("battle.league.stage.info.get", {this, onReply});
}

void ActivityBattleLeague::GetSignInMemberList(Callback<> callback) {
    const auto onReply = [this, callback](const SFSObject& reply) {
        SignInUids.clear();
        for (const SFSObject& member : reply.GetSFSArray("s_u").Objects())
            SignInUids.push_back(member.EnsureGetUtfString("uid"));
        callback();
    };
    SendRequest("battle.league.sign.up.user.get", {this, onReply});
}

void ActivityBattleLeague::SignIn(const std::vector<std::string>& uids, Callback<> callback) {
    const auto onSignedUp = [this, uids, callback] {
        SignInUids = uids;
        SignUpChanged.OnNext();
        callback();
    };
    Request("battle.league.sign.up").PutSFSArray("u_s", uids).Waiting().Send({this, onSignedUp});
}

void ActivityBattleLeague::GetBattleInfo(Callback<SFSObject> callback) {
    SendRequest("battle.league.fight.detail", {this, [this, callback](const SFSObject& reply) {
                                                   IsInBattleList = reply.EnsureGetBool("is_s");
                                                   callback(reply);
                                               }});
}

void ActivityBattleLeague::GetBattleHistoryData(Callback<> callback) {
    const auto onReply = [this, callback](const SFSObject& reply) {
        reply.Take("h", BattleHistoryList);
        callback();
    };
    SendRequest("battle.league.history.battle", {this, onReply});
}

void ActivityBattleLeague::GetBattleRankData() {
    SendRequest("battle.league.league.rank", {this, [this](const SFSObject& reply) {
                                                  reply.Take("a_rank", BattleRankList);
                                                  WinCount = reply.EnsureGetInt("m_c");
                                                  BattleCount = reply.EnsureGetInt("m_a");
                                                  RewardsChanged.OnNext();
                                              }});
}

// ---- the alliances that have signed up, page by page ----

void ActivityBattleLeague::ForgetSignUps() {
    SignInData->RankingList.clear();
    SignInData->MyRanking = 0;
    mNextPage = 0;
    mHasLastPage = false;
}

void ActivityBattleLeague::GetSignInList(Callback<> callback) {
    if (mHasLastPage) return;
    // A mouse wheel asks for the same page several times before it comes.
    const auto onPage = [this, callback, page = mNextPage](const SFSObject& reply) {
        if (page == mNextPage && !mHasLastPage) AddSignUps(reply);
        callback();
    };
    SendRequest("battle.league.sign.up.rank", {this, onPage},
                [this](Command& request) { request.PutInt("page", mNextPage); });
}

void ActivityBattleLeague::AddSignUps(const SFSObject& reply) {
    constexpr size_t countPerPage = 50;
    constexpr EnumRankType type = EnumRankType::AllianceBattleLeagueRanking;
    const SFSArray page = reply.GetSFSArray("allianceRankReward");
    const std::string ownAlliance = Me().AllianceId.Value();
    size_t told = 0;
    SignInData->RankType = type;
    if (page.Size() == 0) {
        mHasLastPage = true;
        return;
    }
    SignInData->MyRanking = 0;
    for (const SFSObject& element : page.Objects()) {
        const Ref<RankingInfoModel> alliance = Make<RankingInfoModel>();
        alliance->ParseFrom(element);
        alliance->AllianceName = alliance->Name;  // which the rows of alliances show
        alliance->RankType = type;
        if (alliance->Uid.empty()) continue;  // only live servers may send such a row; it isn't counted
        SignInData->RankingList.push_back(alliance);
        ++told;
    }
    for (const Ref<RankingInfoModel>& alliance : SignInData->RankingList)
        if (alliance->Uid == ownAlliance) SignInData->MyRanking = alliance->Ranking;
    reply.Take("m_r", SignInData->MyRanking);  // his alliance may be on a later page
    mHasLastPage = told < countPerPage;
    mNextPage = static_cast<int32_t>(SignInData->RankingList.size() / countPerPage);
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

// ---- the way to the battle, and the sign-up ----

void ActivityBattleLeague::GotoBattle() {
    if (!Me().IsInAlliance()) return;
    if (AllianceBattles::AllianceBattleActivity::HasWounded())
        return ToastOf("season_pvp_46");  // "Heal your wounded troops first."
    if (Queues().IsQueueRunning(EnumQueueType::WORLD_MARCH))
        return ToastOf("season_pvp_53");  // "Call your troops home first."
    Systems().WorldMap()->CrossServerController().MoveCityToOtherBattleField(0, {}, EnumCrossServerType::BattleLeague);
}

bool ActivityBattleLeague::IsLeader() { return Me().AllianceRank == AllianceRankType::Rank_5; }

bool ActivityBattleLeague::CheckPower() const {
    if (Systems().Alliance()->AllianceMgr.MyAlliance->Fightpower >= MinSignInPower) return true;
    // "Your alliance needs a power of {0:N0}."
    UIManager::CreateConfirmAlert(Lang::GetString("season_pvp_4", MinSignInPower));
    return false;
}

void ActivityBattleLeague::ShowSignInPopup(bool toSignUp) {
    const std::string alliance = AllianceMemberCtrl::GetOwnAllianceID();
    if (alliance.empty()) return;
    if (toSignUp && !IsLeader()) return ToastOf("season_pvp_2");  // "Only the leader of your..."
    const auto onMembers = [this, toSignUp](const auto& members) {
        if (Page()) ShowMembers(toSignUp, *members);
    };
    UIManager::ShowWaitInterface();
    Systems().Alliance()->MemberCtrl.RequestAllMemberList(alliance, {this, onMembers}, "",
                                                          {this, [] { UIManager::HideWaitInterface(); }});
}

void ActivityBattleLeague::ShowMembers(bool toSignUp, const AllianceMemberListData& data) {
    RefList<AllianceMemberModel> members = data.AllianceMemberList;
    if (toSignUp && !HasEnoughMembers(std::ssize(members)))
        return void(
            UIManager::CreateConfirmAlert(Lang::GetString("season_pvp_3", MinSignInCount)));  // "Your alliance..."
    if (toSignUp && !CheckPower()) return;
    SortByKey(members, [](const auto& member) { return -member->Power; });
    RefList<AllianceBattles::AllianceBattleMemberInfoModel> rows;
    for (const Ref<AllianceMemberModel>& member : members) {
        const bool isFighter = std::ranges::count(SignInUids, member->Uid) > 0;
        if (IsSignIn() && !isFighter) continue;
        const auto info = rows.emplace_back(Make<AllianceBattles::AllianceBattleMemberInfoModel>());
        info->Uid = member->Uid;
        info->Name = member->Name;
        info->PicVer = member->PicVer;
        info->P = member->Power;
        info->S = isFighter;
    }
    OpenAlert<ActivityBattleLeagueSignInDialog>()->SetData(rows);
}

}  // namespace BattleLeagues
