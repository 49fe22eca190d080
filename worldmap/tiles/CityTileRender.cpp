/*
 * Draws a city as a building, or as a mountain while it is camouflaged, with effects, plates and a
 * badge that follow its state. A regular tick checks the weapon effects on the city and rebuilds
 * the body when they have changed. Whenever the body changes, the plates come down first because
 * they follow its nodes, and OnCreateRender brings them back once no download is pending. The flag
 * mHasHuds records that state, and RefreshHuds does nothing without it.
 */
#include "worldmap/tiles/CityTileRender.h"

#include "activities/alliances/battleleague/BattleLeagueDataProvider.h"
#include "city/buildings/BuildingUtils.h"
#include "city/troops/weapons/TroopsWeaponEffectNode.h"
#include "config/general/PlayerTables.h"
#include "player/PlayerSystem.h"
#include "player/decorations/PersonalDecoProvider.h"
#include "player/decorations/views/BadgeHudItems.h"
#include "worldmap/core/SmallControllers.h"
#include "worldmap/territory/influence/AllianceWeaponEffectCheckHolder.h"
#include "worldmap/tiles/huds/BigMapPlayerHud.h"
#include "worldmap/tools/WorldMapMoveCityController.h"

CityTileRender::CityTileRender(WorldMapSystem& system) : BaseTileRender(system) {
    using enum EnumWorldMapTileEffectType;
    using Weapon = EnumAllianceWeaponEffectType;
    // Asks about the time and not about a city, so this shield appears on the cities in view
    // together.
    const auto leagueBegins = [] { return Systems().Player()->BattleLeagueDataProvider.IsBattleLeagueReadyTime(); };
    // The conditions read mCity and mWeapons when effects are updated, so UpdateEffects may only
    // run while both are set.
    auto& effects = mEffectApplier;
    // The mountain of a camouflage has none of the nodes on which the later ones hang.
    effects.AddBoolParticleApplier(CatchFire, [this] { return mCity->IsInFire() && !HasbattleMask; }, {});
    effects.AddBoolParticleApplier(Shield, [this] { return mCity->IsInProtect() && !HasbattleMask; }, {});
    effects.AddBoolParticleApplier(CrossSeverYellowShield, [this] { return mCity->ShouldShowYellowShield(); },
                                   {Attachment::Shield});
    effects.AddBoolParticleApplier(BattleLeagueShield, leagueBegins, {Attachment::Shield});
    effects.AddBoolParticleApplier(AllianceWeaponPositive, [this] { return mWeapons->Has(Weapon::Positive); },
                                   {.Attachment = Attachment::Center, .Position = {0.4f, 0.3f, -0.4f}, .Scale = 2});
    effects.AddBoolParticleApplier(AllianceWeaponNegative, [this] { return mWeapons->Has(Weapon::Negative); },
                                   {.Attachment = Attachment::Center, .Position = {0.4f, 0, -0.4f}, .Scale = 2});
}

CityTileRender::~CityTileRender() = default;

void CityTileRender::OnModelChanged() {
    mCity = Cast<CityTileModel>(Model());
    if (!mCity) return;
    System.CityToggles().PlayerHudBadgeVisible.Subscribe({this, [this](bool) { RefreshHuds(); }}).AddTo(Disposables());
    // Creates mWeapons, which OnTick uses; Tick calls OnTick at once, so the order matters.
    OnModelPropertyChanged();
    Tick({this, &CityTileRender::OnTick});
}

void CityTileRender::OnModelPropertyChanged() {
    using enum GameEffect;
    if (!mCity) return;
    mWeapons = std::make_unique<AllianceWeaponEffectCheckHolder>(mCity);
    for (GameEffect effect :
         {SUPER_WEAPON_ATK_BUFF, SUPER_WEAPON_UNION_DEFENCE, ADD_MARCH_SPEED, SUPER_WEAPON_CAMOUFLAGE})
        mWeapons->AddCheckEffect(effect);
    // RefreshBody asks the new holder for the camouflage, so the check has to run before it.
    mWeapons->DoCheck();
    RefreshBody();
}

void CityTileRender::OnModelCleared() {
    // Arrive reads the model's place in each frame of its glide, so it must end before the model
    // goes.
    mMovingIn.Stop();
    ClearHuds();
    mCity = nullptr;
    mWeapons.reset();
}

// ---- its body ----

void CityTileRender::RefreshBody() {
    HasbattleMask = mWeapons->Has(EnumAllianceWeaponEffectType::BattleMask);
    if (!HasbattleMask)
        return StartAloneDownLoad(
            BuildingUtils::GetMainBuildRenderBundleAssetName_World(mCity->Level, mCity->BSkin, /*withSetting=*/true));
    // A building that finished downloading now would take the mountain's place.
    StopAloneDownload();
    // Also clears mHasHuds, so a change of the badge toggle brings no plates back onto the
    // mountain.
    ClearHuds();
    SetBody(System.RenderCacheManager().CreateBattleMaskRender());
}

// Runs twice for a building that must be downloaded: first for the placeholder, without plates,
// then for the building with them.
void CityTileRender::OnCreateRender(const TileAsset& asset, bool isCreateDefault) {
    ClearHuds();
    BaseTileRender::OnCreateRender(asset, isCreateDefault);
    // A skin that has no bundle: the placeholder stays, with plates.
    if (!BodyRender) BaseTileRender::OnCreateRender(asset, /*isCreateDefault=*/true);
    // Follows the argument and not the body, so a placeholder that stands in for a skin without a
    // bundle still gets plates.
    mHasHuds = !isCreateDefault;
    RefreshHuds();
    if (mHasHuds) UpdateEffects();

    WorldMapMoveCityController& moves = System.MoveCityController();
    const Ref<PushWorldMoveModel> move = moves.IsCityTileInMoveInModels(mCity->LocationId);
    if (!move) return;
    constexpr float effectSeconds = 2.6f;
    const Vector3 startOffset{-1, 0, 0};
    // Taken off the list at once, so that a second call after a download doesn't start the arrival
    // again. The new body just joins the one under way, as both hang on the same root.
    moves.RemovePushWorldMoveModel(move);
    mMovingIn.Stop();
    mMovingIn = Arrive(effectSeconds, startOffset).Start(this);
}

void CityTileRender::OnTick() {
    mWeapons->DoCheck();
    if (mWeapons->EffectTypeDirty) RefreshBody();
    // While a placeholder waits for its download both flags are false, and no effects are started
    // on it.
    if (mHasHuds || HasbattleMask) UpdateEffects();
}

// ---- its plates ----

void CityTileRender::RefreshHuds() {
    if (!mHasHuds || !mHudRoot) return;
    const bool showsDecorations = System.CityToggles().PlayerHudBadgeVisible.Value();
    // The default badge counts as none.
    const bool hasBadge = mCity->BIllustrated > 0 && mCity->BIllustrated != PersonalDecoProvider::DEFAULT_HQ_BADGE_ID;
    // The badge is made anew each time, as the city may wear another one now, while ShowHud keeps
    // the player's plate if it exists.
    DestroyBadge();
    if (showsDecorations && hasBadge) ShowBadge();

    ShowHud<BigMapPlayerHud>(mPlayerHud, Attachment::Name);
    if (mPlayerHud) mPlayerHud->SetModel(mCity);

    RefreshWeapons(showsDecorations);
    if (mCity->ShowCrossEnemyFlag())
        ShowHud<BigMapPalyerHeadStateHud>(mHeadStateHud, Attachment::Head);
    else
        DestroyHud(mHeadStateHud);
    // Until a city that is moving in has arrived, they stay hidden.
    SetHudsVisible(Root->Active() || !mMovingIn.IsRunning());
}

// A badge is a model on the building, or an item on the screen.
void CityTileRender::ShowBadge() {
    const Ref<Node> node = NodeOf(Attachment::BadgePoint);
    const auto row = IndividuationConfig::GetDataById(mCity->BIllustrated);
    if (!node || !row) return;
    const std::string model = PersonalDecoInfo::GetBadgeEffectNameFromConfigId(*row);
    // A row with a model name gets the model, which loads on its own; without a name the badge is
    // a plate.
    if (!model.empty()) return LoadBadgeModel(model, node);
    mBadgeHud =
        Cast<IndividuationBadgeNodeItem>(BadgeHudUIItemsFactory::GetBadgeHudItemByConfig(row->Id, *mHudRoot, node));
    if (mBadgeHud) mBadgeHud->SetModel(*mCity);
}

void CityTileRender::LoadBadgeModel(const std::string& model, const Ref<Node>& node) {
    const auto onLoaded = [this, node](const TileBody& badge) {
        // After a failed load this holds null, and DestroyBadge then has nothing to return.
        mBadgeModel = badge;
        if (!badge) return;
        badge->SetParent(node, /*keepWorldPlace=*/false);
        badge->SetLocationPosition({});
    };
    mBadgeLoad = System.RenderCacheManager().CreateCityBadge3D(model, {this, onLoaded});
}

void CityTileRender::DestroyBadge() {
    // The load is dropped first, so a late badge can't land on a body that has already gone back.
    mBadgeLoad.Dispose();
    if (mBadgeModel) std::exchange(mBadgeModel, nullptr)->Return();
    if (mBadgeHud) mBadgeHud->EndUse();
    DestroyHud(mBadgeHud);
}

void CityTileRender::RefreshWeapons(bool showsDecorations) {
    DestroyWeapons();
    // A dress of 0 or less means that there is none. The old one is already down by then, so
    // taking a dress off also works.
    if (!showsDecorations || mCity->WeaponDress <= 0) return;  // live servers may send it
    ShowHud<TroopsWeaponEffectNode>(mWeaponsHud, Attachment::Foot, EnumHudLayerOrder::Bottom);
    if (mWeaponsHud) mWeaponsHud->SetModel(*mCity);
}

void CityTileRender::DestroyWeapons() {
    if (mWeaponsHud) mWeaponsHud->EndUse();
    DestroyHud(mWeaponsHud);
}

void CityTileRender::ClearHuds() {
    // Cleared before the plates go. The calls below accept plates that don't exist, so clearing
    // twice in a row, as a change of body can do, is harmless.
    mHasHuds = false;
    DestroyBadge();
    DestroyWeapons();
    DestroyHud(mHeadStateHud);
    DestroyHud(mPlayerHud);
}

// Arrive hides and shows the plates through this override. A badge model is not in the list: it
// hangs on the body and disappears with the root.
void CityTileRender::SetHudsVisible(bool visible) {
    const Ref<UIItem> huds[] = {mPlayerHud, mHeadStateHud, mBadgeHud, mWeaponsHud};
    for (const Ref<UIItem>& hud : huds)
        if (hud) hud->SetActive(visible);
}
