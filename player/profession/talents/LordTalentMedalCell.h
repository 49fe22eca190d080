#pragma once
// A medal with its talents, and the lines that lead from one to the next.

#include "engine/core/OrderedMap.h"
#include "player/profession/talents/LordTalentTree.h"
#include "ui/core/UIObject.h"

class ClipPlayer;

class LordTalentBigItem : public UIItem {
public:
    Callback<> OnBigTalentClicked;
    void SetData(const LordTalentMedal& medal);  // the one that he has chosen, or a place for it
    void SetData(const BigTalent& talent);
    void ShowName(bool show) { mNamePart->SetActive(show); }
    void PlayFreeChooseAnimation(bool play);
    void PlaySelectedAnimation();

private:
    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override;
    void SetGray(bool gray);

    Ref<ClipPlayer> mAnimation;
    Ref<AdvancedImage> mBackground, mBigTalentIcon;
    Ref<Node> mNamePart, mTouchArea;
    Ref<StyledText> mTalentName;
};

class LordTalentSmallItem : public UIItem {
public:
    Callback<Ref<SmallTalent>> OnSmallItemClicked;
    void SetData(const Ref<SmallTalent>& talent);
    void ShowName(bool show) { mNamePart->SetActive(show); }
    void PlayUpgradeAnimation();

private:
    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override;

    Ref<ClipPlayer> mAnimation;
    Ref<AdvancedImage> mBackground, mSmallTalentIcon;
    Ref<Node> mLearnedMark, mRaiseMark, mNamePart, mTouchArea;
    Ref<StyledText> mLevel, mTalentName;
    Ref<SmallTalent> mSmallTalent;
    SerialDisposable mLevelListener;
};

class LordTalentLine;

class LordTalentMedalCell : public UIItem {
public:
    Callback<Ref<LordTalentMedal>> OnClickBigTalent;
    Callback<Ref<SmallTalent>> OnClickSmallTalent;
    // The lines from the talent that he has just raised, if any, light up.
    void ShowData(const Ref<LordTalentMedal>& medal, const Ref<SmallTalent>& raised);
    void PlayChooseBigTalentAnimation() { mBigTalentItem->PlaySelectedAnimation(); }

private:
    void OnBind(Binder& node) override;
    using Positions = OrderedMap<int32_t, Vector2>;  // of the small talents, by their ids
    Positions ShowSmallTalents();
    void ShowLinesFrom(const SmallTalent& talent, const Positions& positions, bool isRaised);

    Ref<UIHotImage> mMedalPicture;
    Ref<StyledText> mMedalName, mLockText;
    Ref<Node> mLock, mLines;
    RefList<Node> mLayouts;  // of each layout: its children are the places of small talents
    Ref<LordTalentBigItem> mBigTalentItem;
    RefList<LordTalentSmallItem> mSmallTalentItems;
    Ref<LordTalentMedal> mMedal;
};
