/*
 * Shows what unlocking a seat costs and sends the request, either for wood and food or for an
 * item. The resource view subscribes to both amounts and rebuilds its condition rows when one
 * changes, while the item dialog shows the counts that its caller passed in and doesn't follow
 * later changes. Of the seat, both keep only an id between opening and the tap.
 */
#include "city/operations/construction/BuildSeatUnlockViews.h"

#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/control/BuildController.h"
#include "city/items/ItemModel.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/operations/BuildOperationSystem.h"
#include "city/resources/ResourceModel.h"
#include "ui/ViewParts.h"

namespace {

BuildOperationBuildSeatUnlockHandler& SeatHandler() { return Systems().BuildOperation()->SeatUnlockHandler; }

class BuildSeatUnlockConditionItem : public UIItem {
public:
    // A row can be bound again, so each mark is set for both outcomes instead of only being
    // switched on.
    void Binding(const BuildSeatUnlockConditionItemData& data) {
        // Kept for the button, whose handler is set once in OnBind and reads the type at the tap.
        mType = data.Type;
        mStripe->SetActive(data.IsActiveBg);
        mPicture->SetHotImageId(data.ResIconRes);
        mValue->SetText(std::to_string(data.ResNum));
        mValue->SetColorOverride(WarnIf(!data.IsEnough));
        mMetMark->SetActive(data.IsEnough);
        mLackMark->SetActive(!data.IsEnough);
        mGetMoreButton->SetActive(!data.IsEnough);
    }

private:
    void OnBind(Binder& node) override {
        node("m_bg", mStripe);
        node("m_picNode", mPicture);
        node("m_value", mValue);
        node("m_yesSprite", mMetMark);
        node("m_noSprite", mLackMark);
        node("m_btn", mGetMoreButton,
             [this] { Systems().Item()->ShowUseResToolView(BagItemMgr::GetEnumResItemTypeByWorldResource(mType)); });
    }

    Ref<Node> mStripe, mMetMark, mLackMark, mGetMoreButton;
    Ref<UIHotImage> mPicture;
    Ref<StyledText> mValue;
    EnumWorldResourceType mType{};
};

}  // namespace

// ---- for wood and food ----

void BuildSeatUnlockView::OnBind(Binder& node) {
    BuildFocusView::OnBind(node);
    node("Sheet/m_infoList", mConditions);
    node("Sheet/m_btnNode/btn_middle", &BuildSeatUnlockView::OnUnlockForResources);
}

void BuildSeatUnlockView::ShowSeatUnlock(Ptr<BuildingLogic> seat) {
    // Has to be set before the subscriptions, whose callback looks the conditions up by it.
    // Nothing here calls ShowConditions directly, so the first rows also have to come through
    // Subscribe.
    mSeatItemId = seat->PModel->ItemId;
    for (EnumWorldResourceType type : {EnumWorldResourceType::Wood, EnumWorldResourceType::Food})
        Resources()
            .GetResPropertyByType(type)
            .Subscribe({this, &BuildSeatUnlockView::ShowConditions})
            .AddTo(Disposables());
    FocusOn(seat);
}

void BuildSeatUnlockView::ShowConditions() {
    ShowRows<BuildSeatUnlockConditionItem>(mConditions, SeatHandler().GetSeatUnlockConditionList(mSeatItemId));
}

void BuildSeatUnlockView::OnUnlockForResources() {
    // TryUnlock takes the id of the config row, not the position's item id that the view keeps.
    // Without a row the tap does nothing.
    if (auto row = Position_UnlockConfig::GetDataByPositionItemId(mSeatItemId))
        Systems().Building()->BuildController().TryUnlock(row->Id);
}

// ---- for the item ----

void BuildSeatUnlockDlg::OnBind(Binder& node) {
    node("m_Lbl_Info", mQuestion);
    node("item_content/m_Spr_icon", mIcon);
    node("item_content/m_lblNum", mOwnedCount);
    node("btn_group/m_btnCallback", &BuildSeatUnlockDlg::OnBuy);
    node("btn_group/m_btnUnLock", mUnlockButton, &BuildSeatUnlockDlg::OnUnlock);
}

void BuildSeatUnlockDlg::ShowUnlockSeatDlg(int32_t seatId, int32_t heldItems, int32_t neededItems) {
    mSeatId = seatId;
    // Holding 2 of 3 shows a 2 in the warning colour and hides the unlock button; holding 3 of 3
    // shows the button.
    const bool isEnough = heldItems >= neededItems;
    mOwnedCount->SetText(std::to_string(heldItems));
    mOwnedCount->SetColorOverride(WarnIf(!isEnough));
    mUnlockButton->SetActive(isEnough);
    const Ptr<ItemInfo> item = Bag().EnsureGetItemById(BuildController::SeatItemId);
    // Without item data the question gets an empty name and the icon stays as it was.
    mQuestion->SetText(Lang::GetString("unlock_tiles_tips", neededItems, item ? item->Name() : ""));
    if (item) mIcon->SetHotImageId(item->Icon());
}

void BuildSeatUnlockDlg::OnUnlock() {
    SeatHandler().ProcessUnlockSeatWithItem(mSeatId);
    CloseAlert();
}

void BuildSeatUnlockDlg::OnBuy() {
    CloseAlert();
    SeatHandler().ShowPackageListView();
}
