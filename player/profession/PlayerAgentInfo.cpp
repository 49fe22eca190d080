/*
 * Builds a profession from the config tables and keeps what changes in it: the levels and effects
 * of its skills, the price of the next level, and the gems in its equipment. A skill's level is an
 * index into its table's effects, and SetLevel keeps level and value together. Replies bring the
 * level, the effect's id and the next price through ParseFrom; a special skill takes its level
 * from the normal skills in its formula. GetActivedEffectValue then adds up what the learned
 * skills and the special one in use give for an effect.
 */
#include "player/profession/PlayerAgentInfo.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/items/bag/BagItemMgr.h"
#include "config/general/LordTables.h"
#include "effects/BuffComputationSystem.h"
#include "engine/text/Parse.h"
#include "net/data/SFSObject.h"
#include "player/models/PlayerModel.h"
#include "player/profession/PlayerAgentEffectProvider.h"
#include "player/profession/gems/AgentGemInfo.h"

namespace {

constexpr int32_t withoutValueInDesc[] = {25100, 26100, 27100};  // the default skill of each profession

// An attribute strengthens the normal skills of each of these professions, but not the special one. The effect that
// feeds this attribute isn't strengthened itself, as that calculation would never end.
struct AgentStrengthening {
    EnumPlayerAgentType profession;
    AttributeType attribute;
    GameEffect effect;
};
constexpr AgentStrengthening agentStrengthenings[] = {
    {EnumPlayerAgentType::A_Night_Killer, AttributeType::STRENGTHEN_DARK_ASSASSIN_SKILL_EFFECT,
     GameEffect::STRENGTHEN_DARK_ASSASSIN_SKILL_EFFECT},
    {EnumPlayerAgentType::B_Intelligence_Expert, AttributeType::STRENGTHEN_INTEL_EXPERT_SKILL_EFFECT,
     GameEffect::STRENGTHEN_INTEL_EXPERT_SKILL_EFFECT},
    {EnumPlayerAgentType::C_Electronic_Geek, AttributeType::STRENGTHEN_GEEK_SKILL_EFFECT,
     GameEffect::STRENGTHEN_GEEK_SKILL_EFFECT},
};

// The slots point at the rows of the table instead of copying them, so the table has to stay
// loaded as long as the profession lives. They start without gems, and a piece that has no rows
// gets no slots.
AgentEquipInfo EquipOf(EnumPlayerAgentType profession, int32_t equipId) {
    AgentEquipInfo equip{equipId};
    for (const Agent_SlotConfigLine& slot : Agent_SlotConfig::DataList())
        if (slot.Profession == static_cast<int32_t>(profession) && slot.Equip_Id == equipId)
            equip.Slots.push_back({&slot, equipId});
    return equip;
}

}  // namespace

// ---- skills ----

float AbsAgentSkill::EffectAt(int32_t level) const {
    return level >= 0 && level < std::ssize(mEffects) ? mEffects[level].GetValue(1) : 0;  // {effect, value}
}

// Sets the level last: its listeners need the new effect.
void AbsAgentSkill::SetLevel(int32_t level) {
    if (level < 0 || level >= std::ssize(mEffects)) return;
    GameEffectValue = EffectAt(level);
    Level.SetValue(level);
}

// Makes new objects on each call, so changing them doesn't change the condition.
RefList<ItemInfo> UpgradeCondition::GetUpgradeNeedItems() const {
    RefList<ItemInfo> items;
    for (const auto& [id, count] : UpgradeNeedItemsMap) items.push_back(Make<ItemInfo>(id, count));
    return items;
}

bool UpgradeCondition::HasUnlockItem() const {
    BagItemMgr& bag = Bag();
    return std::ranges::all_of(UpgradeNeedItemsMap,
                               [&](const auto& need) { return bag.IsEnoughItemCount(need.first, need.second); });
}

// If no goods are asked for, HasUnlockItem is true and the lord's level alone decides.
bool UpgradeCondition::IsUnlocked() const { return Me().Level.Value() >= UnlockLv && HasUnlockItem(); }

// The table has a row for each level from 0 on, so six rows mean a highest level of 5.
AgentNormalSkill::AgentNormalSkill(const Agent_SkillConfigLine& config)
    : AbsAgentSkill(config.Id, static_cast<int32_t>(config.Show_Effect.size()) - 1, config.Show_Effect),
      mConfig(config) {
    // Gives the price of the first level, from the table; ParseFrom replaces it when the server
    // tells a later one.
    AgentNormalSkill::ResetUpgradeCondition();
}

std::string AgentNormalSkill::Name() const { return Lang::GetString(mConfig.Name); }
std::string AgentNormalSkill::Desc() { return Lang::GetString(mConfig.Desc, ""); }
std::string AgentNormalSkill::Desc2() const { return Lang::GetString(mConfig.Desc2); }
std::string AgentNormalSkill::Icon() const { return std::string(mConfig.Icon); }
const Information& AgentNormalSkill::GetUpgradeMoreInfos() const { return mConfig.Upgradeinfotitle; }

std::string AgentNormalSkill::DescWithColor() const {
    // At most two decimals, without trailing zeros: 2.5 stays 2.5 and 3.00 becomes 3.
    const std::string value = Format("<color=#B1FFAE>{0:0.##}%</color>", GameEffectValue);
    return "<color=#7E9E7E>" + Lang::GetString(mConfig.Desc, value) + "</color>";
}

void AgentNormalSkill::ResetUpgradeCondition() {
    // Assigning the whole struct also empties the map of goods, so nothing of an earlier price is
    // left. An Unlock_Item needs both an id and a count, and a shorter one means no goods.
    UpgradeCondition = {.UnlockLv = mConfig.Unlock_Lv};
    if (mConfig.Unlock_Item.size() > 1)
        UpgradeCondition.UpgradeNeedItemsMap[mConfig.Unlock_Item[0]] = mConfig.Unlock_Item[1];
}

float AgentNormalSkill::GetNextLvGameEffectValue() const {
    // At the highest level the current value is repeated, because EffectAt would give 0 for a
    // level past the table.
    return Level.Value() >= MaxLevel ? GameEffectValue : EffectAt(Level.Value() + 1);
}

void AgentNormalSkill::ParseFrom(const SFSObject& data) {
    // Only the first effect is read. Its id is what GetActivedEffectValue later matches, so a
    // skill whose effect was never told adds nothing for the effect it describes.
    if (const auto effects = data.GetSFSArray("ea").Objects(); !effects.empty())
        effects[0].Read("buff_id", GameEffectId).Read("buff_val", GameEffectValue);
    // Without "na" the old condition stays as it is.
    if (const SFSObject next = data.GetSFSObject("na")) {
        next.Read("un_lv", UpgradeCondition.UnlockLv);
        // A list that is present replaces the old goods, even if it is empty; one that is absent
        // leaves them alone.
        if (next.ContainsKey("need_item")) UpgradeCondition.UpgradeNeedItemsMap.Clear();
        for (const SFSObject& need : next.GetSFSArray("need_item").Objects())
            UpgradeCondition.UpgradeNeedItemsMap[need.EnsureGetUtfStringAsInt("id", 0)] = need.EnsureGetInt("c");
    }
    SetLevel(data.EnsureGetInt("sl"));  // the table's value counts, not "buff_val"
}

// Its highest level is one more than its table's, unlike a normal skill's. Nothing asks for it.
AgentSpecSkill::AgentSpecSkill(const Agent_Special_SkillConfigLine& config)
    : AbsAgentSkill(config.Id, static_cast<int32_t>(config.Show_Effect.size()), config.Show_Effect), mConfig(config) {}

std::string AgentSpecSkill::Name() const { return Lang::GetString(mConfig.Name); }
std::string AgentSpecSkill::Icon() const { return std::string(mConfig.Icon); }
const std::vector<int32_t>& AgentSpecSkill::GetConfigFormula() const { return mConfig.Skills; }

std::string AgentSpecSkill::Desc() {
    // Returns before ResetLevel, so describing one of these leaves its level and value alone.
    if (std::ranges::count(withoutValueInDesc, Id)) return Lang::GetString(mConfig.Desc);
    // Describing the skill changes it: the level and value are set anew, and GetActivedEffectValue
    // uses that value from then on.
    ResetLevel();
    return Lang::GetString(mConfig.Desc, Format("<color=#B1FFAE>{0}%</color>", GameEffectValue));
}

// Without a formula there is nothing to average, and the division below would be by zero, so the
// level stays as it was.
void AgentSpecSkill::ResetLevel() {
    if (mConfig.Skills.empty()) return;
    int32_t sum = 0;
    for (int32_t id : mConfig.Skills)
        if (const auto skill = Cast<AgentNormalSkill>(PlayerAgents().GetSkill(id))) sum += skill->Level.Value();
    // Rounds down: levels 1, 2 and 2 give 5 / 3 = 1, and only a sum of 6 gives level 2. An id that
    // is no normal skill adds 0 but still counts in the divisor.
    SetLevel(sum / static_cast<int32_t>(mConfig.Skills.size()));
}

// ---- equipment ----

std::vector<int32_t> AgentSlotInfo::Types() const { return ParseNumbers(Config->Types); }

// The pointer leads into Slots, so it mustn't be kept once slots are added or removed. An unknown
// id gives null.
AgentSlotInfo* AgentEquipInfo::GetAgentSlotInEquipInfo(int32_t slotId) {
    const auto found = std::ranges::find(Slots, slotId, [](const AgentSlotInfo& slot) { return slot.Config->Id; });
    return found == Slots.end() ? nullptr : &*found;
}

// Drops only the references to the gems; the slots and their rows stay, ready to be filled again.
void PlayerAgentInfo::InitAgentEquipInfos() {
    for (AgentEquipInfo& equip : Equips)
        for (AgentSlotInfo& slot : equip.Slots) slot.GemInfo = nullptr;
}

AgentEquipInfo* PlayerAgentInfo::GetAgentEquipInfo(int32_t equipId) {
    const auto found = std::ranges::find(Equips, equipId, &AgentEquipInfo::EquipId);
    return found == Equips.end() ? nullptr : &*found;
}

// In the order of the slots, with empty ones left out. An unknown piece gives an empty list.
RefList<AgentGemInfo> PlayerAgentInfo::GetGemInfosByEquipId(int32_t equipId) {
    RefList<AgentGemInfo> gems;
    if (const AgentEquipInfo* equip = GetAgentEquipInfo(equipId))
        for (const AgentSlotInfo& slot : equip->Slots)
            if (slot.GemInfo) gems.push_back(slot.GemInfo);
    return gems;
}

RefList<AgentGemInfo> PlayerAgentInfo::GetAllGemInfosHasEquip() {
    RefList<AgentGemInfo> all;
    for (const AgentEquipInfo& equip : Equips) {
        const RefList<AgentGemInfo> gems = GetGemInfosByEquipId(equip.EquipId);
        all.insert(all.end(), gems.begin(), gems.end());
    }
    return all;
}

// ---- the profession ----

PlayerAgentInfo::PlayerAgentInfo(const Agent_ConfigConfigLine& config, PlayerAgentEffectProvider& provider)
    : Id(config.Id),
      AgentType(config.Profession),
      Name(Lang::GetString(config.Name)),
      Desc(Lang::GetString(config.Desc)),
      Icon(Format("agent_{0}", static_cast<int32_t>(config.Profession))),
      Poster(config.Poster),
      DefaultActiveSpecSkillId(config.Default_Special_Skill) {
    // The list and the provider get the same object, so a level that a reply changes through
    // GetSkill shows here too. Every id in the profession's row must have a row in the skill
    // table, as the result is dereferenced at once.
    for (int32_t id : config.Skills)
        provider.AddSkill(NormalSkillList.emplace_back(Make<AgentNormalSkill>(*Agent_SkillConfig::GetDataById(id))));
    provider.AddSkill(SpecSkillList.emplace_back(
        Make<AgentSpecSkill>(*Agent_Special_SkillConfig::GetDataById(DefaultActiveSpecSkillId))));
    for (int32_t id : config.Special_Skills)
        provider.AddSkill(
            SpecSkillList.emplace_back(Make<AgentSpecSkill>(*Agent_Special_SkillConfig::GetDataById(id))));
    for (int32_t id : config.Show_Skills) {
        const Agent_SkillConfigLine& skill = *Agent_SkillConfig::GetDataById(id);
        ShowRecommendSkillList.push_back(Lang::GetString(skill.Desc2));
        ShowRecommendSkillIconList.emplace_back(skill.Icon);
    }
    // Pieces are numbered from 1 to 3, and each is added even if it has no slots.
    for (int32_t equipId = 1; equipId <= AgentEquipInfo::COUNT_MAX; ++equipId)
        Equips.push_back(EquipOf(AgentType, equipId));
}

void PlayerAgentInfo::SetCurrentUsingSpecSkill(int32_t skillId) {
    for (const Ref<AgentSpecSkill>& skill : SpecSkillList) {
        if (skill->Id == skillId) CurUsingSpecSkill = skill;
        // Set on every skill, so that the one used before loses its mark. The chosen one is
        // already in CurUsingSpecSkill when its own listeners hear of it.
        skill->IsUsing.SetValue(skill->Id == skillId);
    }
}

// The server's value counts until a page describes the skill, which takes that of the table.
void PlayerAgentInfo::UpdateCurrentUsingSpecSkill(const SFSArray& effects) {
    // Only the first effect counts, and nothing happens if no special skill is in use.
    if (const auto told = effects.Objects(); CurUsingSpecSkill && !told.empty())
        told[0].Read("buff_id", CurUsingSpecSkill->GameEffectId).Read("buff_val", CurUsingSpecSkill->GameEffectValue);
}

RefList<AgentSpecSkill> PlayerAgentInfo::GetActiviedSpecSkillList() const {
    RefList<AgentSpecSkill> skills;
    for (const Ref<AgentSpecSkill>& skill : SpecSkillList)
        if (skill->IsActived()) skills.push_back(skill);
    return skills;
}

// The copies aren't given to the provider, so the lord's own levels and sums stay untouched. They
// have a level and a value, but no effect id, as no reply fills them.
RefList<AgentNormalSkill> PlayerAgentInfo::GetStrongestNormalSkillList() const {
    RefList<AgentNormalSkill> skills;
    for (const Ref<AgentNormalSkill>& skill : NormalSkillList)
        skills.emplace_back(Make<AgentNormalSkill>(*Agent_SkillConfig::GetDataById(skill->Id)))
            ->SetLevel(skill->MaxLevel);
    return skills;
}

// With a strengthening of 10 percent, a skill that gives 10 counts as 11, while the special
// skill's value is added as it is.
float PlayerAgentInfo::GetActivedEffectValue(GameEffect effect) const {
    float value =
        CurUsingSpecSkill && CurUsingSpecSkill->GameEffectId == effect ? CurUsingSpecSkill->GameEffectValue : 0;
    const auto strengthening = std::ranges::find(agentStrengthenings, AgentType, &AgentStrengthening::profession);
    // False also for a profession without a row above, whose skills then count plainly.
    const bool isStrengthened = strengthening != std::end(agentStrengthenings) && strengthening->effect != effect;
    for (const Ref<AgentNormalSkill>& skill : NormalSkillList) {
        // A learned skill counts only for its own effect, and each one is strengthened by itself
        // before it is added.
        if (!skill->IsActived() || skill->GameEffectId != effect) continue;
        value += isStrengthened
                     ? Systems().BuffComputation()->GetAttributeValue(strengthening->attribute, skill->GameEffectValue)
                     : skill->GameEffectValue;
    }
    return value;
}
