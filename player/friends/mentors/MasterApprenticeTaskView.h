#pragma once
// The tasks of the player as a master, or as an apprentice, with the big reward above them.

#include "ui/core/UIObject.h"

struct MasterApprenticeTaskModel;
class ParticleSystem;
class RewardCardRow;

class MasterApprenticeTaskView : public UIItem {
public:
    void ShowTasksOf(bool asMaster);

private:
    void OnBind(Binder& node) override;
    void AskAgain();
    void ShowAgain() { ShowTasksOf(mIsMaster); }
    void ShowMasterLevel();
    void ShowApprenticeBox();
    void ShowRowsOfTasks();
    void Claim(const MasterApprenticeTaskModel& task);
    void OnClickBox();

    bool mIsMaster = true;
    Ref<Node> mMasterPart, mApprenticePart, mBox, mShine, mRewardPart;
    Ref<StyledText> mMasterName, mMasterLevel, mMasterExperience, mProgressText;
    Ref<Slider> mProgress;
    Ref<RewardCardRow> mMasterRewards;
    Ref<StyledButton> mClaimButton;
    Ref<TableView> mTasks;
};
