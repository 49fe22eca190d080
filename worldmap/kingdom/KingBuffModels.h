#pragma once
// What the king can grant his kingdom: buffs and decrees, and a totem.

#include "config/KingdomTables.h"
#include "net/SFSObject.h"

class KingBuffModel : public ISFSModel {
public:
    std::string Id;
    Ptr<const Kingdom_Thron_BuffConfigLine> Config;
    int32_t Value = 0;
    int32_t EffectTime = 0, ColdTime = 0;  // seconds
    int64_t ColdEndTime = 0;               // world seconds
    int32_t Gold = 0, Score = 0;           // its price

    void SetConfigData(int32_t id) { Config = Kingdom_Thron_BuffConfig::GetDataById(id); }
    static bool IsDecreeBuff(int32_t id) { return id > 199; }
    bool IsDecreeBuff() const { return Config && IsDecreeBuff(Config->Id); }

    void ParseFrom(const SFSObject& data) override {
        data.Take("id", Id).Take("b", Value).Take("lm", EffectTime).Take("g", Gold).Take("point", Score);
        data.Take("cold_t", ColdTime).Take("cold_et", ColdEndTime);
    }
};

struct TotemModel : Counted {
    std::string TotemIcon, TotemName, TotemDesc;  // ready to show
};

struct KingTotemModel {
    Ref<TotemModel> SelfModel, CurModel;
    Ptr<TotemModel> Shown() const { return SelfModel ? SelfModel : CurModel; }
};
