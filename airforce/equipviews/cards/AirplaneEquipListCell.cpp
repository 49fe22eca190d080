/*
 * Builds a cell for a slot of a plane and keeps it in step with the game state. A cell subscribes
 * to the values it depends on, and any change of them runs UpdateUI, which draws the whole cell
 * again from current values. A tap hands the slot to the action given to SetData. The static
 * handlers don't touch the cells: they take a slot and choose the window or alert to open.
 */
#include "airforce/equipviews/cards/AirplaneEquipListCell.h"

#include "airforce/equipviews/EquipViewParts.h"

namespace {

bool IsSlotOfOwnPlane(const AirplaneEquipSlotInfo& slot) {
    // The slot holds its plane weakly. If the plane is gone, Lock gives null and the slot counts
    // as not his own.
    const Ref<AirplaneInfo> plane = slot.Airplane.Lock();
    return plane && EquipViews::Air().AirplaneCtl().IsMyAirplane(*plane);
}

class AirplaneInfoEquipSlotCell : public UIItem {
public:
    void SetData(const Ref<AirplaneEquipSlotInfo>& slot, Callback<Ref<AirplaneEquipSlotInfo>> action) {
        mSlot = slot;
        mOnClicked = std::move(action);
        mSlotIcon->SetHotImageId(AirforceSpec::GetEquipPosSprite(slot->Pos));
        mPiece->SetScaleByValue(GetSize().x);
        // Ends the subscriptions to an earlier slot. Without this, a cell that is given another
        // slot would still redraw on changes of the old one.
        ClearDisposable();
        const auto follow = [this](auto& property) {
            property.Subscribe({this, [this] { UpdateUI(); }}).AddTo(Disposables());
        };
        // Nothing here calls UpdateUI directly: the first drawing comes from subscribing, so mSlot
        // must be set before this.
        follow(slot->IsUnlock);
        follow(slot->Info);
        // The remaining values feed only the red dot, which other players' planes never show.
        if (!IsSlotOfOwnPlane(*slot)) return;
        follow(EquipViews::Air().EquipCtr.ReactiveCurAirplaneEquipsFlag);
        follow(EquipViews::Item(ITEM_AIRFORCE_EQUIP_IDENTIFY_ITEM).Count);
        follow(EquipViews::Item(ITEM_AIRFORCE_EQUIP_STRENGTHEN_ITEM).Count);
    }

private:
    void OnBind(Binder& node) override {
        node("NodeEquip", mPiece)("PosIcon", mSlotIcon)("SprLock", mLock)("RedPoint", mRedDot);
        node("", [this] { mOnClicked(mSlot); });
    }

    void UpdateUI() {
        const bool isOpen = mSlot->IsUnlock.Value();
        // A locked slot counts as empty whatever its Info holds, so it shows the position icon
        // together with the lock.
        const Ref<AirplaneEquipInfo> piece = isOpen ? mSlot->Info.Value() : nullptr;
        mLock->SetActive(!isOpen);
        mSlotIcon->SetActive(!piece);
        mPiece->SetData(piece);
        mRedDot->SetHasDigital(isOpen && IsSlotOfOwnPlane(*mSlot) && HasWork(piece));
    }

    // An empty slot has work if some equipment is useful for its position. With a piece, one of
    // the three possible improvements is enough.
    bool HasWork(Ptr<AirplaneEquipInfo> piece) const {
        const AirplaneEquipControl& pieces = EquipViews::Air().EquipCtr;
        if (!piece) return pieces.IsEquipUseful(static_cast<int32_t>(mSlot->Pos));
        return pieces.IsAirforceEquipCanStrength(piece) || pieces.IsAirforceEquipCanIdentify(piece) ||
               pieces.IsAirforceEquipCanChange(piece);
    }

    Ref<AirplaneInfoEquipCell> mPiece;
    Ref<UIHotImage> mSlotIcon;
    Ref<Node> mLock;
    Ref<UIRedPointDigital> mRedDot;
    Ref<AirplaneEquipSlotInfo> mSlot;
    Callback<Ref<AirplaneEquipSlotInfo>> mOnClicked;
};

}  // namespace

void AirplaneEquipListCell::SetData(const RefList<AirplaneEquipSlotInfo>& slots,
                                    Callback<Ref<AirplaneEquipSlotInfo>> action) {
    ShowItems<AirplaneInfoEquipSlotCell>(
        Root(), slots,
        [&](AirplaneInfoEquipSlotCell& cell, const Ref<AirplaneEquipSlotInfo>& slot) { cell.SetData(slot, action); });
}

void AirplaneEquipListCell::OnEmptyAction(const AirplaneEquipSlotInfo& slot) {
    // Passing this check also means that the plane still exists, which the dereference of Lock()
    // below relies on.
    if (!IsSlotOfOwnPlane(slot)) return;
    const auto pos = static_cast<int32_t>(slot.Pos);
    if (EquipViews::Air().EquipCtr.IsEquipUseful(pos))
        return EquipViews::Air().UIController.ShowAirforceEquipChangeView(pos, slot.Airplane.Lock()->Config.ID,
                                                                          slot.Info.Value());
    UIManager::CreateConfirmAlert(
        Lang::GetString("aieplane_no_equip"),
        [] { EquipViews::Air().UIController.ShowAirforceEquipmentSalesView(EnumEquipmentSalesTab::enEquipmentSales); },
        Lang::GetString(Lang::GoThere));
}

void AirplaneEquipListCell::OnShowEquipInfoView(const AirplaneEquipSlotInfo& slot) {
    const Ref<AirplaneEquipInfo> piece = slot.Info.Value();
    if (!piece) return;
    const Ref<AirplaneInfo> plane = slot.Airplane.Lock();
    // Without a plane, all tiers of its series are shown as active.
    const int32_t serieCount = plane ? plane->GetSerieCountBySerie(piece->Config->Serie) : -1;
    AfUIController& windows = EquipViews::Air().UIController;
    // The owner of the piece decides here, not the owner of the plane as in OnEmptyAction.
    if (EquipViews::Air().EquipCtr.IsMyEquipByUid(piece->Uuid))
        windows.OpenAfEquipInfoViewByPlane(piece, serieCount);
    else
        windows.OpenAfEquipInfoViewByOther(piece, serieCount);
}
