#pragma once
// What stands on the battlefield of the big smash: the centre, whose garrison players wear down, and bunkers around it.
// They have rows in core/tiles/TileKinds.cpp and marches/TileSpecs.cpp.

#include "ui/items/ItemPresenterInfo.h"
#include "worldmap/core/tiles/TileModels.h"
#include "worldmap/marches/control/WorldMapMarchController.h"
#include "worldmap/popups/TileDetailView.h"
#include "worldmap/tiles/BaseTileRender.h"

class BigSmashCityTileModel : public HaveOwnerTileModel, public ITileModelQueueComponent {
public:
    explicit BigSmashCityTileModel(WorldMapSystem& system)
        : HaveOwnerTileModel(system, EnumTileType::BIG_SMASH_CENTER) {}

    int32_t SkinId = 0, Level = 0;
    int32_t CurHp = 0, MaxHp = 0;  // its garrison
    int32_t SoliderNum = 0;        // as sent; nothing reads it
    int32_t MaxDefence = 0;
    ItemPresenterInfoList RewardInfo;

    void Parse(const IDataReader& reader) override;
    int32_t CurDefence() const;  // at this moment: it falls by the same amount each second

private:
    void AddReward(EnumRewardType type, const Ref<IDataReader>& value);

    int32_t mDefenceAtStart = 0;
    int32_t mDefenceLossPerSecond = 0;
    int32_t mLossStartTime = 0;  // world seconds
};

// A bunker. Players can hold it; on the included game server, that doesn't change the fight for the centre.
class BigSmashTowerTileModel : public HaveOwnerTileModel, public ITileModelQueueComponent {
public:
    explicit BigSmashTowerTileModel(WorldMapSystem& system)
        : HaveOwnerTileModel(system, EnumTileType::BIG_SMASH_BUNKER) {}

    int32_t SoliderNum = 0;  // soldiers that hold it
    int32_t Range = 0;       // as sent; nothing reads it

    void Parse(const IDataReader& reader) override;
};

// ---- how they look ----

// Its name, and the stage of the event.
class BigMapBigSmashCityHud : public ITileHud {
public:
    void SetModel(const Ref<BaseTileModel>& model) override;

private:
    void OnBind(Binder& node) override;

    Ref<StyledText> mPlayerNameText, mLevelNumberText;
};

class BigMapBigSmashTowerHud : public BigMapSimpleNameHudStyle {
public:
    void SetModel(const Ref<BaseTileModel>& model) override;
};

class BigSmashCityTileRender : public DownloadedTileRender<BigSmashCityTileModel, BigMapBigSmashCityHud> {
public:
    using DownloadedTileRender::DownloadedTileRender;

private:
    TileAsset AssetOf(const BigSmashCityTileModel& city) const override;
    void OnModelPropertyChanged() override {
        OnModelChanged();  // its level may be another
        OnRefreshHudAfterLoad();
    }
};

// It names its holder, while it has one.
class BigSmashTowerTileRender : public DownloadedTileRender<BigSmashTowerTileModel, BigMapBigSmashTowerHud> {
public:
    using DownloadedTileRender::DownloadedTileRender;

private:
    TileAsset AssetOf(const BigSmashTowerTileModel&) const override {
        return WorldMapRenderCacheManager::GetTrebuchetBodyRenderAssetInfo();
    }
    void OnModelPropertyChanged() override { OnRefreshHudAfterLoad(); }
    void OnCreateNameHud(Ref<ITileHud>& hud) override;
};

// ---- what a tap opens ----

class BigMapBigSmashTileView : public TileDetailView {
public:
    static void OpenCity(const Ref<BigSmashCityTileModel>& model);
    static void OpenTower(const Ref<BigSmashTowerTileModel>& model);

private:
    void OnBind(Binder& node) override;
    void ShowCity(const Ref<BigSmashCityTileModel>& city);
    void ShowTower(const Ref<BigSmashTowerTileModel>& tower);

    Ref<StyledText> mGarrisonTitle, mGarrisonValue, mDefenceTitle, mDefenceValue, mMarchLimitText;
    Ref<Node> mRewardPart;
    Ref<class RewardCardRow> mRewards;
};
