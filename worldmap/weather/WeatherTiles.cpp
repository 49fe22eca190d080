/*
 * Reads weather tiles from the server's data, picks their looks and runs their pop-ups. Open
 * chooses the view and its texts by tile type, then ShowTarget fills it, requests the detail and
 * subscribes to the health. The reply brings the drops, and each change of health goes through
 * OnHpChanged, which closes the pop-up once nothing is left. A raindrop differs in how its health
 * is written, in its note and in its attack.
 */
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
    // CurrentHp is the value that an open pop-up subscribes to, so health read here reaches the
    // view without a further call.
    reader.Take("mmhp", TotalHp).Take("mchp", CurrentHp).Take("stamina", Stamina);
}

TileAsset WeatherTileRender::Body(const WeatherTileModel& model) {
    return model.TileType == EnumTileType::WEATHER_RAINDROP
               ? WorldMapRenderCacheManager::Asset("worldmapweathertiles/prefab/shuidi", "shuidi")
               : WorldMapRenderCacheManager::Asset("worldmapweathertiles/prefab/suishi", "suishi");
}

// ---- the pop-ups ----

namespace {

// It bursts after so many blows, which rallies give it.
class RaindropTileView : public WeatherTileView {
    void OnHpChanged(int32_t health) override {
        // The base goes first and closes the pop-up at 0; the check below then keeps a note about
        // zero blows from being set.
        WeatherTileView::OnHpChanged(health);
        if (health > 0) ShowNote(Lang::GetString("weather05", health));  // "Blows until it bursts: {0}"
    }
    std::string HealthText(const ITileModelMonsterPointComponent& health) const override {
        return Format("{0}/{1}", health.CurrentHp.Value(), health.TotalHp);
    }
    void Attack() override {
        // "You are already in a rally for a raindrop."
        if (World().MarchController().IsInRaindropRally()) return ToastOf("weather15");
        TileDetailViewHelper::ShowMassMarchView(*this);
    }
};

}  // namespace

void WeatherTileView::Open(const Ref<WeatherTileModel>& model) {
    if (model->TileType == EnumTileType::WEATHER_RAINDROP)
        ShowBigMapView<RaindropTileView>()->ShowTarget(model, "weather02", "weather04");  // "Raindrop", "Rally"
    else
        ShowBigMapView<WeatherTileView>()->ShowTarget(model, "weather01", "weather03");  // "Rockfall", "Clear away"
}

void WeatherTileView::ShowTarget(const Ref<WeatherTileModel>& model, const char* nameKey, const char* attackKey) {
    const std::string name = Lang::GetString(nameKey);
    ShowPrey(model, name, WeatherTileRender::Body(*model));
    // For a raindrop at (120, 45) this gives the name, the server's text and then "120:45".
    mTemplate->ShareInfo =
        Format("{0}{1}{2}:{3}", name, mTemplate->GetServerString(), model->Location().x, model->Location().y);
    mAttackButton->SetButtonLabelString(Lang::GetString(attackKey));
    SetWaitingVisible(true);
    RequestDetail<WeatherDetailModel>({this, &WeatherTileView::ShowDetail});
    // The model can outlive the pop-up, so the subscription is tied to the view's Disposables.
    model->CurrentHp.Subscribe({this, &WeatherTileView::OnHpChanged}).AddTo(Disposables());
}

void WeatherTileView::ShowDetail(const Ref<WeatherDetailModel>& detail) {
    constexpr size_t dropCards = 3;
    ShowDrops(detail->RewardInfo, dropCards);
}

void WeatherTileView::OnHpChanged(int32_t health) {
    if (health < 1) CloseAlert();
}
