#include "heroes/recruit/exchange/HeroPickers.h"

#include "engine/core/Sort.h"
#include "heroes/core/rules/HeroSortHelper.h"
#include "heroes/recruit/RecruitParts.h"
#include "ui/alerts/ToastOf.h"

void HeroPickerView::OnBind(Binder& node) {
    node("mNodeHeroList", mSmallCardList);
    node("mLblTip", mLblTip);
    node("Bottom/mBtnConfirm", &HeroPickerView::OnConfirm);
}

void HeroPickerView::ShowHeroes(const std::string& title, const std::string& tip, const HeroCards& heroes) {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, title);
    mLblTip->SetText(tip);
    mSmallCardList->OnCardClicked = {this, &HeroPickerView::OnCardClicked};
    mSmallCardList->IsSelected = {this, [this](HeroCardInfo& hero) {
                                      return std::ranges::any_of(
                                          mSelectList, [&](const auto& picked) { return picked.Raw() == &hero; });
                                  }};
    mSmallCardList->ShowList(heroes);
}

bool HeroPickerView::CheckGiveAway(const HeroCardInfo& hero, bool heedsLock) {
    const char* why = heedsLock && hero.IsLockedByUser ? "164873"  // "This hero is locked. Unlock him on his own..."
                      : hero.IsOfficer()               ? "city_office_working_tips"
                      : !hero.IsIdle()                 ? "160031"  // "This hero is marching, on guard or captured."
                                                       : nullptr;
    if (why) ToastOf(why);
    return !why;
}

// ---- one ----

Ref<HeroReplaceSelectView> HeroReplaceSelectView::Open(const HeroCards& allCards,
                                                       Callback<Ptr<HeroCardInfo>> onSelectConfirm) {
    const auto view = Recruiting::OpenScreen<HeroReplaceSelectView>();
    view->mOnSelectConfirm = std::move(onSelectConfirm);
    view->ShowHeroes(Lang::GetString("hero_replace_text"), Lang::GetString("hero_pick_one"), allCards);
    return view;
}

Ref<HeroReplaceSelectView> HeroReplaceSelectView::OpenForThose(const Function<bool, const HeroCardInfo&>& suits,
                                                               const std::string& whenNone,
                                                               Callback<Ptr<HeroCardInfo>> onSelectConfirm) {
    HeroCards heroes = OwnHeroes().GetAllHero();
    std::erase_if(heroes, [&](const Ref<HeroCardInfo>& hero) { return !suits(*hero); });
    SortBy(heroes, HeroSortHelper::SortByUseOderHero0);
    if (!heroes.empty()) return Open(heroes, std::move(onSelectConfirm));
    UIManager::CreateToast(whenNone);
    return nullptr;
}

void HeroReplaceSelectView::OnCardClicked(HeroCardInfo& hero) {
    if (CheckGiveAway(hero, HeroLockEnable)) mSelectList = {&hero};
}

void HeroReplaceSelectView::OnConfirm() {
    if (mSelectList.empty()) return ToastOf(2000293);  // "Choose a hero first."
    if (!CheckGiveAway(*mSelectList.front())) return;
    mOnSelectConfirm(mSelectList.front());
    Close();
}

// ---- several ----

void HeroRecycleSelectView::Open(const HeroCards& allCards, const HeroCards& selectedCards,
                                 Callback<HeroCards> onSelectConfirm) {
    const auto view = Recruiting::OpenScreen<HeroRecycleSelectView>();
    view->mOnSelectConfirm = std::move(onSelectConfirm);
    view->mSelectList = selectedCards;
    view->ShowHeroes(Lang::GetString(161126), Lang::GetString("hero_pick_eight"), allCards);  // "Recycle"
}

void HeroRecycleSelectView::OnCardClicked(HeroCardInfo& hero) {
    if (std::erase_if(mSelectList, [&](const auto& picked) { return picked.Raw() == &hero; }) || !CheckGiveAway(hero))
        return;
    if (mSelectList.size() >= cMaxRecycleCardCount) return ToastOf(161127);  // "All eight places are taken."
    mSelectList.push_back(&hero);
}

void HeroRecycleSelectView::OnConfirm() {
    if (mSelectList.empty()) return ToastOf(2000293);  // "Choose a hero first."
    if (std::ssize(mSelectList) >= OwnHeroes().GetHeroCount()) return ToastOf("cant_donate_all_hero");
    mOnSelectConfirm(mSelectList);
    Close();
}
