#pragma once
// The tab of the board, around which his piece walks.

#include "ui/core/UIObject.h"

class ItemCardWithNumber;
class TweenSequence;

namespace GhostRichman {

class ActivityGhostRichman;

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
    void RollTo(int32_t steps);
    void Walk(int32_t from, int32_t to);
    void OnStop(int32_t reached, int32_t to);
    void EndWalk();

    const Ref<ActivityGhostRichman> mActivity;
    std::vector<Ref<Node>> mPositions;
    std::vector<Ref<ItemCardWithNumber>> mItems;  // the start's is always hidden
    Ref<Node> mPiece, mMaterials, mStepsPart;
    Ref<Node> mMask;  // takes all presses on the board during a walk
    Ref<AdvancedImage> mDice;
    Ref<StyledText> mThrowsLeft, mGameTips, mSteps;
    Ref<StyledButton> mStartButton;
    Ref<Node> mTaskRedDot, mStartRedDot;
    Ref<TweenSequence> mWalk;
    SerialDisposable mStepTimer;
};

}  // namespace GhostRichman
