#pragma once
// The professions that he doesn't have, one at a time, and the choice of one.

#include "player/profession/PlayerAgentInfo.h"
#include "ui/core/UIObject.h"
#include "ui/items/ItemPresenterInfo.h"

class PlayerAgentInfoView : public UIItem {
public:
    Callback<> OnDone;  // he has chosen one, or goes back to his own

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void SwitchAgent(int32_t index);
    void ShowAgentData(const PlayerAgentInfo& agent);
    void OnClickMoreSkillInfo();
    void OnClickConfirm();
    void OnGetReturnResponse(ItemPresenterInfoList returned);
    void PayForChange();
    void DoChooseAgent();

    Ref<AdvancedImage> mBackground, mIcon;
    Ref<UIHotImage> mPoster;
    Ref<Node> mLeftArrow, mRightArrow, mChangeButton;
    Ref<StyledText> mName, mDescription;
    RefList<AdvancedImage> mSkillIcons;
    RefList<StyledText> mSkillTexts;
    RefList<PlayerAgentInfo> mAgents;
    int32_t mShownAgent = 0;
};
