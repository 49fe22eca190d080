#pragma once
// The bases of the aliens have nine tiles each. One of them, the main wall, represents the whole wall. The crate in the
// middle can't be attacked until the wall has fallen; the wall's model then stays, without health.

#include "ui/items/ItemPresenterInfo.h"
#include "worldmap/marches/WorldMapConfigStaminaSpec.h"
#include "worldmap/popups/MonsterTileView.h"
#include "worldmap/tiles/BaseTileRender.h"

class RewardCardRow;

class AlienDefendTileModel : public BaseTileModel, public ITileModelMonsterPointComponent {
public:
    using BaseTileModel::BaseTileModel;
    static constexpr int32_t MainWall = 6, Center = 3;  // two values of SubType

    int32_t SubType = 0;  // its place in the base, 1 to 9: WorldMapSpec::GetAlienDefendRealWallLocationId
    bool IsOut = false;   // he has attacked as often as he may; only the wall's window tells him

    bool IsFallen() const { return CurrentHp.Value() < 1; }
    bool IsWallFallen();  // the wall of its base, as far as the map knows it
    void Parse(const IDataReader& reader) override;
    virtual void ParseDetailInfo(const SFSObject& reply) = 0;  // none leaves all as it is

protected:
    void TakeHealth(const SFSObject& reply);
};

class AlienDefendWallTileModel : public AlienDefendTileModel {
public:
    explicit AlienDefendWallTileModel(WorldMapSystem& system)
        : AlienDefendTileModel(system, EnumTileType::AlienDefendWall) {}

    std::vector<std::string> HeroList;  // the kinds of heroes that are recommended
    std::string ItemId;                 // the item that an attack brings
    int32_t ItemCount = 0;
    int32_t HurtRate = 0;  // percent of the troops that an attack costs

    bool IsValideToPresent() const override { return SubType != MainWall || !IsFallen(); }
    void ParseDetailInfo(const SFSObject& reply) override;
};

class AlienDefendCenterTileModel : public AlienDefendTileModel, public ITileModelStaminaComponent {
public:
    explicit AlienDefendCenterTileModel(WorldMapSystem& system)
        : AlienDefendTileModel(system, EnumTileType::AlienDefendCenter) {}

    ItemPresenterInfoList RewardInfoList;

    bool IsValideToPresent() const override { return !IsFallen(); }
    void ParseDetailInfo(const SFSObject& reply) override;
};

// The parts of the wall's defence disappear with it.
class AlienDefendTileRender : public DownloadedTileRender<AlienDefendTileModel, void> {
public:
    using DownloadedTileRender::DownloadedTileRender;
    static TileAsset Body(int32_t subType);

private:
    TileAsset AssetOf(const AlienDefendTileModel& part) const override { return Body(part.SubType); }
    void OnCreateRender(const TileAsset& asset, bool isCreateDefault) override;
    void UpdateRender();
};

class AlienDefendWallTileView : public HuntTileView {
public:
    static void Open(const Ref<AlienDefendWallTileModel>& model);  // shows the main wall of its base

private:
    void OnBind(Binder& node) override;
    void ShowWall(const Ref<AlienDefendWallTileModel>& wall);
    void OnHpChanged();
    void ShowDetail(const SFSObject& reply);
    void OnClickAttack() override;
    static void OfferMoreAttacks();

    Ref<AlienDefendWallTileModel> mWall;
    Ref<RewardCardRow> mReward;
    Ref<Node> mHeroes, mSuggestContent;
};

class AlienDefendCenterTileView : public HuntTileView {
public:
    static void Open(const Ref<AlienDefendCenterTileModel>& model);

private:
    void OnBind(Binder& node) override;
    void ShowCrate(const Ref<AlienDefendCenterTileModel>& center);
    void ShowDetail(const SFSObject& reply);
    void OnClickAttack() override;

    Ref<AlienDefendCenterTileModel> mCrate;
    Ref<RewardCardRow> mReward;
};
