/*
 * Keeps the player's gems by uuid and turns server replies into that store. Each reply runs the
 * same way: gems are added or replaced, the gems in slots are linked to the current agent's
 * equipment, and an AgentGemMessage goes out last, so that listeners read a finished state. Views
 * read sorted copies of the list and send requests, but do not change the store themselves. The
 * link bonus is worked out here from config rows, while GemEffects holds the sums that the server
 * sends. Rewards enter the same store if they are the player's own.
 */
#include "player/profession/gems/AgentGemControl.h"

#include "city/rewards/RewardItemFactory.h"
#include "config/general/LordTables.h"
#include "effects/GameEffectGeneralProvider.h"
#include "engine/core/Sort.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/text/Parse.h"
#include "net/Command.h"
#include "player/profession/PlayerAgentEffectProvider.h"
#include "ui/alerts/ToastOf.h"

namespace {

void SortGems(AgentGems& gems) {
    SortBy(gems, [](const auto& a, const auto& b) { return AgentGemControl::Sort(*a, *b); });
}

bool IsFreeOfTypes(const AgentGemInfo& gem, const std::vector<int32_t>& types) {
    // Config is checked first, because the type is read from it; an unknown gem never fits.
    return gem.Config && gem.Slot == 0 && std::ranges::count(types, gem.Config->Type) > 0;
}

// None for a slot of another profession.
AgentSlotInfo* SlotOf(PlayerAgentInfo& agent, int32_t slotId) {
    const auto row = Agent_SlotConfig::GetDataById(slotId);
    AgentEquipInfo* equip = row ? agent.GetAgentEquipInfo(row->Equip_Id) : nullptr;
    return equip ? equip->GetAgentSlotInEquipInfo(slotId) : nullptr;
}

}  // namespace

// ---- gems ----

int32_t AgentGemControl::Sort(const AgentGemInfo& a, const AgentGemInfo& b) {
    // Higher values come first: for levels 5 and 3 the result is 3 - 5 = -2, so a leads. Color and
    // then Id decide between equals, and two gems with the same Id give 0.
    if (a.Level != b.Level) return b.Level - a.Level;
    if (a.Color() != b.Color()) return b.Color() - a.Color();
    return b.Id - a.Id;
}

AgentGems AgentGemControl::GetAllAgentGemInfos() const {
    AgentGems gems;
    gems.reserve(mGems.Count());
    for (const auto& [uuid, gem] : mGems)
        if (gem->Config) gems.push_back(gem);
    SortGems(gems);
    return gems;
}

AgentGems AgentGemControl::GetAgentGemInfosForSameType(const std::vector<int32_t>& types) const {
    AgentGems gems;
    for (const auto& [uuid, gem] : mGems)
        if (IsFreeOfTypes(*gem, types)) gems.push_back(gem);
    SortGems(gems);
    return gems;
}

bool AgentGemControl::HasGemOfTypes(const std::vector<int32_t>& types) const {
    return std::ranges::any_of(mGems, [&](const auto& entry) { return IsFreeOfTypes(*entry.second, types); });
}

std::vector<std::string> AgentGemControl::GetNotEquipByGemId(int32_t gemId, const std::string& uuid) const {
    std::vector<std::string> uuids;
    // The gem with the given uuid is left out, so that an upgrade can't use it up as its own
    // material.
    for (const auto& [key, gem] : mGems)
        if (gem->Slot == 0 && gem->Id == gemId && key != uuid) uuids.push_back(key);
    return uuids;
}

// ---- effects ----

std::string AgentGemControl::GemAttrName(GameEffect effect) { return GameEffects().GetGameEffectShortName(effect); }

std::string AgentGemControl::GemAttrValue(GameEffect effect, float value) {
    return GameEffects().GetEffectDisplayValue(effect, value);
}

std::vector<std::pair<GameEffect, float>> AgentGemControl::GetEffectByGemInfos(const AgentGems& gems) {
    std::vector<std::pair<GameEffect, float>> effects;
    for (const Ref<AgentGemInfo>& gem : gems) effects.emplace_back(gem->EffectType, gem->EffectValue);
    return effects;
}

AgentGemEffects AgentGemControl::GetEffectByGemInfosLink(int32_t minLevel, int32_t equipId, int32_t profession) {
    AgentGemEffects effects;
    for (const Agent_Gem_LinkConfigLine& link : Agent_Gem_LinkConfig::DataList()) {
        // Rows add up: with rows for levels 2, 4 and 6 and a minLevel of 5, the first two both
        // count, and an effect found in both is summed.
        if (link.Equip_Id != equipId || link.Profession != profession || link.Level > minLevel) continue;
        for (const auto& [effect, value] : ParsePairs<float>(link.Effect))
            effects[static_cast<GameEffect>(effect)] += value;
    }
    return effects;
}

AgentGemEffects AgentGemControl::GetEffectByGemInfosLink(const AgentGems& gems, int32_t equipId, int32_t profession) {
    // One gem too few already means no bonus at all.
    if (std::ssize(gems) != AgentSlotInfo::COUNT_MAX) return {};
    int32_t lowest = 999;  // above all levels
    // Levels 7, 4 and 9 give 4. A gem without Config is passed over, as its Level is just the
    // default 0.
    for (const Ref<AgentGemInfo>& gem : gems)
        if (gem->Config) lowest = std::min(lowest, gem->Level);
    return GetEffectByGemInfosLink(lowest, equipId, profession);
}

// ---- from the server ----

// An unchanged gem keeps its object, as a reply may list thousands.
Ref<AgentGemInfo> AgentGemControl::UpdateOrAddToDict(const SFSObject& gem) {
    const std::string uuid = gem.EnsureGetUtfString("uuid");
    Ref<AgentGemInfo>& stored = mGems[uuid];
    // Comparing id and slot is enough, because level and effect follow from the id through the
    // config. A new uuid has a null entry at this point and is filled at once. Whoever still holds
    // a replaced object sees its old state.
    if (!stored || stored->Id != gem.EnsureGetInt("sid") || stored->Slot != gem.EnsureGetInt("slot"))
        stored = Make<AgentGemInfo>(gem, /*isOwned=*/true);
    return stored;
}

void AgentGemControl::UpdateGemInfos(const SFSObject& data) {
    for (const SFSObject& gem : data.GetSFSArray("gems").Objects()) UpdateOrAddToDict(gem);
}

void AgentGemControl::UpdateGemEffects(const SFSObject& data) {
    // A reply without "ea" leaves the sums as they are; one with it replaces them all.
    if (!data.ContainsKey("ea")) return;
    GemEffects.clear();
    for (const SFSObject& effect : data.GetSFSArray("ea").Objects())
        GemEffects[static_cast<GameEffect>(effect.EnsureGetUtfStringAsInt("e", 0))] += effect.EnsureGetFloat("v");
}

void AgentGemControl::UpdateAllGemEquipInfos() {
    const Ptr<PlayerAgentInfo> agent = PlayerAgents().GetCurrentAgentInfo();
    if (!agent) return;
    // The loop below only fills slots and never empties one, so this has to come first.
    agent->InitAgentEquipInfos();
    for (const auto& [uuid, gem] : mGems) {
        // Gems in no slot, or in a slot of another profession, are skipped and keep the EquipId
        // they had.
        AgentSlotInfo* slot = gem->Slot == 0 ? nullptr : SlotOf(*agent, gem->Slot);
        if (!slot) continue;
        slot->GemInfo = gem;
        gem->EquipId = slot->EquipId;
    }
}

// ---- requests ----

void AgentGemControl::SendGetGemInfos() {
    const auto onReply = [this](const SFSObject& reply) {
        // This reply is taken as the full list: gems that it does not name are gone, and each
        // named one gets a new object. The other replies only add or replace.
        mGems.Clear();
        UpdateGemInfos(reply);
        UpdateAllGemEquipInfos();
        MessageBroker::Publish(AgentGemMessage{EnumAgentMessage::Init});
    };
    Command("get.user.gems").Loading().Send({this, onReply});
}

void AgentGemControl::SendEquipGem(int32_t slot, const std::string& uuid) {
    const auto onReply = [this](const SFSObject& reply) {
        ToastOf("totem_5");  // "That is done."
        OnChanged(reply, EnumAgentMessage::Equip);
    };
    Command request("equip.gem");
    request.PutInt("slot", slot);
    // A request without "uuid" is how a slot is cleared.
    if (!uuid.empty()) request.PutUtfString("uuid", uuid);
    request.Waiting().Send({this, onReply});
}

void AgentGemControl::SendUpgradeGem(const std::string& uuid, const std::vector<std::string>& materials) {
    const auto onReply = [this, materials](const SFSObject& reply) {
        ToastOf("upgrade_success");
        // The used gems are removed by the list that was sent, which the callback holds as a copy.
        // It happens before OnChanged publishes, so no listener still finds them.
        for (const std::string& used : materials) mGems.Remove(used);
        OnChanged(reply, EnumAgentMessage::Upgrade);
    };
    Command("level.up.gem")
        .PutUtfString("uuid", uuid)
        .PutSFSArray("materials", materials)
        .Waiting()
        .Send({this, onReply});
}

void AgentGemControl::OnChanged(const SFSObject& reply, EnumAgentMessage message) {
    // The slots are linked after the gems are stored, as linking walks through the stored objects.
    UpdateGemInfos(reply);
    UpdateGemEffects(reply);
    UpdateAllGemEquipInfos();
    MessageBroker::Publish(AgentGemMessage{message});
}

// ---- as rewards ----

namespace RewardItemFactory {

Reward CreatePlayerGem(const SFSObject& record, bool isMyGotReward) {
    const SFSObject gem = record.GetSFSObject("value");
    if (!gem) return nullptr;
    // A gem that isn't the player's own is made just for display and stays out of the store.
    if (!isMyGotReward) return Make<AgentGemInfo>(gem, /*isOwned=*/false);
    const Ref<AgentGemInfo> own = PlayerAgents().AgentGemControl.UpdateOrAddToDict(gem);
    // The message is None here, so lists refresh, while AgentGemEffectView, which waits for
    // Upgrade, does nothing.
    MessageBroker::Publish(AgentGemMessage{});  // slots that it fits get their dots
    return own;
}

Reward CreatePlayerGem(const std::string& id, int64_t count) { return Make<AgentGemInfo>(NumberOrZero(id), count); }

}  // namespace RewardItemFactory
