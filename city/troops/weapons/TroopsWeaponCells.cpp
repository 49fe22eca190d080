/*
 * Draws a troop weapon as a card and lists weapon effects as rows. A card gets its data, either a
 * weapon or just a slot's type and part, and its state: the data decides what is drawn, the state
 * what a tap does. While it holds a weapon, the card redraws itself whenever that model's Refresh
 * fires. TroopsWeaponEffectList empties its column when it is constructed, and its other methods
 * then append rows in the order in which they are called.
 */
#include "city/troops/weapons/TroopsWeaponCells.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "city/operations/PanelSources.h"
#include "city/resources/ResourceModel.h"
#include "city/troops/weapons/TroopsWeaponAlerts.h"
#include "effects/GameEffectSpec.h"
#include "player/PlayerSystem.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/PackOffers.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/cells/InfoDetailCell.h"
#include "ui/core/UIButton.h"
#include "ui/effects/AdvancedImage.h"

namespace {

constexpr const char* weaponColors[] = {"58D35E", "5BB0FF", "F15DE5", "F6D51F"};  // from green on

const char* HexOf(EnumTroopsWeaponColor color) {
    // Green is 1 and gets index 0. For a colour of 0 the subtraction wraps round to the largest
    // size_t, so the single comparison below turns away both "no colour" and numbers above 4.
    const size_t index = static_cast<size_t>(color) - 1;
    return index < std::size(weaponColors) ? weaponColors[index] : nullptr;
}

std::string InWeaponColor(EnumTroopsWeaponColor color, const std::string& text) {
    // A colour without an entry leaves the text without a tag, in the label's own colour.
    return HexOf(color) ? Format("<color=#{0}>{1}</color>", HexOf(color), text) : text;
}

// Exactly 0 becomes a dash; 12.5 becomes "+12.50%".
std::string WeaponGain(double value) { return value == 0 ? "-" : Format("+{0:F2}%", value); }

// A complete suit shows its bonus, an incomplete one the bonus for each colour.
std::string SuitText(int32_t pieces, const TroopsWeaponSuitEffect& suit, EnumTroopsWeaponColor reached) {
    using enum EnumTroopsWeaponColor;
    std::string text = Format("{0} {1} ", Lang::GetString(161555, pieces),  // "{0} {0:piece|pieces}:"
                              GameEffectSpec::EffectName(suit.ConfigLine.Group_Effect));
    // The name and the value share one colour here, that of the level which the suit has reached.
    if (reached != None) return InWeaponColor(reached, Format("{0}{1}%", text, suit.ValueOf(reached)));
    // The four values are separated by slashes, each in its own colour; Green comes first and so
    // gets no slash.
    for (EnumTroopsWeaponColor color : {Green, Blue, Purple, Orange})
        text += (color == Green ? "" : "/") + InWeaponColor(color, Format("{0}%", suit.ValueOf(color)));
    // This colour is for the name and the slashes. The values keep theirs, because their tags are
    // nested inside.
    return "<color=#dfffbfff>" + text + "</color>";
}

// A heading, or the text for "no effects".
class TroopsWeaponEffectCell : public UIItem {
public:
    void SetTitle(const std::string& title, bool withGround) {
        mTitle->SetText(title);
        mTitleBackground->SetActive(withGround);
    }

private:
    void OnBind(Binder& node) override { node("mLayerTitleBg", mTitleBackground)("mLblTitle", mTitle); }

    Ref<Node> mTitleBackground;
    Ref<StyledText> mTitle;
};

// InfoDetailCell shows its tick or cross only in rows that append an item, so this row appends an invisible one.
class TroopsWeaponCommonEffectCell : public InfoDetailCell, public IDetailsAppendItem {
    struct Blank : UIItem {
        Blank() { SetAsset("troopsweapon/prefab/troopsweaponblank.assetbundle"); }
    };
    std::vector<Ref<UIItem>> GetAppendItemList(Ptr<Node> parent) override { return {AddSubitemToNode<Blank>(parent)}; }
};

// A weapon's current state, and its state with the next colour.
class TroopsWeaponBreakNode : public UIItem {
public:
    void InitView(const Ref<TroopsWeaponModel>& weapon) {
        // The pairs hold copies of the two sides, but the copied Refs still lead to the bound
        // cells and labels. The first pair is spelled out so that the type of the list can be
        // deduced.
        for (const auto& [side, color] : {std::pair(mLeft, weapon->WeaponColor), {mRight, weapon->NextColor()}}) {
            side.cell->SetData(weapon);
            side.cell->SetState(TroopsWeaponCell::State::Normal);
            // Has to come after SetData, which paints the weapon's current colour; otherwise the
            // right card would not show the next one.
            side.cell->UpdateColor(color);
            side.name->SetText(weapon->Name());
            PaintInWeaponColor(side.name, color);
        }
    }

private:
    void OnBind(Binder& node) override {
        node("Left/mNodeLeftCell", mLeft.cell)("Left/mLblLeftCell", mLeft.name);
        node("Right/mNodeRightCell", mRight.cell)("Right/mLblRightCell", mRight.name);
    }

    struct Side {
        Ref<TroopsWeaponCell> cell;
        Ref<StyledText> name;
    } mLeft, mRight;
};

}  // namespace

TroopsWeaponDataProvider& TroopsWeapons() { return Systems().Player()->TroopsWeaponDataProvider; }

void PaintInWeaponColor(Ptr<Graphic> label, EnumTroopsWeaponColor color) {
    // The shift makes room for the alpha byte: 58D35E becomes 58D35EFF, fully opaque. A colour
    // without an entry leaves the label as it was.
    if (const char* hex = HexOf(color)) label->SetColor(Color::FromHex(std::stoul(hex, nullptr, 16) << 8 | 0xff));
}

// ---- the card ----

void TroopsWeaponCell::OnBind(Binder& node) {
    node("mSprBgPos", mEmptyPartMark)("mNodeDrawing", mWeaponPart);
    node("mNodeDrawing/mSprColorBg", mColorBackground)("mNodeDrawing/mSprDrawing", mPicture);
    node("mNodeDrawing/mSprPos", mPartMark);
    node("mNodeDrawing/mNodeLv", mLevelPart)("mNodeDrawing/mNodeLv/mLabelLv", mLevel);
    node("mSprSelect", mSelectedMark)("mSprRed", mRedDot)("mSprEquip", mEquippedMark);
    node("mBtn", mButton, &TroopsWeaponCell::OnTap);
}

void TroopsWeaponCell::SetData(Ptr<TroopsWeaponModel> model) {
    // Null changes nothing, so the card goes on showing what it had.
    if (!model) return;
    Model = model;
    mType = model->Type();
    mPart = model->Part();
    // Storing the subscription puts it in the place of the former one, so the card follows only
    // the weapon it shows. The direct call below does the first drawing.
    mWatching = model->Refresh.Subscribe({this, &TroopsWeaponCell::ShowWeapon});
    ShowWeapon();
}

void TroopsWeaponCell::SetDataByTypeAndPart(EnumTroopsWeaponType type, int32_t part) {
    // If the slot is filled, the card shows the weapon in it and the rest is skipped.
    if (Ptr<TroopsWeaponModel> equipped = TroopsWeapons().GetEquipedWeaponModelByTypeAndPart(type, part)) {
        SetState(State::Normal);
        return SetData(equipped);
    }
    // The former weapon has to be dropped together with its subscription: a later Refresh would
    // run ShowWeapon, which reads Model without a check.
    Model = nullptr;
    mWatching.Dispose();
    mType = type;
    mPart = part;
    SetState(State::Add);
    // The dot says that a spare weapon is waiting for this slot. It is set after SetState, which
    // hides it.
    mRedDot->SetActive(!TroopsWeapons().GetUnEquipedWeaponModelListByTypeAndPart(type, part).empty());
    ShowPart();
}

void TroopsWeaponCell::SetContext(const Ref<ItemPresenterInfo>& ctx) {
    const Ptr<TroopsWeaponModel> weapon = Cast<TroopsWeaponModel>(ctx);
    // A weapon with a uuid is his own, and a tap opens its details. Anything else is drawn from
    // its spec id, and a tap only selects it.
    const bool isOwned = weapon && !weapon->Uuid.empty();
    if (isOwned)
        SetData(weapon);
    else
        SetDataBySpecId(ctx->Id);
    SetState(isOwned ? State::Info : State::Normal);
}

// Resets more than the state: touch is enabled again and all three marks are hidden. Callers
// therefore set a mark, or disable touch, after this call and not before it.
void TroopsWeaponCell::SetState(State state) {
    mState = state;
    SetTouchEnabled(true);
    // Empty and Add hide the drawing of the weapon, so only the mark of the part remains.
    mWeaponPart->SetActive(state != State::Empty && state != State::Add);
    for (const Ref<Node>& mark : {mEquippedMark, mSelectedMark, mRedDot}) mark->SetActive(false);
}

void TroopsWeaponCell::SetTouchEnabled(bool enabled) { mButton->SetEnabled(enabled); }

void TroopsWeaponCell::ShowWeapon() {
    // Without a config line the card keeps its former picture.
    if (!Model->ConfigLine) return;
    mPicture->SetSprite(SpriteCollectionManager::GetSprite(Model->Icon()));
    UpdateColor(Model->WeaponColor);
    ShowPart();
    // Level 0 shows no level at all.
    mLevelPart->SetActive(Model->Lv > 0);
    mLevel->SetText(std::to_string(Model->Lv));
}

void TroopsWeaponCell::UpdateColor(EnumTroopsWeaponColor color) {
    // "tool_1" is the ground of things without a colour.
    mColorBackground->SetSprite(
        SpriteCollectionManager::GetSprite(Format("tool_{0}", static_cast<int32_t>(color) + 1)));
}

void TroopsWeaponCell::ShowPart() {
    // Parts count from 1: part 1 gives "A" and part 3 gives "C". For type 2 the small mark of part
    // 3 is then the sprite "2C".
    const std::string letter(1, static_cast<char>('A' + mPart - 1));
    mEmptyPartMark->SetSprite(SpriteCollectionManager::GetSprite(letter));
    mPartMark->SetSprite(SpriteCollectionManager::GetSprite(Format("{0}{1}", static_cast<int32_t>(mType), letter)));
}

void TroopsWeaponCell::OnTap() {
    switch (mState) {
        case State::None: return;
        // The choice is only reported through the provider's Refresh, not put on.
        case State::Empty: return TroopsWeaponChangeView::Open(mType, mPart, /*needEquip=*/false);
        case State::Info:
            if (Model) TroopsWeaponInfoView::Open(Model);
            return;
        case State::Normal:
            OnSelect();
            // The callback gets the weapon itself; a card without one is selected but reports
            // nothing.
            if (Model) ClickCallback(Model);
            return;
        case State::Add:
            // This asks for all his weapons for the slot. If he has none, the dialog for changing
            // would be empty, so he is offered packs instead; otherwise Add goes on like Change.
            if (TroopsWeapons().GetWeaponModelListByTypeAndPart(mType, mPart).empty()) return OfferWeaponPacks();
            [[fallthrough]];
        case State::Change:
        case State::ChangeWithoutEquip:
            // Add and Change put the chosen weapon on; only ChangeWithoutEquip leaves it at the
            // report.
            TroopsWeaponChangeView::Open(mType, mPart, mState != State::ChangeWithoutEquip);
            return OnSelect();
    }
}

void TroopsWeaponCell::OfferWeaponPacks() {
    // While no packs are offered he gets a toast, since the shop would have nothing to show him.
    if (!PackOffers::AreOffered()) return ToastOf("iap_limit_03");  // "Weapons aren't on sale at..."
    auto goToPacks = [] { Systems().IAP()->ShowIAPShopViewOfGroup(EnumIapGroup::WeaponDesign); };
    UIManager::CreateConfirmAlert(Lang::GetString("aieplane_no_equip"), goToPacks, Lang::GetString(Lang::GoThere));
}

// ---- effects ----

class TroopsWeaponCommonEffectModel : public InfoDetailsInfo,
                                      public IDetailsDefaultTextureBG,
                                      public IDetailsActionIcon,
                                      public IDetailsTwoValue,
                                      public IDetailsAppendSprType,
                                      public IDetailsAutoSize {
public:
    TroopsWeaponCommonEffectModel(std::string name, std::string first = "", std::string second = "")
        : Name(std::move(name)), FirstValue(std::move(first)), SecondValue(std::move(second)) {}

    std::string GetDetailsStr() const override { return Name; }
    std::string GetIconStr() const override { return Icon; }
    Callback<> GetIconAction() const override { return Action; }
    std::string GetFirValue() const override { return FirstValue; }
    std::string GetSecValue() const override { return SecondValue; }
    EnumDetailsAppendSprType GetAppendSprType() const override { return AppendSprType; }

    // These stay open to change so that the list can add an icon, an action or a tick after the
    // row is made. That has to happen before Add, which hands the row to its cell.
    std::string Name, FirstValue, SecondValue, Icon;
    Callback<> Action;
    EnumDetailsAppendSprType AppendSprType = EnumDetailsAppendSprType::None;
};

// A second list on the same column removes the rows of the first. The owner is kept by reference,
// so the list must not outlive it.
TroopsWeaponEffectList::TroopsWeaponEffectList(UIContainer& owner, Ptr<Node> column) : mOwner(owner), mColumn(column) {
    owner.RemoveSubitemsFromNode(column);
}

void TroopsWeaponEffectList::Add(const Ref<TroopsWeaponCommonEffectModel>& row) {
    mOwner.AddSubitemToNode<TroopsWeaponCommonEffectCell>(mColumn)->ResetCell(row, mIndex);
    // Only effect rows are counted; headings and the text for "no effects" don't move the index.
    ++mIndex;
}

void TroopsWeaponEffectList::AddTitle(int32_t key) {
    mOwner.AddSubitemToNode<TroopsWeaponEffectCell>(mColumn)->SetTitle(Lang::GetString(key), /*withGround=*/true);
}

void TroopsWeaponEffectList::AddNone() {
    mOwner.AddSubitemToNode<TroopsWeaponEffectCell>(mColumn)->SetTitle(Lang::GetString(Lang::NoneThere),
                                                                       /*withGround=*/false);
}

void TroopsWeaponEffectList::AddEffect(GameEffect effect, double value, double upgradeValue, bool withQuestion) {
    // An upgrade value of 0 leaves the second column blank instead of showing a dash.
    const auto row = Make<TroopsWeaponCommonEffectModel>(GameEffectSpec::EffectName(effect), WeaponGain(value),
                                                         upgradeValue > 0 ? WeaponGain(upgradeValue) : "");
    if (withQuestion) {
        row->Icon = "question_mark_circle";
        row->Action = &TroopsWeaponAllianceAttributeView::Open;
    }
    Add(row);
}

void TroopsWeaponEffectList::AddNumbers(int32_t key, int32_t value, int32_t upgradeValue) {
    // Only the current value turns into a dash at 0; the upgraded one is written as a number in
    // any case.
    Add(Make<TroopsWeaponCommonEffectModel>(Lang::GetString(key), value == 0 ? "-" : std::to_string(value),
                                            std::to_string(upgradeValue)));
}

void TroopsWeaponEffectList::AddWeapon(const TroopsWeaponModel& weapon, bool withNextLevel) {
    AddTitle(161567);  // "Basic effects"
    // The config line is read without a check, so the caller must have made sure that the weapon
    // has one, as TroopsWeaponInfoView::Open does. Without the next level, 0 is passed and the
    // second column stays blank.
    AddEffect(weapon.ConfigLine->Base_Effect, weapon.ConstEffectValue, withNextLevel ? weapon.NextConstEffectValue : 0);
    AddTitle(111655);  // "Random effects"
    for (const auto& [id, rolled] : weapon.RandomEffect)
        Add(Make<TroopsWeaponCommonEffectModel>(
            InWeaponColor(rolled.Color, GameEffectSpec::EffectName(rolled.EffectId)), WeaponGain(rolled.EffectValue)));
    if (weapon.RandomEffect.IsEmpty()) AddNone();
}

void TroopsWeaponEffectList::AddSuits(EnumTroopsWeaponType type, bool withTicks) {
    for (const auto& [pieces, suit] : TroopsWeapons().GetSuitEffectDictionary(type)) {
        // None means that the suit is not complete in any colour. That one result decides both the
        // wording of the row and whether it gets a tick or a cross.
        const EnumTroopsWeaponColor reached = TroopsWeapons().GetSuitColor(*suit);
        const auto row = Make<TroopsWeaponCommonEffectModel>(SuitText(pieces, *suit, reached));
        const bool isComplete = reached != EnumTroopsWeaponColor::None;
        if (withTicks) row->AppendSprType = isComplete ? EnumDetailsAppendSprType::Yes : EnumDetailsAppendSprType::No;
        Add(row);
    }
}

void TroopsWeaponEffectList::AddBreak(const Ref<TroopsWeaponModel>& weapon) {
    // The two cards come first and the rows of numbers below them. For a weapon whose colour is 2
    // and next colour 3, the row of slots reads 2 and 3.
    mOwner.AddSubitemToNode<TroopsWeaponBreakNode>(mColumn)->InitView(weapon);
    // A colour's number is also that of its slots.
    // "Effect slots"
    AddNumbers(165274, static_cast<int32_t>(weapon->WeaponColor), static_cast<int32_t>(weapon->NextColor()));
    AddNumbers(165275, weapon->MaxLv, TroopsWeaponModel::GetMaxLvByColor(weapon->NextColor()));  // "Highest level"
}
