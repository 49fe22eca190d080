#pragma once
// The dice board's page: a tab for the board, one for the offers of other players, one for the rewards.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class ItemCardWithNumber;
class TweenSequence;

namespace GhostRichman {

class ActivityGhostRichman;
struct ActivityGhostRichmanSingleExchangeModel;

class ActivityGhostRichmanGameView : public UIItem {
public:
    ActivityGhostRichmanGameView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnShow() override;
    void OnHide() override;
    void OnDestroy() override;
    void TellGains();
    void ShowMaterials();
    void RefreshView();
    void ShowCards();
    void OnClickStart();
    void OnClickExchange();
    void OnMoved(int32_t from, int32_t to);
    void Walk(int32_t from, int32_t to);
    void OnStop(int32_t reached, int32_t to);
    void EndWalk();

    const Ref<ActivityGhostRichman> mActivity;
    std::vector<Ref<Node>> mPositions;
    std::vector<Ref<ItemCardWithNumber>> mItems;  // the start's is always hidden
    Ref<Node> mPiece, mMaterials, mStepsPart;
    Ref<Node> mMask;  // takes all presses on the board during a walk
    Ref<StyledText> mThrowsLeft, mGameTips, mSteps;
    Ref<Node> mTaskRedDot, mStartRedDot;
    Ref<TweenSequence> mWalk;
    SerialDisposable mStepTimer;
};

class ActivityGhostRichmanExchangeView : public UIItem {
public:
    ActivityGhostRichmanExchangeView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnShow() override;
    void RefreshView();
    void OnClickCell(const Ref<ActivityGhostRichmanSingleExchangeModel>& offer);
    void Accept(const Ref<ActivityGhostRichmanSingleExchangeModel>& offer);

    const Ref<ActivityGhostRichman> mActivity;
    Ref<TableView> mOffers;
    Ref<Node> mNoOffers;
};

class ActivityGhostRichmanRewardView : public UIItem {
public:
    ActivityGhostRichmanRewardView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnShow() override;
    void RefreshView();

    const Ref<ActivityGhostRichman> mActivity;
    Ref<TableView> mOffers;
};

class ActivityGhostRichmanView : public UIItem {
public:
    ActivityGhostRichmanView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnTabChanged(int32_t index);

    const Ref<ActivityGhostRichman> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    Ref<ActivityGhostRichmanGameView> mGameView;
    Ref<ActivityGhostRichmanExchangeView> mExchangeView;
    Ref<ActivityGhostRichmanRewardView> mRewardView;
};

}  // namespace GhostRichman
