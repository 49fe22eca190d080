/*
 * Lets callers open the large card on a list or on a single hero, and keeps the state behind it.
 * All ways to open end in the version for lists, which may return null, so callers must check the
 * result before they set OnHeroCompose on it. mHero, mIndex and mPreview belong together and are
 * set by SwitchDisplay; the Show methods redraw the bound nodes from them.
 */
#pragma once
// One hero on the large card, with what can be done. Arrows lead to the others of a list.

#include "heroes/core/HeroCardInfo.h"
#include "ui/bars/UIActionBarBaseView.h"

class HeroCardLarge;
class HeroPromotionView;
class HeroSystem;
class Image;

class HeroInfoView : public UIActionBarBaseView {
public:
    static Ptr<HeroInfoView> Open(const HeroCards& cardList, int32_t enterCardIndex, EnumHeroCardMiddleStyle cardStyle);
    // These two show the hero without the buttons at the bottom.
    static Ptr<HeroInfoView> Open(HeroCardInfo& cardInfo) { return OpenAlone(cardInfo, /*isEnemy=*/false); }
    static Ptr<HeroInfoView> OpenForEnemy(HeroCardInfo& cardInfo) { return OpenAlone(cardInfo, /*isEnemy=*/true); }

    Callback<> OnHeroCompose;  // before the view closes

private:
    // Used only by reference in this header, so its definition can stay in the .cpp.
    struct Rebirth;

    static Ptr<HeroInfoView> OpenAlone(HeroCardInfo& hero, bool isEnemy);
    void OnCreateProvider() override { SetActionBar(EProviderType::NORMAL_BACK); }
    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override;
    void OnInitializeComponent() override;
    void OnShow() override;

    bool IsInHandbook() const { return mCardStyle == EnumHeroCardMiddleStyle::Handbook; }
    void SwitchDisplay(int32_t index);
    void ShowArrows();
    void ForgetConsumedHeroes();
    void ShowHeroData(bool isShowMaxEffect);
    HeroCardInfo& HeroToShow();
    void ShowButtons();
    void ShowComposing();
    void ShowCapture();
    void ShowRebirthButton(IconNumberButton& button, const Rebirth& rebirth);

    void Promote(Ptr<HeroPromotionView> (HeroSystem::*show)(HeroCardInfo&));
    void OnSpecializedSkill();
    void OnArmband();
    void OnCompose();
    void OnCaptureReport();
    void OnRebirth(const Rebirth& rebirth);
    void OnLock();

    // A copy of the caller's list, so consumed heroes can be dropped without touching his.
    HeroCards mHeroes;
    int32_t mIndex = 0;
    EnumHeroCardMiddleStyle mCardStyle = EnumHeroCardMiddleStyle::Normal;
    // mHero is the entry at mIndex. mPreview is a copy of him that may be changed freely.
    Ref<HeroCardInfo> mHero, mPreview;
    // Not reset by the arrows: the next hero is shown at his best as well.
    bool mIsAtHisBest = false;

    Ref<HeroCardLarge> mHeroCard;
    Ref<StyledButton> mBestButton, mComposeButton;
    Ref<StyledText> mPieces;
    Ref<Image> mLock;
    Ref<IconNumberButton> mAdvancedRebirthButton, mRebirthButton;
    Ref<Node> mLeftButton, mRightButton, mRatingButton, mBottom, mRiseButtons, mLevelButton, mStarButton, mStarRedDot,
        mSpecialSkillsButton, mRankButton, mRankRedDot, mArmbandButton, mComposePart, mComposeGlow, mCapturePart,
        mCaptureReportButton;
};
