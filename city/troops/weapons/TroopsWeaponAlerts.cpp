/*
 * Runs the alerts in which he changes, inspects or recycles a troop weapon, or reads the
 * alliance's effects. In each, a static Open creates the alert and fills it. Changes go out as
 * commands of the TroopsWeapons() provider, which all of them share; its Refresh also carries a
 * choice back to whoever asked for one. Recycling takes two steps: the info alert first requests
 * the count for the weapon, then closes and leaves the question to AskToRecycleWeapons.
 */
#include "city/troops/weapons/TroopsWeaponAlerts.h"

#include "city/items/views/ItemPriceButton.h"
#include "city/operations/PanelSources.h"
#include "city/rewards/RewardItemFactory.h"
#include "city/troops/weapons/TroopsWeaponView.h"
#include "effects/GameEffectSpec.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"

namespace {

class TroopsWeaponCandidateTableView : public UIItem {
public:
    Ref<TableView> Table;

private:
    void OnBind(Binder& node) override { node("", Table); }
};

// If several of its effects are alike, the last one counts.
float ValueIn(const Ref<TroopsWeaponModel>& weapon, GameEffect effect, float otherwise) {
    float value = otherwise;
    // Without a weapon, or without a matching effect, the caller's `otherwise` comes back, so the
    // caller decides how a gap compares.
    if (weapon)
        for (const auto& [id, rolled] : weapon->RandomEffect)
            if (rolled.EffectId == effect) value = static_cast<float>(rolled.EffectValue);
    return value;
}

CommonChangeEffectInfoModel RowOf(GameEffect effect, float equipped, float chosen) {
    using Row = CommonChangeEffectInfoModel;
    const auto id = static_cast<int32_t>(effect);
    return {.EffectId = id,
            .NameStr = GameEffectSpec::EffectName(effect),
            .Value1 = Row::GetEffectValueStr(id, equipped),
            .Value2 = Row::GetEffectValueStr(id, chosen),
            .CompareResult = Row::GetEffectValueCompareResult(equipped, chosen)};
}

}  // namespace

void AskToRecycleWeapons(const std::string& question, const std::vector<std::string>& uuids,
                         const OrderedMap<int32_t, int64_t>& returned) {
    ItemPresenterInfoList rewards;
    // An item that the factory can't create is left out of the list; the question is still asked.
    for (const auto& [itemId, count] : returned)
        if (auto item = RewardItemFactory::CreateRewardItem(EnumRewardType::R_GOODS, count, std::to_string(itemId)))
            rewards.push_back(item);
    // The uuids are captured by value, because he confirms long after the caller's vector may be
    // gone.
    UIManager::CreateRewardShowAlert(question, Lang::GetString("btn_text_breakdown"), rewards,
                                     [uuids] { TroopsWeapons().SendRecycleCmd(uuids); });
}

// ---- changing ----

void TroopsWeaponChangeView::Open(EnumTroopsWeaponType type, int32_t part, bool needEquip) {
    const auto view = OpenAlert<TroopsWeaponChangeView>();
    // Must be set before InitView, which ends in OnCellClick, where the flag decides about the
    // bottom button.
    view->mNeedsEquipping = needEquip;
    view->InitView(type, part);
}

void TroopsWeaponChangeView::InitView(EnumTroopsWeaponType type, int32_t part) {
    // The slot is stored first, because UpdateTargetViewByContext needs it to draw a side that has
    // no weapon.
    mType = type;
    mPart = part;
    SetLeftContext(Ref(TroopsWeapons().GetEquipedWeaponModelByTypeAndPart(type, part)));
    const auto spares = TroopsWeapons().GetUnEquipedWeaponModelListByTypeAndPart(type, part);
    ActiveCandidateNoneLabel(spares.empty(), Lang::GetString(165167));  // "You have no weapon for this slot."
    // The table has to exist before the OnCellClick below, which refreshes it.
    mSpares = AddSubitemToNode<TroopsWeaponCandidateTableView>(mCandidatesPlace)->Table;
    ShowRows<TroopsWeaponCell>(mSpares, spares, [this](TroopsWeaponCell& cell, const Ref<TroopsWeaponModel>& weapon) {
        cell.SetData(weapon);
        cell.SetState(TroopsWeaponCell::State::Normal);
        // The mark is derived from the right side whenever a row is filled, so the refresh in
        // OnCellClick is enough to move it.
        cell.SetSelect(weapon == mRightSlotContext);
        cell.ClickCallback = {this, &TroopsWeaponChangeView::OnCellClick};
    });
    OnCellClick(nullptr);  // nothing is selected yet
}

// A second tap deselects it.
void TroopsWeaponChangeView::OnCellClick(Ref<TroopsWeaponModel> weapon) {
    SetRightContext(weapon == mRightSlotContext ? nullptr : weapon);
    if (!mNeedsEquipping) {
        UpdateBottomBtnConfirm(/*isChoiceNewSlot=*/true);
        EnableBottomBtn(/*isEnabled=*/true);  // without a choice, it only closes the dialog
    }
    mSpares->RefreshDisplay();
}

void TroopsWeaponChangeView::UpdateTargetViewByContext(TroopsWeaponCell& cell, const Ref<TroopsWeaponModel>& weapon) {
    if (weapon)
        cell.SetData(weapon);
    else
        cell.SetDataByTypeAndPart(mType, mPart);
    // The state follows the data because SetDataByTypeAndPart sets a state of its own, Normal or
    // Add. Touch is switched off last, since SetState switches it on.
    cell.SetState(weapon ? TroopsWeaponCell::State::Normal : TroopsWeaponCell::State::Empty);
    cell.SetTouchEnabled(false);
}

std::vector<CommonChangeEffectInfoModel> TroopsWeaponChangeView::GetPropertyList() {
    using Row = CommonChangeEffectInfoModel;
    const float missing = IsChoiceNewSlot() ? 0 : -1;  // -1: nothing is selected to compare it with
    // The left weapon goes first, so an effect on both sides gives one row with both values, and
    // the right one adds only what the left lacks. If the left has an effect at 3 and the right
    // has it at 5, the row compares 3 with 5; an effect of 4 on the right alone compares 0 with 4.
    std::map<GameEffect, Row> sorted;                  // the first row of an effect stays
    if (mLeftSlotContext)
        for (const auto& [id, rolled] : mLeftSlotContext->RandomEffect)
            sorted.try_emplace(rolled.EffectId, RowOf(rolled.EffectId, static_cast<float>(rolled.EffectValue),
                                                      ValueIn(mRightSlotContext, rolled.EffectId, missing)));
    if (mRightSlotContext)
        for (const auto& [id, rolled] : mRightSlotContext->RandomEffect)
            sorted.try_emplace(rolled.EffectId, RowOf(rolled.EffectId, 0, static_cast<float>(rolled.EffectValue)));

    std::vector<Row> rows;
    for (const auto& [effect, row] : sorted) rows.push_back(row);
    return rows;
}

void TroopsWeaponChangeView::OnConfirmClicked() {
    const std::string equipped = mLeftSlotContext ? mLeftSlotContext->Uuid : "";
    const std::string chosen = mRightSlotContext ? mRightSlotContext->Uuid : "";
    // Here nothing is put on: the choice is only announced. The forced notification reaches the
    // listeners even if the value is the same as before.
    if (!mNeedsEquipping)
        TroopsWeapons().Refresh.SetValueAndForceNotify(chosen);
    else if (!equipped.empty() || !chosen.empty())
        TroopsWeapons().SendReplaceCmd(equipped, chosen);
    CloseAlert();
}

// ---- the alliance's effects ----

void TroopsWeaponAllianceAttributeView::Open() {
    const auto view = OpenAlert<TroopsWeaponAllianceAttributeView>();
    view->SetTitle(Lang::GetString(163934));  // "Alliance effects"
    // Subscribed before the command is sent, so that UpdateUI is already listening when the reply
    // comes.
    TroopsWeapons().Refresh.Subscribe({view, &TroopsWeaponAllianceAttributeView::UpdateUI}).AddTo(view->Disposables());
    TroopsWeapons().SendGetConfigCmd();  // only this reply has the alliance's sums, which each change of a weapon moves
}

void TroopsWeaponAllianceAttributeView::UpdateUI() {
    AttrDataList rows;
    auto addSection = [&](int32_t title, bool* isOpen, const AttrDataList& effects) {
        // `isOpen` points to a member of this view, so the flag outlasts the rows, which are built
        // anew with each fold.
        auto fold = [this, isOpen] {
            *isOpen = !*isOpen;
            UpdateUI();
        };
        // The title is added even for a closed section, or he couldn't open it again.
        rows.push_back(Make<TpAllianceAttrTitleData>(Lang::GetString(title), Callback<>(this, fold), *isOpen));
        if (*isOpen) rows.insert(rows.end(), effects.begin(), effects.end());
    };
    addSection(164006, &mShowsOwnEffects, TroopsWeapons().AllianceEffectHandler.SelfEffectDatas);  // "From you"
    // "The alliance"
    addSection(164007, &mShowsAllianceEffects, TroopsWeapons().AllianceEffectHandler.AllianceEffectDatas);
    UpdateTableView(rows);
}

// ---- about one ----

void TroopsWeaponInfoView::Open(Ref<TroopsWeaponModel> weapon) {
    // Checked before the other alerts are closed: a weapon without a config line leaves the screen
    // as it is.
    if (!weapon->ConfigLine) return;
    // The layer is cleared before the new alert is created, so that the new one is not among those
    // closed.
    UIManager::CloseViewInLayers({ViewLayer::Popup});
    OpenAlert<TroopsWeaponInfoView>()->InitView(weapon);
}

void TroopsWeaponInfoView::OnBind(Binder& node) {
    node("Frame/Head/mNodeEquip", mCard)("Frame/Head/mLblEquipName", mName);
    node("Frame/Effects/Viewport/Content", mEffects)("Frame/Bottom", mButtons);
    node("Frame/Bottom/mBtnBreakdown",
         [this] { TroopsWeapons().SendRecycleInfoCmd(mWeapon->Uuid, {this, &TroopsWeaponInfoView::ShowRecycleView}); });
    node("Frame/Bottom/mBtnPutonOrTakeoff", [this] {
        // The type is read before closing, because mWeapon belongs to the alert that goes away.
        const EnumTroopsWeaponType type = mWeapon->Type();
        CloseAlert();
        TroopsWeaponView::Open(type);
    });
}

void TroopsWeaponInfoView::InitView(const Ref<TroopsWeaponModel>& weapon) {
    mWeapon = weapon;
    mCard->SetData(weapon);
    mCard->SetState(TroopsWeaponCell::State::Normal);
    mName->SetText(weapon->Name());
    TroopsWeaponEffectList list(*this, mEffects);
    list.AddWeapon(*weapon, /*withNextLevel=*/false);
    list.AddTitle(161554);  // "Series effects"
    list.AddSuits(weapon->Type(), /*appendVisible=*/false);
    // A weapon without a uuid is not one that he owns, so there is nothing to recycle or put on.
    mButtons->SetActive(!weapon->Uuid.empty());
}

void TroopsWeaponInfoView::ShowRecycleView(int32_t count) {
    // The count arrives some time after the tap, so the weapon is looked up again by its uuid: it
    // may be gone or put on by then. This local reference also keeps it usable after CloseAlert.
    const Ref<TroopsWeaponModel> weapon(TroopsWeapons().GetOwnWeaponModelByUuid(mWeapon->Uuid));
    if (!weapon) return;
    if (weapon->Equip) return ToastOf("breakdown_tips");
    OrderedMap<int32_t, int64_t> returned;
    // If nothing is returned for this count, the map stays empty and the question is asked without
    // items.
    if (const auto goods = weapon->RecycleReturn(count)) returned.Set(goods->ItemId, goods->Count);
    CloseAlert();
    // "Recycle {0}? You get:"
    AskToRecycleWeapons(Lang::GetString(165143, weapon->Name()), {weapon->Uuid}, returned);
}

// ---- inheriting ----
