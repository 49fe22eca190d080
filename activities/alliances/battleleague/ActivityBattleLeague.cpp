/*
 * Keeps the player's view of the league: its stage and conditions, the alliances signed up, past
 * battles, ranking and tasks. A request's reply is copied into the public fields, and only then
 * does a callback or a Subject tell the page to read them. The sign-up leans on earlier replies:
 * its limits come from GetStageInfo and the fighters from GetSignInMemberList, so both should have
 * come before ShowSignInPopup. The list of alliances is fetched in pages and has its own state for
 * that.
 */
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

namespace {

constexpr EnumRankType signUpRanking = EnumRankType::AllianceBattleLeagueRanking;

Ref<RankingInfoModel> SignUpIn(const SFSObject& element) {
    const Ref<RankingInfoModel> alliance = Make<RankingInfoModel>();
    alliance->ParseFrom(element);
    alliance->AllianceName = alliance->Name;  // which the rows of alliances show
    alliance->RankType = signUpRanking;
    return alliance;
}

}  // namespace

// ---- the event ----

void ActivityBattleLeague::OnAddPushCommandHandler() {
    const auto announceFight = [](const SFSObject& push) {
        // Shown in whole minutes, rounded down: 299 seconds are announced as 4, and 59 as 0.
        const int32_t secondsLeft = push.EnsureGetInt("t") - TimeHelper::GetWorldTimestampInSec();
        // "The league's battle begins in {0} {0:minute|minutes}!"
        UIManager::CreateAnnounceToast(Lang::GetString("166036", secondsLeft / 60));
    };
    AddPushHandler("battle.league.start.fight.alert", {this, announceFight});
}

// The numbers are those of the last GetStageInfo; before its first reply the limits are 0 and the
// texts empty.
std::string ActivityBattleLeague::GetTipStr() {
    // "Alliances of all kingdoms fight for the bunkers of a map of their..."
    return Lang::GetString("season_pvp_1", MinSignInCount, MinSignInPower, MaxSignInCount, mHoursOfBattle, mMostMarches,
                           mRounds, P4);
}

// ---- requests ----

void ActivityBattleLeague::SendRequest(const char* command, Callback<SFSObject> onReply) {
    // Without an alliance nothing is sent and onReply never runs, so a caller must not wait for
    // it.
    if (Me().IsInAlliance()) Request(command).Loading().Send(std::move(onReply));
}

void ActivityBattleLeague::GetStageInfo(Callback<> callback) {
    const auto onStage = [this, callback](const SFSObject& reply) {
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
    SendRequest("battle.league.stage.info.get", {this, onStage});
}

void ActivityBattleLeague::GetSignInMemberList(Callback<> callback) {
    const auto onFighters = [this, callback](const SFSObject& reply) {
        // The reply is the full list, so the old one goes first. If it names nobody, IsSignIn
        // turns false.
        SignInUids.clear();
        for (const SFSObject& member : reply.GetSFSArray("s_u").Objects())
            SignInUids.push_back(member.EnsureGetUtfString("uid"));
        callback();
    };
    SendRequest("battle.league.sign.up.user.get", {this, onFighters});
}

void ActivityBattleLeague::SignIn(const std::vector<std::string>& uids, Callback<> callback) {
    // The reply's content isn't read: the uids that were sent become the fighters. They are stored
    // before SignUpChanged, so that whoever listens already finds them.
    const auto onSignedUp = [this, uids, callback] {
        SignInUids = uids;
        SignUpChanged.OnNext();
        callback();
    };
    Request("battle.league.sign.up").PutSFSArray("u_s", uids).Waiting().Send({this, onSignedUp});
}

void ActivityBattleLeague::GetBattleInfo(Callback<SFSObject> callback) {
    const auto onBattle = [this, callback](const SFSObject& reply) {
        IsInBattleList = reply.EnsureGetBool("is_s");
        callback(reply);
    };
    SendRequest("battle.league.fight.detail", {this, onBattle});
}

void ActivityBattleLeague::GetBattleHistoryData(Callback<> callback) {
    const auto onHistory = [this, callback](const SFSObject& reply) {
        reply.Take("h", BattleHistoryList);
        callback();
    };
    SendRequest("battle.league.history.battle", {this, onHistory});
}

void ActivityBattleLeague::GetBattleRankData() {
    const auto onRanks = [this](const SFSObject& reply) {
        reply.Take("a_rank", BattleRankList);
        WinCount = reply.EnsureGetInt("m_c");
        BattleCount = reply.EnsureGetInt("m_a");
        // This request has no callback; the page hears of the new ranking and counts through this
        // signal.
        RewardsChanged.OnNext();
    };
    SendRequest("battle.league.league.rank", {this, onRanks});
}

// ---- the alliances that have signed up, page by page ----

void ActivityBattleLeague::ForgetSignUps() {
    // A later page still on its way is dropped when it comes: if page 2 was asked for, its number
    // no longer matches 0.
    SignInData->RankingList.clear();
    SignInData->MyRanking = 0;
    mNextPage = 0;
    mHasLastPage = false;
}

void ActivityBattleLeague::GetSignInList(Callback<> callback) {
    // Past the last page the callback isn't called either.
    if (mHasLastPage || !Me().IsInAlliance()) return;
    // A mouse wheel asks for the same page several times before it comes.
    const auto onPage = [this, callback, page = mNextPage](const SFSObject& reply) {
        // The first copy of a full page moves mNextPage on, so later copies no longer match. A
        // short last page doesn't: 120 alliances leave it at 120 / 50 = 2, and only mHasLastPage
        // keeps the second copy out. The callback runs for dropped copies, too.
        if (page == mNextPage && !mHasLastPage) AddSignUps(reply);
        callback();
    };
    Request("battle.league.sign.up.rank").PutInt("page", mNextPage).Loading().Send({this, onPage});
}

void ActivityBattleLeague::AddSignUps(const SFSObject& reply) {
    constexpr size_t countPerPage = 50;
    const SFSArray page = reply.GetSFSArray("allianceRankReward");
    RefList<RankingInfoModel>& alliances = SignInData->RankingList;
    const size_t countBefore = alliances.size();
    SignInData->RankType = signUpRanking;
    // Comes if there are no alliances, or if their number is a multiple of 50: the page before was
    // full and couldn't tell that it was the last.
    if (page.Size() == 0) {
        mHasLastPage = true;
        return;
    }
    for (const SFSObject& element : page.Objects()) alliances.push_back(SignUpIn(element));
    // Only live servers may send such a row; it isn't counted.
    std::erase_if(alliances, [](const Ref<RankingInfoModel>& alliance) { return alliance->Uid.empty(); });
    SignInData->MyRanking = 0;
    for (const Ref<RankingInfoModel>& alliance : alliances)
        if (alliance->Uid == Me().AllianceId.Value()) SignInData->MyRanking = alliance->Ranking;
    reply.Take("m_r", SignInData->MyRanking);  // his alliance may be on a later page
    // From 100 to 120 alliances are 20 new ones, fewer than 50, so no page follows. From 50 to 100
    // is a full page, and the next is 100 / 50 = 2, as pages count from 0.
    mHasLastPage = alliances.size() - countBefore < countPerPage;
    mNextPage = static_cast<int32_t>(alliances.size() / countPerPage);
}

// ---- tasks ----

void ActivityBattleLeague::GetTaskList(bool ofAchivements) {
    if (!Me().IsInAlliance()) return;
    const auto onTasks = [this, ofAchivements](const SFSObject& reply) {
        auto& list = ofAchivements ? AchivementList : SingleTaskList;
        reply.Take("l", list);
        // Both kinds come from one command, so each task is marked by the list that was asked for.
        for (const auto& task : list) task->IsAchivement = ofAchivements;
        if (ofAchivements) {
            // False sorts before true, so claimed achievements go to the end.
            SortByKey(list, [](const auto& task) { return task->Received; });
            RefreshBulb();
        }
        RewardsChanged.OnNext();
    };
    Request("battle.league.task.info.get").PutInt("t", ofAchivements ? 0 : 1).Loading().Send({this, onTasks});
}

void ActivityBattleLeague::GetTaskRwd(int32_t id) {
    const auto onClaimed = [this, id] {
        // The claim is marked in the list at hand, without fetching it anew, and before the bulb
        // is worked out again. The task keeps its place until the next GetTaskList sorts it to the
        // end.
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
    // Any member may see the list; only the sign-up asks for the leader.
    if (toSignUp && !IsLeader()) return ToastOf("season_pvp_2");  // "Only the leader of your..."
    const auto onMembers = [this, toSignUp](const auto& members) {
        // The members come later, and he may have closed the page by then.
        if (!Page()) return;
        if (toSignUp && !CheckCanSignUp(std::ssize(members->AllianceMemberList))) return;
        ShowMembers(members->AllianceMemberList);
    };
    UIManager::ShowWaitInterface();
    Systems().Alliance()->MemberCtrl.RequestAllMemberList(alliance, {this, onMembers}, "",
                                                          {this, [] { UIManager::HideWaitInterface(); }});
}

bool ActivityBattleLeague::CheckCanSignUp(int64_t memberCount) const {
    // Power is checked only if there are enough members, so at most one alert opens.
    if (HasEnoughMembers(memberCount)) return CheckPower();
    // "Your alliance needs at least {0}..."
    UIManager::CreateConfirmAlert(Lang::GetString("season_pvp_3", MinSignInCount));
    return false;
}

// Before the sign-up all members, later those who fight; the strongest first.
void ActivityBattleLeague::ShowMembers(RefList<AllianceMemberModel> members) {
    // The list is a copy, so sorting it leaves the caller's order alone. The minus puts the
    // greatest power first.
    SortByKey(members, [](const auto& member) { return -member->Power; });
    RefList<AllianceBattles::AllianceBattleMemberInfoModel> rows;
    for (const Ref<AllianceMemberModel>& member : members) {
        // Until the sign-up SignInUids is empty, so nobody is left out and S is false in each row.
        // Afterwards only members named there get a row.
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
