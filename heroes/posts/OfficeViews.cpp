#include "heroes/posts/OfficeViews.h"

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

// Tells him why an office can't rise.
bool CheckCanRise(const HeroOfficer& office) {
    const bool isAtOwnLevel = office.Level >= Me().Level.Value();
    if (!isAtOwnLevel && !office.IsMaxLevel()) return true;
    ToastOf(isAtOwnLevel ? 137641 : 121987);  // "An office can't rise above your own level.", "Highest level"
    return false;
}

// ---- rows of effects ----

struct OfficeEffectCellModel : InfoDetailsInfo, IDetailsIcon, IDetailsGrayValue, IDetailsDefaultTextureBG {
    OfficeEffectCellModel(const HeroOfficeEffectValue& effect, int32_t stars) : Effect(effect), OfficerStar(stars) {}

    std::string GetDetailsStr() const override { return Effect.Name; }
    std::string GetIconStr() const override { return Effect.Icon; }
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
        const Ptr<OfficeEffectCellDetailModel> row = Cast<OfficeEffectCellDetailModel>(mInfo);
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
        mData = office;
        mSprIcon->SetHotImageId(office->Icon());
        mLblName->SetText(office->Name());
        mLblLevel->SetText(HeroOfficerSpec::GetOfficerLevel(*office));
        mLblStar->SetText(Format("{0}/{1}", office->CurrentTotalStar(), office->MaxStar()));
        ImageExtension::SetGrayForChildren(Root(), false);  // before the heroes: a captured one is grey by himself
        for (int i = 0; i < std::ssize(mCardMiddles); ++i) ShowSeat(*mCardMiddles[i], i);
        if (!office->IsUnLocked()) ImageExtension::SetGrayForChildren(Root(), true);
        mUnlockText->SetActive(!office->IsUnLocked());
        mUnlockText->SetText(LevelNeededFor(*office));
    }

private:
    void ShowSeat(HeroCardMiddle& card, int index) {
        using enum EnumHeroCardMiddleStyle;
        const HeroCards& heroes = mData->GenHeroOfficeList();
        card.SetActive(index < mData->Config->Slot);
        const bool isTaken = index < std::ssize(heroes), isNext = index == std::ssize(heroes);
        const auto ofEmptySeat = mData->IsUnLocked() && isNext ? OfficeAdd : OfficeEmpty;
        card.CardStyle = isTaken ? Normal : ofEmptySeat;
        card.SetData(isTaken ? heroes[index] : nullptr);
        card.HideRedTip();
        card.HideHeroStatus();
    }

    void OnBind(Binder& node) override {
        node("Head/mSprIcon", mSprIcon)("Head/mLblName", mLblName)("Head/mLblLevel", mLblLevel);
        node("Head/mLblStar", mLblStar)("mUnlockText", mUnlockText)("Seats/mNode{0}", mSeats, 4);
        node("mClickArea", [this] { HeroSources::Heroes().ShowOfficeDetailView(*mData); });
    }

    void OnInitializeComponent() override {
        for (const Ref<Node>& seat : mSeats) {
            const Ref<HeroCardMiddle> card = mCardMiddles.emplace_back(AddSubitemToNode<HeroCardMiddle>(seat));
            card->Root()->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
            card->SetPosition({});
            card->Root()->SetLocalScale({0.7f, 0.7f, 1});
        }
    }

    Ref<HeroOfficer> mData;
    RefList<Node> mSeats;
    RefList<HeroCardMiddle> mCardMiddles;
    Ref<UIHotImage> mSprIcon;
    Ref<StyledText> mLblName, mLblLevel, mLblStar, mUnlockText;
};

// ---- combinations: who sits there is in colour; whom the player could seat has a mark ----

class OfficeHeroCombinationViewCell : public UIItem {
public:
    void ShowGroup(const HeroCards& heroes, int index, EnumOfficer office) {
        mLblContent->SetText(Lang::GetString("command_combination_description", index + 1));
        ShowItems<ItemPresenter>(mStackPanelHeroes, heroes, [&](ItemPresenter& card, const Ref<HeroCardInfo>& hero) {
            card.SetSize({108, 108});
            card.SetContext(hero, EnumPresenterStyle::NormalStyle);
            card.SetGray(hero->Officer() != office);
            card.GetItemView<HeroCardSmall>()->SetRecommend(hero->IsMyHero() && hero->Officer() != office);
        });
    }

private:
    void OnBind(Binder& node) override { node("mLblContent", mLblContent)("mStackPanelHeroes", mStackPanelHeroes); }

    Ref<StyledText> mLblContent;
    Ref<Node> mStackPanelHeroes;
};

class OfficeHeroCombinationView : public UIAlertBody {
public:
    void SetData(const HeroOfficer& office) {
        mTitle->SetText(HeroOfficerSpec::GetOfficerNameWithLevel(office));
        mSprOffice->SetHotImageId(office.Icon());
        ShowRows<OfficeHeroCombinationViewCell>(
            mTableView, office.HeroCombinationConfig.GetRecommendCombinationConfigList(office.GenHeroOfficeList()),
            [type = office.Config->Type](auto& row, const HeroCards& heroes, int index) {
                row.ShowGroup(heroes, index, type);
            });
    }

private:
    void OnBind(Binder& node) override {
        node("Title/txt_Title", mTitle)("Content/Top/mSprOffice", mSprOffice)("Content/mTableView", mTableView);
    }

    Ref<StyledText> mTitle;
    Ref<UIHotImage> mSprOffice;
    Ref<TableView> mTableView;
};

}  // namespace

// ---- the list ----

void OfficeView::Open() { UIManager::CreateActionBarView<OfficeView>(ViewLayer::ActionBarView, /*isFullScreen=*/true); }

void OfficeView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_OFFICEEFFECT_NORMALBG_MUTEX, Lang::GetString("city_office_text"));
}

void OfficeView::OnBind(Binder& node) { node("mNodeList", mNodeList); }

void OfficeView::OnResume() {
    UIActionBarBaseView::OnResume();
    ShowRows<OfficeViewCell>(mNodeList, Offices().GetDisplayHeroOfficers());
}

// ---- one office ----

void OfficeDetailView::Open(HeroOfficer& officer) {
    const auto view = UIManager::CreateActionBarView<OfficeDetailView>(ViewLayer::ActionBarView, /*isFullScreen=*/true);
    view->mOfficer = &officer;
    view->mCandidates->CurrentOfficer = officer.Config->Type;
    view->mCandidates->SelectedHeroList = [office = view->mOfficer] { return office->GenHeroOfficeList(); };
    view->RefreshView();
}

void OfficeDetailView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX, Lang::GetString("city_office_text"));
}

void OfficeDetailView::OnCLickedHelpItem() { GameHelpSpec::ShowSingleFAQByHelpLinkId(45218); }

void OfficeDetailView::OnBind(Binder& node) {
    node("Head/mSprOffice", mSprOffice)("Head/mLblName", mLblName)("mNodeHeros", mNodeHeros);
    node("mNodeScroll/Viewport/Content/mNodeBaseEffect", mNodeBaseEffect);
    node("mNodeScroll/Viewport/Content/mNodeCombinationEffect", mNodeCombinationEffect);
    node("mNodeScroll/Viewport/Content/mNodeCombinationEffectTitle/mBtnCombinationEffectDetail",
         [this] { OpenAlert<OfficeHeroCombinationView>()->SetData(*mOfficer); });
    node("Bottom/mBtnUpgrade", mBtnUpgrade, &OfficeDetailView::OnUpgrade);
}

void OfficeDetailView::OnResume() {
    UIActionBarBaseView::OnResume();
    RefreshView();
}

void OfficeDetailView::RefreshView() {
    if (!mOfficer) return;
    mLblName->SetText(HeroOfficerSpec::GetOfficerNameWithLevel(*mOfficer));
    mSprOffice->SetHotImageId(mOfficer->Icon());
    ShowUpgradeButton();
    const std::vector<int> seats(std::clamp<int>(mOfficer->Config->Slot, 0, HeroOfficerEffectProvider::MaxSeats));
    ShowItems<ItemPresenter>(mNodeHeros, seats, [this](ItemPresenter& seat, int, int index) {
        ShowHeroSeat(seat, mOfficer->GenHeroOfficeList(), index);
        seat.SetClickListener(
            {this, [this](Ptr<ItemPresenter> pressed) { OnSeat(Cast<HeroCardInfo>(pressed->GetContext())); }});
    });
    ShowItems<OfficeDetailViewCell>(mNodeBaseEffect, DetailRowsOf(*mOfficer, mOfficer->GetBaseEffectList()));
    ShowItems<OfficeDetailViewCell>(mNodeCombinationEffect,
                                    DetailRowsOf(*mOfficer, mOfficer->GetCombinationEffectList()));
}

void OfficeDetailView::ShowUpgradeButton() {
    const UnlockDataProvider& unlocks = Unlocks();
    const bool isOpen = unlocks.IsNewUnlockLevelUnlocked(EnumUnlockType::GX);
    mBtnUpgrade->SetSpriteName("icon_HeroHonor");
    mBtnUpgrade->SetNumberText(Format("{0:N0}", OwnGlory().Value()));
    mBtnUpgrade->SetButtonLabelString(
        Lang::GetString(mOfficer->IsMaxLevel() ? "max_level" : "building_clickbtn_upgrade"));
    mBtnUpgrade->SetInteractable(isOpen && !mOfficer->IsMaxLevel());
    mBtnUpgrade->SetActive(isOpen || !unlocks.HideLockedEntranceSwitch);
}

bool OfficeDetailView::CheckOpen() const {
    if (!mOfficer->IsUnLocked()) UIManager::CreateToast(LevelNeededFor(*mOfficer));
    return mOfficer->IsUnLocked();
}

void OfficeDetailView::OnUpgrade() {
    if (!CheckUnlocked(EnumUnlockType::GX) || !CheckOpen()) return;
    if (CheckCanRise(*mOfficer)) HeroSources::Heroes().ShowOfficeUpgradeView(*mOfficer);
}

void OfficeDetailView::OnSeat(const Ref<HeroCardInfo>& seated) {
    if (!CheckOpen() || !CommonHeroChangeView::CheckHeroes(*mCandidates, seated)) return;
    const Ref<CommonHeroChangeView> change = CommonHeroChangeView::Open(*this, *mCandidates, seated);
    change->OnConfirmEvent = {this, &OfficeDetailView::Replace};
    change->OnDemountEvent = {this, [this](Ref<HeroCardInfo> old) { Replace(old, nullptr); }};
}

void OfficeDetailView::Replace(Ref<HeroCardInfo> old, Ref<HeroCardInfo> chosen) {
    HeroCards heroes = mOfficer->GenHeroOfficeList();
    if (old)
        std::ranges::replace(heroes, old, chosen);
    else
        heroes.push_back(chosen);
    Offices().DoUpdateHeroOfficer(mOfficer->Config->Type, heroes, {this, &OfficeDetailView::RefreshView});
}

// ---- its next level ----

void OfficeUpgradeView::Open(HeroOfficer& officer) {
    const auto view =
        UIManager::CreateActionBarView<OfficeUpgradeView>(ViewLayer::ActionBarView, /*isFullScreen=*/true);
    view->mOfficer = &officer;
    OwnGlory().Subscribe({view, &OfficeUpgradeView::RefreshView}).AddTo(view->Disposables());
}

void OfficeUpgradeView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("city_office_upgrade_text"));
}

void OfficeUpgradeView::OnBind(Binder& node) {
    node("Head/mSprOffice", mSprOffice)("Head/mLblName", mLblName)("mNodeScroll", mNodeScroll);
    node("Bottom/mBtnUpgrade", mBtnUpgrade, &OfficeUpgradeView::OnUpgrade);
}

void OfficeUpgradeView::RefreshView() {
    const HeroOfficer& office = *mOfficer;
    mLblName->SetText(HeroOfficerSpec::GetOfficerNameWithLevel(office));
    mSprOffice->SetHotImageId(office.Icon());

    const bool isMax = office.IsMaxLevel();
    const int64_t glory = OwnGlory().Value();
    const int64_t cost = std::max(1, office.GetNextLevelCost());
    mBtnUpgrade->SetButtonLabelString(Lang::GetString(isMax ? "max_level" : "building_clickbtn_upgrade"));
    mBtnUpgrade->SetSpriteName(isMax ? "" : "icon_HeroHonor");
    mBtnUpgrade->SetNumberText(isMax ? "" : Format("{0:N0}/{1:N0}", glory, cost));
    mBtnUpgrade->SetNumberTextColorOverride(glory < cost ? EnumTextStyleColorOverride::Warning
                                                         : EnumTextStyleColorOverride::Green);
    mBtnUpgrade->SetInteractable(!isMax);

    RefList<InfoDetailsInfo> rows;
    const auto add = [&](const OfficeEffectValues& now, const OfficeEffectValues& next) {
        for (size_t i = 0; i < now.size(); ++i) {
            const auto row = Make<OfficeEffectCellUpgradeModel>(now[i], office.CurrentTotalStar());
            row->NextValue = (isMax ? now : next)[i].FormatValue;
            rows.push_back(row);
        }
    };
    add(office.GetBaseEffectList(), office.GetNextBaseEffectList());
    add(office.GetCombinationEffectList(), office.GetNextCombinationEffectList());
    ShowRows<OfficeDetailViewCell>(mNodeScroll, rows);
}

void OfficeUpgradeView::OnUpgrade() {
    if (!CheckCanRise(*mOfficer)) return;
    const auto onRaised = [this](bool) { RefreshView(); };
    if (OwnGlory().Value() >= mOfficer->GetNextLevelCost())
        return Offices().DoUpgradeHeroOfficer(mOfficer->Config->Type, {this, onRaised});
    const auto isOwned = [](int32_t id) { return Bag().IsEnoughItemCount(id, 1); };
    // With that switch on, the view opens only for items that he owns.
    if (HeroSources::Switches().GiftPackJumpSwitch && std::ranges::none_of(GoodsConfigLine::GloryItems, isOwned))
        return ToastOf("gongxun_insufficient");
    RefList<ItemInfo> items;
    for (int32_t id : GoodsConfigLine::GloryItems)
        if (const Ptr<ItemInfo> item = Bag().EnsureGetItemById(id)) items.push_back(item);
    Systems().Item()->ShowUseToolViewIconText(items, Make<UseItemTopTextData>(E_UseToolTopIconTextType::Glory));
}

// ---- the effects of all offices ----

void OfficeGainEffectView::OnBind(Binder& node) {
    node("CCLayer/m_LayerInfoList", mLayerInfoList)("CCLayer/m_lblTip2", mLblTip2);
}

void OfficeGainEffectView::OnInitializeComponent() {
    RefList<InfoDetailsInfo> rows;
    for (EnumOfficer type : EnumValues<EnumOfficer>()) {
        const Ptr<HeroOfficer> office = Offices().GetOfficer(type);
        const OfficeEffectValues active = office ? office->GetAllActiviedEffectList() : OfficeEffectValues();
        if (active.empty()) continue;
        rows.push_back(Make<OfficeTitleCellModel>(*office));
        std::ranges::copy(DetailRowsOf(*office, active), std::back_inserter(rows));
    }
    mLblTip2->SetActive(rows.empty());
    ShowRows<OfficeDetailViewCell>(
        mLayerInfoList, rows, [](OfficeDetailViewCell& cell, const Ref<InfoDetailsInfo>& row) {
            cell.ResetCell(row, Cast<OfficeTitleCellModel>(row) ? 1 : 0);  // odd rows have a ground
        });
}
