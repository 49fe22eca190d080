/*
 * Declares an event page that switches between three tabs, for prizes, points and ranking,
 * together with an alert for a big reward. The page keeps hold of its activity and of the nodes it
 * binds, while the alert is opened through a static function that takes the rewards and a score.
 */
#pragma once
// The hammers' page: the prizes, the points with their stages, and the ranking.

#include "activities/draws/luckybeaten/LuckyBeatenActivity.h"
#include "ui/alerts/UIAlertBody.h"

// Forward declarations are enough here, because the header only holds Refs to these types.
class ActivityCommonTimeNode;
class ActivityRankRewardPlayerView;
class ActivityScoreRewardView;
class RewardCardRow;

namespace LuckyBeaten {

class ActivityLuckyBeaten : public UIItem {
public:
    ActivityLuckyBeaten();

private:
    enum Tab { PrizesTab, PointsTab, RankingTab };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowTab(int32_t index);

    // ---- the prizes ----
    void RefreshView();
    void ShowPrizes();
    void AimAt(int32_t prizeIndex);
    void Strike(const LuckyBeatenHammerModel& hammer);
    void PlayStrike(const LuckyRewardMessage& strike);

    void OnScores(const SFSObject& data);

    const Ref<ActivityLuckBeatenMain> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    Ref<Node> mDraw, mScores, mRanks, mStages, mPrizes, mHammers, mHammer;
    Ref<UIHotImage> mHammerImage, mPoster;
    Ref<ActivityScoreRewardView> mScoreView;
    Ref<ActivityRankRewardPlayerView> mRankView;
};

// The big reward.
class ActivityLuckyBeatenBigRewardView : public UIAlertBody {
public:
    static void Open(const ItemPresenterInfoList& rewards, int32_t score);

private:
    void OnBind(Binder& node) override;

    Ref<StyledText> mScoreText;
    Ref<RewardCardRow> mRewards;
};

}  // namespace LuckyBeaten
