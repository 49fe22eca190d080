#pragma once
// Requests of the world map.

#include "net/Command.h"
#include "worldmap/core/WorldMapSystem.h"

struct WorldAssignCommand : SFSCommand {  // gives the player's city a place in the world
    WorldAssignCommand() : SFSCommand("world.assign") { LeadsOn = true; }
    void OnConstructBody(SFSObject&) override {}
};

struct WorldLeaveCommand : SFSCommand {  // he doesn't look at this battle field any more
    WorldLeaveCommand() : SFSCommand("world.leave.new") {}
    void OnConstructBody(SFSObject&) override {}
};

struct UpdateViewWorldCommand : SFSCommand {  // nothing sends it
    UpdateViewWorldCommand() : SFSCommand("update.view.world") {}
    void OnConstructBody(SFSObject&) override {}
};

struct MonsterBoxRewardCommand : SFSCommand {  // takes the box for the day's hunts
    MonsterBoxRewardCommand() : SFSCommand("monster.box.reward") {}
    void OnConstructBody(SFSObject& body) override { body.EnsurePutUtfString("itd", ItemID); }
    std::optional<std::string> ItemID;
};

// Requests the public data of a player, by uid or by the location of the city (-1: none).
inline Command GetPlayerInfoCommand(const std::string& uid, int64_t tileLocationId) {
    Command command("get.user.info");
    command.PutUtfString("uid", uid);
    if (tileLocationId != -1) command.PutLong("pid", tileLocationId);
    return command;
}

// The data that all requests for tiles send.
struct WorldGetTileDataCommand : SFSCommand {
    enum class EnumDataRequireType { Normal = 0, SinglePointUpdate = 1 };

    WorldGetTileDataCommand(WorldMapSystem& ownerSystem, std::string name)
        : SFSCommand(std::move(name)), mOwnerSystem(ownerSystem) {}
    void OnConstructBody(SFSObject& body) override;

    std::optional<int32_t> BattleFieldId;  // none: the server on which the player is; -1: his home
    RapidVector2Int LogicPosition;
    int32_t LastUpdateTimestamp = 0;  // world seconds
    EnumDataRequireType DataRequireType{};
    bool IsGuide = false;    // nothing sets this one and the next
    std::string MatchingId;  // of a march

private:
    WorldMapSystem& mOwnerSystem;
};

struct WorldEnterCommand : WorldGetTileDataCommand {
    explicit WorldEnterCommand(WorldMapSystem& ownerSystem) : WorldGetTileDataCommand(ownerSystem, "world.enter") {
        LeadsOn = true;
    }
};

struct WorldGetSingleTileCommand : WorldGetTileDataCommand {
    explicit WorldGetSingleTileCommand(WorldMapSystem& ownerSystem)
        : WorldGetTileDataCommand(ownerSystem, "world.get") {
        DataRequireType = EnumDataRequireType::SinglePointUpdate;
    }
};

// The tiles around a place.
struct WorldGetCommand : WorldGetTileDataCommand {
    WorldGetCommand(WorldMapSystem& ownerSystem, RapidVector2Int lastQueryPosition, std::string reason = {})
        : WorldGetTileDataCommand(ownerSystem, "world.get"),
          mLastQueryPosition(lastQueryPosition),
          mReason(std::move(reason)) {}
    void OnConstructBody(SFSObject& body) override;

private:
    // Only for live servers: ours reads neither.
    RapidVector2Int mLastQueryPosition;  // of the request before it
    std::string mReason;                 // "resume" when he comes back to the game, else empty
};
