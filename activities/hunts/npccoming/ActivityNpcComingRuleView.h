#pragma once
// The tab of a boss: its rules, its places for the player's level or the time of its return, and its rewards.

#include "activities/hunts/npccoming/NpcComingActivity.h"
#include "ui/core/UIObject.h"

namespace NpcComings {

enum class ActivityNpcComingViewType;

class ActivityNpcComingRuleView : public UIItem {
public:
    ActivityNpcComingRuleView();

    void SetData(ActivityNpcComingViewType type);

private:
    void OnBind(Binder& node) override;
    void OnHide() override;
    void ShowFirstBoss(const NpcModel& boss);
    void ShowSecondBoss(const NpcModel& boss);
    void ShowThirdBoss(const Npc3Model& boss);
    void ShowDifficulty();
    void ShowPlacesForLevel(const NpcModel& boss);
    void ShowPlaces(const std::vector<int64_t>& places);
    void ShowReturn(int64_t worldTimeInMilliSec);
    void GoTo(int index);
    void ShowAward();

    const Ref<NpcComingActivity> mActivity;
    ActivityNpcComingViewType mType{};
    const int32_t mMainLevel;
    std::vector<int64_t> mPlaces;
    Ref<UIHotImage> mPoster;
    Ref<Node> mDifficultyPart, mPlacePart;
    Ref<StyledText> mAttacksLeft, mDifficulty, mLevels, mRules;
    std::vector<Ref<Node>> mPlaceButtons;
    std::vector<Ref<StyledText>> mCoordinates;
    Ref<CountdownLabel> mReturnTimeLeft;
};

}  // namespace NpcComings
