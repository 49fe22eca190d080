#pragma once
// The troops that members have sent to defend the player's city: reinforcements, in Chinese "yuan jun".

#include "worldmap/marches/MarchDetailModel.h"

struct YuanJunDetailModel : ISFSModel {
    std::string Uuid;                  // of the march
    std::string Uid, Name, Abbr, Pic;  // the last two and Level are shown nowhere yet
    int32_t PicVer = 0, Level = 0, TotalTroops = 0;
    int64_t Power = 0;
    std::vector<SoldiersModel> Soldiers;
    bool IsExpand = false;  // its row is unfolded

    void ParseFrom(const SFSObject& data) override {
        data.Take("uuid", Uuid).Take("uid", Uid).Take("name", Name).Take("abbr", Abbr).Take("pic", Pic);
        data.Take("picVer", PicVer).Take("level", Level).Take("totalTroops", TotalTroops).Take("power", Power);
        data.Take("soldiers", Soldiers);
    }
};

struct YuanJunModel : ISFSModel {
    int32_t Forces = 0;  // soldiers in all
    RefList<YuanJunDetailModel> YuanJunList;

    void ParseFrom(const SFSObject& data) override { data.Take("forces", Forces).Take("list", YuanJunList); }
};
