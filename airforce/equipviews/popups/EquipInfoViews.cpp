/*
 * Fills the alerts about one piece of equipment. ShowLevels keeps the config row and the two
 * levels, and UpdateUI draws the card and asks the subclass's GetAttrDataList for the rows at
 * whichever strengthening level is shown. That call comes at once, so a subclass has to store its
 * piece and series count before the first drawing. The views of a kind and of another player's
 * piece draw the levels given at opening, while those of his own piece subscribe to it and draw
 * again through Refresh.
 */
#include "airforce/equipviews/popups/EquipInfoViews.h"

#include "airforce/equipviews/EquipViewParts.h"
#include "engine/anim/Tween.h"

using EquipSection = EnumAfEquipTitleAttrType;

void AirforceEquipInfoView::OnBind(Binder& node) {
    node("Top/NodeEquip", mCard);
    node("Top/Texts/mLblEquipName", mName)("Top/Texts/LBEquipmentNote", mNote);
    node("Top/Texts/NodeMax", mMaxMark);
    node("Attributes", mAttributes);
    node("Actions", mActions);
    // The flag outlives ShowLevels: if the piece changes while the highest levels are shown, they
    // stay on show until the next click.
    node("Actions/mBtnMaxStrength", mMaxLevelButton, [this] {
        mShowsMaxLevel = !mShowsMaxLevel;
        UpdateUI();
    });
}

void AirforceEquipInfoView::ShowLevels(const Air_Force_Equip_2ConfigLine& config, int32_t strengthLv,
                                       int32_t refineLv) {
    // All three fields are read by UpdateUI, so they must be set before it is called below.
    mConfig = &config;
    mLevel = strengthLv;
    mRefineLevel = refineLv;
    mName->SetText(Lang::GetString(config.Name));
    mCard->SetScaleByValue(128);
    mCard->SetConfigCell(mConfig);
    UpdateUI();
}

void AirforceEquipInfoView::UpdateUI() {
    // The highest strengthening level depends on the config row, the highest refining level is the
    // same for all pieces. Only the strengthening level is handed to GetAttrDataList; the refining
    // level just changes the card here.
    const int32_t level = mShowsMaxLevel ? mConfig->GetMaxStrengthenLevel() : mLevel;
    mCard->SetStrengthLv(level);
    mCard->SetRefineBg(mShowsMaxLevel ? AirplaneEquipControl::GetRefineMaxLevel() : mRefineLevel);
    mMaxLevelButton->SetButtonText(Lang::GetString(mShowsMaxLevel ? "hero_original_effect" : "hero_transition_effect"));
    mMaxMark->SetActive(mShowsMaxLevel);
    ShowRows(mAttributes, RowsOfAttributes(GetAttrDataList(level)));
}

// ---- a kind ----

void AfEquipConfigView::Open(const Air_Force_Equip_2ConfigLine& row, int32_t strengthenLv, int32_t refineLv) {
    OpenAlert<AfEquipConfigView>()->ShowLevels(row, strengthenLv, refineLv);
}

// There is no piece here, only its config row, so the last section lists the pool of possible
// effects (IdentifyPool) where the views of a real piece show what it has got (Identify). The
// order of the list is the order of the rows.
AttrDataList AfEquipConfigView::GetAttrDataList(int32_t strengthLv) const {
    AttrDataList rows;
    for (EquipSection section : {EquipSection::Base, EquipSection::Serie, EquipSection::IdentifyPool})
        EquipViews::Append(rows, EquipAttributes::GetAttrDatalistByType(section, *mConfig, strengthLv));
    return rows;
}

// ---- another player's ----

void AfEquipOtherView::Open(const Ref<AirplaneEquipInfo>& piece, int32_t serieCount) {
    const auto body = OpenAlert<AfEquipOtherView>();
    body->mPiece = piece;
    body->mSeriesCount = serieCount;
    // The button for the highest levels lies under this node too, so it goes as well and the alert
    // stays at the piece's own levels.
    body->mActions->SetActive(false);
    // Last, because it leads to GetAttrDataList, which reads mPiece and mSeriesCount.
    body->ShowLevels(*piece->Config, piece->StrengthenLevel.Value(), piece->RefineLevel.Value());
}

AttrDataList AfEquipOtherView::GetAttrDataList(int32_t strengthLv) const {
    AttrDataList rows;
    // Puts a title row before the section's rows, even if the section turns out to have none.
    const auto add = [&](EquipSection section, const AttrDataList& sectionRows) {
        rows.push_back(Make<AfEquipTitleAttrData>(AirforceSpec::GetEquipAttrTypeName(section)));
        EquipViews::Append(rows, sectionRows);
    };
    add(EquipSection::Base, EquipAttributes::GetBaseAttrDataList(*mConfig, strengthLv));
    add(EquipSection::Serie, EquipAttributes::GetSerieAttrDataList(*mPiece, mSeriesCount));
    add(EquipSection::Identify, EquipAttributes::GetIdentifyAttrDataList(*mPiece, strengthLv));
    return rows;
}

// ---- his own ----

void AfEquipSyncInfoView::OnBind(Binder& node) {
    // The base binds mActions, mNote and the card first. The wear button below is bound to a pure
    // virtual method, so a click ends in the subclass's own OnClickBtnFunc.
    AirforceEquipInfoView::OnBind(node);
    node("Actions/mBtnFunc", mWearButton, &AfEquipSyncInfoView::OnClickBtnFunc)("Actions/mBtnFunc/Point", mWearBadge);
    node("Bottom", mBottom)("Bottom/mBtnLeft/Point", mIdentifyBadge)("Bottom/mBtnRight/Point", mStrengthenBadge);
    node("Bottom/mBtnLeft", &AfEquipSyncInfoView::Identify);
    node("Bottom/mBtnRight", [this] { EquipViews::Air().UIController.OpenApEquipStrengthenView(mPiece); });
    node("Top/NodeEquip/IdentifyEndEffect", mIdentifyEffect);
}

void AfEquipSyncInfoView::SetData(const Ref<AirplaneEquipInfo>& piece, int32_t serieCount) {
    mPiece = piece;
    mSeriesCount = serieCount;
    mBottom->SetActive(true);
    mWearButton->SetActive(true);
    // Nothing else calls Refresh, so the first drawing comes through this subscription too. That's
    // why the piece and the count are stored above it.
    piece->Refresh.Subscribe({this, [this] { Refresh(); }}).AddTo(Disposables());
    // Only notes that the effects have changed; OnReset plays the animation later and clears the
    // note.
    piece->VecIdentificationInfos.ObserveChange()
        .Subscribe({this, [this] { mWasIdentified = true; }})
        .AddTo(Disposables());
    // Having opened the alert, he has seen the piece, so it no longer counts as new.
    EquipViews::Air().AfNewMapMgr.RemoveFromNewPool(*piece);
}

// Reads the levels from the piece again, since the base keeps plain copies of them, and brings
// both badges up to date with the same change.
void AfEquipSyncInfoView::Refresh() {
    ShowLevels(*mPiece->Config, mPiece->StrengthenLevel.Value(), mPiece->RefineLevel.Value());
    mIdentifyBadge->SetHasDigital(AirplaneEquipControl::IsAirforceEquipCanIdentify(mPiece));
    mStrengthenBadge->SetHasDigital(AirplaneEquipControl::IsAirforceEquipCanStrength(mPiece));
}

// The third argument changes its meaning: it's the strengthening level for the base and identified
// sections, but the number of pieces of the series for the last one. A piece without identifying
// times or without a pool gets no identified section.
AttrDataList AfEquipSyncInfoView::GetAttrDataList(int32_t strengthLv) const {
    using EquipAttributes::GetAttrDatalistByType;
    AttrDataList rows = GetAttrDatalistByType(EquipSection::Base, *mPiece, strengthLv);
    if (mPiece->IdentificationMaxTimes.Value() > 0 && mPiece->IdentificationPool.Value() > 0)
        EquipViews::Append(rows, GetAttrDatalistByType(EquipSection::Identify, *mPiece, strengthLv));
    EquipViews::Append(rows, GetAttrDatalistByType(EquipSection::Serie, *mPiece, mSeriesCount));
    return rows;
}

void AfEquipSyncInfoView::OnReset() {
    // The exchange clears the flag, so one change of the effects brings at most one animation.
    if (!std::exchange(mWasIdentified, false)) return;
    mIdentifyEffect->SetActive(true);
    // Starts from normal size, whatever scale an earlier run left. The two yoyo loops then grow
    // the node from 1 to 3 and bring it back to 1 before it is hidden.
    mIdentifyEffect->SetLocalScale(Vector3::One);
    Tween::Scale(mIdentifyEffect, {3, 3, 1}, 0.4)
        ->SetLoops(2, /*yoyo=*/true)
        ->OnComplete({this, [this] { mIdentifyEffect->SetActive(false); }});
}

void AfEquipSyncInfoView::Identify() {
    // The order decides the message: a piece with neither identifying times nor a pool is reported
    // as one that can't be identified.
    if (mPiece->IdentificationMaxTimes.Value() == 0)
        UIManager::CreateConfirmAlert(Lang::GetString(161819));  // "This piece can't be identified."
    else if (mPiece->IdentificationPool.Value() <= 0)
        UIManager::CreateConfirmAlert(Lang::GetString(161824));  // "This piece has no hidden effects."
    else
        EquipViews::Air().UIController.OpenAirforceEquipAttributeIdentificationView(mPiece);
}

// ---- in the bag ----

void AfEquipInfoViewByBag::Open(const Ref<AirplaneEquipInfo>& piece, int32_t serieCount) {
    const auto body = OpenAlert<AfEquipInfoViewByBag>();
    body->SetData(piece, serieCount);
    // ShowWearer is called from nowhere else, so the buttons and the note depend on this
    // subscription, both at opening and when the piece is put on or taken off.
    piece->PlaneId.Subscribe({body, &AfEquipInfoViewByBag::ShowWearer}).AddTo(body->Disposables());
}

void AfEquipInfoViewByBag::OnBind(Binder& node) {
    AfEquipSyncInfoView::OnBind(node);
    node("Actions/mBtnBreakdown", mBreakDownButton, [this] { Recycle(/*preview=*/true); });
}

// A worn piece can't be recycled from here, as its button is hidden. With NoPlane the wear button
// is blue and offers to put the piece on, and the note is empty.
void AfEquipInfoViewByBag::ShowWearer(int32_t planeId) {
    const bool isWorn = planeId != AirforceSpec::NoPlane;
    mBreakDownButton->SetActive(!isWorn);
    mWearButton->SetStyle(isWorn ? ButtonStyleEnum::LargeButtonNormalRed : ButtonStyleEnum::LargeButtonNormalBlue);
    mWearButton->SetButtonText(Lang::GetString(isWorn ? "confirm_unselect" : "btn_text_puton"));
    // "wears this piece"
    mNote->SetText(isWorn ? AirforceSpec::GetAirplaneNameByID(planeId) + "\n" + Lang::GetString(164330) : "");
}

void AfEquipInfoViewByBag::OnClickBtnFunc() {
    // Copied before closing, because the method still needs the piece after the alert has been
    // closed.
    const Ref<AirplaneEquipInfo> piece = mPiece;
    CloseAlert();
    // A piece that nobody wears needs a plane first, so this opens the planes' window and sends
    // nothing. For a worn one, NoPlane as the target takes it off.
    if (piece->PlaneId.Value() == AirforceSpec::NoPlane) return EquipViews::Air().UIController.OpenAirplaneShowView();
    EquipViews::Air().CommandControl.SendAirplaneChangeEquip(piece->Uuid, /*pos=*/0, AirforceSpec::NoPlane);
}

// Runs twice for one recycling. The preview comes back with isRecycled false and the yield, which
// AskToRecycle shows; if he agrees, the second call recycles the piece, and its answer closes the
// alert.
void AfEquipInfoViewByBag::Recycle(bool preview) {
    const auto onAnswer = [this](bool isRecycled, const ItemPresenterInfoList& yield) {
        if (isRecycled) return CloseAlert();
        EquipViews::AskToRecycle(yield, {this, [this] { Recycle(/*preview=*/false); }});
    };
    EquipViews::Air().CommandControl.SendResolveAirForceEquipBatchCommand({mPiece->Uuid}, preview, {this, onAnswer});
}

// ---- on a plane ----

void AfEquipInfoViewByPlane::Open(const Ref<AirplaneEquipInfo>& piece, int32_t serieCount) {
    const auto body = OpenAlert<AfEquipInfoViewByPlane>();
    body->SetData(piece, serieCount);
    // Set once at opening, unlike the two badges at the bottom, which Refresh keeps up to date.
    body->mWearBadge->SetHasDigital(EquipViews::Air().EquipCtr.IsAirforceEquipCanChange(piece));
}

// Hands over the slot, the plane that wears the piece and the piece itself; the alert isn't closed
// here.
void AfEquipInfoViewByPlane::OnClickBtnFunc() {
    EquipViews::Air().UIController.ShowAirforceEquipChangeView(mPiece->Config->Pos, mPiece->PlaneId.Value(), mPiece);
}
