#pragma once
// The chosen hero beside the one whom he would be exchanged for.

#include "heroes/core/HeroDefines.h"
#include "ui/bars/UIActionBarBaseView.h"

class HeroCardMiddle;
class HeroReplaceHandler;
class Image;
class UIRedPointDigital;

// A hero's grades, values and skills, in a narrow column.
class HeroReplaceInfoItem : public UIItem {
public:
    HeroReplaceInfoItem() { SetAsset("herosystem"); }
    void SetData(Ptr<HeroCardInfo> hero);  // none: an empty one

private:
    void OnBind(Binder& node) override;

    Ref<Node> m_nodeType, nodeSkills, nodeSkillRTSs, nodeNotSkills, nodeNotSkillRTSs;
    Ref<Image> m_sprHeroType, m_sprRank;
    RefList<Node> mStars;
    Ref<StyledText> mLvLbl;
    RefList<StyledText> mValues;
};

class HeroReplaceView : public UIActionBarBaseView {
public:
    HeroReplaceView();
    ~HeroReplaceView() override;
    static void Open();
    void OnCLickedHelpItem() override;

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnRequestResponse();
    void RefreshView();

    void OnChoose();
    void OnSelectHero(Ptr<HeroCardInfo> hero);
    void OnPool();
    void OnRefresh();
    void OnRefreshConfirm();
    void SetPlayingEffect(bool isPlaying);
    void OnReplace();
    void OnReplaceConfirmClicked();
    void DoReplace();

    Ref<HeroReplaceHandler> mHandler;
    Ref<HeroCardInfo> mHeroLeft, mHeroRight;
    Ref<HeroCardMiddle> mCardLeft, mCardRight;
    Ref<HeroReplaceInfoItem> mInfoItemLeft, mInfoItemRight;
    Ref<Node> mNodeHero2;
    Ref<UIButton> mBtnRefresh, mBtnReplace;
    Ref<UIRedPointDigital> mRedDigital;
    bool mIsPlayingEffect = false;
};
