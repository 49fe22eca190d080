#pragma once
// One gathering, among those that the resources' mail collects.

#include "heroes/core/HeroDefines.h"
#include "heroes/core/skills/SkillValues.h"
#include "social/reports/ReportEffects.h"
#include "ui/items/ItemPresenterInfo.h"

class AirplaneEquipInfo;

namespace Mail {

struct MailCollectModel : ISFSModel {
    MailCollectModel();

    int32_t Level = 0;     // -1: a super mine
    int32_t Type = 0;      // nothing asks for it
    int32_t ServerId = 0;  // 0: the player's own
    std::string Uid;
    std::string LastUpdateTime;  // nothing asks for it, either
    int32_t PointId = 0;
    int64_t CreateTime = 0;  // seconds
    int32_t ExtraRes = 0;    // so much more of each resource than Rewards says
    ItemPresenterInfoList Rewards;
    HeroCards HeroList;
    RefList<AirplaneEquipInfo> AttAirforceEquipsAttachs;
    SkillValues HeroEffect;
    EffectValues AirforceEquipEffect;  // those that work on gathering

    void ParseFrom(const SFSObject& data) override;

private:
    void ParseRewards(const SFSObject& data);
    void ParseEquipment(const SFSArray& pieces);
    SkillValues SkillsOf(const SFSObject& data) const;
    SkillValues SkillsOfHeroes() const;
};

}  // namespace Mail
