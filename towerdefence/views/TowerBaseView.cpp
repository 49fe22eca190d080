/*
 * Shows a tower base: the list of its towers above two tabs, one for the bonuses from stars and
 * one for the chips in its slots. Open finds the model of the base and hands it to the main view,
 * which keeps it and draws everything from it. Changes arrive through two subjects, one for the
 * towers and one for the chips, and each redraws its own part. Clicks lead on to a tower's page, a
 * chip's alert or the choice of a chip, or to a message if the tower or slot is still closed.
 */
#include "towerdefence/views/TowerViews.h"

#include "app/specs/GameHelpSpec.h"
#include "city/buildings/BuildingDataProvider.h"
#include "config/general/PresentationTables.h"
#include "effects/GameEffectSpec.h"
#include "player/config/DataConfigModel.h"
#include "towerdefence/TDSystem.h"
#include "towerdefence/system/TDBuildingDataProvider.h"
#include "towerdefence/system/TDChipCtrl.h"
#include "towerdefence/views/TDChipViews.h"
#include "towerdefence/views/TowerBaseItem.h"
#include "ui/ViewParts.h"
#include "ui/cells/InfoDetailCell.h"
#include "ui/effects/ImageExtension.h"
#include "ui/style/Amounts.h"

namespace {

// One star bonus with the number of towers that already meet it. It holds its own copy of the
// configuration, so a row doesn't depend on the list it was made from.
struct TowerBaseStarAttrDisplayModel : InfoDetailsInfo, IDetailsTwoValue, IDetailsGrayValue, IDetailsDefaultBG {
    TowerBaseStarAttrDisplayModel(const TowerBaseStarAttrCfg& cfg, int32_t curNum) : Cfg(cfg), CurNum(curNum) {}
    const TowerBaseStarAttrCfg Cfg;
    const int32_t CurNum;

    // An effect may have no row in the table. Its value and its count are then left empty.
    auto EffectRow() const { return Game_EffectConfig::GetDataById(static_cast<int32_t>(Cfg.GameEffectId)); }
    std::string GetDetailsStr() const override { return TDEffectName(Cfg.GameEffectId); }
    // "It counts once {0} of these towers {0:has|have} {1}..."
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
        // White once enough towers have the stars, yellow until then: with 2 of 3 it is yellow,
        // with 3 of 3 white, and the star icon turns gray.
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
        // The cast isn't checked, so this cell works only with rows of this type.
        // RefreshStarBonuses passes no others.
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
    // Meant to be called once for a view, since each call would add the subscriptions and the tab
    // listener again. mBase has to be set first, as all the refreshes read it.
    void SetBuildingInfo(const Ref<TowerBaseModel>& base, const std::string& buildingUid) {
        mBase = base;
        mBuildingUid = buildingUid;
        TowerBases().RefreshTowerStatus.Subscribe({this, &TowerBaseMainView::RefreshTowers}).AddTo(Disposables());
        TDChips().ReplaceChipSubject.Subscribe({this, &TowerBaseMainView::RefreshChips}).AddTo(Disposables());
        // "Stars", "Chips"
        mTabs->InitTabs({Lang::GetString("td_1800041"), Lang::GetString("airforce_part_name_62006")});
        mTabs->onTabChanged.AddListener({this, &TowerBaseMainView::OnTabChanged});
        // The switch hides only the tabs, so the player can't change to the chips page with them.
        mTabs->SetActive(!Tuning().Switch.ItemSwitch.TowerDefence_HideChipSwitch);
        // Draws the star bonuses as well. The chips are drawn when their tab is opened or
        // ReplaceChipSubject fires.
        RefreshTowers();
    }

private:
    void OnBind(Binder& node) override {
        node("mTowerList", mTowers)("mTab", mTabs);
        node("StarNode", mStarsPage)("StarNode/mStarEffectList", mStarBonuses);
        node("ChipNode", mChipsPage)("ChipNode/ChipList", mChipSlots)("ChipNode/mChipEffectList", mChipEffects);
    }

    // The values are tab indices and must keep the order of the names given to InitTabs.
    enum Tab { StarsTab, ChipsTab };

    void OnTabChanged(int32_t tab) {
        mStarsPage->SetActive(tab == StarsTab);
        mChipsPage->SetActive(tab == ChipsTab);
        // A page is drawn anew when it is opened, so it also shows what has changed since it was
        // last seen.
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
        // The bonuses count the stars of these same towers, so they have to follow every change to
        // them.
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
        // Refers to the local `chips`, so ShowItems must have finished with it before this method
        // returns.
        const auto bind = [&](ItemPresenter& slot, int32_t unlockLv, int index) {
            // Positions start at 1 and indices at 0. With unlock levels of 5, 10 and 15 there are
            // three slots, and the one at position 2 opens at level 10.
            const int32_t pos = index + 1;
            const Ref<TDChipModel> chip = chips.Get(pos);
            slot.SetContext(chip, SlotStyle(chip, unlockLv));
            slot.SetSize({112, 112});
            // The listener outlives this call and therefore copies the chip, the position and the
            // level.
            slot.SetClickListener({this, [=, this](Ptr<ItemPresenter>) { OnChipCellClick(chip, pos, unlockLv); }});
        };
        ShowItems<ItemPresenter>(mChipSlots, mBase->Cfg.UnLockChipPosLevels, bind);

        // Effects aren't added up: two chips with the same effect give two rows.
        RefList<InfoDetailsInfo> rows;
        for (const auto& [pos, chip] : chips)
            for (const auto* effect : {&chip->MainEffect, &chip->SubEffect})
                rows.push_back(Make<TDChipBuffDisplayInfo>(effect->Id, chip->GetEffectValue(*effect)));
        ShowRows<InfoDetailCell>(mChipEffects, rows);
    }

    EnumPresenterStyle SlotStyle(const Ref<TDChipModel>& chip, int32_t unlockLv) const {
        // The lock is tested before the chip, so a closed slot looks locked whatever it holds. If
        // it opens at 10, it is locked at level 9 and open at 10.
        if (BuildingLevel() < unlockLv) return EnumPresenterStyle::LockedStyle;
        return chip ? EnumPresenterStyle::NormalStyle : EnumPresenterStyle::AddStyle;
    }

    void OnTowerItemClick(Ref<TowerItemInfo> tower) {
        // No missing condition means that the tower is open. Otherwise the message names the tower
        // and the stars that are still needed.
        const Ptr<const TowerItemStarLimit> missing = tower->MissingStars();
        if (!missing) return Systems().TDSys()->OpenTowerUpStarMainView(mBase->BuildingType, mBuildingUid, tower);
        // "This tower opens once the {0} has {1}..."
        UIManager::CreateConfirmAlert(Lang::GetString(
            "td_tower_unlock", Lang::Find(TowerItemCfg(missing->LimitTowerItemId).Name), missing->LimitTowerItemStar));
    }

    void OnChipCellClick(const Ref<TDChipModel>& chip, int32_t pos, int32_t unlockLv) {
        // Tests in the same order as SlotStyle. The two must agree, or a slot would look different
        // from what a click on it does.
        if (BuildingLevel() < unlockLv)
            UIManager::CreateConfirmAlert(Lang::GetString("td_chip_31", unlockLv));  // "This slot opens at..."
        else if (chip)
            OpenAlert<TDChipDetailDialog>()->SetData(chip, mBuildingUid);
        else
            ChooseTDChip(mBase->BuildingType, mBuildingUid, pos, nullptr);
    }

    // Takes the highest level among all buildings of this type, not the level of the one in
    // mBuildingUid.
    int32_t BuildingLevel() const { return City().GetMaxLvOfBuildByType(mBase->BuildingType); }

    Ref<TableView> mTowers, mStarBonuses, mChipEffects;
    Ref<StyledTabView> mTabs;
    Ref<Node> mStarsPage, mChipsPage, mChipSlots;
    Ref<TowerBaseModel> mBase;
    std::string mBuildingUid;
};

}  // namespace

void TowerBaseView::Open(EnumBuildingType type, const std::string& buildingUid) {
    // Looked up before the view is created, so that no empty page is left behind when there is no
    // model.
    Ptr<TowerBaseModel> base = TowerBases().GetModel(type);
    if (!base) return UIManager::BackToUIMain();  // the server hasn't sent its towers
    const auto view = UIManager::CreateActionBarView<TowerBaseView>();
    view->ShowNameOf(type);
    view->AddSubitemToNode<TowerBaseMainView>(view->mContent)->SetBuildingInfo(base, buildingUid);
}
