#pragma once
// Screens on which heroes are picked to be given away. Those who are locked, in an office or busy are refused.

#include "heroes/recruit/HeroPoolViews.h"

class HeroPickerView : public UIActionBarBaseView {
protected:
    HeroPickerView() { SetAsset("herosystem/prefab/heropickerview.assetbundle"); }
    void ShowHeroes(const std::string& title, const std::string& tip, const HeroCards& heroes);
    static bool CheckGiveAway(const HeroCardInfo& hero, bool heedsLock = true);  // shows the reason if not
    virtual void OnCardClicked(HeroCardInfo& hero) = 0;
    virtual void OnConfirm() = 0;

    HeroCards mPicked;

private:
    void OnBind(Binder& node) override;
    void ShowWhetherPicked();

    Ref<HeroSmallCardListView> mHeroes;
    Ref<Node> mConfirmButton;
    Ref<StyledText> mTip;
};

// Picks one hero.
class HeroReplaceSelectView : public HeroPickerView {
public:
    static Ref<HeroReplaceSelectView> Open(const HeroCards& allCards, Callback<Ptr<HeroCardInfo>> onSelectConfirm);
    // His heroes who suit, the best first. When none does, a toast says so, and there is no view.
    static Ref<HeroReplaceSelectView> OpenForThose(const Function<bool, const HeroCardInfo&>& suits,
                                                   const std::string& whenNone,
                                                   Callback<Ptr<HeroCardInfo>> onSelectConfirm);
    void SetTitle(const std::string& title) { ActionProvider->SetTitle(title); }
    bool HeroLockEnable = true;  // off: a locked hero can be tapped, and is refused at the end

private:
    void OnCardClicked(HeroCardInfo& hero) override;
    void OnConfirm() override;

    Callback<Ptr<HeroCardInfo>> mOnConfirmed;
};

class HeroRecycleSelectView : public HeroPickerView {
public:
    static constexpr size_t cMaxRecycleCardCount = 8;
    static void Open(const HeroCards& allCards, const HeroCards& selectedCards, Callback<HeroCards> onSelectConfirm);

private:
    void OnCardClicked(HeroCardInfo& hero) override;
    void OnConfirm() override;

    Callback<HeroCards> mOnConfirmed;
};
