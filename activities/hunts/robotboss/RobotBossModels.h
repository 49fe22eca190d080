#pragma once
// Data about the fights against the robot boss and the new year's bosses.

#include "engine/math/Vector.h"
#include "net/data/SFSObject.h"
#include "ui/items/ItemPresenterInfo.h"

enum class EnumRTSGameType;

namespace RobotBoss {

struct BattleRecordModel : Counted {
    enum { RobotAttack = 0, NewYearOpening = 0, NewYearAttack = 1 };

    std::string Name, Alliance, BossId;
    std::string BossHp, Hurt;  // per cent: left, and done
    int64_t Time = 0;          // milliseconds
    int32_t Type = 0;  // of the robot: RobotAttack, or else a lucky find; of the new year's bosses: one of the others
    int32_t ItemId = 0, ItemCount = 0, ItemType = 0;
    std::string RichText;  // the whole line

    void Parse(const SFSObject& data, EnumRTSGameType gameType);

private:
    std::string RobotLine(const std::string& attacker) const;
    std::string NewYearLine(const std::string& attacker) const;
};

// A player who was lucky in an attack, and the degree of luck.
struct BossLuckModel : ISFSModel {
    std::string Name, Desc, Abbr, Uid, Pic;
    int32_t PicVer = 0;
    int32_t Index = 0;  // degree of luck; 1 is the best
    Color ColorValue{0.4f, 0.65f, 1, 1};
    ItemPresenterInfoList Rewards;

    void ParseFrom(const SFSObject& data) override;
};

}  // namespace RobotBoss
