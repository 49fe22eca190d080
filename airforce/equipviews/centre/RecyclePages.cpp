/*
 * Lets the player pick owned equipment or components and hand them in together. AfRecycleKind
 * holds the functions that differ between the two, so that the base page and the picker can work
 * on plain presenter items. A page opens the picker with its present selection, gets the confirmed
 * one back through OnPicked, shows it in its slots and sends the uuids when the recycle button is
 * clicked. Equipment can be sent only once a yield is known, while components must fill all slots.
 */
#include "airforce/equipviews/centre/RecyclePages.h"

#include "airforce/equipviews/EquipViewParts.h"
#include "city/items/cards/LotteryCells.h"
#include "ui/alerts/ToastOf.h"
#include "ui/bars/UIActionBarBaseView.h"
#include "ui/effects/ImageExtension.h"

using Recyclables = ItemPresenterInfoList;

// What pages and their picker need to know of pieces, or of components.
struct AfRecycleKind {
    // Both are keys for Lang::GetString, not texts to show.
    const char *PickerTitle, *WornHint;
    Recyclables (*Owned)();                          // sorted
    bool (*IsSpare)(const Ref<ItemPresenterInfo>&);  // he still has it, and no plane wears it
    void (*ShowDetails)(Ptr<ItemPresenter> card);
};

namespace {

template <class Thing, class Order>
Recyclables SortedRecyclables(RefList<Thing> things, Order order) {
    SortBy(things, order);
    // Turns typed references into presenter items, the form in which pages and picker share them.
    return {things.begin(), things.end()};
}

template <class Thing>
std::vector<std::string> UuidsOfCards(const Recyclables& cards) {
    std::vector<std::string> uuids;
    // Each card must be a Thing and not null. The selection meets this, because empty slots are
    // added only to a separate list for display.
    for (const auto& card : cards) uuids.push_back(Cast<Thing>(card)->Uuid);
    return uuids;
}

Recyclables OwnedPieces() {
    return SortedRecyclables(EquipViews::Air().EquipCtr.MapCurAirplaneEquips().Values(),
                             AirforceSpec::SortAirforceEquip);
}

bool IsSparePiece(const Ref<ItemPresenterInfo>& card) {
    const auto piece = Cast<AirplaneEquipInfo>(card);
    // The second check catches a piece that was recycled while a page or picker still held a
    // reference to it.
    return piece->PlaneId.Value() == AirforceSpec::NoPlane && EquipViews::Air().EquipCtr.IsMyEquipByUid(piece->Uuid);
}

void ShowPieceDetails(Ptr<ItemPresenter> card) {
    EquipViews::Air().UIController.OpenAfEquipInfoViewByBag(Cast<AirplaneEquipInfo>(card->GetContext()));
}

Recyclables OwnedComponents() {
    return SortedRecyclables(EquipViews::Air().PluginsCtl.DictAirforceComponets().Values(),
                             AirforceSpec::SortComponent);
}

bool IsSpareComponent(const Ref<ItemPresenterInfo>& card) {
    const auto component = Cast<AirforceComponentInfo>(card);
    return component->planeId == AirforceSpec::NoPlane &&
           EquipViews::Air().PluginsCtl.GetComponetInfoByUuid(component->Uuid);
}

// The component card's own click opens its alert and also takes away its mark as new.
void ShowComponentDetails(Ptr<ItemPresenter> card) { card->TriggerDefaultClick(); }

constexpr AfRecycleKind pieceKind = {"equip_recycle", "equip_working_tips", OwnedPieces, IsSparePiece,
                                     ShowPieceDetails};
constexpr AfRecycleKind componentKind = {"componet_recycle", "componet_working_tips", OwnedComponents, IsSpareComponent,
                                         ShowComponentDetails};

// All his pieces or components, of which he picks some.
class AfRecycleSelectView : public UIActionBarBaseView {
public:
    void SetData(const AfRecycleKind& kind, Recyclables selected, size_t maxCount, Callback<Recyclables> onConfirm) {
        // Keeps only the address, so the kind must outlive the picker.
        mKind = &kind;
        mSelected = std::move(selected);
        mMaxCount = maxCount;
        mOnConfirm = std::move(onConfirm);
        ActionProvider->SetTitle(Lang::GetString(kind.PickerTitle));
        // Reads mSelected at the time of the call, so the grid sees the current selection at each
        // redraw.
        mGrid->IsSelected = [this](const AfCardGrid::Card& card) { return std::ranges::count(mSelected, card) > 0; };
        mGrid->OnClickAction = {this, &AfRecycleSelectView::OnClickItemCell};
        mGrid->OnLongPressAction = kind.ShowDetails;
        // Also shows the list at first, of either kind.
        EquipViews::Air()
            .EquipCtr.ReactiveCurAirplaneEquipsFlag.Subscribe({this, [this] { UpdateUI(); }})
            .AddTo(Disposables());
    }

private:
    void OnCreateProvider() override { SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX); }

    void OnBind(Binder& node) override {
        node("TableView", mGrid);
        node("mBtnConfirm", mConfirmButton, [this] { mOnConfirm(mSelected); });
    }

    void UpdateUI() {
        constexpr size_t leastPlaces = 100;
        // Drops whatever has been put on a plane or used up since it was picked. This comes before
        // the cards are set, so that none of them is drawn as selected.
        std::erase_if(mSelected, std::not_fn(mKind->IsSpare));
        mGrid->SetCards(mKind->Owned(), leastPlaces);
        // The button stays off until the player has tapped a spare card, even if the picker opened
        // with a selection. An empty selection can't be confirmed.
        mConfirmButton->SetInteractable(mHasChangedSelection && !mSelected.empty());
    }

    void OnClickItemCell(Ptr<ItemPresenter> cell) {
        const Ref<ItemPresenterInfo> card = cell->GetContext();
        // Worn things are listed but can't be picked; a tap on one explains why and changes
        // nothing.
        if (!mKind->IsSpare(card)) return UIManager::CreateCommonIconToast(Lang::GetString(mKind->WornHint));
        mHasChangedSelection = true;
        // Erasing first makes the tap a toggle. With 8 of 8 selected, a tap on one of them leaves
        // 7, while a tap on a ninth finds nothing to erase and shows the message about the
        // maximum.
        const bool wasSelected = std::erase(mSelected, card) > 0;
        if (!wasSelected && mSelected.size() < mMaxCount)
            mSelected.push_back(card);
        else if (!wasSelected)
            ToastOf("recycle_max", mMaxCount);
        UpdateUI();
    }

    const AfRecycleKind* mKind = nullptr;
    Ref<AfCardGrid> mGrid;
    Ref<StyledButton> mConfirmButton;
    Recyclables mSelected;
    Callback<Recyclables> mOnConfirm;
    size_t mMaxCount = 0;
    bool mHasChangedSelection = false;
};

}  // namespace

void AfRecyclePage::OnBind(Binder& node) {
    node("SlotPane/Slots", mSlots);
    node("mBtnRecycle", mRecycleButton, &AfRecyclePage::OnClickedBtnRecycle);
}

// The selected things may have been used up elsewhere. Then none stays selected, as the yield was that of all of them.
void AfRecyclePage::ShowSelectionIfSpare() {
    // An empty selection passes the test and simply stays empty.
    ShowSelection(std::ranges::all_of(mSelection, mKind.IsSpare) ? mSelection : Recyclables());
}

void AfRecyclePage::ShowSelection(const Recyclables& selection) {
    mSelection = selection;
    ImageExtension::SetGrayForUI(mRecycleButton, selection.empty());
    Recyclables places = selection;
    // Fills the rest with nulls, which become cards of the add style. Three pieces in 8 slots
    // leave five of these. The picker gets mSlotCount as its maximum, so nothing it returns is cut
    // off here.
    places.resize(mSlotCount);
    ShowItems<ItemPresenter>(mSlots, places, [this](ItemPresenter& slot, const Ref<ItemPresenterInfo>& card) {
        slot.SetSize({120, 120});
        slot.SetContext(card, card ? EnumPresenterStyle::NormalStyle : EnumPresenterStyle::AddStyle);
        // Filled and empty slots alike open the picker, so a thing is also taken out of the
        // selection there.
        slot.SetClickListener({this, [this] { OpenPicker(); }});
    });
}

void AfRecyclePage::ClosePicker() {
    // The page holds the picker weakly. If the player has already closed it, Lock gives null and
    // nothing happens.
    if (const Ref<UIView> picker = mPicker.Lock()) picker->Close();
}

void AfRecyclePage::OpenPicker() {
    const auto picker = UIManager::CreateActionBarView<AfRecycleSelectView>();
    // Passes the present selection, so that the picker opens with it marked and the player changes
    // it instead of starting anew.
    picker->SetData(mKind, mSelection, mSlotCount, {this, &AfRecyclePage::OnPicked});
    mPicker = Ref<UIView>(picker);
}

// ---- equipment ----

EquipRecycleView::EquipRecycleView() : AfRecyclePage(pieceKind, /*slots=*/8) {}

void EquipRecycleView::OnBind(Binder& node) {
    AfRecyclePage::OnBind(node);
    node("InfoPane/NodeCoin/mLbCoinNumber", mStones)("InfoPane/NodeSteel/mLbSteelNumber", mSteel);
}

// A long press in the picker opens a selected piece's alert, where he can recycle it alone.
void EquipRecycleView::OnInitializeComponent() {
    EquipViews::Air()
        .EquipCtr.ReactiveCurAirplaneEquipsFlag.Subscribe({this, [this] { ShowSelectionIfSpare(); }})
        .AddTo(Disposables());
}

void EquipRecycleView::ShowSelection(const Recyclables& selection) {
    // Without pieces an old yield must go. Both counts then show 0, and the recycle button finds
    // nothing to ask about.
    if (selection.empty()) mYield.clear();
    const auto countOf = [this](int32_t itemId) {
        int64_t count = 0;
        for (const auto& goods : mYield)
            if (goods->Id == itemId) count = goods->Count.Value();  // a later entry replaces an earlier one
        return std::to_string(count);
    };
    mStones->SetText(countOf(ITEM_AIRFORCE_EQUIP_EXCHANGE_ITEM));
    mSteel->SetText(countOf(ITEM_AIRFORCE_EQUIP_STRENGTHEN_ITEM));
    AfRecyclePage::ShowSelection(selection);
}

// Serves the preview and the real recycling with one command and one answer handler. After a
// preview the pieces stay selected beside their yield; once they are recycled, the selection is
// emptied.
void EquipRecycleView::Recycle(const Recyclables& pieces, bool preview) {
    // Copies the list of pieces, because the answer arrives after this call, when the caller's
    // list may have changed.
    const auto onAnswer = [=, this](bool isRecycled, const ItemPresenterInfoList& yield) {
        // Must be set before ShowSelection, which reads it for the counts. If the selection is
        // emptied there, the yield is cleared again.
        mYield = yield;
        ClosePicker();
        ShowSelection(isRecycled ? Recyclables() : pieces);
    };
    EquipViews::Air().CommandControl.SendResolveAirForceEquipBatchCommand(UuidsOfCards<AirplaneEquipInfo>(pieces),
                                                                          preview, {this, onAnswer});
}

void EquipRecycleView::OnClickedBtnRecycle() {
    // An empty yield means that nothing is selected or that no preview has been answered yet, and
    // the click does nothing. Otherwise the player sees the yield and has to agree to it first.
    if (!mYield.empty()) EquipViews::AskToRecycle(mYield, {this, [this] { Recycle(mSelection, /*preview=*/false); }});
}

// ---- components ----

ComponetRecycleView::ComponetRecycleView() : AfRecyclePage(componentKind, /*slots=*/4) {}

void ComponetRecycleView::OnBind(Binder& node) {
    AfRecyclePage::OnBind(node);
    node("Result/mBtnPool", &ComponetRecycleView::OnClickBtnRewardPool);
}

void ComponetRecycleView::OnPicked(const Recyclables& picked) {
    // Components have no preview to wait for, so the picker closes at once.
    ClosePicker();
    ShowSelection(picked);
}

void ComponetRecycleView::OnClickedBtnRecycle() {
    // Tested before the count, so that an empty selection gets its own message. With 3 of 4 slots
    // filled, the next line reports 1 as missing.
    if (mSelection.empty()) return ToastOf("componet_unselect");
    if (mSelection.size() < mSlotCount) return ToastOf("componet_not_enough", mSlotCount - mSelection.size());
    // Reads mSelection when the player confirms, not when the question appears. The slots are
    // emptied only after the command has been answered.
    const auto fuse = [this] {
        EquipViews::Air().CommandControl.SendResolveAirForceComponetBatchCommand(
            UuidsOfCards<AirforceComponentInfo>(mSelection), {this, [this] { ShowSelection({}); }});
    };
    UIManager::CreateConfirmAlert(Lang::GetString("componet_recycle_confirm"), {this, fuse});
}

void ComponetRecycleView::OnClickBtnRewardPool() {
    const auto show = [](ItemPresenterInfoList pool) {
        // Negated keys sort downwards: colour 5 with id 10 comes before colour 5 with id 7, and
        // both before colour 4 with id 99. The pool is taken by value, so this sorts the handler's
        // own list.
        SortByKey(pool, [](const auto& card) { return std::pair(-card->Color(), -card->Id); });
        EquipViews::Air().UIController.ShowAirforceMultiLotteryRewardView(Make<ComponetPoolRewardViewControl>(), pool,
                                                                          EProviderType::TITLE_BACK_NORMALBG_MUTEX,
                                                                          Lang::GetString("reequip_center"));
    };
    EquipViews::Air().CommandControl.SendResolveAirForceTetrisRewardPoolCommand({this, show});
}
