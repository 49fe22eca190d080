/*
 * Lets the player start a product by dragging its material, and pay to finish the running job.
 * ShowView sets everything up: it takes the building and its production record, adds a cell for
 * each product on offer and puts ShowJob on a timer, which redraws the machine when the job has
 * changed. A drag ends in OnEndDrag, which checks the machine and the price before Produce sends
 * the command. The info panel and the dragged card share mOverlay, which is cleared as a whole.
 */
#include "city/operations/factory/FactoryBuildMaterialView.h"

#include "app/specs/ResourceSpec.h"
#include "app/specs/SmallSpecs.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/control/ConstructionProductionController.h"
#include "city/operations/PanelSources.h"
#include "city/resources/ResourceConditions.h"
#include "city/resources/ResourceSystem.h"
#include "city/rewards/RewardItemFactory.h"
#include "config/general/BuildingTables.h"
#include "engine/anim/Animator.h"
#include "engine/text/Parse.h"
#include "engine/time/Timer.h"
#include "engine/ui/Canvas.h"
#include "foundation/utils/extensions/EventTrigger.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ConfirmDialog.h"
#include "ui/alerts/GoldCheck.h"
#include "ui/alerts/ToastOf.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/items/ItemCards.h"

namespace {

using Product = Building_ProducerConfigLine;
using GameObjectExtension::AddTrigger;

// The animator gets these as numbers, 0 for None and 1 for Loop, so their order matters.
enum class FactoryBuildAnimatorState { None, Loop };

ConstructionProductionController& Production() { return Systems().Building()->ConstructionProductionController(); }
Ref<ItemPresenterInfo> GoodsOf(const Product& product) {
    return RewardItemFactory::CreateRewardItem(product.Item_Id, product.Count);
}

// Some products belong to expansions that a server may have switched off.
bool IsOffered(int32_t productId) {
    const ClientSwitchesModel& switches = Tuning().Switch.ClientSwitches;
    constexpr int32_t lastBeforeExpansion = 91006, lastBeforeLevel74 = 91008;
    // The two limits build on each other: 91006 needs no expansion, 91007 needs the first switch,
    // and 91009 needs both.
    if (productId > lastBeforeExpansion && !switches.BuildingExpand_3_11) return false;
    return productId <= lastBeforeLevel74 || switches.BuildingExpandTo74;
}

// Leaves out amounts of zero or less, so an empty price means that the product costs nothing.
ResourceAmounts PriceOf(const Product& product) {
    ResourceAmounts price;
    for (auto [type, amount] : ParsePairs<int64_t>(product.Pro_Need))
        if (amount > 0) price.emplace_back(static_cast<EnumWorldResourceType>(type), amount);
    return price;
}

// Shown while a material is pressed.
class FactoryBuildMaterialInfo : public UIItem {
public:
    void ShowProduct(const Product& product) {
        mMaterialName->SetText(GoodsOf(product)->Name());
        mDuration->SetText(TimeSpec::SecondsToTimeString(product.Pro_Sec));
        const ResourceAmounts price = PriceOf(product);
        mCostPart->SetActive(!price.empty());
        if (price.empty()) return;
        // back() relies on the return above for an empty price. If there are several resources,
        // the last one is shown, while OnEndDrag checks them all.
        const auto [type, amount] = price.back();  // there is room for one resource
        mCostIcon->SetSprite(SpriteCollectionManager::GetSprite(ResourceSpec::GetResourceIconByType(type)));
        mCost->SetText(
            Format("{0}/{1}", Panels::Stock(type), ResourcePresentSpec::GetFormattedResourceString(double(amount))));
        // A stock that just equals the price counts as enough, as it does in OnEndDrag.
        mCost->SetColorOverride(Panels::Stock(type) < amount ? EnumTextStyleColorOverride::Warning
                                                             : EnumTextStyleColorOverride::Green);
    }

private:
    void OnBind(Binder& node) override {
        node("m_lblMaterialName", mMaterialName);
        node("m_layerTime/m_lblTime", mDuration);
        node("m_layerPay", mCostPart);
        node("m_layerPay/m_sprRes", mCostIcon);
        node("m_layerPay/m_lblMaterialPayRes", mCost);
    }

    Ref<StyledText> mMaterialName, mDuration, mCost;
    Ref<Node> mCostPart;
    Ref<Image> mCostIcon;
};

class FactoryBuildMaterialCell : public UIItem {
public:
    Ptr<Node> GetDragNode() const { return mEventCatcher; }

    void ShowView(const Product& product, bool isLock) {
        mCard->SetContext(GoodsOf(product));
        mCard->SetContextScaleSize({90, 90});
        mCard->SetGray(isLock);
        mLock->SetActive(isLock);
    }

private:
    void OnBind(Binder& node) override { node("m_sprIcon", mCard)("m_sprLock", mLock)("eventCatcher", mEventCatcher); }

    Ref<ItemCardWithNumber> mCard;
    Ref<Node> mLock, mEventCatcher;
};

}  // namespace

void FactoryBuildMaterialView::Open(Ptr<BuildingLogic> logic) {
    if (logic && logic->BModel()) UIManager::CreateActionBarView<FactoryBuildMaterialView>()->ShowView(logic->BModel());
}

void FactoryBuildMaterialView::OnBind(Binder& node) {
    node("m_nameLabel", mName);
    node("jiqi/Machine/Axle/chilun", mGear);
    node("jiqi/Machine/materialHolder", mProduct);
    node("jiqi/mHint", mHint);
    node("jiqi/m_nodeTime2", mRunningJob);
    node("jiqi/m_nodeTime2/m_lblTime2", mTimeLeft);
    node("jiqi/m_nodeTime2/m_btnSpeedUp2", mSpeedUpButton, &FactoryBuildMaterialView::OnSpeedUp);
    node("m_nodeInfo", mOverlay);
    node("Content", mContent);
}

void FactoryBuildMaterialView::ShowView(const Ref<BuildingModel>& building) {
    mBuilding = building;
    // Fetched once and kept. Null leaves the cells locked and the machine idle.
    mProduction = Production().GetConstructionProductionInfo(building->BuildingKey);
    mName->SetText(building->DisplayName());
    mSpeedUpButton->SetButtonLabelString(Lang::GetString("factory_speed_up"));
    mSpeedUpButton->SetSpriteName(IconSpriteName(IconType::VoucherCoins));
    int32_t level = 0;
    for (const IntArray& group : building->Config->Produce_Item) {
        // Counts a group even if nothing in it is on offer, since the number is the rebuild level
        // that a locked cell names.
        ++level;
        for (int32_t i = 0; i < group.Count(); ++i)
            if (const auto product = Building_ProducerConfig::GetDataById(group.GetValue(i));
                product && IsOffered(product->Id))
                AddProduct(*product, level);
    }
    Timer::EveryFrame({this, &FactoryBuildMaterialView::ShowJob}).AddTo(Disposables());
    // Fills the machine without waiting for the timer. mShownJob starts with -1 seconds, so this
    // first comparison finds a difference even when there is no production record.
    ShowJob();
}

// Builds a cell and its pointer triggers. The triggers keep a reference to the product, so it must
// be the config's own row, which has to outlive the view.
void FactoryBuildMaterialView::AddProduct(const Product& product, int32_t unlockLevel) {
    using enum EventTriggerType;
    // Without a production record each product is locked. A locked cell gets no drag triggers,
    // which is why OnEndDrag can use mProduction without a check.
    const bool isLock = !mProduction || !std::ranges::count(mProduction->production, std::to_string(product.Id));
    const Ref<FactoryBuildMaterialCell> cell = AddSubitemToNode<FactoryBuildMaterialCell>(mContent);
    cell->ShowView(product, isLock);
    auto addTrigger = [&](EventTriggerType type, auto act) {
        AddTrigger(cell->GetDragNode(), type, {this, [act](PointerEvent*) { act(); }});
    };
    // "Unlocks at rebuild level {0}."
    if (isLock) return addTrigger(PointerDown, [unlockLevel] { ToastOf(163142, unlockLevel); });
    addTrigger(PointerDown,
               [this, &product] { AddSubitemToNode<FactoryBuildMaterialInfo>(mOverlay)->ShowProduct(product); });
    addTrigger(PointerUp, [this] { RemoveSubitemsFromNode(mOverlay); });
    addTrigger(BeginDrag, [this, &product] { OnBeginDrag(product); });
    AddTrigger(cell->GetDragNode(), Drag, {this, &FactoryBuildMaterialView::OnDrag});
    const auto onEndDrag = [this, &product](PointerEvent* event) {
        // Else he has brought it back, or the window has lost its focus.
        if (event->Position != event->PressPosition) OnEndDrag(product);
    };
    AddTrigger(cell->GetDragNode(), EndDrag, {this, onEndDrag});
}

// ---- the machine ----

void FactoryBuildMaterialView::ShowJob() {
    Job job;
    if (mProduction) job = {mProduction->queueInfo.productId, mProduction->GetQueueLeftTime()};
    // The timer calls this each frame, but the rest is done only when the product or the seconds
    // left have changed.
    if (job == mShownJob) return;
    const auto product = Building_ProducerConfig::GetDataById(NumberOrZero(job.ProductId));
    mProduct->SetActive(bool(product));
    // The card is filled again for a new product only, not for each second. The test needs the old
    // mShownJob, so it must stay ahead of the assignment below.
    if (product && job.ProductId != mShownJob.ProductId) {
        mProduct->SetContext(GoodsOf(*product));
        mProduct->SetContextScaleSize({80, 80});
    }
    mShownJob = job;
    // There are three cases: a running job shows no hint, a finished product asks to be collected,
    // and an empty machine invites a drag.
    const char* hint = product ? "newcity_factory_queue_full" : "factory_drag_hint";
    mHint->SetText(job.SecondsLeft > 0 ? "" : Lang::GetString(hint));
    ShowQueue(job.SecondsLeft);
}

void FactoryBuildMaterialView::ShowQueue(int32_t secondsLeft) {
    mRunningJob->SetActive(secondsLeft > 0);
    mGear->SetActive(secondsLeft > 0);
    const auto state = secondsLeft > 0 ? FactoryBuildAnimatorState::Loop : FactoryBuildAnimatorState::None;
    Root()->Get<Animator>()->SetInteger("AnimStte", static_cast<int32_t>(state));  // spelt like this in the template
    // A positive time comes only from a production record, so SpeedUpPrice can use mProduction
    // from here on.
    if (secondsLeft < 1) return;
    mTimeLeft->SetText(TimeSpec::SecondsToTimeString(secondsLeft));
    mSpeedUpButton->SetNumberText(std::to_string(SpeedUpPrice()));
}

// ---- dragging; where the drag ends doesn't matter ----

void FactoryBuildMaterialView::OnBeginDrag(const Product& product) {
    // Removes a card left from an earlier drag before its reference is replaced.
    if (mDraggedCard) DestoryItem(mDraggedCard);
    mDraggedCard = AddSubitemToNode<ItemPresenter>(mOverlay);
    mDraggedCard->SetContext(GoodsOf(product));
    mDraggedCard->SetSize({90, 90});
}

void FactoryBuildMaterialView::OnDrag(PointerEvent* event) {
    // The pointer's position is converted to the overlay's own coordinates, as the card is its
    // child. If that fails, the card stays where it was.
    if (Vector2 point; mDraggedCard && Canvas::LocalPoint(mOverlay, event->Position, point))
        mDraggedCard->Root()->SetLocalPosition({point.x, point.y, 0});
}

void FactoryBuildMaterialView::OnEndDrag(const Product& product) {
    RemoveSubitemsFromNode(mOverlay);
    // The machine takes one job at a time, and a finished product blocks it until it is collected.
    const EnumProductionQueueState state = mProduction->GetQueueState();
    // "The machine is still at work.", "Collect the finished product first."
    if (state != EnumProductionQueueState::IDLE)
        return ToastOf(state == EnumProductionQueueState::Working ? "newcity_factory_queue_full2"
                                                                  : "newcity_factory_queue_full");
    Ref<ConfirmDialog> dialog;  // lists what is missing
    for (auto [type, amount] : PriceOf(product)) {
        // Only the shortfall goes into the dialog: with 30 in stock and a price of 100, it lists
        // 70.
        if (amount <= Panels::Stock(type)) continue;
        // Opened at the first shortfall, so a null dialog after the loop means that the stock
        // covers the whole price.
        if (!dialog) dialog = OpenAlert<ConfirmDialog>();
        CommonResGoldBuyAdapter lack(type, amount - Panels::Stock(type));
        dialog->AddItem(lack);
    }
    if (!dialog) return Produce(product, /*buysMissing=*/false);
    // "You lack these. Buy them with gold?"
    dialog->ShowView(Lang::GetString(160771), Lang::GetString(Lang::Buy),
                     {this, [this, &product] { Produce(product, /*buysMissing=*/true); }});
}

// The animation starts along with the command, without waiting for an answer.
void FactoryBuildMaterialView::Produce(const Product& product, bool buysMissing) {
    Root()->Get<Animator>()->SetTrigger("Start");
    Production().SendBuildingProduceItemCommand(*mBuilding, std::to_string(product.Id), buysMissing);
}

// ---- speeding up ----

int32_t FactoryBuildMaterialView::SpeedUpPrice() const {
    // Worked out anew on each call from the time left, so the price can differ between the button,
    // the dialog and the payment.
    return Tuning().CdToycoin.GetToyCoinByTime(mProduction->GetQueueLeftTime(), /*isInstant=*/true);
}

void FactoryBuildMaterialView::OnSpeedUp() {
    if (mProduction->GetQueueState() != EnumProductionQueueState::Working) return;
    UIManager::CreateCurrencyConfirmAlert(
        Lang::GetString("construction_production_speedup", SpeedUpPrice()), Lang::GetString("factory_speed_up"),
        SpeedUpPrice(), {this, &FactoryBuildMaterialView::SpeedUp}, IconSpriteName(IconType::VoucherCoins));
}

void FactoryBuildMaterialView::SpeedUp() {
    if (mProduction->GetQueueState() != EnumProductionQueueState::Working) return;  // the job has ended meanwhile
    // Compares with the price of this moment, not the one the dialog showed. With too few vouchers
    // no command is sent. The "End" animation waits for the callback.
    if (Me().ToyPoints.Value() >= SpeedUpPrice())
        return Production().SendBuildingProduceItemCompleteCommand(
            *mBuilding, /*isGold=*/true, {this, [this] { Root()->Get<Animator>()->SetTrigger("End"); }});
    OfferVouchers();
}
