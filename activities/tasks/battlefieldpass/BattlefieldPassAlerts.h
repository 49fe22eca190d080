#pragma once
// The windows of the pass: its best rewards, its price, and its rise after a gain of score.

#include "activities/tasks/battlefieldpass/BattlefieldPassModels.h"
#include "ui/alerts/UIAlertBody.h"

class LevelScoreBar;
class PackButton;
class TweenSequence;

namespace BattlefieldPass {

class BattlefieldPassActivity;

void ShowProgress(LevelScoreBar& bar, const BattlefieldPassInfoModel& pass);

class BattlefieldPassGrandPrizePreview : public UIAlertBody {
public:
    BattlefieldPassGrandPrizePreview();
    static void Open() { OpenAlert<BattlefieldPassGrandPrizePreview>(); }

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    const Ref<BattlefieldPassActivity> mActivity;
    Ref<UIHotImage> mPoster;
    Ref<StyledText> mOrdinaryTitle, mAdvancedTitle;
    Ref<Node> mOrdinaryRewards, mAdvancedRewards;
    Ref<StyledButton> mBuyPassButton;
};

// Offers two packs: the pass, and the pass with some levels.
class BuyBattlefieldPassView : public UIAlertBody {
public:
    BuyBattlefieldPassView();
    static void Open() { OpenAlert<BuyBattlefieldPassView>(); }

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    const Ref<BattlefieldPassActivity> mActivity;
    Ref<UIHotImage> mPoster;
    Ref<StyledText> mPassTitle, mPassPlusTitle;
    Ref<PackButton> mPassButton, mPassPlusButton;
};

// The bar moves from the old to the new score, level by level; then the window closes. A tap beside it skips to the
// end.
class BattlefieldPassLevelUpDialogView : public UIAlertBody {
public:
    static void Open(const PassProgress& before, const PassProgress& now);

private:
    void OnBind(Binder& node) override;
    void PlayRise(const PassProgress& before, const PassProgress& now);
    void AppendBar(double from, double to);
    void AppendClosing(double rest);
    void SetBar(double fill);
    void ShowLevelReached(int32_t level);
    void SkipToEnd();

    Ref<StyledText> mTitle;
    Ref<LevelScoreBar> mLevel;
    Ref<Node> mGlow, mBarEnd;
    Ref<TweenSequence> mAnimation;
    PassProgress mNow;
    bool mIsSkipped = false;
};

}  // namespace BattlefieldPass
