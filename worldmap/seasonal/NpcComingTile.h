#pragma once
// The cities of the visitors from afar. Their data depend on their kind (Npc_ComingConfig). The first two kinds bring
// rewards, the second one a limited number of times, and their strength fits his level. The third one has armies of its
// own.

#include "config/general/GoodsTables.h"
#include "worldmap/popups/TileDetailView.h"
#include "worldmap/tiles/BaseTileRender.h"

class NpcComingTileDetailModel : public PlayerTileDetailModel {
public:
    int32_t LeftArmy = 0, ArmyKill = 0;
    // A kind of resource or an item; if both are given, the item counts.
    EnumWorldResourceType RewardType{};
    Ptr<const GoodsConfigLine> RewardConfig;
    int32_t RewardValue = 0;

    void ParseFrom(const SFSObject& data) override;
};

class NpcComingTileModel : public FieldMonsterTileModel {
public:
    explicit NpcComingTileModel(WorldMapSystem& system) : FieldMonsterTileModel(system, EnumTileType::NpcComing) {}

    int32_t Level = 0;

    std::string Name() const;
    void Parse(const IDataReader& reader) override;
    Ref<TileDetailModel> ParseTileDetailModel(const SFSObject& reply) override;
};

class BigMapNpcComingHud : public ITileHud {
public:
    void SetModel(const Ref<BaseTileModel>& model) override;

private:
    void OnBind(Binder& node) override;

    Ref<StyledText> mPlayerNameText, mLevelNumberText;
    Ref<Node> mLevelBackground;
};

class NpcComingTileRender : public DownloadedTileRender<NpcComingTileModel, BigMapNpcComingHud> {
public:
    using DownloadedTileRender::DownloadedTileRender;

private:
    TileAsset AssetOf(const NpcComingTileModel& model) const override {
        return WorldMapRenderCacheManager::GetNpcComingRenderAssetInfo(model.MonsterId);
    }
};

class BigMapNpcComingView : public TileDetailView {
public:
    static void Open(const Ref<NpcComingTileModel>& model);

private:
    void OnBind(Binder& node) override;
    void ShowVisitor(const Ref<NpcComingTileModel>& model);
    void ShowDetail(const Ref<NpcComingTileDetailModel>& detail);
    void ShowReward(const NpcComingTileDetailModel& detail);

    Ref<NpcComingTileModel> mVisitor;
    Ref<Node> mArmyLine, mAttackLine, mRewardLine;
    Ref<StyledText> mPowerValueText, mKillValueText, mArmyCountText, mServerIdText, mAttackTimeText, mRewardName,
        mRewardValue;
    Ref<UIHotImage> mRewardIcon;
};
