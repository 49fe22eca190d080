#pragma once
// In the top bar of the campaign's map: a chest, and how far the room is from its next reward. Without one, a help button.

#include "ui/core/UIObject.h"

struct RTSStageData;

class StageReward : public UIItem {
public:
    StageReward() { SetAsset("uiactionbarviews"); }
    void ShowStage(Ptr<const RTSStageData> stage);

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnShow() override;
    void Refresh();
    void RefreshView(bool visible);

    Ref<Node> mContent, mAniStage, mNodeHelp;
    Ref<AdvancedImage> mSprStage, mSprProgress;
    Ref<StyledText> mLblProgressValue;
};
