#include "towerdefence/views/TowerViews.h"

#include "app/specs/GameHelpSpec.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/items/bag/BagItemMgr.h"
#include "config/general/PresentationTables.h"
#include "config/types/GuideTarget.h"
#include "effects/GameEffectSpec.h"
#include "player/config/DataConfigModel.h"
#include "towerdefence/TDSystem.h"
#include "towerdefence/game/ui/RenderAPI.h"
#include "towerdefence/system/TDBuildingDataProvider.h"
#include "towerdefence/system/TDChipCtrl.h"
#include "towerdefence/tables/BattleBeans.h"
#include "towerdefence/views/TDChipViews.h"
#include "ui/ViewParts.h"
#include "ui/cells/InfoDetailCell.h"
#include "ui/effects/ImageExtension.h"
#include "ui/style/Amounts.h"

namespace {

TDBuildingDataProvider& TowerBases() { return *Systems().TDSys()->BuildingDataProvider; }

// ---- parts ----

class TowerBaseItem : public UIItem {
public:
    Callback<Ref<TowerItemInfo>> ClickCallback;

    void SetData(const Ref<TowerItemInfo>& tower) {
        mTower = tower;
        mPicture->SetHotImageId(tower->Cfg.Pic);
        ImageExtension::SetGrayForUI(mPicture, tower->CurStar == 0);
        mName->SetText(Lang::Find(tower->Cfg.Name));
        mStar->SetText(std::to_string(tower->CurStar));

        const std::vector<TowerItemUpStarConsume> costs = tower->NextStarConsumes();
        const auto cards = std::ranges::find(costs, tower->Cfg.CardItem, &TowerItemUpStarConsume::ConsumeId);
        mProgress->SetProgress(Bag().GetItemCount(tower->Cfg.CardItem),
                               cards == costs.end() ? 1 : cards->ConsumeNum);  // 1: he has all stars
    }
    void SetSelect(bool select) {
        mSelectedBackground->SetActive(select);
        mNormalBackground->SetActive(!select);
    }
    void SetUpgrade(bool upgrade) { mUpgradeMark->SetActive(upgrade); }

private:
    void OnBind(Binder& node) override {
        node("BG", mBackground, [this] { ClickCallback(mTower); });
        node("BG/mSelectBg", mSelectedBackground)("BG/mNormalBg", mNormalBackground);
        node("Content/mTower", mPicture)("Content/mLblName", mName);
        node("Content/Star/Image/mStar", mStar)("Content/Star/mProgress", mProgress);
        node("mUpgrade", mUpgradeMark);
    }
    void OnInitGuideObjIdentify() override {
        using enum Idientify_Index_Enum;
        mGuide.AddIdentify(mBackground, {Towerbaseitem_3080, Towerbaseitem_6030});
    }

    Ref<Node> mBackground, mSelectedBackground, mNormalBackground, mUpgradeMark;
    Ref<UIHotImage> mPicture;
    Ref<Text> mName, mStar;
    Ref<TDProgressBar> mProgress;
    Ref<TowerItemInfo> mTower;
};

// What the next star costs. It has room for two items.
class TowerStarCosts : public UIItem {
public:
    void SetTower(const TowerItemInfo& tower) {
        const std::vector<TowerItemUpStarConsume> costs = tower.NextStarConsumes();
        for (size_t i = 0; i < mSlots.size(); ++i) {
            Ptr<ItemInfo> item = i < costs.size() ? Bag().EnsureGetItemById(costs[i].ConsumeId) : nullptr;
            mSlots[i]->SetActive(item != nullptr);
            if (!item) continue;
            mIcons[i]->SetHotImageId(item->Icon());
            mNumbers[i]->SetText(Format("<color=#{0}>{1}</color>/{2}", costs[i].IsEnough() ? "33FF00" : "FF0000",
                                        item->Count.Value(), costs[i].ConsumeNum));
        }
    }

private:
    void OnBind(Binder& node) override {
        node("Consume{0}", mSlots, 2)("Consume{0}/ConsumeImg", mIcons, 2)("Consume{0}/ConsumeNum", mNumbers, 2);
    }

    RefList<Node> mSlots;
    RefList<UIHotImage> mIcons;
    RefList<Text> mNumbers;
};

// ---- a base ----

struct TowerBaseStarAttrDisplayModel : InfoDetailsInfo, IDetailsTwoValue, IDetailsGrayValue, IDetailsDefaultBG {
    TowerBaseStarAttrDisplayModel(const TowerBaseStarAttrCfg& cfg, int32_t curNum) : Cfg(cfg), CurNum(curNum) {}
    const TowerBaseStarAttrCfg Cfg;
    const int32_t CurNum;

    auto EffectRow() const { return Game_EffectConfig::GetDataById(static_cast<int32_t>(Cfg.GameEffectId)); }
    std::string GetDetailsStr() const override { return TDEffectName(Cfg.GameEffectId); }
    // "It counts once {0} of this base's towers {0:has|have} {1}..."
    std::string GetDescStr() const { return Lang::GetString("td_master_01", Cfg.Count, Cfg.Star); }
    std::string GetFirValue() const override { return EffectRow() ? EffectRow()->GetStringValue(Cfg.AttrValue) : ""; }
    std::string GetSecValue() const override { return ""; }  // the first of two is white, a single value yellow
    bool GetGrayValue() const override { return CurNum >= Cfg.Count; }  // nothing is left to do there
    std::string GetStarFormat() const { return EffectRow() ? HeldOfNeeded(CurNum, Cfg.Count) : ""; }
};

class TowerBaseInfoDetailsStarItem : public UIItem {
public:
    void SetData(const TowerBaseStarAttrDisplayModel& bonus) {
        const bool gray = bonus.GetGrayValue();
        mTowerCount->SetText(bonus.GetStarFormat());
        mTowerCount->SetStyle(gray ? TextStyleEnum::KEL_White_W1_Normal_ : TextStyleEnum::KEL_Yellow_W1_Normal_);
        mStar->SetText(std::to_string(bonus.Cfg.Star));
        ImageExtension::SetGrayForUI(mStarIcon, gray);
        mTip = bonus.GetDescStr();
    }

private:
    void OnBind(Binder& node) override {
        node("LblStarValue", mTowerCount)("SprStarIcon", mStarIcon)("SprStarIcon/mStar", mStar);
        node("mTip", [this] { GameHelpSpec::ShowHelpTips(mTip); });
    }

    Ref<StyledText> mTowerCount, mStar;
    Ref<Graphic> mStarIcon;
    std::string mTip;
};

class TowerBaseMainViewDetailCell : public InfoDetailCell, public IDetailsAppendItem {
public:
    std::vector<Ref<UIItem>> GetAppendItemList(Ptr<Node> parent) override {
        const auto stars = AddSubitemToNode<TowerBaseInfoDetailsStarItem>(parent);
        stars->SetData(*Cast<TowerBaseStarAttrDisplayModel>(mRow));
        return {stars};
    }
};

struct TDChipBuffDisplayInfo : InfoDetailsInfo, IDetailsOneValue, IDetailsDefaultBG {
    TDChipBuffDisplayInfo(GameEffect effect, float value) : EffectId(effect), Value(value) {}
    const GameEffect EffectId;
    const float Value;

    std::string GetDetailsStr() const override { return TDEffectName(EffectId); }
    std::string GetValueStr() const override { return GameEffectSpec::EffectValueFormat(EffectId, Value); }
};

class TowerBaseMainView : public UIItem {
public:
    void SetBuildingInfo(const Ref<TowerBaseModel>& base, const std::string& buildingUid) {
        mBase = base;
        mBuildingUid = buildingUid;
        TowerBases().RefreshTowerStatus.Subscribe({this, &TowerBaseMainView::RefreshTowers}).AddTo(Disposables());
        TDChips().ReplaceChipSubject.Subscribe({this, &TowerBaseMainView::RefreshChips}).AddTo(Disposables());
        // "Stars", "Chips"
        mTabs->InitTabs({Lang::GetString("td_1800041"), Lang::GetString("airforce_part_name_62006")});
        mTabs->onTabChanged.AddListener({this, &TowerBaseMainView::OnTabChanged});
        mTabs->SetActive(!Tuning().Switch.ItemSwitch.TowerDefence_HideChipSwitch);
        RefreshTowers();
    }

private:
    void OnBind(Binder& node) override {
        node("mTowerList", mTowers)("mTab", mTabs);
        node("StarNode", mStarsPage)("StarNode/mStarEffectList", mStarBonuses);
        node("ChipNode", mChipsPage)("ChipNode/ChipList", mChipSlots)("ChipNode/mChipEffectList", mChipEffects);
    }

    enum Tab { StarsTab, ChipsTab };

    void OnTabChanged(int32_t tab) {
        mStarsPage->SetActive(tab == StarsTab);
        mChipsPage->SetActive(tab == ChipsTab);
        if (tab == StarsTab) RefreshStarBonuses();
        if (tab == ChipsTab) RefreshChips();
    }

    void RefreshTowers() {
        const auto bind = [this](TowerBaseItem& card, const Ref<TowerItemInfo>& tower, int index) {
            card.SetData(tower);
            card.SetSelect(tower->IsActive);
            card.SetUpgrade(tower->CanUpgrade());
            card.ClickCallback = {this, &TowerBaseMainView::OnTowerItemClick};
            card.Root()->SetName(Format("TowerBaseItem_{0}", index + 1));  // the tutorial looks for them by name
        };
        ShowRows<TowerBaseItem>(mTowers, mBase->TowerItems, bind);
        RefreshStarBonuses();
    }

    void RefreshStarBonuses() {
        RefList<InfoDetailsInfo> rows;
        for (const TowerBaseStarAttrCfg& bonus : mBase->TowerBaseStarAttrCfgs)
            rows.push_back(Make<TowerBaseStarAttrDisplayModel>(bonus, bonus.ActiveCount(mBase->TowerItems)));
        ShowRows<TowerBaseMainViewDetailCell>(mStarBonuses, rows);
    }

    void RefreshChips() {
        const auto chips = TDChips().GetChipsOnBuilding(mBase->BuildingType);
        const auto bind = [&](ItemPresenter& slot, int32_t unlockLv, int index) {
            const int32_t pos = index + 1;
            const Ref<TDChipModel> chip = chips.Get(pos);
            slot.SetContext(chip, SlotStyle(chip, unlockLv));
            slot.SetSize({112, 112});
            slot.SetClickListener({this, [=, this](Ptr<ItemPresenter>) { OnChipCellClick(chip, pos, unlockLv); }});
        };
        ShowItems<ItemPresenter>(mChipSlots, mBase->Cfg.UnLockChipPosLevels, bind);

        RefList<InfoDetailsInfo> rows;
        for (const auto& [pos, chip] : chips)
            for (const auto* effect : {&chip->MainEffect, &chip->SubEffect})
                rows.push_back(Make<TDChipBuffDisplayInfo>(effect->Id, chip->GetEffectValue(*effect)));
        ShowRows<InfoDetailCell>(mChipEffects, rows);
    }

    EnumPresenterStyle SlotStyle(const Ref<TDChipModel>& chip, int32_t unlockLv) const {
        if (BuildingLevel() < unlockLv) return EnumPresenterStyle::LockedStyle;
        return chip ? EnumPresenterStyle::NormalStyle : EnumPresenterStyle::AddStyle;
    }

    void OnTowerItemClick(Ref<TowerItemInfo> tower) {
        const Ptr<const TowerItemStarLimit> missing = tower->MissingStars();
        if (!missing) return Systems().TDSys()->OpenTowerUpStarMainView(mBase->BuildingType, mBuildingUid, tower);
        // "This tower gets its first star for free once..."
        UIManager::CreateConfirmAlert(Lang::GetString(
            "td_tower_unlock", Lang::Find(TowerItemCfg(missing->LimitTowerItemId).Name), missing->LimitTowerItemStar));
    }

    void OnChipCellClick(const Ref<TDChipModel>& chip, int32_t pos, int32_t unlockLv) {
        if (BuildingLevel() < unlockLv)
            UIManager::CreateConfirmAlert(Lang::GetString("td_chip_31", unlockLv));  // "This slot opens at..."
        else if (chip)
            OpenAlert<TDChipDetailDialog>()->SetData(chip, mBuildingUid);
        else
            ChooseTDChip(mBase->BuildingType, mBuildingUid, pos, nullptr);
    }

    int32_t BuildingLevel() const { return City().GetMaxLvOfBuildByType(mBase->BuildingType); }

    Ref<TableView> mTowers, mStarBonuses, mChipEffects;
    Ref<StyledTabView> mTabs;
    Ref<Node> mStarsPage, mChipsPage, mChipSlots;
    Ref<TowerBaseModel> mBase;
    std::string mBuildingUid;
};

// ---- stars: of a tower, and of the centre ----

class TowerStarPage : public UIItem {
public:
    void SetData(EnumBuildingType type, const std::string& buildingUid, Ptr<TowerItemInfo> tower) {
        mBuildingType = type;
        mBuildingUid = buildingUid;
        mTower = tower;
        TowerBases().RefreshTowerStatus.Subscribe({this, &TowerStarPage::RefreshView}).AddTo(Disposables());
        RefreshView();
    }

protected:
    virtual void RefreshView() {
        mCosts->SetTower(*mTower);
        mUpgradeButton->SetInteractable(!IsAtTop());
    }
    bool IsAtTop() const { return mTower->CurStar >= mTower->Cfg.MaxStar; }
    void UpStar(const std::string& lack) {
        if (mTower->CanPayNextStar())
            TowerBases().TowerItemUpStar(mBuildingType, mBuildingUid, mTower->Id);
        else
            UIManager::CreateConfirmAlert(lack);
    }

    EnumBuildingType mBuildingType{};
    std::string mBuildingUid;
    Ref<TowerItemInfo> mTower;
    Ref<TowerStarCosts> mCosts;
    Ref<StyledButton> mUpgradeButton;
};

// Only tells of a bonus: battles take theirs from the columns t_unlock_attr5 to 30 of t_towerbean.csv. Change both.
class TowerItemStarAttrCell : public UIItem {
public:
    void SetData(const TowerItemStarAttr& bonus, bool had) {
        mBonus->SetText(Format(Lang::Find(GameEffectSpec::GetNameWithValueByEffect(bonus.AttrType)),
                               GameEffectSpec::EffectValueFormat(bonus.AttrType, static_cast<float>(bonus.AttrValue))));
        mBonus->SetColorOverride(had ? EnumTextStyleColorOverride::Green : EnumTextStyleColorOverride::None);
        mStar->SetText(std::to_string(bonus.Star));
    }

private:
    void OnBind(Binder& node) override { node("mLblDesc", mBonus)("StarRoot/mStar", mStar); }
    Ref<StyledText> mBonus, mStar;
};

class TowerBaseStarView : public TowerStarPage {
    static constexpr size_t figureCount = 5;

    void OnBind(Binder& node) override {
        node("Top/mTowerItem", mTowerCard)("Top/mStarAttrRoot", mBonuses);
        node("Figures/AttrRoot_{0}/AttrValue1", mFigures, figureCount);
        node("Figures/AttrRoot_{0}/Arrow", mArrows, figureCount);
        node("Figures/AttrRoot_{0}/AttrValue2", mNextFigures, figureCount);
        node("Figures/mTxtDesc", mDescription);
        node("ConsumeRoot", mCosts);
        node("Bottom/mBtnActive", mUseButton, &TowerBaseStarView::OnBtnActive);
        // "You lack cards or parts. The tower shop has more."
        node("Bottom/mBtnUpgrade", mUpgradeButton, [this] { UpStar(Lang::GetString("td_10000006")); });
    }
    void OnInitGuideObjIdentify() override {
        mGuide.AddIdentify(mUpgradeButton->GetNode(), {Idientify_Index_Enum::Towerbasestarview_3090});
        mGuide.AddIdentify(mUseButton->GetNode(), {Idientify_Index_Enum::Towerbasestarview_6060});
    }

    std::array<std::string, figureCount> FiguresAt(int32_t star) const {
        const TDTowerDataProvider& figures = *Systems().TDSys()->TowerDataProvider;
        const int32_t id = mTower->Id;
        return {std::to_string(star), Format("{0:N0}", figures.GetTowerPower(id, star)),
                Format("{0:F2}", figures.GetTowerDamage(id, star)), Format("{0:F2}", figures.GetAttackSpeed(id, star)),
                Format("{0:F2}", figures.GetAttackRange(id, star))};
    }

    void RefreshView() override {
        TowerStarPage::RefreshView();
        const TowerItemInfo& tower = *mTower;
        mTowerCard->SetData(mTower);
        Ptr<const TD::t_towerBeanHF> row = TD::t_towerBeanHF::GetConfig(tower.Id);
        mDescription->SetText(row ? TD::RenderAPI::GetTextByLanId(row->t_des) : "");
        ShowItems<TowerItemStarAttrCell>(mBonuses, tower.Cfg.StarAttrs,
                                         [&](TowerItemStarAttrCell& cell, const TowerItemStarAttr& bonus) {
                                             cell.SetData(bonus, tower.CurStar >= bonus.Star);
                                         });
        const auto now = FiguresAt(tower.CurStar), next = FiguresAt(tower.CurStar + 1);
        for (size_t row = 0; row < figureCount; ++row) {
            const bool changes = !IsAtTop() && now[row] != next[row];
            mFigures[row]->SetText(now[row]);
            mNextFigures[row]->SetText(changes ? next[row] : "");
            mArrows[row]->SetEnabled(changes);  // it keeps its space, as the figures are in columns
        }
        mUseButton->SetButtonText(Lang::GetString(tower.IsActive ? "163718" : "rts_name_99364"));  // "In use", "Use"
        mUseButton->SetInteractable(!tower.IsActive);
    }

    void OnBtnActive() {
        if (mTower->CurStar >= 1)
            TowerBases().ActiveTower(mBuildingType, mBuildingUid, mTower->Id);
        else
            UIManager::CreateConfirmAlert(Lang::GetString("locked"));
    }

    Ref<TowerBaseItem> mTowerCard;
    Ref<Node> mBonuses;
    RefList<Text> mFigures, mNextFigures;  // with the stars it has, and with one more
    Ref<StyledText> mDescription;
    RefList<Graphic> mArrows;
    Ref<StyledButton> mUseButton;
};

class TowerBuildingUpStarMainView : public TowerStarPage {
    void OnBind(Binder& node) override {
        node("BottomNode/mLblCurStar", mStartLevel);
        node("BottomNode/Star/Image/mStar", mStar)("BottomNode/Star/mProgress", mProgress);
        node("ConsumeRoot", mCosts);
        node("Bottom/mBtn", mUpgradeButton, [this] { UpStar(Lang::GetString(Lang::TooFewOfThisItem)); });
    }
    void OnInitGuideObjIdentify() override {
        mGuide.AddIdentify(mUpgradeButton->GetNode(), {Idientify_Index_Enum::Towerbuildingupstarmainview_2080});
    }

    void RefreshView() override {
        TowerStarPage::RefreshView();
        // "New towers begin at level {0}"
        mStartLevel->SetText(Lang::GetString("td_rank_up_01", mTower->CurStar));
        mStar->SetText(std::to_string(mTower->CurStar));
        mProgress->SetProgress(mTower->CurStar, mTower->Cfg.MaxStar);
    }

    Ref<Text> mStartLevel, mStar;
    Ref<TDProgressBar> mProgress;
};

}  // namespace

// ---- the windows ----

template <class VIEW>
Ref<VIEW> TowerPageView::OpenFor(EnumBuildingType type) {
    Ref<VIEW> view = UIManager::CreateActionBarView<VIEW>();
    if (auto building = City().getMaxLvBuildByType(type)) view->ActionProvider->SetTitle(building->DisplayName());
    return view;
}

void TowerPageView::OnInitializeComponent() {
    CommonEmptyBaseView::OnInitializeComponent();
    mPageTabs->SetActive(false);
}

// He may come back from the shop, with new cards.
void TowerPageView::OnResume() {
    CommonEmptyBaseView::OnResume();
    TowerBases().RefreshTowerStatus.OnNext();
}

void TowerBaseView::Open(EnumBuildingType type, const std::string& buildingUid) {
    Ptr<TowerBaseModel> base = TowerBases().GetModel(type);
    if (!base) return UIManager::BackToUIMain();  // the server hasn't sent its towers
    const auto view = OpenFor<TowerBaseView>(type);
    view->AddSubitemToNode<TowerBaseMainView>(view->mContent)->SetBuildingInfo(base, buildingUid);
}

void TowerBaseStarMainView::Open(EnumBuildingType type, const std::string& buildingUid, Ptr<TowerItemInfo> tower) {
    const auto view = OpenFor<TowerBaseStarMainView>(type);
    view->AddSubitemToNode<TowerBaseStarView>(view->mContent)->SetData(type, buildingUid, tower);
}

void TowerBuildingUpStarView::Open(EnumBuildingType type, const std::string& buildingUid) {
    Ptr<TowerItemInfo> centre = TowerBases().TowerCenterItem();
    if (!centre) return UIManager::BackToUIMain();
    const auto view = OpenFor<TowerBuildingUpStarView>(type);
    view->AddSubitemToNode<TowerBuildingUpStarMainView>(view->mContent)->SetData(type, buildingUid, centre);
}
