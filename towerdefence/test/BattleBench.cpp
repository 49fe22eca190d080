// A frame of a battle that isn't drawn, with 20 towers, beside one plain loop over the same distances; the same with
// wounded monsters, drawn without a graphics card; and the longest one at the end of a stage, which should stay under
// 2.5 ms.
#include "devserver/GameAtHome.h"
#include "engine/device/Screen.h"
#include "engine/draw/Window.h"
#include "engine/test/Beside.h"
#include "towerdefence/test/Defender.h"

namespace {

// Nobody dies, and for each monster that nears the end another sets out.
class Procession {
public:
    explicit Procession(size_t count) : count(count) {
        TD::IBattle& battle = *TD::BattleManager::GetBattle();
        battle.GetMonsterSpawManager()->Destroy();
        if (!battle.IsStarted()) battle.BattleStart();
        while (frames < framesOnTheWay) Frame();
    }
    void Frame() {
        using TD::Monster;
        for (size_t due = (frames + 1) * count / framesOnTheWay - frames * count / framesOnTheWay; due > 0; --due) {
            if (Monster::GetMonsters().size() == count) Monster::Remove(Monster::GetMonsters().front());
            Monster::Create({.m_MonsterCfgId = 101, .m_HP = 1e9});
        }
        ++frames;
        Engine::RunFrame();
    }

private:
    static constexpr size_t framesOnTheWay = 600;
    size_t count, frames = 0;
};

void TowerDefenceFrame(benchmark::State& state) {
    using namespace TD;
    GameAtHome game;
    Systems().TDSys()->BattleDataManager->ParseDataFromServer(SFSObject::FromJson(R"({"c_l": 1, "turrets": []})"));
    const Ref<Defender> defender = Make<Defender>(BattleType::Normal);
    while (defender->Heard.empty()) Engine::RunFrame();

    // More seats than a map has, beside the first fight seat.
    IBattle& battle = *BattleManager::GetBattle();
    Ptr<Node> first = battle.GetPlacementManager()->GetPlacementArea(17)->GetNode();
    for (int32_t i = 0; i < 20; ++i) {
        Ptr<PlacementArea> seat = first->Clone(first->Parent())->Get<PlacementArea>();
        seat->ID = 100 + i;
        seat->GetNode()->SetPosition(first->Position() +
                                     Vector3(static_cast<float>(i % 5 - 2), 0, static_cast<float>(i / 5 - 2)));
        battle.GetPlacementManager()->GetPlacementAreaList()->Areas.push_back(seat);
        Tower::CreateTower({.m_AreaId = seat->ID, .m_Level = 1, .m_CfgId = 1001 + i % 4 * 1000, .m_TowerId = i});
    }

    Procession procession(static_cast<size_t>(state.range(0)));
    std::vector<Vector3> towers, monsters;
    for (const Ref<Tower>& tower : Tower::GetTowers()) towers.push_back(tower->GetPosition());
    for (const Ref<Monster>& monster : Monster::GetMonsters()) monsters.push_back(monster->GetHitPoint());
    const auto frame = [&] { procession.Frame(); };
    Beside(state, frame, [&] {
        int inRange = 0;
        for (const Vector3& tower : towers)
            for (const Vector3& monster : monsters) inRange += Distance(tower, monster) < 2.5f;
        benchmark::DoNotOptimize(inRange);
    });
    if (!battle.IsStarted()) state.SkipWithError("the battle has ended");
}
BENCHMARK(TowerDefenceFrame)->Arg(50)->Arg(150)->Arg(500);

void ADrawnBattle(benchmark::State& state) {
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    GameAtHome game;
    Window::Open("Kel", Screen::Width(), Screen::Height());
    Systems().TDSys()->EnterTowerGame(/*showHangUpAlert=*/false);
    game.PlayUntil("tower");
    Procession procession(static_cast<size_t>(state.range(0)));
    double all = 0;
    for (auto _ : state) {
        for (const Ref<TD::Monster>& monster : TD::Monster::GetMonsters())
            if (monster->IsLoadedMonster() && monster->GetHp() == monster->GetMaxHp())
                monster->SetHp(monster->GetMaxHp() / 2);
        const double start = OwnSeconds();
        procession.Frame();
        all += OwnSeconds() - start;
    }
    state.counters["frame_ms"] = all / static_cast<double>(state.iterations()) * 1e3;
    if (!TD::BattleManager::GetBattle()->IsStarted()) state.SkipWithError("the battle has ended");
}
BENCHMARK(ADrawnBattle)->Arg(50)->Arg(150)->Iterations(200);

// The victory's window and music, the rewards that fly, and the next wave: each time the first since the start.
void TheEndOfAStage(benchmark::State& state) {
    double least = 1;
    for (auto _ : state) {
        GameAtHome game;
        Systems().TDSys()->EnterTowerGame(/*showHangUpAlert=*/false);
        game.PlayUntil("tower");
        while (!TD::BattleManager::GetBattle()->IsStarted()) Engine::RunFrame();
        TD::BattleManager::GetBattle()->BattleResult(true);
        double longest = 0;
        for (int frame = 0; frame < 240; ++frame) {
            const double start = OwnSeconds();
            Engine::RunFrame();
            longest = std::max(longest, OwnSeconds() - start);
        }
        least = std::min(least, longest);
    }
    state.counters["longest_us"] = least * 1e6;
}
BENCHMARK(TheEndOfAStage)->Iterations(3)->Unit(benchmark::kMillisecond);

}  // namespace
