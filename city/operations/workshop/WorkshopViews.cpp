/*
 * Builds the workshop's window and its three tabs on top of the workshop's controller, which holds
 * the data and sends the requests. The window creates a tab when it is first chosen, hides the
 * others and then calls the tab's OnChosen, so a tab can reload what changed while it was hidden.
 * Within a tab, a tap changes the selection and the cards are drawn again from it. Requests take a
 * callback that redraws the tab from the controller's data, so the views keep no counts of their
 * own.
 */
#include "city/operations/workshop/WorkshopViews.h"

#include "app/specs/GameHelpSpec.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/buildings/BuildingUtils.h"
#include "city/operations/PanelSources.h"
#include "engine/time/Timer.h"
#include "ui/ViewParts.h"
#include "ui/effects/ImageExtension.h"
#include "ui/items/ItemCards.h"
#include "ui/items/ItemPresenterAdorner.h"

// The common base of the tabs, which lets the window keep them in one array. OnChosen runs each
// time the tab is opened, the first time included, and after the tab has been made active.
class BluePrintTab : public UIItem {
public:
    virtual void OnChosen() {}
};

namespace {

constexpr int32_t workshopHelp = 45248;

ProduceBluePrintCtrl& Workshop() { return City().ProduceBluePrintCtrl; }
ProduceBluePrintBagProvider& Materials() { return Workshop().ProduceBluePrintBagProvider; }

void ShowCard(ItemCardWithNumber& card, const Ref<ItemPresenterInfo>& info, float side, bool withNumber = false) {
    card.SetContext(info);
    card.SetContextScaleSize({side, side});
    card.SetNumberVisible(withNumber);
}

// Shows one of several cards; he chooses one with a tap.
void ShowChoice(ItemCardWithNumber& card, const Ref<ItemPresenterInfo>& info, float side, bool isChosen,
                Callback<> choose) {
    ShowCard(card, info, side);
    card.OnSelect = std::move(choose);
    card.SetSelectCallback();
    if (isChosen)
        card.PresentAsSelected();
    else
        card.PresentAsUnselected();
}

// ---- drawing ----

class ProduceBluePrintGetMaterialView : public BluePrintTab {
    // The tap asks MayDraw again, because the button's look is refreshed once a second and can lag
    // behind the clock or a reply.
    void OnBind(Binder& node) override {
        node("top/mSelectItem", mSelectedCard);
        node("top/mSelectItemName", mSelectedName);
        node("top/mLblCoin", mCoins);
        node("Scroll/Viewport/Content/mMaterialLayout", mMaterials);
        node("bottom/mBtnGet", mDrawButton, [this] {
            if (MayDraw())
                Workshop().SendGetMaterialCmd(mSelected->Id, {this, &ProduceBluePrintGetMaterialView::ShowDrawButton});
        });
    }

    void OnInitializeComponent() override {
        const Callback<> showButton(this, &ProduceBluePrintGetMaterialView::ShowDrawButton);
        const ItemPresenterInfoList materials = Materials().AllMaterials();
        // The list starts with the best material, so that one is chosen at first. With an empty
        // list mSelected stays null, and MayDraw then keeps the button disabled.
        if (!materials.empty()) SelectMaterial(materials.front()->Id);
        showButton();
        // The countdown needs a refresh each second. The timer is tied to the view's disposables,
        // so it ends with the view and doesn't call into a destroyed one.
        Timer::Every(1, showButton).AddTo(Disposables());
        // Entering also asks the server, whose reply may bring another cooldown, so the button is
        // drawn once more then.
        Workshop().SendGetMaterialViewEnterCmd(showButton);
    }

    // Takes an id that the provider knows, since the material found is used without a check; both
    // callers take theirs from AllMaterials. All cards are drawn again, which moves the mark from
    // the old choice to the new one.
    void SelectMaterial(int32_t itemId) {
        mSelected = Materials().GetBagItemDataById(itemId);
        ShowCard(*mSelectedCard, mSelected, 150);
        mSelectedName->SetText(mSelected->Name());
        // "Brings {0:N0} Exchange {0:Point|Points} as well"
        mCoins->SetText(mSelected->CoinCount > 0 ? Lang::GetString("paper_made_10", mSelected->CoinCount) : "");
        // The tap's callback outlives this loop, so it keeps a copy of the id and not a reference
        // to the material.
        auto show = [this](ItemCardWithNumber& card, const Ref<ItemPresenterInfo>& material) {
            ShowChoice(card, material, 120, material->Id == mSelected->Id,
                       {this, [this, id = material->Id] { SelectMaterial(id); }});
        };
        ShowItems<ItemCardWithNumber>(mMaterials, Materials().AllMaterials(), show);
    }

    bool MayDraw() const { return mSelected && Workshop().BluePrintDrawCdTime <= Panels::Now(); }

    void ShowDrawButton() {
        // With the end at 1000 and the clock at 940, the button shows a time of 60 seconds. At
        // 1000 the rest is 0, the text becomes "Draw", and MayDraw agrees because it accepts
        // equality.
        const int32_t remaining = Workshop().BluePrintDrawCdTime - Panels::Now();
        mDrawButton->SetButtonText(remaining < 1 ? Lang::GetString("paper_made_3")  // "Draw"
                                                 : TimeHelper::GetFullTimeStringBySeconds(remaining));
        mDrawButton->SetInteractable(MayDraw());
    }

    Ref<ItemCardWithNumber> mSelectedCard;
    Ref<StyledText> mSelectedName, mCoins;
    Ref<Node> mMaterials;
    Ref<StyledButton> mDrawButton;
    Ref<BluePrintMaterialDisplayInfo> mSelected;
};

// ---- making ----

class ProduceBluePrintMakeRateCell : public UIItem {
public:
    // The quality picks the sprite by its number, so 2 needs a sprite named
    // produce_blue_print_rate_2. The rate is a fraction: 0.75 is shown as 75.0 percent.
    void Binding(const std::pair<int32_t, float>& chance) {
        const auto& [color, rate] = chance;
        mColor->SetSprite(SpriteCollectionManager::GetSprite(Format("produce_blue_print_rate_{0}", color)));
        mRate->SetText(Format("{0:P1}", rate));
    }

private:
    void OnBind(Binder& node) override { node("mColor", mColor)("mRate", mRate); }

    Ref<Image> mColor;
    Ref<StyledText> mRate;
};

class ProduceBluePrintMakeView : public BluePrintTab {
public:
    // Each opening starts at the basic blueprints. The selection is forced so that OnTabChanged
    // also runs when that tab is already the selected one; otherwise nothing would ask for the
    // boxes.
    void OnChosen() override { mTabs->Select(0, /*force=*/true); }

private:
    void OnBind(Binder& node) override {
        node("mTypeNode", mTabs);
        node("mCenter/mMakeNode/mMakeItemNode", mProduct);
        node("mCenter/mMakeNode/Slot{0}", mItems, 6);
        node("mCenter/mMakeName", mProductName);
        node("mCenter/mMakeRateTips", mChancesHint);
        node("mCenter/mRateNode", mChances);
        node("mTargetTableview", mTargets);
        node("bottom/mLackTips", mLackHint);
        node("bottom/mMakeBtn", mMakeButton, &ProduceBluePrintMakeView::OnClickMake);
    }

    void OnInitializeComponent() override {
        mTabs->InitTabs({Lang::GetString("paper_made_basic"), Lang::GetString("paper_made_advanced")});
        mTabs->onTabChanged.AddListener({this, &ProduceBluePrintMakeView::OnTabChanged});
    }

    void OnTabChanged(int32_t tab) {
        // Clears the old boxes and the selection before the request, so he can't make a box of the
        // former type while the new list is awaited.
        ShowBoxes({});
        // Tabs count from 0 and the controller's types from 1: tab 0 asks for type 1, basic, and
        // tab 1 for type 2, advanced.
        Workshop().CmdGetMakeData(tab + 1, {this, &ProduceBluePrintMakeView::ShowBoxes});
    }

    void ShowBoxes(const ProduceBluePrintCtrl::Boxes& boxes) {
        mModels = boxes;
        Select(boxes.empty() ? nullptr : boxes.front());
    }

    // Takes the box by value, which keeps it alive while the cards and their callbacks are
    // replaced below. Null means that nothing is chosen.
    void Select(Ref<BluePrintMakeSingleModel> box) {
        mSelected = std::move(box);
        auto show = [this](ItemCardWithNumber& card, const Ref<BluePrintMakeSingleModel>& each) {
            // A second tap on the chosen box clears the choice. Boxes are compared by reference,
            // so the selection must come from the list in mModels.
            ShowChoice(card, each->BoxInfo, 100, each == mSelected,
                       {this, [this, each] { Select(each == mSelected ? nullptr : each); }});
        };
        ShowRows<ItemCardWithNumber>(mTargets, mModels, show);
        ShowSelected();
    }

    // Draws the middle and the bottom from mSelected alone. It is also the callback after a box is
    // made, so the counts and the gray button follow the materials that were used up.
    void ShowSelected() {
        // With a required level of 10, a highest research building of 9 locks the box and 10 opens
        // it. Without a selection nothing is locked, so the button stays visible and its tap can
        // ask him to choose.
        const bool isLocked =
            mSelected && City().GetMaxLvOfBuildByType(EnumBuildingType::SCIENCE) < mSelected->LockLevel;
        mProduct->SetActive(bool(mSelected));
        mChancesHint->SetActive(bool(mSelected));
        mProductName->SetText(mSelected ? mSelected->BoxInfo->Name() : "");
        mLackHint->SetActive(isLocked);
        mMakeButton->SetActive(!isLocked);
        // Gray is only a look here: the button still takes taps, and OnClickMake then tells him
        // what is missing. The check for a selection must come first, because IsEnoughItem reads
        // it.
        ImageExtension::SetGrayForUI(mMakeButton->BG()->GetNode(), mSelected && !IsEnoughItem());
        // ShowNeeds turns on just the slots it uses, so those of the previous box have to be
        // hidden first.
        for (const Ref<ItemCardWithNumber>& card : mItems) card->Hide();
        std::vector<std::pair<int32_t, float>> chances;
        if (mSelected) {
            chances.assign(mSelected->ColorRates.begin(), mSelected->ColorRates.end());
            ShowCard(*mProduct, mSelected->BoxInfo, 130);
            mLackHint->SetText(Lang::GetString("paper_made_13",  // "Needs a research building of level {0}"
                                               BuildingUtils::GetEntireBuildLevelDisplayText(mSelected->LockLevel)));
            ShowNeeds(mSelected->MaterialInfos);
        }
        // Runs without a selection too: the empty list then removes the chances of the previous
        // box.
        ShowItems<ProduceBluePrintMakeRateCell>(mChances, chances);
    }

    // The slots are in three pairs around the box: two materials use the middle pair, four the outer ones.
    void ShowNeeds(const OrderedMap<int32_t, int32_t>& needs) {
        // Other counts fill the slots from the first, so three materials take 0, 1 and 2.
        std::vector<size_t> slots = {0, 1, 2, 3, 4, 5};
        if (needs.Count() == 2) slots = {2, 3};
        if (needs.Count() == 4) slots = {0, 1, 4, 5};
        auto slot = slots.begin();
        for (auto [id, needed] : needs) {
            const Ref<BluePrintMaterialDisplayInfo> material = Materials().GetBagItemDataById(id);
            // A material without a config row is passed over and uses up no slot. Needs beyond the
            // last slot aren't shown, though IsEnoughItem still checks them.
            if (!material || slot == slots.end()) continue;
            ItemCardWithNumber& card = *mItems[*slot];
            ++slot;
            card.Show();
            ShowCard(card, material, 80, /*withNumber=*/true);
            // The warning appears below the needed amount: owning 1 of 2 warns, 2 of 2 doesn't.
            card.SetConditionNumber(needed, WarnIf(material->Count.Value() < needed));
        }
    }

    // Needs a selected box. One that takes no materials counts as affordable, since all_of is true
    // for an empty map.
    bool IsEnoughItem() const {
        return std::ranges::all_of(mSelected->MaterialInfos, [](const auto& need) {
            return Materials().GetBagItemCountById(need.first) >= need.second;
        });
    }

    void OnClickMake() {
        if (mSelected && IsEnoughItem())
            Workshop().CmdMakeBox(mSelected->BoxInfo->Id, {this, &ProduceBluePrintMakeView::ShowSelected});
        else if (mSelected)
            UIManager::CreateConfirmAlert(Lang::GetString("paper_made_12"));  // "You don't have enough materials."
        else
            UIManager::CreateConfirmAlert(Lang::GetString("paper_made_353"));  // "Choose a blueprint first."
    }

    Ref<StyledTabView> mTabs;
    Ref<ItemCardWithNumber> mProduct;
    RefList<ItemCardWithNumber> mItems;
    Ref<StyledText> mProductName, mLackHint;
    Ref<Node> mChancesHint, mChances;
    Ref<TableView> mTargets;
    Ref<StyledButton> mMakeButton;
    ProduceBluePrintCtrl::Boxes mModels;
    Ref<BluePrintMakeSingleModel> mSelected;
};

// ---- the bag ----

class ProduceBluePrintBagCell : public UIItem {
public:
    void Binding(const Ref<ItemPresenterInfo>& item) {
        ShowCard(*mCard, item, 120, /*withNumber=*/true);
        mNewMark->SetActive(Materials().NewItems.contains(item->Id));
        // The mark is removed both from the provider's set and from this cell: the set keeps it
        // away when the list is built again, and the cell isn't redrawn by the tap.
        const auto describe = [this, item] {
            Materials().NewItems.erase(item->Id);
            mNewMark->SetActive(false);
            UIManager::CreateSimpleAdorner(item, EnumItemPresenterAdornerCategory::SimpleItemPresenterInfo);
        };
        mCard->OnSelect = {this, describe};
        mCard->SetSelectCallback();
    }

private:
    void OnBind(Binder& node) override { node("Content", mCard)("NodeNew", mNewMark); }

    Ref<ItemCardWithNumber> mCard;
    Ref<Node> mNewMark;
};

class ProduceBluePrintBagView : public BluePrintTab {
public:
    // Reads the lists again at each opening, since drawing and making in the other tabs change
    // them, and keeps the inner tab that he last used.
    void OnChosen() override { ShowItemsOf(mTabBar->SelectedIndex()); }

private:
    // "Materials", "Blueprints"
    static std::string TabName(int32_t tab) { return Lang::GetString(tab == 0 ? "paper_made_5" : "paper_made_6"); }

    void OnBind(Binder& node) override { node("mNodeTabBtn", mTabBar)("mItems", mItems)("mLblBagTip", mEmptyHint); }

    void OnInitializeComponent() override {
        mTabBar->InitTabs({TabName(0), TabName(1)});
        mTabBar->onTabChanged.AddListener({this, &ProduceBluePrintBagView::ShowItemsOf});
    }

    void ShowItemsOf(int32_t tab) {
        const ItemPresenterInfoList items = tab == 0 ? Materials().GetBagData() : Materials().GetBoxData();
        ShowRows<ProduceBluePrintBagCell>(mItems, items);
        mEmptyHint->SetText(Lang::GetString("paper_made_352", TabName(tab)));  // "You have no {0} yet."
        mEmptyHint->SetActive(items.empty());
    }

    Ref<StyledTabView> mTabBar;
    Ref<TableView> mItems;
    Ref<StyledText> mEmptyHint;
};

}  // namespace

void ProduceBluePrintMainView::OnCreateProvider() {
    // "Blueprint Workshop"
    SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX, Lang::GetString("paper_made_1"));
}

void ProduceBluePrintMainView::OnCLickedHelpItem() { GameHelpSpec::ShowSingleFAQByHelpLinkId(workshopHelp); }

void ProduceBluePrintMainView::OnBind(Binder& node) { node("mNodeTabBtn", mTabBar)("mContent", mContent); }

void ProduceBluePrintMainView::OnInitializeComponent() {
    // "Draw", "Design", "Bag"
    mTabBar->InitTabs(
        {Lang::GetString("paper_made_3"), Lang::GetString("paper_made_2"), Lang::GetString("paper_made_4")});
    mTabBar->onTabChanged.AddListener({this, &ProduceBluePrintMainView::OnTabChanged});
}

// Forced, so that OnTabChanged runs even if the bar already has this tab selected; the content is
// created there. The values are those of EnumProduceBluePrintMainViewTabType.
void ProduceBluePrintMainView::SetInitTabType(int32_t tabType) { mTabBar->Select(tabType, /*force=*/true); }

void ProduceBluePrintMainView::OnTabChanged(int32_t idx) {
    // The order must match the labels in OnInitializeComponent and the values of the tab enum, as
    // the index alone picks the class.
    constexpr Rows::Kind kinds[] = {&Rows::MakeRow<ProduceBluePrintGetMaterialView>,
                                    &Rows::MakeRow<ProduceBluePrintMakeView>, &Rows::MakeRow<ProduceBluePrintBagView>};
    // A reference into the array, so that the assignment below stores the new tab for later
    // visits.
    Ref<BluePrintTab>& chosen = mTabs.at(idx);
    if (!chosen) {
        const Ref<UIItem> made = kinds[idx]();
        // The tab joins the window before OnChosen is called, because OnChosen uses the controls
        // that the tab gets from its binding.
        AddSubItemInstanceToNode(made, mContent);
        chosen = Cast<BluePrintTab>(made);
    }
    for (const Ref<BluePrintTab>& tab : mTabs)
        if (tab) tab->SetActive(tab == chosen);
    chosen->OnChosen();
}
