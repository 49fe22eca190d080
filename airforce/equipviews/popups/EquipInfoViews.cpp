#include "airforce/equipviews/popups/EquipInfoViews.h"

#include "airforce/equipviews/EquipViewParts.h"
#include "engine/anim/Tween.h"

using EquipSection = EnumAfEquipTitleAttrType;

void AirforceEquipInfoView::OnBind(Binder& node) {
    node("Top/NodeEquip", mEquipCell);
    node("Top/Texts/mLblEquipName", mLblEquipName)("Top/Texts/LBEquipmentNote", mLblNote);
    node("Top/Texts/NodeMax", mNodeMax);
    node("Attributes", mAttributes);
    node("Actions", mActions);
    node("Actions/mBtnMaxStrength", mBtnMaxStrength, [this] {
        mShowMaxStrength = !mShowMaxStrength;
        UpdateUI();
    });
}

void AirforceEquipInfoView::ShowLevels(const Air_Force_Equip_2ConfigLine& config, int32_t strengthLv,
                                       int32_t refineLv) {
    mConfig = &config;
    mCurStrengthLv = strengthLv;
    mCurRefineLv = refineLv;
    mLblEquipName->SetText(Lang::GetString(config.Name));
    mEquipCell->SetScaleByValue(128);
    mEquipCell->SetConfigCell(mConfig);
    UpdateUI();
}

void AirforceEquipInfoView::UpdateUI() {
    const int32_t level = mShowMaxStrength ? mConfig->GetMaxStrengthenLevel() : mCurStrengthLv;
    mEquipCell->SetStrengthLv(level);
    mEquipCell->SetRefineBg(mShowMaxStrength ? AirplaneEquipControl::GetRefineMaxLevel() : mCurRefineLv);
    mBtnMaxStrength->SetButtonText(
        Lang::GetString(mShowMaxStrength ? "hero_original_effect" : "hero_transition_effect"));
    mNodeMax->SetActive(mShowMaxStrength);
    ShowRows(mAttributes, RowsOfAttributes(GetAttrDataList(level)));
}

// ---- a kind ----

void AfEquipConfigView::Open(const Air_Force_Equip_2ConfigLine& row, int32_t strengthenLv, int32_t refineLv) {
    OpenAlert<AfEquipConfigView>()->ShowLevels(row, strengthenLv, refineLv);
}

AttrDataList AfEquipConfigView::GetAttrDataList(int32_t strengthLv) const {
    AttrDataList rows;
    for (EquipSection section : {EquipSection::Base, EquipSection::Serie, EquipSection::IdentifyPool})
        EquipViews::Append(rows, EquipAttributes::GetAttrDatalistByType(section, *mConfig, strengthLv));
    return rows;
}

// ---- another player's ----

void AfEquipOtherView::Open(const Ref<AirplaneEquipInfo>& piece, int32_t serieCount) {
    const auto body = OpenAlert<AfEquipOtherView>();
    body->mEquipInfo = piece;
    body->mCurSerieCount = serieCount;
    body->mActions->SetActive(false);
    body->ShowLevels(*piece->Config, piece->StrengthenLevel.Value(), piece->RefineLevel.Value());
}

AttrDataList AfEquipOtherView::GetAttrDataList(int32_t strengthLv) const {
    AttrDataList rows;
    const auto add = [&](EquipSection section, const AttrDataList& own) {
        rows.push_back(Make<AfEquipTitleAttrData>(AirforceSpec::GetEquipAttrTypeName(section)));
        EquipViews::Append(rows, own);
    };
    add(EquipSection::Base, EquipAttributes::GetBaseAttrDataList(*mConfig, strengthLv));
    add(EquipSection::Serie, EquipAttributes::GetSerieAttrDataList(*mEquipInfo, mCurSerieCount));
    add(EquipSection::Identify, EquipAttributes::GetIdentifyAttrDataList(*mEquipInfo, strengthLv));
    return rows;
}

// ---- his own ----

void AfEquipSyncInfoView::OnBind(Binder& node) {
    AirforceEquipInfoView::OnBind(node);
    node("Actions/mBtnFunc", mBtnFunc, &AfEquipSyncInfoView::OnClickBtnFunc)("Actions/mBtnFunc/Point", mFuncPoint);
    node("Bottom", mBottom)("Bottom/mBtnLeft/Point", mLeftPoint)("Bottom/mBtnRight/Point", mRightPoint);
    node("Bottom/mBtnLeft", &AfEquipSyncInfoView::OnClickBtnLeft);
    node("Bottom/mBtnRight", [this] { EquipViews::Air().UIController.OpenApEquipStrengthenView(mEquipInfo); });
    node("Top/NodeEquip/IdentifyEndEffect", mIdentifyEffect);
}

void AfEquipSyncInfoView::SetData(const Ref<AirplaneEquipInfo>& piece, int32_t serieCount) {
    mEquipInfo = piece;
    mCurSerieCount = serieCount;
    mBottom->SetActive(true);
    mBtnFunc->SetActive(true);
    piece->Refresh.Subscribe({this, [this] { Refresh(); }}).AddTo(Disposables());
    piece->VecIdentificationInfos.ObserveChange()
        .Subscribe({this, [this] { mNeedPlayIdentifyAni = true; }})
        .AddTo(Disposables());
    EquipViews::Air().AfNewMapMgr.RemoveFromNewPool(*piece);
}

void AfEquipSyncInfoView::Refresh() {
    ShowLevels(*mEquipInfo->Config, mEquipInfo->StrengthenLevel.Value(), mEquipInfo->RefineLevel.Value());
    mLeftPoint->SetHasDigital(AirplaneEquipControl::IsAirforceEquipCanIdentify(mEquipInfo));
    mRightPoint->SetHasDigital(AirplaneEquipControl::IsAirforceEquipCanStrength(mEquipInfo));
}

AttrDataList AfEquipSyncInfoView::GetAttrDataList(int32_t strengthLv) const {
    using EquipAttributes::GetAttrDatalistByType;
    AttrDataList rows = GetAttrDatalistByType(EquipSection::Base, *mEquipInfo, strengthLv);
    if (mEquipInfo->IdentificationMaxTimes.Value() > 0 && mEquipInfo->IdentificationPool.Value() > 0)
        EquipViews::Append(rows, GetAttrDatalistByType(EquipSection::Identify, *mEquipInfo, strengthLv));
    EquipViews::Append(rows, GetAttrDatalistByType(EquipSection::Serie, *mEquipInfo, mCurSerieCount));
    return rows;
}

void AfEquipSyncInfoView::OnReset() {
    if (!std::exchange(mNeedPlayIdentifyAni, false)) return;
    mIdentifyEffect->SetActive(true);
    mIdentifyEffect->SetLocalScale(Vector3::One);
    Tween::Scale(mIdentifyEffect, {3, 3, 1}, 0.4)
        ->SetLoops(2, /*yoyo=*/true)
        ->OnComplete({this, [this] { mIdentifyEffect->SetActive(false); }});
}

void AfEquipSyncInfoView::OnClickBtnLeft() {
    if (mEquipInfo->IdentificationMaxTimes.Value() == 0)
        UIManager::CreateConfirmAlert(Lang::GetString(161819));  // "This piece can't be identified."
    else if (mEquipInfo->IdentificationPool.Value() <= 0)
        UIManager::CreateConfirmAlert(Lang::GetString(161824));  // "This piece has no hidden effects."
    else
        EquipViews::Air().UIController.OpenAirforceEquipAttributeIdentificationView(mEquipInfo);
}

// ---- in the bag ----

void AfEquipInfoViewByBag::Open(const Ref<AirplaneEquipInfo>& piece, int32_t serieCount) {
    const auto body = OpenAlert<AfEquipInfoViewByBag>();
    body->SetData(piece, serieCount);
    piece->PlaneId.Subscribe({body, &AfEquipInfoViewByBag::OnUpdatePlane}).AddTo(body->Disposables());
}

void AfEquipInfoViewByBag::OnBind(Binder& node) {
    AfEquipSyncInfoView::OnBind(node);
    node("Actions/mBtnBreakdown", mBtnBreakdown, [this] { SendCommand(/*preview=*/true); });
}

void AfEquipInfoViewByBag::OnUpdatePlane(int32_t planeId) {
    const bool isWorn = planeId != -1;
    mBtnBreakdown->SetActive(!isWorn);
    mBtnFunc->SetStyle(isWorn ? ButtonStyleEnum::LargeButtonNormalRed : ButtonStyleEnum::LargeButtonNormalBlue);
    mBtnFunc->SetButtonText(Lang::GetString(isWorn ? "confirm_unselect" : "btn_text_puton"));
    // "wears this piece"
    mLblNote->SetText(isWorn ? AirforceSpec::GetAirplaneNameByID(planeId) + "\n" + Lang::GetString(164330) : "");
}

void AfEquipInfoViewByBag::OnClickBtnFunc() {
    const Ref<AirplaneEquipInfo> piece = mEquipInfo;
    CloseAlert();
    if (piece->PlaneId.Value() == -1) return EquipViews::Air().UIController.OpenAirplaneShowView();
    EquipViews::Air().CommandControl.SendAirplaneChangeEquip(piece->Uuid, /*pos=*/0, /*planeId=*/-1);
}

void AfEquipInfoViewByBag::SendCommand(bool preview) {
    const auto onAnswer = [this](bool isRecycled, const ItemPresenterInfoList& yield) {
        isRecycled ? CloseAlert() : EquipViews::AskToRecycle(yield, {this, [this] { SendCommand(/*preview=*/false); }});
    };
    EquipViews::Air().CommandControl.SendResolveAirForceEquipBatchCommand({mEquipInfo->Uuid}, preview,
                                                                          {this, onAnswer});
}

// ---- on a plane ----

void AfEquipInfoViewByPlane::Open(const Ref<AirplaneEquipInfo>& piece, int32_t serieCount) {
    const auto body = OpenAlert<AfEquipInfoViewByPlane>();
    body->SetData(piece, serieCount);
    body->mFuncPoint->SetHasDigital(EquipViews::Air().EquipCtr.IsAirforceEquipCanChange(piece));
}

void AfEquipInfoViewByPlane::OnClickBtnFunc() {
    EquipViews::Air().UIController.ShowAirforceEquipChangeView(mEquipInfo->Config->Pos, mEquipInfo->PlaneId.Value(),
                                                               mEquipInfo);
}
