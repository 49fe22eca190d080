/*
 * Turns server data into the entries of two collecting mails, one of monster fights and one of
 * gatherings. Both work alike: the base class reads the common part, each entry goes through
 * AddSpecMailToList, which skips one already held, and SortSpecMail orders the list once at the
 * end. Adding doesn't sort, so code that adds a single entry has to call SortSpecMail afterwards.
 * A monster report reads its target and troops first, because its rewards, result and hero bonuses
 * are worked out from them.
 */
#include "social/reports/CollectingReports.h"

#include <algorithm>
#include <set>

#include "airforce/core/equipment/AirplaneEquipInfo.h"
#include "app/KelSystemManager.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/core/Sort.h"
#include "foundation/utils/extensions/TypeExtension.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/behaviour/HeroBehaviorDataProviders.h"
#include "login/session/SessionSystem.h"
#include "social/mail/MailDataProvider.h"
#include "social/mail/ReportEquipment.h"
#include "social/reports/MailPlayerInfo.h"
#include "worldmap/TileType.h"

namespace Mail {

// ---- monsters ----

void MailMonsterDefModel::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("mdhp", MonsterDamageHp).Take("mchp", MonsterCurHp).Take("mmhp", MonsterMaxHp);
    data.Take("dead", Dead).Take("t", WorldType).Take("st", SubWorldType);
}

void MailMonsterAttModel::ParseFrom(const SFSObject& data) {
    data.Take("kill", Kill).Take("dead", Dead).Take("hurt", Hurt).Take("total", Total).Take("survived", Survived);
    data.Take("powerLost", PowerLost).Take("exp", Exp).Take("vipExtExp", VipExtExp).Take("isDouble", IsDouble);
    std::vector<MailHeroModel> heroes;
    data.Take("r_herolist", heroes);
    for (const MailHeroModel& hero : heroes) HeroList.push_back(MailDataProvider::CreateHeroCardInfo(hero));
    SkillEffects skills;
    // ReadSkills keeps only the largest value of a type, so HeroEffect gets at most one line per
    // type. Without "skill" the list stays empty, and the report then calculates the bonuses from
    // HeroList.
    ReadSkills(data.GetSFSObject("skill"), skills);
    for (const auto& [type, value] : skills)
        HeroEffect.push_back(HeroOneSkillValue::CreateDisplayValue(type, static_cast<float>(value)));
    const SFSObject effects = data.GetSFSObject("zo_re");  // by their names or ids; other reports have only ids
    // The bonuses have to stay the last part read here, since this return skips whatever follows.
    if (!effects) return;
    for (const std::string& name : effects.GetKeys())
        if (GameEffect effect{}; ParseEnum(name, effect)) ZoEffect[effect] = effects.EnsureGetDouble(name);
}

MailMonsterReportModel::MailMonsterReportModel() = default;

void MailMonsterReportModel::ParseFrom(const SFSObject& data) {
    if (!data) return;
    // Live servers may send "mLevel", which then counts; ours doesn't.
    data.Take("level", Level).Take("mLevel", Level).Take("type", Type).Take("serverId", ServerId).Take("uid", Uid);
    // 0 stands for the player's own server, so views needn't compare ids.
    if (ServerId == User().SelfServerId) ServerId = 0;
    data.Take("xy", PointId).Take("lastUpdateTime", LastUpdateTime).Take("att_plane_id", AttPlaneId);
    data.TakeSeconds("createTime", CreateTime);
    // Live servers may send these three, and in "att" "vipExtExp", "skill" and "zo_re"; ours sends none of them.
    data.Take("kill_extra", KillExtra).Take("crusadeAppend", CrusadeAppend).Take("firstKill", FirstKill);
    data.Take("smile_damage", SmileDamage).Take("smile_armynum", SmileArmyNum);
    ParsePlane(data);
    // Either part may be absent, and its model then stays empty. Both have to be read before
    // ParseRewards, which needs the experience in AttModel, and before ResultOf, which needs the
    // health in DefModel.
    if (const SFSObject target = data.GetSFSObject("def")) DefModel.emplace().ParseFrom(target);
    if (const SFSObject troops = data.GetSFSObject("att")) AttModel.emplace().ParseFrom(troops);
    ParseRewards(data);
    MonsterResult = ResultOf(data);
    if (!AttModel) return;
    // The values the server sent win. They are calculated from the heroes only if none came.
    HeroEffect = AttModel->HeroEffect;
    if (HeroEffect.empty() && !AttModel->HeroList.empty())
        HeroEffect = TotalSkillValueDisplayProvider::GetDisplaySkillValueList(
            {.TitleType = MailTypeDefines::ConvertMailType2TileType(Type)}, AttModel->HeroList,
            /*includeSpecSkill=*/false, /*includeLeadership=*/false);
}

// Each series counts once.
void MailMonsterReportModel::ParsePlane(const SFSObject& data) {
    AttAirforceEquipsAttachs = ReadReportEquipment(data.GetSFSArray("attAirforceEquipsAttach"));
    EffectValues sum;
    std::set<std::string_view> series;
    for (const Ref<AirplaneEquipInfo>& piece : AttAirforceEquipsAttachs) {
        // The second value of insert tells whether the series is new. For pieces of the series A,
        // A and B, withSeries is true, false and true.
        const bool isFirstOfSeries = series.insert(piece->Config->Serie).second;
        AddEquipmentEffects(sum, *piece, /*withSeries=*/isFirstOfSeries);
    }
    std::vector<std::string> researches;
    data.Take("attAirforceScience", researches).Take("attAirforceTetris", AttAirforceTetris);
    // The entry is added before its text is read, so a text with too few parts still leaves one,
    // without an effect.
    for (const std::string& text : researches) AttAirforceScience.emplace_back().ParseFrom(text);
    // Equal effects add up across equipment, research and board: 5, 3 and 2 make 10. The choice of
    // those that work in PVP comes last, on the finished sum.
    for (const MailAirforceScienceModel& science : AttAirforceScience) sum[science.EffectId] += science.EffectValue;
    for (const MailDetectAirforceTetrisModel& component : AttAirforceTetris)
        sum[component.EffectId] += component.EffectValue;
    AirforceEquipEffect = EffectsThatWorkOn(EnumBehaviorType::BehaviorType_PVP, sum);
}

void MailMonsterReportModel::ParseRewards(const SFSObject& data) {
    Rewards = RewardItemFactory::CreateRewardItems(data.GetSFSArray("rateReward"));
    std::erase_if(Rewards, [](const Ref<ItemPresenterInfo>& reward) { return reward->Count.Value() < 1; });
    // The troops' experience becomes one more reward at the end of the list, unless it is below 1.
    if (AttModel && AttModel->Exp >= 1)
        Rewards.push_back(RewardItemFactory::CreateRewardItem(EnumRewardType::R_EXP, AttModel->Exp, ""));
}

// The order of the checks decides. "stat" beats everything, then the thief's kind. FirstKill beats
// the health, except for MAIL_ATTACK_MONSTER. Otherwise a target with 1 health left gives Failed,
// and one with 0, or no target at all, gives Victory.
EnumMailMonsterResult MailMonsterReportModel::ResultOf(const SFSObject& data) const {
    using enum EnumMailMonsterResult;
    if (data.ContainsKey("stat")) return None;         // the target was gone
    if (Type == EnumMailType::MAIL_THIEF) return End;  // shown like a victory
    const EnumMailMonsterResult byHealth = DefModel && DefModel->MonsterCurHp >= 1 ? Failed : Victory;
    return FirstKill && Type != EnumMailType::MAIL_ATTACK_MONSTER ? FirstKil : byHealth;
}

// ---- what they share ----

namespace {

// An entry that was pushed may come again, with a page, a second push or a new login. Live servers may give all entries
// of a mail the same uid.
template <class ENTRY>
bool AddEntry(RefList<ENTRY>& entries, const SFSObject& data) {
    // True means that the list has grown by one; an empty entry gives false, just as a repeat
    // does.
    if (!data) return false;
    const auto entry = Make<ENTRY>();
    entry->ParseFrom(data);
    // The time is compared too, or a mail whose entries share a uid would keep only the first. An
    // entry without a uid can't be recognised, so it is added again each time it comes.
    const bool isHeld = !entry->Uid.empty() && std::ranges::any_of(entries, [&](const Ref<ENTRY>& each) {
        return each->Uid == entry->Uid && each->CreateTime == entry->CreateTime;
    });
    if (!isHeld) entries.push_back(entry);
    return !isHeld;
}

template <class ENTRY>
void NewestFirst(RefList<ENTRY>& entries) {
    // The comparison has to be strict: with >=, two entries of the same second would each come
    // before the other, which breaks a sort.
    SortBy(entries, [](const Ref<ENTRY>& a, const Ref<ENTRY>& b) { return a->CreateTime > b->CreateTime; });
}

}  // namespace

void MailMonsterReportInfoModel::ParseFrom(const SFSObject& data) {
    MailInfoModel::ParseFrom(data);
    for (const SFSObject& entry : data.GetSFSArray("monster").Objects()) AddSpecMailToList(entry);
    SortSpecMail();
}
bool MailMonsterReportInfoModel::AddSpecMailToList(const SFSObject& entry) { return AddEntry(MonsterReports, entry); }
void MailMonsterReportInfoModel::SortSpecMail() { NewestFirst(MonsterReports); }

void MailResourceCollectionInfoModel::ParseFrom(const SFSObject& data) {
    MailInfoModel::ParseFrom(data);
    for (const SFSObject& entry : data.GetSFSArray("collect").Objects()) AddSpecMailToList(entry);
    SortSpecMail();
}
bool MailResourceCollectionInfoModel::AddSpecMailToList(const SFSObject& entry) { return AddEntry(Collects, entry); }
void MailResourceCollectionInfoModel::SortSpecMail() { NewestFirst(Collects); }

}  // namespace Mail
