/*
 * Shows heroes as cards in a table, either the player's own or those of the handbook, filtered by
 * group, and opens the info view for a clicked one. ShowHeroList sets the style and leads through
 * ShowGroup and Filter to Refresh, which fills the cards by way of ShowSlots. For own heroes,
 * Refresh also subscribes to changes; mFollowing holds these until the next Refresh. mShownHeroes
 * is the order on screen, and clicks, glows and scrolling all take their places from it.
 */
#include "heroes/views/screens/HeroListView.h"

#include <ranges>

#include "heroes/core/HeroDataHandler.h"
#include "heroes/core/HeroDefines.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/rules/HeroSpec.h"
#include "heroes/core/stock/HeroPieceMgr.h"
#include "heroes/views/HeroCardHelper.h"
#include "heroes/views/HeroCardMiddle.h"
#include "heroes/views/screens/HeroInfoView.h"
#include "progression/tutorial/GuideProvider.h"
#include "progression/tutorial/core/ChapterStep.h"
#include "ui/ViewParts.h"

namespace {

// The heroes that lessons are about stand first.
constexpr struct {
    Section_Index_Enum lesson;
    EnumHeroListStyle list;
    int32_t specId;
} taughtHeroes[] = {
    {Section_Index_Enum::Section_Hero_Compose, EnumHeroListStyle::HandBook, HeroIds::NoraSwift},
    {Section_Index_Enum::Section_Hero_Upgrade_Rank, EnumHeroListStyle::Normal, HeroIds::NoraSwift},
    {Section_Index_Enum::Section_Hero_Upgrade_Star, EnumHeroListStyle::Normal, HeroIds::AdjutantMia},
    {Section_Index_Enum::Section_Hero_Upgrade_Level, EnumHeroListStyle::Normal, HeroIds::AdjutantMia},
    {Section_Index_Enum::Section_Newer_Plug_Hero_Level, EnumHeroListStyle::Normal, HeroIds::AdjutantMia},
};

bool CanBeComposed(const HeroCardInfo& hero) { return HeroSources::Heroes().HeroPieceManager.CanCompose(hero.Id); }

class HeroListCell : public UIItem {
public:
    // Public, because the list fills the card and switches its glow through the cell.
    Ref<HeroCardMiddle> Card;

private:
    void OnBind(Binder& node) override { node("mCardSlot", Card); }
};

}  // namespace

void HeroListView::OnBind(Binder& node) {
    node("mTableView", mCards);
    node("m_layerSort/mBtnDonate", mRecycleButton, [] { HeroSources::Heroes().ShowHeroRecycleView(); });
    // Index 0 stands for group 1. Pressing the toggle of the current group again goes back to All.
    node("m_layerSort/mToggleBtn{0}", mFilters, 5, [this](int index) {
        const auto group = static_cast<HeroGroup>(index + 1);
        ShowGroup(group == mGroup ? HeroGroup::All : group);
    });
}

void HeroListView::OnInitializeComponent() {
    mCards->Changed.AddListener({this, [this](Vector2) { HideGlowsWhileMoving(); }});
    mCards->onTableViewEndDrag.AddListener({this, [this](Ptr<TableView>) { HideGlowsWhileMoving(); }});
}

void HeroListView::OnDestroy() {
    // Ended before the pool is cleared, so no change caused by that reaches this view.
    mFollowing.Clear();
    if (const Ptr<HeroSystem> heroes = HasSystems() ? Systems().Hero() : nullptr)
        heroes->HeroListManager.ClearNewHeroPool();
    UIItem::OnDestroy();
}

void HeroListView::ShowHeroList(EnumHeroListStyle style) {
    mStyle = style;
    mRecycleButton->SetActive(style == EnumHeroListStyle::Normal);
    // Must come before ShowGroup, as Refresh reads mHandbook.
    if (style == EnumHeroListStyle::HandBook) mHandbook = HeroSources::Heroes().HeroDataHandler.GetHeroHandBookList();
    ShowGroup(HeroGroup::All);
}

void HeroListView::ShowGroup(HeroGroup group) {
    // Only a new style or group resets the scroll. After composing, Filter is called directly and
    // skips this.
    mCards->ResetScroll();
    Filter(group);
}

void HeroListView::Filter(HeroGroup group) {
    mGroup = group;
    for (size_t i = 0; i < mFilters.size(); ++i)
        mFilters[i]->Find("Mark")->SetActive(static_cast<HeroGroup>(i + 1) == group);
    Refresh();
    // Comes after Refresh, since the search goes through mShownHeroes. The chapter's guide
    // follows, so its scroll has the last word.
    if (mStyle == EnumHeroListStyle::HandBook && !GuideProvider::IsInTutorial())
        ScrollToFirst(CanBeComposed, /*withHand=*/false);
    ChapterGuide();
}

void HeroListView::Refresh() {
    // Without this, each change of the filter would add another set of subscriptions.
    mFollowing.Clear();
    mOwnHeroes = {};
    if (mStyle == EnumHeroListStyle::HandBook) return ShowSlots(mHandbook[mGroup], 0, /*withBuySlot=*/false);

    HeroSystem& heroes = HeroSources::Heroes();
    const Callback<> show(this, &HeroListView::ShowOwnHeroes);
    mOwnHeroes = heroes.HeroListManager.GetHeroListByGroup(mGroup);
    // A change of the count or the space only draws the cards again, while UpdateHeroListObserver
    // runs the whole Refresh and fetches the group anew.
    mOwnHeroes.ObserveCountChanged().Subscribe([show] { show(); }).AddTo(mFollowing);
    heroes.HeroDataHandler.UpdateHeroListObserver.Subscribe({this, &HeroListView::Refresh}).AddTo(mFollowing);
    heroes.HeroDataHandler.BagData.SubjectHeroSpace.Subscribe([show] { show(); }).AddTo(mFollowing);
    show();
}

void HeroListView::ShowOwnHeroes() {
    const bool isAll = mGroup == HeroGroup::All;
    // Free places and the slot to buy more belong to the unfiltered list; a group shows just its
    // heroes.
    ShowSlots(mOwnHeroes.Items(), isAll ? HeroSources::Heroes().HeroDataHandler.BagData.HeroSpace() : 0, isAll);
}

// Takes the heroes by value, because PutTaughtFirst reorders them and the handbook's own list must
// keep its order.
void HeroListView::ShowSlots(HeroCards heroes, int32_t leastSlots, bool withBuySlot) {
    PutTaughtFirst(heroes);
    mShownHeroes = std::move(heroes);
    mIsMoving = false;
    // With 3 heroes and a space of 50 there are 50 places, 47 of them empty, and the buy slot is
    // cell 50. Heroes beyond the space still get a cell each.
    const int32_t places = std::max(leastSlots, static_cast<int32_t>(mShownHeroes.size()));
    const int32_t cards = withBuySlot ? places + 1 : places;
    ShowRows<HeroListCell>(mCards, std::views::iota(0, cards), [=, this](HeroListCell& cell, int32_t place) {
        const Ptr<HeroCardInfo> hero = place < std::ssize(mShownHeroes) ? mShownHeroes[place].Raw() : nullptr;
        ShowSlot(*cell.Card, hero, /*isToBuy=*/place >= places);
    });
}

void HeroListView::PutTaughtFirst(HeroCards& heroes) const {
    // If several lessons apply, the last one whose hero is found takes the first place.
    for (const auto& taught : taughtHeroes) {
        if (taught.list != mStyle || !HeroCardHelper::IsInGuide(taught.lesson)) continue;
        const auto meant =
            std::ranges::find(heroes, taught.specId, [](const Ref<HeroCardInfo>& hero) { return hero->Id; });
        // The former first hero goes to the taught one's place, and the others stay where they
        // are. In an empty list nothing is found, so nothing is swapped.
        if (meant != heroes.end()) std::iter_swap(meant, heroes.begin());
    }
}

void HeroListView::ShowSlot(HeroCardMiddle& card, Ptr<HeroCardInfo> hero, bool isToBuy) {
    using enum EnumHeroCardMiddleStyle;
    if (hero)
        card.CardStyle = mStyle == EnumHeroListStyle::HandBook ? Handbook : Normal;
    else
        card.CardStyle = isToBuy ? BuySlot : Empty;
    // Rows can be bound while the list moves, so a card learns of that before it gets its data.
    card.IsListMoving = mIsMoving;
    card.SetData(hero);
    card.SetClickedListener({this, &HeroListView::OnCardClicked});
}

void HeroListView::OnCardClicked(Ptr<HeroCardInfo> hero, EnumHeroCardMiddleStyle style) {
    if (style == EnumHeroCardMiddleStyle::BuySlot) return HeroSpec::PopupBuySpaceAlert();
    // Compared by pointer, as several heroes may share an id. An empty place passes null, which
    // isn't found, so its click does nothing.
    const auto place =
        std::ranges::find(mShownHeroes, hero.Raw(), [](const Ref<HeroCardInfo>& each) { return each.Raw(); });
    if (place == mShownHeroes.end()) return;
    const auto index = static_cast<int32_t>(place - mShownHeroes.begin());
    if (const Ptr<HeroInfoView> view = HeroSources::Heroes().ShowHeroInfoView(mShownHeroes, index, style))
        view->OnHeroCompose = {this, [this] { Filter(mGroup); }};
}

// Cards don't glow from when a finger moves the list until it is slow again.
void HeroListView::HideGlowsWhileMoving() {
    constexpr float slow = 5;
    // Only a drag starts the movement, and only a speed below `slow` without a finger ends it.
    // Released at 30 the list still moves, at 4 it has stopped, and a scroll by code alone never
    // starts it.
    const bool moves = mCards->IsDragging() || (mIsMoving && std::abs(mCards->Velocity().y) >= slow);
    // Stores the new state and compares it with the old one, so the cards are touched only when it
    // changes, not at each scroll event.
    if (std::exchange(mIsMoving, moves) == moves) return;
    for (int32_t place = 0; place < std::ssize(mShownHeroes); ++place)
        if (const auto cell = RowAt<HeroListCell>(mCards, place)) cell->Card->SwitchGlow(!moves);
}

void HeroListView::ScrollToFirst(const std::function<bool(const HeroCardInfo&)>& isMeant, bool withHand) {
    if (mShownHeroes.empty()) return;
    const auto found =
        std::ranges::find_if(mShownHeroes, [&](const Ref<HeroCardInfo>& hero) { return isMeant(*hero); });
    // If nobody fits, the first card is taken: the hand then points there, and without a hand the
    // list stays as it is.
    const int place = found == mShownHeroes.end() ? 0 : static_cast<int>(found - mShownHeroes.begin());
    if (place == 0 && !withHand) return;
    // Otherwise a scroll still under way could carry the list off the chosen card.
    mCards->StopMovement();
    mCards->ScrollToCellIndex(place);
    // The cell is looked up later by its place, since it may not exist until the scroll has
    // brought it in.
    if (withHand) ChapterStep::PointAt(*this, [=, this] { return mCards->GetCellByIndex(place); });
}

void HeroListView::ChapterGuide() {
    constexpr int32_t ownHeroes = 0, handbook = 2;  // tabs of HeroViewContainerView
    const ChapterStep guide("HeroListView");
    if (guide.Area.empty()) return;
    const Ptr<HeroCardInfo> ownHero = OwnHeroes().TryGetHeroBySpecId(guide.Selectid);
    // Without an id the first card is meant. If he lacks the hero, there is no hand.
    if (guide.AreaNumber() == ownHeroes && (ownHero || guide.Selectid == 0))
        ScrollToFirst([&](const HeroCardInfo& hero) { return &hero == ownHero.Raw(); }, /*withHand=*/true);
    // Without an id the hand goes to the first hero who can be composed, or to the first card if
    // there is none.
    if (guide.AreaNumber() == handbook)
        ScrollToFirst(
            [&](const HeroCardInfo& hero) { return guide.Selectid ? hero.Id == guide.Selectid : CanBeComposed(hero); },
            /*withHand=*/true);
    // Published for any area the guide names, even if no hand was placed.
    guide.Publish("HeroListViewOpen");
}
