#pragma once
// The fixture of the festivals' tests: one event runs, and he has the second highest rank in an alliance, unless a test
// begins without one.

#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/worldmap/DevMarches.h"
#include "foundation/utils/time/TimeHelper.h"
#include "worldmap/core/MapTest.h"
#include "worldmap/tools/MoveTileRenderProperty.h"
#include "worldmap/tools/WorldMapPlacingController.h"

class FestivalTest : public MapTest {
protected:
    explicit FestivalTest(int32_t panelId) : mPanelId(panelId) {}

    void BeforeLogin() override {
        Server->Activities = {mPanelId};
        if (mJoins) DevAlliances::Join(Player(), Player().Kingdom()["alliances"].Get("uid", "a1"), 4);
    }
    // A tile of a type near his city, though of several not always the nearest. Where there is none, the test fails.
    RapidVector2Int Nearest(EnumTileType tile) {
        for (const DevValue& each : DevWorld(Player()).TilesAround(home, 40))
            if (EnumTileType{each["t"].Int()} == tile) return WorldMapSpec::LocationIdToLogicPosition(each["i"].Long());
        ADD_FAILURE() << "There is none on the map";
        return {};
    }
    // Beside the middle of the view, where his city stands.
    static void PlaceBeside(const WorldMapPlacingController& placing) {
        placing.Preview()->SetWorldPosition(World().TargetLayer->CurrentViewportCenterWorldPos + Vector2{6, 6});
        Tap("BtnMove");
        Run(2);
    }
    void SendTroopsTo(RapidVector2Int place, EnumMarchMethodType method) {
        DevMarches::Send(
            Player(),
            {.Point = DevWorld::PointOf(place), .Method = method, .Soldiers = {{107000, 50}}, .IsAtOnce = true});
        Run(2);
    }

    bool mJoins = true;

private:
    const int32_t mPanelId;
};
