/*
 * One model and one render serve both kinds of weather tile; the two small model classes only fix
 * the tile type, by which the body and the pop-up are chosen. The model parses the tile itself,
 * while its rewards come later in a detail reply that the pop-up requests.
 */
#pragma once
// What the weather leaves on the map: raindrops, which alliances strike by rallies without troops, and stones.

#include "ui/items/ItemPresenterInfo.h"
#include "worldmap/marches/WorldMapConfigStaminaSpec.h"
#include "worldmap/popups/MonsterTileView.h"
#include "worldmap/tiles/BaseTileRender.h"

class WeatherDetailModel : public TileDetailModel {
public:
    // Filled only when the reply holds "weather_monster".
    ItemPresenterInfoList RewardInfo;

    void ParseFrom(const SFSObject& data) override;
};

class WeatherTileModel : public BaseTileModel,
                         public ITileModelMonsterPointComponent,
                         public ITileModelStaminaComponent {
public:
    using BaseTileModel::BaseTileModel;

    void Parse(const IDataReader& reader) override;
    // The type built here must be the one that ShowTarget names in RequestDetail, since ShowDetail
    // receives it as such.
    Ref<TileDetailModel> ParseTileDetailModel(const SFSObject& reply) override {
        return ParsedDetail<WeatherDetailModel>(reply);
    }
};

class RaindropTileModel : public WeatherTileModel {
public:
    explicit RaindropTileModel(WorldMapSystem& system) : WeatherTileModel(system, EnumTileType::WEATHER_RAINDROP) {}
};

class StoneTileModel : public WeatherTileModel {
public:
    explicit StoneTileModel(WorldMapSystem& system) : WeatherTileModel(system, EnumTileType::WEATHER_STONE) {}
};

class WeatherTileRender : public DownloadedTileRender<WeatherTileModel, void> {
public:
    using DownloadedTileRender::DownloadedTileRender;
    // Static, so that the pop-up can show the same body as the map without having a render.
    static TileAsset Body(const WeatherTileModel& model);

private:
    TileAsset AssetOf(const WeatherTileModel& model) const override { return Body(model); }
};

// The pop-up of a stone; that of a raindrop derives from it.
class WeatherTileView : public HuntTileView {
public:
    WeatherTileView() { SetAsset("bigmapview/prefab/tileview/hunttileview.assetbundle"); }
    static void Open(const Ref<WeatherTileModel>& model);

protected:
    // ShowTarget subscribes with a pointer to this method; as it is virtual, the call still
    // reaches the raindrop's override.
    virtual void OnHpChanged(int32_t health);

private:
    void ShowTarget(const Ref<WeatherTileModel>& model, const char* nameKey, const char* attackKey);
    void ShowDetail(const Ref<WeatherDetailModel>& detail);
};
