// The pages that raise the stars of a tower, and of the tower centre.
#include "towerdefence/views/TowerViews.h"

#include "city/items/bag/BagItemMgr.h"
#include "config/types/GuideTarget.h"
#include "effects/GameEffectSpec.h"
#include "towerdefence/TDSystem.h"
#include "towerdefence/game/ui/RenderAPI.h"
#include "towerdefence/system/TDBuildingDataProvider.h"
#include "towerdefence/tables/BattleBeans.h"
#include "towerdefence/views/TDChipViews.h"
#include "towerdefence/views/TowerBaseItem.h"
#include "ui/ViewParts.h"
#include "ui/effects/ImageExtension.h"

namespace {

// What the next star costs. It has room for two items.
class TowerStarCosts : public UIItem {
public:
    void SetTower(const TowerItemInfo& tower) {
        const std::vector<TowerItemUpStarConsume> costs = tower.NextStarConsumes();
        // Goes over the slots and not the costs: with a single cost the second slot is hidden, and
        // with none both are.
        for (size_t i = 0; i < mSlots.size(); ++i) {
            Ptr<ItemInfo> item = i < costs.size() ? Bag().EnsureGetItemById(costs[i].ConsumeId) : nullptr;
            mSlots[i]->SetActive(item != nullptr);
            if (!item) continue;
            mIcons[i]->SetHotImageId(item->Icon());
            // With 4 held of 10 needed, the 4 is red. It turns green once the cost can be met.
            mNumbers[i]->SetText(Format("<color=#{0}>{1}</color>/{2}", costs[i].IsEnough() ? "33FF00" : "FF0000",
                                        item->Count.Value(), costs[i].ConsumeNum));
        }
    }

private:
    void OnBind(Binder& node) override {
        // The three lists are bound with the same numbering, so index i means the same slot in
        // each.
        node("Consume{0}", mSlots, 2)("Consume{0}/ConsumeImg", mIcons, 2)("Consume{0}/ConsumeNum", mNumbers, 2);
    }

    RefList<Node> mSlots;
    RefList<UIHotImage> mIcons;
    RefList<Text> mNumbers;
};

// What the pages of a tower and of the tower centre have in common: the costs, the upgrade button
// and the redraw after a change. A subclass must bind mCosts and mUpgradeButton in its OnBind,
// because RefreshView uses both.
class TowerStarPage : public UIItem {
public:
    void SetData(EnumBuildingType type, const std::string& buildingUid, Ptr<TowerItemInfo> tower) {
        mBuildingType = type;
        mBuildingUid = buildingUid;
        mTower = tower;
        // The page keeps this one tower object and reads it again each time the subject fires.
        // SetData is meant to be called once, as another call would subscribe again.
        TowerBases().RefreshTowerStatus.Subscribe({this, &TowerStarPage::RefreshView}).AddTo(Disposables());
        RefreshView();
    }

protected:
    // Overrides call this first and then draw their own part. At the highest star the button is
    // disabled, but if only the items are lacking it is merely gray and can still be pressed.
    virtual void RefreshView() {
        mCosts->SetTower(*mTower);
        mUpgradeButton->SetInteractable(!IsAtTop());
        ImageExtension::SetGrayForUI(mUpgradeButton->BG(), !mTower->CanPayNextStar());  // a press says what he lacks
    }
    bool IsAtTop() const { return mTower->CurStar >= mTower->Cfg.MaxStar; }
    // Checks the cost again at the moment of the press. Nothing is changed on the page here: it is
    // redrawn when RefreshTowerStatus fires. The text for a refusal comes from the subclass, as
    // the two pages word it differently.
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
        // The translated name is itself a pattern, into which the formatted value is put.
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
    // The number of columns in the table of figures. FiguresAt must return this many, in the order
    // of the AttrRoot nodes: stars, power, damage, attack speed and range.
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

    // Returns the figures as text because RefreshView compares them as they are shown. A damage of
    // 1.001 that becomes 1.004 reads 1.00 both times and so counts as no change.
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
        // A tower without a row in this table gets an empty description.
        Ptr<const TD::t_towerBeanHF> row = TD::t_towerBeanHF::GetConfig(tower.Id);
        mDescription->SetText(row ? TD::RenderAPI::GetTextByLanId(row->t_des) : "");
        ShowItems<TowerItemStarAttrCell>(mBonuses, tower.Cfg.StarAttrs,
                                         [&](TowerItemStarAttrCell& cell, const TowerItemStarAttr& bonus) {
                                             // A bonus counts as had from its own star on: at 3
                                             // stars, those for 1 to 3 are green and one for 4 is
                                             // not.
                                             cell.SetData(bonus, tower.CurStar >= bonus.Star);
                                         });
        // The next figures are asked for even at the highest star, but the test of IsAtTop() below
        // keeps them from being shown.
        const auto now = FiguresAt(tower.CurStar), next = FiguresAt(tower.CurStar + 1);
        for (size_t i = 0; i < figureCount; ++i) {
            // A column gets its arrow and second value only if there is a next star and its text
            // differs.
            const bool changes = !IsAtTop() && now[i] != next[i];
            mFigures[i]->SetText(now[i]);
            mNextFigures[i]->SetText(changes ? next[i] : "");
            mArrows[i]->SetEnabled(changes);  // it keeps its space, as the figures are in columns
        }
        mUseButton->SetButtonText(Lang::GetString(tower.IsActive ? "163718" : "rts_name_99364"));  // "In use", "Use"
        // The tower in use can't be chosen again. For one without stars the button stays active,
        // and the press explains that it is locked.
        mUseButton->SetInteractable(!tower.IsActive);
    }

    void OnBtnActive() {
        // The first star unlocks a tower, so with 0 stars no request is sent.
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

// The tower centre is handled as a tower like the others, so the costs and the upgrade work
// through the same base class.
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

    // The centre's stars are shown three times: as the level at which new towers begin, as the
    // number on the star, and in the bar. At star 4 of 10 the level is 4 and the bar is filled to
    // 0.4.
    void RefreshView() override {
        TowerStarPage::RefreshView();
        // "New towers begin at level {0}"
        mStartLevel->SetText(Lang::GetString("td_rank_up_01", mTower->CurStar));
        mStar->SetText(std::to_string(mTower->CurStar));
        // Counts stars against the highest star, unlike the bar on a tower's card, which counts
        // collected cards.
        mProgress->SetProgress(mTower->CurStar, mTower->Cfg.MaxStar);
    }

    Ref<Text> mStartLevel, mStar;
    Ref<TDProgressBar> mProgress;
};

}  // namespace

// `tower` must not be null, because SetData draws the page from it at once.
void TowerBaseStarMainView::Open(EnumBuildingType type, const std::string& buildingUid, Ptr<TowerItemInfo> tower) {
    const auto view = UIManager::CreateActionBarView<TowerBaseStarMainView>();
    view->ShowNameOf(type);
    view->AddSubitemToNode<TowerBaseStarView>(view->mContent)->SetData(type, buildingUid, tower);
}

void TowerBuildingUpStarView::Open(EnumBuildingType type, const std::string& buildingUid) {
    // The centre may not be there yet. This is checked before the view is created, as the page
    // can't be drawn without it.
    Ptr<TowerItemInfo> centre = TowerBases().TowerCenterItem();
    if (!centre) return UIManager::BackToUIMain();
    const auto view = UIManager::CreateActionBarView<TowerBuildingUpStarView>();
    view->ShowNameOf(type);
    view->AddSubitemToNode<TowerBuildingUpStarMainView>(view->mContent)->SetData(type, buildingUid, centre);
}
