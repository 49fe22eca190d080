#pragma once
// "Battle League": alliances of many kingdoms enter members, are matched, and fight for the bunkers of a map of their
// own (see BattleLeagueDataProvider). "SignIn" in its names is the sign-up of an alliance.

#include "activities/alliances/battleleague/BattleLeagueModels.h"
#include "activities/framework/GameActivity.h"

class AllianceMemberModel;

namespace BattleLeagues {

class ActivityBattleLeague : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;
    using Stage = EnumActivityBattleLeagueStage;

    // ---- how it stands ----
    Stage CurStage = Stage::Idle;
    int64_t StageEndTime = 0;             // world seconds; 0: not known
    int32_t MinSignInCount = 0;           // members whom an alliance needs to sign up
    int64_t MinSignInPower = 0;           // power that it needs
    int32_t MaxSignInCount = 0;           // members who may fight for it
    std::string P4;                       // battles that it needs for a place in the ranking
    std::vector<std::string> SignInUids;  // who fight for his alliance; none until it is signed up
    bool IsInBattleList = false;          // he is one of them
    Subject<> SignUpChanged;

    // ---- lists; each is empty until it is told ----
    Ref<RankListModel> SignInData = Make<RankListModel>();  // the alliances that have signed up
    RefList<ActivityBattleLeagueAllianceRankModel> BattleHistoryList, BattleRankList;
    RefList<ActivityBattleLeagueTaskModel> AchivementList, SingleTaskList;
    int32_t WinCount = 0, BattleCount = 0;  // of his alliance
    Subject<> RewardsChanged;

    // ---- requests; none without an alliance. The callback comes after a good reply ----
    void GetStageInfo(Callback<> callback);
    void GetSignInMemberList(Callback<> callback);
    void ForgetSignUps();                     // GetSignInList begins with the first page again
    void GetSignInList(Callback<> callback);  // the next page, if there is one
    void SignIn(const std::vector<std::string>& uids, Callback<> callback);
    void GetBattleInfo(Callback<SFSObject> callback);
    void GetBattleHistoryData(Callback<> callback);
    void GetBattleRankData();
    void GetTaskList(bool ofAchivements);
    void GetTaskRwd(int32_t id);  // claims an achievement

    void GotoBattle();  // or home again, if he is there
    bool IsSignIn() const { return !SignInUids.empty(); }
    void ShowSignInPopup(bool toSignUp);  // else it only lists who fights

    // ---- who can sign up ----
    static bool IsLeader();
    bool HasEnoughMembers(int64_t count) const { return count >= MinSignInCount; }
    bool CheckPower() const;  // tells him if his alliance is too weak

    void OnAddPushCommandHandler() override;
    std::string GetTipStr() override;
    void RefreshPage() override { GetTaskList(/*ofAchivements=*/true); }

private:
    void SendRequest(const char* command, Callback<SFSObject> onReply);
    void AddSignUps(const SFSObject& reply);
    bool CheckCanSignUp(int64_t memberCount) const;  // tells him why not
    void ShowMembers(RefList<AllianceMemberModel> members);
    void RefreshBulb();

    // Numbers for its rules, as the server formats them.
    std::string mHoursOfBattle, mMostMarches, mRounds;
    int32_t mNextPage = 0;  // of SignInData, from 0
    bool mHasLastPage = false;
};

}  // namespace BattleLeagues
