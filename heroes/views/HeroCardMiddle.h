#pragma once
// A hero's portrait in a grid or a row, or a place for one. It is 192 by 272.

#include "config/types/GuideTarget.h"
#include "heroes/core/HeroCardInfo.h"
#include "ui/core/UIObject.h"

class HeroPhotoItem;
class Image;

class HeroCardMiddle : public UIItem {
public:
    EnumHeroCardMiddleStyle CardStyle = EnumHeroCardMiddleStyle::Normal;  // set before SetData
    bool IsListMoving = false;  // SetData leaves the glow dark, while the list scrolls

    void SetData(Ptr<HeroCardInfo> hero);  // without a hero, the style decides what is shown
    void SetClickedListener(Callback<Ptr<HeroCardInfo>, EnumHeroCardMiddleStyle> listener) {
        mOnCardClicked = std::move(listener);
    }
    void CheckHeroCardParticleBG();  // lights the glow of the hero's quality
    void HideCardParticleBG() { ShowGlowOf(""); }
    void SwitchGlow(bool isOn);
    void SetNodeHeroNameScale(float scale) { mNamePart->SetLocalScale({scale, scale, 1}); }
    void SetBottomBarScale(float scale) { mBottomBar->SetLocalScale({scale, scale, 1}); }
    void HideRedTip() { mRedDot->SetActive(false); }
    void HideHeroStatus() { mStatus->SetActive(false); }

private:
    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override {
        using enum Idientify_Index_Enum;
        mGuide.AddIdentify(mTapArea, {Heroview_Hero0_7010400, Heroview_Hero0_7020400, Heroview_Hero0_10130500,
                                      Heroview_Hero0_7030400, Herocardmiddle_27000300});
    }
    void OnDestroy() override;
    void ApplyStyle();
    void ShowHero(HeroCardInfo& hero);
    void ShowMarks(Ptr<HeroCardInfo> hero);  // of one who is new, can be composed or is on trial
    void ShowPhoto(const HeroCardInfo& hero);
    void ShowGlowOf(std::string_view quality);
    void SwitchEffect(Ref<UIEffectProperty>& effect, bool isOn, const char* bundle, Ptr<Node> parent);

    Ref<HeroCardInfo> mHero;
    Callback<Ptr<HeroCardInfo>, EnumHeroCardMiddleStyle> mOnCardClicked;
    Ref<HeroPhotoItem> mPhotoItem;
    Ref<UIEffectProperty> mNewFlagEffect, mCanComposeFlagEffect;
    Ref<Node> mHeroPart, mNamePart, mStatus, mBottomBar, mPiecePart, mNewMark, mRedDot, mPlus, mTrialTime, mTapArea,
        mBuyButton;
    RefList<Node> mGlows;  // by quality
    Ref<Image> mBase, mPhoto, mQuality, mType, mLevelBackground, mRankBackground, mRank, mRankStage;
    RefList<Image> mStars;
    Ref<StyledText> mName, mStatusText, mLevel, mPieces, mPlusText;
    Ref<CountdownLabel> mTrialTimeLeft;
};
