/*
 * Shows how far the current room is from its next reward, or a help button if there is none to
 * show. Each show, a change of the room or of StageViewFlag, and the refresh message all lead to
 * ShowStage, which redraws everything from the room's data.
 */
#include "battle/campaign/views/StageReward.h"

#include "app/specs/GameHelpSpec.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "battle/campaign/ClimbTowerRooms.h"
#include "battle/campaign/RTSZone.h"
#include "battle/campaign/RTSZoneLayer.h"
#include "battle/campaign/ZoneMessages.h"
#include "battle/campaign/views/RTSStageReward.h"
#include "engine/reactive/MessageBroker.h"
#include "ui/ViewParts.h"
#include "ui/effects/AdvancedImage.h"

namespace {

struct NextStageReward {
    int32_t Goal = 0;
    bool IsReady = false;
};

// The first reward that he can claim; otherwise the next one to reach.
NextStageReward NextRewardOf(const RTSStageData& stage) {
    // With rewards at 5, 10 and 15 and a progress of 7, an unclaimed 5 is returned as ready; once
    // it is claimed, the goal is 10. If all are claimed, the goal stays at MaxProgress.
    int32_t goal = stage.MaxProgress;
    for (const auto& [index, reward] : stage.Data) {
        if (reward.IsClaimed()) continue;
        if (stage.CurProgress >= reward.MaxProgress) return {reward.MaxProgress, true};
        goal = std::min(goal, reward.MaxProgress);
    }
    return {goal, false};
}

}  // namespace

void StageReward::OnBind(Binder& node) {
    node("mContent", mContent, [] {
        if (Ptr<RTSZoneProvider> zone = RTSZone::Provider()) RTSStageReward::Open(zone->CurrentRoom.Value());
    });
    node("mContent/mSprStage", mChest);
    node("mContent/mAniStage", mReadyGlow);
    node("mContent/mLayerProgress/mSprProgress", mProgressBar);
    node("mContent/mlblProgressValue", mProgress);
    node("mNodeHelp", mHelpButton, [] { GameHelpSpec::ShowHelpTips(Lang::GetString("rts_climb_desc")); });
}

void StageReward::OnInitializeComponent() {
    Ptr<RTSZoneProvider> zone = RTSZone::Provider();
    if (!zone) return;
    zone->StageViewFlag.Subscribe({this, &StageReward::ShowRoomIf}).AddTo(Disposables());
    zone->CurrentRoom.Subscribe({this, [this](EnumClimbRoom) { ShowRoom(); }}).AddTo(Disposables());
    // Passes true without asking StageViewFlag.
    MessageBroker::Receive<RTSStageRefreshMessage>({this, [this](const RTSStageRefreshMessage&) { ShowRoomIf(true); }})
        .AddTo(Disposables());
}

void StageReward::OnShow() {
    UIItem::OnShow();
    ShowRoom();
}

void StageReward::ShowRoom() {
    Ptr<RTSZoneProvider> zone = RTSZone::Provider();
    ShowRoomIf(zone && zone->StageViewFlag.Value());
}

void StageReward::ShowRoomIf(bool isKnown) {
    Ptr<RTSZoneProvider> zone = RTSZone::Provider();
    // Without data, null makes ShowStage hide the chest.
    ShowStage(isKnown && zone ? zone->ZoneLayer()->RoomContainer->GetRoomStageData(zone->CurrentRoom.Value())
                              : nullptr);
}

void StageReward::ShowStage(Ptr<const RTSStageData> stage) {
    const NextStageReward next = stage ? NextRewardOf(*stage) : NextStageReward();
    // With everything claimed and the progress at its maximum, say 15 of 15, this is false and the
    // help button appears.
    const bool hasReward = stage && (next.IsReady || stage->CurProgress < next.Goal);
    mContent->SetActive(hasReward);
    mHelpButton->SetActive(!hasReward);
    if (!hasReward) return;
    // Capped at the goal: a progress of 7 with a reward ready at 5 reads "5/5".
    const int32_t reached = std::min(stage->CurProgress, next.Goal);
    // A goal of 0 counts as full, which avoids dividing by zero.
    const float filledPart = next.Goal > 0 ? static_cast<float>(reached) / static_cast<float>(next.Goal) : 1;
    mChest->SetSprite(SpriteCollectionManager::GetSprite("rts_stage_box_reward"));
    mProgressBar->SetSprite(SpriteCollectionManager::GetSprite(next.IsReady ? "hv_progress_1" : "S_JDTlan1"));
    // The bar fills by its width: 7 of 10 scales it to 0.7.
    mProgressBar->GetNode()->SetLocalScale({filledPart, 1, 1});
    mReadyGlow->SetActive(next.IsReady);
    mProgress->SetText(Format("{0}/{1}", reached, next.Goal));
}
