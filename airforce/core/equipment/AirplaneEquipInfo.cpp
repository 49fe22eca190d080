/*
 * Builds a piece of plane equipment from its table row and the server's data. The constructor from
 * data picks the id, lets the other constructor look up the row, and parses the rest only if there
 * is one. Parsing writes reactive properties that notify subscribers at once, so the summed plane
 * effects are marked outdated around these writes. The getters then combine the row, the rolled
 * ids and a level, and leave the piece unchanged.
 */
#include "airforce/core/equipment/AirplaneEquipInfo.h"

#include "airforce/core/AirforceSpec.h"
#include "airforce/core/planes/PlaneEffects.h"
#include "app/localization/Lang.h"
#include "engine/text/Parse.h"
#include "net/data/SFSObject.h"

AirplaneEquipInfo::AirplaneEquipInfo(int32_t id) : Config(Air_Force_Equip_2Config::GetDataById(id)) {
    // Config is const and set only here, so a piece without a row stays invalid for good, with its
    // other fields at their defaults.
    if (!Config) return;
    Category = EnumItemPresenterCategory::AirplaneEquipInfo;
    RewardType = EnumRewardType::R_AirforceEquip;
    Id = id;
    mColor = Config->Color;
    SetIcon(std::string(Config->Icon));
    Count.SetValue(1);
}

// "specId": in the reports of live servers (ReportEquipment.cpp).
AirplaneEquipInfo::AirplaneEquipInfo(const SFSObject& data)
    : AirplaneEquipInfo(data.EnsureGetInt(data.ContainsKey("id") ? "id" : "specId")) {
    // The other constructor has already set Count to 1, which stays if the data has no "num".
    if (Config) parseData(data);
}

std::string AirplaneEquipInfo::Name() const { return Config ? Lang::GetString(Config->Name) : ""; }
std::string AirplaneEquipInfo::Desc() const { return Config ? Lang::GetString(Config->Desc) : ""; }
std::string AirplaneEquipInfo::ColorStr() const { return AirforceSpec::GetEquipQualityPic(mColor); }

void AirplaneEquipInfo::parseData(const SFSObject& data) {
    PlaneEffects::Outdate();  // first, as setting the level already notifies subscribers
    data.Take("uuid", Uuid).Take("page", Page).Take("plane", PlaneId).Take("pos", Pos);
    data.Take("idt_pool", IdentificationPool).Take("idt_times", IdentificationTimes);
    data.Take("s_level", StrengthenLevel).Read("s_b_l", RefineLevel);  // missing for a piece that isn't refined
    const int32_t color = data.EnsureGetInt("color");  // a sent 0 is the table's colour; a missing one is none
    ServerColor.SetValue(color == 0 && data.ContainsKey("color") ? mColor : color);
    data.Take("t", IdentificationMaxTimes).Take("i", IdentificationNeedItemCount);
    const std::string resetCost = data.EnsureGetUtfString("ri");
    // The cost has the form "id;count": "200;5" sets item 200 and count 5. With fewer than two
    // parts both properties keep their values; a part that isn't a number only leaves its own
    // property as it was.
    if (const auto parts = Split(resetCost, ';'); parts.size() >= 2) {
        if (const auto id = ParseNumber<int32_t>(parts[0])) ResetIdentificationNeedItemId.SetValue(*id);
        if (const auto count = ParseNumber<int32_t>(parts[1])) ResetIdentificationNeedItemCount.SetValue(*count);
    }
    // Starts from the current ids, so that data without "idts" writes the same list back.
    std::vector<std::string> rolled = VecIdentificationInfos.Value();
    data.Take("idts", rolled).Take("num", Count);
    std::erase(rolled, "");
    PlaneEffects::Outdate();  // again: subscribers may have summed the effects meanwhile
    VecIdentificationInfos.SetValue(std::move(rolled));
    // Comes last, so that its subscribers find all the other values updated. It is forced because
    // the value is already true after the first parse.
    Refresh.SetValueAndForceNotify(true);
}

int32_t AirplaneEquipInfo::GetMaxStrengthenLevel() const {
    return Config ? Config->GetMaxStrengthenLevel() : Air_Force_Equip_2Config::GetEquipMaxStrengthenLevel();
}

Ptr<const Air_Force_Equip_Strengthen_BreakthroughConfigLine> AirplaneEquipInfo::GetRefineConfigLine() const {
    // Rows are found by the level to be reached: at refine level 2 this asks for row 3. Null means
    // that there is no further refining.
    return Air_Force_Equip_Strengthen_BreakthroughConfig::GetDataById(RefineLevel.Value() + 1);
}

int32_t AirplaneEquipInfo::GetCurRefineStrengthenMaxLevel() const {
    // If the next refining asks for level 20, strengthening stops at 20 until then; after the last
    // refining the table's overall maximum applies.
    const auto next = GetRefineConfigLine();
    return next ? next->Level : Air_Force_Equip_Strengthen_BreakthroughConfig::GetRefineStrengthenMaxLevel();
}

Ptr<const Air_Force_Equip_SerieConfigLine> AirplaneEquipInfo::SerieRow() const {
    return Config ? Air_Force_Equip_SerieConfig::GetDataBySerie(Config->Serie) : nullptr;
}

bool AirplaneEquipInfo::IsEquipOnExclusivePlane() const {
    return SerieRow() && SerieRow()->Plane_Id == PlaneId.Value();
}

AfEffects AirplaneEquipInfo::GetBaseEffects() const {
    if (!Config) return {};
    return AirforceSpec::AddGainToDict(Config->EffectDict,
                                       AirforceSpec::GetAfEquipStrengthenEffectAdd(*Config, StrengthenLevel.Value()));
}

std::vector<const Airforce_Equip_Identification_BaseConfigLine*> AirplaneEquipInfo::GetIdentifyLineList() const {
    std::vector<const Airforce_Equip_Identification_BaseConfigLine*> lines;
    // Ids without a row are skipped, so the result can be shorter than the list of ids.
    for (const std::string& id : VecIdentificationInfos.Value())
        if (const auto row = Airforce_Equip_Identification_BaseConfig::GetDataById(NumberOrZero(id)))
            lines.push_back(row.Raw());
    return lines;
}

AfRolledEffects AirplaneEquipInfo::GetIdentifyEffects(int32_t level, int32_t nextLevel) const {
    if (!Config) return {};
    const float add = AirforceSpec::GetAfEquipStrengthenEffectAdd(*Config, level);
    // With gains of 0.2 now and 0.3 at the next level, an effect of 10 gives a value of 12 and an
    // increase of 1. Equal levels give no increase, a lower next level a negative one.
    const float nextLevelGain = AirforceSpec::GetAfEquipStrengthenEffectAdd(*Config, nextLevel) - add;
    AfRolledEffects effects;
    for (const auto* line : GetIdentifyLineList())
        effects[GameEffect{line->Effect_Id}] = {(1 + add) * line->Effect_Num, nextLevelGain * line->Effect_Num,
                                                line->Color};
    return effects;
}
