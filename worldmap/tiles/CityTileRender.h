#pragma once
// A player's city: its main building, fire and shields, its name and what decorates it. Under a super weapon's
// camouflage it looks like a mountain.

#include "worldmap/tiles/BaseTileRender.h"

class AllianceWeaponEffectCheckHolder;
class IndividuationBadgeNodeItem;
class TroopsWeaponEffectNode;

class CityTileRender : public BaseTileRender {
public:
    explicit CityTileRender(WorldMapSystem& system);
    ~CityTileRender() override;

    bool HasbattleMask = false;
    void SetHudsVisible(bool visible) override;

private:
    void OnModelChanged() override;
    void OnModelPropertyChanged() override;
    void OnModelCleared() override;
    void OnCreateRender(const TileAsset& asset, bool isCreateDefault) override;

    void RefreshBody();
    void OnTick();
    void RefreshHuds();
    void ShowBadge();
    void LoadBadgeModel(const std::string& model, const Ref<Node>& node);
    void DestroyBadge();
    void RefreshWeapons(bool showsDecorations);
    void DestroyWeapons();
    void ClearHuds();

    Ref<CityTileModel> mCity;
    std::unique_ptr<AllianceWeaponEffectCheckHolder> mWeapons;
    bool mHasHuds = false;  // neither a mask nor the placeholder of a download has any
    Routine mMovingIn;

    Ref<ITileHud> mPlayerHud;
    Ref<UIItem> mHeadStateHud;
    Ref<TroopsWeaponEffectNode> mWeaponsHud;
    Ref<IndividuationBadgeNodeItem> mBadgeHud;
    TileBody mBadgeModel;
    SerialDisposable mBadgeLoad;
};
