#pragma once
// The ladder's stage with its five cities.

#include "ui/bars/UIActionBarBaseView.h"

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

}  // namespace Ladder
