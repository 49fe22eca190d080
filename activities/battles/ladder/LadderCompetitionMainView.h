#pragma once
// The ladder's stage with its five cities, and the nine boxes offered after a victory.

#include "ui/alerts/UIAlertBody.h"
#include "ui/bars/UIActionBarBaseView.h"
#include "ui/items/ItemPresenterInfo.h"

class RewardCardRow;

namespace Ladder {

class LadderCompetitionActivity;
class LadderCompetitionCity;

class LadderCompetitionMainView : public UIActionBarBaseView {
public:
    static constexpr const char* ASSET_GROUP_NAME = "LadderCompetitionActivity";

    LadderCompetitionMainView();
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnShow() override;
    void OnUnloaded() override;
    void RefreshView();
    void FitStage();
    void ShowCities();
    void OnBuyCities();
    void OnBuyChallenge();
    void OnReports();

    bool mHasAskedForNext = false;  // once for each opening
    const Ref<LadderCompetitionActivity> mActivity;
    Ref<UIHotImage> mGradeIcon;
    Ref<Slider> mProgress;
    Ref<StyledText> mOwnScore, mRank, mChallengeCount;
    Ref<CountdownLabel> mSeasonTimeLeft, mTimeToRefresh;
    Ref<Node> mCityParent, mReportRedDot;
    RefList<LadderCompetitionCity> mCities;
    bool mCitiesComeIn = false;  // the next ones slide to their places, as he has bought them
};

class LadderCompetitionNineRewardView : public UIAlertBody {
public:
    LadderCompetitionNineRewardView();
    static void Open();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void OnBox(int32_t index);
    void ShowReward(int32_t index, const ItemPresenterInfoList& rewards);

    static constexpr size_t BoxCount = 9;

    const Ref<LadderCompetitionActivity> mActivity;
    std::vector<Ref<Node>> mBoxes;
    std::vector<Ref<RewardCardRow>> mPrizes;
    Ref<StyledText> mFreeChances, mItemCount;
    bool mHasPaid = false;
    std::vector<bool> mIsOpen = std::vector<bool>(BoxCount);
};

}  // namespace Ladder
