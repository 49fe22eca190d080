#include "airforce/equipviews/popups/AfEquipIdentifyView.h"

#include "airforce/equipviews/EquipViewParts.h"
#include "engine/time/Timer.h"
#include "player/power/PowerModel.h"
#include "progression/purchases/PackOffers.h"
#include "ui/style/Amounts.h"

void AfEquipIdentifyView::Open(const Ref<AirplaneEquipInfo>& piece) {
    const auto body = OpenAlert<AfEquipIdentifyView>();
    body->mEquipInfo = piece;
    body->UpdateUI();
}

void AfEquipIdentifyView::OnBind(Binder& node) {
    node("Title/txt_Title", mTitleText);
    node("Top/mNodeEquip", mEquipCell)("Top/mLblWeaponDesc", mLblWeaponDesc);
    node("Pool/Attributes", mAttributes)("Pool/Roll", mRollNode)("Pool/Roll/Rows", mRollRows);
    node("mLblLeftCount", mLblLeftCount);
    node("mBtnConfirm", mBtnConfirm, &AfEquipIdentifyView::OnClickedBtnConfirm);
}

AttrDataList AfEquipIdentifyView::GetPoolDataList() const {
    return EquipAttributes::GetIdentifyPoolAttrDataList(*mEquipInfo->Config, mEquipInfo->IdentificationPool.Value(),
                                                        mEquipInfo->GetMaxStrengthenLevel());
}

void AfEquipIdentifyView::UpdateUI() {
    const AirplaneEquipInfo& piece = *mEquipInfo;
    mTitleText->SetText(piece.Name());
    mEquipCell->ShowPiece(piece);
    // "Identifying reveals {0} of these effects. Their values are those..."
    mLblWeaponDesc->SetText(Lang::GetString(161823, piece.Config->Identify_Num));
    ShowRows(mAttributes, RowsOfAttributes(GetPoolDataList()));

    const int32_t left = piece.IdentificationMaxTimes.Value() - piece.IdentificationTimes.Value();
    mIsResetIdentify = left < 1;
    mNeedItemId = mIsResetIdentify ? piece.ResetIdentificationNeedItemId.Value() : ITEM_AIRFORCE_EQUIP_IDENTIFY_ITEM;
    mNeedItemCount =
        (mIsResetIdentify ? piece.ResetIdentificationNeedItemCount : piece.IdentificationNeedItemCount).Value();
    mLblLeftCount->SetText(Lang::GetString(161820, left));                 // "Identifications left: {0}"
    const bool isKnown = Bag().EnsureGetItemById(mNeedItemId) != nullptr;  // the server's id may be unknown
    mBtnConfirm->SetActive(isKnown);
    if (!isKnown) return;
    const int32_t owned = Bag().GetItemCount(mNeedItemId);
    mBtnConfirm->SetButtonLabelString(Lang::GetString(mIsResetIdentify ? 163579 : 161801));  // "Reset", "Identify"
    EquipViews::ShowCost(*mBtnConfirm, mNeedItemId, owned >= mNeedItemCount,
                         Format("{0}/{1}", mNeedItemCount, RedUnless(owned >= mNeedItemCount, std::to_string(owned))));
}

void AfEquipIdentifyView::OnClickedBtnConfirm() {
    AirforceCommandControl& commands = EquipViews::Air().CommandControl;
    if (!Bag().IsEnoughItemCount(mNeedItemId, mNeedItemCount)) return OnItemLessAction();
    if (mIsResetIdentify)
        return commands.SendAirplaneEquipResetIdentifyCommand(mEquipInfo->Uuid, {this, &AfEquipIdentifyView::UpdateUI});
    mBtnConfirm->SetInteractable(false);
    // After a refusal the button works again; during the roll it doesn't.
    commands.SendAirplaneEquipIdentifyCommand(mEquipInfo->Uuid, {this, &AfEquipIdentifyView::PlayIdentifyAnimation},
                                              {this, [this] { mBtnConfirm->SetInteractable(!mRollNode->IsActive()); }});
}

void AfEquipIdentifyView::OnItemLessAction() const {
    const PackOffers::ShowPacks packs = mIsResetIdentify ? EquipViews::PacksOf(mNeedItemId)
                                                         : PackOffers::Those(EnumIAPResType::AirforceEquipIdentifyItem);
    EquipViews::OfferMoreOf(mNeedItemId, [packs](IAPSystem& shop) {
        UIManager::BackToUIMain();
        packs(shop);
    });
}

void AfEquipIdentifyView::PlayIdentifyAnimation(int64_t powerChange) {
    mBtnConfirm->SetInteractable(false);
    mAttributes->SetActive(false);
    mRollNode->SetActive(true);
    Roll();
    Timer::Every(0.12, {this, &AfEquipIdentifyView::Roll}).AddTo(Disposables());
    Timer::After(3, {this,
                     [=, this] {
                         UIManager::CreateCommonIconToast(Lang::GetString(161826));  // "The piece has been identified."
                         PowerModel::ShowEquipPowerToast(powerChange);
                         CloseAlert();
                     }})
        .AddTo(Disposables());
}

// Shows the next four effects of the pool.
void AfEquipIdentifyView::Roll() {
    const AttrDataList pool = GetPoolDataList();
    RefList<NormalEffectAttrData> rows;
    for (size_t i = 0; i < 4 && !pool.empty(); ++i)
        rows.push_back(Cast<NormalEffectAttrData>(pool[(mRollStep + i) % pool.size()]));
    ShowItems<CommonNormalEffectCell>(mRollRows, rows);
    ++mRollStep;
}
