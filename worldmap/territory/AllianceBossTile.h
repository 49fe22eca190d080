#pragma once
// One part of the boss that an alliance has summoned. Each stands on a tile of its own, and is a row of
// Alliance_Big_Boss.

#include "alliance/war/AllianceBossDataSpec.h"
#include "config/combat/MonsterTables.h"
#include "worldmap/core/tiles/TileModels.h"

struct AllianceBossBuff {
    Ptr<const Alliance_Big_Boss_BuffConfigLine> BuffConfig;
    int32_t BuffCount = 0;  // told by the server, which also unlocks it
    bool Locked = true;     // shown grey
};

class AllianceBossTileModel : public BaseTileModel, public ITileModelMonsterPointComponent {
public:
    explicit AllianceBossTileModel(WorldMapSystem& system) : BaseTileModel(system, EnumTileType::AllianceBigBoss) {}

    int32_t FormationId = 0;  // despite its name, that of its part (Alliance_Big_Boss)
    int32_t MonsterId = 0;
    std::string AllianceID, AllianceShortName;
    std::vector<AllianceBossBuff> Buffs;

    Ptr<const Alliance_Big_BossConfigLine> Part() const;             // its place in the whole
    Ptr<const Alliance_Big_Boss_PlaceConfigLine> Formation() const;  // the whole
    Ptr<const Alliance_Big_Boss_MonsterConfigLine> Monster() const;
    EnumAllianceBossType GetBossType() const;
    bool IsMain() const;  // when it dies, all parts disappear
    bool IsPackMain() const { return IsMain() && GetBossType() == EnumAllianceBossType::Pack; }
    bool IsCornerTile() const;
    bool IsAlliance() const;   // the player's own has summoned it
    bool IsInProtect() const;  // by a buff
    bool CheckCanTroopArmyType(ArmyType type) const;
    // Dead parts, too: some leave remains.
    bool IsValideToPresent() const override { return BaseTileModel::IsValideToPresent() && CurrentHp.Value() >= 0; }

    void Parse(const IDataReader& reader) override;
    void ParseFromMarch(const IDataReader& reader);
    Ref<TileDetailModel> ParseTileDetailModel(const SFSObject& reply) override;

private:
    void ParseBuff(const IDataReader& reader);
    const AllianceBossBuff* FindBuff(int32_t id) const;
};
