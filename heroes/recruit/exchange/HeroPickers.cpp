/*
 * Two picker screens share a base that shows the cards, marks the picked ones and greys the
 * confirm button while mPicked is empty. The derived classes decide what a tap does to mPicked and
 * what a confirmation requires. Opening stores the callback, puts any earlier choice into mPicked
 * and only then calls ShowHeroes, which draws from it. A confirmed choice goes to the callback,
 * and the screen closes.
 */
#include "heroes/recruit/exchange/HeroPickers.h"

#include "engine/core/Sort.h"
#include "heroes/core/rules/HeroSortHelper.h"
#include "heroes/recruit/RecruitParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"

namespace {

// Why the hero can't be given away; null if nothing forbids it.
const char* WhyKept(const HeroCardInfo& hero, bool heedsLock) {
    // The first reason that applies is the one told, so a locked officer hears of the lock.
    // Without heedsLock he hears of his office instead.
    if (heedsLock && hero.IsLockedByUser) return "164873";  // "This hero is locked. Unlock him on his own..."
    if (hero.IsOfficer()) return "city_office_working_tips";
    return hero.IsIdle() ? nullptr : "160031";  // "This hero is marching, on guard or captured."
}

}  // namespace

void HeroPickerView::OnBind(Binder& node) {
    node("mNodeHeroList", mHeroes);
    node("mLblTip", mTip);
    node("Bottom/mBtnConfirm", mConfirmButton, &HeroPickerView::OnConfirm);
}

void HeroPickerView::ShowHeroes(const std::string& title, const std::string& tip, const HeroCards& heroes) {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, title);
    mTip->SetText(tip);
    // Compares addresses, not UUIDs: an earlier choice shows as picked only if the list holds the
    // very same objects.
    const auto isPicked = [this](HeroCardInfo& hero) {
        return std::ranges::any_of(mPicked, [&](const auto& picked) { return picked.Raw() == &hero; });
    };
    const auto onClick = [this](HeroCardInfo& hero) {
        OnCardClicked(hero);
        ShowWhetherPicked();
    };
    mHeroes->OnCardClicked = {this, onClick};
    mHeroes->IsSelected = {this, isPicked};
    mHeroes->ShowList(heroes);
    ShowWhetherPicked();
}

void HeroPickerView::ShowWhetherPicked() { ImageExtension::SetGrayForUI(mConfirmButton, mPicked.empty()); }

// Not a silent query: each refusal shows a toast, so call it only in answer to a tap.
bool HeroPickerView::CheckGiveAway(const HeroCardInfo& hero, bool heedsLock) {
    const char* why = WhyKept(hero, heedsLock);
    if (why) ToastOf(why);
    return !why;
}

// ---- one ----

Ref<HeroReplaceSelectView> HeroReplaceSelectView::Open(const HeroCards& allCards,
                                                       Callback<Ptr<HeroCardInfo>> onSelectConfirm) {
    const auto view = Recruiting::OpenScreen<HeroReplaceSelectView>();
    view->mOnConfirmed = std::move(onSelectConfirm);
    view->ShowHeroes(Lang::GetString("hero_replace_text"), Lang::GetString("hero_pick_one"), allCards);
    return view;
}

Ref<HeroReplaceSelectView> HeroReplaceSelectView::OpenForThose(const Function<bool, const HeroCardInfo&>& suits,
                                                               const std::string& whenNone,
                                                               Callback<Ptr<HeroCardInfo>> onSelectConfirm) {
    // Filtering and sorting work on this local list, so his own list keeps its heroes and their
    // order.
    HeroCards heroes = OwnHeroes().GetAllHero();
    std::erase_if(heroes, [&](const Ref<HeroCardInfo>& hero) { return !suits(*hero); });
    SortBy(heroes, HeroSortHelper::SortByUseOderHero0);
    if (!heroes.empty()) return Open(heroes, std::move(onSelectConfirm));
    UIManager::CreateToast(whenNone);
    return nullptr;
}

void HeroReplaceSelectView::OnCardClicked(HeroCardInfo& hero) {
    // A refused tap leaves the former pick in place; an accepted one replaces it, so there is at
    // most one.
    if (CheckGiveAway(hero, HeroLockEnable)) mPicked = {&hero};
}

void HeroReplaceSelectView::OnConfirm() {
    if (mPicked.empty()) return ToastOf(2000293);  // "Choose a hero first."
    // Asked again with the lock heeded, whatever HeroLockEnable says. It also catches a hero who
    // became busy after the tap.
    if (!CheckGiveAway(*mPicked.front())) return;
    mOnConfirmed(mPicked.front());
    Close();
}

// ---- several ----

void HeroRecycleSelectView::Open(const HeroCards& allCards, const HeroCards& selectedCards,
                                 Callback<HeroCards> onSelectConfirm) {
    const auto view = Recruiting::OpenScreen<HeroRecycleSelectView>();
    view->mOnConfirmed = std::move(onSelectConfirm);
    // A copy, so the caller's list stays as it was if he leaves without confirming.
    view->mPicked = selectedCards;
    view->ShowHeroes(Lang::GetString(161126), Lang::GetString("hero_pick_eight"), allCards);  // "Recycle"
}

void HeroRecycleSelectView::OnCardClicked(HeroCardInfo& hero) {
    // A tap on a picked hero removes him and ends here, before any check, so he can be dropped
    // even if he has become busy or all places are taken.
    if (std::erase_if(mPicked, [&](const auto& picked) { return picked.Raw() == &hero; }) || !CheckGiveAway(hero))
        return;
    if (mPicked.size() >= cMaxRecycleCardCount) return ToastOf(161127);  // "All eight places are taken."
    mPicked.push_back(&hero);
}

void HeroRecycleSelectView::OnConfirm() {
    if (mPicked.empty()) return ToastOf(2000293);  // "Choose a hero first."
    // At least one hero must remain: of five he can give four, but not five.
    if (std::ssize(mPicked) >= OwnHeroes().GetHeroCount()) return ToastOf("cant_donate_all_hero");
    mOnConfirmed(mPicked);
    Close();
}
