#pragma once
// Three buttons of the right-hand column. At most one is shown: the question whether somebody is playing, otherwise the
// throne's treasure, otherwise the reward for being online. Rewards count down, and bounce when they are ready.

#include <optional>

#include "ui/main/IMainUIProperty.h"

class TimeRewardEnter : public MainEntryItem {
public:
    TimeRewardEnter();

    bool VisibleCondition() const override { return CurrentFace().has_value(); }
    void OnResume();  // when the main screen is open again: a ready reward bounces at once

protected:
    enum class Look { Counting, Ready, Verification };
    struct Face {
        TimeRewardEnter::Look Look;
        std::string Text;
    };
    virtual std::optional<Face> CurrentFace() const = 0;  // none: it hides
    void OnInitializeComponent() override;

    RefList<AdvancedImage> mPictures{2};  // of a reward, while it counts down and once it is ready

private:
    void OnBind(Binder& node) override;
    void OnTick();

    RefList<Node> mFaces{3};
    RefList<StyledText> mTexts{3};
    std::optional<Look> mShownLook;  // none while it hides
};

class OnlineRewardEnter : public TimeRewardEnter {
    std::optional<Face> CurrentFace() const override;
    void OnPress() override;
};

class ThroneTreasureEnter : public TimeRewardEnter {
    void OnInitializeComponent() override;
    std::optional<Face> CurrentFace() const override;
    void OnPress() override;
};

class ResPedLarEnter : public TimeRewardEnter {
    std::optional<Face> CurrentFace() const override;
    void OnPress() override;
};
