/*
 * Fills the screens for offices: the list, one office with its seats and effects, its next level,
 * the hero combinations that suit it, and the active effects of the offices together. Presses
 * first pass checks that may show a notice, then go to the hero system for another screen or to
 * the HeroOfficerEffectProvider for a change of seats or level. When the provider calls back, the
 * screen redraws itself from its HeroOfficer. A screen for one office is created before it has
 * that office, so its Open method sets it before the first full refresh.
 */
#include "heroes/posts/OfficeViews.h"

#include <ranges>

#include "app/specs/GameHelpSpec.h"
#include "city/items/ItemSystem.h"
#include "city/items/usetool/UseToolViews.h"
#include "city/resources/ResourceModel.h"
#include "engine/ui/PressMemory.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/posts/HeroOfficerEffectProvider.h"
#include "heroes/posts/CommonHeroChangeView.h"
#include "heroes/posts/HeroSeat.h"
#include "heroes/views/HeroCardMiddle.h"
#include "player/config/UnlockDataProvider.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/cells/InfoDetailCell.h"
#include "ui/effects/ImageExtension.h"
#include "ui/style/Amounts.h"

namespace {

HeroOfficerEffectProvider& Offices() { return HeroSources::Heroes().OfficerEffectProvider; }
ReactiveProperty<int64_t>& OwnGlory() { return Resources().Glory; }
std::string LevelNeededFor(const HeroOfficer& office) {
    return Lang::GetString("Lord_level", office.Config->Unlock_Level);
}

// Whether the office can rise. If it can't, a notice says why.
bool CanRiseOrTells(const HeroOfficer& office) {
    // An office is at its limit once it reaches the player's level. At player level 12, an office
    // of level 11 may rise and one of level 12 may not. If it is at its highest level as well, the
    // notice about the player's level is the one shown.
    const bool isAtOwnLevel = office.Level >= Me().Level.Value();
    if (!isAtOwnLevel && !office.IsMaxLevel()) return true;
    ToastOf(isAtOwnLevel ? 137641 : 121987);  // "An office can't rise above your own level.", "Highest level"
    return false;
}

// ---- rows of effects ----

struct OfficeEffectCellModel : InfoDetailsInfo, IDetailsIcon, IDetailsGrayValue, IDetailsDefaultTextureBG {
    // The effect is copied and the stars are a plain number, so a row keeps the state of the
    // moment it was made. After a change the rows have to be made again.
    OfficeEffectCellModel(const HeroOfficeEffectValue& effect, int32_t stars) : Effect(effect), OfficerStar(stars) {}

    std::string GetDetailsStr() const override { return Effect.Name; }
    std::string GetIconStr() const override { return Effect.Icon; }
    // Two things make a row grey: too few stars, or an effect not marked active. With 10 of 10
    // stars the row is still grey while IsActived is false.
    bool GetGrayValue() const override { return LacksStars() || !Effect.IsActived; }
    bool LacksStars() const { return OfficerStar < Effect.ActivedStar; }
    std::string GetStarFormat() const { return HeldOfNeeded(OfficerStar, Effect.ActivedStar); }

    HeroOfficeEffectValue Effect;
    int32_t OfficerStar;
};

struct OfficeEffectCellDetailModel : OfficeEffectCellModel, IDetailsOneValue {
    using OfficeEffectCellModel::OfficeEffectCellModel;
    std::string GetValueStr() const override { return Effect.FormatValue; }
};

// The inherited constructor leaves NextValue empty, so whoever makes such a row must set it
// afterwards. The type isn't an OfficeEffectCellDetailModel, which is why OfficeDetailViewCell
// adds no stars to it.
struct OfficeEffectCellUpgradeModel : OfficeEffectCellModel, IDetailsTwoValue {
    using OfficeEffectCellModel::OfficeEffectCellModel;
    std::string GetFirValue() const override { return Effect.FormatValue; }
    std::string GetSecValue() const override { return NextValue; }

    std::string NextValue;
};

struct OfficeTitleCellModel : InfoDetailsInfo, IDetailsIcon, IDetailsDefaultTextureBG {
    explicit OfficeTitleCellModel(HeroOfficer& office) : Office(&office) {}
    std::string GetDetailsStr() const override { return Office->Name(); }
    std::string GetIconStr() const override { return Office->Icon(); }

    Ref<HeroOfficer> Office;
};

RefList<InfoDetailsInfo> DetailRowsOf(const HeroOfficer& office, const OfficeEffectValues& effects) {
    RefList<InfoDetailsInfo> rows;
    for (const HeroOfficeEffectValue& effect : effects)
        rows.push_back(Make<OfficeEffectCellDetailModel>(effect, office.CurrentTotalStar()));
    return rows;
}

// A row with one value shows the needed stars behind it.
class OfficeDetailViewCell : public InfoDetailCell, public IDetailsAppendItem {
public:
    void OnInitializeComponent() override { SetCardSize(Root(), GetSize()); }  // a column asks for its size, too

    std::vector<Ref<UIItem>> GetAppendItemList(Ptr<Node> parent) override {
        // The cast gives null for titles and for rows with two values, and these get no stars.
        const Ptr<OfficeEffectCellDetailModel> row = Cast<OfficeEffectCellDetailModel>(mRow);
        if (!row) return {};
        const Ref<InfoDetailsStarItem> stars = AddSubitemToNode<InfoDetailsStarItem>(parent);
        stars->SetData(row->GetStarFormat(), row->GetGrayValue());
        return {stars};
    }
};

// ---- the list's row ----

class OfficeViewCell : public UIItem {
public:
    void Binding(const Ref<HeroOfficer>& office) {
        mShownOffice = office;
        mIcon->SetHotImageId(office->Icon());
        mName->SetText(office->Name());
        mLevel->SetText(HeroOfficerSpec::GetOfficerLevel(*office));
        mStars->SetText(Format("{0}/{1}", office->CurrentTotalStar(), office->MaxStar()));
        ImageExtension::SetGrayForChildren(Root(), false);  // before the heroes: a captured one is grey anyway
        for (int i = 0; i < std::ssize(mCardMiddles); ++i) ShowSeat(*mCardMiddles[i], i);
        // Greys the whole row of a locked office, and comes after the seats so that their cards
        // are included.
        if (!office->IsUnLocked()) ImageExtension::SetGrayForChildren(Root(), true);
        mUnlockText->SetActive(!office->IsUnLocked());
        mUnlockText->SetText(LevelNeededFor(*office));
    }

private:
    // Chooses the look of one seat from its index. With 3 slots and 1 hero in an unlocked office,
    // seat 0 shows the hero, seat 1 has the OfficeAdd style, seat 2 is empty and seat 3 is hidden.
    // In a locked office seat 1 is empty too, so it offers no place to fill.
    void ShowSeat(HeroCardMiddle& card, int index) {
        using enum EnumHeroCardMiddleStyle;
        const HeroCards& heroes = mShownOffice->GenHeroOfficeList();
        card.SetActive(index < mShownOffice->Config->Slot);
        const bool isTaken = index < std::ssize(heroes), isNext = index == std::ssize(heroes);
        const auto ofEmptySeat = mShownOffice->IsUnLocked() && isNext ? OfficeAdd : OfficeEmpty;
        card.CardStyle = isTaken ? Normal : ofEmptySeat;
        card.SetData(isTaken ? heroes[index] : nullptr);
        card.HideRedTip();
        card.HideHeroStatus();
    }

    void OnBind(Binder& node) override {
        node("Head/mSprIcon", mIcon)("Head/mLblName", mName)("Head/mLblLevel", mLevel);
        node("Head/mLblStar", mStars)("mUnlockText", mUnlockText)("Seats/mNode{0}", mSeats, 4);
        node("mClickArea", [this] { HeroSources::Heroes().ShowOfficeDetailView(*mShownOffice); });
    }

    // Makes the cards once. Binding only refills those in mCardMiddles, so it needs them to be
    // there already.
    void OnInitializeComponent() override {
        for (const Ref<Node>& seat : mSeats) {
            const Ref<HeroCardMiddle> card = mCardMiddles.emplace_back(AddSubitemToNode<HeroCardMiddle>(seat));
            card->Root()->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
            card->SetPosition({});
            card->Root()->SetLocalScale({0.7f, 0.7f, 1});
        }
    }

    Ref<HeroOfficer> mShownOffice;
    RefList<Node> mSeats;
    RefList<HeroCardMiddle> mCardMiddles;
    Ref<UIHotImage> mIcon;
    Ref<StyledText> mName, mLevel, mStars, mUnlockText;
};

// ---- combinations: who sits there is in colour; whom the player could seat has a mark ----

class OfficeHeroCombinationViewCell : public UIItem {
public:
    // The index counts from 0 and the caption from 1, so the first group is number 1. The mark
    // also goes to an owned hero who sits in another office, since only this office is compared.
    void ShowGroup(const HeroCards& heroes, int index, EnumOfficer office) {
        mCaption->SetText(Lang::GetString("command_combination_description", index + 1));
        ShowItems<ItemPresenter>(mCombination, heroes, [&](ItemPresenter& card, const Ref<HeroCardInfo>& hero) {
            card.SetSize({108, 108});
            card.SetContext(hero, EnumPresenterStyle::NormalStyle);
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
    // Must be called after the alert is open and bound, since it writes straight to its parts. The
    // groups are chosen for the heroes who sit in the office at this moment.
    void SetData(const HeroOfficer& office) {
        mTitle->SetText(HeroOfficerSpec::GetOfficerNameWithLevel(office));
        mOfficeIcon->SetHotImageId(office.Icon());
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

// ---- the list ----

void OfficeView::Open() { UIManager::CreateActionBarView<OfficeView>(ViewLayer::ActionBarView, /*isFullScreen=*/true); }

void OfficeView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_OFFICEEFFECT_NORMALBG_MUTEX, Lang::GetString("city_office_text"));
}

void OfficeView::OnBind(Binder& node) { node("mNodeList", mOffices); }

void OfficeView::OnResume() {
    UIActionBarBaseView::OnResume();
    // Nothing else fills the list, and it is filled on every resume, so levels and seats changed
    // on another screen show on return.
    ShowRows<OfficeViewCell>(mOffices, Offices().GetDisplayHeroOfficers());
}

// ---- one office ----

void OfficeDetailView::Open(HeroOfficer& officer) {
    const auto view = UIManager::CreateActionBarView<OfficeDetailView>(ViewLayer::ActionBarView, /*isFullScreen=*/true);
    // Creation may already resume the view, and RefreshView does nothing while there is no office.
    // So the office is set here and the view refreshed by hand below.
    view->mOffice = &officer;
    view->mCandidates->CurrentOfficer = officer.Config->Type;
    // A function and not a list, so the candidates see who is seated at the time they ask. It
    // holds the office itself and not the view.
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
    node("mNodeScroll/Viewport/Content/mNodeCombinationEffectTitle/mBtnCombinationEffectDetail",
         [this] { OpenAlert<OfficeHeroCombinationView>()->SetData(*mOffice); });
    node("Bottom/mBtnUpgrade", mUpgradeButton, &OfficeDetailView::OnUpgrade);
}

void OfficeDetailView::OnResume() {
    UIActionBarBaseView::OnResume();
    RefreshView();
}

void OfficeDetailView::RefreshView() {
    if (!mOffice) return;
    mName->SetText(HeroOfficerSpec::GetOfficerNameWithLevel(*mOffice));
    mOfficeIcon->SetHotImageId(mOffice->Icon());
    ShowUpgradeButton();
    // The clamp keeps a slot count outside 0 to MaxSeats away from iota, which needs an end not
    // below its start.
    const int seatCount = std::clamp<int>(mOffice->Config->Slot, 0, HeroOfficerEffectProvider::MaxSeats);
    ShowItems<ItemPresenter>(mHeroes, std::views::iota(0, seatCount), [this](ItemPresenter& seat, int index) {
        ShowHeroSeat(seat, mOffice->GenHeroOfficeList(), index);
        // The hero is taken from the seat's context when it is pressed. If the context holds no
        // hero, OnSeat gets null, which means that a hero is to be added.
        seat.SetClickListener(
            {this, [this](Ptr<ItemPresenter> pressed) { OnSeat(Cast<HeroCardInfo>(pressed->GetContext())); }});
    });
    ShowItems<OfficeDetailViewCell>(mBaseEffects, DetailRowsOf(*mOffice, mOffice->GetBaseEffectList()));
    ShowItems<OfficeDetailViewCell>(mCombinationEffects, DetailRowsOf(*mOffice, mOffice->GetCombinationEffectList()));
}

// The button can be pressed only if the feature is unlocked and the office is below its highest
// level. While the feature is locked, HideLockedEntranceSwitch decides between a hidden button and
// a visible one that can't be pressed. The number is the player's whole glory and not a cost, and
// it changes only when RefreshView runs.
void OfficeDetailView::ShowUpgradeButton() {
    const UnlockDataProvider& unlocks = Unlocks();
    const bool isOpen = unlocks.IsNewUnlockLevelUnlocked(EnumUnlockType::GX);
    mUpgradeButton->SetSpriteName("icon_HeroHonor");
    mUpgradeButton->SetNumberText(Format("{0:N0}", OwnGlory().Value()));
    mUpgradeButton->SetButtonLabelString(
        Lang::GetString(mOffice->IsMaxLevel() ? "max_level" : "building_clickbtn_upgrade"));
    mUpgradeButton->SetInteractable(isOpen && !mOffice->IsMaxLevel());
    mUpgradeButton->SetActive(isOpen || !unlocks.HideLockedEntranceSwitch);
}

bool OfficeDetailView::CheckOpen() const {
    if (!mOffice->IsUnLocked()) UIManager::CreateToast(LevelNeededFor(*mOffice));
    return mOffice->IsUnLocked();
}

void OfficeDetailView::OnUpgrade() {
    // The checks run from the feature's lock to the office's own and then to the limits on its
    // level. The first to fail ends the chain, so the later ones show no notice.
    if (!CheckUnlocked(EnumUnlockType::GX) || !CheckOpen()) return;
    if (CanRiseOrTells(*mOffice)) HeroSources::Heroes().ShowOfficeUpgradeView(*mOffice);
}

void OfficeDetailView::OnSeat(const Ref<HeroCardInfo>& seated) {
    if (!CheckOpen() || !CommonHeroChangeView::CheckHeroes(*mCandidates, seated)) return;
    const Ref<CommonHeroChangeView> change = CommonHeroChangeView::Open(*this, *mCandidates, seated);
    change->OnConfirmEvent = {this, &OfficeDetailView::Replace};
    // Taking a hero out is a replacement by nobody, so both answers of the picker end in Replace.
    change->OnDemountEvent = {this, [this](Ref<HeroCardInfo> old) { Replace(old, nullptr); }};
}

void OfficeDetailView::Replace(Ref<HeroCardInfo> old, Ref<HeroCardInfo> chosen) {
    // Works on a copy and sends the whole list. From {A, B}, replacing A by C sends {C, B}, taking
    // A out sends {null, B}, and adding C to an empty seat sends {A, B, C}. A replacement keeps
    // its place in the order.
    HeroCards heroes = mOffice->GenHeroOfficeList();
    if (old)
        std::ranges::replace(heroes, old, chosen);
    else
        heroes.push_back(chosen);
    Offices().DoUpdateHeroOfficer(mOffice->Config->Type, heroes, {this, &OfficeDetailView::RefreshView});
}

// ---- its next level ----

void OfficeUpgradeView::Open(HeroOfficer& officer) {
    const auto view =
        UIManager::CreateActionBarView<OfficeUpgradeView>(ViewLayer::ActionBarView, /*isFullScreen=*/true);
    view->mOffice = &officer;
    // Nothing else in Open fills the view, so its first content comes from this subscription, as
    // does each redraw when glory changes. RefreshView uses mOffice without a check, so the office
    // must be set before this line.
    OwnGlory().Subscribe({view, &OfficeUpgradeView::RefreshView}).AddTo(view->Disposables());
}

void OfficeUpgradeView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("city_office_upgrade_text"));
}

void OfficeUpgradeView::OnBind(Binder& node) {
    node("Head/mSprOffice", mOfficeIcon)("Head/mLblName", mName)("mNodeScroll", mGains);
    node("Bottom/mBtnUpgrade", mUpgradeButton, &OfficeUpgradeView::OnUpgrade);
}

void OfficeUpgradeView::RefreshView() {
    const HeroOfficer& office = *mOffice;
    mName->SetText(HeroOfficerSpec::GetOfficerNameWithLevel(office));
    mOfficeIcon->SetHotImageId(office.Icon());

    const bool isMax = office.IsMaxLevel();
    const int64_t glory = OwnGlory().Value();
    const int64_t cost = std::max(1, office.GetNextLevelCost());
    mUpgradeButton->SetButtonLabelString(Lang::GetString(isMax ? "max_level" : "building_clickbtn_upgrade"));
    mUpgradeButton->SetSpriteName(isMax ? "" : "icon_HeroHonor");
    mUpgradeButton->SetNumberText(isMax ? "" : Format("{0:N0}/{1:N0}", glory, cost));
    // Having exactly the cost is enough: 3,000/3,000 is green, 2,999/3,000 a warning.
    mUpgradeButton->SetNumberTextColorOverride(glory < cost ? EnumTextStyleColorOverride::Warning
                                                            : EnumTextStyleColorOverride::Green);
    // A lack of glory leaves the button pressable, because OnUpgrade then offers items that bring
    // more.
    mUpgradeButton->SetInteractable(!isMax);

    RefList<InfoDetailsInfo> rows;
    // Pairs the values of both levels by position, so the next list must have the same order as
    // the present one and be no shorter. At the highest level the next list isn't read, and both
    // columns show the present value.
    const auto add = [&](const OfficeEffectValues& now, const OfficeEffectValues& next) {
        for (size_t i = 0; i < now.size(); ++i) {
            const auto row = Make<OfficeEffectCellUpgradeModel>(now[i], office.CurrentTotalStar());
            row->NextValue = (isMax ? now : next)[i].FormatValue;
            rows.push_back(row);
        }
    };
    add(office.GetBaseEffectList(), office.GetNextBaseEffectList());
    add(office.GetCombinationEffectList(), office.GetNextCombinationEffectList());
    ShowRows<OfficeDetailViewCell>(mGains, rows);
}

// Raises the office if the glory suffices. Otherwise it opens the view for using glory items and
// raises nothing; the player has to press again once he has enough.
void OfficeUpgradeView::OnUpgrade() {
    if (!CanRiseOrTells(*mOffice)) return;
    const auto onRaised = [this](bool) { RefreshView(); };
    if (OwnGlory().Value() >= mOffice->GetNextLevelCost())
        return Offices().DoUpgradeHeroOfficer(mOffice->Config->Type, {this, onRaised});
    const auto isOwned = [](int32_t id) { return Bag().IsEnoughItemCount(id, 1); };
    // With that switch on, the view opens only for items that he owns.
    if (HeroSources::Switches().GiftPackJumpSwitch && std::ranges::none_of(GoodsConfigLine::GloryItems, isOwned))
        return ToastOf("gongxun_insufficient");
    RefList<ItemInfo> items;
    // Lists items he doesn't own as well, as long as EnsureGetItemById has one for the id.
    for (int32_t id : GoodsConfigLine::GloryItems)
        if (const Ptr<ItemInfo> item = Bag().EnsureGetItemById(id)) items.push_back(item);
    Systems().Item()->ShowUseToolViewIconText(items, Make<UseItemTopTextData>(E_UseToolTopIconTextType::Glory));
}

// ---- the effects of all offices ----

void OfficeGainEffectView::OnBind(Binder& node) {
    node("CCLayer/m_LayerInfoList", mEffects)("CCLayer/m_lblTip2", mEmptyHint);
}

// Builds one flat list with a title before the effects of each office. Offices with 2 and 1 active
// effects give five rows: title, two effects, title, one effect. An office that is missing or
// gives nothing is left out, title included.
void OfficeGainEffectView::OnInitializeComponent() {
    RefList<InfoDetailsInfo> rows;
    for (EnumOfficer type : EnumValues<EnumOfficer>()) {
        const Ptr<HeroOfficer> office = Offices().GetOfficer(type);
        const OfficeEffectValues active = office ? office->GetAllActiviedEffectList() : OfficeEffectValues();
        if (active.empty()) continue;
        rows.push_back(Make<OfficeTitleCellModel>(*office));
        std::ranges::copy(DetailRowsOf(*office, active), std::back_inserter(rows));
    }
    mEmptyHint->SetActive(rows.empty());
    ShowRows<OfficeDetailViewCell>(mEffects, rows, [](OfficeDetailViewCell& cell, const Ref<InfoDetailsInfo>& row) {
        cell.ResetCell(row, Cast<OfficeTitleCellModel>(row) ? 1 : 0);  // odd rows have a ground
    });
}
