// How heroes of five stars and more grow on: specialisation, talents, awake skills and the armband. Which of them count
// in his city: OfGuards in LordEffects.cpp.
#include "devserver/DevHandlers.h"
#include "devserver/features/heroes/DevHeroes.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "engine/time/DateTime.h"
#include "heroes/core/HeroDefines.h"
#include "heroes/core/growth/HeroArmband.h"
#include "heroes/core/growth/HeroAwakeSkillDataProvider.h"
#include "heroes/core/growth/HeroSpecializedSkillEffectProvider.h"
#include "heroes/core/rules/HeroDynamicConfig.h"
#include "heroes/core/rules/HeroModeConfig.h"
#include "heroes/core/stock/HeroStockCards.h"

namespace DevHeroes {
namespace {

using Awake = HeroAwakeSkillDataProvider;
// Forgetting a skill costs one of these; the preview names the same price.
constexpr int32_t forgetItem = 217320;

// ---- specialisation. A direction begins with the first level of each skill that his rank unlocks ----

DevValue ChooseDirection(DevPlayer& player, const SFSObject& body) {
    DevValue& hero = Hero(player, body.GetUtfString("uuid"));
    const auto skills = Specialized_SkillsConfig::AllBy<&Specialized_SkillsConfigLine::Direction>(
        static_cast<EnumSpecializedSkillDirectiion>(body.GetInt("type")));
    // A hero has one direction at a time. ResetDirection must remove "sType" before another can be
    // chosen.
    Demand(!skills.empty() && !hero["sType"].Bool() && hero["star"].Int() >= HeroConst::UnLockSpecSkillStar);
    hero["sType"] = body.GetInt("type");
    hero["heroWeapon"] = true;
    // Skills that his rank does not unlock yet are stored with level 0: at rank 3, a skill for
    // rank 3 starts at 1 and one for rank 4 at 0. Once his rank suffices, RaiseSpecialisation
    // finds that one as the lowest.
    for (const auto* row : skills)
        hero["skill_info"].Add({{"s", row->Id}, {"l", row->Lock_Rank <= hero["rank"].Int() ? 1 : 0}});
    return hero;
}

// The lowest skill rises.
DevValue RaiseSpecialisation(DevPlayer& player, const SFSObject& body) {
    DevValue& hero = Hero(player, body.GetUtfString("l_uuid"));
    const auto quality = Specialized_Skills_QualityConfig::GetDataById(HeroModeConfig(hero["specId"].Int()).Q());
    // The search starts from the highest level allowed, so finished skills are never chosen. Among
    // equals the first wins: with levels 3, 2, 2 and a limit of 5, the second skill rises. Skills
    // above his rank are passed over.
    DevValue* lowest = nullptr;
    for (DevValue& skill : hero["skill_info"])
        if (Specialized_SkillsConfig::GetDataById(skill["s"].Int())->Lock_Rank <= hero["rank"].Int() &&
            skill["l"].Int() < (lowest ? (*lowest)["l"].Int() : quality->Max_Level))
            lowest = &skill;
    // Nothing is left to raise. This must be known before anything is paid.
    Demand(lowest);

    // A raise is paid for with an item, with another hero or with a free upgrade, in this order of
    // checking. Only the hero brings something back.
    DevValue returned;
    if (body.ContainsKey("i_uuid")) {
        Demand(player.ItemByUuid(body.GetUtfString("i_uuid"))["itemId"].Int() == HeroSpecSkillHandler::UpgradeItemId);
        player.Take({DevReward::Goods(HeroSpecSkillHandler::UpgradeItemId, 1)});
    } else if (body.ContainsKey("d_uuid")) {
        const DevValue& other = IdleHero(player, body.GetUtfString("d_uuid"));
        // He cannot be spent on himself, or he would be removed while he is being raised.
        Demand(&other != &hero &&
               HeroDynamicConfig::GetRelativeHeroSet(hero["specId"].Int()).contains(other["specId"].Int()));
        // The awake skills must be given back before the hero leaves the list, as they are read
        // from him there.
        returned = ReturnAwakeSkills(player, other);
        player["herolist"].RemoveWhere("uuid", other["uuid"]);
    } else {
        Need(hero["st"], 1);  // what a reset has given back
        hero["st"] -= 1;
    }
    (*lowest)["l"] += 1;
    // Counts raises paid in any way, free ones too, so that ResetDirection can give them all back.
    hero["specUpgrades"] = hero["specUpgrades"].Int() + 1;
    return hero.With({{"a_s_f", returned}});
}

// What he has paid for becomes free upgrades. His talent ("heroWeapon") stays unlocked.
DevValue ResetDirection(DevPlayer& player, const SFSObject& body) {
    DevValue& hero = Hero(player, body.GetUtfString("uuid"));
    Demand(hero["sType"].Bool());
    player.Take({DevReward::Goods(HeroSpecSkillHandler::ResetItemId, 1)});
    // After 6 raises a reset gives 6 free upgrades. If 2 of them are used, 4 are left and 2 are
    // counted, so another reset makes 6 again. The levels that ChooseDirection gives are not
    // counted, as the next choice gives them anew. The sum must be made before the loop below
    // removes the count.
    hero["st"] = hero["st"].Int() + hero["specUpgrades"].Int();
    for (const char* key : {"sType", "skill_info", "specUpgrades"}) hero.Remove(key);
    return {{"hi", hero}, {"item", player.Item(HeroSpecSkillHandler::ResetItemId)}};
}

// ---- talents: for specialised heroes. Each works for an hour. Messages call them weapons ----

DevValue TalentInfo(DevPlayer& player, const SFSObject&) {
    DevValue talents = DevValue::List();
    // Heroes of one kind share a talent and its time of use, so a talent is listed once however
    // many of them he has.
    for (const DevValue& hero : player["herolist"]) {
        const auto row = Hero_TalentConfig::LastBy<&Hero_TalentConfigLine::Hero>(hero["specId"].Int());
        if (!row || !hero["heroWeapon"].Bool() || talents.Find("id", row->Id)) continue;
        // Zero means never used. Both end times then stay 0, which UseTalent takes as ready.
        // Otherwise, with a "Cd" of 7200 seconds, the effect ends after one hour and the talent is
        // ready again after two.
        const int64_t used = player.Kept["talents"][hero["specId"].Text()].Long();
        talents.Add({{"id", std::to_string(row->Id)},
                     {"specId", hero["specId"]},
                     {"cd", row->Cd},
                     {"e_left_num", -1},  // its effect ends with the time, not after some uses
                     {"e_end_time", used ? used + DateTime::Hour : used},
                     {"cd_end_time", used ? used + row->Cd * int64_t{1000} : used}});
    }
    return {{"weapon_info", talents}};
}

DevValue UseTalent(DevPlayer& player, const SFSObject& body) {
    const std::string kind = body.GetUtfString("spec_id");
    // The wait is read from the same list that the client gets, so both agree on when a talent is
    // ready.
    Demand(TalentInfo(player, body)["weapon_info"].Get("specId", kind)["cd_end_time"].Long() <= player.Now());
    player.Kept["talents"][kind] = player.NowForCountdown();
    return TalentInfo(player, body);
}

// ---- awake skills: "a_s_l" is skill * 1000 + level ----

DevValue& AwakeSlot(DevPlayer& player, const SFSObject& body) {
    DevValue& hero = Hero(player, body.GetUtfString("h_id"));
    Demand(hero["star"].Int() >= HeroConst::UnLockAwakeSkillStar);
    // Slots are created when they are first needed, and one with "a_s_l" 0 is empty. The result
    // refers into the hero, so callers change him by assigning to it.
    DevValue& slots = hero["awake_skills_info"];
    while (slots.Size() < Awake::SlotCount) slots.Add({{"a_s_l", 0}});
    return slots.At(body.GetInt("p"));
}

// Gives back a skill's book, and pages for its experience.
void AddAwakeRefund(DevRewards& refund, const DevValue& slot) {
    // 12003 is skill 12 at level 3.
    const int32_t skill = slot["a_s_l"].Int() / 1000;
    const auto row = Awake::GetAwakeSkillCfgBySkillId(skill);
    // A skill without a row, as in an empty slot, gives nothing back. ForgetAwakeSkill relies on
    // this to refuse such a slot.
    if (!row) return;
    int32_t exp = slot["exp"].Int();
    // "exp" holds only the progress within the present level, so the cost of the finished levels
    // is added: at level 3, those of levels 1 and 2.
    for (int32_t level = 1; level < slot["a_s_l"].Int() % 1000; ++level) exp += Awake::GetNeedExp(skill, level);
    refund.push_back(DevReward::Goods(row->Skill_Book, 1));
    // Pages are rounded down: 250 experience at 100 a page gives 2. The checks avoid a division by
    // zero and a reward of no pages.
    if (const int32_t page = Awake::GetExpByUpgradeConsumeItemId(skill, row->Skill_Book_Piece); page > 0 && exp >= page)
        refund.push_back(DevReward::Goods(row->Skill_Book_Piece, exp / page));
}

DevValue LearnAwakeSkill(DevPlayer& player, const SFSObject& body) {
    DevValue& slot = AwakeSlot(player, body);
    const auto row =
        AwakeskillConfig::LastBy<&AwakeskillConfigLine::Skill_Book>(body.EnsureGetUtfStringAsInt("item_id", 0));
    // The item must be the book of some skill, and the slot must be empty: a learned skill has to
    // be forgotten first.
    Demand(row && !slot["a_s_l"].Bool());
    player.Take({DevReward::Goods(row->Skill_Book, 1)});
    // Skill 12 starts as 12001, which is level 1.
    slot = {{"a_s_l", row->Skill_Id * 1000 + 1}, {"exp", 0}};
    return {{"info", slot}, {"item_info", player.Item(row->Skill_Book)}};
}

DevValue RaiseAwakeSkill(DevPlayer& player, const SFSObject& body) {
    DevValue& slot = AwakeSlot(player, body);
    const int32_t skill = slot["a_s_l"].Int() / 1000;
    // The whole list is checked and added up before anything is taken, so one bad entry refuses
    // the request without cost.
    DevRewards costs;
    int64_t exp = 0;
    for (const SFSObject& item : body.GetSFSArray("a_exp_l").Objects()) {
        const int64_t each = Awake::GetExpByUpgradeConsumeItemId(skill, item.GetInt("id"));
        // The item must be worth experience for this very skill. A count below 1 is refused, as it
        // would lower the cost or even turn it around.
        Demand(each > 0 && item.GetInt("c") > 0);
        costs.push_back(DevReward::Goods(item.GetInt("id"), item.GetInt("c")));
        exp += each * item.GetInt("c");
    }
    Demand(exp > 0);
    player.Take(costs);
    // Starts from the stored level and progress. The result is the new level and what remains
    // towards the next, so one request can bring several levels.
    const Awake::Progress now = Awake::CaclExp(skill, {slot["a_s_l"].Int() % 1000, slot["exp"].Int()}, exp);
    slot = {{"a_s_l", skill * 1000 + now.Level}, {"exp", now.Exp}};
    DevValue items;
    for (const DevReward& cost : costs) items.Add({{"item_id", cost.Id}, {"num", player.Item(cost.Id)["count"].Int()}});
    return {{"info", slot}, {"items", items}};
}

DevValue PreviewForgetting(DevPlayer& player, const SFSObject& body) {
    DevRewards refund;
    // Uses the same sum as ForgetAwakeSkill, so the preview shows what forgetting would return,
    // but it takes and gives nothing.
    AddAwakeRefund(refund, AwakeSlot(player, body));
    return {{"ra", AsRecords(refund)}, {"item_info", Format("{0};1", forgetItem)}};
}

DevValue ForgetAwakeSkill(DevPlayer& player, const SFSObject& body) {
    DevValue& slot = AwakeSlot(player, body);
    DevRewards refund;
    // The refund is worked out from the slot, so this must come before the slot is emptied.
    AddAwakeRefund(refund, slot);
    // Nothing to give back means that there is no skill to forget. Checked before the item is
    // taken.
    Demand(!refund.empty());
    player.Take({DevReward::Goods(forgetItem, 1)});
    slot = {{"a_s_l", 0}};
    return {{"ra", player.Give(refund)}, {"item_info", player.Item(forgetItem)}};
}

DevValue PreviewConsuming(DevPlayer& player, const SFSObject& body) {
    // Has a name of its own because the parts below are views into this string and need it to live
    // through the loop.
    const std::string uuids = body.GetUtfString("h_ids");
    DevRewards refund;
    // The refunds of all the listed heroes go into one list. Empty parts, as after a trailing '|',
    // are skipped.
    for (std::string_view uuid : Split(uuids, '|'))
        if (!uuid.empty())
            for (const DevValue& slot : std::as_const(Hero(player, std::string(uuid)))["awake_skills_info"])
                AddAwakeRefund(refund, slot);
    return {{"ra", AsRecords(refund)}};
}

// ---- the armband ----

DevValue ActivateArmband(DevPlayer& player, const SFSObject& body) {
    DevValue& hero = Hero(player, body.GetUtfString("uuid"));
    // The armband is activated once, as a second time would set its growth back to the start.
    Demand(!hero.Has("armband") && hero["level"].Int() >= HeroConst::Max_Lv);
    hero["armband"] = {{"a_c", 1}, {"a_lv", 1}, {"a_exp", 0}};
    return {{"h", hero}};
}

DevValue FeedArmband(DevPlayer& player, const SFSObject& body) {
    DevValue& hero = Hero(player, body.GetUtfString("uuid"));
    DevValue& armband = hero["armband"];
    const ArmbandConfigLine* row = HeroArmband::GetConfigLine(armband["a_c"].Int(), armband["a_lv"].Int()).Raw();
    // FeedArmband needs the row of the present stage and level as its starting point.
    Demand(row);
    const std::vector<SFSObject> fed = body.GetSFSArray("mats").Objects();
    // Every material is checked before the next loop takes any, so a shortage in the last one does
    // not cost him the first.
    for (const SFSObject& each : fed) Need(Material(player, each.GetUtfString("n")), each.GetInt("c"));
    DevValue itemsLeft;
    for (const SFSObject& each : fed) {
        const std::string key = each.GetUtfString("n");
        DevValue& left = Material(player, key);
        left -= each.GetInt("c");
        itemsLeft.Add({{"n", key}, {"c", left.Int()}});
        armband["a_exp"] += int64_t{each.GetInt("c")} * Make<HeroMaterialCardInfo>(key)->Exp();
    }
    // Walks up the table, whose rows must stand in order of growth. The last row ends the walk, so
    // row[1] is inside the table.
    for (; row != &ArmbandConfig::DataList().back(); ++row) {
        // With 250 experience and rows that need 100 and then 200, it rises once and keeps 150. If
        // his level is too low for the next row, the experience stays and counts at a later
        // feeding.
        if (armband["a_exp"].Long() < row->Points || row[1].Unlock_Level > hero["level"].Int()) break;
        armband["a_exp"] -= row->Points;
    }
    // The walk stopped at the row reached, which may be the one it began with.
    armband.Merge({{"a_c", row->Stage}, {"a_lv", row->Level}});
    return {{"mats", itemsLeft}, {"h", hero}};
}

}  // namespace

// The slots themselves stay filled, so the caller must remove the hero afterwards, or the same
// skills could be paid back again. Without a refund the result is empty.
DevValue ReturnAwakeSkills(DevPlayer& player, const DevValue& hero) {
    DevRewards refund;
    for (const DevValue& slot : hero["awake_skills_info"]) AddAwakeRefund(refund, slot);
    return refund.empty() ? DevValue() : player.Give(refund);
}

}  // namespace DevHeroes

void AddHeroSkillHandlers(DevServer& server) {
    server.Handle("choose.hero.specialized.type", DevHeroes::ChooseDirection);
    server.Handle("levelup.hero.specialized.skill", DevHeroes::RaiseSpecialisation);
    server.Handle("reset.hero.specialized.type", DevHeroes::ResetDirection);
    server.Handle("hero.weapon.info", DevHeroes::TalentInfo);
    server.Handle("hero.weapon.use", DevHeroes::UseTalent);
    server.Handle("awake.skill.learn", DevHeroes::LearnAwakeSkill);
    server.Handle("awake.skill.level", DevHeroes::RaiseAwakeSkill);
    server.Handle("awake.skill.before.forget", DevHeroes::PreviewForgetting);
    server.Handle("awake.skill.forget", DevHeroes::ForgetAwakeSkill);
    server.Handle("awake.skill.view.all.forget", DevHeroes::PreviewConsuming);
    server.Handle("hero.armband.active", DevHeroes::ActivateArmband);
    server.Handle("hero.armband.up.level", DevHeroes::FeedArmband);
}
