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
    void CheckHeroCardParticleBG();  // lights the glow of his quality
    void HideCardParticleBG() { ShowGlowOf(""); }
    void SetNodeHeroNameScale(float scale) { mNodeHeroName->SetLocalScale({scale, scale, 1}); }
    void SetBottomBarScale(float scale) { mBottomBar->SetLocalScale({scale, scale, 1}); }
    void HideRedTip() { mSprRedTip->SetActive(false); }
    void HideHeroStatus() { mNodeHeroStatus->SetActive(false); }

private:
    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override {
        using enum Idientify_Index_Enum;
        mGuide.AddIdentify(mBtnClick, {Heroview_Hero0_7010400, Heroview_Hero0_7020400, Heroview_Hero0_10130500,
                                       Heroview_Hero0_7030400, Herocardmiddle_27000300});
    }
    void OnDestroy() override;
    void ApplyStyle();
    void ShowHero(HeroCardInfo& hero);
    void ShowMarks(Ptr<HeroCardInfo> hero);  // of one who is new, can be composed or is on trial
    void ShowPhoto(const HeroCardInfo& hero);
    void ShowGlowOf(std::string_view quality);
    void SwitchEffect(Ref<UIEffectProperty>& effect, bool isOn, const char* bundle, Ptr<Node> parent);

    Ref<HeroCardInfo> mHeroCardInfo;
    Callback<Ptr<HeroCardInfo>, EnumHeroCardMiddleStyle> mOnCardClicked;
    Ref<HeroPhotoItem> mPhotoItem;
    Ref<UIEffectProperty> mNewFlagEffect, mCanComposeFlagEffect;
    Ref<Node> mHeroNode, mNodeHeroName, mNodeHeroStatus, mBottomBar, mPieceNode, mNodeNew, mSprRedTip, mAddNode,
        mLimitTimeNode, mBtnClick, mExchangeBtn;
    RefList<Node> mGlows;  // by quality
    Ref<Image> mSprBottomBase, mImgHeroPhoto, mSprIconQuality, mSprHeroType, mSprLvBG, mSprRankBG, mSprRank,
        mSprRankStage;
    RefList<Image> mStars;
    Ref<StyledText> mLblHeroName, mLblHeroStatus, mLblLv, mLblPiece, mLblBaseAdd;
    Ref<CountdownLabel> mLimitTime;
};
