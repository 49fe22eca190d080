/*
 * Lets the player pay to reveal a piece's hidden effects, with one button that either identifies
 * or resets. UpdateUI picks the mode and stores it with its price in mMustReset, mCostItemId and
 * mCostCount; the click handler and OfferMore only read these, so it has to run before a click. A
 * successful identification leads to a short roll that ends by closing the alert, while the reply
 * to a reset just runs UpdateUI again.
 */
#include "airforce/equipviews/popups/AfEquipIdentifyView.h"

#include "airforce/equipviews/EquipViewParts.h"
#include "engine/time/Timer.h"
#include "player/power/PowerModel.h"
#include "progression/purchases/PackOffers.h"
#include "ui/style/Amounts.h"

void AfEquipIdentifyView::Open(const Ref<AirplaneEquipInfo>& piece) {
    const auto body = OpenAlert<AfEquipIdentifyView>();
    // The piece has to be set first, because UpdateUI dereferences it.
    body->mPiece = piece;
    body->UpdateUI();
}

void AfEquipIdentifyView::OnBind(Binder& node) {
    node("Title/txt_Title", mTitle);
    node("Top/mNodeEquip", mCard)("Top/mLblWeaponDesc", mDescription);
    node("Pool/Attributes", mAttributes)("Pool/Roll", mRollPart)("Pool/Roll/Rows", mRollRows);
    node("mLblLeftCount", mTriesLeft);
    node("mBtnConfirm", mConfirmButton, &AfEquipIdentifyView::OnClickedBtnConfirm);
}

AttrDataList AfEquipIdentifyView::GetPoolDataList() const {
    return EquipAttributes::GetIdentifyPoolAttrDataList(*mPiece->Config, mPiece->IdentificationPool.Value(),
                                                        mPiece->GetMaxStrengthenLevel());
}

void AfEquipIdentifyView::UpdateUI() {
    const AirplaneEquipInfo& piece = *mPiece;
    mTitle->SetText(piece.Name());
    mCard->ShowPiece(piece);
    // "Identifying reveals {0} of these effects. Their values are those..."
    mDescription->SetText(Lang::GetString(161823, piece.Config->Identify_Num));
    ShowRows(mAttributes, RowsOfAttributes(GetPoolDataList()));

    // With 5 tries at most and 3 used, 2 are left and the button identifies; with 5 used, 0 are
    // left and it resets, at the piece's own reset price.
    const int32_t left = piece.IdentificationMaxTimes.Value() - piece.IdentificationTimes.Value();
    mMustReset = left < 1;
    mCostItemId = mMustReset ? piece.ResetIdentificationNeedItemId.Value() : ITEM_AIRFORCE_EQUIP_IDENTIFY_ITEM;
    mCostCount = (mMustReset ? piece.ResetIdentificationNeedItemCount : piece.IdentificationNeedItemCount).Value();
    mTriesLeft->SetText(Lang::GetString(161820, left));                    // "Identifications left: {0}"
    const bool isKnown = Bag().EnsureGetItemById(mCostItemId) != nullptr;  // the server's id may be unknown
    mConfirmButton->SetActive(isKnown);
    // For an unknown item the button stays hidden, so neither its label nor its price is looked
    // up.
    if (!isKnown) return;
    const int32_t owned = Bag().GetItemCount(mCostItemId);
    mConfirmButton->SetButtonLabelString(Lang::GetString(mMustReset ? 163579 : 161801));  // "Reset", "Identify"
    // The price comes before the stock here: needing 2 and owning 1 reads "2/1".
    EquipViews::ShowCost(*mConfirmButton, mCostItemId, owned >= mCostCount,
                         Format("{0}/{1}", mCostCount, RedUnless(owned >= mCostCount, std::to_string(owned))));
}

void AfEquipIdentifyView::OnClickedBtnConfirm() {
    AirforceCommandControl& commands = EquipViews::Air().CommandControl;
    // Counts the bag again, since the stock may have changed after UpdateUI drew the price.
    if (!Bag().IsEnoughItemCount(mCostItemId, mCostCount)) return OfferMore();
    if (mMustReset)
        return commands.SendAirplaneEquipResetIdentifyCommand(mPiece->Uuid, {this, &AfEquipIdentifyView::UpdateUI});
    // Disabled before sending, so that a second click can't pay twice while the reply is on its
    // way.
    mConfirmButton->SetInteractable(false);
    // After a refusal the button works again; during the roll it doesn't.
    commands.SendAirplaneEquipIdentifyCommand(
        mPiece->Uuid, {this, &AfEquipIdentifyView::PlayIdentifyAnimation},
        {this, [this] { mConfirmButton->SetInteractable(!mRollPart->IsActive()); }});
}

void AfEquipIdentifyView::OfferMore() const {
    const PackOffers::ShowPacks packs =
        mMustReset ? EquipViews::PacksOf(mCostItemId) : PackOffers::Those(EnumIAPResType::AirforceEquipIdentifyItem);
    const auto goThere = [packs](IAPSystem& shop) {
        UIManager::BackToUIMain();
        packs(shop);
    };
    PackOffers::Ask(EquipViews::Item(mCostItemId).Name(), goThere, Lang::GetString(Lang::GoThere));
}

// The roll steps once at once and then every 0.12 seconds, about 25 times in 3 seconds. Both
// timers belong to the alert's Disposables.
void AfEquipIdentifyView::PlayIdentifyAnimation(int64_t powerChange) {
    constexpr double secondsPerStep = 0.12, rollSeconds = 3;
    const auto finish = [=, this] {
        UIManager::CreateCommonIconToast(Lang::GetString(161826));  // "The piece has been identified."
        PowerModel::ShowEquipPowerToast(powerChange);
        CloseAlert();
    };
    mConfirmButton->SetInteractable(false);
    mAttributes->SetActive(false);
    // The last callback of the identify command reads this state, so an active roll keeps the
    // button disabled whichever reply callback runs first.
    mRollPart->SetActive(true);
    Roll();
    Timer::Every(secondsPerStep, {this, &AfEquipIdentifyView::Roll}).AddTo(Disposables());
    Timer::After(rollSeconds, {this, finish}).AddTo(Disposables());
}

// Shows the next effects of the pool.
void AfEquipIdentifyView::Roll() {
    constexpr size_t shownEffects = 4;
    const AttrDataList pool = GetPoolDataList();
    RefList<NormalEffectAttrData> rows;
    // The window wraps around the pool: with 6 effects, step 4 shows 4, 5, 0 and 1. A pool of 2
    // repeats its effects to fill four rows, and an empty one gives no rows, which also avoids a
    // modulo by zero.
    for (size_t i = 0; i < shownEffects && !pool.empty(); ++i)
        rows.push_back(Cast<NormalEffectAttrData>(pool[(mRollStep + i) % pool.size()]));
    ShowItems<CommonNormalEffectCell>(mRollRows, rows);
    ++mRollStep;
}
