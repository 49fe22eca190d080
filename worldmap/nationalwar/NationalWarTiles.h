#pragma once
// What stands on the battlefield of the national war: flags, main flags and outposts to take, boxes to open.
// NationWarDataProvider knows whose they are. They have rows in core/tiles/TileKinds.cpp and marches/TileSpecs.cpp.

#include "ui/items/ItemPresenterInfo.h"
#include "worldmap/contested/ContestedTileRender.h"
#include "worldmap/core/tiles/TileModels.h"
#include "worldmap/marches/WorldMapConfigStaminaSpec.h"

enum class EnumNationWarStatus { Idel = 1, WarTime = 2, OccupiedTime = 3 };

class NationalWarBaseTileModel : public HaveOwnerTileModel, public IContestedTile {
public:
    using HaveOwnerTileModel::HaveOwnerTileModel;

    int32_t Side = 0;     // on whose half of the field it stands (NationWarDataProvider::IsSelfSide)
    int64_t WarTime = 0;  // when the fight for it ends: world seconds
    ReactiveProperty<EnumNationWarStatus> Status;
    ReactiveProperty<std::string> ReactiveServerId, ReactiveServerFlag;  // of the server that holds it

    std::string Name() const;
    bool IsHeldByOwnServer() const;
    void Parse(const IDataReader& reader) override;
    ContestState State() const override;
    bool IsShielded() const override { return false; }
};

class NationalWarFlagTileModel : public NationalWarBaseTileModel {
public:
    explicit NationalWarFlagTileModel(WorldMapSystem& system)
        : NationalWarBaseTileModel(system, EnumTileType::NATIONAL_WAR_FLAG) {}
    void Parse(const IDataReader& reader) override;
};

// Its side's flags protect it. Round it lies ground where no enemy's city may stand.
class NationalWarMainFlagTileModel : public NationalWarBaseTileModel {
public:
    explicit NationalWarMainFlagTileModel(WorldMapSystem& system)
        : NationalWarBaseTileModel(system, EnumTileType::NATIONAL_WAR_MAIN_FLAG) {}
    void Parse(const IDataReader& reader) override;
    bool IsShielded() const override;
};

class NationalWarBuildTileModel : public NationalWarBaseTileModel {
public:
    explicit NationalWarBuildTileModel(WorldMapSystem& system)
        : NationalWarBaseTileModel(system, EnumTileType::NATIONAL_WAR_BUILD) {}
};

class NationalWarBoxDetailModel : public TileDetailModel {
public:
    void ParseFrom(const SFSObject& data) override;

    std::string RewardId;  // nothing reads it
    int32_t Stamina = 0;   // nor this: the pop-up shows the tile's
    ItemPresenterInfoList RewardInfo;
};

class NationalWarBoxTileModel : public BaseTileModel, public ITileModelStaminaComponent {
public:
    explicit NationalWarBoxTileModel(WorldMapSystem& system) : BaseTileModel(system, EnumTileType::NATIONAL_WAR_BOX) {}
    void Parse(const IDataReader& reader) override;
    Ref<TileDetailModel> ParseTileDetailModel(const SFSObject& reply) override {
        return ParsedDetail<NationalWarBoxDetailModel>(reply);
    }
};

// The city of the best player of the last war.
class NationalWarWinnerTileModel : public CityTileModel {
public:
    explicit NationalWarWinnerTileModel(WorldMapSystem& system)
        : CityTileModel(system, EnumTileType::NATIONAL_WAR_WINNER) {}
};

// ---- how they look ----

TileAsset NationalWarFlagAsset(bool isMainFlag);
TileAsset NationalWarBoxAsset();

class NationWarNameHud : public ITileHud {
public:
    void SetModel(const Ref<BaseTileModel>& model) override;

private:
    void OnBind(Binder& node) override;

    Ref<UIHotImage> mAllianceIcon;
    Ref<StyledText> mKingNameText, mKingAllianceText;
};

class NationalWarTileRender : public ContestedTileRender<NationalWarBaseTileModel, NationWarNameHud> {
public:
    using ContestedTileRender::ContestedTileRender;

private:
    TileAsset AssetOf(const NationalWarBaseTileModel& tile) const override;
    void OnStateEnded() override {}  // a push tells the outcome
    void OnCreateRender(const TileAsset& asset, bool isCreateDefault) override;
};

class NationalWarBoxTileRender : public BaseTileRender {
public:
    using BaseTileRender::BaseTileRender;

private:
    void OnModelChanged() override { SetBody(System.RenderCacheManager().CreateBodyRender(NationalWarBoxAsset())); }
};
