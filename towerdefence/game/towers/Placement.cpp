/*
 * Decides which seats of the map can take towers and shows it by markers and colours. The unlocked
 * fight seats are kept as a set of ids apart from the map, so InitAreaUnlock has to fill it before
 * OnLoadMap first draws the seats of a normal battle. OnLoadMap collects the seats and empties
 * them; after that, whoever changes a seat's tower calls UpdateAreaState to bring its look in
 * line. The back seat stays out of this and has its own lid animation.
 */
#include "towerdefence/game/towers/Placement.h"

#include <set>

#include "engine/draw/Material.h"
#include "engine/world/WorldRenderer.h"
#include "towerdefence/game/battle/BattleManager.h"
#include "towerdefence/game/core/SaveManager.h"

namespace TD {
namespace {

Slot<std::set<int32_t>> openFightSeats;

std::vector<int32_t> SeatsOpenedBy(int32_t stage) {
    Ptr<const t_mapBean> row = t_mapBean::GetConfig(stage);
    return row ? ParseNumbers(row->t_active_area, '+') : std::vector<int32_t>();
}

}  // namespace

void AreaUnlockDataManager::InitAreaUnlock(int32_t lastStage) {
    openFightSeats->clear();
    for (int32_t stage : t_mapBean::GetKeys()) {
        if (stage < 1 || stage > lastStage) continue;
        for (int32_t seat : SeatsOpenedBy(stage)) openFightSeats->insert(seat);
    }
}

int32_t AreaUnlockDataManager::CheckNewActiveArea() {
    int32_t newSeat = NoId;
    for (int32_t seat : SeatsOpenedBy(SaveManager::GetBattleData().m_Stage + 1))
        if (!openFightSeats->contains(seat)) newSeat = seat;
    return newSeat;
}

int32_t AreaUnlockDataManager::StageThatOpens(int32_t seat) {
    for (int32_t stage : t_mapBean::GetKeys())
        if (std::ranges::count(SeatsOpenedBy(stage), seat) > 0) return stage;
    return NoId;
}

// ---- the back seat ----

void BackAreaEff::PlayBackAnimation(const std::string& ani) {
    // The name is stored and compared in one step: asking again for the current animation changes
    // nothing. As it starts out as "close", a first "close" is ignored too.
    if (std::exchange(mAnimation, ani) == ani) return;
    for (const Ref<Animator>& animator : GetNode()->GetAllBelow<Animator>()) animator->Play(ani);
    StartRoutine(ShowEffectAfter(ani == "close" ? m_CloseDelayEff : m_OpenDelayEff), "effect");
}

Routine BackAreaEff::ShowEffectAfter(float seconds) {
    co_await Wait::Seconds{seconds};
    ShowEffect();
}

void BackAreaEff::ShowEffect() {
    // Reads the animation of now, not that of when the wait began, so a late routine can't show
    // the effect on a closed lid.
    if (m_Eff) m_Eff->SetActive(mAnimation == "open");
}

// ---- all seats ----

const RefList<PlacementArea>& PlacementAreaList::Collect() {
    // Seats that are gone are dropped first, so that a list with nothing else in it counts as
    // empty and is filled anew.
    std::erase_if(Areas, [](const Ref<PlacementArea>& seat) { return !seat; });
    if (Areas.empty()) Areas = GetNode()->GetAllBelow<PlacementArea>(/*inactiveToo=*/true);
    return Areas;
}

void PlacementManager::OnLoadMap(Ptr<Node> map) {
    mAreas = map->GetBelow<PlacementAreaList>(/*inactiveToo=*/true);
    // Collect comes first, as GetPlacementAreas reads the list without filling it; the first idle
    // id must be known before the loop, where UpdateIdleSeat counts from it.
    const RefList<PlacementArea>& seats = mAreas->Collect();
    if (const RefList<PlacementArea> idle = GetPlacementAreas(PlacementType::IdleArea); !idle.empty())
        mFirstIdleId = idle[0]->ID;

    for (const Ref<PlacementArea>& seat : seats) {
        seat->m_TowerId = NoId;
        if (Ptr<BoxCollider> box = seat->Get<BoxCollider>()) box->Size = {2.5f, 0.5f, 2.5f};  // seats are scaled to 0.4
        if (seat->m_PlacementType == PlacementType::BackArea) {
            mBackArea = seat;
            seat->m_Active = true;
        }
        UpdateAreaState(seat);
    }
}

void PlacementManager::UpdateAreaState(Ptr<PlacementArea> area) {
    if (!area || area->m_PlacementType == PlacementType::BackArea) return;
    if (area->IsFight())
        UpdateFightSeat(*area);
    else
        UpdateIdleSeat(*area);
}

void PlacementManager::UpdateFightSeat(PlacementArea& seat) {
    const bool isOpen = !BattleManager::IsNormal() || openFightSeats->contains(seat.ID);
    // A seat that is active stays so here, even if the set lacks it.
    seat.m_Active |= isOpen;  // a new one is shown open before its stage begins
    if (seat.m_WaitTowerEff) seat.m_WaitTowerEff->SetActive(isOpen && seat.m_TowerId == NoId);
    Tint(seat.m_LockTowerEff, seat.m_Active);
}

void PlacementManager::UpdateIdleSeat(PlacementArea& seat) {
    // With the first idle id at 101 and a count of 3, seats 101 to 103 are active and 104 is
    // locked.
    seat.m_Active = !BattleManager::IsNormal() ||
                    seat.ID - mFirstIdleId < SaveManager::GetSaveData().m_TowerResearch.m_IdleAreaCount;
    if (seat.m_LockTowerEff) seat.m_LockTowerEff->SetActive(!seat.m_Active);
    Tint(seat.m_WaitTowerEff, seat.m_Active);
}

void PlacementManager::Tint(Ptr<Node> marker, bool isActive) {
    if (!marker) return;
    for (const Ref<WorldRenderer>& part : marker->GetAllBelow<WorldRenderer>(/*inactiveToo=*/true))
        part->OwnMaterial()->SetColor("_Color", isActive ? mAreas->m_Active_Color : mAreas->m_Inactive_Color);
}

void PlacementManager::PlayBackAnimation(const std::string& ani) {
    if (Ptr<BackAreaEff> lid = mBackArea ? mBackArea->GetNode()->GetBelow<BackAreaEff>() : nullptr)
        lid->PlayBackAnimation(ani);
}

const RefList<PlacementArea>& PlacementManager::GetAllAreas() const {
    // Lets a reference be returned before a map is loaded.
    static const RefList<PlacementArea> none;
    return mAreas ? mAreas->Areas : none;
}

RefList<PlacementArea> PlacementManager::GetPlacementAreas(PlacementType type) const {
    // A copy, so that sorting out other types leaves the map's own list whole.
    RefList<PlacementArea> seats = GetAllAreas();
    std::erase_if(seats, [type](const Ref<PlacementArea>& seat) { return seat->m_PlacementType != type; });
    return seats;
}

Ptr<PlacementArea> PlacementManager::GetPlacementArea(int32_t id) const {
    for (const Ref<PlacementArea>& seat : GetAllAreas())
        if (seat->ID == id) return seat;
    return nullptr;
}

}  // namespace TD
