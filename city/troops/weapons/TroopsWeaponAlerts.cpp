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
    for (const auto& [itemId, count] : returned)
        if (auto item = RewardItemFactory::CreateRewardItem(EnumRewardType::R_GOODS, count, std::to_string(itemId)))
            rewards.push_back(item);
    UIManager::CreateRewardShowAlert(question, Lang::GetString("btn_text_breakdown"), rewards,
                                     [uuids] { TroopsWeapons().SendRecycleCmd(uuids); });
}

// ---- changing ----

void TroopsWeaponChangeView::Open(EnumTroopsWeaponType type, int32_t part, bool needEquip) {
    const auto view = OpenAlert<TroopsWeaponChangeView>();
    view->mNeedsEquipping = needEquip;
    view->InitView(type, part);
}

void TroopsWeaponChangeView::InitView(EnumTroopsWeaponType type, int32_t part) {
    mType = type;
    mPart = part;
    SetLeftContext(Ref(TroopsWeapons().GetEquipedWeaponModelByTypeAndPart(type, part)));
    const auto spares = TroopsWeapons().GetUnEquipedWeaponModelListByTypeAndPart(type, part);
    ActiveCandidateNoneLabel(spares.empty(), Lang::GetString(165167));  // "You have no weapon for this slot."
    mSpares = AddSubitemToNode<TroopsWeaponCandidateTableView>(mCandidatesPlace)->Table;
    ShowRows<TroopsWeaponCell>(mSpares, spares, [this](TroopsWeaponCell& cell, const Ref<TroopsWeaponModel>& weapon) {
        cell.SetData(weapon);
        cell.SetState(TroopsWeaponCell::State::Normal);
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
    cell.SetState(weapon ? TroopsWeaponCell::State::Normal : TroopsWeaponCell::State::Empty);
    cell.SetTouchEnabled(false);
}

std::vector<CommonChangeEffectInfoModel> TroopsWeaponChangeView::GetPropertyList() {
    using Row = CommonChangeEffectInfoModel;
    const float missing = IsChoiceNewSlot() ? 0 : -1;  // -1: nothing is selected to compare it with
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
    TroopsWeapons().Refresh.Subscribe({view, &TroopsWeaponAllianceAttributeView::UpdateUI}).AddTo(view->Disposables());
    TroopsWeapons().SendGetConfigCmd();  // only this reply has the alliance's sums, which each change of a weapon moves
}

void TroopsWeaponAllianceAttributeView::UpdateUI() {
    AttrDataList rows;
    auto addSection = [&](int32_t title, bool* isOpen, const AttrDataList& effects) {
        auto fold = [this, isOpen] {
            *isOpen = !*isOpen;
            UpdateUI();
        };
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
    if (!weapon->ConfigLine) return;
    UIManager::CloseViewInLayers({ViewLayer::Popup});
    OpenAlert<TroopsWeaponInfoView>()->InitView(weapon);
}

void TroopsWeaponInfoView::OnBind(Binder& node) {
    node("Frame/Head/mNodeEquip", mCard)("Frame/Head/mLblEquipName", mName);
    node("Frame/Effects/Viewport/Content", mEffects)("Frame/Bottom", mButtons);
    node("Frame/Bottom/mBtnBreakdown",
         [this] { TroopsWeapons().SendRecycleInfoCmd(mWeapon->Uuid, {this, &TroopsWeaponInfoView::ShowRecycleView}); });
    node("Frame/Bottom/mBtnPutonOrTakeoff", [this] {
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
    mButtons->SetActive(!weapon->Uuid.empty());
}

void TroopsWeaponInfoView::ShowRecycleView(int32_t count) {
    const Ref<TroopsWeaponModel> weapon(TroopsWeapons().GetOwnWeaponModelByUuid(mWeapon->Uuid));
    if (!weapon) return;
    if (weapon->Equip) return ToastOf("breakdown_tips");
    OrderedMap<int32_t, int64_t> returned;
    if (const auto goods = weapon->RecycleReturn(count)) returned.Set(goods->ItemId, goods->Count);
    CloseAlert();
    // "Recycle {0}? You get:"
    AskToRecycleWeapons(Lang::GetString(165143, weapon->Name()), {weapon->Uuid}, returned);
}

// ---- inheriting ----

class TroopsWeaponSuitInheritCell : public UIItem {
public:
    Callback<> OnSelect;

    void SetData(const TroopsWeaponEffect* effect) {  // null: a free slot
        const Color greyOfFreeSlot = Color::FromHex(0xa9b8c6ff);
        mEffect->SetText(effect ? GameEffectSpec::EffectName(effect->EffectId) : Lang::GetString("weapon_free_slot"));
        mValue->SetText(effect ? Format("+{0}%", effect->EffectValue) : "");
        for (const Ref<StyledText>& label : {mEffect, mValue})
            if (effect)
                PaintInWeaponColor(label, effect->Color);
            else
                label->SetColor(greyOfFreeSlot);
    }
    void SetSelect(bool selected) { mSelectedMark->SetActive(selected); }

private:
    void OnBind(Binder& node) override {
        node("mSprSelected", mSelectedMark)("mLabelEffect", mEffect)("mLabelValue", mValue);
        node("", [this] { OnSelect(); });
    }

    Ref<Node> mSelectedMark;
    Ref<StyledText> mEffect, mValue;
};

const TroopsWeaponEffect* TroopsWeaponSuitInheritView::Side::EffectAt(int32_t slot) const {
    if (!weapon || slot < 0 || slot >= std::ssize(weapon->RandomEffect.Keys())) return nullptr;
    return weapon->RandomEffect.Find(weapon->RandomEffect.Keys()[slot]);
}

int32_t TroopsWeaponSuitInheritView::Side::ChosenId() const {
    if (chosen < 0) return noSlot;
    const TroopsWeaponEffect* effect = EffectAt(chosen);
    return effect ? effect->Id : freeSlot;
}

void TroopsWeaponSuitInheritView::Open(Ref<TroopsWeaponModel> target) {
    const auto view = OpenAlert<TroopsWeaponSuitInheritView>();
    view->mLeft.weapon = target;
    view->RefreshView();
    TroopsWeapons()
        .Refresh.ObserveChange()
        .Subscribe({view, &TroopsWeaponSuitInheritView::OnSourceChosen})
        .AddTo(view->Disposables());
}

void TroopsWeaponSuitInheritView::OnBind(Binder& node) {
    node("Frame/Weapons/Left/mNodeLeftCell", mLeft.cell)("Frame/Weapons/Left/mLblLeftCell", mLeft.name);
    node("Frame/Weapons/Right/mNodeRightCell", mRight.cell)("Frame/Weapons/Right/mLblRightCell", mRight.name);
    node("Frame/Effects/mStackPanelEffectLeft", mLeft.slots)("Frame/Effects/mStackPanelEffectRight", mRight.slots);
    node("Frame/Bottom/mBtnConfirm", mConfirmButton, &TroopsWeaponSuitInheritView::OnInherit);
    node("Frame/Bottom/mBtnChoose", mChooseButton);
}

void TroopsWeaponSuitInheritView::OnSourceChosen(const std::string& uuid) {
    const Ptr<TroopsWeaponModel> source = TroopsWeapons().GetOwnWeaponModelByUuid(uuid);
    if (!source || source == mLeft.weapon) return;
    mRight.weapon = source;
    ChooseAnew();
}

void TroopsWeaponSuitInheritView::ChooseAnew() {
    mLeft.chosen = mRight.chosen = -1;
    RefreshView();
}

void TroopsWeaponSuitInheritView::RefreshView() {
    using State = TroopsWeaponCell::State;
    // A colour's number is also that of its slots. A weapon without a known colour has one slot.
    const EnumTroopsWeaponColor color = mLeft.weapon->WeaponColor;
    ShowSide(mLeft, color > EnumTroopsWeaponColor::Green && color <= EnumTroopsWeaponColor::Orange ? size_t(color) : 1);
    ShowSide(mRight, 0);
    mLeft.cell->SetState(State::Normal);
    mRight.cell->SetState(mRight.weapon ? State::ChangeWithoutEquip : State::Empty);

    const TroopsWeaponGoods cost = Cost();
    mChooseButton->SetActive(cost.ItemId < 1);
    ImageExtension::SetGrayForUI(mChooseButton, true);
    mConfirmButton->SetActive(cost.ItemId > 0);
    if (cost.ItemId > 0) mConfirmButton->SetPrice({.ItemId = cost.ItemId, .Count = cost.Count});
}

void TroopsWeaponSuitInheritView::ShowSide(Side& side, size_t leastSlots) {
    if (side.weapon)
        side.cell->SetData(side.weapon);
    else
        side.cell->SetDataByTypeAndPart(mLeft.weapon->Type(), mLeft.weapon->Part());
    side.name->SetText(side.weapon ? side.weapon->Name() : Lang::GetString(165148));  // "Choose a weapon"
    const std::vector<int> slots(std::max(side.weapon ? side.weapon->RandomEffect.Count() : 0, leastSlots));
    ShowItems<TroopsWeaponSuitInheritCell>(side.slots, slots, [&](TroopsWeaponSuitInheritCell& cell, int, int slot) {
        cell.SetData(side.EffectAt(slot));
        cell.SetSelect(slot == side.chosen);
        cell.OnSelect = {this, [this, &side, slot] {
                             side.chosen = slot;
                             RefreshView();
                         }};
    });
}

TroopsWeaponGoods TroopsWeaponSuitInheritView::Cost() const {
    const TroopsWeaponEffect* moved = mRight.EffectAt(mRight.chosen);
    // An effect that isn't in the table has no colour, and so no price.
    const bool isKnown = moved && Random_PoolConfig::GetDataById(moved->Id);
    return isKnown ? TroopsWeapons().InheritCost.Get(moved->Color) : TroopsWeaponGoods();
}

void TroopsWeaponSuitInheritView::OnInherit() {
    const TroopsWeaponEffect *moved = mRight.EffectAt(mRight.chosen), *replaced = mLeft.EffectAt(mLeft.chosen);
    if (!moved || mLeft.ChosenId() == noSlot) return ToastOf(165151);  // "Choose both effects"
    const bool isSameEffect = replaced && replaced->EffectId == moved->EffectId;
    if (isSameEffect && replaced->EffectValue >= moved->EffectValue)
        return ToastOf(165140);  // "The weapon has this effect..."
    auto isAlike = [moved](const auto& entry) { return entry.second.EffectId == moved->EffectId; };
    if (replaced && !isSameEffect && std::ranges::any_of(mLeft.weapon->RandomEffect, isAlike))
        return ToastOf(165154);  // "The weapon has this effect in another slot."
    if (mConfirmButton->CheckPrice())
        TroopsWeapons().SendInheritedCmd(mLeft.weapon->Uuid, mRight.weapon->Uuid, mLeft.ChosenId(), moved->Id,
                                         {this, &TroopsWeaponSuitInheritView::ChooseAnew});
}
