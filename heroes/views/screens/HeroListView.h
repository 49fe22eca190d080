#pragma once
// The player's heroes, or all of the handbook, in a grid with a filter for each group.

#include <map>

#include "heroes/core/HeroListMgr.h"
#include "ui/core/UIObject.h"

class HeroCardMiddle;

enum class EnumHeroListStyle { Normal, HandBook };

class HeroListView : public UIItem {
public:
    void ShowHeroList(EnumHeroListStyle style);
    void Refresh();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnDestroy() override;
    void ShowGroup(HeroGroup group);  // from its top
    void Filter(HeroGroup group);     // leaves the list where it is; the handbook moves to a hero that can be made
    void ShowOwnHeroes();
    void ShowSlots(HeroCards heroes, int32_t leastSlots, bool withBuySlot);
    void PutTaughtFirst(HeroCards& heroes) const;
    void ShowSlot(HeroCardMiddle& card, Ptr<HeroCardInfo> hero, bool isToBuy);
    void OnCardClicked(Ptr<HeroCardInfo> hero, EnumHeroCardMiddleStyle style);
    void HideGlowsWhileMoving();
    void ScrollToFirst(const std::function<bool(const HeroCardInfo&)>& isMeant, bool withHand);
    void ChapterGuide();

    EnumHeroListStyle mStyle = EnumHeroListStyle::Normal;
    HeroGroup mGroup = HeroGroup::All;
    std::map<HeroGroup, HeroCards> mHandbook;
    HeroListMgr::LiveList mOwnHeroes;
    HeroCards mShownHeroes;  // as they are shown
    DisposableGroup mFollowing;
    bool mIsMoving = false;

    Ref<TableView> mCards;
    RefList<Node> mFilters;
    Ref<Node> mRecycleButton;
};
