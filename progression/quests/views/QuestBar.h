#pragma once
// The quests' pieces of the main screen.

#include "ui/main/IMainUIProperty.h"

class GuideHand;

// One line: the chapter with its progress, or else the quest that is recommended.
class QuestBar : public IMainUIProperty {
public:
    QuestBar() : IMainUIProperty(AtHome()) {}
    bool ShowView();  // whether there is anything to show

protected:
    virtual bool MayPoint() const { return true; }

    Ref<Node> mQuestNormalBg, mQuestCompleteBg, mTouchNode;

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void UpdateChapterTask();
    void ShowClaiming(bool is);
    void ShowTask(const std::string& name, bool complete);
    void OnClick();
    void GoToRecommendTask();
    void ShowChapterTaskView();
    bool PointsHere() const;  // whether the hand points at it now

    Ref<StyledText> mName;
    Ref<Node> mBusy;
    SerialDisposable mClaiming;
    Ref<GuideHand> mGuideHand;
    int32_t mIdleSeconds = 0;  // seconds since his last tap on the scene
    bool mComplete = false;
};

// The bar under the name that older lessons use. Those are switched off, and nobody makes one: the main screen has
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
    void OnClickBgImage();

    Ref<StyledText> mLblHint;
};
