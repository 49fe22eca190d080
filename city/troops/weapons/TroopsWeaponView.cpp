/*
 * Shows one page of weapons for each kind of troops, where he puts them on, upgrades them and
 * passes on effects. All pages share one handler with the current type and the selected part: the
 * view sets the type as the pages move, a page sets the part when a card is tapped. The weapon
 * itself is looked up from these two each time, so no page holds on to one that was replaced.
 * Commands don't change the page; it is redrawn when the weapon system reports a Refresh.
 */
#include "city/troops/weapons/TroopsWeaponView.h"

#include "app/specs/GameHelpSpec.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/items/views/ItemPriceButton.h"
#include "city/operations/PanelSources.h"
#include "city/operations/workshop/ProduceBluePrintCtrl.h"
#include "city/rewards/RewardItemFactory.h"
#include "city/troops/weapons/TroopsWeaponAlerts.h"
#include "engine/time/Timer.h"
#include "player/PlayerSystem.h"
#include "ui/ViewParts.h"
#include "ui/core/UIButton.h"
#include "ui/lists/CenterOnChildTableView.h"

// ---- the selection ----

Ptr<TroopsWeaponModel> TroopsWeaponViewHandler::Selected() const {
    // Looked up on each call, so the result can become null as soon as the weapon is taken off.
    // Part 0 stands for no selection.
    return TroopsWeapons().GetEquipedWeaponModelByTypeAndPart(CurType, SelectPart);
}

// True once the level has reached the cap of its colour, for orange too. Whether there is a next
// colour is a separate question, which CanBreakColor answers.
bool TroopsWeaponViewHandler::BreakColor() const { return Selected() && Selected()->Lv >= Selected()->MaxLv; }

bool TroopsWeaponViewHandler::CanBreakColor() const {
    return Selected() && Selected()->WeaponColor < EnumTroopsWeaponColor::Orange;
}

// Item 0 means that there is no price: nothing is selected, or the server's prices haven't come.
// The price of a break goes by the present colour and is taken as it is; that of a level goes by
// the present level, and its count is then adjusted by the player's effects.
TroopsWeaponGoods TroopsWeaponViewHandler::Cost() const {
    if (!Selected()) return {};
    if (BreakColor()) return TroopsWeapons().BreakCost.Get(Selected()->WeaponColor);
    TroopsWeaponGoods cost = TroopsWeapons().LevelCost.Get(Selected()->Lv);
    cost.Count = Panels::Effects().GetAttributeValue(AttributeType::EFFECTIVE_TROOP_DESIGN_UPGRADE, cost.Count);
    return cost;
}

// ---- a page ----

namespace {

// The page of one kind of troops. It describes all their weapons, or only the selected one.
class TroopsWeaponViewCell : public UIItem {
public:
    // Only the address of the look is kept, so it must outlive the page, as the static table
    // behind Types() does. The look and the handler have to be set before the subscription,
    // because RefreshView uses both.
    void Binding(const TroopsWeaponDefines::TypeLook& look, const Ref<TroopsWeaponViewHandler>& handler) {
        mLook = &look;
        mHandler = handler;
        mPicture->SetHotImageId(look.Picture);
        mType->SetText(Lang::GetString(look.TitleKey));
        TroopsWeapons().Refresh.Subscribe({this, &TroopsWeaponViewCell::RefreshView}).AddTo(WhileBound());
    }

private:
    // 3 x 6 = 18, which must equal the length of TypeLook::Slots, as RefreshView reads one mark
    // for each card.
    static constexpr size_t slotCount =
        TroopsWeaponDefines::WeaponDesignViewLine * TroopsWeaponDefines::WeaponDesignViewColumn;

    // It upgrades the selected weapon. Without a selection it shows the series' effects.
    static constexpr int32_t secondTab = 1;
    bool IsSecondTab() const { return mTab->SelectedIndex() == secondTab; }

    static ProduceBluePrintCtrl& Workshop() { return City().ProduceBluePrintCtrl; }
    // Neighbouring pages have no selection, even while he drags them into view.
    Ptr<TroopsWeaponModel> Selected() const {
        return mHandler->CurType == mLook->Type ? mHandler->Selected() : nullptr;
    }

    void OnBind(Binder& node) override {
        node("mNodeTop/mSprBg", mPicture)("mNodeTop/Slots/mNode{0}", mSlots, slotCount);
        node("Head/mLblType", mType)("Head/mLabelPower", mPower)("mTopTab", mTab);
        node("Effects/Viewport/Content", mEffects);
        node("mNodeBottom", mButtons);
        node("mNodeBottom/mBtnChange", mChangeButton,
             [this] { TroopsWeaponChangeView::Open(mLook->Type, mHandler->SelectPart, /*needEquip=*/true); });
        node("mNodeBottom/mBtnInherit", mInheritButton, [this] {
            // The dialog reads its target without a check, so it mustn't be opened without one.
            if (Selected()) TroopsWeaponSuitInheritView::Open(Selected());
        });
        node("mNodeBottom/mBtnMaxLv", mMaxLevelButton);
        node("mNodeBottom/mBtnLevelUp", mLevelUpButton, &TroopsWeaponViewCell::OnUpgrade);
        node("mNodeBottom/mBtnMake", mMakeButton,
             [] { Workshop().ShowMainView(EnumProduceBluePrintMainViewTabType::Compose); });
    }

    void OnInitializeComponent() override {
        mTab->InitTabs({Lang::GetString(102136), Lang::GetString(164432)});  // "Attributes", "Upgrade"
        mTab->onTabChanged.AddListener({this, &TroopsWeaponViewCell::ShowSelection});
        // Each of the 18 places gets a card once; RefreshView then shows the eight that this
        // type's picture marks.
        for (const Ref<Node>& slot : mSlots) {
            const auto& cell = mCards.emplace_back(AddSubitemToNode<TroopsWeaponCell>(slot));
            cell->Root()->SetLocalScale({0.8f, 0.8f, 1});
            cell->ClickCallback = {this, &TroopsWeaponViewCell::SelectCell};
        }
    }

    void RefreshView() {
        // Drops a selection whose weapon is gone. It asks the handler and not the page's own
        // Selected(), which is null on the neighbouring pages: they would clear the choice made on
        // the current one.
        if (!mHandler->Selected()) mHandler->SelectPart = 0;
        // The same on each page: that of all weapons in use.
        mPower->SetText(Lang::GetString(Lang::PowerBefore) +
                        Format("{0:N0}", Me().PowerModel.TroopsWeaponPower.Value()));
        int32_t part = 0;
        for (size_t slot = 0; slot < mCards.size(); ++slot) {
            TroopsWeaponCell& cell = *mCards[slot];
            const bool isUsed = mLook->Slots[slot] == 'x';
            cell.SetActive(isUsed);
            if (!isUsed) continue;
            // Counts only the marked places, so the part can differ from the place: for "xx...x"
            // the places 0, 1 and 5 become parts 1, 2 and 3.
            ++part;
            cell.SetDataByTypeAndPart(mLook->Type, part);
            cell.SetSelect(Selected() && part == mHandler->SelectPart);
        }
        ShowSelection();
    }

    void SelectCell(Ref<TroopsWeaponModel> weapon) {
        // A second tap on the selected card takes the selection back, and the page describes all
        // weapons again.
        mHandler->SelectPart = mHandler->SelectPart == weapon->Part() ? 0 : weapon->Part();
        RefreshView();
    }

    // What the next upgrade of the selected weapon raises.
    enum class Upgrade { Level, Color, None };
    // Below the cap the level comes next; at the cap it is the colour, or nothing for orange. Only
    // meaningful while a weapon is selected: without one, it answers Level.
    Upgrade NextUpgrade() const {
        if (!mHandler->BreakColor()) return Upgrade::Level;
        return mHandler->CanBreakColor() ? Upgrade::Color : Upgrade::None;
    }

    // A selected weapon comes before the tabs: the second tab shows the series only without one,
    // and the first tab then shows the sums of all weapons. It also runs on a change of tab, so
    // the buttons follow along.
    void ShowSelection() {
        ShowButtons();
        TroopsWeaponEffectList list(*this, mEffects);
        if (Selected())
            ListWeapon(list, *Selected());
        else if (IsSecondTab())
            list.AddSuits(mLook->Type, /*appendVisible=*/true);
        else
            ListAllEffects(list);
    }

    void ShowButtons() {
        // Each flag includes the one before it: canUpgrade implies the second tab, and that a
        // weapon. An orange weapon at its cap thus shows the inherit and the maximum buttons but
        // no upgrade.
        const bool hasWeapon = bool(Selected()), isUpgrading = hasWeapon && IsSecondTab();
        const bool canUpgrade = isUpgrading && NextUpgrade() != Upgrade::None;
        // The second tab changes its meaning with the selection, so its text is set anew on each
        // redraw.
        mTab->SetTab(secondTab, SecondTabText());
        // Without a weapon only the button to the workshop is left, so the whole bar is hidden
        // while the workshop is off.
        mButtons->SetActive(hasWeapon || Workshop().IsFunctionOn());
        mMakeButton->SetActive(!hasWeapon);
        mChangeButton->SetActive(hasWeapon && !isUpgrading);
        mInheritButton->SetActive(isUpgrading);
        mMaxLevelButton->SetActive(isUpgrading && !canUpgrade);
        mLevelUpButton->SetActive(canUpgrade);
        if (canUpgrade) ShowCost();
    }

    std::string SecondTabText() const {
        if (!Selected()) return Lang::GetString(161554);  // "Series effects"
        // "Break through", "Upgrade"
        return Lang::GetString(NextUpgrade() == Upgrade::Color ? "weapon_design_btn_name5" : "164432");
    }

    void ListWeapon(TroopsWeaponEffectList& list, TroopsWeaponModel& weapon) const {
        // A break has a list of its own. Otherwise the next level's values are added only on the
        // second tab and only below the cap, where there is a next level to reach.
        if (IsSecondTab() && NextUpgrade() == Upgrade::Color) return list.AddBreak(Ref<TroopsWeaponModel>(&weapon));
        list.AddWeapon(weapon, /*withNextLevel=*/IsSecondTab() && NextUpgrade() == Upgrade::Level);
    }

    void ListAllEffects(TroopsWeaponEffectList& list) const {
        const auto sums = TroopsWeapons().MergeSingleEffect(mLook->Type);
        for (const auto& [effect, value] : sums)
            list.AddEffect(effect, value, 0, TroopsWeapons().AllianceEffectHandler.AllianceEffectLimit.Has(effect));
        // Without this entry the list would stay blank for troops that carry nothing.
        if (sums.empty()) list.AddNone();
    }

    void ShowCost() {
        // "Break through", "Level up"
        mLevelUpButton->Button()->SetButtonLabelString(
            Lang::GetString(NextUpgrade() == Upgrade::Color ? "weapon_design_btn_name5" : "weapon_design_btn_name4"));
        const TroopsWeaponGoods cost = mHandler->Cost();
        // A missing price isn't written on the button; a tap on it then makes OnUpgrade ask for
        // the prices.
        if (cost.ItemId != 0) mLevelUpButton->SetPrice({.ItemId = cost.ItemId, .Count = cost.Count});
    }

    // The price is checked before the command goes out. At the cap the command is a break, else a
    // level; this is the same test by which Cost chose the price, so the two fit together.
    void OnUpgrade() {
        const TroopsWeaponGoods cost = mHandler->Cost();
        if (cost.ItemId == 0) return TroopsWeapons().SendGetConfigCmd();  // the prices never came
        if (!Selected() || !mLevelUpButton->CheckPrice()) return;
        if (mHandler->BreakColor())
            TroopsWeapons().SendBreakColorCmd(Selected()->Uuid);
        else
            TroopsWeapons().SendLevelupCmd(Selected()->Uuid);
    }

    const TroopsWeaponDefines::TypeLook* mLook = nullptr;
    Ref<TroopsWeaponViewHandler> mHandler;
    RefList<Node> mSlots;
    RefList<TroopsWeaponCell> mCards;
    Ref<UIHotImage> mPicture;
    Ref<StyledText> mType, mPower;
    Ref<StyledTabView> mTab;
    Ref<Node> mEffects, mButtons, mChangeButton, mInheritButton, mMaxLevelButton, mMakeButton;
    Ref<ItemPriceButton> mLevelUpButton;
};

}  // namespace

// ---- the pages ----

void TroopsWeaponView::Open(EnumTroopsWeaponType type) {
    const auto view = UIManager::CreateActionBarView<TroopsWeaponView>(ViewLayer::ActionBarView, /*isFullScreen=*/true);
    // SetType needs the width of the pages, which a new view doesn't have yet, so it waits two
    // frames. The timer is among the view's Disposables and so doesn't outlive it; that is why the
    // raw pointer is enough.
    Timer::AfterFrames(2, {view, [self = view.Raw(), type] { self->SetType(type); }}).AddTo(view->Disposables());
}

void TroopsWeaponView::OnCreateProvider() {
    // "Weapons"
    SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX, Lang::GetString("weapon_design_btn_name1"));
}

// "Each kind of troops carries eight weapons. Several of them..."
void TroopsWeaponView::OnCLickedHelpItem() { GameHelpSpec::ShowHelpTips(Lang::GetString(165153)); }

void TroopsWeaponView::OnBind(Binder& node) {
    node("mTableNode", mPages)("mBtnLeft", mLeftArrow)("mBtnRight", mRightArrow);
    node("mBtnLeft", mLeftButton, [this] { mPages->SubCurIndex(); });
    node("mBtnRight", mRightButton, [this] { mPages->AddCurIndex(); });
}

void TroopsWeaponView::OnInitializeComponent() {
    UIActionBarBaseView::OnInitializeComponent();
    mPages->SetCurIndexChangeAction({this, &TroopsWeaponView::ShowPage});
    ShowRows<TroopsWeaponViewCell>(mPages, std::array{0, 1, 2, 3}, [this](TroopsWeaponViewCell& page, int index) {
        // All four pages get the same handler, which is how a page can tell whether it is the
        // current one.
        page.Binding(TroopsWeaponDefines::Types()[index], mHandler);
    });
    UpdateArrows();
    // The prices come from the server and are asked for each time the view opens; without them
    // Cost has no item.
    TroopsWeapons().SendGetConfigCmd();
}

// Call it when the width of the pages is known.
void TroopsWeaponView::SetType(EnumTroopsWeaponType type) {
    const int32_t index = TroopsWeaponDefines::IndexOf(type);
    mPages->SetInitIndex(index);
    // Brings the handler and the arrows in line with the page that was just set.
    ShowPage(index);
}

// The type must be set before the pages are redrawn, as each compares it with its own to find out
// whether it may show a selection. The part is reset because its number belonged to the troops of
// the previous page.
void TroopsWeaponView::ShowPage(int index) {
    mHandler->CurType = TroopsWeaponDefines::Types()[index].Type;
    mHandler->SelectPart = 0;
    mPages->RefreshDisplay();
    UpdateArrows();
}

// The arrows are disabled while the page moves.
void TroopsWeaponView::UpdateArrows() {
    constexpr double pauseSeconds = 0.2;
    // At either end the arrow that would lead further is hidden: vehicles have only the right one,
    // artillery only the left.
    mLeftArrow->SetActive(mHandler->CurType != TroopsWeaponDefines::Types().front().Type);
    mRightArrow->SetActive(mHandler->CurType != TroopsWeaponDefines::Types().back().Type);
    EnableArrows(false);
    mArrowPause = Timer::After(pauseSeconds, {this, [this] { EnableArrows(true); }});
}

// Only switches whether the buttons react; whether an arrow is visible is decided in UpdateArrows.
void TroopsWeaponView::EnableArrows(bool isEnabled) {
    mLeftButton->SetEnabled(isEnabled);
    mRightButton->SetEnabled(isEnabled);
}
