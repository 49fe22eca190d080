#pragma once
// The gifts that elves leave on the map: each is struck until nothing is left of it.

#include "ui/items/ItemPresenterInfo.h"
#include "worldmap/popups/MonsterTileView.h"
#include "worldmap/tiles/BaseTileRender.h"

class RewardCardRow;

class ElfGiftDetailModel : public TileDetailModel {
public:
    ItemPresenterInfoList Rd, Srd;  // what it drops, and what it may drop besides
    int32_t Lt = 0;                 // strikes until it opens
    int32_t Ct = 0, Mt = 0;         // strikes since the last extra drop, and how many bring one

    void ParseFrom(const SFSObject& data) override;
};

class ElfGiftTileModel : public FieldMonsterTileModel {
public:
    explicit ElfGiftTileModel(WorldMapSystem& system) : FieldMonsterTileModel(system, EnumTileType::ElfGiftWorldType) {}

    Ref<ElfGiftDetailModel> DetailModel;  // the latest one from the server

    Ref<TileDetailModel> ParseTileDetailModel(const SFSObject& reply) override {
        return DetailModel = ParsedDetail<ElfGiftDetailModel>(reply);
    }
};

class ElfGiftTileRender : public DownloadedTileRender<ElfGiftTileModel, BigMapMonsterHud> {
public:
    using DownloadedTileRender::DownloadedTileRender;
    static TileAsset Body();  // an anniversary has another one

private:
    TileAsset AssetOf(const ElfGiftTileModel&) const override { return Body(); }
};

class ElfGiftTileView : public HuntTileView {
public:
    static void Open(const Ref<ElfGiftTileModel>& model);

private:
    void OnBind(Binder& node) override;
    void ShowGift(const Ref<ElfGiftTileModel>& gift);
    void ShowDetail(const Ref<ElfGiftDetailModel>& detail);
    void Attack() override;

    Ref<Node> mMore;
    Ref<StyledText> mExtraDropText;
    Ref<RewardCardRow> mExtraDrops;
};
