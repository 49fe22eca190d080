#pragma once
// Small records that mails and reports carry.

#include "app/specs/RewardType.h"
#include "net/data/SFSObject.h"

namespace Mail {

struct MailRewardModel : ISFSModel {
    EnumRewardType Type{};
    int32_t Value = 0, ItemId = 0;

    void ParseFrom(const SFSObject& data) override;
    void SetValueAbs() { Value = std::abs(Value); }
    void SetIsAtk(bool isAtk);  // sand coins are won by the attacker, and lost by the defender
};

// The player of whom a report tells.
struct MailUserInfo : ISFSModel {
    std::string Uid, Name, Abbr, AllianceName, Pic;
    int32_t Level = 0, PicVer = 0, PointId = 0, Profession = 0;
    int32_t Count = 0, NoDef = 0;  // Count: the number of the alliance's fortress; NoDef 1: nobody defends the place

    void ParseFrom(const SFSObject& data) override;
};

}  // namespace Mail
