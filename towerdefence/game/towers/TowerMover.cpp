/*
 * Lets one finger lift a tower from its seat, carry it over the ground and drop it to move, swap,
 * merge or sell it. A press finds the tower and marks its partners, each move remembers the seat
 * below, and the release passes both seats to MoveTower. Until then the tower still belongs to its
 * old seat, so a release without a seat below, or a refused drop, just lets it glide back. A sale
 * removes the tower at once, but its refund is booked later, when the coins report back or the
 * battle ends. The camera is also fitted to the screen here.
 */
#include "towerdefence/game/towers/TowerMover.h"

#include "engine/data/Settings.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/math/Round.h"
#include "engine/ui/PressMemory.h"
#include "towerdefence/game/battle/EliteBattle.h"
#include "towerdefence/game/core/MoneyManager.h"
#include "towerdefence/game/core/SaveManager.h"
#include "towerdefence/game/towers/Tower.h"
#include "towerdefence/game/towers/TowerRender.h"
#include "towerdefence/game/ui/RenderAPI.h"

namespace TD {
namespace {

constexpr float reachOfSeats = 0.5f;  // from a seat's middle
// Only a press hits the seats themselves: a dragged tower follows the ground. That may be in either of its
// layers; on our map it is in 11, "NoShadow".
constexpr uint32_t groundLayers = 1 << 9 | 1 << 11, seatLayer = 1;
constexpr int32_t lockedFightSeatTip = 1900004, lockedSeatTip = 1900005, freeSeatTip = 1900006, backSeatTip = 1900007;
constexpr int32_t firstStageOfHalfRefunds = 6;

// Height is ignored, as the finger's point may lie on the ground or on a seat. Starting from the
// reach makes farther seats drop out by themselves: with seats at 0.3 and 0.45 the first wins, and
// with one at 0.6 there is none.
Ptr<PlacementArea> SeatNear(const Vector3& place) {
    Ptr<PlacementArea> nearest;
    float nearestDistance = reachOfSeats;
    for (const Ref<PlacementArea>& seat : BattleManager::GetBattle()->GetPlacementManager()->GetAllAreas()) {
        const Vector3 offset = seat->Position() - place;
        if (const float distance = Vector2{offset.x, offset.z}.Length(); distance <= nearestDistance) {
            nearestDistance = distance;
            nearest = seat;
        }
    }
    return nearest;
}

// Accepts an empty seat's missing tower, which counts as not merging.
bool IsMerging(Ptr<Tower> tower) { return tower && tower->GetState() == TowerState::AutoTower; }

void ExplainLock(const PlacementArea& seat) {
    if (!seat.IsFight()) return RenderAPI::ShowTip(lockedSeatTip);
    RenderAPI::ShowTip(lockedFightSeatTip, AreaUnlockDataManager::StageThatOpens(seat.ID));
}

// The order matters: the bin is explained as a bin before its lock is looked at, and an unlocked
// idle seat gets no tip at all.
void ExplainSeat(const PlacementArea& seat) {
    if (seat.m_TowerId != NoId) return;
    if (seat.m_PlacementType == PlacementType::BackArea) return RenderAPI::ShowTip(backSeatTip);
    if (!seat.m_Active) return ExplainLock(seat);
    if (seat.IsFight()) RenderAPI::ShowTip(freeSeatTip);
}

MoveTowerResult RefuseLocked(const PlacementArea& seat) {
    ExplainLock(seat);
    return MoveTowerResult::Back;
}

// Whether `other`, which isn't special, rises by a level if `moved` is dropped on it.
bool CanMerge(const Tower& moved, const Tower& other) {
    // The special tower has no family to compare, so the other one's level alone decides.
    if (moved.IsSpecialTower()) return Tower::IsSpecialAddLevel(other.GetLevel());
    return other.GetFamily() == moved.GetFamily() && other.GetLevel() == moved.GetLevel();
}

// Absorb destroys the moved tower, so whatever is asked of it must come first. Using up a special
// tower doesn't count for the quest.
void Merge(Ptr<Tower> moved, Ptr<Tower> other) {
    if (!moved->IsSpecialTower()) SaveManager::GetSaveData().QuestData.CountComposeTowerNum();
    other->Absorb(moved);
    RenderAPI::GRenderEvent().OnLevelUpTower.Invoke();
}

// What the towers that were merged into it would cost now; in later stages half of that.
int64_t RefundFor(const Tower& tower) {
    const SaveData& save = SaveManager::GetSaveData();
    Ptr<EliteBattle> elite = Cast<EliteBattle>(BattleManager::GetBattle());
    // In an elite battle each kind has its own build level; elsewhere one researched level holds
    // for all.
    const int32_t boughtLevel =
        elite ? elite->GetTowerLevel(tower.GetActorBeanId()) : save.m_TowerResearch.m_TowerBuildLevel;
    // Each level takes two towers of the level below, so the worth doubles per level. Built at
    // level 3 and now at 5 with a cost of 100, it is 4 * 100 = 400, or 200 from stage 6 on.
    const double worth = std::pow(2.0, tower.GetLevel() - boughtLevel) * Tower::GetCost();
    return Round32(save.m_BattleData.m_Stage < firstStageOfHalfRefunds ? worth : worth / 2);
}

}  // namespace

TowerMover::TowerMover() = default;

Ptr<Camera> TowerMover::GetCamera() {
    Ptr<IBattle> battle = BattleManager::GetBattle();
    return battle ? battle->GetTowerMover()->mCamera : nullptr;
}

bool TowerMover::HoldsTower() {
    Ptr<IBattle> battle = BattleManager::GetBattle();
    return battle && battle->GetTowerMover()->mDragged;
}

// The result stays until the next release, so this can still be asked some time after the drop.
bool TowerMover::HasPlacedTower() {
    Ptr<IBattle> battle = BattleManager::GetBattle();
    return battle && battle->GetTowerMover()->m_LastMoveTowerResult == MoveTowerResult::Ok;
}

void TowerMover::Init() {
    RenderAPI::GRenderEvent().OnSwitchHome.AddListener({this, [this](bool home) { mIsHome = home; }});
}

void TowerMover::OnLoadMap(Ptr<Node> map) {
    mCamera = map->Find("all_config/camera_root/Camera")->Get<Camera>();
    // The map's own size must be noted before the first zoom, because ShowWholeRoad never goes
    // below it and Destroy returns to it.
    mUsualSize = mCamera->Size;
    ShowWholeRoad();
}

// On narrow screens, too.
void TowerMover::ShowWholeRoad() {
    constexpr float roadWidth = 6.66f, maxSize = 7.4f;
    mShownAspect = Screen::Aspect();
    // The size is half the visible height, so half the road's width divided by the aspect just
    // fits the road. An aspect of 0.5 needs 6.66; 0.4 would need 8.33 and is held at 7.4.
    Zoom(std::max(mUsualSize, std::min(roadWidth / 2 / mShownAspect, maxSize)));
}

// The seats keep their height between the bars.
void TowerMover::Zoom(float size) {
    constexpr float seatsHeight = 0.306f;  // their height on the screen, as a share
    const Ptr<Node> node = mCamera->GetNode();
    // The seats lie 1 - 2 * 0.306 = 0.388 of the size below the middle, so the camera moves by
    // that share of the change. From 5 to 6 it rises by 0.388. The old size is needed here and may
    // be overwritten only afterwards.
    node->SetPosition(node->Position() + node->Up() * ((1 - 2 * seatsHeight) * (size - mCamera->Size)));
    mCamera->Size = size;
}

// Windows adapt at the end of the frame, so the towers' numbers are placed in the next one.
void TowerMover::WatchScreen() {
    // The flag is taken before it can be set below, which delays the work to the next call.
    // Setting a tower to its own position is enough to place its number again.
    if (std::exchange(mArePlacesStale, false))
        for (const Ref<Tower>& tower : Tower::GetTowers()) tower->SetPosition(tower->GetPosition());
    if (!mCamera || mShownAspect == Screen::Aspect()) return;
    ShowWholeRoad();
    mArePlacesStale = true;
}

void TowerMover::Destroy() {
    RenderAPI::GRenderEvent().OnSwitchHome.RemoveListenersOf(this);
    if (mCamera) Zoom(mUsualSize);  // the next elite battle may have the same map
    // Coins that are still on their way would otherwise bring no money once the battle is gone.
    BookSales();
}

// ---- the finger ----

void TowerMover::Update() {
    // With a second finger down nothing is handled, and the tower stays in hand until the next
    // press or release.
    if (mIsHome || Input::Touches().size() != 1) return;
    const Touch& touch = Input::Touches()[0];
    if (touch.phase == TouchPhase::Began) {
        // Remembered for the whole touch, so a finger that slides off a window doesn't start to
        // drag anything.
        mBeganOnWindow = Tool::IsHitUI(touch.position);
        if (!mBeganOnWindow) OnMouseLeftDownEx(touch.position);
    } else if (touch.phase == TouchPhase::Moved && !mBeganOnWindow) {
        OnMouseLeftHoldMoveEx(touch.position);
    } else if (touch.phase == TouchPhase::Ended) {
        // The last event may carry a movement of its own. Without this step the drop would use the
        // seat below the previous position.
        if (touch.movement != Vector2() && !mBeganOnWindow) OnMouseLeftHoldMoveEx(touch.position);
        OnMouseLeftUpEx();
    }
}

void TowerMover::WatchFocus() {
    // A call that interrupts him must not sell the tower.
    if (Input::Touches().empty() || std::ranges::count(Input::Touches(), TouchPhase::Canceled, &Touch::phase))
        PutBack();
}

// For a drag whose end was missed, in a pause or because of a second finger, or that had none.
void TowerMover::PutBack() {
    if (!mDragged) return;
    // With no seat below, the release can't move, merge or sell, and the tower glides home.
    mSeatBelow = nullptr;
    OnMouseLeftUpEx();
}

// Called by windows that open over the battle (DropTowerInHand). They sell no tower, as he couldn't get it back. When
// the phone interrupts him, WatchFocus lets go instead.
void TowerMover::OnFocusChanged(bool focus) {
    if (focus) return;
    // Only the bin is forgotten. Above another seat the drop is carried out as if he had let go
    // there.
    if (mSeatBelow && mSeatBelow->m_PlacementType == PlacementType::BackArea) mSeatBelow = nullptr;
    OnMouseLeftUpEx();
}

bool TowerMover::IsAllowedByGuide(const PlacementArea& end) const {
    return m_GuideEndAreaId == NoId || m_GuideEndAreaId == end.ID;
}

std::optional<Vector3> TowerMover::GroundAt(Vector2 point, uint32_t layers) const {
    const std::vector<RayHit> hits = Tool::ScreenHitWorldObjs(point, mCamera, layers);
    return hits.empty() ? std::nullopt : std::optional(hits[0].point);
}

void TowerMover::OnMouseLeftDownEx(Vector2 point) {
    // If the end of an earlier drag was missed, that tower goes home before another is taken;
    // otherwise it would be left hanging where it was.
    PutBack();
    const std::optional<Vector3> place = GroundAt(point, groundLayers | seatLayer);
    Ptr<PlacementArea> seat = place ? SeatNear(*place) : nullptr;
    // While the guide names a start, presses on other seats are ignored without a tip.
    if (!seat || (m_GuideStartAreaId != NoId && m_GuideStartAreaId != seat->ID)) return;
    Ptr<Tower> tower = Tower::GetTower(seat->m_TowerId);
    // No tip if he meant to press a button that has just gone.
    if (!tower && PressMemory::Counts(point)) ExplainSeat(*seat);
    // A tower in an automatic merge is already gliding to its partner or waiting for it, so it
    // can't be taken.
    if (!tower || IsMerging(tower)) return;
    mDragged = tower;
    tower->SetHandMove();
    MarkChoices(*tower);
}

void TowerMover::OnMouseLeftHoldMoveEx(Vector2 point) {
    const std::optional<Vector3> place = mDragged ? GroundAt(point, groundLayers) : std::nullopt;
    // Where the ray misses the ground, tower and seat below stay as they were, and a release there
    // uses the last seat found.
    if (!place) return;
    mDragged->SetPosition(*place);

    Ptr<PlacementArea> seat = SeatNear(*place);
    mSeatBelow = seat;
    // The circle is drawn around the seat and not the finger, as the tower would fire from there.
    // Idle and locked seats show none.
    if (seat && seat->IsFight() && seat->m_Active)
        Tower::ShowAttackRange(seat->Position(), mDragged->GetRange());
    else
        Tower::HideAttackRange();
    const bool overBack = seat && seat->m_PlacementType == PlacementType::BackArea;
    BattleManager::GetBattle()->GetPlacementManager()->PlayBackAnimation(overBack ? "open" : "close");
}

void TowerMover::OnMouseLeftUpEx() {
    // Reset first, so that a release without a drop doesn't keep the Ok of an earlier one.
    m_LastMoveTowerResult = MoveTowerResult::NoTower;
    // The hand is emptied before the drop, whose events may call back into this class; such a call
    // then finds nothing to drop a second time.
    const Ref<Tower> tower = std::exchange(mDragged, nullptr);
    const Ref<PlacementArea> seat = std::exchange(mSeatBelow, nullptr);
    if (tower && tower->GetId() != NoId) {  // RefreshTowers may have replaced it in his hand
        // Read before the drop, which may give the tower another seat or destroy it.
        const Ref<PlacementArea> start = tower->GetArea();
        if (seat && seat != start && IsAllowedByGuide(*seat)) m_LastMoveTowerResult = MoveTower(start->ID, seat->ID);
        // Covers a drop beside the seats, on its own seat, on one the guide forbids and on one
        // that refused. After Ok the tower is left alone: it may be gone or gliding elsewhere.
        if (m_LastMoveTowerResult != MoveTowerResult::Ok) tower->SetRenderPosition(start->Position());
        BattleManager::GetBattle()->GetPlacementManager()->PlayBackAnimation("close");
    }
    Tower::HideAttackRange();
    ClearMarks();
}

// ---- the drop ----

MoveTowerResult TowerMover::MoveTower(int32_t from, int32_t to) {
    Ptr<IBattle> battle = BattleManager::GetBattle();
    if (!battle) return MoveTowerResult::Back;
    Ptr<PlacementArea> start = battle->GetPlacementManager()->GetPlacementArea(from),
                       end = battle->GetPlacementManager()->GetPlacementArea(to);
    if (!start || !end || start == end) return MoveTowerResult::Back;
    // A locked fight seat refuses whatever is dropped, so this comes before any look at the
    // towers.
    if (end->IsFight() && !end->m_Active) return RefuseLocked(*end);

    Ptr<Tower> moved = Tower::GetTower(start->m_TowerId), met = Tower::GetTower(end->m_TowerId);
    if (!moved) return MoveTowerResult::NoTower;
    // The special tower can be dropped but can't receive, not even from another special one.
    if (IsMerging(moved) || IsMerging(met) || (met && met->IsSpecialTower())) return MoveTowerResult::Back;

    // The bin comes before merging and moving, and it takes the special tower, too.
    if (end->m_PlacementType == PlacementType::BackArea) {
        battle->GetTowerMover()->Sell(moved, end);
        return MoveTowerResult::Ok;
    }
    if (met && CanMerge(*moved, *met)) {
        Merge(moved, met);
        return MoveTowerResult::Ok;
    }
    // What remains is moving or swapping, and the special tower does neither: it is merged, sold
    // or goes back.
    if (moved->IsSpecialTower()) return MoveTowerResult::Back;
    // A locked idle seat refuses only while it is empty; one that holds a tower still allows a
    // swap.
    if (!met && !end->m_Active) return RefuseLocked(*end);
    moved->SetArea(end, /*glides=*/true);
    // Towers that don't fit together swap seats, for example levels 3 and 4 of one family.
    if (met) met->SetArea(start, /*glides=*/true);
    return MoveTowerResult::Ok;
}

void TowerMover::Sell(Ptr<Tower> tower, Ptr<PlacementArea> back) {
    const Vector3 besideTheBin(0.3f, 0, 0);  // where the coins rise
    if (Ptr<Node> model = tower->GetShowObj()) {
        // The tower is destroyed below, so a copy of its model flies into the bin in its place,
        // without its particles. If the model hasn't loaded yet, nothing flies.
        const Ref<Node> picture = model->Clone(model->Parent());
        for (const Ref<ParticleSystem>& particles : picture->GetAllBelow<ParticleSystem>()) particles->SetActive(false);
        picture->Add<TowerDestroyCtrl>()->m_TargetPos = back->Position();
    }

    const Ref<Sale> sale = Make<Sale>();
    // Worked out while the tower still exists. The kind of battle is noted as well, so that the
    // money later goes to the right purse.
    sale->refund = RefundFor(*tower);
    sale->isElite = !BattleManager::IsNormal();
    // A refund of 0 marks a sale as booked. Such sales are dropped here, which keeps the list from
    // growing during a long battle.
    std::erase_if(mSales, [](const Ref<Sale>& earlier) { return earlier->refund == 0; });
    mSales.push_back(sale);

    Tower::DestroyTower(tower);
    Settings::SetInt(BackAreaKey, 1);
    RenderAPI::GRenderEvent().OnGainCoin.Invoke(EnumWorldResourceType::Food, back->Position() + besideTheBin,
                                                sale->refund, {sale, &Sale::Book});
}

void TowerMover::Sale::Book() {
    // Taking the amount out makes a second call do nothing. That is needed because both the coins
    // and BookSales may book the same sale.
    const int64_t amount = std::exchange(refund, 0);
    if (amount == 0) return;
    SaveData& save = SaveManager::GetSaveData();
    if (isElite) {
        save.m_BattleData.m_EliteMoney += amount;
        RenderAPI::GRenderEvent().OnMoneyChanged.Invoke();
    } else {
        // Only refunds of normal battles enter the count of recycled money; elite money is kept
        // with the battle's data.
        save.RecycleCopperCount += static_cast<int32_t>(amount);
        MoneyManager::SetResChangeCountByType(EnumWorldResourceType::Food, amount);
    }
    RenderAPI::GRenderEvent().OnGainCoinTip.Invoke(amount, EnumWorldResourceType::Food);
}

void TowerMover::BookSales() {
    for (const Ref<Sale>& sale : std::exchange(mSales, {})) sale->Book();
}

// ---- marks on the towers that it can be dropped on ----

void TowerMover::MarkChoices(const Tower& tower) {
    ClearMarks();
    for (const Ref<Tower>& other : Tower::GetTowers()) {
        if (other == &tower || other->IsSpecialTower() || IsMerging(other)) continue;
        const bool fits = CanMerge(tower, *other);
        // Tells each other tower whether the special one is refused there, so a level that can't
        // be raised shows its limit and a fitting one doesn't.
        if (tower.IsSpecialTower()) RenderAPI::GRenderEvent().OnShowTowerLevelLimit.Invoke(other->GetId(), !fits);
        // Another kind of its family merges, too, but isn't marked.
        const bool isSameKind = tower.IsSpecialTower() || other->GetActorBeanId() == tower.GetActorBeanId();
        if (fits && isSameKind && IsAllowedByGuide(*other->GetArea()))
            mMarks.push_back(BattleManager::GetTemplate("choosen_1", other->GetArea()->Position()));
    }
}

void TowerMover::ClearMarks() {
    for (const Ref<Node>& mark : std::exchange(mMarks, {})) ::Destroy(mark);
    // The limits are switched off at all towers, not just at those that showed one, since no list
    // of them is kept.
    for (const Ref<Tower>& tower : Tower::GetTowers())
        RenderAPI::GRenderEvent().OnShowTowerLevelLimit.Invoke(tower->GetId(), false);
}

}  // namespace TD
