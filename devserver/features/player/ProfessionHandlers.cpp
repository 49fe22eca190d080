// The lord's profession is in "profession", his gems and qualifications in his kept data, and their sums in "pr_gem"
// and "pr_qa". The client adds their effects, so the player's "effect" leaves them out.
//
// His profession is "up", and "pa" lists its skills, each with its "s_id" and its level "sl". "ea" lists effects: "e"
// is the kind and "v" the value. A line of a qualification also has "ev" and "vv", which were rolled and wait for his
// choice.

#include <cmath>

#include "config/general/LordTables.h"
#include "config/types/ItemIds.h"
#include "devserver/DevServer.h"
#include "engine/core/Random.h"
#include "engine/text/Format.h"
#include "engine/text/Join.h"
#include "engine/text/Parse.h"
#include "player/profession/gems/AgentGemControl.h"

namespace {
namespace Professions {

// Answers the commands about a profession: choosing it, raising its skills, wearing and merging
// gems, rolling qualifications. Conditions go through RefuseIf, whose error ends the command
// before a price is taken. The sums are rebuilt from the records by CountGems and
// CountQualifications, so a command that changes worn gems or a line's effect has to call them
// afterwards, and UpgradeSkill refreshes the special skill in the same way. ChooseProfession
// touches all of these parts and shows the order that they need: refund, clear, set the new
// profession, count.
DevValue& ProfessionOf(DevPlayer& player) { return player["profession"]; }
int32_t CurrentProfession(DevPlayer& player) { return ProfessionOf(player)["up"].Int(); }
int32_t LordLevel(DevPlayer& player) { return player["user"]["level"].Int(); }
void RefuseIf(bool isRefused) {
    if (isRefused) throw DevError("server_profession_refused");
}

const Agent_ConfigConfigLine& ProfessionRow(DevPlayer& player) {
    const auto row = Agent_ConfigConfig::GetDataById(CurrentProfession(player));
    // UpgradeSkill, ChooseSpecial and OpenLines lean on this to refuse a player without a
    // profession.
    RefuseIf(!row);
    return *row;
}

// ---- skills ----

int32_t SkillLevel(DevPlayer& player, int32_t id) {
    const DevValue* skill = ProfessionOf(player)["pa"].Find("s_id", id);
    return skill ? (*skill)["sl"].Int() : 0;
}

// The price of the step up from this level: 2, 4 and 6 field manuals from 0, 1 and 2, then 1, 2, 3
// ... secret manuals from 3 on. SpentBooks adds up the same prices, so a change here also changes
// what is given back for skills raised earlier.
DevReward PriceFrom(int32_t level) {
    return level < 3 ? DevReward::Goods(ItemIds::FieldManual, 2 * (level + 1))
                     : DevReward::Goods(ItemIds::SecretManual, level - 2);
}

DevValue EffectOf(DevPlayer& player, int32_t skillId, float value) {
    const DevValue effects = player.Server.Read({"professions", "effects"});
    return DevValue::List({{{"buff_id", effects[std::to_string(skillId)]}, {"buff_val", value}}});
}

// "na" tells what the next step needs, and UpgradeSkill checks the same: with an Unlock_Lv of 10,
// a skill at level 3 needs lord level 10 + 2 * 3 = 16 and one secret manual.
DevValue SkillRecord(DevPlayer& player, const Agent_SkillConfigLine& row, int32_t level) {
    const DevReward price = PriceFrom(level);
    return {{"s_id", std::to_string(row.Id)},
            {"sl", level},
            {"ea", EffectOf(player, row.Id, row.Show_Effect.at(level).GetValue(1))},
            {"na",
             {{"un_lv", row.Unlock_Lv + 2 * level},
              {"need_item",
               DevValue::List({{{"id", std::to_string(price.Id)}, {"c", static_cast<int32_t>(price.Count)}}})}}}};
}

// The special skill's level is the average of the skills that it is made of.
void UseSpecialSkill(DevPlayer& player, int32_t id) {
    const auto row = Agent_Special_SkillConfig::GetDataById(id);
    int32_t sum = 0;
    for (int32_t skill : row->Skills) sum += SkillLevel(player, skill);
    // Rounded down: levels 3, 4 and 4 give 11 / 3 = 3. No skills would mean a division by zero,
    // hence the 0.
    const int32_t level = row->Skills.empty() ? 0 : sum / static_cast<int32_t>(row->Skills.size());
    ProfessionOf(player)["s_id"] = std::to_string(id);
    ProfessionOf(player)["ea"] = EffectOf(player, id, row->Show_Effect.at(level).GetValue(1));
}

DevValue UpgradeSkill(DevPlayer& player, const SFSObject& body) {
    const int32_t id = body.EnsureGetUtfStringAsInt("s_id", 0), level = SkillLevel(player, id);
    const auto row = Agent_SkillConfig::GetDataById(id);
    // The order matters: row is read only after the id was found among the skills of his
    // profession. Show_Effect has an entry for level 0 too, so with 11 entries level 10 is the
    // last.
    RefuseIf(!std::ranges::count(ProfessionRow(player).Skills, id) || level + 1 >= std::ssize(row->Show_Effect) ||
             LordLevel(player) < row->Unlock_Lv + 2 * level);
    player.Take({PriceFrom(level)});
    DevValue& record = ProfessionOf(player)["pa"].Ensure("s_id", std::to_string(id));
    record = SkillRecord(player, *row, level + 1);
    // After the new record is stored, because the special skill averages the stored levels; 0
    // means that none is chosen.
    if (const int32_t special = ProfessionOf(player)["s_id"].Int()) UseSpecialSkill(player, special);
    return record;
}

// Each special skill is found once; then he keeps it, even without the skills that it is made of.
DevValue ChooseSpecial(DevPlayer& player, const SFSObject& body) {
    const int32_t id = body.EnsureGetUtfStringAsInt("s_id", 0);
    if (id != ProfessionRow(player).Default_Special_Skill) {
        RefuseIf(!std::ranges::count(ProfessionRow(player).Special_Skills, id));
        if (!ProfessionOf(player)["s_ids"].Contains(id))
            for (int32_t skill : Agent_Special_SkillConfig::GetDataById(id)->Skills)
                RefuseIf(SkillLevel(player, skill) == 0);
    }
    UseSpecialSkill(player, id);
    if (!ProfessionOf(player)["s_ids"].Contains(id)) ProfessionOf(player)["s_ids"].Add(std::to_string(id));
    return ProfessionOf(player).Only({"s_id", "ea"});
}

// ---- gems. The gem of the next level has the next id ----

DevValue& Gems(DevPlayer& player) { return player.Kept["gems"]; }

DevValue EffectSums(const AgentGemEffects& effects) {
    DevValue sums = DevValue::List();
    for (const auto& [effect, value] : effects)
        sums.Add({{"e", std::to_string(static_cast<int32_t>(effect))}, {"v", value}});
    return sums;
}

DevValue CountGems(DevPlayer& player) {
    AgentGemEffects sums;
    OrderedMap<int32_t, AgentGems> pieces;
    for (const DevValue& gem : Gems(player)) {
        const auto slot = Agent_SlotConfig::GetDataById(gem["slot"].Int());
        if (!slot || slot->Profession != CurrentProfession(player)) continue;
        const auto model = Make<AgentGemInfo>(gem.ToObject(), /*isMyGem=*/true);
        pieces[slot->Equip_Id].push_back(model);
        // First each gem counts by itself. What the gems of one piece give together needs the
        // whole group, so it follows in a loop of its own.
        sums[model->EffectType] += model->EffectValue;
    }
    for (const auto& [piece, gems] : pieces)
        for (const auto& [effect, value] :
             AgentGemControl::GetEffectByGemInfosLink(gems, piece, CurrentProfession(player)))
            sums[effect] += value;
    // GoldenChance reads this sum, so a gem changes the rolls as soon as it is counted.
    player["pr_gem"]["ea"] = EffectSums(sums);
    return player["pr_gem"]["ea"];
}

DevValue EquipGem(DevPlayer& player, const SFSObject& body) {
    const auto slot = Agent_SlotConfig::GetDataById(body.GetInt("slot"));
    RefuseIf(!slot || slot->Profession != CurrentProfession(player) || LordLevel(player) < slot->Unlock_Lv);
    DevValue* gem = body.ContainsKey("uuid") ? &Gems(player).Get("uuid", body.GetUtfString("uuid")) : nullptr;
    if (gem)
        RefuseIf(
            (*gem)["slot"].Int() != 0 ||
            !std::ranges::count(ParseNumbers(slot->Types), Agent_GemConfig::GetDataById((*gem)["sid"].Int())->Type));
    DevValue changed = DevValue::List();
    // The old gem has to go first: once the new one bears this slot, the search could find that
    // instead.
    if (DevValue* present = Gems(player).Find("slot", slot->Id)) changed.Add(present->Merge({{"slot", 0}}));
    if (gem) {
        changed.Add(gem->Merge({{"slot", slot->Id}}));
        player.Raise("deed", {{"kind", "gemEquip"}, {"count", 1}});  // not for one that he only takes off
    }
    return {{"gems", changed}, {"ea", CountGems(player)}};
}

DevValue MergeGems(DevPlayer& player, const SFSObject& body) {
    DevValue& gem = Gems(player).Get("uuid", body.GetUtfString("uuid"));
    const int32_t needed = Agent_GemConfig::GetDataById(gem["sid"].Int())->Upgrade_Num;
    // Materials are removed from this list, and his own is replaced at the end, so a refusal
    // halfway costs him nothing.
    DevValue gemsLeft = Gems(player);
    int32_t used = 0;
    for (const std::string& uuid : body.EnsureGetUtfStringArray("materials")) {
        const DevValue& material = gemsLeft.Get("uuid", uuid);
        RefuseIf(material["slot"].Int() != 0 || !(material["sid"] == gem["sid"]) || material["uuid"] == gem["uuid"]);
        // Removed at once, so that a uuid named twice can't count twice.
        gemsLeft.RemoveWhere("uuid", uuid);
        ++used;
    }
    // Upgrade_Num includes the gem itself: 3 means two materials. 0 marks a gem that can't be
    // merged.
    RefuseIf(needed == 0 || used != needed - 1);
    DevValue& merged = gemsLeft.Get("uuid", gem["uuid"]);
    // The uuid and the slot stay, so a worn gem may be merged where it is; that is why the effects
    // are counted again.
    merged["sid"] += 1;
    const DevValue reply = DevValue::List({merged});
    // From here on gem must not be used: it refers into the list that is replaced.
    Gems(player) = gemsLeft;
    return {{"gems", reply}, {"ea", CountGems(player)}};
}

// ---- qualifications ----

constexpr int32_t resetItem = 211225, resetPrice = 2, maxLocks = 3;
// Indexed by the number of lines already locked, so it needs maxLocks entries.
constexpr int32_t lockPrices[] = {50, 100, 200};

// The chance to roll one of the best quality, in percent. Only gems give it.
int32_t GoldenChance(DevPlayer& player) {
    const DevValue* bonus =
        player["pr_gem"]["ea"].Find("e", static_cast<int32_t>(GameEffect::IMPROVE_PERCENT_GOLD_PROFESSION));
    return bonus ? (*bonus)["v"].Int() : 0;
}

// Rolls one effect of his profession. The keys come from the caller: "e", "v" and "qal" fill a
// line itself, "ev", "vv" and "eqal" the preview beside it.
DevValue RollEffect(DevPlayer& player, std::string_view effect, std::string_view value, std::string_view quality) {
    const auto pool = Agent_Qualification_EffectConfig::AllBy<&Agent_Qualification_EffectConfigLine::Profession>(
        CurrentProfession(player));
    const Agent_Qualification_EffectConfigLine& row = *pool[Random::Range(0, static_cast<int32_t>(pool.size()))];
    const int32_t best = 5, tenths = row.Max * 10;
    // Values are rolled in tenths. For a Max of 20 a golden roll starts at 200 * 4 / 5 + 1 = 161:
    // 16.1 * 5 / 20 is just over 4 and rounds up to quality 5, while 16.0 would give 4. An
    // ordinary 7.5 gives 1.875, so quality 2.
    const int32_t minTenths =
        Random::Range(0, 100) < GoldenChance(player) ? tenths * (best - 1) / best + 1 : row.Min * 10;
    const float rolled = static_cast<float>(Random::Range(minTenths, tenths + 1)) / 10;
    return {
        {effect, std::to_string(row.Effectid)},
        {value, rolled},
        {quality, std::clamp(static_cast<int32_t>(std::ceil(rolled * best / static_cast<float>(row.Max))), 1, best)}};
}

// The lines that his level has opened; each begins with something.
DevValue& OpenLines(DevPlayer& player) {
    ProfessionRow(player);  // refuses players without a profession
    // Each profession keeps its own lines, so they are still there when he comes back to it.
    DevValue& lines = player.Kept["qualifications"][std::to_string(CurrentProfession(player))];
    // Lines already in the list are skipped, so calling this again rolls nothing anew.
    for (const Agent_QualificationConfigLine& row : Agent_QualificationConfig::DataList())
        if (row.Profession == CurrentProfession(player) && row.Unlock_Lv <= LordLevel(player) &&
            !lines.Find("id", row.Id))
            lines.Add(DevValue{{"id", row.Id}, {"l", false}}.Merge(RollEffect(player, "e", "v", "qal")));
    return lines;
}

// New lines begin to count once he has looked at them.
DevValue CountQualifications(DevPlayer& player) {
    AgentGemEffects sums;
    for (const DevValue& line : player.Kept["qualifications"][std::to_string(CurrentProfession(player))])
        sums[static_cast<GameEffect>(line["e"].Int())] += static_cast<float>(line["v"].Double());
    player["pr_qa"]["ea"] = EffectSums(sums);
    return player["pr_qa"]["ea"];
}

DevValue OpenQualifications(DevPlayer& player, const SFSObject&) {
    // Before the count, so that lines opened in this very call are counted too.
    OpenLines(player);
    CountQualifications(player);
    const std::string prices = Join(lockPrices, "|");
    return {
        {"ll", maxLocks}, {"item", Format("{0};{1}", resetItem, resetPrice)}, {"g", prices}, {"ea", OpenLines(player)}};
}

void ForgetPreview(DevValue& line) {
    for (const char* key : {"ev", "vv", "eqal"}) line.Remove(key);
}

DevValue ResetQualifications(DevPlayer& player, const SFSObject&) {
    // The rolls go beside the present effect, which counts on until TakeQualifications; another
    // reset overwrites the offer.
    DevValue& lines = OpenLines(player);
    player.Take({DevReward::Goods(resetItem, resetPrice)});
    for (DevValue& line : lines)
        if (!line["l"].Bool()) line.Merge(RollEffect(player, "ev", "vv", "eqal"));
    return {{"item", player.Item(resetItem).Only({"itemId", "count"})}, {"ea", lines}};
}

DevValue TakeQualifications(DevPlayer& player, const SFSObject&) {
    for (DevValue& line : OpenLines(player)) {
        // Locked lines and those not rolled since the last choice have no preview.
        if (!line.Has("ev")) continue;
        line.Merge({{"e", line["ev"]}, {"v", line["vv"]}, {"qal", line["eqal"]}});
        ForgetPreview(line);
    }
    CountQualifications(player);
    return {{"ea", OpenLines(player)}};
}

std::vector<DevValue> LockedIds(DevPlayer& player) {
    std::vector<DevValue> ids;
    for (const DevValue& line : OpenLines(player))
        if (line["l"].Bool()) ids.push_back(line["id"]);
    return ids;
}

DevValue TellLocks(DevPlayer& player) {
    DevValue reply{{"gold", player.Gold()}, {"ea", OpenLines(player)}};
    if (const std::vector<DevValue> ids = LockedIds(player); !ids.empty())
        reply["la"] = DevValue::List(ids, SFSType::IntArray);
    return reply;
}

// A reset leaves locked lines as they are. One must stay open.
DevValue LockQualification(DevPlayer& player, const SFSObject& body) {
    // The later calls of OpenLines add nothing, since this one has added what his level opens; so
    // the reference stays valid.
    DevValue& line = OpenLines(player).Get("id", body.GetInt("id"));
    const auto locked = static_cast<int32_t>(LockedIds(player).size());
    // With three lines and two locked, 2 + 1 >= 3 refuses the third. The test against maxLocks
    // also keeps the index of lockPrices in range.
    RefuseIf(line["l"].Bool() || locked >= maxLocks || locked + 1 >= OpenLines(player).Size());
    player.Take({{EnumRewardType::R_GOLD, lockPrices[locked]}});
    ForgetPreview(line);  // else it would replace what he wants to keep
    line["l"] = true;
    return TellLocks(player);
}

DevValue UnlockQualification(DevPlayer& player, const SFSObject& body) {
    // Gold isn't given back, but the next lock is priced by the locks that remain: after going
    // from two to one it costs 100 again.
    OpenLines(player).Get("id", body.GetInt("id"))["l"] = false;
    return TellLocks(player);
}

// ---- the choice. The first is free; a change gives the books back, and takes the gems off ----

DevRewards SpentBooks(DevPlayer& player) {
    // Worked out from the levels, as payments aren't recorded: a skill at level 5 gives 2 + 4 + 6
    // = 12 field manuals and 1 + 2 = 3 secret ones.
    std::map<int32_t, int64_t> spent;
    for (const DevValue& skill : ProfessionOf(player)["pa"])
        for (int32_t level = 0; level < skill["sl"].Int(); ++level)
            spent[PriceFrom(level).Id] += PriceFrom(level).Count;
    DevRewards returned;
    for (const int32_t book : {ItemIds::FieldManual, ItemIds::SecretManual})
        if (spent[book] > 0) returned.push_back(DevReward::Goods(book, spent[book]));
    return returned;
}

DevValue ChooseProfession(DevPlayer& player, const SFSObject& body) {
    const int32_t profession = body.GetInt("t"), before = CurrentProfession(player);
    RefuseIf(!Agent_ConfigConfig::GetDataById(profession) || profession == before ||
             player.MainLevel() < ProfessionOf(player)["mbl"].Int());
    DevValue items = DevValue::List();
    if (before != 0) {
        const int32_t paidItem = ProfessionOf(player)["pi"].Int();
        player.Take({DevReward::Goods(paidItem, ProfessionOf(player)["c"].Int())});
        // Before "pa" is removed below, from which the refund is computed. The counts in "items"
        // are read after it.
        player.Give(SpentBooks(player));
        for (int32_t id : {paidItem, ItemIds::FieldManual, ItemIds::SecretManual}) items.Add(player.Item(id));
    }
    // "s_ids" stays, so special skills once found remain his.
    for (const char* key : {"pa", "s_id", "ea"}) ProfessionOf(player).Remove(key);
    // Must come before the calls below, which look up the current profession.
    ProfessionOf(player)["up"] = profession;
    // The default skill passes without a look at its parts, which are at level 0 now.
    ChooseSpecial(player, DevValue{{"s_id", std::to_string(ProfessionRow(player).Default_Special_Skill)}}.ToObject());
    for (DevValue& gem : Gems(player)) gem["slot"] = 0;
    CountGems(player);
    return {{"t", profession},
            {"profession", ProfessionOf(player)},
            {"items", items},
            {"pr_gem", {{"gems", Gems(player)}, {"ea", player["pr_gem"]["ea"]}}},
            {"pr_qa", {{"ea", CountQualifications(player)}}}};
}

DevValue GiveGems(DevPlayer& player, const DevReward& reward) {
    DevValue gem;
    // Gems don't stack: each gets a uuid and a record of its own, and the reply holds the last.
    for (int64_t i = 0; i < reward.Count; ++i)
        gem = Gems(player).Add({{"uuid", player.NewUuid()}, {"sid", reward.Id}, {"slot", 0}});
    return {{"value", gem}};
}

}  // namespace Professions
}  // namespace

void AddProfessionHandlers(DevServer& server) {
    using namespace Professions;
    server.OnGive(EnumRewardType::R_PlayGem, GiveGems);

    server.Handle("choose.profession", ChooseProfession);
    server.Handle("get.profession.return", [](DevPlayer& player, const SFSObject&) -> DevValue {
        return {{"ra", AsRecords(SpentBooks(player))}};
    });
    server.Handle("upgrade.profession", UpgradeSkill);
    server.Handle("choose.special.profession", ChooseSpecial);

    server.Handle("get.user.gems",
                  [](DevPlayer& player, const SFSObject&) -> DevValue { return {{"gems", Gems(player)}}; });
    server.Handle("equip.gem", EquipGem);
    server.Handle("level.up.gem", MergeGems);

    server.Handle("open.qualification", OpenQualifications);
    server.Handle("reset.qualification", ResetQualifications);
    server.Handle("replace.qualification", TakeQualifications);
    server.Handle("lock.qualification", LockQualification);
    server.Handle("unlock.qualification", UnlockQualification);
}
