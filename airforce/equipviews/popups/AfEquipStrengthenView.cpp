/*
 * Shows what the next level of a piece brings and costs, and sends the command that raises or
 * refines it. SetData subscribes to the piece and to the stock of steel, and these subscriptions
 * drive the drawing: Refresh redraws everything through UpdateUI, while a new stock redraws only
 * the costs. UpdateUI ends in ShowRefining, which swaps the strengthen buttons for the refine ones
 * when a refine is due. The click handlers work out prices anew instead of using what was drawn.
 */
#include "airforce/equipviews/popups/AfEquipStrengthenView.h"

#include "airforce/equipviews/EquipViewParts.h"
#include "app/specs/RewardSpec.h"
#include "config/general/GoodsTables.h"
#include "effects/BuffComputationSystem.h"
#include "engine/text/Parse.h"
#include "progression/purchases/PackOffers.h"
#include "ui/style/Amounts.h"

namespace {

const auto& RefineSwitches() { return Tuning().Switch.ClientSwitches; }

}  // namespace

void AfEquipStrengthenView::Open(const Ref<AirplaneEquipInfo>& piece) {
    OpenAlert<AfEquipStrengthenView>()->SetData(piece);
}

void AfEquipStrengthenView::OnBind(Binder& node) {
    node("Top/mNodeEquip", mCard);
    node("Top/mNodeRefine", mRefinedPart)("Top/mNodeRefine/Card", mRefinedCard);
    node("mLblWeaponName", mName);
    node("Level/mLblStrengthenLevel", mLevel)("Level/mLblAddLevel", mLevelGain);
    node("mRefineLevelNode", mMaxLevelPart);
    node("mRefineLevelNode/mLblRefineLevel", mMaxLevelTitle);
    node("mRefineLevelNode/mLblRefineAddLevel", mMaxLevelGain);
    // "A piece that has reached its cap must be refined before it can be..."
    node("mRefineLevelNode/mBtnTip", [] { UIManager::ShowNoticeAlert(Lang::GetString("airplane_equip_refine4")); });
    node("Attributes", mAttributes);
    node("Bottom/mBtnConfirm", mStrengthenButton, [this] { Strengthen(/*isBatch=*/false); });
    node("Bottom/mBtnConfirmTen", mStrengthenManyButton, [this] { Strengthen(/*isBatch=*/true); });
    node("Bottom/mBtnNewTool", mNewToolButton, &AfEquipStrengthenView::OnBtnNewToolClick);
    node("Bottom/mBtnRefine", mRefineButton,
         [this] { EquipViews::Air().UIController.OpenAfEquipRefineView(mPiece, {this, [this] { CloseAlert(); }}); });
}

void AfEquipStrengthenView::SetData(const Ref<AirplaneEquipInfo>& piece) {
    mPiece = piece;
    mName->SetText(piece->Name());
    for (const auto& card : {mCard, mRefinedCard}) card->SetScaleByValue(128);
    // SetData doesn't call UpdateUI itself; the drawing comes through this subscription.
    piece->Refresh.Subscribe({this, [this] { UpdateUI(); }}).AddTo(Disposables());
    const auto onRise = [this] {
        // The flag waits for the next UpdateUI, which Refresh triggers. If Refresh came before the
        // level change, the rows would show the rise one redraw late.
        mHasJustRisen = true;
        mCard->PlayStrengthLvAni(Level());
    };
    piece->StrengthenLevel.ObserveChange().Subscribe({this, onRise}).AddTo(Disposables());
    EquipViews::Item(ITEM_AIRFORCE_EQUIP_STRENGTHEN_ITEM)
        .Count.Subscribe({this, [this] { ShowCosts(); }})
        .AddTo(Disposables());
}

void AfEquipStrengthenView::UpdateUI() {
    const bool isCapped = RefineSwitches().EquipRefineSwitch && mPiece->GetCurRefineStrengthenMaxLevel() == Level();
    // At level 20 with a cap of 20 both levels are 20, so the rows show no gain and "+1" is left
    // out; below the cap the rows compare 20 with 21. A piece at its highest level is treated like
    // a capped one.
    const int32_t nextLevel = isCapped || BatchLevels() <= 0 ? Level() : Level() + 1;
    mCard->ShowPiece(*mPiece);
    mLevel->SetText(Lang::GetString(161822) + std::to_string(Level()));  // "Lv."
    mLevelGain->SetText(nextLevel > Level() ? "+1" : "");
    AttrDataList rows;
    for (const auto section : {EnumAfEquipTitleAttrType::Base, EnumAfEquipTitleAttrType::Identify})
        EquipViews::Append(rows, EquipAttributes::GetAttrDatalistByType(section, *mPiece, Level(), nextLevel));
    // The exchange clears the flag while reading it, so that a later redraw for another reason
    // doesn't mark the rows again. Rows of other types fail the cast and are skipped.
    if (std::exchange(mHasJustRisen, false))
        for (const Ref<ICommonAttrData>& row : rows)
            if (const auto attribute = Cast<AfEquipBaseAttrData>(row)) attribute->HasJustRisen = true;
    ShowRows(mAttributes, RowsOfAttributes(rows));
    ShowCosts();
    ShowRefining();
}

// ---- strengthening ----

int32_t AfEquipStrengthenView::SteelFor(int32_t levels) const {
    int32_t steel = 0;
    // The cost filed under a level is that of leaving it: 3 levels from level 7 add up the costs
    // of 7, 8 and 9. The effects are then applied once, to the sum, and not to each level.
    for (int32_t level = Level(); level < Level() + levels; ++level)
        steel += AirforceSpec::GetStrengthenCost(*mPiece->Config, level);
    // Only live servers have effects that lower it.
    return Systems().BuffComputation()->GetAttributeValue(AttributeType::METAL_IMPROVE, steel);
}

void AfEquipStrengthenView::ShowCosts() {
    ShowCost(*mStrengthenButton, /*levels=*/1);
    ShowCost(*mStrengthenManyButton, BatchLevels());
}

void AfEquipStrengthenView::ShowCost(IconNumberButton& button, int32_t levels) const {
    // Tests the levels that are left and not the parameter, so both buttons change to "MAX"
    // together.
    if (BatchLevels() <= 0) {
        button.SetIconSprite(nullptr);
        button.SetNumberText("MAX");
        return;
    }
    const int64_t owned = EquipViews::Item(ITEM_AIRFORCE_EQUIP_STRENGTHEN_ITEM).Count.Value();
    const int32_t cost = SteelFor(levels);
    // Here the stock comes first and the price may turn red: owning 50 with a cost of 80 reads
    // "50/80".
    EquipViews::ShowCost(button, ITEM_AIRFORCE_EQUIP_STRENGTHEN_ITEM, owned >= cost,
                         Format("{0}/{1}", owned, RedUnless(owned >= cost, std::to_string(cost))));
}

// The order of the checks decides which message he sees: highest level, then no cost, then too
// little steel. A cost of 0 stops at the second check and never reaches the bag or the server.
void AfEquipStrengthenView::Strengthen(bool isBatch) const {
    if (BatchLevels() <= 0)  // "This piece has reached its highest level."
        return UIManager::CreateCommonIconToast(Lang::GetString(161833));
    if (SteelFor(1) < 1)  // the table of costs lacks this level: "This piece can't be strengthened further."
        return UIManager::CreateCommonIconToast(Lang::GetString(161834));
    // A batch needs the steel for all of its levels, and no smaller batch is tried instead. At
    // level 95 of 100 it covers 5 levels, not 10.
    if (!Bag().IsEnoughItemCount(ITEM_AIRFORCE_EQUIP_STRENGTHEN_ITEM, SteelFor(isBatch ? BatchLevels() : 1)))
        return PackOffers::Ask(EquipViews::Item(ITEM_AIRFORCE_EQUIP_STRENGTHEN_ITEM).Name(),
                               PackOffers::Those(EnumIAPResType::AirforceEquipStrengthenItem),
                               Lang::GetString(Lang::GoThere));
    EquipViews::Air().CommandControl.SendApEquipStrengthenCommand(
        mPiece->Uuid, Bag().GetItemUUID(ITEM_AIRFORCE_EQUIP_STRENGTHEN_ITEM),
        isBatch ? BatchLevels() : 0);  // 0: one level
}

// ---- refining ----

void AfEquipStrengthenView::ShowRefining() {
    const auto refine = mPiece->GetRefineConfigLine();
    // The refine line can be null, so it is tested before its level is read. The later calls rely
    // on this: isDue implies a line that can be dereferenced.
    const bool isDue = RefineSwitches().EquipRefineSwitch && refine && refine->Level == Level();
    // The button for the tools needs three things: a refine that is due, its own switch, and a
    // price that can be read.
    const std::optional<ToolPrice> toolPrice =
        isDue && RefineSwitches().AlloyLinkagePaidSwitch ? CommonRefineTools() : std::nullopt;
    for (const auto& button : {mStrengthenButton, mStrengthenManyButton}) button->SetActive(!isDue);
    for (const Ref<Node>& part : {mRefinedPart, mMaxLevelPart}) part->SetActive(isDue);
    mRefineButton->SetActive(isDue);
    mNewToolButton->SetActive(toolPrice.has_value());
    if (isDue) ShowRefinedPiece(*refine);
    if (toolPrice) ShowToolPrice(*toolPrice);
}

void AfEquipStrengthenView::ShowRefinedPiece(const Air_Force_Equip_Strengthen_BreakthroughConfigLine& refine) {
    mMaxLevelTitle->SetText(Lang::GetString("heroLevel_name_max") + "：");
    // A line with level 20 and a new maximum of 30 shows "+10".
    mMaxLevelGain->SetText(Format("+{0}", refine.Max_Level - refine.Level));
    // Refining uses up spare copies of the piece.
    mRefineButton->SetSpriteName(AirforceSpec::GetIcon(*mPiece->Config));
    mRefineButton->SetNumberText(std::to_string(refine.Neednum));
    // Both cards show the same piece; what sets this one apart is the background of the refine
    // line.
    mRefinedCard->ShowPiece(*mPiece);
    mRefinedCard->SetRefineBg(refine.Id);
}

// Follows the number that he has, as the button also leads to packs.
void AfEquipStrengthenView::ShowToolPrice(ToolPrice price) {
    const auto showOwned = [this, needed = price.Count](int64_t owned) {
        mNewToolButton->SetNumberText(Format("{0}/{1}", owned, needed));
        mNewToolButton->SetNumberTextColorOverride(WarnIf(owned < needed));
    };
    mNewToolButton->SetIconItemId(price.ItemId);
    // Each full redraw subscribes again. Assigning to the serial disposable ends the previous
    // subscription, so an outdated price can't overwrite the text.
    mToolCountSubscription = EquipViews::Item(price.ItemId).Count.Subscribe({this, showOwned});
}

std::optional<AfEquipStrengthenView::ToolPrice> AfEquipStrengthenView::CommonRefineTools() const {
    constexpr int32_t usualTool = 214015;  // "Refining Kit": in place of an item that our table lacks
    // Prices are filed under the refine level to be reached, hence the + 1.
    const std::string price = EquipViews::Air().EquipCtr.CommonToolRefineDic.Get(mPiece->RefineLevel.Value() + 1);
    const auto parts = Split(price, ';');
    // The text must be an id and a count. With a coefficient of 2, "214015;3" asks for 6 of item
    // 214015; a text without the second part, or with a count that isn't a number, gives no price
    // and so no button.
    const auto count = parts.size() == 2 ? ParseNumber<int32_t>(parts[1]) : std::nullopt;
    if (!count) return {};
    const int32_t id = NumberOrZero(parts[0]);
    return ToolPrice{GoodsConfig::GetDataById(id) ? id : usualTool, *count * mPiece->Config->Cost_Item_Coefficient};
}

void AfEquipStrengthenView::OnBtnNewToolClick() {
    // Worked out again at the click, because the price depends on the refine level, which may have
    // changed since the button was drawn.
    const std::optional<ToolPrice> price = CommonRefineTools();
    if (!price) return;
    if (!Bag().IsEnoughItemCount(price->ItemId, price->Count))
        return PackOffers::AskToGet(EquipViews::Item(price->ItemId).Name(), EquipViews::PacksOf(price->ItemId));
    const std::string tools = RewardSpec::WithCount(EquipViews::Item(price->ItemId).Name(), price->Count);
    // Runs after he confirms, and closes the alert without waiting for the reply.
    const auto refine = [this] {
        EquipViews::Air().CommandControl.SendAirplaneEquipNewToolRefineCommand(mPiece->Uuid);
        CloseAlert();
    };
    // "Use {0} to refine this piece?"
    UIManager::CreateConfirmAlert(Lang::GetString("omnipotent_5", tools), {this, refine});
}
