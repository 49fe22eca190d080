/*
 * Lets him pick one kind of troops of a building in a carousel and shows what an order of it
 * takes. A new building sorts its kinds and picks the first choice; after that each change of kind
 * goes through Choose, which leads to ShowChosen. That sets the largest count, the slider and the
 * price, and then decides which order is possible and which buttons fit it. The slider calls only
 * ShowPrice, which keeps the chosen count and whether he has the items; the orders themselves read
 * both later.
 */
#include "city/troops/views/ProductionSoldierView.h"

#include <cmath>

#include "app/specs/GameHelpSpec.h"
#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/BuildingUtils.h"
#include "city/buildings/control/ModelQueueAttacher.h"
#include "city/items/ItemModel.h"
#include "city/operations/PanelSources.h"
#include "city/queues/QueueHandler.h"
#include "city/queues/QueueSystem.h"
#include "city/troops/TroopClass.h"
#include "city/troops/views/SoldierCell.h"
#include "city/troops/views/SoldierInfoView.h"
#include "city/troops/views/TroopOrderParts.h"
#include "config/types/GuideTarget.h"
#include "config/types/ResourceType.h"
#include "effects/BuffParams.h"
#include "engine/core/Sort.h"
#include "engine/math/Round.h"
#include "engine/time/Timer.h"
#include "heroes/core/HeroDataHandler.h"
#include "heroes/core/HeroSystem.h"
#include "progression/tutorial/QuestJumperController.h"
#include "ui/ViewParts.h"
#include "ui/cells/SlideBars.h"
#include "ui/cells/SoldierInfoNode.h"
#include "ui/effects/ImageExtension.h"
#include "ui/lists/CenterOnChildTableView.h"

namespace {

// The distance from one cell to the next. ScaleCells divides by it to turn a position into an
// index, so it must match the layout of the list.
constexpr float carouselPitch = 132;
constexpr int32_t maxTrapsSuggested = 100;  // he may choose more; nothing else depends on it

// Troops that research unlocks come before those that need a rebuilt building, though research counts as level 99.
auto TroopOrder(const Ref<ArmyModel>& model) {
    const bool needsRebuilding = model->UnlockLevel > BuildingConstDefines::ExpandBaseLv &&
                                 model->UnlockLevel != BuildingConfigLine::ArmyUnlockByScienceLv;
    // Compared from left to right, and false comes before true. So the flag matters only between
    // kinds of the same level and sort key, and the unlock level only after that.
    return std::tuple(model->Level, model->ArmsConfig->GetSpecialSortKey(), needsRebuilding, model->UnlockLevel);
}

std::pair<const char*, const char*> BackgroundsOf(EnumBuildingType type) {
    using enum EnumBuildingType;
    // An empty second name means that there is no picture in front.
    switch (type) {
        case BARRACK1:
        case BARRACK4: return {"production_soldier_bg_1", ""};
        case BARRACK2: return {"production_soldier_bg_2", "production_soldier_bg_2_2"};
        case BARRACK3: return {"production_soldier_bg_3", ""};
        case FORT: return {"production_soldier_bg_4", ""};
        default: return {"", ""};
    }
}

// From the quest that led him here. If it asks for training, it tells how many, and perhaps which kind.
const IJumpData* RunningJump() {
    // The result points into the running jumper, so callers read it at once and don't keep it.
    const Ptr<QuestJumperController> jumps = QuestJumperController::Current();
    return jumps && jumps->RunningJumper ? &jumps->RunningJumper->JumpData : nullptr;
}

}  // namespace

void ProductionSoldierView::OnBind(Binder& node) {
    using View = ProductionSoldierView;
    node("TopNode/mSprBG1", mBackground);
    node("TopNode/mSprBG2", mForeground);
    node("TopNode/m_soldierIconNode", mSoldierIcon);
    node("TopNode/soldierInfoNode", mSoldierInfo);
    // "Traps fight whoever attacks your city, and eat nothing. A higher..."
    node("TopNode/m_fortHelpBtn", mFortHelpButton, [] { GameHelpSpec::ShowHelpTips(Lang::GetString(102466)); });
    node("TopNode/m_infoBtn", [this] { OpenAlert<SoldierInfoView>()->ShowView(mChosenKind, mTroops); });
    node("Carousel/mInfoList", mCarousel);
    // At either end the arrows do nothing, because Choose refuses an index outside the list.
    node("Carousel/mNodeArrowLeft", [this] { Choose(mChosenIndex - 1); });
    node("Carousel/mNodeArrowRight", [this] { Choose(mChosenIndex + 1); });
    node("BottomNode/Costs", mCosts);
    node("BottomNode/Costs/m_lblGetMore", mExtraText);
    node("BottomNode/Costs/Btns/m_immediateBtn", &View::AskToTrainAtOnce);
    node("BottomNode/Costs/Btns/m_trainBtn", &View::OnTrain);
    node("BottomNode/Costs/Btns/mBtnGo", mPacksButton, &View::ShowPacks);
    node("BottomNode/m_lockTxt", mLockText);
    node("BottomNode/m_tipsLbl", mNoRoomHint);
    node("BottomNode/mUnlockBtn", mUnlockButton, &View::GoToResearch);
    node("BottomNode/mBuyBtn", mBuyButton, &View::UseItemOrShowPacks);
    node("BottomNode/CDNode", mQueueBar);
}

void ProductionSoldierView::OnInitGuideObjIdentify() {
    mGuide.AddIdentify(mCosts->TimedButton->StyleButton(), {Idientify_Index_Enum::Productionsoldierview_25140300});
}

void ProductionSoldierView::OnInitializeComponent() {
    using View = ProductionSoldierView;
    mCarousel->SetDiffValue(50);
    mCarousel->UseOneStep = false;
    mCarousel->SetCurIndexChangeAction({this, &View::Choose});
    mCarousel->Changed.AddListener({this, [this](Vector2) { ScaleCells(); }});
    mCosts->SliderControl->SetValueChangeListener({this, &View::ShowPrice});
    mQueueBar->OnSpeedUp = {this, &View::OfferSpeedUp};
    mQueueBar->OnOver = {this, [this] { Close(); }};
    OwnTroops().SoldierProductionDataObservable.Subscribe({this, &View::ShowChosen}).AddTo(Disposables());
    // Their effects count in its figures, and may have changed since the login.
    Systems().Hero()->HeroDataHandler.SendHeroTalentInfoCommand();
}

void ProductionSoldierView::OnResume() {
    UIActionBarBaseView::OnResume();
    ShowChosen();
}

// ---- choosing ----

void ProductionSoldierView::RefreshProductionUIByLogic(Ptr<BuildingLogic> logic) {
    mBuildingModel = logic ? logic->BModel() : nullptr;
    if (mBuildingModel) mTroops = OwnTroops().GetArmyDatasByBuild(*mBuildingModel);
    if (mTroops.empty()) return Close();
    // Must come before the choice: FirstChoice, mChosenIndex and the rows of the carousel all
    // count in this order.
    SortByKey(mTroops, TroopOrder);
    const auto [back, front] = BackgroundsOf(mBuildingModel->Type);
    mBackground->SetHotImageId(back);
    mForeground->SetHotImageId(front);
    // Tests the first character of the name: for "" that is the closing zero, so the picture is
    // turned off.
    mForeground->SetEnabled(*front);
    Choose(FirstChoice());
    Timer::NextFrame({this, &ProductionSoldierView::PlaceCarousel}).AddTo(Disposables());  // when its width is known
}

// The kind that a quest asks for, or the best unlocked one. Christmas troops take items: he chooses them himself.
int ProductionSoldierView::FirstChoice() const {
    // The kinds are sorted upwards, so the last unlocked one is the best: with 0 to 2 unlocked and
    // 3 locked it is 2. If none fits, 0 stays, even if that kind is locked.
    const IJumpData* jump = RunningJump();
    int best = 0;
    for (int i = 0; i < std::ssize(mTroops); ++i) {
        // Comes before the question about the lock, so a kind that the quest names is chosen even
        // while it is locked.
        if (jump && jump->IsValid() && jump->Para1 == mTroops[i]->Id) return i;
        if (!OwnTroops().IsArmyLock(mTroops[i]) && !mTroops[i]->ArmsConfig->IsChristmasArmy()) best = i;
    }
    return best;
}

void ProductionSoldierView::PlaceCarousel() {
    mCarousel->SetInitIndex(mChosenIndex);
    ShowRows<ProductionSoldierCell>(mCarousel, mTroops,
                                    [this](ProductionSoldierCell& cell, const Ref<ArmyModel>& model, int index) {
                                        cell.Binding(model);
                                        // Whole steps are enough for a cell at rest: with 3
                                        // chosen, cell 1 gets 2. ScaleCells replaces this with the
                                        // exact distance as the list moves.
                                        cell.SetCellPosOffsetValue(float(std::abs(index - mChosenIndex)));
                                        cell.OnSelect = {this, [this, index] { Choose(index); }};
                                    });
    mCarousel->ResetTargetPos();
}

void ProductionSoldierView::ScaleCells() {
    // The middle of the visible part, measured inside the content. With a width of 660 and the
    // content moved to -132 it is 330 + 132 = 462, and 462 / 132 = 3.5. That is the middle of cell
    // 3, which gets 0, while cell 4 gets 1.
    const float middle = mCarousel->GetNode()->Size().x / 2 - mCarousel->Content()->AnchoredPosition().x;
    for (int i = 0; i < std::ssize(mTroops); ++i)
        if (Ptr<ProductionSoldierCell> cell = RowAt<ProductionSoldierCell>(mCarousel, i))
            cell->SetCellPosOffsetValue(std::abs(float(i) + 0.5f - middle / carouselPitch));
}

void ProductionSoldierView::Choose(int index) {
    // The carousel reports its changes to this method, which in turn sets the carousel's index. As
    // mChosenIndex is stored before that, a report of the same index ends here instead of going
    // round again.
    if (index == mChosenIndex || index < 0 || index >= std::ssize(mTroops)) return;
    mChosenIndex = index;
    mChosenKind = mTroops[index];
    mCarousel->SetCurIndex(index);
    ShowChosen();
}

void ProductionSoldierView::ShowChosen() {
    // A resume or new troop data can come before any kind is chosen.
    if (!mChosenKind) return;
    mSoldierIcon->SetHotImageId(mChosenKind->getIcon());
    ImageExtension::SetGrayForUI(mSoldierIcon->GetNode(), mChosenKind->IsLock());
    mSoldierInfo->RefreshModel(mChosenKind);
    mFortHelpButton->SetActive(!mChosenKind->isArmy);
    // "Train now", "Build now"
    mCosts->InstantButton->SetButtonLabelString(Lang::GetString(mChosenKind->isArmy ? 102132 : 102128));
    mCosts->TimedButton->SetButtonLabelString(ButtonText());
    // Must come before ShowPossibleOrders, because OrderState reads the mMaxCount that is set
    // here.
    ShowCount();
    ShowPossibleOrders();
}

// The number that a quest asks for, else the one of his last order of this kind, else the one of his last instant
// training here, else as many as he can pay.
int32_t ProductionSoldierView::SuggestedCount() const {
    const IJumpData* jump = RunningJump();
    // This applies to whichever kind he chooses, since the quest's kind isn't compared here.
    if (jump && jump->Para2 > 0) return jump->Para2;
    const int32_t lastTrained = ArmyController::GetTrainSoldierNum(mChosenKind->Id);
    // -1 stands for no earlier order of this kind.
    if (lastTrained != -1) return lastTrained;
    if (mInstantCount > 0) return mInstantCount;
    const int32_t payable = OwnTroops().getResourceTrainMax(*mChosenKind);
    // The limit for traps holds only for this last suggestion: 250 payable traps become 100, 40
    // stay 40. A quest or an earlier order may suggest more.
    return mChosenKind->isArmy ? payable : std::min(payable, maxTrapsSuggested);
}

void ProductionSoldierView::ShowCount() {
    const ArmyController& army = OwnTroops();
    mMaxCount = mChosenKind->isArmy ? army.GetMaxSoldierTrain(mChosenKind->ArmyType) : army.GetMaxFortTrain();
    // If there is no room at all, the slider still gets the valid range from 1 to 1; OrderState
    // tells that case by mMaxCount itself, which stays 0.
    mCosts->SliderControl->SetSilently(1, std::max(mMaxCount, 1), SuggestedCount());
    // The slider was set silently, so the price is shown by hand. It takes the slider's value and
    // not the suggestion, which may lie outside the range.
    ShowPrice(mCosts->SliderControl->Value());
}

Ptr<QueueInfo> ProductionSoldierView::RunningQueue() const {
    const Ptr<QueueInfo> queue = ModelQueueAttacher::QueueOf(*mBuildingModel);
    // A queue that exists but isn't running counts as none, so callers have only null to check.
    return queue && queue->IsRunning() ? queue : nullptr;
}

auto ProductionSoldierView::OrderState() const -> Order {
    const ArmsConfigLine& row = *mChosenKind->ArmsConfig;
    // The first case that fits wins. A locked kind therefore shows how to unlock it even while
    // another order runs, and a running order hides what could be done with kinds from items.
    if (mChosenKind->IsLock()) return Order::Locked;
    if (RunningQueue()) return Order::Running;
    // The Christmas troops of 2018 and 2019 come only from items. Those of 2020 can also be trained.
    if (row.IsChristmasArmy() && !row.IsChristmas2020Army()) return Order::OnlyFromItems;
    // Only traps can lack room here. For soldiers the order stays possible even if the largest
    // count is 0.
    return !mChosenKind->isArmy && mMaxCount == 0 ? Order::NoRoom : Order::Possible;
}

void ProductionSoldierView::ShowPossibleOrders() {
    const ArmsConfigLine& row = *mChosenKind->ArmsConfig;
    const Order state = OrderState();
    const bool isLocked = state == Order::Locked, isOnlyFromItems = state == Order::OnlyFromItems;
    // A kind that isn't locked gets a default value, whose type must not be Science, or the button
    // for research would show.
    const ArmyModelUnlockInfo lock = isLocked ? OwnTroops().GetArmyModelUnlockTip(*mChosenKind) : ArmyModelUnlockInfo{};
    mCosts->SetActive(state == Order::Possible);
    mLockText->SetActive(isLocked || isOnlyFromItems);
    mLockText->SetText(isLocked ? lock.tip : Lang::GetString(row.Description));
    mUnlockButton->SetActive(lock.type == ArmyModelUnlockType::Science);
    // Using items doesn't ask for the lock, so Christmas troops can be got this way even before
    // they are unlocked.
    mBuyButton->SetActive(isOnlyFromItems || (isLocked && row.IsChristmasArmy()));
    mNoRoomHint->SetActive(state == Order::NoRoom);
    mQueueBar->Follow(state == Order::Running ? RunningQueue() : nullptr);
}

// Effects give whole numbers. To keep the fractions of a reduced price, they are applied to the price of the largest
// possible order; his price is a share of that.
void ProductionSoldierView::ShowPrice(int32_t count) {
    if (!mChosenKind) return;
    using enum EnumWorldResourceType;
    mChosenCount = count;
    // At least 1, because the prices below are divided by it. It has 64 bits so that the products
    // are computed in 64 bits too.
    const int64_t maxCount = std::max(mMaxCount, 1);
    mCosts->Begin();
    for (EnumWorldResourceType resource : {Wood, Food, Stone, Iron}) {
        const ArmyTrainResReduce_BuffParam param(resource);
        const int64_t each = mChosenKind->TrainCost(resource);
        const int64_t priceOfMax = Panels::Effects().GetAttributeValue(
            ArmySpec::GetTrainResourceEffectKey(mChosenKind->ArmyType, resource), each * maxCount, &param);
        // Rounded up. At 10 each, with a largest order of 100 and a quarter off, priceOfMax is
        // 750; for 3 troops that gives (2250 + 99) / 100 = 23, for the exact 22.5. The last
        // argument is the price without effects, here 30.
        mCosts->ShowResource(resource, (priceOfMax * count + maxCount - 1) / maxCount, each * count);
    }
    // OnTrain reads this answer, so it must be renewed with every count.
    mHasItems = mCosts->ShowItem(mChosenKind->ItemId, int64_t{mChosenKind->ItemCount} * count);
    const int32_t seconds = SecondsForAll(count, mChosenKind->Time);
    mCosts->ShowTime(OwnTroops().GetTrainTime(seconds, *mChosenKind), seconds);

    const ArmsConfigLine& row = *mChosenKind->ArmsConfig;
    const bool offersPacks = mChosenKind->ItemId > 0 && (row.IsLinkageArmy() || row.IsChristmas2020Army());
    mPacksButton->SetActive(offersPacks);
    // The button for packs takes the place of instant training, so one of the two is shown at a
    // time.
    mCosts->InstantButton->SetActive(!offersPacks);
    const int32_t extra = ExtraTroops(count);
    mExtraText->SetText(extra > 0 ? Format("+{0:N0}", extra) : "");
}

// What comes on top for free. It is only announced here: the server adds it when he collects them ("addNum"). In our
// data no skill or effect brings any, and our server adds none.
int32_t ProductionSoldierView::ExtraTroops(int32_t count) const {
    // A building without a class of troops counts only the skill for traps; the others add the
    // general skill and that of their own class.
    const TroopClass* kind = TroopClass::Of(mBuildingModel->Type);
    const float guards =
        kind ? 1 + AttackGuardEffect(SkillAddType::Type_GetMoreAllSoldier) + AttackGuardEffect(kind->MoreTrained)
             : 1 + AttackGuardEffect(SkillAddType::Type_GetMoreTrap);
    const float percent = Panels::Effects().SumAllGameEffect(GameEffect::EXTRA_ADD_SOLDER).FloatValue();
    // The skills add up among themselves, then the effect multiplies the sum. With 0.1 from skills
    // and 10 percent, 50 troops give 50 * 1.1 * 1.1 = 60.5, cut to 60, so 10 are extra.
    return Truncate32(std::floor((percent / 100 + 1) * (guards * float(count)))) - count;
}
