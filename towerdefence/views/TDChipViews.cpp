/*
 * Draws chips as cards, compares two of them, and shows a single chip in an alert. ChooseTDChip
 * gathers the chips usable for a slot and opens the comparison, with a callback that sends the
 * exchange through TDChips(). The two alerts share a base that remembers a chip's uid and looks
 * its model up again when ReplaceChipSubject fires, then redraws from that. In the strengthening
 * alert the picked uids are the shared state: the list marks them, the preview sums their
 * experience, and confirming sends them.
 */
#include "towerdefence/views/TDChipViews.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "effects/GameEffectSpec.h"
#include "towerdefence/TDSystem.h"
#include "towerdefence/system/TDChipCtrl.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"
#include "ui/items/DoubleLineItemPresenterTableView.h"

namespace {

using ChipEffects = OrderedMap<GameEffect, float>;

// A null card, as for an empty slot, gives an empty map, from which GetPropertyList makes a column
// of "-".
ChipEffects EffectsOfChip(const Ref<ItemPresenterInfo>& card) {
    ChipEffects effects;
    if (Ptr<TDChipModel> chip = Cast<TDChipModel>(card))
        for (const auto* effect : {&chip->MainEffect, &chip->SubEffect})
            effects[effect->Id] = chip->GetEffectValue(*effect);
    return effects;
}

}  // namespace

TDChipCtrl& TDChips() { return *Systems().TDSys()->TDChipCtrl; }
std::string TDEffectName(GameEffect effect) { return Lang::Find(GameEffectSpec::GetNameLangKeyByEffect(effect)); }

void TDProgressBar::OnBind(Binder& node) { node("", mBar)("Text", mText); }

void TDProgressBar::SetProgress(int32_t have, int32_t need) {
    // The cast keeps the fraction: 3 of 5 fills 0.6 of the bar. With 7 of 5 the bar stops at 1
    // while the text still says 7/5. A need of 0 counts as full and avoids dividing by zero.
    mBar->SetValue(need > 0 ? std::min(static_cast<double>(have) / need, 1.0) : 1);
    mText->SetText(Format("{0}/{1}", have, need));
}

void TDProgressBar::SetFull(const std::string& text) {
    mBar->SetValue(1);
    mText->SetText(text);
}

// ---- the card ----

void TDChipCell::OnBind(Binder& node) {
    node("NodeTrans/mBG", mBorder)("NodeTrans/mItemQualityBg", mQualityBackground);
    node("NodeTrans/mSprIcon", mIcon)("NodeTrans/mLblLv", mLevel);
}

void TDChipCell::SetContext(const Ref<ItemPresenterInfo>& ctx) {
    // The old chip is dropped even when the new context is null, so a later click can't report it.
    // The widgets are then left as they were.
    mContext = Cast<TDChipModel>(ctx);
    if (!mContext) return;
    mIcon->SetHotImageId(mContext->Icon());
    mLevel->SetText(Format("Lv:{0}", mContext->Lv));
    mQualityBackground->SetSprite(SpriteCollectionManager::GetSprite(Format("tool_{0}", mContext->Quality)));
}

void TDChipCell::SetCardStyle(EnumTDChipStyle style) {
    // Depends on the order of the enum: 0 and 1 show the border, 2 hides it. A style added after
    // LockStyle would have no effect here.
    if (style < EnumTDChipStyle::LockStyle) mBorder->SetActive(style != EnumTDChipStyle::NoBorderIconOnlyStyle);
}
void TDChipCell::OnDefaultClickedHandler() { ClickCallback(mContext); }
void TDChipCell::SetGray(bool gray) { ImageExtension::SetGrayForChildren(Root(), gray); }

// ---- the choice ----

void ChooseTDChip(EnumBuildingType type, const std::string& buildingUid, int32_t pos, Ptr<TDChipModel> current) {
    const RefList<TDChipModel> candidates = TDChips().GetUsableChips(type);
    // "You have no free chip for this base. The..."
    if (candidates.empty()) return void(UIManager::CreateConfirmAlert(Lang::GetString("td_1800060")));
    // Captures copies, as it runs only after the player has decided. One callback serves both
    // confirming and demounting, because taking a chip off is a replacement whose new uid is
    // empty. In the same way oldUid is empty when the slot held nothing.
    const Callback<std::string> replace = [=, oldUid = current ? current->Uid : ""](const std::string& newUid) {
        TDChips().ReplaceChip(type, buildingUid, pos, oldUid, newUid);
    };
    TDChips().ShowChangeChipView({candidates.begin(), candidates.end()}, Ref<TDChipModel>(current), replace, replace);
}

void TDChipChangeView::SetData(const Ref<ItemPresenterInfo>& target, const ItemPresenterInfoList& usableChips) {
    const auto table = AddSubitemToNode<DoubleLineItemPresenterTableView>(mCandidatesPlace);
    table->SetOperationMode(DoubleLineItemPresenterTableView::OperationMode::IrreversibleSelect);
    // A click changes only the right side of the comparison. Nothing is sent until the player
    // confirms.
    table->onItemClicked = {this, [this](Ref<ItemPresenterInfo> chip) { SetRightContext(chip); }};
    table->SetDatalist(usableChips);
    SetLeftContext(target);
    SetRightContext(nullptr);
}

void TDChipChangeView::OnConfirmClicked() {
    OnConfirm(Cast<TDChipModel>(mRightSlotContext)->Uid);
    CloseAlert();
}

void TDChipChangeView::OnDemountClicked() {
    OnDemount("");
    CloseAlert();
}

void TDChipChangeView::UpdateTargetViewByContext(ItemPresenter& content, const Ref<ItemPresenterInfo>& context) {
    content.SetSize({124, 124});
    // Serves both sides. A null context, such as an empty slot or a candidate not yet picked, gets
    // the empty style.
    content.SetContext(context, context ? EnumPresenterStyle::NormalStyle : EnumPresenterStyle::EmptyStyle);
    content.SetClickActive(false);
}

// Makes one row for each effect that either chip has. If the current chip has A and B and the
// chosen one has B and C, there are three rows: A with "-" on the right, B with both values, and C
// with "-" on the left.
std::vector<CommonChangeEffectInfoModel> TDChipChangeView::GetPropertyList() {
    const ChipEffects current = EffectsOfChip(mLeftSlotContext), chosen = EffectsOfChip(mRightSlotContext);
    ChipEffects all = current;
    // Overwriting a value here does no harm, since only the keys of `all` are used below.
    for (const auto& [effect, value] : chosen) all[effect] = value;

    std::vector<CommonChangeEffectInfoModel> rows;
    for (const GameEffect effect : all.Keys()) {
        CommonChangeEffectInfoModel& row = rows.emplace_back();
        row.NameStr = TDEffectName(effect);
        row.Value1 = current.Has(effect) ? GameEffectSpec::EffectValueFormat(effect, current.Get(effect)) : "-";
        row.Value2 = chosen.Has(effect) ? GameEffectSpec::EffectValueFormat(effect, chosen.Get(effect)) : "-";
        row.Compare(current.Get(effect), chosen.Get(effect));
    }
    return rows;
}

// ---- a chip ----

TDChipDetailDlg::TDChipDetailDlg() { SetAsset("towerbase/prefab/tdchipdetaildlg.assetbundle"); }

void TDChipDetailDlg::OnBind(Binder& node) {
    node("Top/ChipRoot", mCard)("Top/Texts/mLblLv", mLevel)("Top/Texts/Progress", mProgress);
    node("Effects/mLblMainAttr", mMainEffect)("Effects/mLblSubAttr", mSubEffect);
}

void TDChipDetailDlg::Follow(const Ref<TDChipModel>& chip) {
    // Keeps the uid and not the model, as the entry in ModelDict may be another object by the next
    // call. mChip is set before RefreshView so that the overrides can read it.
    const Callback<> lookUp(this, [this, uid = chip->Uid] {
        const Ref<TDChipModel> now = TDChips().ModelDict.Get(uid);
        if (!now) return CloseAlert();
        mChip = now;
        RefreshView();
    });
    TDChips().ReplaceChipSubject.Subscribe(lookUp).AddTo(Disposables());
    // Draws for the first time, before Follow returns. Whatever RefreshView needs must therefore
    // be set up before Follow is called.
    lookUp();
}

// Draws only the card. The texts and the bar are left to the subclasses, since one shows present
// values and the other a preview.
void TDChipDetailDlg::RefreshView() {
    mCard->SetContext(mChip);
    mCard->SetSize({120, 120});
    mCard->SetClickActive(false);
}

void TDChipDetailDialog::OnBind(Binder& node) {
    TDChipDetailDlg::OnBind(node);
    // The handler reads mChip when pressed, so it works on the model that Follow found last.
    node("mNodeBottom/mBtnReplace", mReplaceButton,
         [this] { ChooseTDChip(mChip->Building, mBuildingUid, mChip->Pos, mChip); });
    node("mNodeBottom/mBtnStrength", [this] { OpenAlert<TDChipStrengthDialog>()->SetData(mChip); });
}

void TDChipDetailDialog::SetData(const Ref<TDChipModel>& chip, const std::string& buildingUid) {
    mBuildingUid = buildingUid;
    Follow(chip);
}

void TDChipDetailDialog::RefreshView() {
    TDChipDetailDlg::RefreshView();
    // Only a chip that sits in a slot has a position in which it can be replaced.
    mReplaceButton->SetInteractable(mChip->IsEquip());
    mMainEffect->SetText(mChip->GetEffectDesc(mChip->MainEffect));
    mSubEffect->SetText(mChip->GetEffectDesc(mChip->SubEffect));
    mLevel->SetText(Format("Lv:{0} {1}", mChip->Lv, mChip->Name()));
    mProgress->SetProgress(mChip->DisplayExp, TDChipModel::GetExpOfLv(mChip->Lv));
}

// ---- feeding it ----

void TDChipStrengthDialog::OnBind(Binder& node) {
    TDChipDetailDlg::OnBind(node);
    node("Material/ChipTab", mTypeTabs)("Material/Chips/mChipList", mChips)("Material/Chips/mLblEmpty", mEmptyHint);
    // The alert stays open after sending. The picks remain until RefreshView clears them.
    node("Material/mBottom/mBtnConfirm", mConfirmButton,
         [this] { TDChips().StrengthChip(mChip->Uid, {mSelectedChipUids.begin(), mSelectedChipUids.end()}); });
}

void TDChipStrengthDialog::SetData(const Ref<TDChipModel>& chip) {
    // Both alerts use the same asset. This one shows the material part and hides the node with the
    // other's buttons.
    Root()->Find("Material")->SetActive(true);
    Root()->Find("mNodeBottom")->SetActive(false);
    // The tab's index is compared with a chip's Type in RefreshChipList, so this order must match
    // the type numbers: 0 for all, then 1 to 3.
    mTypeTabs->InitTabs({Lang::GetString("td_chip_all"), Lang::GetString("td_chip_type_1"),       // "Attack"
                         Lang::GetString("td_chip_type_2"), Lang::GetString("td_chip_type_3")});  // "Speed", "Aim"
    mTypeTabs->onTabChanged.AddListener({this, [this](int32_t) { RefreshChipList(); }});
    // Comes last, because it calls RefreshView at once, which needs the tabs.
    Follow(chip);
}

void TDChipStrengthDialog::RefreshView() {
    TDChipDetailDlg::RefreshView();
    // Must come before the list and the preview are drawn, as both read the picks. A chip that was
    // just eaten must not stay among them.
    mSelectedChipUids.clear();
    // Without the callback, because the list is drawn on the next line anyway.
    mTypeTabs->SetSelectTab(0, /*sendCallback=*/false);
    RefreshChipList();
    RefreshPreview();
}

void TDChipStrengthDialog::RefreshChipList() {
    // It eats only what its base could carry, so nothing once it has been taken off.
    RefList<TDChipModel> chips = TDChips().GetUsableChips(mChip->Building);
    // Tab 2 leaves only chips of Type 2. Changing the tab doesn't touch the picks, so those hidden
    // by the filter still count and are still sent.
    if (const int32_t type = mTypeTabs->SelectedIndex(); type > 0)
        std::erase_if(chips, [type](const auto& chip) { return chip->Type != type; });
    mEmptyHint->SetActive(chips.empty());
    ShowRows<ItemPresenter>(mChips, chips, [this](ItemPresenter& card, const Ref<TDChipModel>& chip) {
        card.SetContext(chip);
        card.SetSelectAble(mSelectedChipUids.contains(chip->Uid));
        card.SetClickListener({this, &TDChipStrengthDialog::OnChipCellClick});
    });
}

// A picked uid that is no longer in ModelDict adds nothing.
int32_t TDChipStrengthDialog::GetSelectedExp() const {
    int32_t exp = 0;
    for (const std::string& uid : mSelectedChipUids)
        if (const Ref<TDChipModel> chip = TDChips().ModelDict.Get(uid)) exp += chip->MaterialExp;
    return exp;
}

// Levels gained, worked out from total experience. If the chip is at level 3 and its total with
// the picks is enough for level 5, the result is 2. Without picks nothing is added to the total.
int32_t TDChipStrengthDialog::GetAddLv() const {
    return TDChipModel::GetLvByExp(mChip->TotalExp + GetSelectedExp()) - mChip->Lv;
}

void TDChipStrengthDialog::RefreshPreview() {
    const TDChipModel& chip = *mChip;
    const int32_t added = GetAddLv();
    mMainEffect->SetText(chip.GetEffectDesc(chip.MainEffect, chip.Lv, chip.Lv + added));
    mSubEffect->SetText(chip.GetEffectDesc(chip.SubEffect, chip.Lv, chip.Lv + added));
    mLevel->SetText(Format("Lv:{0}<color=#33FF00FF>({1})</color> {2}", chip.Lv,
                           chip.IsMaxLv(added) ? "Max" : Format("+{0}", added), chip.Name()));
    // Below the maximum, the bar belongs to the level that would be reached: at level 3 with 2
    // added, it measures the experience left over against what level 5 needs.
    if (chip.IsMaxLv(added))
        mProgress->SetFull("Max");
    else
        mProgress->SetProgress(TDChipModel::GetDisplayExpByTotalExp(chip.TotalExp + GetSelectedExp()),
                               TDChipModel::GetExpOfLv(chip.Lv + added));
    mConfirmButton->SetInteractable(!mSelectedChipUids.empty());
}

void TDChipStrengthDialog::OnChipCellClick(Ptr<ItemPresenter> card) {
    if (mChip->IsMaxLv(GetAddLv())) return ToastOf("herolevel_max");  // also for a picked one
    const std::string& uid = Cast<TDChipModel>(card->GetContext())->Uid;
    // erase returns the number removed: 1 means the chip was picked and is now dropped, 0 means
    // that it has to be added.
    if (!mSelectedChipUids.erase(uid)) mSelectedChipUids.insert(uid);
    // Only the clicked card and the preview are updated, so the list needn't be built again.
    card->SetSelectAble(mSelectedChipUids.contains(uid));
    RefreshPreview();
}
