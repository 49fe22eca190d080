/*
 * Reads the server's data of a battle into a report and works out how its reader sees it.
 * ParseFrom fills the inherited part, then the battle, then what arenas add. Both sides go through
 * the same helpers, each with its own table of keys. When heroes or the attacker's armies have
 * come, ParseBattle calls RefreshCellInfo, which settles the reader's side, then the kills and
 * losses, then the result, and last the titles. That order is needed, because the later steps read
 * what the earlier ones have set.
 */
#include "social/reports/BattleReport.h"

#include <algorithm>

#include "activities/battles/ladder/LadderBuffInfoModel.h"
#include "airforce/core/equipment/AirplaneEquipInfo.h"
#include "alliance/cooperation/AllianceScienceDataProvider.h"
#include "alliance/core/AllianceSystem.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "config/combat/ArmsTables.h"
#include "config/combat/MonsterTables.h"
#include "engine/core/Sort.h"
#include "engine/text/Parse.h"
#include "foundation/utils/extensions/TypeExtension.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/behaviour/HeroBehaviorDataProviders.h"
#include "net/data/SFSDataHelper.h"
#include "player/models/PlayerModel.h"
#include "social/mail/MailDataProvider.h"
#include "social/mail/ReportEquipment.h"
#include "worldmap/core/WorldMapSpec.h"

namespace Mail {

namespace {

// The keys of a side's data. `longPowerLost` is the same as `powerLost` with 64 bits, and counts if both are sent.
struct SideKeys {
    const char *user, *armies, *helpers, *total, *heroes, *captives, *powerLost, *longPowerLost, *buffs, *debuffs,
        *plane, *board, *equipment;
};
// The names follow no common pattern (atk, att, r_att, lapl), so they are listed one by one and
// can't be put together from a prefix.
constexpr SideKeys attackers{.user = "atkUser",
                             .armies = "atkReport",
                             .helpers = "atkHelpReport",
                             .total = "atkArmyTotal",
                             .heroes = "r_attherolist",
                             .captives = "r_attackPrisonerHeroList",
                             .powerLost = "atkPowerLost",
                             .longPowerLost = "lapl",
                             .buffs = "attWeaponBuff",
                             .debuffs = "attWeaponDebuff",
                             .plane = "att_plane_id",
                             .board = "attAirforceTetris",
                             .equipment = "attAirforceEquipsAttach"};
// Even the case of letters differs from the attackers' keys: "Herolist" for the captives here,
// "HeroList" there.
constexpr SideKeys defenders{.user = "defUser",
                             .armies = "defReport",
                             .helpers = "defHelpReport",
                             .total = "defArmyTotal",
                             .heroes = "r_defherolist",
                             .captives = "r_defencePrisonerHerolist",
                             .powerLost = "defPowerLost",
                             .longPowerLost = "ldpl",
                             .buffs = "defWeaponBuff",
                             .debuffs = "defWeaponDebuff",
                             .plane = "def_plane_id",
                             .board = "defAirforceTetris",
                             .equipment = "defAirforceEquipsAttach"};

void ParseWeaponEffects(const SFSObject& data, const char* key, RefList<AllianceScienceModel>& effects) {
    if (!data.ContainsKey(key)) return;
    std::vector<std::string> items;
    data.Take(key, items);
    // The loop appends, so without this a second read would double the list. If the key is absent,
    // the return above has kept the earlier effects.
    effects.clear();
    for (const std::string& item : items) effects.emplace_back(Make<AllianceScienceModel>())->ParseFrom(item);
}

void ParseSide(const SFSObject& data, const SideKeys& keys, MailBattleSide& side) {
    data.Take(keys.user, side.User).Take(keys.armies, side.Report).Take(keys.helpers, side.HelpReports);
    data.Take(keys.total, side.ArmyTotal).Take(keys.heroes, side.Heroes).Take(keys.captives, side.PrisonerHeroes);
    // The order matters: the 64-bit value is taken last, so that it overwrites the shorter one.
    data.Take(keys.powerLost, side.PowerLost).Take(keys.longPowerLost, side.PowerLost);
    ParseWeaponEffects(data, keys.buffs, side.WeaponBuff);
    ParseWeaponEffects(data, keys.debuffs, side.WeaponDebuff);
}

void ParsePlane(const SFSObject& data, const SideKeys& keys, MailBattleSide& side) {
    // This is written on every read, even when neither equipment nor board has come; -1 is the
    // fallback.
    side.PlaneId = data.EnsureGetUtfStringAsInt(keys.plane, -1);
    if (!data.ContainsKey(keys.equipment) && !data.ContainsKey(keys.board)) return;
    // The sum starts empty on each read, so the effects don't grow when a report is read again.
    // Pieces and board components add to the same entry if they share an effect: 5 and 3 make 8.
    // Only at the end is the sum reduced to what works in battles between players.
    EffectValues sum;
    side.AirforceEquipsAttachs = ReadReportEquipment(data.GetSFSArray(keys.equipment));
    for (const Ref<AirplaneEquipInfo>& piece : side.AirforceEquipsAttachs)
        AddEquipmentEffects(sum, *piece, /*withSeries=*/true);
    data.Take(keys.board, side.AirforceTetris);
    for (const MailDetectAirforceTetrisModel& component : side.AirforceTetris)
        sum[component.EffectId] += component.EffectValue;
    side.AirforceEquipEffect = EffectsThatWorkOn(EnumBehaviorType::BehaviorType_PVP, sum);
}

void SortArmies(MailArmies& armies, int32_t (*compare)(int32_t, int32_t)) {
    SortBy(armies,
           [compare](const MailArmyInfoModel& a, const MailArmyInfoModel& b) { return compare(a.ArmId, b.ArmId); });
}

// The pointer to a member chooses what is added up, so kills and losses share one loop. An empty
// list gives 0.
int32_t SumOf(const MailArmies& armies, int32_t MailArmyInfoModel::* value) {
    int32_t sum = 0;
    for (const MailArmyInfoModel& army : armies) sum += army.*value;
    return sum;
}

}  // namespace

// ---- its parts ----

void MailHelpReportModel::ParseFrom(const SFSObject& data) {
    data.Take("uid", Uid).Take("r_heroes", Heroes).Take("name", Name).Take("armyInfo", ArmyInfos);
}

void CkfWarInfo::ParseFrom(const SFSObject& data) {
    data.Take("score", Score).Take("winNum", WinNum).Take("addScore", AddScore).Take("endNum", EndNum);
    data.Take("endScore", EndScore);
}

MailBattleSide::MailBattleSide() = default;

// This is a joined copy, with the helpers' troops first and the leader's last. Changing it doesn't
// change the side.
MailArmies MailBattleSide::AllArmies() const {
    MailArmies all;
    for (const MailHelpReportModel& helper : HelpReports)
        all.insert(all.end(), helper.ArmyInfos.begin(), helper.ArmyInfos.end());
    all.insert(all.end(), Report.begin(), Report.end());
    return all;
}

// The result points into this side, so don't keep it across another ParseFrom. An empty list means
// a player with no troops listed, null one who isn't the leader or a helper here.
const MailArmies* MailBattleSide::ArmiesOf(const std::string& uid) const {
    if (User.Uid == uid) return &Report;
    const auto helper = std::ranges::find(HelpReports, uid, &MailHelpReportModel::Uid);
    return helper == HelpReports.end() ? nullptr : &helper->ArmyInfos;
}

// Troops of different ids but the same arm are added together: 30 and 20 idle ones give a single
// entry of 50. Ids without a row in the table are left out, and an arm with nobody idle has no
// entry.
std::map<int32_t, int64_t> MailBattleSide::GetNoFightForceInfo() const {
    std::map<int32_t, int64_t> idle;
    for (const MailArmyInfoModel& army : AllArmies())
        if (const auto row = ArmsConfig::GetDataById(army.ArmId); row && army.NoFight != 0)
            idle[row->Arm] += army.NoFight;
    return idle;
}

// ---- reading ----

MailBattleReportInfoModel::MailBattleReportInfoModel() = default;

// A report that was pushed is read again when it is opened: each time replaces the earlier values.
void MailBattleReportInfoModel::ParseFrom(const SFSObject& data) {
    // The base class goes first, because the steps below work with inherited members: ChannelId,
    // Type, ShareUid and Rewards.
    MailInfoModel::ParseFrom(data);
    if (!data) return;
    ParseBattle(data);
    ParseArena(data);
}

void MailBattleReportInfoModel::ParseBattle(const SFSObject& data) {
    data.Take("warPoint", WarPoint).Take("maxRound", MaxRound).Take("glory", Glory).Take("winner", Winner);
    data.Take("battleType", BattleType).Take("isAttackDeclare", IsAttackDeclare).Take("defAlliance", DefAlliance);
    data.Take("isResourceShieldState", IsResourceShieldState).Take("defProtectActivate", DefProtectActivate);
    data.Take("protectDeadValue", ProtectDeadValue).Take("turn", Turn).Take("loseTimes", LoseTimes);
    data.Take("rob_mine", RobMine).Take("defFortLost", DefFortLost).Take("defTowerKill", DefTowerKill);
    // RefreshCellInfo looks for the reader among the leaders, helpers and players of both sides,
    // so they must be read before it runs.
    ParseSides(data);
    std::vector<std::string> plunderers;
    if (const SFSObject skill = data.GetSFSObject("special_skill")) skill.Take("force_p", plunderers);
    // Once set, this stays set, even if a later read has no such list.
    ForcedPlunder |= std::ranges::count(plunderers, Me().Uid) > 0;
    // A new streak starts from zeros, so no number of an earlier one can remain in it.
    if (const SFSObject streak = data.GetSFSObject("ckfWarInfo")) WarStreak.emplace().ParseFrom(streak);

    // IsBigLoss starts as true, and the data has to disprove it: by "defGen", or in an arena by
    // the armies of both sides. This must be settled before RefreshCellInfo, which takes the
    // reader for the attacker as long as IsBigLoss is set.
    const bool hasArmies = data.ContainsKey("atkReport") && data.ContainsKey("defReport");
    // This has to come before isOfArena, which reads it.
    IsSharePeakReport |= data.ContainsKey("is_ladder");
    const bool isOfArena = ChannelId == EnumMailChannelID::CHANNELID_PEAK_BATTLE ||
                           ChannelId == EnumMailChannelID::CHANNELID_WORLD_ARENA || IsSharePeakReport;
    // "defGen" is missing when nobody came back, and in the reports of arenas.
    if (data.ContainsKey("defGen") || (isOfArena && hasArmies)) IsBigLoss = false;
    // The brief of a list has none of these: RefreshContent sets its texts.
    if (data.ContainsKey("r_defherolist") || data.ContainsKey("r_attherolist") || data.ContainsKey("atkReport"))
        RefreshCellInfo();
    ParseSandCoins(data);
}

void MailBattleReportInfoModel::ParseSides(const SFSObject& data) {
    ParseSide(data, attackers, Atk);
    ParseSide(data, defenders, Def);
    for (const SFSObject& players : data.GetSFSArray("detail").Objects()) {
        // An entry that names neither side is skipped.
        const int32_t side = players.EnsureGetInt("side");
        if (side == MailDetailModel::Attackers) Atk.UserList.ParseFrom(players);
        if (side == MailDetailModel::Defenders) Def.UserList.ParseFrom(players);
    }
}

// They stand before the other rewards.
void MailBattleReportInfoModel::ParseSandCoins(const SFSObject& data) {
    const int32_t coins = SFSDataTypeHelper::GetDataByKey<int32_t>(data, "sand_coin");
    if (coins <= 0) return;
    // An earlier coin reward is removed before the new one goes in, so reading twice still leaves
    // one. Without a positive amount the function has already returned, and the list stays
    // untouched.
    std::erase_if(Rewards, [](const auto& reward) { return reward->Type == EnumRewardType::R_SandCoin; });
    // The Ref shares its object with the list, so the lines below fill the reward that was
    // inserted.
    const auto reward = *Rewards.insert(Rewards.begin(), Make<MailRewardModel>());
    reward->Type = EnumRewardType::R_SandCoin;
    reward->Value = coins;
}

void MailBattleReportInfoModel::ParseArena(const SFSObject& data) {
    data.Take("incentive", ListLadderBuffs);
    if (const SFSObject bonuses = data.GetSFSObject("hero_buff")) {
        DictLadderHeroBuffs.Clear();
        constexpr double roundsUp = 1e-7;  // 12.345 may be a little less as a double, and still becomes 12.35
        // Bonuses come as fractions: 0.12345 is shown as 12.35%.
        for (const std::string& id : bonuses.GetKeys())
            DictLadderHeroBuffs[id] = NumberText(bonuses.EnsureGetDouble(id) * 100 + roundsUp, "N2") + "%";
    }
    // This test goes by the mail's type, while ParseBattle goes by the channel and by
    // IsSharePeakReport. One can't stand in for the other.
    if (IsOfArena(Type)) {
        ParsePlane(data, attackers, Atk);
        ParsePlane(data, defenders, Def);
    }
    ReadSkills(data.GetSFSObject("skill"), DictHeroSkillEffect);
}

// ---- whose side ----

void MailBattleReportInfoModel::RefreshCellInfo() {
    IsAtk = IsBigLoss || HasReaderAttacked();  // only the attacker gets a report of a big loss
    // After a big loss the two numbers keep their values, which are 0 on a first read.
    if (!IsBigLoss) CalculateKillandLoss();
    ReportState = ResultForReader();
    RefreshTitles();
}

EnumMailBattleResult MailBattleReportInfoModel::ResultForReader() const {
    // This has to be asked first: an empty Winner would otherwise count as a victory of one side.
    if (Winner.empty()) return EnumMailBattleResult::DRAW;
    const bool hasAttackerWon = Winner == Atk.User.Uid;
    // The reader wins when both flags agree. If the defender has won and the reader defended, both
    // are false, and false == false gives WIN. A winner who isn't the attacking leader counts for
    // the defence.
    return hasAttackerWon == IsAtk ? EnumMailBattleResult::WIN : EnumMailBattleResult::LOOSE;
}

bool MailBattleReportInfoModel::HasReaderAttacked() const {
    const PlayerModel& player = Me();
    // A shared report is judged by the uid of the one who shared it, but the name below is still
    // the player's own.
    const std::string& uid = ShareUid.empty() ? player.Uid : ShareUid;
    const std::string& name = player.Name.Value();
    if (uid == Atk.User.Uid || BattleType == EnumMailBattleType::NPC_COMING) return true;  // visitors never attack
    // By name, too: one who helped sees even a shared report from his own side.
    for (const MailHelpReportModel& helper : Atk.HelpReports)
        if (helper.Uid == uid || (!name.empty() && helper.Name == name)) return true;
    // Those who didn't fight see it from the side of their alliance.
    const std::string alliance = Systems().Alliance()->AllianceMgr.MyAlliance->Abbr;
    // The alliance decides last, and not for someone who defended himself: if his own alliance
    // attacked him, he still reads the report as the defender. An empty abbreviation is ruled out,
    // or a player without an alliance would join an attacker who has none either.
    return !alliance.empty() && alliance == Atk.User.Alliance && Def.User.Uid != uid &&
           !Def.UserList.GetMailPlayerInfo(uid);
}

void MailBattleReportInfoModel::CalculateKillandLoss() {
    const MailBattleSide& ownSide = Side(/*isReaders=*/true);
    if (!ownSide.User.NpcId.empty()) {
        KillNum = SumOf(Def.Report, &MailArmyInfoModel::Kill);
        DeadNum = SumOf(Def.Report, &MailArmyInfoModel::Dead);
        return;
    }
    KillNum = ownSide.ArmyTotal.Kill;
    DeadNum = ownSide.ArmyTotal.Dead;
    // Towers and traps add their kills only for a reader on the defending side: 500 by the troops,
    // 40 by the towers and 10 by the traps make 550. DeadNum leaves out the traps.
    if (!IsAtk) KillNum += SumOf(DefTowerKill, &MailArmyInfoModel::Kill) + SumOf(DefFortLost, &MailArmyInfoModel::Kill);
}

// ---- questions ----

const MailArmies* MailBattleReportInfoModel::TryGetArmyListByUid(const std::string& uid) const {
    // The attackers are searched first, and null means that neither side has this player as leader
    // or helper.
    const MailArmies* armies = Atk.ArmiesOf(uid);
    return armies ? armies : Def.ArmiesOf(uid);
}

SkillEffects MailBattleReportInfoModel::GetHeroEffectLadder(const MailBattleSide& side, EnumTileType tileType) const {
    HeroCards heroes;
    for (const MailHeroModel& hero : side.Heroes) heroes.push_back(MailDataProvider::CreateHeroCardInfo(hero));
    SkillEffects effects;
    for (const HeroOneSkillValue& each : TotalSkillValueDisplayProvider::GetDisplaySkillValueList(
             {.TitleType = tileType}, heroes, /*includeSpecSkill=*/false, /*includeLeadership=*/false))
        effects[each.SkillAddType] = each.fValue;
    return effects;
}

void MailBattleReportInfoModel::SortArmsList() {
    // The flag is tested before the base class sorts, so nothing the base does to it can skip the
    // lists below. The lists are sorted in place, which also changes the order seen through
    // pointers from TryGetArmyListByUid.
    if (mIsArmySorted) return;
    MailInfoModel::SortArmsList();
    SortArmies(DefFortLost, SortArmy);
    for (MailBattleSide* side : {&Atk, &Def}) {
        SortArmies(side->Report, SortArmy);
        for (MailHelpReportModel& helper : side->HelpReports) SortArmies(helper.ArmyInfos, SortArmy);
    }
}

}  // namespace Mail
