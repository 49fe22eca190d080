/*
 * Shows the chosen heroes in a fixed row of slots with the rewards they would bring, and sends
 * them off to be recycled. ShowChosen is the one place where mChosen changes, and it redraws all
 * that depends on it. The picker starts from mChosen and returns its result there. Recycling
 * passes from the question through the preview of awake skills to the request, and its reply
 * clears the choice.
 */
#include "heroes/recruit/exchange/HeroRecycleView.h"

#include "app/specs/GameHelpSpec.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/growth/HeroAwakeSkillDataProvider.h"
#include "heroes/core/growth/HeroGrowthHandlers.h"
#include "heroes/recruit/RecruitParts.h"
#include "heroes/recruit/exchange/HeroPickers.h"
#include "heroes/views/HeroCardSmall.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"

namespace {

// The reward is a range, as each hero gives between min and max points. With rates of 2 and 5, a
// num of 3 gives "6~15"; below 1 it is a plain "0" instead of "0~0".
std::string RankPointsText(int32_t num) {
    const auto [min, max] = HeroDonateHandler::GetRecycleRate();
    return num < 1 ? "0" : Format("{0}~{1}", num * min, num * max);
}

void TellOfRankPoints() {
    const auto [min, max] = HeroDonateHandler::GetRecycleRate();
    const std::string source = Lang::GetString(161151, min, max);     // "A hero who can reach four stars gives..."
    const std::string use = Lang::GetString("material_title_info4");  // "Rank points raise a hero's rank."
    UIManager::CreateSimpleCardAlert(Lang::GetString("material_hero_rankexp"), source + "\n" + use, "icon_herorankexp");
}

void TellOfExpCards() {
    const std::string source = Lang::GetString(161152);               // "Each hero gives an experience card."
    const std::string use = Lang::GetString("material_title_info3");  // "Experience cards raise a hero's level."
    // "Experience cards"
    UIManager::CreateSimpleCardAlert(Lang::GetString("reslevel_name_9"), source + "\n" + use, "icon_heroexp");
}

}  // namespace

void HeroRecycleView::Open() { Recruiting::OpenScreen<HeroRecycleView>(); }

void HeroRecycleView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX, Lang::GetString(161126));  // "Recycle"
}

void HeroRecycleView::OnCLickedHelpItem() { GameHelpSpec::ShowSingleFAQByHelpLinkId(45228); }

void HeroRecycleView::OnBind(Binder& node) {
    node("mSlots", mSlots);
    node("Points/btnRecycleToGetButton", [] { TellOfRankPoints(); });
    node("Points/mLblRewardNum", mRankPoints);
    node("Cards/btnRecycleToGetButton", [] { TellOfExpCards(); });
    node("Cards/mLblRewardNum", mExpCards);
    node("Bottom/mBtnRecycle", mRecycleButton, &HeroRecycleView::AskToRecycle);
}

void HeroRecycleView::OnInitializeComponent() {
    // Draws the empty screen at once. The reply below draws again with whatever he has chosen by
    // then, as the points may have been unknown until now.
    ShowChosen({});
    // The server tells how many points a hero gives.
    HeroDonateHandler::GetDonateHeroEmblemNum({this, [this] { ShowChosen(mChosen); }});
}

void HeroRecycleView::ShowChosen(const HeroCards& list) {
    // Must come first, as ChosenUuids below reads mChosen. The list may be mChosen itself, when
    // the server's reply redraws; assigning it to itself changes nothing.
    mChosen = list;
    HeroCards slots = list;
    // Fills up with null heroes, which become the slots for adding: three chosen heroes leave five
    // of those. Only this copy is padded, so mChosen stays free of nulls.
    slots.resize(HeroRecycleSelectView::cMaxRecycleCardCount);
    ShowItems<ItemPresenter>(mSlots, slots, [this](ItemPresenter& slot, const Ref<HeroCardInfo>& hero) {
        if (hero)
            slot.SetContext(hero, CustomPresenterStyle::For<HeroCardSmall>(EnumHeroSmallCardStyle::ReplaceableStyle));
        else
            slot.SetPresenterStyle(EnumPresenterStyle::AddStyle);
        slot.SetContextScaleSize(HeroCardSmall::CardSize);
        // Filled and empty slots alike open the picker, where a hero is also taken out again.
        slot.SetClickListener({this, &HeroRecycleView::OpenPicker});
    });
    mRankPoints->SetText(RankPointsText(HeroDonateHandler::GotRankCardPoint_Recyle(ChosenUuids())));
    mExpCards->SetText(std::to_string(HeroDonateHandler::GotExpCardCount_Recyle(ChosenUuids())));
    ImageExtension::SetGrayForUI(mRecycleButton, mChosen.empty());
}

// Follows the order of mChosen and relies on it holding no nulls.
std::vector<std::string> HeroRecycleView::ChosenUuids() const {
    std::vector<std::string> uuids;
    for (const Ref<HeroCardInfo>& hero : mChosen) uuids.push_back(hero->UUID);
    return uuids;
}

void HeroRecycleView::OpenPicker() {
    // What the picker confirms replaces the whole choice instead of adding to it, which is why it
    // is given the present one to start from.
    HeroRecycleSelectView::Open(HeroDonateHandler::GetDonateHeroList(), mChosen, {this, &HeroRecycleView::ShowChosen});
}

void HeroRecycleView::AskToRecycle() {
    if (mChosen.empty()) return ToastOf(2000293);  // "Choose a hero first."
    // "Recycle the chosen heroes?", "This can't be undone."
    UIManager::CreateConfirmAlert(Lang::GetString(161153) + "\n" + Lang::GetString(161129),
                                  {this, &HeroRecycleView::PreviewAndRecycle});
}

// He first sees what their awake skills give back.
void HeroRecycleView::PreviewAndRecycle() {
    // Both texts cover only heroes with awake skills. If the first and third of three have some,
    // uuids becomes "u1|u3" and names holds those two names with Lang::Comma between them.
    std::string uuids, names;
    for (const Ref<HeroCardInfo>& hero : mChosen) {
        if (!hero->HasAwakeSkill()) continue;
        if (!names.empty()) names += Lang::Comma();
        names += hero->Name();
        uuids += (uuids.empty() ? "" : "|") + hero->UUID;
    }
    // With nothing to give back there is no preview, and the request goes out directly. Otherwise
    // it waits for the preview's callback.
    if (uuids.empty()) return SendRecycling();
    // "The awakened skills of {0} are forgotten. You get back:"
    HeroSources::Heroes().HeroAwakeSkillDataProvider.PreviewForgetAll(
        uuids, Lang::GetString("awake_38", names), Lang::GetString("confirm"), {this, &HeroRecycleView::SendRecycling});
}

void HeroRecycleView::SendRecycling() {
    // Sends all of mChosen, not just the heroes named in the preview.
    HeroDonateHandler::DoDonateHero(ChosenUuids(), {this, &HeroRecycleView::OnRecycled});
}

void HeroRecycleView::OnRecycled(bool isSuccess) {
    ToastOf(isSuccess ? "161130" : "hero_recycle_failed");  // "The heroes were recycled."
    ShowChosen({});                                         // after a refusal, too, as they may no longer be idle
}
