/*
 * Draws the shelter in two views on a common base: one shows its contents, the other has sliders
 * to choose what to move. The views keep no amounts of their own; they read and change the state
 * in the refuge handler through Shelter(). A moved slider goes to the handler, which may accept
 * less, and then the capacity bar is drawn again. Replies come back through UpdateRefugeInfo and
 * UpdateAccessViewInfo, which refill the pages.
 */
#include "city/operations/shelter/RefugeViews.h"

#include <numeric>

#include "app/specs/GameHelpSpec.h"
#include "city/operations/BuildOperationSystem.h"
#include "city/operations/PanelSources.h"
#include "city/resources/ResourceModel.h"
#include "city/troops/views/SoldierCell.h"
#include "ui/ViewParts.h"
#include "ui/cells/SlideBars.h"

namespace {

// Nodes, in the order of Panels::BasicResources.
constexpr const char* resourceRows[] = {"mWood", "mFood", "mIron", "mStone"};

BuildOperationRefugeHandler& Shelter() { return Systems().BuildOperation()->RefugeHandler; }

// `choose` returns how much it accepted, and the slider moves back to that.
void SetUpSlider(SlideBarWithButton& slider, int32_t value, int64_t maxValue, std::function<int32_t(int32_t)> choose) {
    // The maximum may be a 64-bit stock, so it is cut to what the slider can hold, and a negative
    // one becomes 0.
    slider.SetSilently(0, static_cast<int32_t>(std::clamp<int64_t>(maxValue, 0, INT32_MAX)), value);
    // Setting the slider back may report a change again. That ends at once, because `choose`
    // returns an amount it has already accepted unchanged.
    slider.SetValueChangeListener({&slider, [&slider, choose](int32_t wish) {
                                       if (const int32_t accepted = choose(wish); accepted != wish)
                                           slider.SetValue(accepted);
                                   }});
}

// One column for each class of troops; empty ones are hidden.
class RefugeInfoItem : public UIItem {
public:
    // Here a row is an index into all four classes at once. With three kinds of tanks and one of
    // soldiers, row 1 shows the second kind of tank, and the soldiers' cell is hidden while their
    // column stays.
    void Binding(size_t row) {
        for (size_t i = 0; i < mTroops.size(); ++i) {
            const RefList<ArmyModel>& troops = Shelter().RefugeModel.Troops[i];
            mColumns[i]->SetActive(!troops.empty());
            mTroops[i]->SetActive(row < troops.size());
            if (row < troops.size()) mTroops[i]->setData(EnumTroopNodeDisplayType::RefugeTroops, troops[row]);
        }
    }

private:
    void OnBind(Binder& node) override {
        node("CellItem_{0}", mColumns, 4);
        node("CellItem_{0}/content", mTroops, 4);
    }

    RefList<Node> mColumns;
    RefList<TroopCellCommon> mTroops;
};

// One kind of troops with its slider in the view where he chooses.
class RefugeArmyItem : public UIItem {
public:
    void Binding(const Ref<RefugeAccessArmyItemData>& row, const Callback<>& onChosen) {
        mName->SetText(Format("{0}  ({1:N0})", row->Model->GetName(), row->ArmyNum));
        mSoldier->DetailFlag = true;
        mSoldier->SetDataWhenUsedByInfoView(row->Model->ArmsConfig);
        // The row is captured by reference count, so it outlives a new listing for as long as this
        // slider uses it. onChosen runs after ChooseTroops, so that the capacity is drawn with the
        // accepted number.
        SetUpSlider(*mArmySlider, row->ArmyIntentNum, row->ArmyNum, [row, onChosen](int32_t wish) {
            const int32_t accepted = Shelter().ChooseTroops(*row, wish);
            onChosen();
            return accepted;
        });
    }

private:
    void OnBind(Binder& node) override {
        node("Top/army_node", mSoldier);
        node("Top/m_nameLabel", mName);
        node("army_slider", mArmySlider);
    }

    Ref<SoldierCell> mSoldier;
    Ref<StyledText> mName;
    Ref<SlideBarWithButton> mArmySlider;
};

}  // namespace

void RefugeBaseView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX, Lang::GetString("shelter"));
}

// "What lies in the shelter is safe from attacks. Troops and..."
void RefugeBaseView::OnCLickedHelpItem() { GameHelpSpec::ShowHelpTips(Lang::GetString(162341)); }

void RefugeBaseView::OnBind(Binder& node) {
    node("top_part/capacity/mLblCurCapacity", mUsedCapacity);
    node("top_part/capacity/mLblTotalCapacity", mBaseCapacity);
    node("top_part/capacity/mLblUltraCapacity", mAddedCapacity);
    node("top_part/capacity_pb", mBar);
    node("top_part/capacity_pb/Area/mLeft", mLeft);
    node("top_part/capacity_pb/Area/mRight", mRight);
    node("top_part/overLoad", mOverload);
    node("m_refugeTab", mTabs);
    node("mLayerSoldier", mTroopRows);
    node("mLayerResource", mResourcePart);
}

// The tab listener leads to the derived view's ShowTab, unlike the qualified call at the end,
// which must not touch data that isn't there yet.
void RefugeBaseView::OnInitializeComponent() {
    mTabs->InitTabs({Lang::GetString("shelter_troops"), Lang::GetString("shelter_resources")});
    mTabs->onTabChanged.AddListener({this, &RefugeBaseView::ShowTab});
    RefugeBaseView::ShowTab(0);  // only the pages: the derived views fill them when they get their data
}

// Tab 0 holds the troops and tab 1 the resources; the derived views rely on the same numbers.
void RefugeBaseView::ShowTab(int32_t tab) {
    mTroopRows->SetActive(tab == 0);
    mResourcePart->SetActive(tab == 1);
}

// The left part of the bar shows the troops, the right one the resources.
void RefugeBaseView::ShowCapacity() {
    // All figures include the pending choice, so this must run after each change to it.
    const int64_t troops = Shelter().CalArmyRefuge(), used = troops + Shelter().CalResRefuge();
    const int64_t added = Shelter().AdditionRefuge(), capacity = Shelter().BaseRefuge() + added;
    mUsedCapacity->SetText(Format("{0:N0}", used));
    mBaseCapacity->SetText(Format("/{0:N0}", Shelter().BaseRefuge()));
    mAddedCapacity->SetText(added ? Format("+{0:N0}", added) : "");
    mOverload->SetActive(used > capacity);
    // The bar's full width is the capacity, or the used amount if that is larger, so the parts
    // never run over the end. With 300 for troops, 200 for resources and a capacity of 1000, the
    // left part covers 0 to 0.3 and the right one 0.3 to 0.5. The 1 prevents a division by zero in
    // an empty shelter without capacity.
    const float barTotal = float(std::max<int64_t>({capacity, used, 1}));
    mLeft->SetActive(troops > 0);
    mLeft->SetAnchors({0, 0}, {float(troops) / barTotal, 1});
    mRight->SetActive(used > troops);
    mRight->SetAnchors({float(troops) / barTotal, 0}, {float(used) / barTotal, 1});
}

// ---- what it holds ----

void RefugeInfoView::OnBind(Binder& node) {
    // The base binds the shared nodes, among them the tabs and the bar, which the methods below
    // use.
    RefugeBaseView::OnBind(node);
    node("mLblEmpty", mEmptyHint);
    for (size_t i = 0; i < mAmounts.size(); ++i)
        node(Format("mLayerResource/{0}/Amount", resourceRows[i]), mAmounts[i]);
    node("bot_part/mBtnStorage", [this] { Choose(/*isSetOpt=*/true); });
    node("bot_part/mBtnTakeOut", [this] { Choose(/*isSetOpt=*/false); });
}

void RefugeInfoView::Choose(bool isSetOpt) {
    // Until the first contents have arrived, both buttons do nothing, as there would be no known
    // amounts to choose from.
    if (mHasInfo) Shelter().ProcessRefugeOpt(mTabs->SelectedIndex(), isSetOpt);
}

// Before the first reply the shelter counts as having troops, so the hint for an empty one doesn't
// appear too early. On the resource tab it stays hidden.
void RefugeInfoView::ShowTab(int32_t tab) {
    RefugeBaseView::ShowTab(tab);
    const bool hasTroops = !mHasInfo || std::ranges::any_of(Shelter().RefugeModel.Troops,
                                                            [](const auto& kinds) { return !kinds.empty(); });
    mEmptyHint->SetActive(tab == 0 && !hasTroops);
}

void RefugeInfoView::UpdateRefugeInfo() {
    // Has to come before ShowTab below, which would otherwise still suppress the hint.
    mHasInfo = true;
    ShowCapacity();
    // Reads the overload state that ShowCapacity has just set: an overfull shelter shows its
    // warning in place of the bar.
    mBar->SetActive(!mOverload->IsActive());
    RefugeModel& model = Shelter().RefugeModel;
    for (size_t i = 0; i < mAmounts.size(); ++i)
        mAmounts[i]->SetText(Format("{0:N0}", model.Stored[Panels::BasicResources[i]]));
    // The longest class decides the number of rows. Classes with 3, 1, 0 and 2 kinds give three
    // rows, numbered 0 to 2, and RefugeInfoItem picks the cells for each number.
    size_t rowCount = 0;
    for (const RefList<ArmyModel>& troops : model.Troops) rowCount = std::max(rowCount, troops.size());
    std::vector<size_t> rows(rowCount);
    std::iota(rows.begin(), rows.end(), 0);
    ShowRows<RefugeInfoItem>(mTroopRows, rows);
    // Selects nothing new; it only works out the hint again from the new troops.
    ShowTab(mTabs->SelectedIndex());
}

// ---- the choice ----

void RefugeAccessView::OnBind(Binder& node) {
    RefugeBaseView::OnBind(node);
    for (size_t i = 0; i < mSliders.size(); ++i)
        node(Format("mLayerResource/{0}/Slider", resourceRows[i]), mSliders[i]);
    node("mLblEmpty", mEmptyHint);
    node("bot_part/mBtnConfirm", mConfirmButton, [] { Shelter().ProcessRefugeAccessConfirm(); });
}

// The selection is forced because ShowTab has to run even if that tab is already the current one:
// it is what fills the sliders for the first time.
void RefugeAccessView::ShowAccessViewInfo(int32_t selectTab) {
    mConfirmButton->SetButtonText(Lang::GetString(Shelter().IsSetOpt ? 115454 : 115457));  // "Store", "Take out"
    mTabs->Select(selectTab, /*force=*/true);
}

// Each change of tab fills both pages again, which also resets the choice made on the other tab.
void RefugeAccessView::ShowTab(int32_t tab) {
    RefugeBaseView::ShowTab(tab);
    UpdateAccessViewInfo();
}

// Starts a fresh choice, at opening, at a change of tab and after a booked transfer. The handler's
// amounts are cleared first, so that they agree with the sliders, which start at 0.
void RefugeAccessView::UpdateAccessViewInfo() {
    Shelter().ClearLastRefugeIntentData();
    const Callback<> onChosen(this, [this] { ShowCapacity(); });
    for (size_t i = 0; i < mSliders.size(); ++i) {
        const EnumWorldResourceType type = Panels::BasicResources[i];
        // Storing is bounded by his stock, taking out by what lies in the shelter. Room isn't
        // considered here; ChooseResource limits the value when the slider moves.
        const int64_t maxAmount = Shelter().IsSetOpt ? Panels::Stock(type) : Shelter().RefugeModel.Stored[type];
        SetUpSlider(*mSliders[i], 0, maxAmount, [type, onChosen](int32_t wish) {
            const int32_t accepted = Shelter().ChooseResource(type, wish);
            onChosen();
            return accepted;
        });
    }
    const auto& troops = Shelter().RefugeModel.AccessArmyItemDataList;
    mEmptyHint->SetText(Lang::GetString(Shelter().IsSetOpt ? "shelter_nobody_home" : "shelter_no_troops"));
    // The troop list depends on the direction, so an empty one means either no free troops at home
    // or none in the shelter, and the text above is chosen to match.
    mEmptyHint->SetActive(mTabs->SelectedIndex() == 0 && troops.empty());
    ShowRows<RefugeArmyItem>(
        mTroopRows, troops,
        [onChosen](RefugeArmyItem& item, const Ref<RefugeAccessArmyItemData>& row) { item.Binding(row, onChosen); });
    // Needed even though no slider has moved: the cleared choice changes the used capacity.
    ShowCapacity();
}
