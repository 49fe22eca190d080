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
        mGuide.AddIdentify(mCloseButton, {Idientify_Index_Enum::Chaptertaskview_5040});
    }
    void OnInitializeComponent() override;
    void ShowChapter();
    void ShowTitle(const ChapterQuestController& chapter);
    void ShowTasks(const ChapterQuestController& chapter);
    void OnClickClaim();
    void OnRewarded();

    Ref<Node> mCloseButton, mTasks, mRewardPart;
    Ref<UIHotImage> mSpeaker;
    Ref<StyledText> mTitle, mSpeech, mPlace, mLockText;
    Ref<RewardCardRow> mRewards;
    Ref<StyledButton> mClaimButton;
    int32_t mRowWithHand = -1;  // -1: none
};
