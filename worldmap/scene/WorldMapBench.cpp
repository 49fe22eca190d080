// The world map of the shipped content: loading it, and frames in which the player drags it, without their picture.

#include "devserver/GameAtHome.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/draw/Frame.h"
#include "engine/test/Beside.h"
#include "foundation/basic/Agent.h"
#include "foundation/utils/time/TimeHelper.h"
#include "login/session/SessionSystem.h"
#include "player/weather/WeatherDataProvider.h"
#include "ui/core/UIManager.h"
#include "worldmap/core/WorldMapDataController.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/core/tiles/TileModelManager.h"
#include "worldmap/marches/control/WorldMapMarchController.h"
#include "worldmap/scene/BigMapLayer.h"
#include "worldmap/singlepvp/SinglePVPClouds.h"
#include "worldmap/territory/influence/WorldMapAllianceAreaInfluenceController.h"
#include "worldmap/tilemap/TileMapBridge.h"
#include "worldmap/weather/WorldMapWeatherController.h"

namespace {

// Plays from the start of the game until the map is reached, all in the constructor, so that a
// benchmark's own code begins on the map.
struct GameOnTheMap : GameAtHome {
    GameOnTheMap() {
        Systems().WorldMap()->EnterWorldWithCheck();
        PlayUntil("map");
    }
};

// Measures a whole life of the ground: loading, choosing the tiles around one place, unloading.
// Unloading belongs to the loop, so each round starts without a map. The bridge is used on its
// own, without BigMapLayer, so the map's controllers have no part in the time.
void LoadTheWorldMap(benchmark::State& state) {
    GameAtHome game;
    Ref<TileMapBridge> map = Make<TileMapBridge>();
    for (auto _ : state) {
        map->LoadTileMap(Agent::scenes(), "WorldMap");
        map->SetViewportWorldCenter({600, 600});
        map->RefreshTilesInViewport();
        map->Unload();
    }
}
BENCHMARK(LoadTheWorldMap)->Unit(benchmark::kMillisecond);

// Fields and monsters on every fourth tile of a square around the player's city, and marches all over its middle.
void Populate(int32_t tiles, int32_t marches) {
    WorldMapSystem& world = *Systems().WorldMap();
    const RapidVector2Int home = world.GetHomePosition();
    const auto pointAt = [home](int32_t dx, int32_t dy) {
        return WorldMapSpec::LogicPositionToLocationId({home.x + dx, home.y + dy});
    };
    // The smallest square that holds them all: 1000 tiles need a side of 32, and the first lies at
    // x = y = -16. With no tiles the side is 0, but then the loop that divides by it doesn't run.
    const int32_t side = static_cast<int32_t>(std::ceil(std::sqrt(tiles)));
    std::vector<DevValue> told;
    for (int32_t i = 0; i < tiles; ++i) {
        const int32_t x = i % side - side / 2, y = i / side - side / 2;
        // Leaves out the nine places with x and y from -1 to 1, so 1000 tiles become 991.
        if (std::abs(x) < 2 && std::abs(y) < 2) continue;  // his city
        // The two kinds alternate like the squares of a chessboard. An odd negative sum leaves -1,
        // which counts as true just as 1 does.
        DevValue tile = (x + y) % 2 ? DevValue{{"t", 3}, {"t1", "3"}, {"l", 2}}
                                    : DevValue{{"t", 9}, {"t1", "900001"}, {"mchp", 500}, {"mmhp", 1000}};
        told.push_back(tile.Merge({{"i", pointAt(2 * x, 2 * y)}}));
    }
    world.DataController().OnWorldGetResponse(
        DevValue{{"serverId", 1}, {"new_points", DevValue::List(told)}}.ToObject());

    // Every march began half an hour ago and ends in half an hour, so none arrives while the
    // frames are measured.
    constexpr int64_t hour = 3'600'000;
    const int64_t now = TimeHelper::GetWorldTimestampInMilliSec();
    for (int32_t i = 0; i < marches; ++i) {
        // The different factors and remainders scatter the ends but give the same marches in every
        // run. March 10 goes from (-21, 21) to (-2, 6), counted from his city.
        const DevValue march{{"uuid", std::to_string(i)},
                             {"ouid", "200002"},
                             {"oType", 2},
                             {"mType", 6},
                             {"sType", 0},
                             {"tType", 9},
                             {"sp", pointAt(i * 7 % 61 - 30, i * 11 % 59 - 30)},
                             {"dp", pointAt(i * 13 % 53 - 26, i * 17 % 47 - 23)},
                             {"st", now - hour / 2},
                             {"et", now + hour / 2},
                             {"mt", hour},
                             {"army", DevValue::List({DevValue{{"armId", i % 4}, {"total", 5000}},
                                                      DevValue{{"armId", (i + 1) % 4}, {"total", 5000}}})}};
        world.MarchController().ProcessWorldMarchPush(EnumMarchDataSource::PushInit, march.ToObject());
    }
}

// Fortresses of two alliances around his city, whose ground overlaps, and super weapons among them.
SFSObject Territory(int32_t areas, int32_t weapons) {
    constexpr int32_t aRow = 20;
    const RapidVector2Int home = Systems().WorldMap()->GetHomePosition();
    std::vector<DevValue> told;
    const auto add = [&](int32_t type, RapidVector2Int way, const DevValue& more) {
        // The position also serves as the building's id, so no two buildings may share a place.
        const int64_t point = WorldMapSpec::LogicPositionToLocationId(home + way);
        told.push_back(DevValue{{"t", type}, {"i", point}, {"tuid", std::to_string(point)}, {"tlv", 1}}.Merge(more));
    };
    // Rows of 20, with 3 tiles between neighbours and 5 between rows: number 23 stands at (-21,
    // -20) from his city. Every third one belongs to a2, the others to a1.
    for (int32_t i = 0; i < areas; ++i)
        add(14, {i % aRow * 3 - 30, i / aRow * 5 - 25},
            {{"taid", i % 3 ? "a1" : "a2"}, {"trange", 9}, {"tstat", 2}, {"3dst", 1'000 + i * 7 % 199}});
    // Fortresses stand in columns whose offset is a multiple of 3. These offsets, 6 times a number
    // less 29, never are, so no weapon lands on a fortress.
    for (int32_t i = 0; i < weapons; ++i)
        add(42, {i % 10 * 6 - 29, i / 10 * 9 - 23},
            {{"taid", i % 3 ? "a1" : "a2"},
             {"tsid", 774300},
             {"tstat", 2},
             {"trd", 5},
             {"tet", 2'000'000'000},
             {"tef", "1826;10"}});
    return DevValue{{"serverId", 1}, {"new_points", DevValue::List(told)}}.ToObject();
}

// Each frame moves the ground by a quarter of a tile, there and back over some screens around his city. The server,
// which shares this thread, sends no tiles, so the map holds only those of the arguments. The alliances' property
// arrives in the first measured frame.
void DragTheWorldMap(benchmark::State& state) {
    GameOnTheMap game;
    game.Server().Handle("world.get", [](DevPlayer&, const SFSObject&) { return DevValue{{"serverId", 1}}; });
    const auto settle = [] {
        // At least 100 frames, and more as long as tiles are still shelved.
        for (int i = 0; i < 100 || Systems().WorldMap()->Tiles().ShelvedCount() > 0; ++i) Engine::RunFrame();
    };
    // Tiles that came with the entering are worked off first, so that none of them turns up after
    // the map has been cleared.
    settle();
    Systems().WorldMap()->ClearMapDataForSwitching();
    Populate(static_cast<int32_t>(state.range(0)), static_cast<int32_t>(state.range(1)));
    settle();
    UIManager::BackToUIMain();  // the gifts of the day lie over the map

    constexpr int framesOfADrag = 30, dragsOfAWay = 4;
    const Vector2 bare{Screen::Size() * 0.25f};  // nothing of the main screen stands from here up
    int frame = 0;
    const auto drag = [&] {
        // A drag presses at step 0, moves from 1 to 28 and lifts at 29. The finger covers 29 * 25
        // = 725 pixels, upwards from `bare` or back towards it.
        const int step = frame % framesOfADrag;
        // Starting half a way in makes the view swing around its start: drags 0 and 1 go forth, 2
        // to 5 back, 6 to 9 forth again.
        const bool back = (frame++ / framesOfADrag + dragsOfAWay / 2) / dragsOfAWay % 2;
        const Vector2 finger = bare + Vector2(0, static_cast<float>(back ? framesOfADrag - step : step) * 25);
        if (step == 0)
            Input::FingerDown(finger);
        else if (step < framesOfADrag - 1)
            Input::FingerMove(finger);
        else
            Input::FingerUp(finger);
        // The finger's event is handled before the clock starts, so only the frame itself is
        // counted.
        const double start = OwnSeconds();
        Engine::RunFrame();
        return OwnSeconds() - start;
    };
    const auto center = [] { return Systems().WorldMap()->TargetLayer->CurrentViewportCenterLogicPos; };
    const RapidVector2Int start = center();
    bool wentAway = false;
    // Eight drags: two forth, four back, two forth, which is one full swing and ends where it
    // began.
    while (frame < 2 * dragsOfAWay * framesOfADrag) {  // models are loaded, and the pools fill
        drag();
        wentAway |= center() != start;
    }
    // A map that stands still would give splendid times, so the view must have left its start. It
    // must also have come back to within 3 tiles of it, as the length is squared.
    if (!wentAway || (center() - start).sqrMagnitude() > 9)
        return state.SkipWithError("the finger doesn't move the map");

    const SFSObject territory = Territory(static_cast<int32_t>(state.range(2)), static_cast<int32_t>(state.range(3)));
    const double before = OwnSeconds();
    Systems().WorldMap()->DataController().OnWorldGetResponse(territory);
    // Handling the reply and drawing the next frame count as one frame. It lies outside the loop,
    // so it can show up in longest_us but not in the average.
    double longest = OwnSeconds() - before + drag();
    for (auto _ : state) longest = std::max(longest, drag());
    state.counters["longest_us"] = longest * 1e6;
    state.counters["stored_tiles"] = static_cast<double>(Systems().WorldMap()->Tiles().Count());
    state.counters["borders"] = static_cast<double>(Systems().WorldMap()->AllianceAreaInfluence().Borders().Count());
    state.counters["lines"] =
        static_cast<double>(Systems().WorldMap()->MarchController().MarchLineArrowPathManager.LineCount());
}
// 6000 frames are 200 drags or 25 full swings, so every row covers the same way. The rows are
// meant to be compared: the last two differ only in how many tiles are stored.
BENCHMARK(DragTheWorldMap)
    ->ArgNames({"tiles", "marches", "areas", "weapons"})
    ->Args({0, 0, 0, 0})
    ->Args({0, 0, 200, 50})
    ->Args({1'000, 0, 0, 0})
    ->Args({1'000, 0, 200, 50})
    ->Args({1'000, 200, 0, 0})
    ->Args({100'000, 200, 0, 0})
    ->Iterations(6000)
    ->Unit(benchmark::kMicrosecond);

// Microseconds of a frame in which the map moves by a quarter of a tile, there and back around that place. The server
// tells of no tiles.
double DragAround(GameAtHome& game, RapidVector2Int middle, const std::function<void()>& onMap = {}) {
    game.Server().Handle("world.get", [](DevPlayer&, const SFSObject&) { return DevValue{{"serverId", 1}}; });
    Systems().WorldMap()->EnterWorldWithCheck(middle.x, middle.y);
    game.PlayUntil("map");
    // Runs before the 100 frames, so that whatever it starts to load has time to arrive before the
    // clock starts.
    if (onMap) onMap();
    for (int i = 0; i < 100; ++i) Engine::RunFrame();

    BigMapLayer& map = *Systems().WorldMap()->TargetLayer;
    constexpr int frames = 4000;
    const double start = OwnSeconds();
    for (int i = 0; i < frames; ++i) {
        // Falls from 20 to 0 in 80 frames and rises again in the next 80, so 4000 frames make 25
        // rounds.
        const float away = static_cast<float>(std::abs(i % 160 - 80)) / 4;
        // A step is 0.25 on both axes, about 0.35 units, so BigMapLayer's distance of 1 unit is
        // passed in about every third frame.
        map.MoveFocusToWorldPosition(map.LogicToWorld(middle) + Vector2{away, away});
        Engine::RunFrame();
    }
    return (OwnSeconds() - start) / frames * 1e6;
}

// `with` is the frame with the effect. As the effect costs time, times_faster is expected below 1:
// 500 microseconds with it and 400 without give 0.8.
void ReportDrags(benchmark::State& state, double with, double without) {
    state.counters["ours_us"] = with;
    state.counters["peer_us"] = without;
    state.counters["times_faster"] = without / with;
}

// The same way over the same ground, with and without clouds. His explorer has been all over it, so that half of it is
// open.
void DragUnderClouds(benchmark::State& state) {
    const auto drags = [](UserSession::EnumCrossServerState field) {
        GameAtHome game;
        constexpr RapidVector2Int middle{200, 200};
        constexpr int32_t reach = 24, apart = 12;
        // Must be set before the map is entered, since BigMapLayer chooses the ground and connects
        // the clouds by it.
        User().CrossServerState = field;
        DevValue explored = DevValue::Object();
        int32_t time = 0, edge = -reach;
        // Five columns, each walked in the opposite direction to the one before: (-24, -24), (-24,
        // 24), (-12, 24), (-12, -24) and so on, ten points numbered in the order of the way.
        for (int32_t x = -reach; x <= reach; x += apart, edge = -edge)  // to and fro
            for (const int32_t y : {edge, -edge})
                explored[std::to_string(++time)] =
                    WorldMapSpec::LogicPositionToLocationId(middle + RapidVector2Int{x, y});
        Systems().WorldMap()->SinglePVPCloudController().ParsePushInit(DevValue{{"b_r_e", explored}}.ToObject());
        return DragAround(game, middle);
    };
    for (auto _ : state) {
        const double with = drags(UserSession::EnumCrossServerState::SinglePVP);
        // NationWar loads the same ground as SinglePVP but gets no clouds, so the clouds make the
        // difference.
        ReportDrags(state, with, drags(UserSession::EnumCrossServerState::NationWar));
    }
}
BENCHMARK(DragUnderClouds)->Iterations(1)->Unit(benchmark::kMillisecond);

void DragInTheRain(benchmark::State& state) {
    const auto drags = [](EnumWeatherType weather) {
        GameAtHome game;
        // Entering the map sets a weather of its own, so the wanted one is set once the map has
        // been reached.
        return DragAround(game, Systems().WorldMap()->GetHomePosition(),
                          [weather] { Systems().WorldMap()->WeatherController().SetWeatherType(weather); });
    };
    for (auto _ : state) {
        const double with = drags(EnumWeatherType::Weather_Rain);
        ReportDrags(state, with, drags(EnumWeatherType::Weather_None));
    }
}
BENCHMARK(DragInTheRain)->Iterations(1)->Unit(benchmark::kMillisecond);

// A reply with 400 of them, until all are drawn.
void PointsOfTheToySoldiers(benchmark::State& state) {
    GameOnTheMap game;
    constexpr int32_t aRow = 20, count = 400;
    WorldMapSystem& world = *Systems().WorldMap();
    game.Server().Handle("world.get", [](DevPlayer&, const SFSObject&) { return DevValue{{"serverId", 1}}; });
    // Set only after entering, so the ground has already been chosen and both replies are drawn on
    // the same one.
    User().CrossServerState = UserSession::EnumCrossServerState::ToySoldierHq;
    const auto reply = [&](int32_t type, const char* list) {
        DevValue tiles = DevValue::List();
        for (int32_t i = 0; i < count; ++i) {
            // Both kinds take the same places, 20 to a row and 2 tiles apart: number 45 stands at
            // (10, 4) from his city.
            const RapidVector2Int place = world.GetHomePosition() + RapidVector2Int{i % aRow * 2, i / aRow * 2};
            DevValue& tile = tiles.Add({{"t", type}, {"i", WorldMapSpec::LogicPositionToLocationId(place)}});
            if (type == 1)
                tile.Merge({{"uid", std::to_string(i)}, {"o", "Lord"}, {"l", 20}});
            else
                tile["t_s_h_b"] = {{"index", i + 1}, {"type", 1}, {"ad", Format("{0};{1}", i, i + 2)}};
        }
        return DevValue{{"serverId", 1}, {"new_points", DevValue::List()}, {list, tiles}}.ToObject();
    };
    const auto show = [&](const SFSObject& told) {
        // Without clearing, later rounds would find the tiles of the round before still there.
        world.ClearMapDataForSwitching();
        world.DataController().OnWorldGetResponse(told);
        while (world.Tiles().ShelvedCount() > 0) Engine::RunFrame();
        // One more frame, so that the tiles which left the shelf last are drawn as well.
        Engine::RunFrame();
    };
    // Both replies are built once, outside the measured calls. Common cities at the same places
    // are the yardstick for the points.
    const SFSObject points = reply(104, "t_s_h_building"), cities = reply(1, "new_points");
    Beside(state, [&] { show(points); }, [&] { show(cities); });
}
BENCHMARK(PointsOfTheToySoldiers)->Iterations(20)->Unit(benchmark::kMillisecond);

void ThePictureOfTheWorldMap(benchmark::State& state) {
    GameOnTheMap game;
    // No frame of the game runs between the captures, so each one shows the same moment.
    for (auto _ : state) benchmark::DoNotOptimize(Frame::Capture());
}
BENCHMARK(ThePictureOfTheWorldMap)->Iterations(50)->Unit(benchmark::kMillisecond);

}  // namespace
