#pragma once
// The rankings: who leads each, the whole list of one, and the league.

#include <vector>

#include "app/KelBaseSystem.h"
#include "player/ranks/LeagueRankModels.h"
#include "player/ranks/RankModels.h"

class RankListView;
class RankSystem;

class RankDataProvider : public KelSystemController<RankSystem> {
public:
    using KelSystemController::KelSystemController;
    using Entries = RefList<RankingInfoModel>;

    int64_t MonthEndTime = 0;  // of the monthly rankings, told with the leaders; 0 until then

    // ---- the leaders, by kind. They are asked for when those at hand are older than ten seconds ----
    void GetTopOneDataList(EnumRankForWho who, EnumRankInWhen inWhen, EnumRankScope scope, Callback<Entries> onList,
                           const std::vector<EnumRankType>& exclude = {});
    void GetHotMonthlyTopDataList(Callback<Entries> onList);
    using RankFilter = Function<bool, EnumRankType>;
    static RankFilter FilterByTypeAttribute(EnumRankForWho who, EnumRankInWhen inWhen, EnumRankScope scope,
                                            const std::vector<EnumRankType>& exclude = {});
    void GetTopOneListByFilter(RankFilter filter, Callback<Entries> onList) const;  // only of those at hand
    void RequestDailyTopFromServer(Callback<> onRankingList);                       // with the quiz, even if it is off

    // ---- one ranking; for a kind that the server doesn't list nothing happens ----
    void RequestDetailRanking(EnumRankType rankType, Callback<Ref<RankListModel>> onRanking);
    static int32_t CurrentLadderRank();  // of the group in which he climbs; 1 without the ladder's event

    // ---- the league; nothing happens while its event is closed ----
    void RequestLeagueRankInfoData(Callback<Ref<LeagueRankViewModel>> onLeague);
    static bool IsLeagueOpen();
    bool IsLeagueHasData() const { return mLeagueModel->IsNotEmpty; }
    int32_t GetCurLeagueStage() const { return mLeagueModel->CurStage; }
    bool IsLeagueLastSection() const;  // and the closing phase has begun

private:
    void DeliverLeaders(RankFilter filter, Callback<Entries> onList);
    void RequestLatestTopFromServer(Callback<> onStored);
    void RequestTop(Callback<> onStored, bool withQuiz);
    void StoreLatestTop(const SFSObject& reply, bool withQuiz);

    Entries mLeaders;
    int64_t mLeadersUpdateTime = 0;
    Ref<LeagueRankViewModel> mLeagueModel = Make<LeagueRankViewModel>();
};

class RankSystem : public KelBaseSystem {
public:
    using KelBaseSystem::KelBaseSystem;

    Ref<RankDataProvider> DataProvider;

    void ShowRankView();
    Ref<RankListView> ShowRankListView(EnumRankType rankType);
    void ShowPlayerInfoBtnView(const RankingInfoModel& entry);
    void ShowAllianceDetailViewByUid(const RankingInfoModel& entry);
    static std::string GetChatFrameIcon(const std::string& chatFrame);  // empty when it has none

    void OnLoaded() override;
    void OnAllSystemsInitialized() override {  // the page asks at once whether the league has ended
        DataProvider->RequestLeagueRankInfoData(nullptr);
    }
};
