/*
 * Shows the birthday model's rewards and has that model claim them, at a press of the button or at
 * the latest when the window is destroyed.
 */
#include "player/views/BirthdayDecoration.h"

#include "app/platform/PublishHelper.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "player/PlayerSystem.h"
#include "player/models/BirthDayModel.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"

void BirthdayDecoration::Open() { OpenAlert<BirthdayDecoration>(); }

void BirthdayDecoration::OnBind(Binder& node) {
    node("Content/Woman", mWoman)("Content/RewarList", mRewards);
    node("Bottom/BtnReward", mClaimButton, &BirthdayDecoration::OnClickReward);
}

void BirthdayDecoration::OnInitializeComponent() {
    constexpr size_t REWARD_NUM = 4;
    constexpr float REWARD_CELL_SIZE = 85;
    // On other channels the picture that the window came with stays.
    if (PublishHelper::IsKEL_CN_Channel()) mWoman->SetSprite(SpriteCollectionManager::GetSprite("guide_woman_cn"));
    mRewards->SetRewards(Systems().Player()->BirthDayModel.Rewards, REWARD_CELL_SIZE, REWARD_NUM);
}

void BirthdayDecoration::OnClickReward() {
    // The button changes only in RewardBack, which the model calls back, not at the press itself.
    Systems().Player()->BirthDayModel.SendGetReward({this, &BirthdayDecoration::RewardBack});
}

void BirthdayDecoration::RewardBack() {
    mClaimButton->SetInteractable(false);
    mClaimButton->SetButtonText(Lang::GetString("L00005"));  // "Claimed"
}

// He gets the present no matter how he closes this.
void BirthdayDecoration::OnDestroy() {
    UIAlertBody::OnDestroy();
    // No callback this time: RewardBack would change the button of a window that is going away.
    Systems().Player()->BirthDayModel.SendGetReward(nullptr);
}
