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
    void Binding(const BuildSeatUnlockConditionItemData& data) {
        mType = data.Type;
        mBg->SetActive(data.IsActiveBg);
        mPic->SetHotImageId(data.ResIconRes);
        mValue->SetText(std::to_string(data.ResNum));
        mValue->SetColorOverride(WarnIf(!data.IsEnough));
        mYes->SetActive(data.IsEnough);
        mNo->SetActive(!data.IsEnough);
        mBtn->SetActive(!data.IsEnough);
    }

private:
    void OnBind(Binder& node) override {
        node("m_bg", mBg);
        node("m_picNode", mPic);
        node("m_value", mValue);
        node("m_yesSprite", mYes);
        node("m_noSprite", mNo);
        node("m_btn", mBtn,
             [this] { Systems().Item()->ShowUseResToolView(BagItemMgr::GetEnumResItemTypeByWorldResource(mType)); });
    }

    Ref<Node> mBg, mYes, mNo, mBtn;
    Ref<UIHotImage> mPic;
    Ref<StyledText> mValue;
    EnumWorldResourceType mType{};
};

}  // namespace

// ---- for wood and food ----

void BuildSeatUnlockView::OnBind(Binder& node) {
    BuildFocusView::OnBind(node);
    node("Sheet/m_infoList", mInfoList);
    node("Sheet/m_btnNode/btn_middle", &BuildSeatUnlockView::OnUnlockForResources);
}

void BuildSeatUnlockView::ShowSeatUnlock(Ptr<BuildingLogic> seat) {
    mSeatId = seat->PModel->ItemId;
    for (EnumWorldResourceType type : {EnumWorldResourceType::Wood, EnumWorldResourceType::Food})
        Resources()
            .GetResPropertyByType(type)
            .Subscribe({this, &BuildSeatUnlockView::ShowCondition})
            .AddTo(Disposables());
    FocusOn(seat);
}

void BuildSeatUnlockView::ShowCondition() {
    ShowRows<BuildSeatUnlockConditionItem>(mInfoList, SeatHandler().GetSeatUnlockConditionList(mSeatId));
}

void BuildSeatUnlockView::OnUnlockForResources() {
    if (auto row = Position_UnlockConfig::GetDataByPositionItemId(mSeatId))
        Systems().Building()->BuildController().TryUnlock(row->Id);
}

// ---- for the item ----

void BuildSeatUnlockDlg::OnBind(Binder& node) {
    node("m_Lbl_Info", mLblInfo);
    node("item_content/m_Spr_icon", mIcon);
    node("item_content/m_lblNum", mLblNum);
    node("btn_group/m_btnCallback", &BuildSeatUnlockDlg::OnBuy);
    node("btn_group/m_btnUnLock", mBtnUnLock, &BuildSeatUnlockDlg::OnUnlock);
}

void BuildSeatUnlockDlg::ShowUnlockSeatDlg(int32_t pos, int32_t itemHasNum, int32_t itemNeedNum) {
    mPos = pos;
    const bool isEnough = itemHasNum >= itemNeedNum;
    mLblNum->SetText(std::to_string(itemHasNum));
    mLblNum->SetColorOverride(WarnIf(!isEnough));
    mBtnUnLock->SetActive(isEnough);
    const Ptr<ItemInfo> item = Bag().EnsureGetItemById(BuildController::SeatItemId);
    mLblInfo->SetText(Lang::GetString("unlock_tiles_tips", itemNeedNum, item ? item->Name() : ""));
    if (item) mIcon->SetHotImageId(item->Icon());
}

void BuildSeatUnlockDlg::OnUnlock() {
    SeatHandler().ProcessUnlockSeatWithItem(mPos);
    CloseAlert();
}

void BuildSeatUnlockDlg::OnBuy() {
    CloseAlert();
    SeatHandler().ShowPackageListView();
}
