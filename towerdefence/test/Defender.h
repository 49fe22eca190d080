/*
 * Runs a battle without its windows and plays it by simple rules. Making a Defender starts the
 * battle and updates it every frame; its calls to the windows are written down in Heard, and
 * destroying the Defender ends the battle. Arm() is separate: it works on whichever battle is
 * running, and only moves, buys and sells towers.
 */
#pragma once
// For tests and the benchmark: a battle without windows, and a player who does the obvious.

#include "app/KelSystemManager.h"
#include "engine/time/Timer.h"
#include "towerdefence/TDSystem.h"
#include "towerdefence/game/core/MoneyManager.h"
#include "towerdefence/game/core/SaveManager.h"
#include "towerdefence/game/entry/Main.h"
#include "towerdefence/game/monsters/DamageCal.h"
#include "towerdefence/game/towers/Tower.h"
#include "towerdefence/game/ui/RenderAPI.h"

namespace TD {

class Defender : public Counted {
public:
    explicit Defender(BattleType type) {
        Main::GameMainObject();
        BattleManager::Init(type);
        mFrames = Timer::EveryFrame(&BattleManager::UpdateRender);
    }
    // The battle is destroyed in the body, and mFrames is released only after it, as members are.
    ~Defender() override { BattleManager::Destroy(); }

    // The listener names this object as its owner, so it is added once the object is made and not
    // in the constructor.
    void OnMade() override {
        RenderAPI::GRenderEvent().OnCallFunction.AddListener(
            {this, [this](const std::string& event, const std::string& data) {
                 Heard.push_back(event + data);
                 return std::string();
             }});
    }

    std::vector<std::string> Heard;  // "StartGame", "BattleResulttrue" ...

    // Spends all he has: he merges what he can, and puts the strongest on the fight seats.
    static void Arm() {
        // A tower is paid for only after it stands on a seat. If no seat is free, the weakest is
        // sold and the draw is tried once more; failing that, the buying ends. The moves after the
        // loop place the last tower bought.
        while (MoneyManager::HasEnoughCopperToGetTower()) {
            while (Move(BestMove())) {
            }
            if (!Tower::CreateRandom() && !(Sell() && Tower::CreateRandom())) break;
            MoneyManager::PayForTower();
        }
        while (Move(BestMove())) {
        }
    }

    struct Way {
        int32_t from, to;  // seats
    };
    // Merges come before moves. Both orders of a pair are tried, and one that leads from a fight
    // seat to a waiting one is passed over, so the merged tower ends up fighting.
    static std::optional<Way> BestMove() {
        for (const Ref<Tower>& from : Tower::GetTowers())
            for (const Ref<Tower>& to : Tower::GetTowers())
                if (from != to && from->GetFamily() == to->GetFamily() && from->GetLevel() == to->GetLevel() &&
                    to->GetArea()->IsFight() >= from->GetArea()->IsFight())
                    return Way{from->GetArea()->ID, to->GetArea()->ID};

        for (const Ref<PlacementArea>& seat : Seats().GetPlacementAreas(PlacementType::FightArea))
            for (const Ref<Tower>& waiting : Tower::GetTowers()) {
                // Only a strictly stronger tower takes a fight seat: a 3 replaces a 2, but not
                // another 3. Otherwise two equal towers would change places for ever and Arm()
                // would not end.
                Ptr<Tower> there = Tower::GetTower(seat->m_TowerId);
                if (seat->m_Active && !waiting->GetArea()->IsFight() &&
                    (!there || there->GetLevel() < waiting->GetLevel()))
                    return Way{waiting->GetArea()->ID, seat->ID};
            }
        return {};
    }

private:
    static PlacementManager& Seats() { return *BattleManager::GetBattle()->GetPlacementManager(); }
    static bool Move(std::optional<Way> way) {
        return way && TowerMover::MoveTower(way->from, way->to) == MoveTowerResult::Ok;
    }

    // Needs at least one tower; of several equally weak ones the first goes. The sale is booked at
    // once, so its money is there before the next purchase.
    static bool Sell() {
        const Ref<Tower> weakest =
            *std::ranges::min_element(Tower::GetTowers(), {}, [](const auto& each) { return each->GetLevel(); });
        const bool sold = Move(Way{weakest->GetArea()->ID, Seats().GetBackArea()->ID});
        BattleManager::GetBattle()->GetTowerMover()->BookSales();
        return sold;
    }

    Disposable mFrames;
};

}  // namespace TD
