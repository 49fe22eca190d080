/*
 * Reads a player of a battle's report, with troops, heroes, plane and bonuses, and holds the
 * readers of bonuses that other reports share. MailPlayerInfo::ParseFrom leads: it hands the
 * nested parts to their own models and the plane to ParsePlane. ReadEffects lets a later value
 * replace an earlier one, while ReadSkills keeps the largest. Both add to the container they are
 * given without clearing it, so several sources can be merged by calls in a row.
 */
#include "social/reports/MailPlayerInfo.h"

#include "airforce/core/AirforceSystem.h"
#include "airforce/core/AirplaneInfo.h"
#include "airforce/core/planes/OfferedPlanes.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "config/general/PresentationTables.h"
#include "effects/GameEffectSpec.h"
#include "engine/math/Round.h"
#include "engine/text/Parse.h"
#include "foundation/utils/extensions/TypeExtension.h"
#include "heroes/core/skills/HeroSkillSpec.h"
#include "net/data/SFSDataHelper.h"
#include "social/mail/ReportEquipment.h"

namespace Mail {

// ---- bonuses ----

double ReadNumber(const SFSObject& data, std::string_view key) {
    // The number may have been sent as a double or as an integer. A double of 0 counts as not
    // found, and the integer is tried next.
    const double number = SFSDataTypeHelper::GetDataByKey<double>(data, key);
    return number != 0 ? number : SFSDataTypeHelper::GetDataByKey<int32_t>(data, key);
}

void ReadEffects(const SFSObject& data, EffectValues& effects) {
    if (!data) return;
    // The keys are the ids of effects written as text, so "12" fills the entry of effect 12.
    // Entries under other ids stay as they were.
    for (const std::string& id : data.GetKeys())
        effects[static_cast<GameEffect>(TypeExtension::ToInt(id))] = ReadNumber(data, id);
}

// Several skill ids may lead to the same type, and their values don't add up: 10, 25 and 15 leave
// 25. As `largest` may already hold values from an earlier call, this works across calls too.
void ReadSkills(const SFSObject& data, SkillEffects& largest) {
    if (!data) return;
    for (const std::string& id : data.GetKeys()) {
        const SkillAddType type = HeroSkillSpec::SkillId2SkillAddType(TypeExtension::ToInt(id));
        const double value = ReadNumber(data, id);
        const double* known = largest.Find(type);
        // The first value of a type is stored whatever it is, even 0 or less; only later ones have
        // to be larger.
        if (!known || value > *known) largest.Set(type, value);
    }
}

// The text has the form id|effect|value: "7|30|5" gives Id 7, effect 30 and value 5. With fewer
// than three parts nothing is set, and parts after the third are ignored.
void MailAirforceScienceModel::ParseFrom(const std::string& text) {
    const std::vector<std::string_view> parts = Split(text, '|');
    if (parts.size() < 3) return;
    Id = TypeExtension::ToInt(parts[0]);
    EffectId = static_cast<GameEffect>(TypeExtension::ToInt(parts[1]));
    EffectValue = TypeExtension::ToInt(parts[2]);
    // The effect and its value come from the text, so they count even if the table lacks the id;
    // only the description is then missing.
    if (const auto row = Air_Force_ScienceConfig::GetDataById(Id)) EffectDesc = Lang::GetString(row->Description);
}

void MailDetectAirforceTetrisModel::ParseFrom(const SFSObject& data) {
    data.Take("spec_id", Id);
    const auto row = Tetris_MaterialConfig::GetDataById(Id);
    // The dictionary must have an element before its first one is read below. A component that
    // fails here keeps its Id but brings no effect.
    if (!row || row->EffectDict.IsEmpty()) return;
    // Only the first effect of the row is used, even if it has more.
    const auto& [effect, value] = *row->EffectDict.begin();
    EffectId = effect;
    EffectValue = Truncate32(value);
    EffectDesc = GameEffectSpec::EffectName(effect);
}

std::string EffectName(GameEffect effect) {
    const std::string name = GameEffectSpec::ShortEffectName(effect);
    // An effect without a short name is shown by the text of its enum value.
    return name.empty() ? EnumText(effect) : name;
}

// ---- troops and heroes ----

void MailArmyInfoModel::ParseFrom(const SFSObject& data) {
    data.Take("num", Num).Take("dead", Dead).Take("armId", ArmId).Take("exp", Exp).Take("kill", Kill);
    data.Take("hurt", Hurt).Take("no_fight_force", NoFight);
}

void MailArmyModel::ParseFrom(const SFSObject& data) {
    data.Take("total", Total).Take("troop_num", TroopNum).Take("num", Num).Take("dead", Dead).Take("kill", Kill);
    data.Take("hurt", Hurt).Take("d2h", D2H).Take("h2d", H2D).Take("h2g", H2G).Take("f2d", F2D);
    // Without this check a missing key would be read as 0, and "unknown", which is -1, would look
    // like 0%.
    if (data.ContainsKey("killPercent")) KillPercent = ReadNumber(data, "killPercent");
    data.Take("obtainScore", ObtainScore);
}

void MailHeroModel::ParseFrom(const SFSObject& data) {
    // Live servers may send either "id" or "sid".
    data.Take("id", Sid).Take("sid", Sid).Take("sType", SType).Take("rank_exp", RankExp).Take("rank", Rank);
    data.Take("a_s_a", AwakeSkillList);
}

// ---- players ----

namespace {

RefList<AfScienceModel> ReadPlaneResearch(const SFSArray& researches) {
    const Ptr<AirforceSystem> airforce = Systems().Airforce();
    RefList<AfScienceModel> sciences;
    for (const SFSObject& each : researches.Objects()) {
        const auto row = Air_Force_ScienceConfig::GetDataById(each.EnsureGetInt("id"));
        // A research that the table doesn't know is left out, so the result may be shorter than
        // the array.
        if (!row) continue;
        const auto science = sciences.emplace_back(Make<AfScienceModel>(*row));
        science->ParseFromMailData(each);
        // Reports don't tell the highest level: the one that the player knows counts.
        const auto own = airforce ? airforce->AfScienceDataProvider.GetAfScienceModelById(row->Id) : nullptr;
        // Without an airforce system, or if the player doesn't have this research there, MaxLv
        // stays as the model has it.
        if (own) science->MaxLv = own->MaxLv;
    }
    return sciences;
}

RefList<AirforceComponentInfo> ReadPlaneBoard(const SFSArray& board) {
    RefList<AirforceComponentInfo> components;
    for (const SFSObject& each : board.Objects()) {
        const auto component = Make<AirforceComponentInfo>(each.EnsureGetInt("i_id"));
        // The component must have its row before it is updated; one with an unknown id is dropped.
        if (!component->Config) continue;
        component->UpdateData(each);
        components.push_back(component);
    }
    return components;
}

}  // namespace

MailPlayerInfo::MailPlayerInfo() = default;

void MailPlayerInfo::ParseFrom(const SFSObject& data) {
    if (!data) return;
    if (data.ContainsKey("plane"))
        Plane = AfLimitTimeExperienceCtrl::GetExperienceAirplaneSpecId(data.EnsureGetInt("plane"));
    data.Take("profession", Profession).Take("cross", Cross).Take("pic", Pic).Take("picVer", PicVer);
    // Live servers may send "lostPower", "llp" or both. The second has room for larger numbers, so it comes last.
    data.Take("uid", Uid).Take("name", Name).Take("lostPower", LostPower).Take("llp", LostPower);
    data.Take("power", Power).Take("hero", Heros).Take("army", MailArmy);
    // If "skill_sorted" is there, "skill" isn't read at all. Its objects are merged into one set
    // with the largest value of each type.
    if (data.ContainsKey("skill_sorted"))
        for (const SFSObject& skills : data.GetSFSArray("skill_sorted").Objects())
            ReadSkills(skills, DictHeroSkillEffect);
    else
        ReadSkills(data.GetSFSObject("skill"), DictHeroSkillEffect);
    ReadSkills(data.GetSFSObject("awake_skill"), AwakeSkillEffect);
    // The equipment belongs to the plane: without "p_d" it isn't read either, and AirplaneInfo
    // stays none.
    if (const SFSObject plane = data.GetSFSObject("p_d")) ParsePlane(plane, data.GetSFSArray("equip"));
    for (int32_t i = 0; i < static_cast<int32_t>(EnumMailEffectType::MAX); ++i) {
        const auto type = static_cast<EnumMailEffectType>(i);
        // The check comes before DictMailEffect[type], which would create an empty entry.
        // EffectsOf tells by a missing entry that the server sent nothing of this type.
        if (const SFSObject effects = data.GetSFSObject(MailTypeDefines::MailEffect2Key(type)))
            ReadEffects(effects, DictMailEffect[type]);
    }
}

void MailPlayerInfo::ParsePlane(const SFSObject& plane, const SFSArray& equipment) {
    ReadEffects(plane.GetSFSObject("aft_e"), AirforceTetrisEffect);
    ReadEffects(plane.GetSFSObject("p_e"), AirforceEffect);
    // The plane has to exist before its research, board and equipment are put into it. The leading
    // :: is needed because the member of the same name hides the class.
    AirplaneInfo = Make<::AirplaneInfo>(plane.GetSFSObject("p_i"));
    // "a_s" may hold something other than an array, so its type is checked before the cast.
    if (const SFSValue researches = plane.GetData("a_s"); researches.Is<SFSArray>())
        AirplaneInfo->ListScienceSkill.SetValue(ReadPlaneResearch(researches.As<SFSArray>()));
    if (const SFSArray board = plane.GetSFSArray("a_f_t")) AirplaneInfo->ResetComponentList(ReadPlaneBoard(board));
    for (const Ref<AirplaneEquipInfo>& piece : ReadReportEquipment(equipment)) {
        // A piece takes its position from its table row, and the same position then chooses its
        // slot on the plane.
        piece->Pos.SetValue(static_cast<AirplaneEquipPos>(piece->Config->Pos));
        AirplaneInfo->UpdateEquipSlotDict(piece->Config->Pos, piece);
    }
}

// The pointer leads into DictMailEffect, so it mustn't outlive this player.
const EffectValues* MailPlayerInfo::EffectsOf(EnumMailEffectType type) const {
    const auto found = DictMailEffect.find(type);
    return found == DictMailEffect.end() ? nullptr : &found->second;
}

}  // namespace Mail
