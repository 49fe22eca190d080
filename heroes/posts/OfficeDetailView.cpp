/*
 * Shows one office with its seats, effects and upgrade button, and adds, swaps or removes its
 * heroes. Open hands over the office and prepares the candidate provider before it calls
 * RefreshView, which draws everything from mOffice. A pressed seat goes through OnSeat to the hero
 * change view, whose confirm and demount events both end in Replace. That passes the new list to
 * the office provider, with RefreshView as the callback. A separate alert lists the recommended
 * combinations.
 */
#include "heroes/posts/OfficeDetailView.h"

#include <ranges>

#include "app/specs/GameHelpSpec.h"
#include "city/resources/ResourceModel.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/posts/HeroOfficerEffectProvider.h"
#include "heroes/posts/CommonHeroChangeView.h"
#include "heroes/posts/HeroSeat.h"
#include "heroes/posts/OfficeParts.h"
#include "heroes/views/HeroCardSmall.h"
#include "player/config/UnlockDataProvider.h"
#include "ui/ViewParts.h"

namespace {

// ---- combinations: who sits there is in colour; whom the player could seat has a mark ----

class OfficeHeroCombinationViewCell : public UIItem {
public:
    void ShowGroup(const HeroCards& heroes, int index, EnumOfficer office) {
        // index counts from zero and the caption from one, so row 0 is announced as combination 1.
        mCaption->SetText(Lang::GetString("command_combination_description", index + 1));
        ShowItems<ItemPresenter>(mCombination, heroes, [&](ItemPresenter& card, const Ref<HeroCardInfo>& hero) {
            card.SetSize({108, 108});
            card.SetContext(hero, EnumPresenterStyle::NormalStyle);
            // Grey means he isn't in this office, even if he sits in another one. Of the grey
            // heroes, those the player owns also get the mark.
            card.SetGray(hero->Officer() != office);
            card.GetItemView<HeroCardSmall>()->SetRecommend(hero->IsMyHero() && hero->Officer() != office);
        });
    }

private:
    void OnBind(Binder& node) override { node("mLblContent", mCaption)("mStackPanelHeroes", mCombination); }

    Ref<StyledText> mCaption;
    Ref<Node> mCombination;
};

class OfficeHeroCombinationView : public UIAlertBody {
public:
    void SetData(const HeroOfficer& office) {
        mTitle->SetText(HeroOfficerSpec::GetOfficerNameWithLevel(office));
        mOfficeIcon->SetHotImageId(office.Icon());
        // The row callback copies the office's type instead of holding on to the office, so it
        // stays valid however long the table keeps it.
        ShowRows<OfficeHeroCombinationViewCell>(
            mCombinations, office.HeroCombinationConfig.GetRecommendCombinationConfigList(office.GenHeroOfficeList()),
            [type = office.Config->Type](auto& row, const HeroCards& heroes, int index) {
                row.ShowGroup(heroes, index, type);
            });
    }

private:
    void OnBind(Binder& node) override {
        node("Title/txt_Title", mTitle)("Content/Top/mSprOffice", mOfficeIcon)("Content/mTableView", mCombinations);
    }

    Ref<StyledText> mTitle;
    Ref<UIHotImage> mOfficeIcon;
    Ref<TableView> mCombinations;
};

}  // namespace

void OfficeDetailView::Open(HeroOfficer& officer) {
    const auto view = UIManager::CreateActionBarView<OfficeDetailView>(ViewLayer::ActionBarView, /*isFullScreen=*/true);
    view->mOffice = &officer;
    view->mCandidates->CurrentOfficer = officer.Config->Type;
    // Asks the office on each call instead of storing a list now, so the provider sees the seats
    // as they are after a change.
    view->mCandidates->SelectedHeroList = [office = view->mOffice] { return office->GenHeroOfficeList(); };
    view->RefreshView();
}

void OfficeDetailView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX, Lang::GetString("city_office_text"));
}

void OfficeDetailView::OnCLickedHelpItem() { GameHelpSpec::ShowSingleFAQByHelpLinkId(45218); }

void OfficeDetailView::OnBind(Binder& node) {
    node("Head/mSprOffice", mOfficeIcon)("Head/mLblName", mName)("mNodeHeros", mHeroes);
    node("mNodeScroll/Viewport/Content/mNodeBaseEffect", mBaseEffects);
    node("mNodeScroll/Viewport/Content/mNodeCombinationEffect", mCombinationEffects);
    // mOffice is read at the press and not at binding, when it need not be set yet.
    node("mNodeScroll/Viewport/Content/mNodeCombinationEffectTitle/mBtnCombinationEffectDetail",
         [this] { OpenAlert<OfficeHeroCombinationView>()->SetData(*mOffice); });
    node("Bottom/mBtnUpgrade", mUpgradeButton, &OfficeDetailView::OnUpgrade);
}

void OfficeDetailView::OnResume() {
    UIActionBarBaseView::OnResume();
    // Draws again on resume, as the upgrade view may have changed the level and the glory in the
    // meantime.
    RefreshView();
}

void OfficeDetailView::RefreshView() {
    // If OnResume comes before Open has set the office, the call ends here, and the RefreshView at
    // the end of Open fills the view.
    if (!mOffice) return;
    mName->SetText(HeroOfficerSpec::GetOfficerNameWithLevel(*mOffice));
    mOfficeIcon->SetHotImageId(mOffice->Icon());
    ShowUpgradeButton();
    // A configured slot count below 0 gives no seats, and one above MaxSeats gives MaxSeats.
    const int seatCount = std::clamp<int>(mOffice->Config->Slot, 0, HeroOfficerEffectProvider::MaxSeats);
    ShowItems<ItemPresenter>(mHeroes, std::views::iota(0, seatCount), [this](ItemPresenter& seat, int index) {
        // isOpen keeps its default of true, so free seats of a locked office show a plus as well;
        // CheckOpen turns the press away.
        ShowHeroSeat(seat, mOffice->GenHeroOfficeList(), index);
        seat.SetClickListener(
            {this, [this](Ptr<ItemPresenter> pressed) { OnSeat(Cast<HeroCardInfo>(pressed->GetContext())); }});
    });
    ShowItems<OfficeDetailViewCell>(mBaseEffects, DetailRowsOf(*mOffice, mOffice->GetBaseEffectList()));
    ShowItems<OfficeDetailViewCell>(mCombinationEffects, DetailRowsOf(*mOffice, mOffice->GetCombinationEffectList()));
}

void OfficeDetailView::ShowUpgradeButton() {
    const UnlockDataProvider& unlocks = Unlocks();
    const bool isOpen = unlocks.IsNewUnlockLevelUnlocked(EnumUnlockType::GX);
    mUpgradeButton->SetSpriteName("icon_HeroHonor");
    // This is the glory held, not the price; the price stands beside it only in the upgrade view.
    mUpgradeButton->SetNumberText(Format("{0:N0}", Resources().Glory.Value()));
    mUpgradeButton->SetButtonLabelString(
        Lang::GetString(mOffice->IsMaxLevel() ? "max_level" : "building_clickbtn_upgrade"));
    mUpgradeButton->SetInteractable(isOpen && !mOffice->IsMaxLevel());
    // While the feature is locked, the button either stays visible but can't be pressed, or is
    // hidden if the switch says so.
    mUpgradeButton->SetActive(isOpen || !unlocks.HideLockedEntranceSwitch);
}

// Tells the player which level is needed when the office is locked, so callers can simply stop on
// false.
bool OfficeDetailView::CheckOpen() const {
    if (!mOffice->IsUnLocked()) UIManager::CreateToast(LevelNeededFor(*mOffice));
    return mOffice->IsUnLocked();
}

void OfficeDetailView::OnUpgrade() {
    // The checks go from broad to narrow and stop at the first that fails: the feature, then this
    // office, then whether it can rise.
    if (!CheckUnlocked(EnumUnlockType::GX) || !CheckOpen()) return;
    if (CanRiseOrTells(*mOffice)) HeroSources::Heroes().ShowOfficeUpgradeView(*mOffice);
}

// seated is the hero of the pressed seat, or null for a free one, in which case a confirmed choice
// is added instead of swapped.
void OfficeDetailView::OnSeat(const Ref<HeroCardInfo>& seated) {
    if (!CheckOpen() || !CommonHeroChangeView::CheckHeroes(*mCandidates, seated)) return;
    const Ref<CommonHeroChangeView> change = CommonHeroChangeView::Open(*this, *mCandidates, seated);
    // Confirming brings the old and the chosen hero. Demounting brings only the old one, so null
    // is passed as his successor.
    change->OnConfirmEvent = {this, &OfficeDetailView::Replace};
    change->OnDemountEvent = {this, [this](Ref<HeroCardInfo> old) { Replace(old, nullptr); }};
}

// Edits a copy of the seats. From A and B, replacing A by C gives C, B; removing A gives null, B,
// so that B keeps his place in the list; no old hero and C chosen gives A, B, C.
void OfficeDetailView::Replace(Ref<HeroCardInfo> old, Ref<HeroCardInfo> chosen) {
    HeroCards heroes = mOffice->GenHeroOfficeList();
    if (old)
        std::ranges::replace(heroes, old, chosen);
    else
        heroes.push_back(chosen);
    Offices().DoUpdateHeroOfficer(mOffice->Config->Type, heroes, {this, &OfficeDetailView::RefreshView});
}
