#pragma once
// The chapter with its tasks and its reward, or with the level that it waits for.

#include "config/types/GuideTarget.h"
#include "ui/alerts/UIAlertBody.h"

class ChapterQuestController;
class RewardCardRow;

struct MessageChapterCellShowGuideHand {
    int32_t id = -1;  // the row, from 0, at which the hand points from the next showing on
};

class ChapterTaskView : public UIAlertBody {
    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override {
        mGuide.AddIdentify(mBtnClose, {Idientify_Index_Enum::Chaptertaskview_5040});
    }
    void OnInitializeComponent() override;
    void ShowView();
    void UpdateTitleNode(const ChapterQuestController& chapter);
    void UpdateTaskNode(const ChapterQuestController& chapter);
    void OnClickRewardBtn();
    void OnRewardSuccess();

    Ref<Node> mBtnClose, mNodeList, mRewardPart;
    Ref<UIHotImage> mSprNpc;
    Ref<StyledText> mLblTitle, mLblDesc, mLblStep, mLblLock;
    Ref<RewardCardRow> mRewards;
    Ref<StyledButton> mBtnReward;
    int32_t mGuideHandCellId = -1;
};
