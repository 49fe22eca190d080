#pragma once
// "Battle League": alliances of many kingdoms enter members, are matched, and fight for the bunkers of a map of their
// own (see BattleLeagueDataProvider).

#include "activities/alliances/battleleague/BattleLeagueModels.h"
#include "activities/framework/GameActivity.h"

class AllianceMemberListData;

namespace BattleLeagues {

class ActivityBattleLeague : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;
    using Stage = EnumActivityBattleLeagueStage;

    // ---- how it stands ----
    Stage CurStage = Stage::Idle;
    int64_t StageEndTime = 0;  // world seconds; 0: not known
    int32_t MinSignInCount = 0, MaxSignInCount = 0;
    int64_t MinSignInPower = 0;  // of the alliance
    std::string P4;              // matches needed for a place in the ranking
    std::vector<std::string> SignInUids;
    bool IsInBattleList = false;  // he is one of those who fight
    Subject<> SignInChanged;

    // ---- lists; each is empty until it is told ----
    Ref<RankListModel> SignInData = Make<RankListModel>();  // the alliances that have signed up
    RefList<ActivityBattleLeagueAllianceRankModel> BattleHistoryList, BattleRankList;
    RefList<ActivityBattleLeagueTaskModel> AchivementList, SingleTaskList;
    int32_t WinCount = 0, BattleCount = 0;  // of his alliance
    Subject<> RewardsChanged;

    // ---- requests; none without an alliance. The callback comes after a good reply ----
    void GetStageInfo(Callback<> callback);
    void GetSignInMemberList(Callback<> callback);
    void ForgetSignInList();                  // the next page is the first again
    void GetSignInList(Callback<> callback);  // the next page, if there is one
    void SignIn(const std::vector<std::string>& uids, Callback<> callback);
    void GetBattleInfo(Callback<SFSObject> callback);
    void GetBattleHistoryData(Callback<> callback);
    void GetBattleRankData();
    void GetTaskList(bool ofAchivements);
    void GetTaskRwd(int32_t id);

    void GotoBattle();  // or home again, if he is there
    bool IsSignIn() const { return !SignInUids.empty(); }
    void ShowSignInPopup(bool wantSignin);  // else it only lists who has signed up

    void OnAddPushCommandHandler() override;
    std::string GetTipStr() override;
    void RefreshPage() override { GetTaskList(/*ofAchivements=*/true); }

private:
    void Ask(const char* command, Callback<SFSObject> onReply, const std::function<void(Command&)>& fill = {});
    void OnSignInList(const SFSObject& reply, const Callback<>& callback);
    void OnGetAllianceDataCallback(bool wantSignin, const AllianceMemberListData& data);
    void RefreshBulb();

    std::string mP1, mP2, mP3;  // of its rules
    int32_t mCurAllianceRankPage = 0;
    bool mIsLastPage = false;
};

}  // namespace BattleLeagues
