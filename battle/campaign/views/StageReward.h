#pragma once
// A chest in the top bar of the campaign's map, with the progress to the room's next reward. Without a reward there is
// a help button.

#include "ui/core/UIObject.h"

struct RTSStageData;

class StageReward : public UIItem {
public:
    void ShowStage(Ptr<const RTSStageData> stage);

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnShow() override;
    void ShowRoom();
    void ShowRoomIf(bool isKnown);  // by the server's data

    Ref<Node> mContent, mReadyGlow, mHelpButton;
    Ref<AdvancedImage> mChest, mProgressBar;
    Ref<StyledText> mProgress;
};
