#pragma once
// A hero who is given away beside the one whom he becomes.

#include "heroes/core/HeroDefines.h"
#include "ui/core/UIObject.h"

class HeroCardMiddle;
class Image;

// A hero's grades, values and skills, in a narrow column.
class HeroReplaceInfoItem : public UIItem {
public:
    void SetData(Ptr<HeroCardInfo> hero);  // none: an empty one

private:
    void OnBind(Binder& node) override;

    Ref<Node> mGrades, mSkills, mBattleSkills, mUnknownSkills, mNoBattleSkills;
    Ref<Image> mType, mRank;
    RefList<Node> mStars;
    Ref<StyledText> mLevel;
    RefList<StyledText> mValues;
};

// It fills the node that it is bound to.
class HeroReplacePair : public UIItem {
public:
    // What `hero` would become: a hero of the kind `specId` with his star, level and rank.
    static Ref<HeroCardInfo> PreviewReplacement(const HeroCardInfo& hero, int32_t specId);

    Callback<> OnChoose, OnPool;
    void SetHeroes(Ptr<HeroCardInfo> old, Ptr<HeroCardInfo> newHero);  // none: empty places
    void ShowNewHero(bool isShown);
    Ptr<Node> NewHeroPlace() const { return mNewHeroPlace; }

private:
    void OnBind(Binder& node) override;

    Ref<HeroCardMiddle> mLeftCard, mRightCard;
    Ref<HeroReplaceInfoItem> mLeftInfo, mRightInfo;
    Ref<Node> mHint, mNewHeroPlace;
};
