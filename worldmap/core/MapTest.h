/*
 * Lets tests act on the map from two sides. Enter, Visit and TapTile go through the scene and the
 * screen as a player does, while Tell, Push and Change bring in data as if from the server. The
 * map must have been entered before tiles are looked up or tapped. Most helpers run some frames at
 * the end, so that their effects can be checked at once; Tell doesn't, so its callers do that
 * themselves.
 */
#pragma once
// The fixture of tests that play on the world map, around the settled player's city.

#include "devserver/PlayTest.h"
#include "devserver/features/worldmap/DevMarches.h"
#include "devserver/features/worldmap/WorldHandlers.h"
#include "scene/core/SceneSystem.h"
#include "worldmap/core/WorldMapDataController.h"
#include "worldmap/core/tiles/TileModelManager.h"
#include "worldmap/scene/BigMapLayer.h"

class MapTest : public PlayTest {
protected:
    // As content/server/worldmap/worldmap.json places them; nothing stands at the last one.
    static constexpr RapidVector2Int home{563, 655}, field{565, 657}, monster{563, 657}, faraway{100, 100};

    static WorldMapSystem& World() { return *Systems().WorldMap(); }
    static TileModelManager& Tiles() { return World().Tiles(); }
    template <class Model = BaseTileModel>
    static Ref<Model> At(RapidVector2Int place) {
        return Cast<Model>(Tiles().GetModelByLogicPositionWithRangeCheck(place));
    }
    static DevValue Tile(RapidVector2Int place, int32_t type, const DevValue& more = {}) {
        return DevValue{{"t", type}, {"i", DevWorld::PointOf(place)}}.Merge(more);
    }
    // Hands the client a reply to "world.get" that nobody asked for. The dev server's own world
    // stays as it is, unlike with Change.
    static void Tell(const std::vector<DevValue>& tiles, const std::vector<DevValue>& gone = {}) {
        World().DataController().OnWorldGetResponse(DevValue{
            {"serverId", 1},
            {"new_points", DevValue::List(tiles)},
            {"empty_points", DevValue::List(gone)}}.ToObject());
    }
    static void Enter() {
        World().EnterWorldWithCheck();
        Arrive(SceneType::BigMap);
        Frames(10);
    }
    static void Visit(RapidVector2Int place) {
        World().EnterWorldWithCheck(place.x, place.y);
        Arrive(SceneType::BigMap);
        Run(2);
    }
    static void Leave() {
        Systems().Scene()->TrySwitchScene(SceneType::Home);
        Arrive(SceneType::Home);
    }
    void SendTroopsTo(RapidVector2Int place, int32_t soldiers = 500) {  // they are there at once
        DevMarches::Send(Player(),
                         {.Point = DevWorld::PointOf(place), .Soldiers = {{107000, soldiers}}, .IsAtOnce = true});
        Run(2);
    }
    void Push(const std::string& name, const DevValue& data) {
        Player().Push(name, data);
        Frames(3);
    }

    // Windows are closed first, as they could catch the tap. The tile's place on the screen is
    // worked out only after the view has moved there, and the last wait gives the pop-up time to
    // open.
    static void TapTile(RapidVector2Int place) {
        CloseWindows();
        World().EnterWorldWithCheck(place.x, place.y);
        Run(0.3);
        TapAt(OnScreen(World().TargetLayer->GetTileCenterInWorld(place, 1, 0)));
        Run(0.8);
    }
    void Change(RapidVector2Int place, const DevValue& keys, bool push = true) {
        DevWorld world(Player());
        world.Put(world.TileAt(DevWorld::PointOf(place)).With(keys), push);
        Run(0.2);
    }
};
