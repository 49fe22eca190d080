/*
 * Knows the lord's profession and answers how much of an effect it grants him. OnInitialize makes
 * the professions from the table, and ParseAgentData then sets the current one, its skills and the
 * unlock levels from the server's data. Skills of all professions share one map by id. Once
 * registered with the buff system, GetEffectValue adds up three sources: skills, gems and
 * qualifications. With no current profession in the list, the skill setters do nothing or touch
 * only the shared map, and the effect is empty.
 */
#include "player/profession/PlayerAgentEffectProvider.h"

#include "city/buildings/BuildingSystem.h"
#include "city/items/ItemModel.h"
#include "config/general/LordTables.h"
#include "effects/BuffComputationSystem.h"
#include "net/data/SFSObject.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/config/UnlockDataProvider.h"
#include "player/models/PlayerModel.h"
#include "player/profession/AgentQualificationController.h"
#include "player/profession/PlayerAgentHandlers.h"
#include "player/profession/gems/AgentGemControl.h"
#include "ui/alerts/ToastOf.h"

PlayerAgentEffectProvider& PlayerAgents() { return Systems().Player()->AgentEffectProvider; }

// Binds the reference members to controllers that AddController makes. The word class is needed
// before AgentGemControl because the member of that name hides the type.
PlayerAgentEffectProvider::PlayerAgentEffectProvider(PlayerSystem& system)
    : KelSystemController(system),
      AgentGemControl(*AddController<class AgentGemControl>(&system)),
      AgentChooseHandler(*AddController<PlayerAgentChooseHandler>(&system)),
      AgentHandler(*AddController<PlayerAgentHandler>(&system)) {}

void PlayerAgentEffectProvider::OnLoaded() {
    // The registration goes into Disposables, so it ends together with this controller.
    if (Ptr<BuffComputationSystem> effects = mParentSystem.Manager().BuffComputation())
        effects->RegisterSystemEffectProvider(SystemEffectType::PlayerAgentEffect, this).AddTo(Disposables());
}

void PlayerAgentEffectProvider::OnInitialize() {
    // A second call changes nothing, so the professions keep what the server's data has set in
    // them.
    if (!mAgents.empty()) return;
    for (const Agent_ConfigConfigLine& row : Agent_ConfigConfig::DataList())
        mAgents.push_back(Make<PlayerAgentInfo>(row, *this));
}

// ---- professions ----

Ptr<PlayerAgentInfo> PlayerAgentEffectProvider::GetAgentInfo(EnumPlayerAgentType type) const {
    const auto found = std::ranges::find(mAgents, type, &PlayerAgentInfo::AgentType);
    return found == mAgents.end() ? nullptr : Ptr<PlayerAgentInfo>(*found);
}

RefList<PlayerAgentInfo> PlayerAgentEffectProvider::GetAgentList() const {
    // Works on a copy of the list, so mAgents keeps them all.
    RefList<PlayerAgentInfo> others = mAgents;
    std::erase_if(others, [this](const auto& agent) { return agent->AgentType == CurAgentType; });
    return others;
}

Ref<ItemInfo> PlayerAgentEffectProvider::GetChangeAgentNeedItem() const {
    return Make<ItemInfo>(mChangePriceItemId, mChangePriceCount);
}

bool PlayerAgentEffectProvider::IsUnlockPlayAgent() const { return BaseLevel() >= UnlockPlayAgent_MainBuildingLv; }

bool PlayerAgentEffectProvider::CanShowPlayerAgentEntrance() const {
    // This switch comes first: when it's off, nothing shows at any level. When it's on, a locked
    // entrance is hidden only if HideLockedEntranceSwitch is set; otherwise it shows before he can
    // use it.
    if (!mParentSystem.DataConfig.Switch.ItemSwitch.AgentSwitch) return false;
    return !mParentSystem.UnlockDataProvider.HideLockedEntranceSwitch || IsUnlockPlayAgent();
}

void PlayerAgentEffectProvider::TellUnlockLevel() const {
    ToastOf("artsmonster_levels_open_desc5", UnlockPlayAgent_MainBuildingLv);  // "Opens at Command Centre level {0}"
}

// ---- the slots of the special skill ----

bool PlayerAgentEffectProvider::IsUnlockSpecSkillSlot(int32_t slotIndex) const {
    // The index is checked before the array is read, so one outside 0 to 2 simply counts as
    // locked.
    return slotIndex >= 0 && slotIndex < SLOT_NUM_SPEC_SKILL &&
           mParentSystem.PlayerInfo.Level.Value() >= mSlotUnlockLevels[slotIndex];
}

int32_t PlayerAgentEffectProvider::GetUnlockLevelSpecSkillSlot(int32_t slotIndex) const {
    // An index out of range gets the level of the first slot.
    return mSlotUnlockLevels[slotIndex >= 0 && slotIndex < SLOT_NUM_SPEC_SKILL ? slotIndex : 0];
}

bool PlayerAgentEffectProvider::IsUnlcokSpecSkill() const {
    // The highest level decides: with slots at 10, 20 and 30 he needs 30, whatever their order.
    return mParentSystem.PlayerInfo.Level.Value() >= std::ranges::max(mSlotUnlockLevels);
}

// ---- from the server ----

void PlayerAgentEffectProvider::ParseAgentData(const SFSObject& profession) {
    // The order matters here. Old levels are wiped before new ones are read, and the slot levels
    // and CurAgentType must be known before UseDefaultSpecSkill, which depends on both.
    ResetSkills();
    profession.Read("u1", mSlotUnlockLevels[0]).Read("u2", mSlotUnlockLevels[1]).Read("u3", mSlotUnlockLevels[2]);
    profession.Read("up", CurAgentType).Read("c", mChangePriceCount);
    mChangePriceItemId = profession.EnsureGetUtfStringAsInt("pi", 0);
    profession.Take("mbl", UnlockPlayAgent_MainBuildingLv);
    // The default goes in first, so that a skill named by "s_id" can take its place.
    UseDefaultSpecSkill();
    if (!profession.EnsureGetUtfString("s_id").empty())
        SetCurrentUsingSpecSkill(profession.EnsureGetUtfStringAsInt("s_id", 0));
    if (const SFSValue ids = profession.GetData("s_ids"))
        for (const SFSValue& id : ids.Elements()) SetActiveSpecSkill(id.ToInt());
    // These effects belong to the special skill in use, so they come after it has been chosen.
    ParseCurrentSpecSkillData(profession.GetSFSArray("ea"));
    // The cast drops unknown ids and skills of other kinds. A normal skill without a record stays
    // at the level 0 that ResetSkills gave it.
    for (const SFSObject& record : profession.GetSFSArray("pa").Objects())
        if (const auto skill = Cast<AgentNormalSkill>(GetSkill(record.EnsureGetUtfStringAsInt("s_id", 0))))
            skill->ParseFrom(record);
}

// Special skills that he has found stay his, also after a change of profession.
void PlayerAgentEffectProvider::ResetSkills() {
    // This covers the skills of all professions, so none keeps a level from the profession he had
    // before.
    for (const auto& [id, skill] : mSkills) {
        skill->SetLevel(0);
        skill->ResetUpgradeCondition();
    }
}

void PlayerAgentEffectProvider::UseDefaultSpecSkill() {
    const Ptr<PlayerAgentInfo> agent = GetCurrentAgentInfo();
    if (!agent || !IsUnlcokSpecSkill()) return;
    // The skill is marked as his before it's put in use. Both calls take the same id from the
    // current profession.
    SetActiveSpecSkill(agent->DefaultActiveSpecSkillId);
    SetCurrentUsingSpecSkill(agent->DefaultActiveSpecSkillId);
}

void PlayerAgentEffectProvider::SetActiveSpecSkill(int32_t skillId) {
    // An id that is unknown, or that belongs to a normal skill, is passed over silently.
    if (const auto skill = Cast<AgentSpecSkill>(GetSkill(skillId))) skill->SetActived(true);
}

void PlayerAgentEffectProvider::SetCurrentUsingSpecSkill(int32_t skillId) {
    if (const Ptr<PlayerAgentInfo> agent = GetCurrentAgentInfo()) agent->SetCurrentUsingSpecSkill(skillId);
}

void PlayerAgentEffectProvider::ParseCurrentSpecSkillData(const SFSArray& effects) {
    if (const Ptr<PlayerAgentInfo> agent = GetCurrentAgentInfo(); agent && effects)
        agent->UpdateCurrentUsingSpecSkill(effects);
}

EffectValue PlayerAgentEffectProvider::GetEffectValue(GameEffect effect, const AbsBuffParam* param) {
    const Ptr<PlayerAgentInfo> agent = GetCurrentAgentInfo();
    // Without a profession, gems and qualifications grant nothing either.
    if (!agent) return {};
    // Looks the effect up with find, so asking for one that isn't there adds no entry to the map
    // and counts as 0.
    const auto shareOf = [effect](const auto& effects) {
        const auto found = effects.find(effect);
        return found == effects.end() ? 0 : found->second;
    };
    // The three shares are simply added: 5 from skills, 2 from gems and 1.5 from qualifications
    // give 8.5.
    return EffectValue(agent->GetActivedEffectValue(effect) + shareOf(AgentGemControl.GemEffects) +
                       shareOf(mParentSystem.AgentQualificationCtrl.QualificationEffects));
}
