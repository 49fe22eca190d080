#pragma once
// The books from which awake skills are learnt, and their pages.

#include "heroes/core/HeroCardInfo.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/bars/UIActionBarBaseView.h"

// One skill: as a book, as a page, of which several make a book, or as it is learnt. A long press tells its levels.
class HeroAwakeSkillBookCell : public UIItem {
public:
    Callback<> ClickCallback, LongPressCallback;  // the second in place of its levels

    void ShowLearnt(const AwakeSkill& skill);                    // a tap tells its levels, too
    void ShowBook(int32_t skillId, bool isPage, bool isInList);  // in a list: with its name, and gray if he has none
    void SetSelect(bool isSelected) { mSelectedMark->SetActive(isSelected); }

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnLongPress();
    void ShowDetail() const;

    int32_t mSkillId = 0, mSkillLevel = 1;
    Ref<UIHotImage> mIcon;
    Ref<StyledText> mLevel, mHeldCount, mCaption;
    Ref<Node> mHitArea, mSelectedMark, mPageMark;
};

// A cell with the skill's name and what it does.
class HeroAwakeSkillDescItem : public UIItem {
public:
    void Binding(const Ref<AwakeSkill>& skill);
    void ShowBook(int32_t skillId, bool isPage);

private:
    void OnBind(Binder& node) override;

    Ref<HeroAwakeSkillBookCell> mBook;
    Ref<StyledText> mName, mDescription;
};

class HeroAwakeSkillLearnDialog : public UIAlertBody {
public:
    // skillId: the skill shown first; 0: the first of the list.
    static void Open(HeroCardInfo& hero, int32_t slot, Callback<> onLearnt, Callback<> onShopping, int32_t skillId = 0);

private:
    void OnBind(Binder& node) override;
    void ShowBooks();
    bool CheckUnknown() const;
    void OnLearn();
    void OfferMissingBook();
    void OnBuy();

    Ref<HeroCardInfo> mHero;
    int32_t mChosenSkillId = 0, mSlot = 0;
    Callback<> mOnLearnt, mOnShopping;
    Ref<Node> mBooks, mButtons;
    Ref<HeroAwakeSkillDescItem> mDetail;
};

class HeroAwakeSkillBookListView : public UIActionBarBaseView {
public:
    static Ptr<HeroAwakeSkillBookListView> Open(HeroCardInfo& hero);

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void ShowBooks();
    void ShowShelf(Ptr<Node> shelf, const std::vector<int32_t>& skillIds, bool isPage);

    Ref<HeroCardInfo> mHero;
    int32_t mChosenSkillId = 0;
    bool mIsPageChosen = false;
    Ref<Node> mBooks, mPages, mEmptyHint, mFuseButton, mBuyButton;
    Ref<HeroAwakeSkillDescItem> mDetail;
};

void ShowAwakePackages(const std::vector<int32_t>& goodsIds);
