#include "worldmap/weather/WeatherTiles.h"

#include "city/rewards/RewardItemFactory.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "worldmap/core/tiles/WorldMapTileOperationController.h"
#include "worldmap/marches/control/WorldMapMarchController.h"
#include "worldmap/popups/TileDetailViewHelper.h"

void WeatherDetailModel::ParseFrom(const SFSObject& data) {
    if (const SFSObject target = data.GetSFSObject("weather_monster"))
        RewardInfo = RewardItemFactory::Parse2RewardList(target.GetSFSArray("rwd"));
}

void WeatherTileModel::Parse(const IDataReader& reader) {
    BaseTileModel::Parse(reader);
    reader.Take("mmhp", TotalHp).Take("mchp", CurrentHp).Take("stamina", Stamina);
}

TileAsset WeatherTileRender::Body(const WeatherTileModel& model) {
    return model.TileType == EnumTileType::WEATHER_RAINDROP
               ? WorldMapRenderCacheManager::Asset("worldmapweathertiles/prefab/shuidi", "shuidi")
               : WorldMapRenderCacheManager::Asset("worldmapweathertiles/prefab/suishi", "suishi");
}

void WeatherTileView::Open(const Ref<WeatherTileModel>& model) { ShowBigMapView<WeatherTileView>()->ShowTarget(model); }

void WeatherTileView::ShowTarget(const Ref<WeatherTileModel>& model) {
    mIsRaindrop = model->TileType == EnumTileType::WEATHER_RAINDROP;
    // "Raindrop", "Falling stones"
    const std::string name = Lang::GetString(mIsRaindrop ? "weather02" : "weather01");
    ShowPrey(model, name, WeatherTileRender::Body(*model));
    mTemplate->ShareInfo =
        Format("{0}{1}{2}:{3}", name, mTemplate->GetServerString(), model->Location().x, model->Location().y);
    // "Rally", "Clear away"
    mAttackButton->SetButtonLabelString(Lang::GetString(mIsRaindrop ? "weather04" : "weather03"));
    SetWaitingVisible(true);
    RequestDetail<WeatherDetailModel>({this, &WeatherTileView::ShowDetail});
    model->CurrentHp.Subscribe({this, &WeatherTileView::OnHpChanged}).AddTo(Disposables());
}

void WeatherTileView::ShowDetail(const Ref<WeatherDetailModel>& detail) {
    constexpr size_t dropCards = 3;
    ShowDrops(detail->RewardInfo, dropCards);
}

void WeatherTileView::OnHpChanged(int32_t health) {
    if (health < 1) return CloseAlert();
    if (mIsRaindrop) ShowNote(Lang::GetString("weather05", health));  // "Blows until it bursts: {0}"
}

// A raindrop bursts after so many blows.
std::string WeatherTileView::HealthText(const ITileModelMonsterPointComponent& health) const {
    return mIsRaindrop ? Format("{0}/{1}", health.CurrentHp.Value(), health.TotalHp) : HuntTileView::HealthText(health);
}

void WeatherTileView::Attack() {
    if (mIsRaindrop)
        Rally();
    else
        HuntTileView::Attack();
}

void WeatherTileView::Rally() {
    // "You are already in a rally for a raindrop."
    if (World().MarchController().IsInRaindropRally()) return ToastOf("weather15");
    TileDetailViewHelper::ShowMassMarchView(*this);
}
