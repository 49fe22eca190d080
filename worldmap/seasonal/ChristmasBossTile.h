#pragma once
// The boss of the Christmas event, and the tile to copy for any other event: a model with its detail, a plate, a render
// and a pop-up. It has a row in core/tiles/TileKinds.cpp, and one for its marches in marches/TileSpecs.cpp.

#include "worldmap/popups/MonsterTileView.h"
#include "worldmap/tiles/BaseTileRender.h"

class ChristmasBossTileDetailModel : public TileDetailModel {
public:
    int32_t Clt = 0, Cmt = 0;  // the player's attacks: left, and at most
    int32_t Cg = 0;            // gold for one more
    int64_t Point = 0;         // nobody reads it
    std::string RewardStr;

    void ParseFrom(const SFSObject& data) override {
        data.Take("clt", Clt).Take("cmt", Cmt).Take("cg", Cg).Take("point", Point).Take("csw", RewardStr);
    }
};

class ChristmasPveTileModel : public FieldMonsterTileModel {
public:
    explicit ChristmasPveTileModel(WorldMapSystem& system)
        : FieldMonsterTileModel(system, EnumTileType::ChristmasBoss) {}

    Ref<TileDetailModel> ParseTileDetailModel(const SFSObject& reply) override {
        return ParsedDetail<ChristmasBossTileDetailModel>(reply);
    }
};

class BigMapChristmasPveHud : public MonsterLevelHud {
public:
    BigMapChristmasPveHud() { mHealthPattern = "{0:P}"; }

private:
    std::optional<int32_t> LevelOf(int32_t monsterId) const override;
};

class ChristmasPveTileRender : public DownloadedTileRender<ChristmasPveTileModel, BigMapChristmasPveHud> {
public:
    using DownloadedTileRender::DownloadedTileRender;

private:
    TileAsset AssetOf(const ChristmasPveTileModel& boss) const override {
        return WorldMapRenderCacheManager::GetChristmasBossAssetInfo(boss.MonsterId);
    }
};

class BigMapChristmasPveTileView : public MonsterTileView {
public:
    static void Open(const Ref<ChristmasPveTileModel>& model);

private:
    void OnBind(Binder& node) override;
    void ShowChristmasBoss(const Ref<ChristmasPveTileModel>& boss);
    void ShowDetail(const Ref<ChristmasBossTileDetailModel>& detail);
    void ShowButtons();
    void OnClickAttack();
    void OnClickBuy();
    void OnAttackBought(const SFSObject& reply);

    Ref<ChristmasBossTileDetailModel> mDetail;
    Ref<StyledButton> mAttackButton;
    Ref<IconNumberButton> mBuyButton;
};
