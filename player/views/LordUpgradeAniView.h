#pragma once
// The lord has reached a new level: what it brings, and a way to the talents.

#include "config/types/GuideTarget.h"
#include "ui/alerts/UIAlertBody.h"

class AdvancedImage;
class RewardCardRow;

class LordUpgradeAniView : public UIAlertBody {
public:
    static void Open();

private:
    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override {
        mGuide.AddIdentify(mGoButton, {Idientify_Index_Enum::Lordupgradeaniview_Goto_7250100});
    }
    void OnInitializeComponent() override;
    void Claim();
    void StartLessonOf(int32_t level);

    Ref<AdvancedImage> mMedal;
    Ref<StyledText> mTitle, mPower, mTalentPoints;
    Ref<RewardCardRow> mRewards;
    Ref<Node> mGoButton;
};
