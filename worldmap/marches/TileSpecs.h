#pragma once
// How marches differ by the type of their target: the text of their row, the action of its button, the effects of
// pushes. A new type derives from one of these and has a row in TileSpecs.cpp.

#include "worldmap/marches/MarchQueueEntry.h"

struct EnumMarchQueueHideFlag {
    enum : int32_t { None = 0, HeroHead = 2, ProgressBar = 4 };
};
struct EnumMarchIndicatorFragment {
    enum : int32_t { None = 0, MarchLine = 1, MarchTroops = 2 };
};
// What a push about a march changes besides the march. The first three are about the tile that it has acted on.
struct EnumTileCatchupMethod {
    enum : int32_t {
        None = 0,
        DstHealthPoint = 1,
        DstTileRefresh = 2,
        DstOwner = 4,
        MarchStateToOccupy = 8,
        SrcBreakProtect = 16,  // no kind of tile asks for this and the next two
        SendCommondRefreshDst = 32,
        SendCommandRefreshSrc = 64,
        ClearTeamMarchStartTimeAndEndTime = 128,
        SetTeamMarchStateToOccuy = 256,
        ForceUpdateTeamMarch = 512
    };
};

class DefaultTileSpec {
public:
    using March = const MarchQueueEntry&;
    virtual ~DefaultTileSpec() = default;

    // ---- its row among the player's marches; times are world milliseconds ----
    virtual int64_t GetMarchStartTime(March march) const;
    virtual int64_t GetMarchEndTime(March march) const;
    virtual std::string GetMarchInfoText(March march) const;
    virtual std::string GetMarchTimeText(March march, double startTime, double endTime, double now) const;
    virtual std::string GetMarchButtonText(March march) const;  // empty: no button
    virtual void ProcessMarchButtonClick(const Ref<MarchQueueEntry>& march) const;
    virtual std::string GetMarchIconName(March march) const;
    virtual int32_t GetHideFlag(March march) const;

    // ---- sending, and pushes ----
    virtual EnumMarchMethodType GetDefaultMarchMethod() const { return EnumMarchMethodType::MethodBattle; }
    virtual void RefillQueueEntry(EnumMarchDataSource dataSource, const SFSObject& data, MarchQueueEntry& march) const {
    }
    virtual int32_t GetMarchCatchupMethods(March march, EnumMarchDataSource dataSource) const;
    void ShowBattleTips(March march, EnumMarchDataSource dataSource) const;

    // ---- on the map ----
    virtual int32_t GetMarchIndicatorFragments(March march) const;
    virtual bool NeedToFight(March march) const { return march.BattlePlayState == EnumBattlePlayState::Started; }

    static void ShowSpeedUpView(const Ref<MarchQueueEntry>& march);
    static void ReturnMarch(March march) {
        AskToRecall(march.System, march.DstLocationId, march.DstTileType, march.Uuid);
    }
    // Asks the player whether his troops shall come home from there. `uuid` chooses among several marches.
    static void AskToRecall(WorldMapSystem& system, int64_t locationId, EnumTileType type,
                            const std::string& uuid = "");

protected:
    virtual std::string GetMarchInfoTextOnStateOccupy(March march) const;
    // Whether the row shows where the march is, instead of a countdown.
    virtual bool ShowsPlace(March march, double endTime, double now) const;
};

// Marches to buildings, which the winner then holds.
class DefaultFightTileSpec : public DefaultTileSpec {
public:
    int32_t GetMarchCatchupMethods(March march, EnumMarchDataSource dataSource) const override;

protected:
    bool ShowsPlace(March march, double endTime, double now) const override;
};

// Marches to monsters: after the fight, the troops come home.
class MonsterTileSpec : public DefaultTileSpec {
public:
    explicit MonsterTileSpec(EnumMarchMethodType method) : mMethod(method) {}

    EnumMarchMethodType GetDefaultMarchMethod() const override { return mMethod; }
    int32_t GetMarchCatchupMethods(March march, EnumMarchDataSource dataSource) const override;

private:
    EnumMarchMethodType mMethod;
};

namespace TileSpecManager {
const DefaultTileSpec* GetSpecByTileType(EnumTileType type);  // none: marches there are neither drawn nor listed
}

// When the troop that gathers in a field or mine is full, and what it has by now.
int64_t CalCollectEndTime(const ResourceTileDetailModel& detail);
int32_t GatheredSoFar(const ResourceTileDetailModel& detail);
