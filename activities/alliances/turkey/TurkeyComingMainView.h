#pragma once
// The event's page: how to start it, and then its waves, scores and rankings.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class ActivityRankRewardAllianceView;
class ActivityRankRewardPlayerView;
class ActivityReadyPreView;

namespace TurkeyComing {

class TurkeyComingActivity;
class TurkeyComingDetail;
class TurkeyComingScore;

class TurkeyComingMainView : public UIItem {
public:
    TurkeyComingMainView();

private:
    enum Tab { WaveTab, ScoreTab, PlayerRankTab, AllianceRankTab };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnAlliance();
    void Refresh();
    void ShowReady();
    void ShowTab();
    template <class PART>
    bool ShowPart(Ref<PART>& part, bool isShown);
    void OnTabChanged(int32_t index);
    void OnClickStart();

    const Ref<TurkeyComingActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<Node> mPreviewPage, mEventPage, mContent;
    Ref<UIHotImage> mPoster;
    Ref<StyledTabView> mTabs;
    Ref<ActivityReadyPreView> mReadyPreview;
    Ref<TurkeyComingDetail> mWaves;
    Ref<TurkeyComingScore> mScores;
    Ref<ActivityRankRewardPlayerView> mDayRankView;             // despite their names, both rankings are
    Ref<ActivityRankRewardAllianceView> mWeekAllianceRankView;  // those of the whole event
};

}  // namespace TurkeyComing
