#pragma once
// One main quest: its goal, its progress and its rewards, which he can claim there.

#include "progression/quests/QuestModel.h"
#include "ui/bars/UIActionBarBaseView.h"

class CommonSubTitle;
class QuestIcons;
class QuestProgressBar;

class QuestDetailView : public UIActionBarBaseView {
public:
    static void Open(const Ref<QuestModel>& quest);

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void Follow(const Ref<QuestModel>& quest);
    void ShowQuest();

    Ref<CommonSubTitle> mNameHeading, mRewardHeading;
    Ref<QuestIcons> mIcons;
    Ref<StyledText> mGoal;
    Ref<QuestProgressBar> mProgress;
    Ref<TableView> mRewards;
    Ref<StyledButton> mClaimButton;
    Ref<Node> mBusy;
    Ref<QuestModel> mQuest;
};
