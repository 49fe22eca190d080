#include "airforce/equipviews/centre/RecyclePages.h"

#include "airforce/equipviews/EquipViewParts.h"
#include "city/items/cards/LotteryCells.h"
#include "ui/alerts/ToastOf.h"
#include "ui/bars/UIActionBarBaseView.h"

namespace {

using Recyclables = ItemPresenterInfoList;

template <class Thing, class Order>
Recyclables SortedRecyclables(RefList<Thing> things, Order order) {
    SortBy(things, order);
    return {things.begin(), things.end()};
}

// He still has it, and no plane wears it.
bool IsSpare(const Ref<ItemPresenterInfo>& card) {
    if (const auto piece = Cast<AirplaneEquipInfo>(card))
        return piece->PlaneId.Value() == -1 && EquipViews::Air().EquipCtr.IsMyEquipByUid(piece->Uuid);
    const auto component = Cast<AirforceComponentInfo>(card);
    return component->planeId == -1 && EquipViews::Air().PluginsCtl.GetComponetInfoByUuid(component->Uuid);
}

template <class Thing>
std::vector<std::string> UuidsOfCards(const Recyclables& cards) {
    std::vector<std::string> uuids;
    for (const auto& card : cards) uuids.push_back(Cast<Thing>(card)->Uuid);
    return uuids;
}

// All his pieces or components, of which he picks some.
class AfRecycleSelectView : public UIActionBarBaseView {
public:
    void SetData(AfRecyclePage::DataType type, Recyclables selected, size_t maxCount, Callback<Recyclables> onConfirm) {
        mIsEquip = type == AfRecyclePage::DataType::enEquip;
        mSelected = std::move(selected);
        mMaxCount = maxCount;
        mOnConfirm = std::move(onConfirm);
        ActionProvider->SetTitle(Lang::GetString(mIsEquip ? "equip_recycle" : "componet_recycle"));
        mGrid->IsSelected = [this](const AfCardGrid::Card& card) { return std::ranges::count(mSelected, card) > 0; };
        mGrid->OnClickAction = {this, &AfRecycleSelectView::OnClickItemCell};
        mGrid->OnLongPressAction = [](Ptr<ItemPresenter> card) {
            const Ref piece = Cast<AirplaneEquipInfo>(card->GetContext());
            piece ? EquipViews::Air().UIController.OpenAfEquipInfoViewByBag(piece) : card->TriggerDefaultClick();
        };
        // Also shows the list at first, of pieces or of components.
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
        const AirforceSystem& air = EquipViews::Air();
        std::erase_if(mSelected, std::not_fn(IsSpare));
        mGrid->SetCards(
            mIsEquip ? SortedRecyclables(air.EquipCtr.MapCurAirplaneEquips().Values(), AirforceSpec::SortAirforceEquip)
                     : SortedRecyclables(air.PluginsCtl.DictAirforceComponets().Values(), AirforceSpec::SortComponent),
            100);
        mConfirmButton->SetInteractable(mIsTouched && !mSelected.empty());
    }

    void OnClickItemCell(Ptr<ItemPresenter> cell) {
        const Ref<ItemPresenterInfo> card = cell->GetContext();
        if (!IsSpare(card))
            return UIManager::CreateCommonIconToast(
                Lang::GetString(mIsEquip ? "equip_working_tips" : "componet_working_tips"));
        mIsTouched = true;
        if (std::erase(mSelected, card) == 0) {
            if (mSelected.size() < mMaxCount)
                mSelected.push_back(card);
            else
                ToastOf("recycle_max", mMaxCount);
        }
        UpdateUI();
    }

    Ref<AfCardGrid> mGrid;
    Ref<StyledButton> mConfirmButton;
    Recyclables mSelected;
    Callback<Recyclables> mOnConfirm;
    size_t mMaxCount = 0;
    bool mIsEquip = true, mIsTouched = false;  // touched: he has changed the selection
};

}  // namespace

void AfRecyclePage::OnBind(Binder& node) {
    node("SlotPane/Slots", mSlots);
    node("mBtnRecycle", &AfRecyclePage::OnClickedBtnRecycle);
}

// The selected things may have been used up elsewhere. Then none stays selected, as the yield was that of all of them.
void AfRecyclePage::OnShow() { ShowSelection(std::ranges::all_of(mChosen, IsSpare) ? mChosen : Recyclables()); }

void AfRecyclePage::ShowSelection(const Recyclables& selection) {
    mChosen = selection;
    Recyclables places = selection;
    places.resize(mSlotCount);
    ShowItems<ItemPresenter>(mSlots, places, [this](ItemPresenter& slot, const Ref<ItemPresenterInfo>& card) {
        slot.SetSize({120, 120});
        slot.SetContext(card, card ? EnumPresenterStyle::NormalStyle : EnumPresenterStyle::AddStyle);
        slot.SetClickListener({this, [this] { OpenPicker(); }});
    });
}

void AfRecyclePage::ClosePicker() {
    if (const Ref<UIView> picker = mPicker.Lock()) picker->Close();
}

void AfRecyclePage::OpenPicker() {
    const auto picker = UIManager::CreateActionBarView<AfRecycleSelectView>();
    picker->SetData(mDataType, mChosen, mSlotCount, {this, &AfRecyclePage::OnPicked});
    mPicker = Ref<UIView>(picker);
}

// ---- equipment ----

void EquipRecycleView::OnBind(Binder& node) {
    AfRecyclePage::OnBind(node);
    node("InfoPane/NodeCoin/mLbCoinNumber", mCoins)("InfoPane/NodeSteel/mLbSteelNumber", mSteel);
}

// A long press in the picker opens a selected piece's alert, where he can recycle it alone.
void EquipRecycleView::OnInitializeComponent() {
    EquipViews::Air()
        .EquipCtr.ReactiveCurAirplaneEquipsFlag.Subscribe({this, [this] { OnShow(); }})
        .AddTo(Disposables());
}

void EquipRecycleView::ShowSelection(const Recyclables& selection) {
    if (selection.empty()) mYield.clear();
    const auto countOf = [this](int32_t itemId) {
        int64_t count = 0;
        for (const auto& goods : mYield)
            if (goods->Id == itemId) count = goods->Count.Value();
        return std::to_string(count);
    };
    mCoins->SetText(countOf(ITEM_AIRFORCE_EQUIP_EXCHANGE_ITEM));
    mSteel->SetText(countOf(ITEM_AIRFORCE_EQUIP_STRENGTHEN_ITEM));
    AfRecyclePage::ShowSelection(selection);
}

void EquipRecycleView::Recycle(const Recyclables& pieces, bool preview) {
    const auto onAnswer = [=, this](bool isRecycled, const ItemPresenterInfoList& yield) {
        mYield = yield;
        ClosePicker();
        ShowSelection(isRecycled ? Recyclables() : pieces);
    };
    EquipViews::Air().CommandControl.SendResolveAirForceEquipBatchCommand(UuidsOfCards<AirplaneEquipInfo>(pieces),
                                                                          preview, {this, onAnswer});
}

void EquipRecycleView::OnClickedBtnRecycle() {
    if (!mYield.empty()) EquipViews::AskToRecycle(mYield, {this, [this] { Recycle(mChosen, /*preview=*/false); }});
}

// ---- components ----

void ComponetRecycleView::OnBind(Binder& node) {
    AfRecyclePage::OnBind(node);
    node("Result/mBtnPool", &ComponetRecycleView::OnClickBtnRewardPool);
}

void ComponetRecycleView::OnPicked(const Recyclables& picked) {
    ClosePicker();
    ShowSelection(picked);
}

void ComponetRecycleView::OnClickedBtnRecycle() {
    if (mChosen.empty()) return ToastOf("componet_unselect");
    if (mChosen.size() < mSlotCount) return ToastOf("componet_not_enough", mSlotCount - mChosen.size());
    const auto fuse = [this] {
        EquipViews::Air().CommandControl.SendResolveAirForceComponetBatchCommand(
            UuidsOfCards<AirforceComponentInfo>(mChosen), {this, [this] { ShowSelection({}); }});
    };
    UIManager::CreateConfirmAlert(Lang::GetString("componet_recycle_confirm"), {this, fuse});
}

void ComponetRecycleView::OnClickBtnRewardPool() {
    const auto show = [](ItemPresenterInfoList pool) {
        SortByKey(pool, [](const auto& card) { return std::pair(-card->Color(), -card->Id); });
        EquipViews::Air().UIController.ShowAirforceMultiLotteryRewardView(Make<ComponetPoolRewardViewControl>(), pool,
                                                                          EProviderType::TITLE_BACK_NORMALBG_MUTEX,
                                                                          Lang::GetString("reequip_center"));
    };
    EquipViews::Air().CommandControl.SendResolveAirForceTetrisRewardPoolCommand({this, show});
}
