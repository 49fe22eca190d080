#pragma once
// The main view of the short campaign: its five levels, the button for the next fight, and the rewards collected over
// time.

#include "ui/core/UIObject.h"

class RTSEventEntries;
struct RTSDynamicGameLevelData;

class RTSPlugMainView : public UIItem {
public:
    static constexpr int32_t GAME_LEVEL_NUM = 5;  // shown of a chapter, at most

private:
    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override;
    void OnInitializeComponent() override;
    void RefreshView();
    void ShowPath(const RefList<RTSDynamicGameLevelData>& levels, bool isPassed);
    void ShowRewardStatus();
    void ShowGuideHand();
    void OnChallenge();

    Ref<Node> mPath, mLevels, mRewardButton, mChallengeButton, mHeroesButton, mPassedHint, mSideEntries;
    Ref<RTSEventEntries> mEvents;
    RefList<Node> mRewardPictures;
    Ref<Slider> mPathWon;
    SerialDisposable mHand;
};

// The version for new players: only the button to fight, after an introduction.
class RTSPlugMainViewGuideView : public UIItem {
    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override;
    void OnInitializeComponent() override;
    Ref<Node> mBottom, mChallengeButton;
};
