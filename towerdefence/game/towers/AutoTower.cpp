/*
 * At most every half second, this starts one merge in each family that has two idle towers of the
 * same level outside the fight area. The younger glides to the older, and on its arrival Finish
 * counts the merge and lets the older absorb it. No round starts while a tower is still gliding.
 */
#include "towerdefence/game/towers/AutoTower.h"

#include "engine/time/Clock.h"
#include "towerdefence/game/core/SaveManager.h"
#include "towerdefence/game/towers/Tower.h"

namespace TD {

void AutoTower::Update() {
    constexpr float betweenRounds = 0.5f;
    Tower::SubAutoTowerTimeLeft(FrameMs());
    if (BattleManager::IsNormal() && Tower::GetAutoTowerTimeLeft() <= 0) return;

    mSinceLastRound += static_cast<float>(Clock::FrameTime());
    const auto isMerging = [](const Ref<Tower>& tower) { return tower->GetState() == TowerState::AutoTower; };
    // The time goes on adding up during a merge, so a round that is overdue starts as soon as the
    // last tower has arrived.
    if (mSinceLastRound < betweenRounds || std::ranges::any_of(Tower::GetTowers(), isMerging)) return;
    mSinceLastRound = 0;
    Guard("the automatic merging", [] {
        for (int32_t family = 0; family < Family::Count; ++family) MergeLowestPair(family);
    });
}

bool AutoTower::HasPair() {
    for (int32_t family = 0; family < Family::Count; ++family)
        if (LowestPair(family).to) return true;
    return false;
}

AutoTower::Pair AutoTower::LowestPair(int32_t family) {
    std::map<int32_t, RefList<Tower>> waiting;  // by level
    for (const Ref<Tower>& tower : Tower::GetTowers())
        if (tower->GetFamily() == family && tower->GetState() == TowerState::Idle && !tower->GetArea()->IsFight())
            waiting[tower->GetLevel()].push_back(tower);

    // The map goes from the lowest level up: with levels 1, 2, 2, 3 and 3, the two of level 2 are
    // taken.
    for (auto& [level, towers] : waiting) {
        if (towers.size() < 2) continue;
        // The lower id counts as the older and stays: of 7 and 4, tower 7 glides to 4.
        if (towers[0]->GetId() > towers[1]->GetId()) std::swap(towers[0], towers[1]);
        return {towers[0], towers[1]};
    }
    return {};
}

void AutoTower::MergeLowestPair(int32_t family) {
    constexpr float glideSeconds = 0.3f;
    // The younger keeps the call until it arrives, so the call must not keep the younger.
    if (const auto [to, from] = LowestPair(family); to)
        from->SetAutoTower(to, glideSeconds, {from, [from = from.Raw(), to = to] { Finish(from, to); }});
}

void AutoTower::Finish(Ptr<Tower> from, Ptr<Tower> to) {
    SaveManager::GetSaveData().QuestData.CountComposeTowerNum();
    to->Absorb(from);
    to->AutoTowerFinish();
}

}  // namespace TD
