#pragma once
// The quests' pieces of the main screen.

#include "ui/main/IMainUIProperty.h"

class GuideHand;

// One line: the chapter with its progress, or else the quest that is recommended.
class QuestBar : public IMainUIProperty {
public:
    QuestBar() : IMainUIProperty(AtHome()) {}
    bool ShowView();  // returns whether there is a chapter or a quest to show

protected:
    virtual bool MayPoint() const { return true; }

    Ref<Node> mOpenBackground, mDoneBackground, mTouchArea;

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowChapter();
    void ShowClaiming(bool isClaiming);
    void ShowTask(const std::string& name, bool isClaimable);
    void OnClick();
    void ClaimOrGoToRecommended();
    void OpenChapter();
    bool PointsHere() const;  // whether the hand is to point at the bar now

    Ref<StyledText> mName;
    Ref<Node> mBusy;
    SerialDisposable mClaimSubscription;  // to the shown quest
    Ref<GuideHand> mGuideHand;
    int32_t mIdleSeconds = 0;  // seconds since his last tap on the scene
    bool mIsClaimable = false;
};

// The bar at which older lessons point. They are switched off, and nothing makes this bar: the main screen has
// UITaskDesItem.
class ChapterTaskUIMainItem : public QuestBar {
    void OnInitGuideObjIdentify() override;
};

// Says which level the next chapter waits for, until he has tapped it.
class ChapterTaskUnlockUIMainItem : public IMainUIProperty {
public:
    ChapterTaskUnlockUIMainItem() : IMainUIProperty(AtHome()) {}
    bool VisibleCondition() const override;
    void ShowView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnClickHint();

    Ref<StyledText> mHint;
};
