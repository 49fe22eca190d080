#pragma once
// The tiles of the new year's wishes: boxes, beasts that an alliance calls, and the mines that the best alliances may
// place at the end.

#include "ui/items/ItemPresenterInfo.h"
#include "worldmap/marches/WorldMapConfigStaminaSpec.h"
#include "worldmap/popups/MonsterTileView.h"
#include "worldmap/territory/TerritoryTileRenders.h"
#include "worldmap/territory/TerritoryTileViews.h"
#include "worldmap/tiles/FieldTileRenders.h"

// ---- a box ----

class NewYearWishDetailModel : public TileDetailModel {
public:
    int32_t RewardId = 0;               // an item that players collect from boxes
    int32_t CurNum = 0, TargetNum = 0;  // how many they have, and how many they need
    int32_t Stamina = 0;                // the pop-up shows the tile's
    ItemPresenterInfoList RewardInfo;

    void ParseFrom(const SFSObject& data) override;
};

class NewYearWishTileModel : public BaseTileModel, public ITileModelStaminaComponent {
public:
    explicit NewYearWishTileModel(WorldMapSystem& system) : BaseTileModel(system, EnumTileType::NEWYEAR_WISH) {}

    void Parse(const IDataReader& reader) override;
    Ref<TileDetailModel> ParseTileDetailModel(const SFSObject& reply) override {
        return ParsedDetail<NewYearWishDetailModel>(reply);
    }
};

class NewYearWishTileRender : public DownloadedTileRender<NewYearWishTileModel, void> {
public:
    using DownloadedTileRender::DownloadedTileRender;
    static TileAsset Body();

private:
    TileAsset AssetOf(const NewYearWishTileModel&) const override { return Body(); }
};

class NewYearWishTileView : public HuntTileView {
public:
    static void Open(const Ref<NewYearWishTileModel>& model);

private:
    void OnBind(Binder& node) override;
    void ShowBox(const Ref<NewYearWishTileModel>& model);
    void ShowDetail(const Ref<NewYearWishDetailModel>& detail);
    void Attack() override;

    Ref<Node> mGotReward, mGotRewardPlace;
    Ref<StyledText> mGotRewardText;
};

// ---- a beast ----

class NewYearWishDetailMonsterModel : public TileDetailModel {
public:
    std::string AllianceId;                // whose it is
    int32_t Num1 = 0, Num2 = 0, Num3 = 0;  // rallies so far, and at most; the points that each brings
    ItemPresenterInfoList RewardInfo;

    void ParseFrom(const SFSObject& data) override;
};

class NewYearWishMonsterTileModel : public BaseTileModel, public ITileModelStaminaComponent {
public:
    explicit NewYearWishMonsterTileModel(WorldMapSystem& system)
        : BaseTileModel(system, EnumTileType::NEWYEAR_WISH_MONSTER) {}

    std::string AllianceShortName;

    void Parse(const IDataReader& reader) override;
    Ref<TileDetailModel> ParseTileDetailModel(const SFSObject& reply) override {
        return ParsedDetail<NewYearWishDetailMonsterModel>(reply);
    }
};

// Shows how long the beast stays.
class NewYearWishMonsterHud : public ITileHud {
public:
    void SetModel(const Ref<BaseTileModel>& model) override;

private:
    void OnBind(Binder& node) override;

    Ref<CountdownLabel> mTimeLeft;
};

class NewYearWishMonsterTileRender : public LivingTileRender<NewYearWishMonsterTileModel, NewYearWishMonsterHud> {
public:
    using LivingTileRender::LivingTileRender;
    static TileAsset Body();
    static constexpr ModelImage::Pose PoseInWindows{.Scale = 0.8f, .Lift = 0.15f};  // with its shadow

private:
    TileAsset AssetOf(const NewYearWishMonsterTileModel&) const override { return Body(); }
};

class NewYearWishMonsterTileView : public HuntTileView {
public:
    static void Open(const Ref<NewYearWishMonsterTileModel>& model);

private:
    void OnBind(Binder& node) override;
    void ShowBeast(const Ref<NewYearWishMonsterTileModel>& model);
    void ShowDetail(const Ref<NewYearWishDetailMonsterModel>& detail);
    void Attack() override;
    void OnClickGoUpgrade();

    Ref<StyledText> mForbidAttackTip;
    Ref<StyledButton> mGoUpgradeButton;
    std::string mHint;  // what he lacks; empty: nothing
};

// ---- a mine ----

class NewYearWishResourceTileModel : public AllianceAreaMineTileModel {
public:
    explicit NewYearWishResourceTileModel(WorldMapSystem& system)
        : AllianceAreaMineTileModel(system, EnumTileType::NEWYEAR_WISH_FINAL_RESOURCE) {}

    std::string Title() const override;
    std::string UserNameWithAllianceAsn() const override;  // in the chat: without the festival
    // Unlike at an alliance's other buildings, the whole reply describes the mine.
    Ref<TileDetailModel> ParseTileDetailModel(const SFSObject& reply) override {
        ParseFromPush(reply);
        return DetailModel;
    }
};

class NewYearWishResourceHud : public BigMapAllianceAreaHud {
public:
    void SetModel(const Ref<BaseTileModel>& model) override;
};

class NewYearWishResourceTileRender : public AllianceTileRender<NewYearWishResourceTileModel, NewYearWishResourceHud> {
public:
    using AllianceTileRender::AllianceTileRender;

private:
    TileAsset AssetOf(const NewYearWishResourceTileModel& mine) const override {
        return WorldMapRenderCacheManager::GetAllianceAreaMineBodyRenderAssetInfo(mine.ResourceType);
    }
};

class NewYearWishResTileView : public AllianceBuildingTileView {
public:
    NewYearWishResTileView() { SetAsset("bigmapview/prefab/tileview/allianceareaminetileview.assetbundle"); }
    static void Open(const Ref<NewYearWishResourceTileModel>& model);

private:
    void ResetButtons() override;
    void Gather();

    Ref<NewYearWishResourceTileModel> mMine;
};
